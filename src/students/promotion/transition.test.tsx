/*
 * Walks through the transition wizard as an administrator, from the missing semester to the
 * outcome. Each test first prepares the years, then opens the page, passes its steps by their
 * buttons and confirms. One checks the created class and the counts, the other that the wizard
 * also works when the server sends no counts.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, requests, signIn, visit } from '@tests/app'
import { answer, fillIn, press, row } from '@tests/screen'
import { expect, test } from 'vitest'

import { semesterApi, tahunPelajaranApi } from '@/academic/periods/api'
import { apiRequest } from '@/core/request'

import { executeTransition } from './api'
import { nextTahunLabel } from './rules'

/** Brings the school into the even semester, with the next year beside it. */
async function prepareYears() {
  await signIn('admin@sekolah.test')
  const year = (await tahunPelajaranApi.fetchActiveTahunPelajaran())!
  // An even semester is created only if none is running, and it takes a second request to activate
  // it.
  if ((await semesterApi.getActiveSemester())!.nama_semester !== 'Genap') {
    const { data } = await semesterApi.create({ nama_semester: 'Genap', tahun_pelajaran_id: year.id })
    await apiRequest('put', `/academic/semester/${data.id}/activate`)
  }
  // The label follows from the running year: `2024/2025` gives `2025/2026`.
  const { data: next } = await tahunPelajaranApi.create({ tahun: nextTahunLabel(year.tahun) })
  return { year, next }
}

/**
 * The button may be disabled while the step still reads its data, and pressing it then would do
 * nothing. So this waits until it is enabled.
 */
async function goOn(step: string) {
  await waitFor(() => expect(screen.getByText(`Lanjut ke ${step}`).closest('button')!.disabled).toBe(false))
  await press(`Lanjut ke ${step}`)
}

/**
 * Both boxes have to be ticked first, or the last button is disabled.
 */
async function execute() {
  await press(/^Saya mengonfirmasi/)
  await press(/^Saya memahami/)
  await press('Jalankan Kenaikan Kelas')
}

test('a missing class gets the name that was typed; the year transition is one request, and repeating it moves nobody twice', async () => {
  const { year, next } = await prepareYears()
  visit('/academic/transition')
  // The page has to show the gap before the semester is created, so that the test proves it
  // notices the change.
  await screen.findByText('Harap buat Semester Ganjil di tahun baru.')
  await semesterApi.create({ nama_semester: 'Ganjil', tahun_pelajaran_id: next.id })
  dispatchEvent(new Event('visibilitychange')) // back from the tab where it was made
  // Each name is the step being entered, so the class is typed and created after arriving at the
  // mapping, and its name is looked for in the preview.
  for (const step of ['Cakupan', 'Pemetaan Kelas', 'Pratinjau', 'Konfirmasi']) {
    await goOn(step)
    if (step === 'Pratinjau') await screen.findAllByText('XI DKV Dua')
    if (step !== 'Pemetaan Kelas') continue
    await fillIn('Kelas lanjutan X DKV 2', 'XI DKV Dua')
    await press('Buat 1 Kelas Baru')
    await answer('Buat Kelas')
    await screen.findByText(/^1 kelas berhasil dibuat/)
    const classes = [{ sourceKelasId: 'x-dkv-2', namaKelas: 'XI DKV Dua' }]
    // The array must match in length too, so this also proves that a single creation request was
    // sent.
    expect(requests('post', '/academic/transition/create-next-grade-classes')).toMatchObject([{ body: { classes } }])
  }
  await execute()
  await screen.findByText(/^\d{3} siswa naik, \d{3} lulus, 0 sudah/)
  // All classes go in one request, not one for each.
  expect(requests('post').filter((sent) => JSON.stringify(sent).includes('execute'))).toHaveLength(1)
  await press('Proses Tingkat Lain')
  await screen.findByText('Cakupan Kenaikan Kelas')

  // The wizard has already graduated this class, so sending it again must count nobody.
  const mappingKelas = [{ kelasLamaId: 'xii-akl-1', kelasBaruId: null, isLulus: true }]
  const again = await executeTransition({ tahunPelajaranLamaId: year.id, tahunPelajaranBaruId: next.id, mappingKelas })
  expect(again).toMatchObject({ lulus: 0, naik: 0 })
})

test('the wizard previews and ends the transition also where nothing is counted', async () => {
  const { next } = await prepareYears()
  await semesterApi.create({ nama_semester: 'Ganjil', tahun_pelajaran_id: next.id })
  visit('/academic/transition')
  // Neither answer has data, which `outcomeOf` turns into an empty outcome.
  for (const step of ['preview', 'execute'])
    answerOnce('post', `/academic/transition/${step}`, { body: { success: true } })
  for (const step of ['Cakupan', 'Pemetaan Kelas', 'Pratinjau']) await goOn(step)
  await row('X AKL 1')
  await goOn('Konfirmasi')
  await execute()
  await screen.findByText(/^Kenaikan kelas selesai/)
  // A missing count put into a sentence would show up as the word undefined.
  expect(screen.queryByText(/Jalankan Kenaikan Kelas|undefined/)).toBeNull()
})
