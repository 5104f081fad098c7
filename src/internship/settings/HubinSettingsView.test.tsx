/*
 * Runs the settings screen as the internship office and follows each setting to where it takes
 * effect: the saved request, the recalculated scores, the visit form and the printed sheet. Most
 * steps go through visible labels, while `requests` and `hubinApi` show what was sent and what is
 * stored afterwards. Answers prepared with `answerOnce` must be in place before the press that
 * asks for them.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { fillIn, gone, press, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { hubinApi } from '@/internship/api'
import { placement } from '@/internship/placements/fixtures'
import KunjunganPrintModal from '@/internship/visits/KunjunganPrintModal'

test('weights are saved only from 0 to 100 and adding up to 100', async () => {
  await openApp('/hubin/settings', 'hubin@sekolah.test')
  // There is one such button for each school year. The newest year stands first, so index 0 opens
  // that one.
  await user.click((await screen.findAllByLabelText(/^Atur Bobot/))[0]!)
  await press('DUDI + Sidang (2 Unsur)')
  // The first pair adds up to 100 and can be refused only for its range. The second is within
  // range but reaches 90. The third is valid, and the same open dialog serves all three rounds.
  for (const [industry, examination, told] of [
    ['150', '-50', 'Setiap bobot harus bilangan bulat dari 0 sampai 100'],
    ['60', '30', 'Total persentase bobot DUDI + Sidang harus pas 100% (Saat ini: 90%)'],
    ['60', '40', 'Skema penilaian berhasil disimpan'],
  ] as const) {
    await fillIn('Bobot DUDI (%)', industry)
    await fillIn('Bobot Sidang (%)', examination)
    await press('Simpan Perubahan')
    await screen.findByText(told)
  }
  // The list must match in length too, so a single entry proves that neither refused round sent
  // anything.
  expect(requests('put')).toMatchObject([
    { body: { assessmentMode: 'DUDI_SIDANG', weightDudi: 60, weightLaporan: 0, weightSidang: 40 } },
  ])
})

test('final scores follow changed weights', async () => {
  await openApp('/hubin/settings', 'hubin@sekolah.test')
  // The stored 83 differs from the 80 that the new weights give, so a score left as it was would
  // be noticed.
  const placed = { tahun_pelajaran_id: 'tp-2026', soft_kejujuran: 80, nilai_akhir_pkl: 83 }
  const examined = { sidang_portofolio: 90, sidang_materi: 90, sidang_komunikasi: 90, sidang_sikap: 90 }
  // One row for each case: graded and examined, without any grade, examined but not graded by the
  // industry, and belonging to another school year.
  const rows = [
    { ...placed, id: 'a', nilai_json: examined },
    { ...placed, id: 'ungraded', soft_kejujuran: null },
    { ...placed, id: 'examined', soft_kejujuran: null, nilai_json: examined },
    { ...placed, id: 'before', tahun_pelajaran_id: 'tp-2025', nilai_json: examined },
  ]
  await user.click((await screen.findAllByLabelText(/^Atur Bobot/))[0]!)
  await press('DUDI + Sidang (2 Unsur)')
  await fillIn('Bobot DUDI (%)', '100')
  await fillIn('Bobot Sidang (%)', '0')
  // Saving the weights reads this recap and then posts the scores, so both answers are set before
  // the press.
  answerOnce('get', '/hubin/penempatan/rekap', { body: { success: true, data: rows } })
  answerOnce('post', '/hubin/penempatan/nilai-batch', { body: { success: true, data: null } })
  await press('Simpan Perubahan')
  await screen.findByText('Skema penilaian berhasil disimpan')
  // With weights 100 and 0, row `a` gets its industry grade of 80 and the 90s of the examination
  // count nothing. `examined` lacks the industry grade, so its old 83 is replaced by null. The
  // ungraded row and the one from tp-2025 are not sent.
  expect(requests('post', '/hubin/penempatan/nilai-batch')).toMatchObject([
    {
      body: {
        scores: [
          { siswa_pkl_id: 'a', nilai_akhir_pkl: 80, predikat_pkl: 'Baik' },
          { siswa_pkl_id: 'examined', nilai_akhir_pkl: null, predikat_pkl: '-' },
        ],
      },
    },
  ])
})

test('visits need no photo once the office says so; a joint one is recorded for those who were met', async () => {
  await openApp('/hubin/settings', 'hubin@sekolah.test')
  await press('Siklus Kunjungan')
  await user.click((await screen.findAllByLabelText(/^Atur Siklus/))[0]!)
  await fillIn(/^Target Kunjungan/, '5')
  // The photo is required by default, so this click turns it off, as the saved `false` shows.
  await user.click(await screen.findByLabelText('Foto GPS'))
  await press('Simpan Perubahan')
  await screen.findByText('5x Kunjungan')
  expect(requests('put')).toMatchObject([{ body: { visitCycleTarget: 5, visitRequirePhoto: false } }])

  visit('/hubin/monitoring')
  await press('Kunjungan')
  // Reads the interns anew at each call, so the counts before and after the visit can be compared.
  const interns = async () =>
    (await hubinApi.getPenempatan({ mitra_id: 'mitra-8', tahun_pelajaran_id: 'tp-2026', limit: 50 })).filter(
      ({ status }) => status === 'AKTIF',
    )
  // The first active intern plays the absent one; the others are those who were met.
  const [missed, ...met] = await interns()
  const partner = (await screen.findByText(/^Percetakan Sinar/, { selector: 'h3' })).closest('section')!
  await user.click(within(partner).getByText(/^Kolektif/))
  // Interns are ticked to begin with, so this click takes the absent one out.
  await user.click(await screen.findByLabelText(new RegExp(`^${missed!.Siswa!.nama_siswa}`), { selector: 'input' }))
  // The names only tell which steps are passed; both rounds press the same button.
  for (const _ of ['Tahap', 'Catatan']) await press('Lanjut')
  await press('Catatan khusus per siswa')
  await user.type(await screen.findByLabelText(met[0]!.Siswa!.nama_siswa!, { selector: 'input' }), 'Sudah mandiri')
  await press('Lanjut')
  await press('Simpan Kunjungan')
  await gone('Simpan Kunjungan')
  // The absent intern's count stays as it was and each of the others grows by one. The comparison
  // relies on the interns coming back in the same order.
  await waitFor(async () =>
    expect((await interns()).map(({ kunjungan_json }) => kunjungan_json.length)).toEqual([
      missed!.kunjungan_json.length,
      ...met.map(({ kunjungan_json }) => kunjungan_json.length + 1),
    ]),
  )
  // Index 1 is `met[0]`, the intern who got the note, because the absent one stands at index 0.
  // The new visit is the last in the list.
  expect((await interns())[1]!.kunjungan_json.at(-1)).toMatchObject({
    catatan: expect.stringContaining('Sudah mandiri'),
  })
})

test('the partner has a place to sign on the visits’ sheet, unless the office asks for none', async () => {
  await signIn('hubin@sekolah.test')
  showDialog(<KunjunganPrintModal selectedPkl={placement('a', { tahun_pelajaran_id: 'tp-2025' })} onClose={() => {}} />)
  await screen.findByText('Pembimbing Industri (DU/DI)')
  // Only tp-2026 is changed; the sheet shown before belongs to tp-2025 and keeps its place to
  // sign.
  await hubinApi.updateSettings({ tahun_pelajaran_id: 'tp-2026', visitRequireSignature: false })
  showDialog(<KunjunganPrintModal selectedPkl={placement('b', { tahun_pelajaran_id: 'tp-2026' })} onClose={() => {}} />)
  // The one match is that of the tp-2025 sheet, and the tp-2026 sheet must add none. The wait
  // gives the second sheet time to take up its year's settings.
  await waitFor(() => expect(screen.getAllByText('Paraf & Cap')).toHaveLength(1))
  expect(screen.getAllByText('Pembimbing Industri (DU/DI)')).toHaveLength(1)
})
