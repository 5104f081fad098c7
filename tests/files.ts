import { onTestFinished, vi } from 'vitest'

/** Collects what the application saves during this test, in place of the browser's downloads. */
export function catchDownloads() {
  const downloads: { name: string; file: Blob }[] = []
  let latest: Blob
  URL.createObjectURL = (file) => {
    latest = file as Blob
    return 'blob:download'
  }
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    downloads.push({ name: this.download, file: latest })
  })
  return downloads
}

/** jsdom reads no pictures and never says so. During this test they fail at once, and documents do without. */
export const withoutPictures = () =>
  vi.spyOn(HTMLImageElement.prototype, 'src', 'set').mockImplementation(function (this: HTMLImageElement) {
    setTimeout(() => this.dispatchEvent(new Event('error')))
  })

/** Only a real browser draws sheets. During this test each becomes the smallest JPEG there is. Returns what draws. */
export function withCapturedSheets() {
  const dot = Uint8Array.from(atob('/9j/4AAQSkZJRgABAQAAAQABAAD/wAALCAABAAEBAREA/9k='), (sign) => sign.charCodeAt(0))
  const canvas = { toBlob: (done: (blob: Blob) => void) => done(new Blob([dot])) }
  const picture = { meta: { contentX: 0, contentY: 0, w0: 794 }, toCanvas: async () => canvas }
  const snapdom = vi.fn<(sheet: HTMLElement) => Promise<object>>(async () => picture)
  Range.prototype.getClientRects = () => [] as unknown as DOMRectList
  vi.doMock('@zumer/snapdom', () => ({ snapdom }))
  onTestFinished(async () => {
    vi.doUnmock('@zumer/snapdom')
    // Takes effect at the next import. Two at once, in the next test, would undo that test's drawing.
    await import('@zumer/snapdom')
  })
  return snapdom
}
