// The records of computer-based exams, as `api.ts` hands them out.

/** One class in one exam room. */
export type RoomMapping = {
  kelas_id: string
  nama_kelas: string
  tingkat: number
  jurusan_id?: string | null
  kode_jurusan?: string
  nama_jurusan?: string
  /** `R.01` */
  slot_ruang: string
  /** `Ruang 01` */
  nama_ruang: string
  kapasitas: number
}

/** Rooms by class id. */
export type RoomMapObject = Record<string, { slot_ruang: string; nama_ruang: string }>

export type ExamSessionSlot = {
  session_index: number
  nama_sesi: string
  jam_mulai: string
  jam_selesai: string
  durasi_menit: number
}

export type ExamDay = { day_index: number; nama_hari: string; tanggal: string; sessions: ExamSessionSlot[] }

/** By `{day_index}_{session_index}_{tingkat}`: nothing, a subject id, a bank id, or a bank for each major. */
export type ScheduleMatrix = Record<string, string>

/** An assessment period, such as the end of one semester. */
export type CbtEvent = {
  id: string
  tahun_pelajaran_id: string
  nama_event: string
  kode_event: string
  /** A text such as "GANJIL", not an id. */
  semester: string
  target_tingkat: number[]
  /** Grades that have no lessons either, without sitting the exam. */
  non_kbm_extra_tingkat: number[]
  suspend_kbm_during_exam: boolean
  /** "MANDIRI" leaves the sessions to each teacher; with anything else the committee runs them. */
  tipe_pelaksanaan: string
  keterangan: string
  lock_teacher_scheduling: boolean
  /** 0: tokens do not rotate. */
  token_refresh_interval: number
  strict_browser_guard: boolean
  enable_proctor?: boolean
  tokenless: boolean
  custom_token: string | null
  is_active?: boolean
  /** The staff who may be plotted as supervisors. */
  kandidat_pengawas_ids: string[]
  room_mappings: RoomMapping[]
  days_config: ExamDay[]
  matrix_draft: ScheduleMatrix
  updated_at?: string
}

export type EventsOfYear = {
  tahun_pelajaran_id: string
  tahun_ajaran: string
  is_active_tp: boolean
  events: CbtEvent[]
}

export type EventsSummary = { active_event: CbtEvent | null; summary: EventsOfYear[] }

export type Kontributor = { guru_id: string; can_edit_soal?: boolean; Guru?: { nama_guru: string } | null }

/** One exam paper, for one subject and grade. */
export type BankSoal = {
  id: string
  kode_bank: string
  judul: string
  guru_id: string
  mapel_id: string
  tahun_pelajaran_id?: string | null
  semester_id?: string | null
  event_id?: string | null
  unit_pengajaran_id?: string | null
  /** Roman, or "SEMUA". */
  tingkat: string
  tingkat_num?: number | null
  /** Codes joined by ", ". Empty, "SEMUA" and "UMUM" mean all majors. */
  jurusan?: string | null
  jurusan_id?: string | null
  target_jurusan_ids?: string[] | null
  target_kelas_ids?: string[] | null
  alokasi_menit?: number
  acak_soal?: boolean
  acak_opsi?: boolean
  status?: 'DRAFT' | 'PUBLISHED'
  is_shared?: boolean
  Kontributor?: Kontributor[]
  kolaborasi_badge?: string | null
  is_kolaborasi_resmi?: boolean
  jumlah_soal: number
  /** The subject's name, wherever the server put it; empty when it names none. */
  display_mapel: string
  nama_bank?: string
  Guru?: { nama_guru: string; nip?: string | null } | null
  Mapel?: {
    id?: string
    nama_mapel: string
    kode_mapel?: string | null
    tingkat?: number | null
    kelompok_mapel?: string | null
  } | null
  UnitPengajaran?: { nama_unit: string; Guru?: { nama_guru: string } | null } | null
  /** Only in the single read of a session, and only for staff. */
  Soal?: Pick<Soal, 'id' | 'kunci_jawaban'>[]
}

export type OpsiJawaban = { kode: string; teks: string; gambar_url?: string | null }

/** A multiple-choice question. */
export type Soal = {
  id: string
  nomor_urut: number
  unit_pengajaran_id?: string | null
  jenis_soal: 'PG'
  konten_pertanyaan: string
  gambar_stimulus_url: string | null
  bobot: number
  opsi_jawaban_json: OpsiJawaban[]
  kunci_jawaban: string
  pembahasan: string | null
}

