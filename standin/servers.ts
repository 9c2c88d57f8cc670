import { Hono } from 'hono'

/** The maker's servers, each below its own path. An area adds its routes to those that it asks. */
export const createServers = () => ({
  main: new Hono(),
  /** The sibling salesman app's. */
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
