/*
 * Keeps a school's subjects and, apart from them, the platform's presets from which a school can
 * fill its list. Both are declared as resources, with their fields, filters, rights and checks;
 * the subjects add rules for deletion and for import from a sheet. Ticked presets are copied into
 * the school's own records, so a later change to a preset does not reach subjects already added.
 * The tables of general and specialised subjects feed both seeds, the trial school's subjects and
 * the presets, so an edit to them shows in both.
 */
import { insiders, staff, superAdmin } from '../engine/access.ts'
import { action, found, Refusal, text, type CallWith, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { resource } from '../engine/resource.ts'
import type { Doc, Records, Row, Seed } from '../engine/store.ts'
import { dropRows, refuseWhileNamed } from './posts.ts'

const path = 'academic/mapel'
/**
 * `as const` keeps the exact path as the type; a template string would otherwise widen to `string`
 * and no longer name one collection.
 */
const presets = `${path}/presets` as const

/**
 * Serves both as the check of the request body and as the type `addPresets` reads it by, so the
 * two cannot drift apart. The list may be missing, which adds nothing.
 */
const ticked = { selectedPresetIds: is.list(is.id) }

/** Adds the ticked presets that the school does not have yet, by code or name. */
function addPresets(call: CallWith<typeof ticked>) {
  const { records, shared, body } = call
  let created = 0
  for (const id of body.selectedPresetIds ?? []) {
    // The category is taken off because a subject has no such field; it only chooses the group
    // below.
    const { category, ...preset } = found(shared.get(presets, id))
    const [nama_mapel, kode_mapel] = [text(preset.nama_mapel), text(preset.kode_mapel) || null]
    // Looked up anew for each preset, so one added a moment ago counts too. Ticking SMA-PAI and
    // SMK-PAI together creates a single PAI, and `created` is 1. A preset that is skipped is no
    // error.
    if (records.find(path, { kode_mapel }).length || records.find(path, { nama_mapel }).length) continue
    // Only KEJURUAN makes a vocational subject. Every other category, such as KEAGAMAAN or
    // SENI_PILIHAN, falls into the general group.
    const kelompok = category === 'KEJURUAN' ? 'MATA PELAJARAN KEJURUAN' : 'MATA PELAJARAN UMUM'
    // The subject gets an id of its own, not that of the preset, and no grade, which means it is
    // taught in all of them.
    records.put(path, { id: crypto.randomUUID(), nama_mapel, kode_mapel, tingkat: null, kelompok })
    created += 1
  }
  call.announce('mapel_update', {})
  return { data: { created }, message: `${created} mata pelajaran ditambahkan.` }
}

/** A subject may be kept once for each grade, under one name. */
export const subjectFor = (records: Pick<Records, 'find'>, nama_mapel: unknown, tingkat?: number | null) =>
  [tingkat ?? null, null].flatMap((grade) => records.find(path, { nama_mapel, tingkat: grade }))[0]

export const subjects: Family = {
  actions: [
    ...resource(presets, {
      search: ['nama_mapel', 'kode_mapel'],
      all: true,
      platform: true,
      required: { nama_mapel: 'Nama mata pelajaran wajib diisi.', jenjang: 'Jenjang wajib dipilih.' },
      actions: [
        {
          method: 'get',
          path: `${presets}/by-jenjang`,
          who: staff,
          run: ({ shared, query }) => {
            // The parameter holds either a level or a competency. It is put in capitals so that
            // `mts` finds MTs; competencies are compared as stored, and so have to be in capitals.
            const wanted = text(query.jenjang).toUpperCase()
            // A preset with a competency answers to that alone: RPL brings its vocational
            // subjects, while SMK brings only those that are common to the level.
            const fits = ({ jenjang, competency }: Doc) =>
              competency ? competency === wanted : text(jenjang).toUpperCase() === wanted
            return { data: shared.find(presets).filter(fits) }
          },
        },
      ],
      fields: texts('jenjang', 'category', 'nama_mapel', 'kode_mapel', 'competency'),
      read: staff,
      write: superAdmin,
    }),
    ...resource(path, {
      search: ['nama_mapel', 'kode_mapel'],
      filters: {
        // A subject without a grade is taught in all.
        tingkat: ({ tingkat }, wanted) => tingkat === null || text(tingkat) === wanted,
        kelompok: 'text',
        // A subject does not name its classes. It belongs to one if the timetable has at least one
        // lesson of it there.
        kelas_id: ({ id }, wanted, records) =>
          records.find('kurikulum/jadwal-kbm', { mapel_id: id, kelas_id: wanted }).length > 0,
      },
      defaults: { tingkat: null, kelompok: 'MATA PELAJARAN UMUM' },
      required: { nama_mapel: 'Nama mata pelajaran wajib diisi.' },
      unique: { kode_mapel: 'Kode mata pelajaran sudah digunakan.' },
      count: {
        JadwalKBM: 'kurikulum/jadwal-kbm.mapel_id',
        GuruMapel: 'kurikulum/guru-mapel.mapel_id',
        Nilai: 'rapor/nilai.mapel_id',
      },
      keepWhile: {
        JadwalKBM: 'Mata pelajaran masih ada pada jadwal.',
        GuruMapel: 'Mata pelajaran memiliki penugasan guru. Nilainya akan hilang dari rapor dan buku induk.',
        Nilai: 'Nilai mata pelajaran ini akan hilang dari rapor dan buku induk.',
      },
      // Looks at work that `keepWhile` does not cover. The refusal comes before the rows are
      // dropped, so a subject that is still in use keeps its place in the curriculum structure.
      removed: ({ records }, { id: mapel_id }) => {
        const work = {
          'attendance/sesi-absensi': 'Jurnal mengajar menyebut mata pelajaran ini.',
          'kurikulum/perangkat': 'Mata pelajaran masih memiliki perangkat ajar.',
          'kurikulum/atp': 'Mata pelajaran masih memiliki alur tujuan pembelajaran.',
          'cbt/bank-soal': 'Mata pelajaran masih memiliki bank soal.',
        }
        refuseWhileNamed(records, work, { mapel_id })
        dropRows(records, ['kurikulum/struktur'], { mapel_id })
      },
      sheet: {
        columns: {
          nama_mapel: 'Nama Mata Pelajaran',
          kode_mapel: 'Kode Mapel',
          tingkat: 'Tingkat',
          kelompok: 'Kelompok',
        },
        key: ['kode_mapel', 'nama_mapel'],
        apart: 'tingkat',
        read: ({ tingkat, ...row }, records) => {
          // Cells arrive as text. The pattern takes 1, 10, 11, 12 and 2 to 9, but not 0, 13 or 01;
          // an empty cell passes.
          if (tingkat && !/^(1[0-2]?|[2-9])$/.test(tingkat)) throw new Refusal(422, 'Tingkat harus antara 1-12.')
          // A subject may be kept once for each grade, under one name: without its code, another grade's is not meant.
          const named = tingkat && !row.kode_mapel ? records.find(path, { nama_mapel: row.nama_mapel }) : []
          // Refuses only if every subject of that name belongs to some other grade. With
          // Matematika kept for 10 alone, a row for 11 without a code is refused; one kept for 11,
          // or for no grade, lets it through. The length is tested first because `every` is true
          // of an empty list.
          if (named.length && named.every((one) => one.tingkat && one.tingkat !== Number(tingkat)))
            throw new Refusal(409, `"${row.nama_mapel}" tercatat untuk tingkat lain. Isi kolom Kode Mapel.`)
          // An empty cell has to become null, for all grades; `Number('')` would make it grade 0.
          return { ...row, tingkat: tingkat ? Number(tingkat) : null }
        },
      },
      actions: [
        action({
          method: 'post',
          path: `${path}/initialize-preset`,
          who: 'academic.subjects.create',
          body: ticked,
          run: addPresets,
        }),
      ],
      fields: { ...texts('nama_mapel', 'kode_mapel', 'kelompok'), tingkat: is.number, jp_per_minggu: is.number },
      read: insiders,
      write: 'academic.subjects',
    }),
  ],
  seeds: { cakrawala: { [path]: seedSubjects }, system: { [presets]: seedPresets } },
}

/** Code, name, and the weekly lessons in the tenth class and in those after it. */
export const general: [code: string, name: string, tenth: number, later: number][] = [
  ['PAI', 'Pendidikan Agama dan Budi Pekerti', 3, 3],
  ['PPKN', 'Pendidikan Pancasila', 2, 2],
  ['BIN', 'Bahasa Indonesia', 4, 3],
  ['PJOK', 'Pendidikan Jasmani, Olahraga, dan Kesehatan', 3, 2],
  ['SEJ', 'Sejarah', 2, 2],
  ['SBD', 'Seni Budaya', 2, 0],
  ['MTK', 'Matematika', 4, 4],
  ['BIG', 'Bahasa Inggris', 4, 4],
  ['INF', 'Informatika', 4, 0],
  ['IPAS', 'Projek Ilmu Pengetahuan Alam dan Sosial', 6, 0],
  ['BSU', 'Bahasa Sunda', 2, 2],
  ['PKK', 'Projek Kreatif dan Kewirausahaan', 0, 5],
  ['MPL', 'Mata Pelajaran Pilihan', 0, 3],
]

/**
 * Only the exceptions by code. What is not listed, such as MTK, goes to MATA PELAJARAN UMUM.
 */
const groupOf: Record<string, string> = {
  BSU: 'MUATAN LOKAL',
  MPL: 'MATA PELAJARAN PILIHAN',
  PKK: 'MATA PELAJARAN KEJURUAN',
  INF: 'MATA PELAJARAN KEJURUAN',
  IPAS: 'MATA PELAJARAN KEJURUAN',
}

/** What pupils of a major learn in their concentration, beside what stands in the timetable. */
const specialised: Record<string, string[]> = {
  AKL: [
    'Akuntansi Perusahaan Jasa, Dagang, dan Manufaktur',
    'Akuntansi Lembaga atau Instansi Pemerintah',
    'Komputer Akuntansi',
    'Perpajakan',
  ],
  DPB: ['Desain Busana', 'Pembuatan Pola dan Pemotongan Bahan', 'Penjahitan Busana Industri', 'Gambar Mode'],
  DKV: ['Perangkat Lunak Desain', 'Fotografi dan Videografi', 'Menerapkan Design Brief', 'Proses Produksi Desain'],
  KUL: [
    'Pengolahan dan Penyajian Makanan Indonesia dan Kontinental',
    'Tata Hidang dan Layanan Restoran',
    'Pastri dan Bakeri',
    'Keamanan Pangan dan Gizi',
  ],
  MPLB: [
    'Pengelolaan Administrasi Umum',
    'Pengelolaan Kearsipan',
    'Pengelolaan Rapat dan Pertemuan',
    'Komunikasi di Tempat Kerja',
  ],
  PPLG: [
    'Pemrograman Berbasis Teks, Grafis, dan Multimedia',
    'Basis Data',
    'Pemrograman Web',
    'Pemrograman Perangkat Bergerak',
  ],
  TBSM: [
    'Perawatan dan Perbaikan Mesin Sepeda Motor',
    'Perawatan dan Perbaikan Sasis Sepeda Motor',
    'Perawatan Sistem Kelistrikan Sepeda Motor',
    'Pengelolaan Bengkel Sepeda Motor',
  ],
  TITL: [
    'Instalasi Penerangan Listrik',
    'Instalasi Tenaga Listrik',
    'Instalasi Motor Listrik',
    'Perbaikan Peralatan Listrik',
  ],
  TJKT: [
    'Perencanaan dan Pengalamatan Jaringan',
    'Pemasangan dan Konfigurasi Perangkat Jaringan',
    'Administrasi Sistem Jaringan',
    'Keamanan Jaringan',
  ],
  TKRO: [
    'Konversi Energi Kendaraan Ringan',
    'Perawatan Mesin Kendaraan Ringan',
    'Pemeliharaan Sasis dan Pemindah Tenaga Kendaraan Ringan',
    'Pemeliharaan Kelistrikan Kendaraan Ringan',
  ],
  TPM: ['Gambar Teknik Manufaktur', 'Teknik Pemesinan Bubut', 'Teknik Pemesinan Frais', 'Teknik Pemesinan CNC dan CAM'],
  ULW: [
    'Perencanaan Perjalanan Wisata',
    'Pemanduan Wisata',
    'Pemesanan dan Penghitungan Tarif Perjalanan',
    'Penyelenggaraan Acara',
  ],
}

/**
 * Builds the trial school's subjects from `general` and from its majors, which therefore have to
 * be in the store already. Ids are derived from the codes, so other seeds can refer to them.
 */
function seedSubjects(school: Parameters<Seed>[0]): Row<typeof path>[] {
  // No lessons after the tenth class means a subject of grade 10 only: SBD with 2 and 0 gets grade
  // 10 and 2 lessons. PKK with 0 and 5 has no grade and takes the later figure, 5. Where both are
  // given the tenth counts, so BIN gets 4.
  const common = general.map(([kode_mapel, nama_mapel, tenth, later]) => {
    const kelompok = groupOf[kode_mapel] ?? 'MATA PELAJARAN UMUM'
    return {
      id: kode_mapel,
      kode_mapel,
      nama_mapel,
      tingkat: later ? null : 10,
      kelompok,
      jp_per_minggu: tenth || later,
    }
  })
  const kelompok = 'MATA PELAJARAN KEJURUAN'
  // Each major gives a foundation subject for grade 10 and a concentration without a grade, then
  // its specialised ones. A major that is missing from `specialised` has just the first two.
  const ofMajors = school.find('academic/jurusan').flatMap(({ id, nama }) => [
    {
      id: `D-${id}`,
      kode_mapel: `D${id}`,
      nama_mapel: `Dasar-Dasar ${text(nama)}`,
      tingkat: 10,
      kelompok,
      jp_per_minggu: 10,
    },
    {
      id: `K-${id}`,
      kode_mapel: `K${id}`,
      nama_mapel: `Konsentrasi Keahlian ${text(nama)}`,
      tingkat: null,
      kelompok,
      jp_per_minggu: 16,
    },
    ...(specialised[id] ?? []).map((nama_mapel, i) => {
      // Numbered by position from 1, so Perpajakan, fourth under AKL, is AKL4. The code is also
      // the id: inserting a name in the middle of a list renumbers those after it, so new ones
      // belong at the end.
      const kode_mapel = `${id}${i + 1}`
      return { id: kode_mapel, kode_mapel, nama_mapel, tingkat: null, kelompok, jp_per_minggu: null }
    }),
  ])
  return [...common, ...ofMajors]
}

/** What the platform offers to schools of each level, and to the vocational ones for each competency. */
function seedPresets(): Doc[] {
  // The level is part of the id, since the same code is offered to several levels, as in SMA-PAI
  // and SMK-PAI.
  const preset = (jenjang: string, category: string, kode_mapel: string, nama_mapel: string, more = {}) => {
    return { id: `${jenjang}-${kode_mapel}`, jenjang, category, kode_mapel, nama_mapel, ...more }
  }
  // PAI to BIG, by their position in `general`. A subject inserted among the first eight would
  // push BIG out of every level's presets.
  const everywhere = general.slice(0, 8)
  const levels = ['SD', 'MI', 'SMP', 'MTs', 'SMA', 'MA', 'SMK', 'MAK']
  // The first entry is what a preset is found by, the third the key into `specialised`, and they
  // may differ: RPL takes its subjects from PPLG. The third must exist there, as the lookup below
  // does not allow for a missing list.
  const competencies: [key: string, name: string, major: string][] = [
    ['RPL', 'Rekayasa Perangkat Lunak', 'PPLG'],
    ['TKJ', 'Teknik Komputer dan Jaringan', 'TJKT'],
    ['AKL', 'Akuntansi', 'AKL'],
    ['MPLB', 'Manajemen Perkantoran', 'MPLB'],
    ['DKV', 'Desain Komunikasi Visual', 'DKV'],
    ['TBSM', 'Teknik Sepeda Motor', 'TBSM'],
    ['TKR', 'Teknik Kendaraan Ringan', 'TKRO'],
    ['TP', 'Teknik Pemesinan', 'TPM'],
    ['KL', 'Kuliner', 'KUL'],
    ['TB', 'Tata Busana', 'DPB'],
  ]
  // Eight subjects for each of eight levels make 64, four more for SMK and MAK each make 8, and
  // ten competencies with three fixed and four specialised subjects make 70: 142 in all. The
  // vocational ones are offered under SMK alone.
  return [
    ...levels.flatMap((jenjang) =>
      everywhere.map(([code, name]) => preset(jenjang, code === 'PAI' ? 'KEAGAMAAN' : 'UMUM', code, name)),
    ),
    ...['SMK', 'MAK'].flatMap((jenjang) => [
      preset(jenjang, 'UMUM_KELAS10', 'INF', 'Informatika'),
      preset(jenjang, 'UMUM_KELAS10', 'IPAS', 'Projek Ilmu Pengetahuan Alam dan Sosial'),
      preset(jenjang, 'SENI_PILIHAN', 'SRPA', 'Seni Rupa'),
      preset(jenjang, 'SENI_PILIHAN', 'STARI', 'Seni Tari'),
    ]),
    ...competencies.flatMap(([competency, name, major]) => [
      preset('SMK', 'KEJURUAN', `D${competency}`, `Dasar-Dasar ${name}`, { competency }),
      preset('SMK', 'KEJURUAN', `K${competency}`, `Konsentrasi Keahlian ${name}`, { competency }),
      preset('SMK', 'KEJURUAN', `PKL${competency}`, `Praktik Kerja Lapangan ${name}`, { competency }),
      ...specialised[major]!.map((subject, i) =>
        preset('SMK', 'KEJURUAN', `${major}${i + 1}`, subject, { competency }),
      ),
    ]),
  ]
}
