// PPLG's exam is under way: the first class has sat it, but for its last three. Three other majors have only a budget.
import { finalScoreOf, getUkkPredikat } from '../../src/internship/competency-exam/editions.ts'
import { SKKNI_CATALOGUE, toUnit } from '../../src/internship/competency-exam/schemes.ts'
import { addDays, openingPeriod, today, weekdayOf } from '../engine/clock.ts'
import type { Seed, Seeds } from '../engine/store.ts'
import { scatter } from '../seed/names.ts'
import { pictureAt } from '../seed/pictures.ts'

type School = Parameters<Seed>[0]

/**
 * The id joins major and school year, so seeds that spread examOf for one major and year share a
 * key. With a running year that starts in 2025, examOf('PPLG', 1) gives "PPLG 2024/2025".
 */
const examOf = (jurusan_id: string, yearsAgo = 0) => {
  const start = openingPeriod().start - yearsAgo
  const tahun_ajaran = `${start}/${start + 1}`
  return { id: `${jurusan_id} ${tahun_ajaran}`, jurusan_id, tahun_ajaran }
}

/** A weekday about a week ago, but within the running school year, which for this exam ends on 30 June. */
function examDay() {
  // Sorting three ISO dates as text also sorts them by time, so the middle one is a week ago held
  // between 1 July and 30 June. On 5 July 2025 a week ago is 28 June, which sorts first, and 1
  // July is taken.
  const { start } = openingPeriod()
  const day = [`${start}-07-01`, addDays(today(), -7), `${start + 1}-06-30`].sort()[1]!
  return addDays(day, weekdayOf(day) === 'MINGGU' ? -2 : weekdayOf(day) === 'SABTU' ? -1 : 0)
}

/**
 * The picture travels inside the record as a data URL. The type is fixed to PNG, so the path must
 * name a PNG.
 */
const drawn = (path: string) => `data:image/png;base64,${pictureAt(path)?.toString('base64')}`
/**
 * Results and schedule both cut this one list by position. Its order therefore decides who has no
 * result yet and who sits in which session.
 */
const examined = (school: School) => school.find('academic/siswa', { kelas_id: 'xii-pplg-1', status: 'AKTIF' })

/**
 * The keys are the field names of results and sessions, which spread them. The minutes of the exam
 * use other names and copy the values singly.
 */
const examiners = { asesor_internal: 'Agus Firmansyah, S.T.', asesor_eksternal: 'Rangga Wicaksono, S.Kom.' }
const mitra_nama = 'CV Cipta Digital Kreasi Nusantara'
const place = { jam_mulai: '07:30', jam_selesai: '11:30', ruang: 'Lab Pemrograman 1', mitra_nama }

/**
 * Columns are read by position in the budget seed, so a new one must be added there in the same
 * place.
 */
const lines = [
  ['Komputer kerja', 'ALAT', 'RAM 16 GB, SSD 512 GB', 18, 'Unit', 0, 'TERSEDIA'],
  ['Switch 24 port', 'ALAT', 'Gigabit', 1, 'Unit', 1_450_000, 'PERLU_PENGADAAN'],
  ['Flashdisk', 'BAHAN', '32 GB', 36, 'Pcs', 65_000, 'PERLU_PENGADAAN'],
  ['Kertas A4', 'BAHAN', '80 gram', 4, 'Rim', 58_000, 'PERLU_PENGADAAN'],
] as const

