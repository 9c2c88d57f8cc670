/*
 * Compares the invitation links as whole strings, so that the order of the parameters and their
 * encoding count, too.
 */
import { expect, test } from 'vitest'
import { financeCard, salesmanCard, salesmanLink, stockKeeperCard } from '@/features/team/invitations'
import { settings } from '@/settings'

/**
 * The links show this date with slashes, 2027/01/05, while the space and the colons stay as they
 * are.
 */
const time = '2027-01-05 09:30:00'
const dealer = { code: '10001', loginUserName: '王裕丰' }
const pages = '/firstPages/energize/registered'

// Only signs with a meaning in a link are encoded: & becomes %26, # %23, + %2B and % %25. Spaces
// and Chinese letters stay readable.
test.each([
  [
    salesmanCard(dealer, time).path,
    `${pages}/saleman/saleman?dealercode=10001&sharetime=2027/01/05 09:30:00&sharename=王裕丰`,
  ],
  [stockKeeperCard(dealer).path, `${pages}/downloadapp/downloadapp?dealercode=10001&sharename=王裕丰`],
  [financeCard(dealer).path, `${pages}/toprogram/toprogram?dealercode=10001&sharename=王裕丰`],
  // A dealer may have no name, and signs such as & in a name must not cut the link.
  [stockKeeperCard({ code: '1' }).path, `${pages}/downloadapp/downloadapp?dealercode=1&sharename=`],
  [
    financeCard({ code: '1', loginUserName: '张&李 #1+100%' }).path,
    `${pages}/toprogram/toprogram?dealercode=1&sharename=张%26李 %231%2B100%25`,
  ],
  [
    salesmanLink(dealer, time).url,
    `${settings.reqUrl}/addsalesman/saleman.html?dealercode=10001&sharetime=2027/01/05 09:30:00&sharename=王裕丰`,
  ],
])('the invitation leads to %s', (link, expected) => expect(link).toBe(expected))
