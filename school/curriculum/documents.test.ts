/*
 * Exercises teaching documents through requests sent as different users of a trial school, which
 * each test opens for itself. The tests put rows straight into `records` to set up a state, send
 * requests with `ask`, and check the answers or the rows left behind. Three of them concern the
 * rollover into another year, the others who may read a module and when an approval lapses.
 */
import { expect, test } from 'vitest'

import { activeYear } from '../academic/periods.ts'
import { openTrial } from '../engine/trial.ts'

const documents = 'kurikulum/perangkat'

/** A school whose documents are last year's, and how they are carried over. */
function lastYear() {
  const trial = openTrial()
  const { ask, records } = trial
  const target = activeYear(records)!
  // Years are compared as text, which works because they are written like 2027/2028. The last one
  // before the active year is the source.
  const source = records
    .find('academic/tahun-pelajaran')
    .filter(({ tahun }) => tahun < target.tahun)
    .sort((a, b) => a.tahun.localeCompare(b.tahun))
    .at(-1)!
  // Spread over a document, these two fields move it into the source year.
  const filing = {
    tahun_pelajaran_id: source.id,
    semester_id: records.find('academic/semester', { tahun_pelajaran_id: source.id })[0]!.id,
  }
  const copy = (mode: string) =>
    ask('guru', 'POST', `${documents}/rollover`, {
      source_tahun_pelajaran_id: source.id,
      target_tahun_pelajaran_id: target.id,
      guru_id: 'guru-guru',
      mode,
    })
  return { ...trial, target, filing, copy }
}

test('two documents of one title are both carried over, also the second time', async () => {
  const { records, target, filing, copy } = lastYear()
  const texts = ['<p>Kelas X</p>', '<p>Kelas XI</p>']
  const plan = records.get(documents, 'perangkat-2')!
  // The text serves as the id too, so the two rows differ in nothing the rollover compares.
  for (const html_content of texts)
    records.put(documents, { ...plan, ...filing, id: html_content, judul: 'RPP Peluang', html_content })
  // The first pass makes two copies, the second must overwrite each with its own source. Were both
  // sources matched to the first copy, Kelas XI would end up there twice and Kelas X would be
  // lost.
  for (const mode of ['skip_existing', 'overwrite']) {
    await copy(mode)
    const copies = records.find(documents, { tahun_pelajaran_id: target.id, judul: 'RPP Peluang' })
    expect(copies.map(({ html_content }) => String(html_content)).sort()).toEqual(texts)
  }
})

test('what is copied before the new year has semesters is reviewed in them, and not copied twice', async () => {
  const { ask, records } = openTrial()
  const source = activeYear(records)!.id
  // With no semester in the target year, the copies are stored with a null semester_id.
  records.put('academic/tahun-pelajaran', { id: 'baru', tahun: '2027/2028', is_active: false })
  const copy = async () =>
    (
      await ask('kurikulum', 'POST', `${documents}/rollover`, {
        source_tahun_pelajaran_id: source,
        target_tahun_pelajaran_id: 'baru',
      })
    ).data
  const { copied } = await copy()
  records.put('academic/semester', {
    ...records.find('academic/semester')[0]!,
    id: 'baru-1',
    tahun_pelajaran_id: 'baru',
  })
  // The semester was made after the copying, yet its list must show all the copies. The second
  // rollover must also recognise them, although their sources may now map to a real semester.
  const shown = await ask('kurikulum', 'GET', `${documents}?tahun_pelajaran_id=baru&semester_id=baru-1`)
  expect([shown.data.length, await copy()]).toEqual([copied, { copied: 0, skipped: copied }])
})

test("a lesson opens this year's module, though last year's was stored first", async () => {
  const { ask, records, target, filing, copy } = lastYear()
  const module = records.get(documents, 'perangkat-1')!
  // Keeps the id, so the module itself moves to last year and its copy is stored after it. A
  // reader that took the first match would open the old one.
  records.put(documents, { ...module, ...filing })
  await copy('skip_existing')
  const { data } = await ask('guru', 'GET', 'kurikulum/bahan-ajar/reader/MTK?fase=E')
  expect(data.perangkat.tahun_pelajaran_id).toBe(target.id)
})

test('a module that is shared is offered to the colleagues of its subject once it is approved', async () => {
  const { ask, records } = openTrial()
  const offered = async () => {
    const { data } = await ask('walikelas', 'GET', 'kurikulum/bahan-ajar/reader/MTK?fase=E')
    return data.available_moduls.map(({ id }: { id: string }) => id)
  }
  const module = { ...records.get(documents, 'perangkat-1')!, is_shared: true }
  records.put(documents, module)
  // Sharing alone is not enough while the module is unapproved.
  expect(await offered()).toEqual([])
  records.put(documents, { ...module, status: 'APPROVED' })
  expect(await offered()).toEqual(['perangkat-1'])
})

test('students read the module that is pinned to a lesson of their class, and no other', async () => {
  const { ask, records } = openTrial()
  const { kelas_id } = records.get('academic/siswa', (await ask('siswa', 'GET', 'academic/siswa/me')).data.id)!
  const { data: lesson } = await ask('admin', 'POST', 'attendance/sesi-absensi', { kelas_id })
  const address = 'kurikulum/bahan-ajar/reader/perangkat-1'
  // Before the lesson names the module, the same address is refused, so it is the pin that opens
  // it.
  expect((await ask('siswa', 'GET', address)).status).toBe(403)
  const ProgresMateri = { judul_materi: 'Eksponen', kendala: 'Ani melamun', perangkat_ajar_id: 'perangkat-1' }
  await ask('admin', 'PUT', `attendance/sesi-absensi/${lesson.id}`, { ProgresMateri })
  const { data } = await ask('siswa', 'GET', address)
  expect([data.konten.length, data.shared_files, data.available_moduls]).toEqual([4, [], []])
  // The student sees the lesson's progress, but the teacher's note on difficulties is blanked.
  expect((await ask('siswa', 'GET', `attendance/sesi-absensi/${lesson.id}`)).data.ProgresMateri.kendala).toBeNull()
  // Neither another document nor a subject code or keyword may get a student around the pin.
  for (const other of ['perangkat-2', 'MTK', 'auto', 'new'])
    expect((await ask('siswa', 'GET', `kurikulum/bahan-ajar/reader/${other}`)).status).toBe(403)
})

test('an approved document is reviewed anew when it becomes another, not when its title is corrected', async () => {
  const { ask, records } = openTrial()
  const module = records.get(documents, 'perangkat-1')!
  records.put(documents, { ...module, status: 'APPROVED' })
  const { judul, jenis, mapel_id, guru_id } = module
  // Sends the unchanged fields along, because judul and jenis are required and a missing mapel_id
  // would itself count as a change.
  const statusAfter = async (change: object) =>
    (await ask('guru', 'PATCH', `${documents}/perangkat-1`, { judul, jenis, mapel_id, guru_id, ...change })).data.status
  // The calls run in order on one document: the second starts from the still approved result of
  // the first.
  expect([await statusAfter({ judul: 'Modul 1' }), await statusAfter({ jenis: 'RPP' })]).toEqual([
    'APPROVED',
    'PENDING',
  ])
})
