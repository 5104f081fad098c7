/*
 * Checks the printed receipt, the height of the drawn letterhead and the route by which a foreign
 * logo is fetched. Spies replace `window.open` and `fetch`, so no window opens and no request
 * leaves.
 */
import { expect, test, vi } from 'vitest'

import { printCoopReceipt } from '@/cooperative/receipts/printCoopReceipt'
import { withDocDefaults, type CoopSettings } from '@/cooperative/settings/rules'
import { fetchImageAsDataUrl } from '@/print/capture/images'
import { openPdf } from '@/print/pdf/writer'

import { drawCoopPdfHeader } from './drawCoopPdfHeader'

const bare = withDocDefaults({ signatures: {} } as CoopSettings)

test('a receipt prints typed markup as text, and what a payment from savings leaves', () => {
  const page = document.implementation.createHTMLDocument()
  page.open()
  vi.spyOn(window, 'open').mockReturnValue({ document: page, addEventListener: () => {} } as unknown as Window)
  const items = [{ product: { name: '<img src=x>' }, quantity: 2, price: 12_500 }]
  // 07:05:32 UTC is expected as 14.05.32, seven hours on. Paying 25,000 out of savings of 30,000
  // leaves the expected 5,000, and the name passed last is cut after 20 characters.
  const sale = { id: 'abcdef123456', date: '2024-03-15T07:05:32Z', items, total: 25_000, paymentMethod: 'SAVING' }
  printCoopReceipt({ ...sale, member: { sukarelaBalance: 30_000 } }, bare, '<b>Muhammad Rizky Ramadhan')
  expect(page.querySelector('img, b')).toBeNull()
  for (const text of [
    '<img src=x>',
    '<b>Muhammad Rizky Ra...',
    '15/3/2024, 14.05.32',
    'Sisa SaldoRp 5.000',
    '+2 Poin',
  ]) {
    expect(page.body.textContent).toContain(text)
  }
})

test('the letterhead is as tall as its details', async () => {
  const doc = await openPdf()
  const details = { cooperative_legal_no: '518', cooperative_address: 'Jl. Merdeka', cooperative_phone: '022' }
  // The name's line at 15, plus 6 to the rule and 8 below it, makes 29. Three details of 4.5 each
  // add 13.5, which makes 42.5.
  expect(drawCoopPdfHeader(doc, bare, null)).toBe(29)
  expect(drawCoopPdfHeader(doc, { ...bare, ...details }, null)).toBe(42.5)
})

test('a logo elsewhere is not fetched from our own path because its address names our host', async () => {
  const fetched = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('offline'))
  await fetchImageAsDataUrl(`https://lain.example/rahasia.png?dari=${location.host}`)
  // Only the path is compared, so the host inside the query string cannot decide the result.
  expect(fetched.mock.calls.map(([asked]) => new URL(new Request(asked).url).pathname)).toEqual([
    '/api/cooperative/settings/logo-proxy',
  ])
})
