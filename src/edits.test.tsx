/*
 * Edits one field of one record in many registers through their screens, and checks the result
 * against what the server then holds. Each entry of the tables says where its records are read,
 * which buttons to press and what to type, and one parametrised test plays them all. The test
 * takes a snapshot before the edit and one after it, compares the two record by record, and then
 * deletes the edited record where the entry says how.
 */
import { screen, waitFor } from '@testing-library/react'
import { signIn, visit } from '@tests/app'
import { answer, fillIn, press, pressLabel, row, rowAction, user } from '@tests/screen'
import { beforeAll, expect, test } from 'vitest'

import { apiRequest } from '@/core/request'

type Stored = { id: string; [field: string]: unknown }
type Answer = Stored[] | { list: Stored[] } | { items: Stored[] }

/**
 * Reads a register past the screen, straight from its path, and gives its records by id. Both
 * snapshots go through the same reduction, so a form that sends an empty text where null was
 * stored does not count as having changed that field.
 */
async function stored(path: string) {
  const { data } = await apiRequest<Answer>('get', path, { params: { limit: 1000 } })
  // An empty field is none, however it is written.
  const filled = (one: Stored) =>
    JSON.parse(
      JSON.stringify(one, (_, value: unknown) => (value === null || value === '' ? undefined : value)),
    ) as Stored
  // An answer may be a bare array or hold its rows under `list` or `items`. An array has neither
  // key, so it falls through to `data` itself.
  const rows = 'list' in data ? data.list : 'items' in data ? data.items : data
  return new Map(rows.map((one) => [one.id, filled(one)]))
}

type Register = {
  /** Where the records are kept, and shown unless `screen` says otherwise. */
  path: string
  screen?: string
  /** Who keeps them, if not the administrator. */
  keeper?: string
  /** What edits the record, and what deletes it under its new name. */
  buttons: [edit: () => Promise<unknown>, remove?: (now: string) => Promise<unknown>]
  /** Steps before the one that has the field. */
  steps?: string[]
  /**
   * The value must not be in the register yet: the test takes its appearance in `field` as the
   * sign that the edit was saved. It is also the name under which the record is looked up for its
   * deletion.
   */
  typed: [label: string | RegExp, value: string, field: string]
  /**
   * Pressed in this order after typing; a form with several steps names them all. Left out, it is
   * the one button 'Simpan Perubahan'.
   */
  submit?: string[]
  /**
   * The answer to the question that a deletion raises. Without it the test ends after the edit,
   * even if the entry has a button for deleting.
   */
  confirm?: string | RegExp
}

/**
 * For records in a table: the row is found by `name` for the edit, but by the typed value for the
 * deletion. 'X DKV 2' is edited and 'X DKV 9' deleted, so the typed field has to be one that the
 * row shows.
 */
const inTable = (name: string | RegExp, edit = 'Ubah', remove = 'Hapus'): Register['buttons'] => [
  () => rowAction(name, edit),
  (now) => rowAction(now, remove),
]
/**
 * For records whose buttons carry their name in the label. The label for deleting is built late,
 * from the new name.
 */
const byLabel = (edit: string, remove: (now: string) => string): Register['buttons'] => [
  () => pressLabel(edit),
  (now) => pressLabel(remove(now)),
]

