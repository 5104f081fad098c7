/*
 * Checks how files are opened, named, fetched and read. Opening runs against a fake tab, where a
 * replaced location means shown and a clicked link means saved. The other tests compare plain
 * results: a file name with its ending, the path that may receive the viewer's token, and decoded
 * text.
 */
import { expect, test, vi } from 'vitest'

import { openFile, readTextFile, withEnding } from './files'
import { resolveMediaUrl } from './request'
import { protectedPath } from './storedFiles'

/**
 * To be called before `openFile`, which would otherwise meet the real `window.open`. The link's
 * click is stubbed too, so that saving is only counted.
 */
function openTab() {
  const tab = {
    closed: true,
    close: vi.fn<() => void>(),
    document: { body: {} },
    location: { replace: vi.fn<(url: string) => void>() },
  }
  vi.spyOn(window, 'open').mockReturnValue(tab as unknown as Window)
  URL.createObjectURL = () => 'blob:berkas'
  URL.revokeObjectURL = () => {}
  const saved = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  return { tab, saved }
}

test.each([
  ['application/pdf', 1, 0],
  ['image/png', 1, 0],
  // A drawing may hold a script, which would run as part of the application.
  ['image/svg+xml', 0, 1],
  ['text/html', 0, 1],
])('a file of type %s is shown %d times and saved %d times', async (type, shown, kept) => {
  const { tab, saved } = openTab()
  await openFile(Promise.resolve(new Blob(['isi'], { type })), 'berkas')
  expect([tab.location.replace, saved].map(({ mock }) => mock.calls.length)).toEqual([shown, kept])
})

// The failure of the file itself must still reach the caller, besides the tab being closed.
test('a tab that waits in vain closes', async () => {
  const { tab } = openTab()
  await expect(openFile(Promise.reject(new Error('Putus')), 'berkas')).rejects.toThrow('Putus')
  expect(tab.close).toHaveBeenCalled()
})

// A dot alone does not make an ending: `S.Pd` and `S.Kom` are titles and still get `.pdf`, while
// `rapor.xlsx` keeps its own despite the general type.
test.each([
  ['Berkas', 'application/vnd.openxmlformats-officedocument.wordprocessingml.document', 'Berkas.docx'],
  ['Berkas', 'image/svg+xml', 'Berkas.svg'],
  ['Surat Adi, S.Pd', 'application/pdf', 'Surat Adi, S.Pd.pdf'],
  ['Surat Ayu, S.Kom', 'application/pdf', 'Surat Ayu, S.Kom.pdf'],
  ['rapor.xlsx', 'application/octet-stream', 'rapor.xlsx'],
])('%s of type %s is saved on a phone as %s', (name, type, saved) => expect(withEnding(name, type)).toBe(saved))

// `undefined` means that no token is sent. Climbing out with `..` is refused in plain and
// percent-encoded form, and a permitted folder named only in the query does not count.
test.each([
  ['/academic/guru/1/documents/2/download?v=3', '/academic/guru/1/documents/2/download?v=3'],
  ['/api/documents/2/download', '/documents/2/download'],
  ['foto/a.png', undefined],
  ['https://lain.test/api/academic/a.png', undefined],
  ['academic/../activity-logs', undefined],
  ['academic/%2e%2e/activity-logs', undefined],
  ['academic/..%2Factivity-logs', undefined],
  ['activity-logs?/academic/', undefined],
  ['/api/activity-logs', undefined],
])('for the stored path %o the viewer’s token goes to %o', (stored, path) => {
  expect(protectedPath(resolveMediaUrl(stored))).toBe(path)
})

// Both rows spell the same text. A lone `b3` or `e9` is not valid UTF-8, which tells the second
// from the first.
test.each([
  ['UTF-8', [0x32, 0xc2, 0xb3, 0xc3, 0xa9]],
  ['the code of Windows', [0x32, 0xb3, 0xe9]],
])('a text file in %s is read', async (_, bytes) => {
  expect(await readTextFile(new Blob([Uint8Array.from(bytes)]))).toBe('2³é')
})
