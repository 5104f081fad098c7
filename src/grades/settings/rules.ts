import { rowsOfMajor, type StrukturKurikulum } from '@/curriculum/structure/rules'
import { getRaporMapelOrder, RAPOR_GROUPS, raporGroupOf, type SubjectGroup } from '@/grades/rules'

const months = ['Jan', 'Feb', 'Mar', 'Apr', 'Mei', 'Jun', 'Jul', 'Agu', 'Sep', 'Okt', 'Nov', 'Des']

/** `19 Des 2025`. What is no date is shown as it is stored. */
export function formatTanggalSlot(text: string) {
  const [year, month = '', day = '', more] = text.split('-')
  if (day && more === undefined && Number.parseInt(day, 10)) {
    return `${Number.parseInt(day, 10)} ${months[Number(month) - 1] ?? month} ${year}`
  }
  const date = new Date(text)
  return Number.isNaN(date.getTime())
    ? text.trim()
    : `${date.getDate()} ${months[date.getMonth()]} ${date.getFullYear()}`
}

export const GROUP_HEADS = {
  'Mata Pelajaran Umum': {
    letter: 'A',
    subtitle: 'Pendidikan Agama, Pendidikan Pancasila, Bahasa Indonesia, PJOK, Sejarah, Seni Budaya',
  },
  'Mata Pelajaran Kejuruan': {
    letter: 'B',
    subtitle: 'Matematika, Bahasa Inggris, Informatika, IPAS, Dasar Keahlian, Konsentrasi Keahlian, PKK, PKL',
  },
  'Mata Pelajaran Pilihan': {
    letter: 'C',
    subtitle: 'Mata Pelajaran Lintas Minat, Vokasi Pilihan, Koding, AI, atau Bahasa Asing Pilihan',
  },
  'Muatan Lokal': { letter: 'D', subtitle: 'Bahasa Daerah (Sunda / Jawa) dan Kearifan Lokal Sekolah' },
  'Kelompok Umum': {
    letter: 'A',
    subtitle: 'Pendidikan Agama, Pancasila, Bahasa Indonesia, PJOK, Sejarah, Seni Budaya, Muatan Lokal',
  },
  'Kelompok Kejuruan': {
    letter: 'B',
    subtitle: 'Matematika, Bahasa Inggris, Informatika, IPAS, Dasar Keahlian, Konsentrasi, PKK, PKL, Mapel Pilihan',
  },
} as const satisfies Record<SubjectGroup, object>

/** `KELOMPOK D : MUATAN LOKAL` */
export const groupLabel = (group: SubjectGroup) => `KELOMPOK ${GROUP_HEADS[group].letter} : ${group.toUpperCase()}`

/** A subject where it stands on the report card. A list of them is in the order of print. */
export type PlacedSubject = { row: StrukturKurikulum; group: SubjectGroup; urutan: number | null; isShown: boolean }

const nameOf = (row: StrukturKurikulum) => row.Mapel?.nama_mapel ?? ''
const groupOf = (row: StrukturKurikulum, level: string) => raporGroupOf(row.kelompok, nameOf(row), level === 'SMK')

export function placeSubjects(rows: StrukturKurikulum[], level: 'SMK' | 'SMA'): PlacedSubject[] {
  const usual = ({ row, group }: PlacedSubject) => getRaporMapelOrder(nameOf(row), group, level)
  return rows
    .map((row) => ({
      row,
      group: groupOf(row, level),
      urutan: row.urutan && row.urutan > 0 ? row.urutan : null,
      isShown: row.is_active !== false,
    }))
    .toSorted(
      (a, b) =>
        (a.urutan ?? 999) - (b.urutan ?? 999) || usual(a) - usual(b) || nameOf(a.row).localeCompare(nameOf(b.row)),
    )
}

const numbered = (subjects: PlacedSubject[]) =>
  RAPOR_GROUPS.flatMap((group) =>
    subjects.filter((one) => one.group === group).map((one, place) => ({ ...one, urutan: place + 1 })),
  )

