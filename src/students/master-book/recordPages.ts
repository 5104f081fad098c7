/*
 * Turns a student's record into plain sections of facts, numbered lists or notes, free of any
 * markup. Relations are first brought into array form, then shaped into blocks, and finally placed
 * on four fixed pages. A relation without rows yields a note instead of an empty space. identityOf
 * stands apart because the detail panel shows the same personal data.
 */
import { JENIS_KELAMIN_LABELS } from '@/academic/reference/rules'
import { isVocational, levelBefore } from '@/academic/rules'
import { formatTenantDateTime as date } from '@/core/dates'
import { computeNilaiRaporFinal, scoreOf } from '@/grades/rules'
import { faithLabels, labelOf, occupationLabels } from '@/students/identity/rules'

import { type BukuIndukRecord, type Registration, type Value } from './rules'

/** Label and value rows, a list, or a line that says that there is neither. */
export type Block = {
  heading?: string
  facts?: Record<string, Value>
  /**
   * The list helper puts a number column in front of both head and rows, so the two stay equally
   * long.
   */
  list?: { head: string[]; body: Value[][] }
  note?: string
}
export type Section = { title: string; blocks: Block[] }

/**
 * A relation may arrive as an array, a single object or nothing. One object becomes a list of one,
 * and null becomes an empty list, so callers can map without checks.
 */
const listOf = <Row>(rows: Row | Row[] | null | undefined) => (Array.isArray(rows) ? rows : rows ? [rows] : [])
const orNote = (blocks: Block[], note: string) => (blocks.length ? blocks : [{ note }])
/**
 * Numbers the rows from 1: [['Matematika', 90]] becomes [[1, 'Matematika', 90]]. Without rows,
 * only the note remains.
 */
const list = (head: string[], rows: Value[][], note: string): Block =>
  rows.length ? { list: { head: ['No.', ...head], body: rows.map((cells, place) => [place + 1, ...cells]) } } : { note }
/**
 * Formats scores the Indonesian way with at most two decimals, so 85.456 becomes '85,46'. Where
 * scoreOf yields nothing, the value is passed on as it came.
 */
const grade = (value: Value) => scoreOf(value)?.toLocaleString('id-ID', { maximumFractionDigits: 2 }) ?? value
/**
 * 165 becomes '165 cm'. Zero and empty values give undefined rather than a bare unit.
 */
const measure = (value: Value, unit: string) => (value ? `${value} ${unit}` : undefined)

/**
 * Labels double as object keys, so a repeated label would overwrite the earlier value. Blank
 * address parts are dropped before joining: a street 'Jl. Melati' with rt '01' and no rw gives
 * 'Jl. Melati, RT 01'. The label of the last row depends on the school level.
 */
export const identityOf = (record: BukuIndukRecord, jenjang?: string | null) => ({
  'Nama Lengkap': record.nama_siswa,
  NIS: record.nis,
  NISN: record.nisn,
  'No. Akta Kelahiran': record.no_akta_lahir,
  'Tempat Lahir': record.tempat_lahir,
  'Tanggal Lahir': record.tanggal_lahir && date(record.tanggal_lahir),
  'Jenis Kelamin': JENIS_KELAMIN_LABELS[record.gender ?? record.jenis_kelamin ?? ''],
  Agama: record.agama && labelOf(faithLabels, String(record.agama)),
  Kewarganegaraan: record.kewarganegaraan,
  'Anak ke-': record.anak_ke,
  'Alamat Jalan': [record.alamat_jalan, record.rt && `RT ${record.rt}`, record.rw && `RW ${record.rw}`]
    .filter(Boolean)
    .join(', '),
  'Kelurahan / Desa': record.kelurahan,
  Kecamatan: record.kecamatan,
  'Kota / Kabupaten': record.kota,
  'Kode Pos': record.kode_pos,
  'No. HP': record.no_hp,
  Email: record.email,
  'Asal Sekolah': record.sekolah_asal,
  [`No. Ijazah ${levelBefore(jenjang ?? '')}`]: record.no_ijazah_smp,
})

