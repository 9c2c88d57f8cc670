/*
 * Checks which variables are reported as missing from a build, with the sample data and with a
 * real server address.
 */
import { expect, test } from 'vitest'
import { missingVariables } from '@/settings'

test('a build for real servers hears what is still made up, one for the sample data nothing', () => {
  expect(missingVariables({ RUVA_BENCH: '1' })).toEqual([])
  const missing = missingVariables({ RUVA_REQ_URL: 'https://main.example.com', RUVA_PACKAGE_DIGEST: '' })
  expect(missing).toEqual(
    expect.arrayContaining(['RUVA_REQ_WEN_QUE_URL', 'RUVA_APP_DIGEST', 'RUVA_TOOL_HOTLINE']),
  )
  // An empty value counts as given. Below, filling in just the reported names leaves the two that
  // were given here.
  expect(missing).not.toContain('RUVA_PACKAGE_DIGEST')
  expect(missingVariables(Object.fromEntries(missing.map((name) => [name, 'x'])))).toEqual([
    'RUVA_REQ_URL',
    'RUVA_PACKAGE_DIGEST',
  ])
})
