/*
 * Lets teachers open, adopt and save teaching modules laid out meeting by meeting. A preset stores
 * a title and totals but no meetings; meetingsOf builds those from the title whenever one is read
 * or imported. The reader route accepts several kinds of key: its GET works out which content and
 * files to show, and its POST either overwrites the document under that key or files a new one.
 * subjectOf settles the subject for imports and for new documents, and fileDocument stores them.
 */
import type { ModuleMeeting } from '../../src/curriculum/modules/rules.ts'
import { activeSemester, activeYear } from '../academic/periods.ts'
import { educators, may, staff, students } from '../engine/access.ts'
import { action, found, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import type { Row } from '../engine/store.ts'
import { contentReaders, documents, fileDocument, sampleFile, unreviewed, writers } from './documents.ts'
import { draftOf } from './library.ts'

const presets = 'kurikulum/bahan-ajar/presets'
const reader = 'kurikulum/bahan-ajar/reader/:id'
type Document = Row<typeof documents>

const chapters = [
  ['Matematika', 'E', 'Modul 1: Eksponen dan Logaritma'],
  ['Matematika', 'E', 'Modul 2: Barisan dan Deret'],
  ['Matematika', 'F', 'Modul 1: Komposisi Fungsi dan Fungsi Invers'],
  ['Bahasa Indonesia', 'E', 'Modul 1: Teks Laporan Hasil Observasi'],
  ['Bahasa Indonesia', 'E', 'Modul 3: Teks Negosiasi'],
] as const

/**
 * Builds four meetings from a title alone, so the same title gives the same plan at every call.
 * The three phases of 15, 150 and 15 minutes must add up to the 180 of the meeting, and four
 * meetings of 4 JP make the 16 that the seeded presets state.
 */
function meetingsOf(title?: string | null): ModuleMeeting[] {
  // Drops everything up to the last colon and space: "Modul 2: Barisan dan Deret" leaves "Barisan
  // dan Deret". A title without a colon stays whole.
  const topic = text(title).replace(/^.*: /, '')
  return ['Mengenal', 'Mendalami', 'Menerapkan', 'Menyajikan'].map((verb, n) => ({
    nomor_pertemuan: n + 1,
    topik: `${verb} ${topic}`,
    alokasi_jp: 4,
    durasi_menit: 180,
    tujuan_pembelajaran: [`Peserta didik mampu ${verb.toLowerCase()} ${topic}.`],
    langkah_kbm: {
      pendahuluan: { durasi_menit: 15, kegiatan: [`Di mana kalian menjumpai ${topic} sehari-hari?`] },
      inti: {
        durasi_menit: 150,
        kegiatan: ['Menyimak materi, lalu berdiskusi dalam kelompok.'],
        teks_bacaan: { judul: topic, paragraf: [`Amati contoh ${topic} dari guru dan catat polanya.`] },
        lkpd: { judul: `LKPD ${n + 1}`, petunjuk: 'Kerjakan bersama kelompok, lalu sajikan hasilnya.' },
      },
      penutup: { durasi_menit: 15, kegiatan: ['Apa hal baru yang kalian pelajari hari ini?'] },
    },
  }))
}

/** The key is a document, a preset, a subject, "auto" or "new". */
function read(call: Call) {
  const { records, id, query, user } = call
  const named = records.get(documents, id)
  // They have no shelf of their own to choose from.
  if (!named && user.isStudent) throw new Refusal(403, 'Dokumen ini tidak dibagikan kepada Anda.')
  // Finding a document by its id is not enough to see it: the reader rule is checked against this
  // very row, for staff and students alike.
  if (named && !may(contentReaders, call, named)) throw new Refusal(403, 'Dokumen ini tidak dibagikan kepada Anda.')
  const preset = records.get(presets, id)
  // The subject of an opened document wins over the key read as a subject, and that over the
  // query, so the lists below match what is on screen.
  const mapel_id = named?.mapel_id ?? records.get('academic/mapel', id)?.id ?? query.mapel_id
  // Empty for students, which also empties the shared files and the module list further down. A
  // row without a fase fits whichever fase is asked for.
  const fitting = records
    .find(documents)
    .filter(
      (row) => !user.isStudent && row.mapel_id === mapel_id && (!query.fase || !row.fase || row.fase === query.fase),
    )
  const year = activeYear(records)?.id
  // Gives 0 for the active year and 1 for others, so an ascending sort puts this year's rows first
  // and leaves the order within a year as it was.
  const isOld = ({ tahun_pelajaran_id }: Document) => Number(tahun_pelajaran_id !== year)
  const own = fitting.filter(({ guru_id }) => guru_id === user.guru_id).sort((a, b) => isOld(a) - isOld(b))
  const modules = own.filter(({ konten }) => konten?.length)
  // A student gets a copy in which the fields of unreviewed replace those of the document; the
  // stored row is left alone.
  const asked = named && user.isStudent ? { ...named, ...unreviewed } : named
  // A named document comes first. A preset or "new" opens no document, and for other keys the
  // teacher's first module with meetings is taken, then the first own document of whatever kind.
  const chosen = asked ?? (preset || id === 'new' ? undefined : (modules[0] ?? own[0]))
  const konten = preset ? meetingsOf(preset.judul_modul) : (chosen?.konten ?? [])
  const nameOf = ({ guru_id }: Document) => records.get('academic/guru', guru_id)?.nama_guru
  // Keeps rows that have a file or HTML to show and blanks their meetings, which the answer
  // carries once, in its own konten field.
  const filesOf = (rows: Document[]) =>
    rows
      .filter((row) => row.file_url || row.html_content)
      .map((row) => ({ ...row, konten: undefined, guru_nama: nameOf(row) }))
  // Sharing alone does not suffice: the document must be approved too. The teacher's own shared
  // rows are still among these.
  const shared = fitting.filter((row) => row.is_shared && row.status === 'APPROVED')
  // Own rows are left out because the modules list already names them, and they would otherwise
  // appear twice in the choice. The test by identity works since both lists are filtered from
  // fitting.
  const ofColleagues = shared.filter((row) => row.konten?.length && !own.includes(row))
  return {
    data: {
      konten,
      source: konten.length ? 'CUSTOM' : 'NONE',
      perangkat: preset ? { judul: preset.judul_modul, fase: preset.fase } : chosen && { ...chosen, konten: undefined },
      attached_files: filesOf(chosen ? [chosen] : []),
      shared_files: filesOf(shared.filter((row) => row !== chosen)),
      available_moduls: [
        ...modules.map(({ id: key, judul }) => ({ id: key, judul })),
        ...ofColleagues.map((row) => ({ id: row.id, judul: `${text(row.judul)} (${text(nameOf(row))})` })),
      ],
    },
  }
}

type About = Partial<Record<'mapel_id' | 'mapel_nama' | 'guru_id', string | null>> & { tingkat?: number | null }

/** A subject may stand once for each grade, or major, under one name: the teacher's own of that grade is the likeliest. */
function subjectOf({ records }: Call, { mapel_id, mapel_nama, guru_id, tingkat }: About) {
  const isTaught = (id: string) =>
    !!guru_id && records.find('kurikulum/guru-mapel', { guru_id, mapel_id: id }).length > 0
  // The grade outweighs the teaching: with grade 10 wanted, a grade 10 subject he does not teach
  // scores 4, one without a grade that he teaches 3, and a grade 11 one that he teaches 1.
  const likeliness = (one: Row<'academic/mapel'>) =>
    (one.tingkat === tingkat ? 4 : one.tingkat ? 0 : 2) + Number(isTaught(one.id))
  const named = records.find('academic/mapel', { nama_mapel: mapel_nama })
  // An id that exists settles it and the scores are not used. Otherwise the highest score wins,
  // ties keep the order of the store, and no match gives undefined.
  return (records.get('academic/mapel', mapel_id) ?? named.toSorted((a, b) => likeliness(b) - likeliness(a))[0])?.id
}

/** Modules written meeting by meeting, and the ready-made ones that teachers adopt. */
export const modules: Family = {
  actions: [
    {
      method: 'get',
      path: presets,
      who: [staff, educators],
      run: ({ records, query: { fase } }) => ({ data: records.find(presets, fase ? { fase } : {}) }),
    },
    {
      method: 'get',
      path: `${presets}/:id`,
      who: [staff, educators],
      run: ({ records, id }) => {
        const preset = found(records.get(presets, id))
        return { data: { ...preset, konten_json: meetingsOf(preset.judul_modul) } }
      },
    },
    action({
      method: 'post',
      path: `${presets}/:id/import`,
      who: writers,
      body: { guru_id: required(is.id), mapel_id: required(is.id) },
      run: (call) => {
        const { guru_id, mapel_id: wanted } = call.allowed(call.body)
        const { id, judul_modul: judul, fase, nama_mapel_ref } = found(call.records.get(presets, call.id))
        // The import passes no grade, so among subjects of the same name one bound to a grade
        // scores 1 at most. An unknown subject id falls back to the preset's subject name.
        const mapel_id = subjectOf(call, { guru_id, mapel_id: wanted, mapel_nama: nama_mapel_ref })
        if (!mapel_id) throw new Refusal(422, 'Mata pelajaran modul ini tidak ada di sekolah Anda.')
        return {
          data: fileDocument(call, {
            guru_id,
            mapel_id,
            judul,
            fase,
            jenis: 'MODUL_AJAR',
            preset_ref_id: id,
            konten: meetingsOf(judul),
          }),
        }
      },
    }),
    { method: 'get', path: reader, who: [staff, educators, students], run: read },
    action({
      method: 'post',
      path: reader,
      who: writers,
      body: {
        konten_json: required(is.list(is.json)),
        metadata: required(
          is.object({
            ...texts('judul', 'deskripsi', 'mapel_id', 'mapel_nama', 'guru_id', 'fase'),
            tingkat: is.number,
          }),
        ),
      },
      run: (call) => {
        // Subject and teacher are split off so that an update cannot move a document to another
        // subject or teacher; they count only when a new one is filed.
        const { mapel_id: _id, mapel_nama: _name, guru_id, ...about } = call.body.metadata
        const written = { ...about, konten: call.body.konten_json as ModuleMeeting[] }
        const before = call.records.get(documents, call.id)
        // Saving under the key of a document the user may not write does not fail: it falls
        // through and files a new document instead.
        if (before && may(writers, call, before)) {
          // The order of the spreads matters: what was sent replaces the stored fields, and
          // unreviewed comes last so that its fields win over both.
          call.records.put(documents, { ...call.allowed(before), ...written, ...unreviewed })
          return { data: { id: before.id } }
        }
        // A module first saved from a preset keeps a link to it. For other keys, such as "new",
        // the reference stays undefined.
        const filing = {
          guru_id: text(guru_id),
          mapel_id: subjectOf(call, call.body.metadata),
          preset_ref_id: call.records.get(presets, call.id)?.id,
        }
        return { data: { id: fileDocument(call, { ...written, ...filing, jenis: 'MODUL_AJAR' }).id } }
      },
    }),
  ],
  seeds: {
    cakrawala: {
      // The seeded document perangkat-1 points to preset-1 and takes its title from the first
      // chapter, so that chapter has to stay first.
      [presets]: () =>
        chapters.map(([nama_mapel_ref, fase, judul_modul], n): Row<typeof presets> => {
          return { id: `preset-${n + 1}`, nama_mapel_ref, fase, judul_modul, total_pertemuan: 4, total_alokasi_jp: 16 }
        }),
      [documents]: (school): Document[] => {
        const now = { tahun_pelajaran_id: activeYear(school)?.id, semester_id: activeSemester(school)?.id }
        const years = school
          .find('academic/tahun-pelajaran')
          .toSorted((a, b) => text(a.tahun).localeCompare(text(b.tahun)))
        // The year before the active one, which is why the years are sorted first. If the active
        // year is the earliest, or none is active, the index is negative and this is undefined.
        const lastYear = years[years.findIndex(({ is_active }) => is_active) - 1]
        const [earlier] = school.find('academic/semester', { tahun_pelajaran_id: text(lastYear?.id) })
        const maths = {
          ...now,
          guru_id: 'guru-guru',
          mapel_id: 'MTK',
          fase: 'E',
          jenis: 'MODUL_AJAR',
          status: 'APPROVED',
        }
        // Leaves one subject for each teacher: where a teacher has several rows, the last one
        // replaces those before it.
        const subjects = new Map(
          school.find('kurikulum/guru-mapel').map((one) => [text(one.guru_id), text(one.mapel_id)]),
        )
        // This teacher's documents are written out by hand below, so none are generated for him.
        subjects.delete(maths.guru_id)
        const kinds = ['MODUL_AJAR', 'ATP', 'PROTA', 'PROMES', 'KKTP', 'MODUL_PROJEK', 'RPP', 'SILABUS']
        // The number of documents runs with the position: the first colleague has none, the ninth
        // all eight kinds, and the tenth none again. That gives lists of different lengths, empty
        // ones included.
        const colleagues = [...subjects].flatMap(([guru_id, mapel_id], n) =>
          kinds.slice(0, n % 9).map((jenis, k): Document => {
            const id = `perangkat-${guru_id}-${k}`
            const judul = `${jenis.replace('_', ' ')} ${text(school.get('academic/mapel', mapel_id)?.nama_mapel)}`
            // Positions 0 and 1 of each run of seven give PENDING and REJECTED, the other five
            // fall through to APPROVED. The second colleague's first document, with n 1 and k 0,
            // is thus REJECTED.
            const status = ['PENDING', 'REJECTED'][(n + k) % 7] ?? 'APPROVED'
            return {
              ...now,
              id,
              guru_id,
              mapel_id,
              jenis,
              judul,
              status,
              fase: 'E',
              is_shared: !k,
              file_url: sampleFile(id),
            }
          }),
        )
        return [
          ...colleagues,
          {
            ...maths,
            id: 'perangkat-1',
            status: 'PENDING',
            judul: chapters[0][2],
            preset_ref_id: 'preset-1',
            konten: meetingsOf(chapters[0][2]),
          },
          {
            ...maths,
            id: 'perangkat-2',
            judul: 'RPP Trigonometri',
            jenis: 'RPP',
            status: 'REJECTED',
            catatan_reviewer: 'Lengkapi rubrik asesmen.',
            html_content: draftOf('Matematika', '10', 'Trigonometri'),
          },
          {
            ...maths,
            id: 'perangkat-3',
            judul: 'Program Tahunan Matematika',
            jenis: 'PROTA',
            file_url: sampleFile('perangkat-3'),
            tahun_pelajaran_id: earlier?.tahun_pelajaran_id,
            semester_id: earlier?.id,
          },
        ]
      },
    },
  },
}