/** The four pages of a student's record, for the sheets on screen and the drawn document alike. */
export function recordPages(record: BukuIndukRecord, jenjang?: string | null): Section[][] {
  // Kept in the order received, because the semester blocks below count by position in this list.
  const terms = listOf(record.SiswaAkademik)
  const yearOf = (term: Registration) => term.TahunPelajaran?.tahun ?? ''
  // toSorted returns a copy and leaves the order of terms untouched. Years compare as text, so
  // '2023/2024' comes before '2024/2025' and a missing year comes first. The sort is stable: two
  // semesters of one year keep their received order.
  const history = terms.toSorted((a, b) => yearOf(a).localeCompare(yearOf(b)))
  const internships = listOf(record.SiswaPkl)
  // Returns one block per number even when the registration is missing, so the columns keep their
  // places. Semester 4 reads terms[3]; if there is none, the heading is just 'Semester 4' and the
  // block gets undefined, which ends in a dash.
  const bySemester = (numbers: number[], block: (term?: Registration) => Block) =>
    numbers.map((number) => {
      const term = terms[number - 1]
      return {
        heading: `Semester ${number}${term ? ` — ${yearOf(term) || '-'} (${term.Kelas?.nama_kelas ?? '-'})` : ''}`,
        ...block(term),
      }
    })
  // A stored final score wins, and only a missing one is computed from the row. The nullish
  // operator lets a stored score of 0 stand.
  const grades = (term?: Registration) =>
    list(
      ['Mata Pelajaran', 'Nilai'],
      listOf(term?.NilaiSiswa).map((one) => [
        one.Mapel?.nama_mapel,
        grade(scoreOf(one.nilai_rapor_final) ?? computeNilaiRaporFinal(one)),
      ]),
      '-',
    )
  // Joins project title and dimension with a colon, or shows whichever exists. The title kept on
  // the row itself serves when the linked project has none.
  const projects = (term?: Registration) =>
    list(
      ['Projek dan Dimensi', 'Capaian'],
      listOf(term?.P5NilaiSiswa).map((one) => [
        [one.Projek?.judul || one.projek_judul, one.dimensi].filter(Boolean).join(': '),
        one.kualifikasi,
      ]),
      '-',
    )

  // Parent data may sit on the link or in its nested OrangTua. The nested object is spread last,
  // so its value wins for a key present in both. Without a relationship, the heading falls back to
  // 'Orang Tua 1', 'Orang Tua 2' and so on.
  const parents = listOf(record.OrangTuaSiswa).map((link, place) => {
    const { nama, hubungan, no_hp, email, pekerjaan } = { ...link, ...link.OrangTua }
    return {
      heading: String(hubungan || `Orang Tua ${place + 1}`),
      facts: {
        Nama: nama,
        Hubungan: hubungan,
        'No. HP': no_hp,
        Email: email,
        Pekerjaan: pekerjaan && labelOf(occupationLabels, String(pekerjaan)),
      },
    }
  })
  // Flattens the activities of all registrations into one list, giving each row the year of the
  // registration it came from.
  const activities = terms.flatMap((term) =>
    listOf(term.NilaiEskul).map((one) => [
      one.JenisKegiatanMaster?.nama || one.nama_eskul,
      one.predikat,
      one.keterangan,
      yearOf(term),
    ]),
  )
  // Placements are numbered only when there is more than one.
  const placements = internships.map((pkl, place) => ({
    heading: internships.length > 1 ? `PKL ${place + 1}` : undefined,
    facts: {
      'Nama DUDI / Mitra': pkl.nama_mitra || pkl.nama_dudi,
      'Bidang Keahlian': pkl.bidang_keahlian,
      'Tanggal Mulai': date(pkl.tanggal_mulai),
      'Tanggal Selesai': date(pkl.tanggal_selesai),
      'Nilai PKL': grade(pkl.nilai_pkl),
      'Predikat PKL': pkl.predikat_pkl,
    },
  }))
  // Only the first entry is printed. An empty relation stays an empty array here, which orNote
  // later replaces with its note.
  const graduation = listOf(record.KelulusanSiswa)
    .slice(0, 1)
    .map((one) => ({
      facts: {
        'Nomor SKL': one.nomor_skl,
        'Tanggal Lulus': date(one.tanggal_lulus),
        'Status Kelulusan': one.status_kelulusan,
        'Rata-rata Nilai': grade(one.rata_rata_nilai),
        Keterangan: one.keterangan_kelulusan,
      },
    }))
  const tracer = listOf(record.HubinTracerStudy)
    .slice(0, 1)
    .map((one) => ({
      facts: {
        'Status Alumni': one.status_alumni,
        'Nama Instansi / Kampus': one.nama_instansi,
        'Jurusan / Posisi': one.jurusan,
        'Tahun Masuk': one.tahun_masuk,
        Keterangan: one.keterangan,
      },
    }))
  const section = (title: string, ...blocks: Block[]) => ({ title, blocks })
  // Built for every student, but placed on the last page only when the level counts as vocational.
  const trade = [
    section('Praktik Kerja Lapangan (PKL)', ...orNote(placements, 'Tidak ada data PKL.')),
    section(
      'Uji Kompetensi Keahlian (UKK)',
      list(
        ['No. Sertifikat', 'Tahun', 'Nilai', 'Predikat', 'Status'],
        listOf(record.SertifikatUkk).map((one) => [
          one.no_sertifikat,
          one.tahun_ukk,
          grade(one.nilai_ukk),
          one.predikat,
          one.status_kelulusan_ukk,
        ]),
        'Tidak ada data UKK.',
      ),
    ),
  ]
  // The print dialog relies on exactly four pages and signs the fourth. An absent level is treated
  // as 'SMK' when deciding on the trade sections, so these appear while the level is unknown. The
  // first class comes from the sorted history, which makes it the class of the earliest year.
  return [
    [
      section('Identitas Pribadi', { facts: identityOf(record, jenjang) }),
      section('Data Fisik', {
        facts: {
          'Tinggi Badan': measure(record.tinggi_badan, 'cm'),
          'Berat Badan': measure(record.berat_badan, 'kg'),
          'Golongan Darah': record.golongan_darah,
        },
      }),
      section('Data Orang Tua / Wali', ...orNote(parents, 'Tidak ada data orang tua/wali.')),
    ],
    [
      section('Data Masuk / Keluar Sekolah', {
        facts: {
          'Tanggal Masuk': date(record.tanggal_masuk),
          'Kelas Awal Masuk': history[0]?.Kelas?.nama_kelas,
          'Tanggal Keluar': date(record.tanggal_keluar),
          'Alasan Keluar': record.alasan_keluar,
        },
      }),
      section(
        'Riwayat Kelas (Rekap Tahunan)',
        list(
          ['Tahun Pelajaran', 'Semester', 'Kelas', 'Status'],
          history.map((term) => [yearOf(term), term.Semester?.nama_semester, term.Kelas?.nama_kelas, term.status]),
          'Tidak ada data riwayat kelas.',
        ),
      ),
      section(
        'Prestasi Siswa',
        list(
          ['Nama Kegiatan', 'Tingkat', 'Juara/Peringkat', 'Tahun'],
          listOf(record.PrestasiSiswa).map((one) => [one.nama_kegiatan, one.tingkat, one.peringkat, one.tahun]),
          'Tidak ada data prestasi.',
        ),
      ),
    ],
    [
      section('Nilai Akademik Semester 1 – 3', ...bySemester([1, 2, 3], grades)),
      section('Projek Penguatan Profil Pelajar Pancasila (P5)', ...bySemester([1, 2, 3], projects)),
      section(
        'Ekstrakurikuler',
        list(
          ['Nama Eskul', 'Predikat', 'Keterangan', 'Tahun Pelajaran'],
          activities,
          'Tidak ada data ekstrakurikuler.',
        ),
      ),
    ],
    [
      section('Nilai Akademik Semester 4 – 6', ...bySemester([4, 5, 6], grades)),
      ...(isVocational(jenjang || 'SMK') ? trade : []),
      section('Kelulusan / SKL', ...orNote(graduation, 'Tidak ada data kelulusan.')),
      section('Tracer Study / Alumni', ...orNote(tracer, 'Tidak ada data tracer study.')),
    ],
  ]
}
