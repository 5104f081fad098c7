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