export const examSeeds: Seeds['cakrawala'] = {
  'rapor/ukk/hasil': (school) =>
    examined(school)
      .slice(0, -3)
      .map(({ id }, n) => {
        // Marks hang on the position n in the list. Position 5 gets a low 45, and positions 4, 13,
        // 22 and so on have no theory mark.
        const scores = {
          nilai_praktik: n === 5 ? 45 : 72 + (scatter(n) % 27),
          nilai_teori: n % 9 === 4 ? null : 68 + (scatter(n * 7) % 30),
        }
        // The grade is worked out from the same scores that are stored, so the two agree. The "!"
        // relies on finalScoreOf giving a mark even where theory is null.
        return {
          id: `ukk-${n + 1}`,
          siswa_id: id,
          kelas_id: 'xii-pplg-1',
          jurusan_id: 'PPLG',
          ...examiners,
          ...scores,
          mitra_industri_id: 'mitra-4',
          predikat: getUkkPredikat(finalScoreOf(scores)!).predikatId,
          nomor_sertifikat: `UKK/${examDay().slice(0, 4)}/PPLG/${String(n + 1).padStart(3, '0')}`,
          tanggal_terbit: examDay(),
        }
      }),
  'rapor/ukk/pengaturan': () => {
    // One catalogue scheme serves both editions, last year's first and then the running one.
    const { namaSkema, defaultJudulId, defaultJudulEn, units } = SKKNI_CATALOGUE[0]!
    return [1, 0].map((yearsAgo) => ({
      ...examOf('PPLG', yearsAgo),
      edisi_pedoman: '2026',
      skema_sertifikasi: namaSkema,
      judul_penugasan_id: defaultJudulId,
      judul_penugasan_en: defaultJudulEn,
      unit_kompetensi: units.map(toUnit),
      ttd_asesor_eksternal: drawn('ttd/contoh.png'),
    }))
  },
  'rapor/ukk/jadwal': (school) => {
    // The first 18 sit in the morning and the rest in the afternoon; the third session is empty,
    // 14 days later. The afternoon hours must be spread after place, or its morning hours would
    // win.
    const ids = examined(school).map(({ id }) => id)
    const sesi = [ids.slice(0, 18), ids.slice(18), []].map((siswa_ids, n) => ({
      id: `sesi_${n + 1}`,
      nama_sesi: `Sesi ${n + 1}`,
      tanggal: addDays(examDay(), n < 2 ? 0 : 14),
      ...place,
      ...(n === 1 && { jam_mulai: '12:30', jam_selesai: '16:30' }),
      ...examiners,
      siswa_ids,
    }))
    // The minutes refer to sesi_1 and state 18 participants, so that id and the cut at 18 must
    // change together with them.
    return [{ ...examOf('PPLG'), sesi }]
  },
  'rapor/ukk/berita-acara': () => [
    {
      ...examOf('PPLG'),
      id: 'ba_1',
      jadwal_id: 'sesi_1',
      nama_sesi: 'Sesi 1',
      tanggal: examDay(),
      ...place,
      jumlah_peserta: 18,
      jumlah_hadir: 18,
      jumlah_tidak_hadir: 0,
      catatan_pelaksanaan: 'Seluruh peserta menyelesaikan penugasan dalam waktu yang ditentukan.',
      kendala: 'Listrik padam selama sepuluh menit; waktu ujian ditambah.',
      penguji_internal: examiners.asesor_internal,
      penguji_eksternal: examiners.asesor_eksternal,
      panitia: examiners.asesor_internal,
      status: 'SELESAI',
      foto_dokumentasi: [{ url: drawn('berkas/contoh.png'), caption: 'Daftar hadir peserta' }, 'uploads/foto/L-1.png'],
      ttd_penguji_eksternal: drawn('ttd/contoh.png'),
    },
  ],
  'rapor/ukk/rab': () =>
    Object.entries({
      PPLG: 'DITOLAK_SARPRAS',
      AKL: 'DISETUJUI_SARPRAS',
      DKV: 'DIAJUKAN_KE_SARPRAS',
      TKRO: 'DRAFT',
    }).map(([major, statusPengajuan]) => ({
      ...examOf(major),
      rab: {
        id: `rab_${major}`,
        statusPengajuan,
        tanggalPengajuan: examDay(),
        catatanSarpras: major === 'PPLG' ? 'Switch masih tersedia di gudang. Mohon sesuaikan.' : '',
        items: lines.map(([nama_barang, kategori, spesifikasi, jumlah_total, satuan, harga_satuan, status], n) => ({
          id: `item_${n + 1}`,
          nama_barang,
          kategori,
          spesifikasi,
          jumlah_total,
          satuan,
          harga_satuan,
          total_harga: jumlah_total * harga_satuan,
          status_ketersediaan: status,
        })),
      },
    })),
}