const registers: Register[] = [
  {
    path: '/academic/kelas',
    buttons: inTable('X DKV 2', 'Edit Data Kelas', 'Hapus Data Kelas'),
    typed: ['Nama Kelas', 'X DKV 9', 'nama_kelas'],
    confirm: 'Ya, Hapus Kelas',
  },
  {
    path: '/academic/mapel',
    buttons: inTable('Seni Budaya'),
    typed: [/^Nama Mata Pelajaran/, 'Seni Rupa', 'nama_mapel'],
  },
  {
    path: '/academic/jurusan',
    buttons: inTable('Desain dan Produksi Busana'),
    typed: [/^Nama Jurusan/, 'Tata Busana', 'nama'],
  },
  {
    path: '/academic/tahun-pelajaran',
    buttons: inTable('2024/2025'),
    typed: [/^Tahun Pelajaran/, '2023/2024', 'tahun'],
  },
  {
    path: '/kurikulum/periode-kbm',
    buttons: byLabel('Edit periode Blok Produktif Tingkat 11', (now) => `Hapus periode ${now}`),
    typed: [/^Nama Periode/, 'Blok Umum', 'nama'],
    submit: ['Simpan Periode'],
    confirm: /^Hapus|^Ya/,
  },
  {
    path: '/kurikulum/kalender',
    buttons: byLabel('Ubah Penilaian Akhir Semester Ganjil', (now) => `Hapus ${now}`),
    typed: [/^Nama . Judul Event/, 'PAS Ganjil', 'judul'],
    submit: ['Simpan'],
    confirm: 'Hapus Event',
  },
  {
    path: '/kurikulum/supervisi',
    // A teacher is observed more than once.
    buttons: [async () => user.click((await screen.findAllByLabelText(/^Edit /))[2]!)],
    typed: [/^Catatan Observasi/, 'Bawa modul ajar', 'catatan'],
    submit: ['Simpan Jadwal Supervisi'],
  },
  {
    path: '/correspondence/surat-masuk',
    buttons: inTable('475/UM/2026', 'Edit'),
    typed: ['Perihal', 'Penawaran kedua', 'judul'],
    confirm: 'Hapus',
  },
  {
    path: '/documents',
    buttons: inTable('Izin Operasional Sekolah', 'Edit metadata'),
    typed: ['Judul', 'Izin Operasional 2027', 'title'],
    confirm: 'Hapus',
  },
  {
    path: '/sarpras/catalog',
    buttons: inTable('Meja Siswa'),
    typed: ['Nama Barang Standar', 'Meja Praktik', 'nama'],
    confirm: 'Hapus Item',
  },
  {
    path: '/sarpras/assets',
    screen: '/sarpras/inventory',
    buttons: inTable('Komputer Siswa 01'),
    typed: ['Nama Aset', 'Komputer Guru', 'nama'],
    confirm: 'Hapus Aset',
  },
  {
    path: '/cooperative/announcements',
    buttons: inTable('Batas setoran simpanan wajib'),
    typed: ['Judul', 'Setoran bulan ini', 'title'],
    confirm: 'Hapus',
  },
  {
    path: '/cooperative/suppliers',
    buttons: [() => pressLabel('Ubah supplier Grosir Berkah Pangan')],
    typed: [/^Kontak Person/, 'Bu Yati', 'contact'],
  },
  {
    path: '/cooperative/assets',
    buttons: [() => pressLabel('Ubah aset Rak Gondola Empat Susun')],
    typed: ['Nama Aset', 'Rak Gondola', 'name'],
  },
  {
    path: '/cooperative/accounts?tree=false',
    screen: '/cooperative/chart-of-accounts',
    buttons: [() => pressLabel('Edit Beban Komunikasi & Internet')],
    typed: ['Nama Akun', 'Beban Internet', 'name'],
  },
  {
    path: '/kesiswaan/jenis-pelanggaran',
    buttons: inTable('Keluar Sekolah Tanpa Izin'),
    typed: ['Nama', 'Keluar tanpa surat', 'nama_pelanggaran'],
    confirm: 'Hapus Jenis',
  },
  {
    path: '/bpbk/rujukan',
    buttons: inTable('Adi Kusuma Nugroho'),
    typed: ['Pihak Rujukan', 'Klinik Sehat', 'pihak_rujukan'],
    confirm: 'Hapus Rujukan',
  },
  {
    path: '/rapor/p5/projek',
    screen: '/rapor/pengaturan?tab=p5',
    buttons: [() => pressLabel('Edit Projek Gelar Karya Produk Kreatif Siswa')],
    typed: ['Judul Projek', 'Pasar Siswa', 'judul'],
  },
  {
    path: '/users/roles',
    screen: '/management/roles',
    buttons: [() => pressLabel('Ubah role GURU')],
    typed: ['Deskripsi', 'Mengajar di kelas', 'description'],
  },
  {
    path: '/cbt/bank-soal',
    buttons: inTable('PSAS - Sejarah Tingkat X', 'Edit Informasi Bank Soal', 'Hapus Bank Soal'),
    steps: ['Lanjut'],
    typed: ['Judul Bank Soal', 'PSAS Bahasa', 'judul'],
    submit: ['Simpan Bank Soal'],
    confirm: 'Ya, Hapus',
  },
  {
    path: '/cbt/bank-soal/bank-mtk-x/soal',
    screen: '/cbt/bank-soal',
    buttons: [
      async () => {
        // The questions belong to a bank, so its row has to be opened before the question's own
        // button exists.
        await user.click((await row('PSAS - Matematika Tingkat X')).getByText('Kelola Soal'))
        await pressLabel('Edit Soal Nomor 2')
      },
      () => pressLabel('Hapus Soal Nomor 2'),
    ],
    typed: ['Pertanyaan', 'Berapakah 2 + 3?', 'konten_pertanyaan'],
    submit: ['Simpan Soal'],
    confirm: 'Ya, Hapus',
  },
  {
    path: '/cbt/jadwal',
    buttons: inTable(/^PSAS - Bahasa Inggris \(X DKV 1/, 'Edit Jadwal', 'Hapus Jadwal Ujian'),
    typed: ['Nama Sesi', 'PSAS Inggris DKV', 'nama_sesi'],
    submit: ['Lanjut', 'Lanjut', 'Simpan Jadwal'],
    confirm: 'Ya, Hapus',
  },
]

const keeper = 'superadmin@kelvora.test'

/** What the platform offers to every school. */
const templates: Register[] = [
  {
    path: '/academic/mapel/presets',
    keeper,
    screen: '/superadmin/mapel-presets',
    buttons: inTable('Konsentrasi Keahlian Kuliner'),
    typed: ['Nama Mata Pelajaran', 'Konsentrasi Keahlian Boga', 'nama_mapel'],
    confirm: 'Hapus Preset',
  },
  {
    path: '/kurikulum/struktur/standards',
    keeper,
    screen: '/superadmin/kurikulum-standards',
    buttons: inTable('Projek Ilmu Pengetahuan Alam dan Sosial'),
    typed: [/^Nama Mata Pelajaran/, 'Projek IPAS', 'nama_mapel'],
    confirm: 'Hapus',
  },
  {
    path: '/kurikulum/perangkat/library',
    keeper,
    screen: '/superadmin/library-templates',
    buttons: inTable('Teks Anekdot'),
    typed: [/^Judul/, 'Teks Satire', 'judul'],
    confirm: 'Hapus',
  },
]

/**
 * Waits until the button can be used, as a click on a disabled one would do nothing. The wait also
 * covers a button that is not there yet, because getByText throws until it is. The text has to
 * stand inside a button.
 */
async function pressReady(text: string) {
  await waitFor(() => expect(screen.getByText(text).closest('button')!.disabled).toBe(false))
  await press(text)
}

// One sign-in serves all entries without a keeper. Nothing here signs this account in again, so
// entries with a keeper have to come after them, as `templates` does below.
beforeAll(() => signIn('admin@sekolah.test'))

test.each([...registers, ...templates])(
  '$path: an edit changes that record alone, and a deletion takes it',
  async (register) => {
    const { path, buttons, typed, confirm } = register
    const [edit, remove] = buttons
    const [label, value, field] = typed
    if (register.keeper) await signIn(register.keeper)
    visit(register.screen ?? path)
    // Has to be read before the form is opened, or there is nothing to compare with.
    const before = await stored(path)
    await edit()
    for (const step of register.steps ?? []) await pressReady(step)
    await fillIn(label, value)
    for (const step of register.submit ?? ['Simpan Perubahan']) await pressReady(step)
    // Asks the server again and again until the value has arrived. Reading `after` straight after
    // the click could still give the old state.
    await waitFor(async () => expect([...(await stored(path)).values()].map((row) => row[field])).toContain(value))

    const after = await stored(path)
    // Compares by id, not by place, since an edit may reorder the list. A record that was not
    // there before counts as changed too.
    const changed = [...after.values()].filter((row) => row[field] !== before.get(row.id)?.[field])
    // The same size rules out an edit saved as a second record; the 1 rules out one that reached
    // its neighbours.
    expect([after.size, changed.length]).toEqual([before.size, 1])
    const { id } = changed[0]!
    // Everything but the typed field has to be as it was, which catches a form that drops or
    // resets a field it does not show.
    expect(after.get(id)).toEqual({ ...before.get(id), [field]: value })
    if (!confirm || !remove) return

    await remove(value)
    await answer(confirm)
    await waitFor(async () => expect((await stored(path)).has(id)).toBe(false))
    // One fewer and no more: the deletion took no other record along.
    expect((await stored(path)).size).toBe(before.size - 1)
  },
)
