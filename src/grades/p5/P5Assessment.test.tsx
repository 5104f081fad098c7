/*
 * Plays a colleague's changes against an open P5 rating page, once to the same ratings and once to
 * the list of projects. The page is driven through the screen while the colleague acts through the
 * API or a prepared answer, so the page meets data newer than what it loaded.
 */
import { screen, within } from '@testing-library/react'
import { answerOnce, requests, signIn, visit } from '@tests/app'
import { answer, press, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { dataChanged } from '@/core/cache'
import { raporApi } from '@/grades/api'

test('two teachers rate one class: each keeps what the other has rated, also of the same student', async () => {
  const of = { projek_id: 'p5-kini', kelas_id: 'xi-pplg-1' }
  await signIn('walikelas@sekolah.test')
  const read = () => raporApi.getP5Nilai(of)
  const all = (await read()).map(({ siswa_id, dimensi, sub_elemen }) => ({ siswa_id, dimensi, sub_elemen }))
  const rateAll = (kualifikasi: string, catatan_proses: string | null = null) =>
    raporApi.saveP5NilaiBulk({
      projek_id: of.projek_id,
      grades: all.map((one) => ({ ...one, kualifikasi, catatan_proses })),
    })
  // Gives every rating a known start before the page opens and reads it.
  await rateAll('BSH')
  visit('/rapor/p5')
  const [rating] = await screen.findAllByRole('group', { name: /^Mandiri / })
  await user.click(within(rating!).getByText('SB'))
  // Comes after the click and before the save, so the same student now has a BB that the page has
  // not seen.
  await rateAll('BB', 'Rekan')
  await press('Simpan Nilai P5')
  await screen.findByText(`Sementara itu diisi orang lain: ${rating!.getAttribute('aria-label')}: BB.`)
  await answer('Ganti dan simpan')
  await screen.findByText('Nilai P5 berhasil disimpan.')

  const { grades } = requests('post').at(-1)!.body as { grades: object[] }
  expect(grades).toHaveLength(all.length)
  const after = await read()
  // Everything else must still be BB. The one exception joins both teachers: the page's SB and the
  // colleague's note.
  expect(after.filter(({ kualifikasi }) => kualifikasi !== 'BB')).toMatchObject([
    { dimensi: 'Mandiri', kualifikasi: 'SB', catatan_proses: 'Rekan' },
  ])
})

test('what is rated stays open when a colleague creates another project', async () => {
  await signIn('walikelas@sekolah.test')
  visit('/rapor/p5')
  const [rating] = await screen.findAllByRole('group', { name: /^Mandiri / })
  await user.click(within(rating!).getByText('BB'))
  const path = '/rapor/p5/projek'
  const projects = await raporApi.getP5Projek({})
  const theirs = { ...projects[0]!, id: 'baru', judul: 'Projek Rekan' }
  answerOnce('get', path, { body: { success: true, data: [theirs, ...projects] } })
  await dataChanged('p5-projek')
  // Waiting for the new option proves that the list was read again; without it the check below
  // could pass too early.
  await screen.findByText('Projek Rekan', { selector: 'option' })
  expect(screen.getByText('Ada perubahan belum disimpan')).toBeTruthy()
})
