/*
 * Checks the rules behind an update as plain functions: how a server entry is turned into the
 * offer, when a version is newer or the same, and which files and links are accepted. `entry` is
 * the sample that cases vary by spreading it. The digest and the browser are scripted on the
 * phone, and the clock is moved by hand to pass the time limit.
 */
import { afterEach, expect, test } from 'vitest'
import { entriesFor, isGenuine, isNewerPatch, openDownloadLink, packageInfo, percentOf } from '@/app/update'
import { isSameVersion } from '@/app/upgrade'
import { phoneCalls, resetPhone, scriptPhone } from '@/platform/browserPhone'
import { moveClock } from '@/platform/clock'

// The last test compares the whole list of phone calls, so those of earlier tests must be gone.
afterEach(resetPhone)

const entry = {
  update: true,
  version_num: '449',
  version_explain: '更快|更稳',
  download_link: '/a.apk',
  type: '2',
  check_code: 'AB',
}

test('what the server says of a package becomes what the dealer sees', () => {
  expect(packageInfo(entry, 'all', 'ios')).toEqual({
    code: 102,
    version: '4.4.9',
    message: ['更快', '更稳'],
    is_silently: false,
    url: '/a.apk',
    platform: 'iOS',
    type: 'all',
    is_mandatory: true,
    packMd5: 'AB',
  })
  // The code follows the kind of package: 101 for 'wgt', 102 for 'all'. Type 1 makes it optional.
  expect(packageInfo({ ...entry, type: 1 }, 'wgt', 'android')).toMatchObject({
    code: 101,
    is_mandatory: false,
  })
  expect(entriesFor('windows', { android: entry })).toEqual({})
})

test.each([
  ['449', '4.4.8', true],
  ['448', '4.4.8', false],
  ['4481', '4.4.9', false],
  ['', '4.4.8', false],
  ['449', '', false],
])('a patch %s on resources %s is newer: %s', (version_num, resources, isNewer) => {
  expect(isNewerPatch({ ...entry, version_num }, resources)).toBe(isNewer)
  expect(isNewerPatch({ ...entry, version_num, update: false }, resources)).toBe(false)
})

test('versions are the same when only zeros differ at the end', () => {
  // 4.4.80 ends in the part 80, not in an added zero, and 4.4 lacks the 8.
  expect(['4.4.8', '4.4.8.0', '4.4.80', '4.4'].map((other) => isSameVersion('4.4.8', other))).toEqual([
    true,
    true,
    false,
    false,
  ])
})

test('the percentage is whole, and 0 while the size is unknown', () => {
  // One third is cut to 33, and more bytes than announced stop at 100.
  expect([percentOf(1, 3), percentOf(5, 0), percentOf(4, 3)]).toEqual([33, 0, 100])
})

test('a file is genuine only when the phone says so in time', async () => {
  scriptPhone({ fileDigest: async () => 'aB12' })
  expect([await isGenuine('f', 'Ab12'), await isGenuine('f', 'ab13'), await isGenuine('f', '')]).toEqual([
    true,
    false,
    false,
  ])
  scriptPhone({ fileDigest: async () => '' })
  // Two missing digests would compare as equal, but prove nothing about the file.
  expect(await isGenuine('f', '')).toBe(false)
  scriptPhone({ fileDigest: () => Promise.reject(new Error('no such file')) })
  expect(await isGenuine('f', 'ab12')).toBe(false)

  let answer = (_: string) => {}
  scriptPhone({ fileDigest: () => new Promise((resolve) => (answer = resolve)) })
  // Not awaited yet, because the time limit has to pass before the matching digest arrives.
  const late = isGenuine('f', 'ab12')
  moveClock(30_000)
  answer('ab12')
  expect(await late).toBe(false)
})

test('only the system browser and the stores are given the address of a package', async () => {
  scriptPhone({ openUrl: async () => true })
  const urls = [
    'https://a.cn/a',
    'itms-apps://a',
    'market://a',
    'http://a.cn',
    'javascript:alert(1)',
    '/a',
    '',
  ]
  // Opened one after another, so the calls keep the order of the list. Its first three entries get
  // through; plain http and a bare path do not.
  for (const url of urls) await openDownloadLink(url)
  expect(phoneCalls.map(({ args }) => args[0])).toEqual(urls.slice(0, 3))
})