export type RaporSlot = 'sumatif_1' | 'sumatif_2' | 'sumatif_3' | 'sumatif_4' | 'sumatif_akhir'

type Texts<Key extends string> = Partial<Record<Key, string | null>>

/** A session's settings and staff. Each may be absent. */
export type SettingKeamanan = {
  lock_device?: boolean
  block_tab_switching?: boolean
  max_tab_switches?: number
  shuffle_questions?: boolean
  shuffle_options?: boolean
  show_result_instant?: boolean
  auto_transfer_rapor?: boolean
  target_rapor_slot?: RaporSlot | null
  token_refresh_interval?: number
  strict_browser_guard?: boolean
  /** The same map under two names, for a session of several classes. */
  kelas_room_map?: RoomMapObject
  room_mappings?: RoomMapObject
  session_index?: number
  sesi_ke?: number
  is_remedial?: boolean
  kktp_threshold?: number
  target_siswa_ids?: string[]
  tokenless?: boolean
} & Texts<
  | 'event_id'
  | 'ruang_ujian'
  | 'ruang_ujian_nama'
  | 'room_code'
  | 'nama_sesi_waktu'
  | `${'pengawas_1' | 'pengawas_2' | 'proktor' | 'guru_mapel'}_${'id' | 'nama' | 'nip'}`
  | `pengawas_${1 | 2}_guru_id`
  | `${'tanda_tangan' | 'waktu_ttd'}_${'pengawas_1' | 'pengawas_2' | 'proktor'}`
  | 'tanda_tangan_pengawas_1_at'
  | 'catatan_kejadian_khusus'
  | 'created_by_guru_id'
  | 'created_by_guru_nama'
  | 'parent_jadwal_id'
  | 'parent_bank_soal_id'
  | 'remedial_policy'
>

export type JadwalStatus = 'DRAFT' | 'ACTIVE' | 'PAUSED' | 'COMPLETED'

/** An exam session: one bank, sat by one or more classes within one window of time. */
export type JadwalUjian = {
  id: string
  bank_soal_id: string
  tahun_pelajaran_id?: string | null
  semester_id?: string | null
  nama_sesi: string
  token_ujian: string
  tanggal_mulai: string
  tanggal_selesai: string
  durasi_menit: number
  toleransi_terlambat_menit: number
  target_kelas_ids: string[]
  status: JadwalStatus
  /** Always a record here, also where the server sent its JSON text. */
  setting_keamanan: SettingKeamanan
  BankSoal: BankSoal | null
  pengawas_guru_id?: string | null
  /** The subject's name, else the bank's title. */
  display_mapel: string
  _count: { Peserta: number }
  /** Read where the usual fields are missing. */
  event_id?: string | null
  tingkat?: number | string | null
  jam_mulai?: string | null
  jam_selesai?: string | null
}

type PesertaStatus = 'STANDBY' | 'IN_PROGRESS' | 'FINISHED' | 'DISQUALIFIED'

export type AnswerItem = {
  soal_id: string
  /** An option's code, or empty. */
  jawaban_siswa: string
  is_ragu: boolean
  timestamp: number
  /** When it was given, by the school's clock. What is given after the end does not count. */
  dijawab_pada?: number
  durasi_detik: number
  revisit_count: number
}

export type ViolationLog = { waktu?: string; tipe_pelanggaran: string; detail: string; soal_nomor?: number | null }

type UnitScore = {
  unit_pengajaran_id: string
  nama_unit: string
  guru_nama: string
  benar: number
  total_soal: number
  skor: number
}

export type DeviceMetadata = {
  userAgent?: string
  screenWidth?: number
  screenHeight?: number
  tanda_tangan?: string
  waktu_ttd?: string
  pakta_integritas?: boolean
  reconnected?: boolean
  waktu_reconnect?: string
  recovery?: boolean
  waktu_recovery?: string
  remedial_audit?: { is_remedial: boolean; raw_remedial_score?: number }
}

