/*
 * Plans who leads the Monday ceremony and which class serves at it. Mondays come from the semester
 * less its holidays, and classes are those with a homeroom teacher; both the rotation and the
 * seeds build on these two helpers. The rotation first clears what it may replace, then reads what
 * is left, then fills the empty Mondays. The WhatsApp endpoints share a single settings record,
 * which the test message falls back on.
 */
import { homeroomTeachers } from '../academic/classes.ts'
import { titleOf } from '../academic/posts.ts'
import { holdersNow } from '../access/people.ts'
import { sendWhatsapp } from '../communication/whatsapp/outbox.ts'
import { staff } from '../engine/access.ts'
import { action, found, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { addDays, today, weekdayOf } from '../engine/clock.ts'
import { embedded, resource } from '../engine/resource.ts'
import type { Records, Row, Seed } from '../engine/store.ts'
import { activeStaff } from '../teachers/active.ts'
import { freeDaysOf } from './freeOfLessons.ts'

/**
 * Names the table in the store as well as the address it is served under, so a change here moves
 * both.
 */
const path = 'kesiswaan/pembina-upacara'
const reminders = 'kesiswaan/pembina-upacara/wa-config'
const right = 'kesiswaan.manage'

/**
 * The helpers below need no more than this, so they serve requests and seeding alike.
 */
type Reader = Pick<Records, 'find' | 'get'>

/** A semester's Mondays on which the school is open. */
function mondaysOf(records: Reader, { tanggal_mulai, tanggal_selesai }: Row<'academic/semester'>) {
  // Only kinds that begin with LIBUR close the school; a Monday with any other calendar entry
  // still counts.
  const holidays = records.find('kurikulum/kalender').filter(({ jenis }) => text(jenis).startsWith('LIBUR'))
  // Cut to yyyy-mm-dd, dates sort as plain strings, which the comparisons below rely on.
  const day = (date: unknown) => text(date).slice(0, 10)
  const mondays: string[] = []
  // Both the first and the last day are included. An empty start or end gives no Mondays at all.
  for (let date = day(tanggal_mulai); date && date <= day(tanggal_selesai); date = addDays(date, 1)) {
    const isHoliday = holidays.some((one) => day(one.tanggal_mulai) <= date && date <= day(one.tanggal_selesai))
    if (weekdayOf(date) === 'SENIN' && !isHoliday) mondays.push(date)
  }
  return mondays
}

/**
 * A class without a homeroom teacher never serves, nor does it count when the rotation asks
 * whether anybody is at school on a Monday. The cast is for the type checker alone.
 */
const classesOf = (records: Reader) =>
  records
    .find('academic/kelas', { is_active: true })
    .filter(({ id }) => homeroomTeachers(records as Records, id).length)

/**
 * The order of these codes is the order in which their holders are offered.
 */
const leading = ['KEPALA_SEKOLAH', 'KURIKULUM', 'KESISWAAN', 'HUBIN', 'SARPRAS', 'KAPROG']

function candidateGroups({ records }: Call) {
  const working = new Map(activeStaff(records).map((guru) => [guru.id, guru]))
  // A list of one or none lets flatMap drop whoever is not in active service, without a separate
  // check.
  const person = (guruId: unknown) => {
    const guru = working.get(text(guruId))
    return guru ? [{ guru_id: guru.id, nama_guru: guru.nama_guru, nip: guru.nip, jenis_ptk: guru.jenis_ptk }] : []
  }
  const waka = leading
    .flatMap((kode) => records.find('academic/struktur-organisasi', { kode }))
    .flatMap((unit) =>
      holdersNow(records, unit).flatMap((member) =>
        person(member.guru_id).map((one) => ({ id: member.id, ...one, jabatan: titleOf({ member, unit }) })),
      ),
    )
  // Somebody who also holds a leading post appears in both groups.
  const waliKelas = classesOf(records).flatMap(({ id: kelas_id, nama_kelas, tingkat }) =>
    homeroomTeachers(records, kelas_id).flatMap(({ id, guru_id }) =>
      person(guru_id).map((one) => ({ id, ...one, kelas_id, nama_kelas, tingkat })),
    ),
  )
  // Needs the two groups above to be complete, since it takes those active teachers who are in
  // neither.
  const guruBiasa = [...working.values()]
    .filter(({ id }) => ![...waka, ...waliKelas].some(({ guru_id }) => guru_id === id))
    .flatMap(({ id }) => person(id))
    .sort((a, b) => text(a.nama_guru).localeCompare(text(b.nama_guru)))
  return { data: { waka, waliKelas, guruBiasa } }
}

const generate = action({
  method: 'post',
  path: `${path}/auto-generate`,
  who: right,
  body: { semester_id: required(is.id, 'Semester wajib dipilih.'), guru_ids: is.list(is.id), overwrite: is.flag },
  run: ({ records, body: { semester_id, guru_ids = [], overwrite } }) => {
    const semester = found(records.get('academic/semester', semester_id))
    if (!guru_ids.length) throw new Refusal(422, 'Pilih minimal satu guru.')
    if (guru_ids.some((id) => !records.get('academic/guru', id))) throw new Refusal(422, 'Guru tidak ditemukan.')
    // What was held stays, as does a ceremony of another day, and today's has its leader already.
    const scheduled = records
      .find(path, { semester_id, status: 'TERJADWAL' })
      .filter(({ tanggal }) => tanggal > today() && weekdayOf(tanggal) === 'SENIN')
    // Keyed by date, so that a new ceremony can take over the theme of the one it replaces.
    // Without overwrite it is empty and nothing is removed.
    const replaced = new Map(overwrite ? scheduled.map((one) => [one.tanggal, one]) : [])
    // This has to precede the reads below: otherwise the ceremonies being replaced would still
    // occupy their Mondays and count as turns.
    for (const { id } of replaced.values()) records.remove(path, id)

    const kept = records.find(path, { semester_id })
    const classes = classesOf(records).map((kelas) => ({ ...kelas, isAway: freeDaysOf(records, kelas.id) }))
    // A Monday is free if it comes after today, has no ceremony of whatever status or semester,
    // and finds at least one class at school. Where no class has a homeroom teacher, that last
    // condition is waived.
    const free = mondaysOf(records, semester)
      .filter((tanggal) => tanggal > today())
      .filter((tanggal) => !records.find(path, { tanggal }).length)
      .filter((tanggal) => !classes.length || classes.some(({ isAway }) => !isAway(tanggal)))
    if (!free.length) throw new Refusal(409, 'Tidak ada lagi hari Senin yang kosong pada semester ini.')
    // Whoever has had a turn comes after those who have not.
    const turnsHad = (id: string) => kept.filter(({ guru_utama_id }) => guru_utama_id === id).length
    // Sorting is stable, so equal numbers of turns keep the order of the request. If A has led
    // twice and B and C not yet, [A, B, C] becomes B, C, A, and five Mondays go to B, C, A, B, C.
    const coaches = guru_ids.toSorted((a, b) => turnsHad(a) - turnsHad(b))
    for (const [turn, tanggal] of free.entries()) {
      const present = classes.filter(({ isAway }) => !isAway(tanggal))
      const guru_utama_id = coaches[turn % coaches.length]!
      // The leader's own class serves if it is at school that day; otherwise the rotation of
      // classes below decides.
      const ownClass = present.find(({ id }) =>
        homeroomTeachers(records, id).some((one) => one.guru_id === guru_utama_id),
      )
      // Classes rotate from the end of the list, going on from the ceremonies kept. With 4 kept
      // and 3 classes present, the first Monday gives 4 % 3 = 1, so at(-2), the next at(-3), and
      // the third at(-1). Without classes the remainder is NaN and no class is set.
      records.put(path, {
        id: crypto.randomUUID(),
        tahun_pelajaran_id: semester.tahun_pelajaran_id,
        semester_id,
        tanggal,
        guru_utama_id,
        kelas_petugas_id: (ownClass ?? present.at(-1 - ((kept.length + turn) % present.length)))?.id,
        tema_amanat: replaced.get(tanggal)?.tema_amanat ?? null,
        status: 'TERJADWAL',
      })
    }
    return { data: { created: free.length }, message: `${free.length} jadwal upacara berhasil dibuat.` }
  },
})

export const ceremonies: Family = {
  actions: [
    ...resource(path, {
      search: ['tanggal'],
      all: true,
      filters: {
        tahun_pelajaran_id: 'id',
        semester_id: 'id',
        // Dates compare as strings, and both bounds are inclusive.
        startDate: ({ tanggal }, first) => tanggal >= first,
        endDate: ({ tanggal }, last) => tanggal <= last,
      },
      one: { GuruUtama: 'academic/guru', GuruPengganti: 'academic/guru' },
      derive: ({ kelas_petugas_id }, viewer) => ({
        KelasPetugas: embedded(viewer, 'academic/kelas', kelas_petugas_id),
      }),
      required: {
        tanggal: 'Tanggal upacara wajib diisi.',
        guru_utama_id: 'Pembina upacara wajib dipilih.',
        semester_id: 'Semester wajib dipilih.',
      },
      unique: { tanggal: 'Tanggal ini sudah memiliki jadwal upacara.' },
      defaults: { status: 'TERJADWAL' },
      fields: {
        tahun_pelajaran_id: is.id,
        semester_id: is.id,
        tanggal: is.date,
        guru_utama_id: is.id,
        guru_pengganti_id: is.id,
        kelas_petugas_id: is.id,
        tema_amanat: is.text,
        status: is.oneOf('TERJADWAL', 'SELESAI', 'DIGANTIKAN', 'DIBATALKAN'),
      },
      read: staff,
      write: right,
    }),
    generate,
    { method: 'get', path: `${path}/candidate-groups`, who: right, run: candidateGroups },
    action({
      method: 'post',
      path: `${path}/bulk-delete`,
      who: right,
      body: { ids: is.list(is.id) },
      run: ({ records, body: { ids = [] } }) => {
        // Ids that are not in the store are skipped and appear in neither number of the message.
        const known = ids.flatMap((id) => records.get(path, id) ?? [])
        // What was held is deleted only one by one.
        const coming = known.filter(({ tanggal }) => tanggal >= today())
        // A ceremony of today still goes. Of 5 known ids with 2 in the past, 3 are deleted and the
        // message mentions 2 that remain.
        for (const { id } of coming) records.remove(path, id)
        const held = known.length - coming.length
        const left = held ? ` ${held} yang sudah dilaksanakan tetap tersimpan.` : ''
        return { data: { deleted: coming.length }, message: `${coming.length} jadwal upacara dihapus.${left}` }
      },
    }),
    {
      method: 'get',
      path: reminders,
      who: right,
      // Null until settings have been saved for the first time.
      run: ({ records }) => ({ data: records.get(reminders, 'wa') ?? null }),
    },
    action({
      method: 'post',
      path: reminders,
      who: right,
      body: { enabled: is.flag, ...texts('targetGroupId', 'targetGroupName') },
      run: ({ records, body }) => {
        // The fixed id keeps this to one record, and it is the one that the reading endpoint and
        // the test message look up.
        records.put(reminders, { ...body, id: 'wa' })
        return { data: body }
      },
    }),
    {
      method: 'get',
      path: `${path}/wa-groups`,
      who: right,
      run: ({ records }) => ({ data: records.find('whatsapp/groups').map(({ id, subject }) => ({ id, subject })) }),
    },
    action({
      method: 'post',
      path: `${path}/test-wa`,
      who: right,
      body: texts('targetGroupId'),
      run: ({ records, body }) => {
        // An empty group id falls through to the saved one, because || skips empty strings too.
        const wanted = body.targetGroupId || records.get(reminders, 'wa')?.targetGroupId
        const group = records.get('whatsapp/groups', wanted)
        if (!group) throw new Refusal(422, 'Grup WhatsApp tidak ditemukan.')
        sendWhatsapp(records, { to: group.id, message: 'Uji pengingat pembina upacara.' })
        return { data: null, message: `Pesan uji terkirim ke grup ${group.subject}.` }
      },
    }),
  ],
  seeds: { cakrawala: { [path]: seedCeremonies } },
}

const themes = [
  'Disiplin sebagai bekal dunia kerja',
  'Keselamatan dan kesehatan kerja di bengkel',
  null,
  'Sekolah ramah, tanpa perundungan',
  'Bijak bermedia sosial',
]

/** The semester's first Mondays. The later ones are left for a rotation to fill. */
function seedCeremonies(school: Parameters<Seed>[0]): Row<typeof path>[] {
  // Seeding relies on an active semester being there already.
  const semester = school.find('academic/semester', { is_active: true })[0]!
  const classes = classesOf(school)
  return mondaysOf(school, semester)
    .slice(0, 12)
    .map((tanggal, turn) => {
      // Each Monday takes the next class, so there must be at least as many classes with a
      // homeroom teacher as Mondays seeded, twelve at most.
      const kelas = classes[turn]!
      // Past ceremonies count as held only among the first ten. The fourth and seventh get their
      // own status below, whatever their date.
      const usual = tanggal < today() && turn < 10 ? 'SELESAI' : 'TERJADWAL'
      return {
        id: `upacara-${turn + 1}`,
        tahun_pelajaran_id: semester.tahun_pelajaran_id,
        semester_id: semester.id,
        tanggal,
        guru_utama_id: turn ? text(homeroomTeachers(school as Records, kelas.id)[0]!.guru_id) : 'guru-kepsek',
        guru_pengganti_id: turn === 3 ? 'guru-kesiswaan' : null,
        kelas_petugas_id: kelas.id,
        tema_amanat: themes[turn % themes.length],
        status: turn === 3 ? 'DIGANTIKAN' : turn === 6 ? 'DIBATALKAN' : usual,
      }
    })
}
