import { Hono } from 'hono'

/** The maker's servers, each below a path of its own. The other files of this folder add the routes. */
export const createServers = () => ({
  main: new Hono(),
  /** The server of the salesman app 闻雀. */
  wenque: new Hono(),
  erp: new Hono(),
  data: new Hono(),
  visit: new Hono(),
  finance: new Hono(),
  logistics: new Hono(),
  /** The bank's web pages. */
  yinqi: new Hono(),
})

export type Servers = ReturnType<typeof createServers>
