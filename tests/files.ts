import { vi } from 'vitest'

/** Collects what the application saves during this test, in place of the browser's downloads. */
export function catchDownloads() {
  const downloads: { name: string; file: Blob }[] = []
  let latest: Blob
  // jsdom has neither.
  URL.createObjectURL = (file) => {
    latest = file as Blob
    return 'blob:download'
  }
  URL.revokeObjectURL = () => {}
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
