// The practice school fetches nothing. These made-up spreadsheets answer to their links, and every other is refused.
import { computeNilaiRaporFinal, formativeMean, mapSlots } from '../../src/grades/nilai.ts'
import { activeSemester, activeYear } from '../academic/periods.ts'
import { Refusal, text } from '../engine/action.ts'
import type { Records } from '../engine/store.ts'
import { chance } from '../seed/history.ts'

/**
 * Both sheet readers look records up and write nothing, so these two methods of the store are
 * enough for them.
 */
type Reader = Pick<Records, 'get' | 'find'>

export const folderLink = 'https://drive.google.com/drive/folders/contoh-rapor'
export const linkOf = (name: string) => `https://docs.google.com/spreadsheets/d/contoh-${name}`
export const masterLink = linkOf('master')

/** Each with the class whose pupils it lists, and that class's name as its author wrote it. */
const classSheets = [
  { kelas: 'x-dkv-1', title: 'RAPOR_X-DKV-1', written: 'X DKV 1' },
  { kelas: 'x-akl-2', title: 'Nilai X AK 2', written: 'X AKL 2' },
  { kelas: 'xi-tjkt-1', title: 'Rapor XI TKJ 1', written: 'XI TKJ 1' },
  { kelas: 'xii-kul-1', title: 'Rapor XII KUL 1', written: 'XII KUL 1' },
]

export const folderFiles = [
  ...classSheets.map(({ kelas, title }) => ({ url: linkOf(kelas), title })),
  { url: masterLink, title: 'Master Wali Kelas' },
]

/** A link as it is shared may end in `/edit` and carry a query. */
export const bareLink = (link: string) => link.trim().replace(/(\/edit)?\/?([?#].*)?$/, '')

/**
 * Returns the refusal instead of throwing it. The `throw` thus stands at the caller, where the
 * compiler sees that the code after it has its values.
 */
export const unknownLink = (link: string, example: string) =>
  new Refusal(422, `Tautan ${link} tidak dapat dibuka. Sekolah latihan hanya mengenal contoh seperti ${example}`)

export const sheetSubjects = ['Matematika', 'Bahasa Indonesia', 'Sejarah', 'B. Inggris']

export function readClassSheet(school: Reader, link: string) {
  // The links are compared as they are, so one that ends in `/edit` has to pass through `bareLink`
  // before it comes here.
  const source = classSheets.find(({ kelas }) => linkOf(kelas) === link)
  const kelas = school.get('academic/kelas', source?.kelas)
  // A listed link whose class is not in the store is refused just like an unknown one.
  if (!source || !kelas) throw unknownLink(link, linkOf('x-dkv-1'))
  const known = school.find('academic/siswa', { kelas_id: kelas.id }).filter(({ id }) => id.startsWith('siswa-'))
  // Stands for no record in the store and therefore has no id. `77` is joined to the sum as text:
  // a chance of 250 gives the NIS `771250`.
  const newcomer = { nama_siswa: 'Raditya Pindahan Nusantara', nis: `77${chance(kelas.id) + 1000}`, nisn: '' }
  // `place` counts from 0 and varies the rows. Places 0, 4 and 8 have an empty homeroom note;
  // places 0, 3 and 6 name a club, while the others write `-` for it.
  const rows = [...known, newcomer].map(({ nama_siswa, nis, nisn }, place) => ({
    no: place + 1,
    nama: nama_siswa,
    nis: text(nis),
    nisn: text(nisn),
    grades: sheetSubjects.map((subject) => {
      // The remainder by 24 is added to 72, so a whole chance of 0 or more gives a grade from 72
      // to 95: 50 leaves 2 and becomes 74.
      const slots = mapSlots((slot) => 72 + (chance(link, nama_siswa, subject, slot) % 24))
      const deskripsi_cp = `Menguasai capaian pembelajaran ${subject} semester ini`
      // Its author has rounded up by hand.
      return { subject, slots, mean: formativeMean(slots), written: computeNilaiRaporFinal(slots)! + 1, deskripsi_cp }
    }),
    kehadiran: { sakit: chance(nama_siswa) % 3, izin: chance(nama_siswa, 'izin') % 2, alpa: 0 },
    catatanWali: place % 4 ? 'Pertahankan semangat belajarmu.' : '',
    ekskul: [{ nama: place % 3 ? '-' : 'Pramuka', predikat: 'Baik' }],
  }))
  const [post] = school.find('academic/struktur-anggota', { struktur_id: `walikelas-${kelas.id}` })
  // `nama_kelas` is the author's spelling and not the stored name of the class, so the two may
  // differ.
  const head = {
    source_url: link,
    nama_kelas: source.written,
    tahun_pelajaran_nama: text(activeYear(school)?.tahun),
    semester: text(activeSemester(school)?.nama_semester),
    jurusan_nama: text(school.get('academic/jurusan', kelas.jurusan_id)?.nama),
    wali_kelas_nama: text(school.get('academic/guru', post?.guru_id)?.nama_guru),
    total_siswa: rows.length,
    total_mapel: sheetSubjects.length,
  }
  return { head, rows }
}

/** Last year's homeroom teachers, of whom one has left since. It names no NIP of the principal. */
export function readMasterSheet(school: Reader, link: string) {
  if (link !== masterLink) throw unknownLink(link, masterLink)
  // The year's name must begin with four digits. From `2025/2026` this takes 2025 and goes one
  // back, so the sheet is of `2024 / 2025` and its date falls in 2024.
  const start = Number(text(activeYear(school)?.tahun).slice(0, 4)) - 1
  const teacher = (id: string) => {
    const guru = school.get('academic/guru', id)
    return { walasNama: text(guru?.nama_guru), walasNip: text(guru?.nip) }
  }
  // Classes and majors are named by text alone, without ids. The last group is written out instead
  // of looked up, so its teacher need not be in the store.
  return {
    tahun: `${start} / ${start + 1}`,
    schoolProfile: {
      namaKepsek: teacher('guru-kepsek').walasNama,
      tempatTerbit: 'Kota Bandung',
      titimangsaGanjilIso: `${start}-12-22`,
    },
    groups: [
      {
        kelasNama: 'X PPLG 1',
        konsentrasiKeahlian: 'Pengembangan Perangkat Lunak dan Gim',
        ...teacher('guru-walikelas'),
      },
      { kelasNama: 'X AKL 1', konsentrasiKeahlian: 'Akuntansi', ...teacher('guru-guru') },
      { kelasNama: 'X TKJ 1', konsentrasiKeahlian: 'Teknik Komputer dan Jaringan', ...teacher('guru-piket') },
      {
        kelasNama: 'XI DKV 1',
        konsentrasiKeahlian: '',
        walasNama: 'Drs. Sutarman Wiryo',
        walasNip: '196503101990031002',
      },
    ],
  }
}
