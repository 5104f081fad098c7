/*
 * Runs the same edit and deletion through the screens of several kinds of record and checks the
 * result in the stored data, not in what the page shows. Each case gives the buttons, the field to
 * type in and, where deletion is tested, the button that confirms it. The records are read before,
 * after the edit and after the deletion, then compared by id.
 */
import { openApp } from '@tests/app'
import { answer, fillIn, press, pressLabel, rowAction } from '@tests/screen'
import { expect, test } from 'vitest'

import { apiRequest } from '@/core/request'

type Stored = { id: string; [field: string]: unknown }

/**
 * Reads all records of a path, up to 1000, into a map by id. Null and '' are dropped, so a form
 * that sends one for the other doesn't count as a change.
 */
async function stored(path: string) {
  const { data } = await apiRequest<Stored[]>('get', path, { params: { limit: 1000 } })
  // An empty field is none, however it is written.
  const filled = (one: Stored) =>
    Object.fromEntries(Object.entries(one).filter(([, value]) => value !== null && value !== ''))
  return new Map(data.map((one) => [one.id, filled(one) as Stored]))
}

/**
 * The deletion takes the name as an argument because the edit has renamed the record by then.
 */
const inTable = (name: string, edit: string, remove: string) => [
  () => rowAction(name, edit),
  (now: string) => rowAction(now, remove),
]
const byLabel = (edit: string, remove: (now: string) => string) => [
  () => pressLabel(edit),
  (now: string) => pressLabel(remove(now)),
]

// Among several records: the edit changes one field of one, and adds none; the deletion takes that one.
test.each([
  {
    path: '/academic/kelas',
    buttons: inTable('X DKV 2', 'Edit Data Kelas', 'Hapus Data Kelas'),
    typed: ['Nama Kelas', 'X DKV 9', 'nama_kelas'],
    confirm: 'Ya, Hapus Kelas',
  },
  {
    path: '/academic/mapel',
    buttons: inTable('Seni Budaya', 'Ubah', 'Hapus'),
    typed: [/^Nama Mata Pelajaran/, 'Seni Rupa', 'nama_mapel'],
  },
  {
    path: '/academic/jurusan',
    buttons: inTable('Desain dan Produksi Busana', 'Ubah', 'Hapus'),
    typed: [/^Nama Jurusan/, 'Tata Busana', 'nama'],
  },
  {
    path: '/academic/tahun-pelajaran',
    buttons: inTable('2024/2025', 'Ubah', 'Hapus'),
    typed: [/^Tahun Pelajaran/, '2023/2024', 'tahun'],
  },
  {
    path: '/kurikulum/periode-kbm',
    buttons: byLabel('Edit periode Blok Produktif Tingkat 11', (now) => `Hapus periode ${now}`),
    typed: [/^Nama Periode/, 'Blok Umum', 'nama'],
    submit: 'Simpan Periode',
    confirm: /^Hapus|^Ya/,
  },
  {
    path: '/kurikulum/kalender',
    buttons: byLabel('Ubah Penilaian Akhir Semester Ganjil', (now) => `Hapus ${now}`),
    typed: [/^Nama . Judul Event/, 'PAS Ganjil', 'judul'],
    submit: 'Simpan',
    confirm: 'Hapus Event',
  },
] as const)('$path: an edit changes that record alone, and a deletion takes it', async (one) => {
  // The leading undefined values give every case both keys, so that they can be destructured from
  // the differing types. `submit` then falls back to its default.
  const {
    path,
    buttons,
    typed,
    submit = 'Simpan Perubahan',
    confirm,
  } = { submit: undefined, confirm: undefined, ...one }
  await openApp(path, 'admin@sekolah.test')
  const before = await stored(path)
  const [edit, remove] = buttons as [() => Promise<unknown>, (now: string) => Promise<unknown>]
  const [label, value, field] = typed
  await edit()
  await fillIn(label, value)
  await press(submit ?? 'Simpan Perubahan')
  // The save is still under way after the press, so the store is polled until the new value turns
  // up.
  await expect.poll(async () => [...(await stored(path)).values()].map((row) => row[field])).toContain(value)

  const after = await stored(path)
  // A record that was not there before has no earlier value, so it would count as changed as well.
  const changed = [...after.values()].filter((row) => row[field] !== before.get(row.id)?.[field])
  expect([after.size, changed.length]).toEqual([before.size, 1])
  const { id } = changed[0]!
  // Every other field must have survived the form, not just the one typed in.
  expect(after.get(id)).toEqual({ ...before.get(id), [field]: value })
  // Cases without `confirm` end here, with only the edit tested.
  if (!confirm) return

  await remove(value)
  await answer(confirm)
  await expect.poll(async () => (await stored(path)).has(id)).toBe(false)
  expect((await stored(path)).size).toBe(before.size - 1)
})
