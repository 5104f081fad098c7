// Two of the committee work on one event at the same time.
import { fireEvent, screen, waitFor } from '@testing-library/react'
import { openNewSchool, requests, visit } from '@tests/app'
import { fillIn, gone, press, rowAction, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { readAgain } from '@/core/events'
import { useAuthStore } from '@/core/session'
import { encodeMultiJurusanSlot, parseMultiJurusanSlot } from '@/exams/planning/rules'
import { MANY_ROOMS } from '@/exams/rules'
import { saveRoomMappings } from '@/exams/state'

const EVENT = 'event-aktif'
/**
 * The room fields share this label, so the tests pick a room by its index among the fields found.
 */
const roomName = 'Nama Ruang Fisik (Ketik Manual)'
/**
 * Starts a new school, signs in and opens the page. `change` writes straight into the store, past
 * the page, which is how a colleague's save is played. It merges only at the top level: a nested
 * list such as `room_mappings` is replaced whole, so callers build it from the stored one. `event`
 * is a function because a value read once would miss later writes.
 */
async function open(path: string) {
  const records = openNewSchool().store.of('cakrawala')
  await useAuthStore.getState().loginAction('kurikulum@sekolah.test', 'rahasia')
  visit(path)
  const event = () => records.get('cbt/event', EVENT)!
  return { records, event, change: (part: object) => records.put('cbt/event', { ...event(), ...part }) }
}

test('rooms are saved beside those of a colleague, in their own event, though another is active by then', async () => {
  const { records, event, change } = await open('/cbt/sesi')
  await press('2. Ruang')
  fireEvent.change((await screen.findAllByLabelText(roomName))[2]!, { target: { value: 'Lab Bahasa' } })
  // The colleague renames row 5 while the page holds an unsaved change to row 2. `with` returns a
  // new array, so the stored list is not altered before `change` puts it.
  const room_mappings = event().room_mappings!.with(5, { ...event().room_mappings![5]!, nama_ruang: 'Aula' })
  change({ room_mappings, token_refresh_interval: 15, is_active: false })
  const other = records.get('cbt/event', 'event-lalu')!
  // By now the event on the desk is inactive and the other one active. A save that looked up the
  // active event would put the rooms into the wrong one, which the last expectation rules out.
  records.put('cbt/event', { ...other, is_active: true })
  await press('Simpan Ploting Ruang')
  await screen.findByText(/berhasil disimpan ke Server/)
  expect([2, 5].map((n) => event().room_mappings![n]!.nama_ruang)).toEqual(['Lab Bahasa', 'Aula'])
  expect([event().token_refresh_interval, event().is_active]).toEqual([15, false])
  expect(records.get('cbt/event', other.id)).toEqual({ ...other, is_active: true })
})

test('two who plan a new event for the first time are asked of nothing that only one has changed', async () => {
  const { records, event, change } = await open('/dashboard')
  for (const { id } of records.find('cbt/jadwal')) records.remove('cbt/jadwal', id)
  // Kept before the plans are emptied: its rooms and days serve later as what the colleague saves.
  const theirs = event()
  change({ room_mappings: [], days_config: [], matrix_draft: {} })
  visit('/cbt/sesi')
  await press('2. Ruang')
  fireEvent.change((await screen.findAllByLabelText(roomName))[2]!, { target: { value: 'Lab Bahasa' } })
  const room_mappings = theirs.room_mappings!.with(5, { ...theirs.room_mappings![5]!, nama_ruang: 'Aula' })
  // The stored list goes from empty to full while the page has its own. Row 2 was renamed here and
  // row 5 by the colleague, so the save must go through without a question about either.
  change({ room_mappings })
  await press('Simpan Ploting Ruang')
  await screen.findByText(/berhasil disimpan ke Server/)
  expect([2, 5].map((n) => event().room_mappings![n]!.nama_ruang)).toEqual(['Lab Bahasa', 'Aula'])

  await press('3. Jadwal')
  const [cell] = await screen.findAllByLabelText<HTMLSelectElement>(/Sesi 1 Tingkat 10/)
  const subject = [...cell!.options].find(({ text }) => text.includes('Sejarah'))!.value
  await user.selectOptions(cell!, subject)
  // The colleague's draft fills only grade 11 of the first slot, and this page has chosen grade
  // 10. Keys such as `1_1_10` end in the grade, so the two do not collide and both must be in the
  // saved draft.
  change({ days_config: theirs.days_config, matrix_draft: { '1_1_11': 'SEJ' } })
  await press('Simpan Rancangan')
  await screen.findByText(/^Jadwal waktu & rancangan sesi/)
  expect(event().days_config).toEqual(theirs.days_config)
  expect(event().matrix_draft).toEqual({ '1_1_10': subject, '1_1_11': 'SEJ' })
})

test('rooms that this device remembers from a failed save are saved beside those of a colleague', async () => {
  const { event, change } = await open('/dashboard')
  const seeded = event().room_mappings!
  const named = (n: number, nama_ruang: string) => seeded.with(n, { ...seeded[n]!, nama_ruang })
  saveRoomMappings(named(2, 'Lab Bahasa'), 'cakrawala', EVENT)
  change({ room_mappings: [] })
  visit('/cbt/sesi')
  await press('2. Ruang')
  await screen.findByDisplayValue('Lab Bahasa')
  // Comes only after the page shows the remembered name. The stored list was empty when the page
  // opened, so the save has to take in row 5 from a list the page did not start with.
  change({ room_mappings: named(5, 'Aula') })
  await press('Simpan Ploting Ruang')
  await screen.findByText(/berhasil disimpan ke Server/)
  expect([2, 5].map((n) => event().room_mappings![n]!.nama_ruang)).toEqual(['Lab Bahasa', 'Aula'])
})

test('a package keeps what a colleague has chosen for another major while it was open', async () => {
  const { event, change } = await open('/dashboard')
  const plan = (assignments: Record<string, string>) =>
    change({ matrix_draft: { '3_1_10': encodeMultiJurusanSlot({ title: 'DDPK', assignments }) } })
  plan({ AKL: 'first' })
  visit('/cbt/sesi')
  await press('3. Jadwal')
  await press('Atur Paket Jurusan')
  const choice = await screen.findByLabelText<HTMLSelectElement>('Bank soal DPB')
  const mine = [...choice.options].find(({ value }) => value)!.value
  await user.selectOptions(choice, mine)
  plan({ AKL: 'first', DKV: 'theirs' })
  // Reads the event anew while the package is still open. The store now has DKV, which was not
  // there when the package was opened; saving must add DPB to AKL and DKV instead of putting back
  // the older set.
  await readAgain(['event-ujian'])
  await press('Simpan Konfigurasi Paket')
  await press('Simpan Rancangan')
  await screen.findByText(/^Jadwal waktu & rancangan sesi/)
  const saved = parseMultiJurusanSlot(event().matrix_draft!['3_1_10'])
  expect(saved!.assignments).toEqual({ AKL: 'first', DKV: 'theirs', DPB: mine })
})

test('what is published stands in the timetable when it is opened again, with what a colleague has planned', async () => {
  const { event, change } = await open('/cbt/sesi')
  await press('3. Jadwal')
  // A function, because the page is left and opened again below, and selects found earlier are
  // then no longer on screen.
  const cells = () => screen.findAllByLabelText<HTMLSelectElement>(/Sesi 2 Tingkat 10/)
  const [free] = await cells()
  const subject = [...free!.options].find(({ text }) => text.includes('Sejarah'))!.value
  await user.selectOptions(free!, subject)
  change({ matrix_draft: { ...event().matrix_draft, '3_1_11': 'SEJ' } })
  await press('Terbitkan Jadwal')
  await screen.findByText(/^Berhasil memproses: \d+ jadwal baru/)
  expect(event().matrix_draft).toMatchObject({ '3_1_11': 'SEJ' })

  visit('/dashboard')
  await gone('Terbitkan Jadwal')
  visit('/cbt/sesi')
  await press('3. Jadwal')
  expect((await cells())[0]!.value).toBe(subject)
  await press('Terbitkan Jadwal')
  // Waits for the second request before looking for the message. `queryByText` does not wait, so
  // the check for its absence could otherwise pass before anything was published again.
  await waitFor(() => expect(requests('post', '/cbt/jadwal/bulk-create')).toHaveLength(2))
  expect(screen.queryByText(/tidak ada lagi di matriks/)).toBeNull()
})

test('a timetable that is being changed follows how a colleague has published it meanwhile', async () => {
  const { records } = await open('/cbt/sesi')
  await press('3. Jadwal')
  const mode = await screen.findByLabelText<HTMLSelectElement>('Cara menerbitkan')
  expect(mode.value).toBe('per_rombel_ruang')
  await press('Tambah Hari')
  // Only sessions in DRAFT are given to many rooms; the others keep theirs. That is enough for the
  // choice to turn from `per_rombel_ruang` to `per_tingkat`.
  for (const jadwal of records.find('cbt/jadwal', { status: 'DRAFT' })) {
    const setting_keamanan = { ...jadwal.setting_keamanan, ruang_ujian: MANY_ROOMS }
    records.put('cbt/jadwal', { ...jadwal, setting_keamanan })
  }
  await readAgain(['jadwal-ujian'])
  await waitFor(() => expect(mode.value).toBe('per_tingkat'))
})

test('a session keeps the time and the supervisor that a colleague has given it', async () => {
  const { records } = await open('/cbt/jadwal')
  const id = 'sesi-3-xi-pplg-1'
  const jadwal = records.get('cbt/jadwal', id)!
  await rowAction(jadwal.nama_sesi, 'Edit Jadwal')
  await fillIn('Toleransi Terlambat (menit)', '20')
  // Adds three hours, 3 × 3,600,000 = 10,800,000 ms: a start of 01:00 UTC becomes 04:00 UTC. Start
  // and end move alike, so the length stays.
  const later = (at: string) => new Date(Date.parse(at) + 3 * 3_600_000).toISOString()
  const theirs = {
    ...jadwal,
    tanggal_mulai: later(jadwal.tanggal_mulai),
    tanggal_selesai: later(jadwal.tanggal_selesai),
    setting_keamanan: { ...jadwal.setting_keamanan, pengawas_1_id: 'guru-010', pengawas_1_nama: 'Rekan' },
  }
  // Stored after the form was opened and the tolerance typed, so the form still holds the earlier
  // time and supervisor.
  records.put('cbt/jadwal', theirs)
  for (const button of ['Lanjut', 'Lanjut']) await press(button)
  // The supervisors' names are read first.
  await waitFor(() => expect(screen.getByText('Simpan Jadwal').closest('button')!.disabled).toBe(false))
  await press('Simpan Jadwal')
  await screen.findByText('Jadwal ujian berhasil diperbarui')
  // Compares the whole record: one field is typed here, and the rest must be the colleague's
  // version, not the one the form was opened with.
  expect(records.get('cbt/jadwal', id)).toEqual({ ...theirs, toleransi_terlambat_menit: 20 })
})

test('in a room that runs, somebody of the office takes over from an absent supervisor', async () => {
  const { records } = await open('/cbt/jadwal')
  const jadwal = records.get('cbt/jadwal', 'sesi-2-x-akl-1')!
  await rowAction(jadwal.nama_sesi, 'Edit Jadwal')
  await press('Lanjut')
  await fillIn('Pengawas Ruang', 'Sri Hartati')
  await user.click(await screen.findByRole('option', { name: /Sri Hartati/ }))
  for (const button of ['Lanjut', 'Simpan Jadwal']) await press(button)
  await screen.findByText('Jadwal ujian berhasil diperbarui')
  const { pengawas_1_id, pengawas_1_nama } = records.get('cbt/jadwal', jadwal.id)!.setting_keamanan
  // Only `Sri Hartati` was typed. The id and the name with its title show that the chosen option
  // was stored, not the text of the field.
  expect([pengawas_1_id, pengawas_1_nama]).toEqual(['guru-tu', 'Sri Hartati, S.E.'])
})

test('a note on an event leaves alone which one is active', async () => {
  const { records, event, change } = await open('/cbt/sesi')
  await press('Kelola Event')
  fireEvent.click(await screen.findByLabelText(`Ubah ${event().nama_event}`))
  await fillIn('Keterangan', 'Ruang 7 dipakai rapat')
  // The form was opened while this event was active. If it sent that flag along with the note, the
  // colleague's switch to the other event would be undone.
  change({ is_active: false, token_refresh_interval: 10 })
  records.put('cbt/event', { ...records.get('cbt/event', 'event-lalu')!, is_active: true })
  await press('Simpan Event')
  await gone('Simpan Event')
  expect(event()).toMatchObject({
    keterangan: 'Ruang 7 dipakai rapat',
    is_active: false,
    token_refresh_interval: 10,
    nama_event: 'Asesmen Sumatif Bersama',
  })
  expect(records.find('cbt/event', { is_active: true })).toHaveLength(1)
})

test('a timetable that is not saved stays on the desk when another event is made active', async () => {
  const { event } = await open('/cbt/sesi')
  const days = event().days_config!.length
  await press('3. Jadwal')
  await press('Tambah Hari')
  await press('Kelola Event')
  fireEvent.click(await screen.findByLabelText('Jadikan aktif Penilaian Sumatif Akhir Tahun'))
  await screen.findByText(/^Event aktif sudah diganti ke Penilaian Sumatif Akhir Tahun/)
  await press('Simpan Rancangan')
  // After the save the desk goes on to the event that is active now, but the added day must be in
  // the one it was planned for.
  await screen.findByText(/^Penilaian Sumatif Akhir Tahun •/)
  expect([event().is_active, event().days_config!.length]).toEqual([false, days + 1])
})

test('a supervisor whom a colleague has placed meanwhile is replaced only after a question', async () => {
  const { records } = await open('/cbt/sesi')
  const id = 'sesi-3-xi-tjkt-1'
  const staff = () => records.get('cbt/jadwal', id)!.setting_keamanan
  // The session must be free at first, so that the name found at saving can only have come from
  // the colleague's write.
  expect(staff().pengawas_1_id).toBeFalsy()
  await press('4. Pengawas')
  await press('Ploting Otomatis')
  await press('Jalankan Ploting')
  const save = await screen.findByText(/^Simpan \([1-9]/)
  records.put('cbt/jadwal', {
    ...records.get('cbt/jadwal', id)!,
    setting_keamanan: { ...staff(), pengawas_1_id: 'guru-010' },
  })
  fireEvent.click(save)
  await screen.findByText(/Sementara itu diubah orang lain: pengawas R\.\d+\./)
  await press('Kembali')
  expect(staff().pengawas_1_id).toBe('guru-010')
  // Going back has left the plan on the page, so the same button asks again; only `Ganti dan
  // simpan` replaces `guru-010`.
  fireEvent.click(save)
  await press('Ganti dan simpan')
  await screen.findByText(/^Berhasil menyimpan ploting/)
  expect(staff().pengawas_1_id).not.toBe('guru-010')
})