/** One student in one session. */
export type ExamParticipant = {
  id: string
  siswa_id: string
  status: PesertaStatus
  Siswa: { nama_lengkap: string; nis: string; nisn: string; Kelas: { id?: string; nama_kelas: string } | null }
  waktu_mulai: string | null
  waktu_selesai: string | null
  durasi_pengerjaan_detik: number | null
  sisa_waktu_detik: number | null
  nilai_akhir: number | null
  jumlah_benar: number
  jumlah_salah: number
  jawaban_json: (AnswerItem & { nomor?: number; is_benar?: boolean; kunci_jawaban?: string })[]
  log_pelanggaran_json: ViolationLog[]
  metadata_perangkat: DeviceMetadata
  unit_scores: UnitScore[]
  /** May enter after the tolerance for lateness. */
  dispensasi_terlambat: boolean
  /** Came to the class only after the exam: missing there is no absence. */
  is_newcomer?: boolean
  /** When the student's page was last heard of. */
  updated_at?: string | null
}

/** A session as the student who may sit it is told of it. */
export type MyExam = {
  id: string
  nama_sesi: string
  mapel: string
  /** Only while the session is open, and only where it has one. */
  token_ujian: string | null
  status_jadwal: JadwalStatus
  status_peserta?: PesertaStatus
  is_remedial: boolean
  tanggal_mulai: string
  tanggal_selesai: string
  durasi_menit: number
  jumlah_soal: number
  event_id?: string | null
  ruang_ujian?: string | null
  ruang_ujian_nama?: string | null
  nama_sesi_waktu?: string | null
  pengawas_list: { id: string; nama: string; foto: string | null; nip: string | null }[]
  pengawas_nama?: string | null
  pengawas_foto?: string | null
  waktu_mulai?: string | null
  waktu_selesai?: string | null
  hasil?: { nilai_akhir: number | null } | null
  kktp_threshold?: number | null
  is_susulan?: boolean
  tipe_peserta?: string
  /** Its remedial and make-up sessions. */
  children: MyExam[]
}

/** The session that a token opens. */
export type VerifiedExam = {
  jadwal_id: string
  nama_sesi?: string
  mapel?: string
  durasi_menit?: number
  jumlah_soal?: number
  ruang_ujian?: string | null
  max_tab_switches?: number
}

/** A question as students get it: without key and worked answer. */
export type ExamQuestion = Pick<Soal, 'id' | 'konten_pertanyaan' | 'gambar_stimulus_url' | 'opsi_jawaban_json'>

export type StartRequest = { jadwal_ujian_id: string; token_masuk: string; metadata_perangkat: DeviceMetadata }

export type StartedExam = Pick<VerifiedExam, 'durasi_menit'> & {
  soal: ExamQuestion[]
  sisa_waktu_detik?: number | null
  setting_keamanan: SettingKeamanan
  /** An answer's `timestamp` tells when it got its value. */
  jawaban_tersimpan?: (Pick<AnswerItem, 'soal_id' | 'jawaban_siswa' | 'is_ragu'> & Partial<AnswerItem>)[]
  /** Changes with each retake, and goes back with the answers. */
  attempt_id?: string
  jumlah_pelanggaran?: number
  /** The server's clock, in milliseconds. */
  waktu_server?: number
}

export type SyncRequest = { jawaban: AnswerItem[]; sisa_waktu_detik: number; attempt_id?: string }
export type SubmitRequest = { jawaban_final: AnswerItem[]; attempt_id?: string }

export type ViolationRequest = {
  tipe_pelanggaran: 'TAB_SWITCH' | 'BLUR_WINDOW' | 'FULLSCREEN_EXIT'
  detail: string
  soal_nomor: number
  soal_id?: string
}

/** The score is told only where the session shows it at once. */
export type ExamResult = {
  status?: PesertaStatus
  nilai_akhir?: number | null
  jumlah_benar?: number
  jumlah_salah?: number
}

export type NudgeMeta = { sent_at: string; sent_by: string }

/** The last reminder to each target. */
export type NudgeHistory = Record<string, NudgeMeta>

export type ResetMode = 'reconnect' | 'retake'
export type BulkMonitoringAction = 'RETAKE_ALL' | 'COMPLETE_ALL' | 'UNBLOCK_ALL'

/** A student with what signs them in to an exam. Who has no account has no PIN. */
export type LoginCardParticipant = { id: string; nama_siswa: string; username: string } & Texts<
  'nis' | 'nisn' | 'foto' | 'tempat_lahir' | 'tanggal_lahir' | 'sesi_ujian' | 'pin'
>
