/*
 * Defines the data shapes of a plenary meeting and the rules for reading them: zones, decisions,
 * filters, totals and the wording of the official record. The functions are pure and share only
 * the constant tables. Candidates are grouped by class; undecidedIn and verdictsOf flatten those
 * groups and attach the class name to each student, so that later steps need no lookup.
 */
import { mentions } from '@/core/search'
import type { Penandatangan } from '@/students/transfers/rules'

type Texts<Field extends string> = { [Name in Field]?: string | null }

export const zones = {
  GREEN: { badge: '🟢 HIJAU', mark: '🟢', colour: 'success', word: 'Naik', count: 'green_count' },
  YELLOW: { badge: '🟡 KUNING', mark: '🟡', colour: 'warning', word: 'Syarat', count: 'yellow_count' },
  RED: { badge: '🔴 MERAH', mark: '🔴', colour: 'danger', word: 'Tinggal', count: 'red_count' },
} as const
/**
 * Any code other than GREEN or YELLOW, including an unknown one, is treated as red, so there is a
 * zone to show in each case.
 */
export const zoneOf = (code: string) => (code === 'GREEN' || code === 'YELLOW' ? zones[code] : zones.RED)

/**
 * Each entry pairs a label with a colour. The keys also form the type of keputusan_akhir, and
 * their order is that of the options in the decision dialog.
 */
export const decisions = {
  NAIK: ['Naik Tingkat', 'success'],
  NAIK_BERSYARAT: ['Naik Bersyarat', 'warning'],
  TINGGAL_KELAS: ['Tinggal Kelas', 'danger'],
  MUTASI: ['Mutasi Keluar', 'purple'],
  KELUAR: ['Keluar / D.O', 'orange'],
  MENINGGAL: ['Meninggal Dunia', 'neutral'],
} as const
/**
 * A missing code counts as the empty string and is therefore no exit.
 */
export const isExit = (code?: string | null) => ['MUTASI', 'KELUAR', 'MENINGGAL'].includes(code ?? '')

export type NewSession = Record<
  'title' | 'tahun_pelajaran_id' | 'semester_id' | 'date' | 'start_time' | 'location',
  string
> & { quorum_target?: number }
export type PlenoSession = NewSession & {
  id: string
  status: string
  nomor_bap?: string
  closing_notes?: string
  /** Opens the signed record without a login; empty while it is unsigned. */
  public_token?: string | null
  /** Who has signed it. */
  penandatangan?: Penandatangan
  triage_breakdown?: { triage_zone: string; _count: number }[]
}
export type PlenoRombel = Partial<Record<`${'green' | 'yellow' | 'red'}_count` | 'total_students', number>> & {
  id: string
  Kelas?: { id?: string; nama_kelas?: string; tingkat?: number }
  wali_kelas?: Texts<'nama_lengkap'> | null
}
/**
 * The template type spells out mutasi_sekolah_tujuan, mutasi_no_surat and mutasi_tanggal.
 */
export type PlenoDecision = Texts<
  | 'target_kelas_id'
  | 'alasan_keputusan'
  | 'catatan_pendampingan'
  | `mutasi_${'sekolah_tujuan' | 'no_surat' | 'tanggal'}`
> & {
  keputusan_akhir: keyof typeof decisions
  voted_by_consensus?: boolean
  voting_yes?: number | null
  voting_no?: number | null
}
/**
 * The decision fields are all optional here: without keputusan_akhir, the student counts as
 * undecided.
 */
export type PlenoCandidate = Partial<PlenoDecision> &
  Record<'id' | 'siswa_id' | 'triage_zone', string> & {
    Siswa?: Texts<'nama_lengkap' | 'nama_siswa' | 'nis' | 'jenis_kelamin'>
    triage_reasons?: string
    /** Named where the council has chosen it. */
    kelas_tujuan?: string
    is_hanging_status?: boolean
  }
export type PlenoDossier = {
  decision?: PlenoDecision | null
  triage: { rekomendasi_awal: keyof typeof decisions; reasons: string[] }
}
export type PlenoAttendee = { id: string; user_id: string; is_present: boolean }
export type PlenoMinute = Texts<'topic' | 'speaker_name' | 'content' | 'action_item' | 'rombel_id'>

/** The candidates of one class, with its name. */
export type PlenoClass = { rombel: string; candidates: PlenoCandidate[] }

/** Whom the council has closed, or is about to close, without a word on. */
export const undecidedIn = (classes: PlenoClass[]) =>
  classes.flatMap(({ rombel, candidates }) =>
    candidates.filter(({ keputusan_akhir }) => !keputusan_akhir).map((one) => ({ ...one, rombel })),
  )

