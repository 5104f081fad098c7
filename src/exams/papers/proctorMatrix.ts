/*
 * Turns exam sessions into a table of who supervises which room on which day, one group for each
 * grade. Every session becomes a duty, with unsaved drafts laid over what is saved, and the duties
 * are then divided by grade, room and day. Within a cell they are reduced to the moments at which
 * somebody else takes over, which works only because they were sorted by start time before. The
 * shortening of names and the print sizes stand apart from this and serve the layout.
 */
import { groupBy, groupsOf } from '@/core/groups'
import { naturalCompare } from '@/core/order'
import { toRomanTingkat } from '@/exams/exam-kinds/rules'
import { dayNameOfDate } from '@/exams/planning/rules'
import { draftOf, parseSessionRoom, type Drafts, type Staff } from '@/exams/proctors/drafts'
import { sessionTimes, type JadwalUjian } from '@/exams/rules'

export type PengawasMatrixGroup = ReturnType<typeof buildPengawasMatrix>[number]

export const weekdayNameOf = (date: string) => dayNameOfDate(date) || 'Hari'

/**
 * Keeps the first two words of a longer name and drops a comma left at the end: "Budi Santoso,
 * S.Pd." becomes "Budi Santoso". Names of one or two words are only trimmed.
 */
export function shortenPersonName(name = '') {
  const words = name.trim().split(/\s+/)
  return words.length > 2
    ? words
        .slice(0, 2)
        .join(' ')
        .replace(/[,;]+$/, '')
    : name.trim()
}

/** Short names, but whole ones where two of the staff share theirs, or it would be titles alone, as "Drs. H.". */
export function shortNamesAmong(staff: Staff[]) {
  const bearers = groupBy(staff, ({ nama_guru }) => shortenPersonName(nama_guru))
  return (name: string) => {
    const short = shortenPersonName(name)
    // Looks for three letters in a row in a word that does not end in a dot. "M. Rizki" passes
    // through "Rizki"; "Drs. H." fails, and so would "Prof.", because the lookahead reads on to
    // the end of the word. A name that no staff member bears counts zero bearers and may be
    // shortened.
    const isTelling = /\p{L}{3}(?!\p{L}*\.)/u.test(short) && (bearers.get(short)?.length ?? 0) < 2
    return isTelling ? short : name
  }
}

/** The duties with which somebody else takes over a post, beginning with the first that is staffed. */
function turnsOf<Duty extends { pengawasNama?: string; proktorNama?: string }>(
  duties: Duty[],
  post: 'pengawasNama' | 'proktorNama',
) {
  // Unstaffed duties go first, so a gap does not count as a change: Ani, nobody, Ani is one turn.
  // Ani, Budi, Ani is three.
  const staffed = duties.filter((duty) => duty[post])
  return staffed.filter((duty, n) => duty[post] !== staffed[n - 1]?.[post])
}

/** For each grade, its rooms against all exam days: who supervises first, and who takes over later. Unsaved drafts count. */
export function buildPengawasMatrix(
  sessions: JadwalUjian[],
  drafts: Drafts,
  staff: Map<string, Staff & { foto?: string | null }>,
  grades: number[] = [],
) {
  const duties = sessions.map((jadwal) => {
    const { ruang_ujian, pengawas_1_id, proktor_id } = draftOf(jadwal, drafts)
    // Read without drafts, to learn whose id the saved name belongs to.
    const saved = draftOf(jadwal, {})
    const { pengawas_1_nama, proktor_nama } = jadwal.setting_keamanan
    // A saved name serves only for whoever it was saved with: an emptied place is empty on paper, too.
    const nameOf = (id: string, savedId: string, savedName?: string | null) =>
      staff.get(id)?.nama_guru || (id === savedId && savedName) || undefined
    return {
      ...parseSessionRoom(jadwal, ruang_ujian),
      ...sessionTimes(jadwal),
      pengawasNama: nameOf(pengawas_1_id, saved.pengawas_1_id, pengawas_1_nama),
      pengawasFoto: staff.get(pengawas_1_id)?.foto,
      proktorNama: nameOf(proktor_id, saved.proktor_id, proktor_nama),
    }
  })
  // Sorts by time of day alone, across all dates. That is enough, since the turns are taken from
  // one day at a time.
  duties.sort((a, b) => a.start.localeCompare(b.start))
  // Sessions without a date get no day here, though their room still gets a column.
  const dates = [...new Set(duties.map(({ day }) => day))].filter(Boolean).sort()

  return [...new Set(grades.length ? grades : duties.map(({ tingkat }) => tingkat))]
    .sort((a, b) => a - b)
    .map((tingkat) => {
      const rooms = groupsOf(
        duties.filter((duty) => duty.tingkat === tingkat),
        ({ roomCode }) => roomCode,
      )
      return {
        tingkat,
        labelTingkat: `Kelas ${tingkat >= 10 ? toRomanTingkat(tingkat) : tingkat}`,
        columns: rooms
          .map(([roomCode, held]) => ({
            roomCode,
            namaKelas: held.find(({ rombel }) => rombel !== '-')?.rombel ?? roomCode,
          }))
          .sort((a, b) => naturalCompare(a.namaKelas, b.namaKelas) || naturalCompare(a.roomCode, b.roomCode)),
        days: dates.map((dateKey) => ({
          dateKey,
          dayName: weekdayNameOf(dateKey),
          roomAssignments: Object.fromEntries(
            rooms.map(([roomCode, held]) => {
              const ofDay = held.filter((duty) => duty.day === dateKey)
              // Without a supervisor on that day the room's entry is undefined, proctors included,
              // so readers have to allow for it.
              const [first, ...later] = turnsOf(ofDay, 'pengawasNama')
              return [roomCode, first && { ...first, later, proctors: turnsOf(ofDay, 'proktorNama') }]
            }),
          ),
        })),
      }
    })
    .filter(({ columns }) => columns.length)
}

/** Letters in points, the rest in pixels. */
export const MATRIX_PRINT_PRESETS = {
  compact: {
    name: 5,
    kelas: 6,
    room: 5,
    photo: 18,
    initial: 5.5,
    proctor: 4.5,
    dayWidth: 56,
    padding: '2px 1px',
    spacing: '-0.03em',
    weekday: 6.5,
    date: 5,
  },
  standard: {
    name: 5.8,
    kelas: 6.8,
    room: 5.8,
    photo: 22,
    initial: 6.5,
    proctor: 5.2,
    dayWidth: 68,
    padding: '3px 2px',
    spacing: '-0.02em',
    weekday: 7.5,
    date: 5.8,
  },
  large: {
    name: 6.8,
    kelas: 7.8,
    room: 6.5,
    photo: 26,
    initial: 7,
    proctor: 5.8,
    dayWidth: 82,
    padding: '4px 2px',
    spacing: 'normal',
    weekday: 8,
    date: 6.5,
  },
}