/** Puts a subject at a place of a group, or at its end. */
export function moveSubject(subjects: PlacedSubject[], id: string, group: SubjectGroup, place = Infinity) {
  const moved = subjects.find(({ row }) => row.id === id)
  if (!moved) return subjects
  const others = subjects.filter((one) => one !== moved)
  const joined = others.filter((one) => one.group === group).toSpliced(place, 0, { ...moved, group })
  return numbered([...others.filter((one) => one.group !== group), ...joined])
}

/** Whether one major shows a subject of all majors otherwise than they do. It then needs a row of its own. */
export const needsOwnRow = ({ row, group, isShown }: PlacedSubject, level: 'SMK' | 'SMA') =>
  !row.jurusan_id && (isShown !== (row.is_active !== false) || group !== groupOf(row, level))

/** Where a subject keeps most of its neighbours on the side on which its own major's report cards have had them. */
function placeAmong(order: PlacedSubject[], { row, group }: PlacedSubject, card: PlacedSubject[]) {
  const twin = order.findIndex((one) => one.row.mapel_id === row.mapel_id)
  if (twin >= 0) return twin + 1
  const before = card.filter((one) => one.group === group).map((one) => one.row.mapel_id)
  let [place, fewest, wrong] = [0, 0, 0]
  for (const [index, one] of order.entries()) {
    const known = before.indexOf(one.row.mapel_id)
    wrong += known < 0 ? 0 : Math.sign(known - before.indexOf(row.mapel_id))
    if (wrong < fewest) [place, fewest] = [index + 1, wrong]
  }
  return place
}

const shareCards = ({ row: a }: PlacedSubject, { row: b }: PlacedSubject) =>
  a.mapel_id !== b.mapel_id && (!a.jurusan_id || !b.jurusan_id || a.jurusan_id === b.jurusan_id)

/**
 * Numbers the arranged subjects together with those that only other majors are taught: report cards put what has no number
 * behind all that have one. `rows` are the whole grade's.
 */
export function numberAll(subjects: PlacedSubject[], rows: StrukturKurikulum[], level: 'SMK' | 'SMA') {
  const others = placeSubjects(rows, level).filter(({ row }) => !subjects.some((one) => one.row.id === row.id))
  return RAPOR_GROUPS.flatMap((group) => {
    const order = subjects.filter((one) => one.group === group)
    for (const other of others.filter((one) => one.group === group)) {
      const card = placeSubjects(rowsOfMajor(rows, other.row.jurusan_id ?? undefined), level)
      order.splice(placeAmong(order, other, card), 0, other)
    }
    const done: (PlacedSubject & { urutan: number })[] = []
    for (const one of order) {
      const earlier = done.filter((other) => shareCards(one, other)).map(({ urutan }) => urutan)
      done.push({ ...one, urutan: Math.max(0, ...earlier) + 1 })
    }
    return done
  })
}

/** The group text is the curriculum's own, so it is written only where the subject has left its group. */
export const orderingItems = (subjects: PlacedSubject[], level: 'SMK' | 'SMA') =>
  subjects.map(({ row, group, urutan, isShown }) => ({
    id: row.id,
    urutan,
    is_active: isShown,
    ...(group !== groupOf(row, level) && { kelompok: group }),
  }))

/**
 * What two people may change of one report card's subjects: their order with its groups, and which are shown. A subject
 * may get a row of its own major meanwhile.
 */
export const arrangementOf = (subjects: PlacedSubject[]) => ({
  order: numbered(subjects)
    .map(({ row, group }) => `${row.mapel_id}:${group}`)
    .join(),
  shown: Object.fromEntries(subjects.map(({ row, isShown }) => [row.mapel_id, isShown])),
})

/** The subjects as they are stored now, arranged so. Those that the order does not know follow at the end. */
export function arrange(subjects: PlacedSubject[], { order, shown }: ReturnType<typeof arrangementOf>) {
  const places = order.split(',').map((place) => place.split(':') as [string, SubjectGroup])
  const known = places.flatMap(([id, group]) => {
    const subject = subjects.find(({ row }) => row.mapel_id === id)
    return subject ? { ...subject, group } : []
  })
  const others = subjects.filter(({ row }) => !known.some((one) => one.row === row))
  return [...known, ...others].map((one) => ({ ...one, isShown: shown[one.row.mapel_id] ?? one.isShown }))
}
