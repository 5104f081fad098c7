/*
 * Keeps teachers' flows of learning goals, which they write themselves or import from templates,
 * and finds the flow that fits a lesson. Flows live in the school's `records`, templates in
 * `shared`. Both ways of making a flow look for one at the same teacher, subject and phase through
 * `flowAt`, and pass their goals through `stored` to give them one shape. The seeds build example
 * templates and flows from a single table of topics.
 */
import { phaseOfGrade } from '../../src/curriculum/rules.ts'
import { read as readSession } from '../attendance/sessionsOfDay.ts'
import { educators, own, staff } from '../engine/access.ts'
import { action, found, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import type { Records, Row } from '../engine/store.ts'

const flows = 'kurikulum/atp'
const templates = 'kurikulum/atp-templates'

type Flow = Row<typeof flows>

const writers = ['curriculum.manage', own.teacher()]
const readers = ['curriculum.view', own.teacher()]

const goal = {
  id: is.id,
  judul_materi: required(is.text),
  ...texts('kode_tp', 'deskripsi_tp'),
  alokasi_jp: is.number,
  urutan: is.number,
  is_completed: is.flag,
}

/**
 * Loose enough for goals from a request, a template or the seeds; `stored` fills the gaps.
 */
type SentGoal = {
  id?: string | null
  kode_tp?: string | null
  judul_materi?: string | null
  deskripsi_tp?: string | null
  alokasi_jp?: number | null
  urutan?: number | null
}

/**
 * A goal without hours gets 2, and one without an order gets its place in the list, so the third
 * becomes 3. An empty id is replaced by a new one, whereas a sent 0 for hours or order is kept.
 */
const stored = (goals: SentGoal[]) =>
  goals.map((one, i) => ({
    id: one.id || crypto.randomUUID(),
    kode_tp: text(one.kode_tp),
    judul_materi: text(one.judul_materi),
    deskripsi_tp: text(one.deskripsi_tp),
    alokasi_jp: one.alokasi_jp ?? 2,
    urutan: one.urutan ?? i + 1,
    is_completed: false,
  }))

/** A teacher has one flow for each subject and phase. */
const flowAt = (records: Records, { guru_id, mapel_id, fase }: Pick<Flow, 'guru_id' | 'mapel_id' | 'fase'>) =>
  records.find(flows, { guru_id, mapel_id, fase })[0]

/**
 * A function, so that each refusal is a new error with its own stack trace.
 */
const taken = () => new Refusal(409, 'ATP untuk mata pelajaran dan fase ini sudah ada.')

function forSession(call: Call) {
  const { records } = call
  const session = readSession(call)
  // Whoever actually gives the lesson comes before the teacher it was planned for. The check gets
  // a small row with that guru_id, because the access rules look at the teacher.
  const { guru_id } = call.allowed({ guru_id: text(session.guru_pelaksana_id || session.guru_id) })
  // A lesson has no phase of its own, so it is derived from the grade of its class.
  const fase = phaseOfGrade(records.get('academic/kelas', session.kelas_id)?.tingkat)
  // A lesson without a flow is normal and answers null with an empty list of goals.
  const atp = flowAt(records, { guru_id, mapel_id: text(session.mapel_id), fase: text(fase) }) ?? null
  return { data: { atp, tujuan_pembelajaran: atp?.TujuanPembelajaran ?? [] } }
}

export const learningGoals: Family = {
  actions: [
    {
      method: 'get',
      path: flows,
      who: readers,
      // A filter that is missing or empty lets all the allowed flows through.
      run: ({ records, query, onlyAllowed }) => ({
        data: onlyAllowed(records.find(flows)).filter((flow) =>
          (['guru_id', 'mapel_id', 'fase'] as const).every((field) => !query[field] || flow[field] === query[field]),
        ),
      }),
    },
    action({
      method: 'post',
      path: flows,
      who: writers,
      body: {
        id: is.id,
        guru_id: required(is.id),
        mapel_id: required(is.id, 'Mata pelajaran wajib dipilih.'),
        fase: required(is.text),
        nama_atp: required(is.text, 'Nama ATP wajib diisi.'),
        total_alokasi_jp: is.number,
        status: is.text,
        tujuan_pembelajaran: required(is.list(is.object(goal))),
      },
      run: ({ records, body, allowed }) => {
        const { id, tujuan_pembelajaran, ...fields } = allowed(body)
        // The body was checked above; this checks the flow it would replace. Otherwise a teacher
        // could send his own guru_id with the id of a colleague's flow and take it over.
        if (id) allowed(records.get(flows, id))
        // Finding the flow itself is fine, as when its name is edited. Another one at that place
        // means a second flow for the same subject and phase, which is refused with 409.
        const there = flowAt(records, fields)
        if (there && there.id !== id) throw taken()
        // The put replaces the whole row, so the request has to carry the complete list of goals.
        const flow = { ...fields, id: id || crypto.randomUUID(), TujuanPembelajaran: stored(tujuan_pembelajaran) }
        records.put(flows, flow)
        return { data: flow }
      },
    }),
    { method: 'get', path: `${flows}/for-session/:id`, who: readers, run: forSession },
    {
      method: 'get',
      path: templates,
      who: [staff, educators],
      // Searches the template's name, subject, source and goal titles as one lower-case text. An
      // empty search is contained in any text and so matches all.
      run: ({ shared, query: { fase, search = '' } }) => ({
        data: shared
          .find(templates, fase ? { fase } : {})
          .filter(({ nama_template, nama_mapel_ref, sumber, TpTemplate }) =>
            [nama_template, nama_mapel_ref, sumber, ...TpTemplate.map((one) => one.judul_materi)]
              .join(' ')
              .toLowerCase()
              .includes(search.toLowerCase()),
          ),
      }),
    },
    action({
      method: 'post',
      path: `${templates}/:id/import`,
      who: writers,
      body: { guru_id: required(is.id), mapel_id: required(is.id) },
      run: ({ records, shared, id, body, allowed }) => {
        const { fase, nama_template, total_alokasi_jp, TpTemplate } = found(shared.get(templates, id))
        // The phase comes from the template, not from the request, so the goals and the phase of
        // the flow agree.
        const place = { ...allowed(body), fase }
        if (flowAt(records, place)) throw taken()
        // Dropping the ids makes `stored` give new ones. Two teachers who import the same template
        // would otherwise hold goals with equal ids.
        const TujuanPembelajaran = stored(TpTemplate.map((one) => ({ ...one, id: null })))
        const flow = {
          ...place,
          id: crypto.randomUUID(),
          nama_atp: nama_template,
          total_alokasi_jp,
          status: 'PUBLISHED',
          TujuanPembelajaran,
        }
        records.put(flows, flow)
        return { data: flow }
      },
    }),
  ],
  seeds: {
    system: {
      // The seeds must stay functions: `topics`, `HOURS` and `goalsOf` are constants declared
      // further down, and reading them while this object is built would throw. The totals follow
      // the number of topics: the first row has seven, which makes 140 hours.
      [templates]: () =>
        topics.map(([nama_mapel_ref, fase, ...names], n): Row<typeof templates> => ({
          id: `template-${n + 1}`,
          nama_template: `ATP ${nama_mapel_ref} Fase ${fase}`,
          nama_mapel_ref,
          fase,
          sumber: 'Contoh Kelvora',
          deskripsi: `Alur satu tahun, dari ${names[0]} sampai ${names.at(-1)}.`,
          total_alokasi_jp: names.length * HOURS,
          TpTemplate: goalsOf(`template-${n + 1}`, names),
        })),
    },
    cakrawala: {
      // Takes the two Matematika rows, which fit the fixed mapel_id and have different phases,
      // giving atp-E and atp-F. A third row would bring phase E, and with it the id atp-E, a
      // second time.
      [flows]: () =>
        topics.slice(0, 2).map(([subject, fase, ...names]): Flow => ({
          id: `atp-${fase}`,
          guru_id: 'guru-guru',
          mapel_id: 'MTK',
          fase,
          nama_atp: `ATP ${subject} Fase ${fase}`,
          total_alokasi_jp: names.length * HOURS,
          status: 'PUBLISHED',
          TujuanPembelajaran: goalsOf(`atp-${fase}`, names),
        })),
    },
  },
}

/**
 * Used for the hours of a seeded goal and for the totals, so the two agree.
 */
const HOURS = 20

/**
 * The order matters: a row's position gives its template's number, and the first two rows also
 * become the example flows. New rows belong at the end, or the ids of later templates shift.
 */
const topics: [subject: string, phase: string, ...topics: string[]][] = [
  [
    'Matematika',
    'E',
    'Eksponen dan Logaritma',
    'Barisan dan Deret',
    'Trigonometri',
    'Sistem Persamaan Linear',
    'Fungsi Kuadrat',
    'Statistika',
    'Peluang',
  ],
  ['Matematika', 'F', 'Komposisi Fungsi', 'Matriks', 'Lingkaran', 'Bunga Majemuk dan Anuitas', 'Regresi Linear'],
  [
    'Bahasa Indonesia',
    'E',
    'Teks Laporan Hasil Observasi',
    'Teks Anekdot',
    'Hikayat',
    'Teks Negosiasi',
    'Biografi',
    'Puisi',
  ],
  ['Bahasa Indonesia', 'F', 'Teks Argumentasi', 'Teks Berita', 'Cerita Pendek', 'Karya Ilmiah'],
  [
    'Informatika',
    'E',
    'Berpikir Komputasional',
    'Sistem Komputer',
    'Jaringan Komputer',
    'Analisis Data',
    'Algoritma dan Pemrograman',
  ],
]

/**
 * Builds ids from the owner's, such as template-1-3 for the third goal of the first template, so
 * they stay the same whenever the seeds are made. The order is left for `stored` to fill in.
 */
const goalsOf = (owner: string, names: string[]) =>
  stored(
    names.map((judul_materi, i) => ({
      id: `${owner}-${i + 1}`,
      kode_tp: `TP 1.${i + 1}`,
      judul_materi,
      deskripsi_tp: `Peserta didik mampu menjelaskan ${judul_materi.toLowerCase()} dan menerapkannya pada masalah sehari-hari.`,
      alokasi_jp: HOURS,
    })),
  )
