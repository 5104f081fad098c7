/*
 * Checks how logos and photos become data URLs, with loading and drawing faked. The tests stub
 * `Image` and the canvas through one helper, so a result such as `500x125` is the size of the
 * canvas drawn on, not a picture. The last two also sign in and queue a server answer before the
 * call.
 */
import { answerOnce, requests, signIn } from '@tests/app'
import { afterEach, expect, test, vi } from 'vitest'

import { resolveMediaUrl } from '@/core/request'

import { downscaleImage, toEmbeddableImageDataUrl } from './images'

const png = (length: number) => 'data:image/png;base64,'.padEnd(length, 'A')

/** jsdom neither loads nor draws pictures: this one loads some, and its canvas tells the size it was drawn at. */
function drawPictures({ unreadable }: { unreadable: string }) {
  vi.stubGlobal(
    'Image',
    class {
      naturalWidth = 1000
      naturalHeight = 250
      onload = () => {}
      onerror = () => {}
      set src(address: string) {
        // The handler is read as the address is set, so the code under test must assign both
        // before `src`.
        queueMicrotask(address.startsWith(unreadable) ? this.onerror : this.onload)
      }
    },
  )
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue({ drawImage() {}, fillRect() {} } as never)
  vi.spyOn(HTMLCanvasElement.prototype, 'toDataURL').mockImplementation(function (this: HTMLCanvasElement) {
    return `${this.width}x${this.height}`
  })
}
afterEach(() => vi.unstubAllGlobals())

// The longer side is brought down to 500: 300 by 2000 is scaled by 0.25. Smaller pictures keep
// their size, and one without a size counts as 200 by 200.
test.each([
  [1000, 250, '500x125'],
  [300, 2000, '75x500'],
  [400, 300, '400x300'],
  [0, 0, '200x200'],
])('a picture of %i by %i goes into documents as %s', (naturalWidth, naturalHeight, size) => {
  drawPictures({ unreadable: 'none' })
  expect(downscaleImage({ naturalWidth, naturalHeight } as HTMLImageElement)).toBe(size)
})

// One character decides: 99,999 stay as they are, 100,000 are redrawn.
test.each([
  ['nothing', '  ', null],
  ['a small picture', png(99_999), png(99_999)],
  ['a large one', png(100_000), '500x125'],
  ['a drawing that cannot be drawn', 'data:image/svg+xml,broken', null],
])('%s is embedded as it should be', async (_, source, embedded) => {
  drawPictures({ unreadable: 'data:image/svg' })
  expect(await toEmbeddableImageDataUrl(source)).toBe(embedded)
})

test('the school’s server gets a logo from a host that refuses', async () => {
  await signIn()
  drawPictures({ unreadable: 'https:' })
  URL.createObjectURL = () => 'blob:logo'
  URL.revokeObjectURL = () => {}
  const address = 'https://dinas.test/logo.png?v=1&b=2'
  answerOnce('get', '/cooperative/settings/logo-proxy', { status: 200, body: { success: true } })
  // Full size, because the fetched picture is drawn unscaled and the resulting text is too short
  // to be slimmed.
  expect(await toEmbeddableImageDataUrl(address)).toBe('1000x250')
  expect(requests('get', '/cooperative/settings/logo-proxy')).toMatchObject([{ query: { url: address } }])
})

test('a photo that only the session may read is embedded, too', async () => {
  await signIn()
  drawPictures({ unreadable: 'http' })
  URL.createObjectURL = () => 'blob:photo'
  URL.revokeObjectURL = () => {}
  const path = '/academic/siswa/siswa-0001/documents/d1/download'
  answerOnce('get', path, { status: 200, body: { success: true } })
  expect(await toEmbeddableImageDataUrl(resolveMediaUrl(path))).toBe('500x125')
})
