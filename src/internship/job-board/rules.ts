export * from './tracer'

type Text = string | null | undefined

export type Lowongan = Record<'id' | 'judul_posisi' | 'perusahaan_nama' | 'tanggal_tutup', string> & {
  kuota: number
  status: 'BUKA' | 'TUTUP'
  persyaratan?: Text
  deskripsi?: Text
}

/**
 * An open status is not enough, as a closing date in the past closes the vacancy too. A date that
 * cannot be parsed gives NaN, which is never less than now, so then the status alone decides.
 */
export const isClosed = ({ status, tanggal_tutup }: Pick<Lowongan, 'status' | 'tanggal_tutup'>) =>
  status === 'TUTUP' || Date.parse(tanggal_tutup) < Date.now()

export type LamaranStatus = 'TERKIRIM' | 'PROSES' | 'INTERVIEW' | 'DITERIMA' | 'DITOLAK'

/**
 * The student and the vacancy are joined records that may be missing or null, as may the name
 * within, so readers need optional chaining or a fallback.
 */
export type Lamaran = {
  id: string
  lowongan_id: string
  cv_url?: Text
  catatan?: Text
  status_seleksi: LamaranStatus
  Siswa?: { nama_siswa?: Text; nis?: Text; no_hp?: Text; User?: { email?: Text } | null } | null
  Lowongan?: Pick<Lowongan, 'judul_posisi' | 'perusahaan_nama'> | null
}

export type LamaranTimelineEntry = { id: string; status_ke: LamaranStatus; created_at: string } & Partial<
  Record<'catatan' | 'interview_tanggal' | 'interview_lokasi' | 'interview_link' | 'interview_narahubung', Text>
>

/**
 * The field names differ from those of a timeline entry: `lokasi` is sent here, but
 * `interview_lokasi` is read back there. One cannot be passed on as the other.
 */
export type InterviewSchedule = { tanggal_interview: string } & Partial<
  Record<'lokasi' | 'link_interview' | 'pesan_pelamar' | 'kontak_narahubung', string>
>

/** No step is skipped. Rejection is open at each of them. */
export const NEXT_STEP: Partial<Record<LamaranStatus, LamaranStatus>> = {
  TERKIRIM: 'PROSES',
  PROSES: 'INTERVIEW',
  INTERVIEW: 'DITERIMA',
}

/**
 * These are the two statuses without an entry in NEXT_STEP. A new end state has to be added here
 * as well as left out there.
 */
export const isFinal = (status: LamaranStatus) => status === 'DITERIMA' || status === 'DITOLAK'

/**
 * The list of values and the TefaProjectStatus type are both derived from this array, so a new
 * state is added here only. `as const` is what keeps the type a union of these four values instead
 * of plain string.
 */
export const TEFA_STATES = [
  { value: 'PERENCANAAN', label: 'Perencanaan', colour: 'amber' },
  { value: 'BERJALAN', label: 'Berjalan', colour: 'blue' },
  { value: 'SELESAI', label: 'Selesai', colour: 'green' },
  { value: 'BATAL', label: 'Batal', colour: 'neutral' },
] as const
export const TEFA_STATUSES = TEFA_STATES.map(({ value }) => value)
export type TefaProjectStatus = (typeof TEFA_STATUSES)[number]

export type TefaOrder = Partial<Record<'mitra_id' | 'tanggal_mulai' | 'tanggal_target' | 'deskripsi', Text>> & {
  id: string
  nama_proyek: string
  nilai_kontrak?: number | null
  status_proyek: TefaProjectStatus
  /** From the register of partners. */
  mitra_nama?: string
}

/**
 * A null count was answered without a number, which differs from a count that is absent because
 * its read failed.
 */
export type BkkCounts = Record<'active_jobs' | 'total_applicants' | 'pending_interviews' | 'total_mitra', number | null>

/** What no read has told is absent: the desk shows a dash for it. */
export type BkkDashboardStats = Partial<
  BkkCounts &
    Record<'alumni_working' | 'alumni_studying' | 'alumni_entrepreneur' | 'alumni_seeking', number | null> & {
      tracer_absorbed_pct: string
      recent_jobs: Lowongan[]
    }
> & { isComplete: boolean }