/**
 * The order of these entries is the order of the summary. The satisfies clause makes a decision
 * without wording here a type error.
 */
const counted = {
  NAIK: 'naik atau lulus',
  NAIK_BERSYARAT: 'naik bersyarat',
  TINGGAL_KELAS: 'tinggal kelas',
  MUTASI: 'mutasi keluar',
  KELUAR: 'keluar',
  MENINGGAL: 'meninggal dunia',
} satisfies Record<keyof typeof decisions, string>

/** What the record says of the decisions: their numbers, and whom the council did not simply promote, and why. */
export function verdictsOf(classes: PlenoClass[]) {
  const all = classes.flatMap(({ rombel, candidates }) => candidates.map((one) => ({ ...one, rombel })))
  // Called without a code, it counts the undecided: null, an empty string and a missing value all
  // become undefined before the comparison.
  const count = (code?: string) => all.filter(({ keputusan_akhir }) => (keputusan_akhir || undefined) === code).length
  const counts = [...Object.entries(counted).map(([code, word]) => [count(code), word]), [count(), 'belum diputuskan']]
  // Numbers of zero are dropped. With 30 NAIK, 2 TINGGAL_KELAS and 1 undecided, the result is "30
  // naik atau lulus, 2 tinggal kelas, 1 belum diputuskan".
  return {
    jumlah: counts.flatMap(([number, word]) => (number ? `${number} ${word}` : [])).join(', '),
    rincian: all.flatMap((one) => {
      const { rombel, keputusan_akhir: code, alasan_keputusan, catatan_pendampingan, mutasi_sekolah_tujuan } = one
      // Undecided students appear only in the summary. A plain NAIK is listed only if a target
      // class is named, since that choice needs telling.
      if (!code || (code === 'NAIK' && !one.kelas_tujuan)) return []
      const notes = [
        one.kelas_tujuan && `Kelas tujuan: ${one.kelas_tujuan}`,
        alasan_keputusan,
        catatan_pendampingan && `Pendampingan: ${catatan_pendampingan}`,
        mutasi_sekolah_tujuan && `Tujuan: ${mutasi_sekolah_tujuan}`,
      ]
      // Each note loses its outer spaces and one final full stop before joining, so no stop is
      // doubled. "Lima mapel belum tuntas." and "Pendampingan: remedial" become "Lima mapel belum
      // tuntas. Pendampingan: remedial". Missing or blank notes vanish, and with none left the
      // text is empty.
      const keterangan = notes.flatMap((note) => note?.trim().replace(/\.$/, '') || []).join('. ')
      return { nama: nameOf(one), rombel, putusan: decisions[code][0], keterangan }
    }),
  }
}

/** What the official record says of a finalised meeting. */
export type PlenoRecord = {
  /**
   * Only the fields that the sheet prints are required of the session, and each may be missing or
   * null.
   */
  session: Texts<'title' | 'date' | 'location' | 'nomor_bap' | 'closing_notes' | 'tahun_pelajaran_id'>
  /** `08:30 WIB` */
  waktu: string
  rombels: PlenoRombel[]
  attendance: Pick<PlenoAttendee, 'is_present'>[]
  minutes: PlenoMinute[]
  /** Missing in records that were filed without it. */
  putusan?: ReturnType<typeof verdictsOf>
  /** Missing in records that were filed without it: then the year's principal signs. */
  penandatangan?: Penandatangan
}

export const nameOf = ({ Siswa }: PlenoCandidate) => Siswa?.nama_lengkap || Siswa?.nama_siswa || ''

/**
 * Returns a predicate for filter; search text and zone must both match. HANGING and MUTASI are not
 * triage zones: the first tests the hanging flag, the second accepts any exit, so KELUAR and
 * MENINGGAL match it too. ALL lets any zone through.
 */
export const passes = (search: string, zone: string) => (one: PlenoCandidate) =>
  mentions(search, nameOf(one), one.Siswa?.nis) &&
  (zone === 'HANGING'
    ? !!one.is_hanging_status
    : zone === 'MUTASI'
      ? isExit(one.keputusan_akhir)
      : ['ALL', one.triage_zone].includes(zone))

/**
 * Sums the zone's count over the classes, with a missing count as 0: 3, none and 5 give 8. If the
 * sum is 0, the session's own breakdown is used, and 0 stands if that has no entry either.
 */
export const zoneTotal = (zone: string, rombels: PlenoRombel[], { triage_breakdown }: PlenoSession) =>
  rombels.reduce((sum, one) => sum + (one[zoneOf(zone).count] ?? 0), 0) ||
  (triage_breakdown?.find(({ triage_zone }) => triage_zone === zone)?._count ?? 0)
