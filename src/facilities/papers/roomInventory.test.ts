/*
 * Prints the inventory as a signed-in user and reads the finished PDF back as text, so that
 * fetching, grouping and drawing are tested together. One test counts asset codes for a single
 * class and for a grade. The other makes the read fail and expects the missing part to be reported
 * by name.
 */
import { answerOnce, signIn } from '@tests/app'
import { withoutPictures } from '@tests/files'
import { readPdf } from '@tests/pdf'
import { expect, test, vi } from 'vitest'

import type { GenerationRequest } from '@/documents/rules'

import { printRoomInventory } from './roomInventory'

const classes = [
  { id: 'x-pplg-1', nama_kelas: 'X PPLG 1', tingkat: 10 },
  { id: 'xi-akl-1', nama_kelas: 'XI AKL 1', tingkat: 11 },
]

async function print(selectedClassId: string) {
  withoutPictures()
  const onMissing = vi.fn<(name: string) => void>()
  const request = { selectedPrintType: 'room_inventory', selectedClassId, classes } as GenerationRequest
  const blob = await printRoomInventory(request, {
    onMissing,
    onProgress: () => {},
    signal: new AbortController().signal,
  })
  return { text: (await readPdf(blob)).all, onMissing }
}

test.each([
  ['x-pplg-1', 111],
  ['all_tingkat_11', 3],
])('the list of %s holds its %i assets, and no others', async (choice, count) => {
  await signIn('sarpras@sekolah.test')
  // Counts lines that begin with an asset code. A text without any makes match return null, which
  // fails here too.
  expect((await print(choice)).text.match(/^(PPLG|KLS|ALT)-/gm)).toHaveLength(count)
})

test('a failed read is told', async () => {
  await signIn('sarpras@sekolah.test')
  answerOnce('get', '/sarpras/assets', { status: 500 })
  expect((await print('all')).onMissing).toHaveBeenCalledWith('daftar aset')
})
