/*
 * Keeps the P5 projects, the teachers who facilitate them in certain classes, and the ratings that
 * pupils get in each dimension. Who sat in a class depends on the semester, so `semesterOf`
 * settles a project's semester before a class list is read or a rating is saved. The access rules
 * are asked about rows put together here from class, semester and project. A project's theme and
 * dimensions exist only inside its description, which is parsed wherever they are needed. Ids are
 * built from the ids of what a row connects, in the seeds as in the actions.
 */
import {
  formatP5Deskripsi,
  getDefaultSubElemen,
  P5_KUALIFIKASI,
  P5_TEMA_DIMENSI,
  parseP5Deskripsi,
} from '../../src/grades/p5/p5Constants.ts'
import { activeSemester } from '../academic/periods.ts'
import { educators, insiders, may, where, withRight } from '../engine/access.ts'
import { action, forbidden, found, Refusal, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { resource } from '../engine/resource.ts'
import type { Records, Row, Seed } from '../engine/store.ts'
import { chance } from '../seed/history.ts'
import { pick } from '../seed/names.ts'
import {
  about,
  gradingRight,
  isGenap,
  isThisYear,
  itsHomeroom,
  kelasIn,
  kelasOf,
  pupilsOf,
  semesterIn,
  siswaIn,
  type Siswa,
} from './book.ts'
import { mayReadPupil, pupilReaders } from './card.ts'
import { settingsWriters } from './settings.ts'

const projects = 'rapor/p5/projek'
const team = 'rapor/p5/fasilitator'
const ratings = 'rapor/p5/nilai'

/**
 * The row must name both a project and a class: the user's own team entry for that project has to
 * list the class, and a row without a class is in no list.
 */
const itsFacilitators = where(educators, ({ projek_id, kelas_id }, { records, user }) =>
  records
    .find(team, { projek_id, guru_id: user.guru_id })
    .some(({ kelas_ids }) => kelas_ids.includes(kelas_id as string)),
)

const teamOf = (records: Records, projek_id: string) =>
  records.find(team, { projek_id }).map(({ id, guru_id, kelas_ids }) => {
    // An entry whose teacher is not found stays in the team without a name. It can still be
    // removed, since that takes only its id.
    const guru = records.get('academic/guru', guru_id)
    // Classes that are no longer found drop out of the list instead of leaving gaps in it.
    const classes = kelas_ids.flatMap((one) => records.get('academic/kelas', one) ?? [])
    return {
      id,
      guru_id,
      Guru: guru && { nama_guru: guru.nama_guru, nip: guru.nip },
      Kelas: classes.map((kelas) => ({ Kelas: { id: kelas.id, nama_kelas: kelas.nama_kelas } })),
    }
  })

/** A project without a semester runs through its year. Of one that is over, the last semester tells who sat where. */
function semesterOf(records: Records, { semester_id, tahun_pelajaran_id }: Row<typeof projects>) {
  const ofYear = records.find('academic/semester', { tahun_pelajaran_id })
  // Takes the active semester if the year has one, then one that `isGenap` accepts, then the first
  // that was found.
  const last = ofYear.find(({ is_active }) => is_active) ?? ofYear.find(isGenap) ?? ofYear[0]
  // The project's own semester goes first. `||` treats an empty string like null, as a project
  // that has none.
  return semesterIn(records, { semester_id: semester_id || last?.id })
}

/** A pupil's ratings. Those in a dimension that its project has given up since are on no page, where they could be changed. */
export const ratingsOf = (records: Records, match: { siswa_id: string; projek_id?: string }) =>
  records.find(ratings, match).filter(({ projek_id, dimensi }) => {
    const projek = records.get(projects, projek_id)
    // Ratings of a project that is not found are kept, as there is no list of dimensions to hold
    // them against.
    return !projek || parseP5Deskripsi(projek.deskripsi).dimensiList.includes(dimensi)
  })

/** Whoever led a pupil until January still prints the report of the first half. */
function ratingsOfPupil(call: Call, siswa: Siswa) {
  const { records } = call
  const all = ratingsOf(records, { siswa_id: siswa.id })
  if (mayReadPupil(call, siswa)) return all
  const { tahun_pelajaran_id } = activeSemester(records) ?? {}
  // The right is asked for once per semester of the active year, because it may hold in one half
  // and not in the other.
  const led = records.find('academic/semester', { tahun_pelajaran_id }).filter((one) => mayReadPupil(call, siswa, one))
  // An empty list would look like a pupil without ratings, so whoever led the pupil in no semester
  // is refused.
  if (!led.length) throw forbidden()
  return all.filter(({ projek_id }) => {
    const projek = records.get(projects, projek_id)
    // For a project without a semester, `id` is compared with itself, so having led any semester
    // of the year is enough. Otherwise it must be the project's own semester.
    return projek?.tahun_pelajaran_id === tahun_pelajaran_id && led.some(({ id }) => id === (projek?.semester_id || id))
  })
}

/**
 * A `siswa_id` in the query decides alone, and project and class are then not looked at. Without
 * it, both are needed.
 */
function ratingsAsked(call: Call) {
  const { records, query } = call
  if (query.siswa_id) return ratingsOfPupil(call, siswaIn(records, query))
  const [projek, kelas] = [found(records.get(projects, query.projek_id)), kelasIn(records, query)]
  // Asks about the class as such, without a semester. The pupils are asked about one by one below,
  // with the semester added.
  call.allowed({ ...about({ kelas }), projek_id: projek.id })
  const semester = semesterOf(records, projek)
  // This year the page lists today's pupils, and would save defaults over the ratings that it was not given.
  const today = isThisYear(records, semester) ? records.find('academic/siswa', { kelas_id: kelas.id }) : []
  // Whoever sat here in the project's semester and still does is in both lists. The set keeps one
  // of the two, or that pupil's ratings would be returned twice.
  const ids = new Set([...pupilsOf(records, kelas, semester), ...today].map(({ id }) => id))
  const pupils = call.onlyAllowed([...ids].map((id) => ({ ...about({ kelas, semester }), projek_id: projek.id, id })))
  return pupils.flatMap(({ id }) => ratingsOf(records, { siswa_id: id, projek_id: projek.id }))
}

const rating = {
  siswa_id: required(is.id),
  dimensi: required(is.text),
  kualifikasi: required(is.oneOf(...P5_KUALIFIKASI)),
  ...texts('sub_elemen', 'catatan_proses'),
}
const rated = { projek_id: is.id, grades: required(is.list(is.object(rating)), 'Daftar nilai wajib dikirim.') }

/**
 * Used twice: as `who` of the post action, and again for every single rating in `saveRatings`,
 * since one request may hold pupils of several classes.
 */
const raters = ['rapor.manage', ...withRight(gradingRight, itsHomeroom, itsFacilitators)]

/**
 * Sorts the ratings into saved and skipped by the class in which the pupil sat during the
 * project's semester. The page sends no class, so it is looked up for each rating.
 */
function saveRatings(call: CallWith<typeof rated>) {
  const { records, body, allowed } = call
  const projek = found(records.get(projects, body.projek_id))
  // Without this check an empty list would run through the loop and end in the last refusal, which
  // speaks of pupils who are not enrolled.
  if (!body.grades.length) throw new Refusal(422, 'Daftar nilai wajib dikirim.')
  const semester = semesterOf(records, projek)
  const inClass = (kelas_id?: string | null) => ({ projek_id: projek.id, semester_id: semester.id, kelas_id })
  const skipped = new Set<string>()
  let saved = 0
  for (const grade of body.grades) {
    const siswa = siswaIn(records, grade)
    const kelas = kelasOf(records, siswa, semester)
    // The page rates all of today's pupils. One who came after the semester must not hold up the others.
    const isRated = !!kelas && may(raters, call, inClass(kelas.id))
    // For a rating that will be skipped, today's class is asked about instead. Skipping is thus
    // only for those who may rate the pupil's present class; others are refused.
    allowed(inClass(isRated ? kelas.id : siswa.kelas_id))
    if (isRated) {
      // Project, pupil and dimension make up the id, so rating the same dimension again goes to
      // the same row and adds no second one.
      records.put(ratings, { ...grade, id: `${projek.id}:${grade.siswa_id}:${grade.dimensi}`, projek_id: projek.id })
      // Counts ratings, not pupils: two pupils rated in three dimensions each make 6.
      saved += 1
    } else {
      // A pupil comes once per dimension, and the set names them only once in the answer.
      skipped.add(siswa.nama_siswa)
    }
  }
  if (!saved) throw new Refusal(422, 'Siswa tidak terdaftar di kelas ini pada semester projek.')
  return { data: { saved, skipped: [...skipped] }, message: 'Nilai P5 disimpan.' }
}

export const p5: Family = {
  actions: [
    ...resource(projects, {
      all: true,
      search: ['judul'],
      filters: {
        tahun_pelajaran_id: 'id',
        // A project without a semester runs through its year.
        semester_id: ({ semester_id }, wanted) => !semester_id || semester_id === wanted,
      },
      // `tema` comes from the description on each read and is not among the `fields`, so the theme
      // is changed by sending a new `deskripsi`.
      derive: ({ id, deskripsi }, { records }) => ({
        tema: parseP5Deskripsi(deskripsi).tema,
        Fasilitator: teamOf(records, id),
      }),
      required: { judul: 'Judul projek wajib diisi.', tahun_pelajaran_id: 'Tahun pelajaran wajib dipilih.' },
      saved: ({ records }, projek) => {
        // The semester that is looked up is not used. The call can only stop the save, and a
        // project without a semester has nothing to look up.
        if (projek.semester_id) semesterIn(records, projek)
      },
      count: { Nilai: `${ratings}.projek_id` },
      keepWhile: { Nilai: 'Projek sudah memiliki nilai siswa.' },
      // Team entries have no use without their project and go with it. Ratings need no such step,
      // as `keepWhile` covers them.
      removed: ({ records }, { id }) => {
        for (const member of records.find(team, { projek_id: id })) records.remove(team, member.id)
      },
      fields: { ...texts('judul', 'deskripsi'), tahun_pelajaran_id: is.id, semester_id: is.id },
      read: insiders,
      write: settingsWriters,
    }),
    action({
      method: 'put',
      path: `${projects}/:id/fasilitator/:guru`,
      who: settingsWriters,
      body: { kelas_ids: is.list(is.id) },
      run: ({ records, id, params, body }) => {
        const [projek, guru] = [found(records.get(projects, id)), found(records.get('academic/guru', params.guru))]
        // A body without `kelas_ids` gives an empty list: the teacher is then on the team but has
        // no class to rate.
        const kelas_ids = (body.kelas_ids ?? []).map((kelas_id) => kelasIn(records, { kelas_id }).id)
        // The id is made of project and teacher, so sending a teacher again replaces the list of
        // classes as a whole and does not add to it.
        records.put(team, { id: `${projek.id}:${guru.id}`, projek_id: projek.id, guru_id: guru.id, kelas_ids })
        return { data: teamOf(records, id), message: 'Fasilitator disimpan.' }
      },
    }),
    {
      method: 'delete',
      path: `${projects}/:id/fasilitator/:guru`,
      who: settingsWriters,
      run: ({ records, id, params }) => {
        records.remove(team, found(records.get(team, `${id}:${params.guru}`)).id)
        return { data: null, message: 'Fasilitator dihapus.' }
      },
    },
    {
      method: 'get',
      path: ratings,
      who: [...pupilReaders, itsFacilitators],
      run: (call) => ({
        data: ratingsAsked(call).map((row) => {
          const projek = call.records.get(projects, row.projek_id)
          // If the project is not found, `Projek` holds nothing but `tema`.
          return { ...row, Projek: { ...projek, tema: parseP5Deskripsi(projek?.deskripsi).tema } }
        }),
      }),
    },
    action({
      method: 'post',
      path: ratings,
      who: raters,
      body: rated,
      run: saveRatings,
    }),
  ],
  seeds: {
    cakrawala: {
      [projects]: seedProjects,
      // The first teacher may rate two classes through the team. The second has none, so
      // `itsFacilitators` lets them through nowhere.
      [team]: () => [
        { id: 'p5-kini:guru-guru', projek_id: 'p5-kini', guru_id: 'guru-guru', kelas_ids: ['x-akl-1', 'xi-pplg-1'] },
        { id: 'p5-kini:guru-003', projek_id: 'p5-kini', guru_id: 'guru-003', kelas_ids: [] },
      ],
      [ratings]: seedRatings,
    },
  },
}

/** One project of the running semester, and one of the semester before. */
function seedProjects(school: Parameters<Seed>[0]): Row<typeof projects>[] {
  const semesters = school.find('academic/semester')
  // `now - 1` below has to be the semester before. The semesters must therefore come in order of
  // time, and the active one must not be the first.
  const now = semesters.findIndex(({ id }) => id === activeSemester(school)?.id)
  // The dimensions are looked up by theme, so `tema` must be a key of `P5_TEMA_DIMENSI`.
  const project = (id: string, place: number, tema: string, judul: string, purpose: string) => ({
    id,
    judul,
    deskripsi: formatP5Deskripsi(tema, 'Fase F', purpose, P5_TEMA_DIMENSI[tema]),
    semester_id: semesters[place]!.id,
    tahun_pelajaran_id: semesters[place]!.tahun_pelajaran_id,
  })
  return [
    project(
      'p5-kini',
      now,
      'Kewirausahaan',
      'Gelar Karya Produk Kreatif Siswa',
      'Peserta didik merancang, membuat, dan memasarkan produk yang menjawab kebutuhan warga sekitar sekolah.',
    ),
    project(
      'p5-lalu',
      now - 1,
      'Gaya Hidup Berkelanjutan',
      'Bank Sampah Sekolah',
      'Peserta didik memilah dan mengolah sampah sekolah menjadi kompos dan barang guna ulang.',
    ),
  ]
}

function seedRatings(school: Parameters<Seed>[0]): Row<typeof ratings>[] {
  const pupils = school.find('academic/siswa', { kelas_id: 'xi-pplg-1' })
  const notes = [
    'Aktif berdiskusi dan menyelesaikan tugas kelompok tepat waktu.',
    'Mulai berani menyampaikan gagasan.',
    null,
  ]
  // Reads the projects from the store, so they have to be seeded before the ratings. Each pupil of
  // the one class gets a row for every dimension of each project.
  return school.find(projects).flatMap(({ id: projek_id, deskripsi }) =>
    pupils.flatMap(({ id: siswa_id }) =>
      parseP5Deskripsi(deskripsi).dimensiList.map((dimensi) => ({
        id: `${projek_id}:${siswa_id}:${dimensi}`,
        projek_id,
        siswa_id,
        dimensi,
        sub_elemen: getDefaultSubElemen(dimensi),
        kualifikasi: pick(['BSH', 'SB', 'BSH', 'MB'], chance(projek_id, siswa_id, dimensi)),
        catatan_proses: pick(notes, chance(projek_id, siswa_id)),
      })),
    ),
  )
}
