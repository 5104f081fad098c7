/*
 * Turns a teacher's record, in whichever of several shapes it was sent, into one flat view with
 * defaults. `normalizeTeacherIdentity` passes a record to `flatten`, which tries several spellings
 * of a field, looks into the nested `Guru` and `User` records and merges in the result of
 * `readDuties`. Duties come from assignments, codes, flags and counts, and go through one set of
 * codes already listed, so the order in which they are added decides which wording stays. Anything
 * but a record gets the view of an empty one with the values of `nobody` laid over it.
 */
import { formatTanggalIndonesia } from '@/core/dates'
import { buildAlamatLengkap, known, ownNip } from '@/core/format'
import { isRecord, personFields, reader, type Source } from '@/students/identity/rules'

/** The bare number, empty when there is none: some schools write "Non PNS" in its place. */
export function cleanNip(value: string | number | null | undefined) {
  // The prefix goes in any letter case, with or without its dot: "nip.  1985 01" becomes "1985
  // 01".
  const nip = ownNip(known(value).replace(/^nip\.?\s*/i, ''))
  // Text without a single digit, such as "-", is no number.
  return /\d/.test(nip) ? nip : ''
}

/** `NIP. 198503122010011004` */
export const formatNip = (nip: string) => nip && `NIP. ${nip}`

/**
 * Keys are in capitals because codes are looked up after `upper`. A loose code without an entry is
 * shown as it is.
 */
const dutyLabels: Record<string, string> = {
  KAPROG: 'Ketua Program Keahlian (Kaprog)',
  WALIKELAS: 'Wali Kelas',
  WALI_KELAS: 'Wali Kelas',
  KEPALA_SEKOLAH: 'Kepala Sekolah',
  KURIKULUM: 'Waka Kurikulum',
  KESISWAAN: 'Waka Kesiswaan',
  HUBIN: 'Waka Hubinmas',
  SARPRAS: 'Waka Sarana & Prasarana',
  BPBK: 'Guru BK / Konselor',
  BKK: 'Bursa Kerja Khusus (BKK)',
  TOOLMAN: 'Teknisi / Toolman',
  KABENG: 'Kepala Bengkel / Lab',
  PEMBINA_ESKUL: 'Pembina Ekstrakurikuler',
  GERBANG: 'Petugas Piket Gerbang',
  PETUGAS_KELAS: 'Petugas Kelas',
  TU_KEPALA: 'Kepala Tata Usaha',
  TU: 'Staf Tata Usaha',
  TU_PERSURATAN: 'Staf TU Persuratan',
  TU_KEUANGAN: 'Staf TU Keuangan',
  TU_KEPEGAWAIAN: 'Staf TU Kepegawaian',
  TU_SARPRAS: 'Staf TU Logistik & Sarpras',
  KOPERASI: 'Pengurus Koperasi',
  PEMBIMBING_PKL: 'Pembimbing PKL',
  PIKET: 'Guru Piket',
  GURU_PIKET: 'Guru Piket',
  FASILITATOR_P5: 'Fasilitator P5',
}

/** Position codes that everybody has: no duty of their own. */
const plainCodes = ['GURU', 'STAFF', 'USER']

/**
 * One line in the list of duties, as built by `add` in `readDuties`.
 */
export type TeacherDuty = {
  /** The organisational assignment it comes from. */
  id?: string
  /**
   * Holds the same value as `kode`: the first of the codes passed to `add`.
   */
  code: string
  kode: string
  /**
   * Ready for display, with the detail already joined on where there is one: "Kaprog — TKJ".
   */
  nama: string
  kelas?: string | null
  /** The programme, class or unit it is about. */
  detail: string | null
}

/**
 * Anything but an array counts as empty, and empty entries drop out, so callers need no checks of
 * their own.
 */
const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value.filter(Boolean) : [])
const recordsOf = (value: unknown) => listOf(value).filter(isRecord)
/**
 * Gives a reader even for a missing record, so that a lookup in it finds nothing instead of
 * throwing.
 */
const within = (value: unknown) => reader(isRecord(value) ? value : {})
const upper = (value: unknown) => known(value).toUpperCase()

/** The name of something that is sent as a record or as its plain name. */
const nameOf = (value: unknown, ...keys: string[]) =>
  within(value)(...keys) ?? (typeof value === 'string' && value ? value : null)

/** A position given by the school's organisation. */
function readAssignment(record: Source) {
  // The position's own code goes before the general `kode` and `code`, which are tried only when
  // neither the record nor its `Position` has one.
  const written = reader(record)('position_code') ?? within(record.Position)('code')
  const code = written ?? reader(record)('pos_code', 'kode', 'code')
  const kelas = within(record.kelas)('nama_kelas') ?? within(record.Kelas)('nama_kelas') ?? null
  return {
    id: record.id as string | undefined,
    code: upper(code),
    nama:
      reader(record)('position_name') ??
      within(record.Position)('name') ??
      reader(record)('pos_name') ??
      dutyLabels[upper(code)] ??
      String(code),
    kelas,
    detail: kelas ?? within(record.unit)('nama') ?? within(record.Unit)('nama') ?? null,
  }
}

/**
 * Gathers the evidence for each duty first, then lists the duties from the most detailed source to
 * the plainest. The flags returned beside the list are worked out separately, so a duty may be
 * listed while its flag is false.
 */
function readDuties(s: Source) {
  const assignments = ['organizational_assignments', 'organizationalAssignments', 'assignments']
    .flatMap((key) => recordsOf(s[key]))
    .map(readAssignment)
  // Capitals and the set make one entry of the same code from several sources: "kaprog" among the
  // position codes and "KAPROG" in an assignment count once. Positions may be records or plain
  // names.
  const codes = new Set(
    [
      ...listOf(s.position_codes),
      ...listOf(s.jabatan_list),
      ...listOf(s.positions).map((position) => nameOf(position, 'code', 'name')),
      ...assignments.map(({ code }) => code),
    ]
      .map(upper)
      .filter(Boolean),
  )
  const has = (...wanted: string[]) => wanted.some((code) => codes.has(code))

  const jurusan = s.kaprog_jurusan || s.kaprogJurusan || s.Jurusan
  const kaprogJurusan = nameOf(jurusan, 'nama', 'nama_jurusan', 'singkatan')
  // A code, a flag, a named programme or the word in either free text is enough.
  const isKaprog =
    has('KAPROG') ||
    !!(s.is_kaprog || s.isKaprog || jurusan) ||
    [s.jabatan, s.tugas_tambahan].some((text) => upper(text).includes('KAPROG'))

  const kelas = s.wali_kelas_di || s.walikelas_kelas
  // Null when the class has no readable name; the detailed entry below is then left out.
  const waliKelasDi = nameOf(kelas, 'nama_kelas', 'nama')
  // A homeroom teacher without a class is none yet.
  const isWaliKelas =
    !!kelas && (has('WALIKELAS', 'WALI_KELAS') || !!s.is_wali_kelas || upper(s.jabatan).includes('WALI'))

  // Counts may come as text: "1" becomes 1, and a missing or unreadable one becomes 0.
  const activePklCount = Number(s.active_pkl_count) || 0
  const activePiketCount = Number(s.active_piket_count) || 0
  const activeP5Count = Number(s.active_p5_count) || 0
  // Only the code or a count above zero makes a supervisor; `is_pembimbing_pkl` is not consulted,
  // so that flag with a count of 0 lists nothing.
  const isPembimbingPkl = has('PEMBIMBING_PKL') || activePklCount > 0
  const isPiketGuru = has('PIKET', 'GURU_PIKET') || !!s.is_piket_guru || activePiketCount > 0
  const isFasilitatorP5 = has('FASILITATOR_P5') || !!s.is_fasilitator_p5 || activeP5Count > 0

  const tugasTambahanList: TeacherDuty[] = []
  // Starting with the empty code means that a duty without a code is never listed.
  const listed = new Set([''])
  /** Lists a duty, unless one of these codes, which mean the same, stands there already. */
  function add(same: string[], duty: Pick<TeacherDuty, 'nama'> & Partial<TeacherDuty>) {
    const [code = ''] = same
    // One known code is enough to pass the duty over. Otherwise all its spellings are marked, so
    // `WALI_KELAS` is not listed again after `WALIKELAS`.
    if (same.some((one) => listed.has(one))) return
    same.forEach((one) => listed.add(one))
    // The spread order matters: a duty may replace the null detail, but not the code.
    tugasTambahanList.push({ detail: null, ...duty, code, kode: code })
  }
  const about = (duty: string, detail: string | null) => (detail ? `${duty} — ${detail}` : duty)

  // Entries that name a programme or class go first, because whoever claims a code first keeps it
  // and the plain label from `codes` is then skipped.
  if (isKaprog) {
    const nama = kaprogJurusan ? about('Kaprog', kaprogJurusan) : 'Ketua Program Keahlian (Kaprog)'
    add(['KAPROG'], { nama, detail: kaprogJurusan })
  }
  if (isWaliKelas && waliKelasDi)
    add(['WALIKELAS', 'WALI_KELAS'], {
      nama: about('Wali Kelas', waliKelasDi),
      kelas: waliKelasDi,
      detail: waliKelasDi,
    })
  // A `KABENG` assignment in unit TKR reads "Kepala Bengkel — TKR". The plain codes are left out
  // only in the next loop, not here.
  for (const { code, ...duty } of assignments) add([code], { ...duty, nama: about(duty.nama, duty.detail) })
  for (const code of codes) if (!plainCodes.includes(code)) add([code], { nama: dutyLabels[code] ?? code })
  // The last three serve teachers known by a count or flag alone. Where the code was sent, the
  // loop above has already listed the duty under its plain label, without a number.
  if (isPembimbingPkl)
    add(['PEMBIMBING_PKL'], {
      nama: activePklCount > 0 ? `Pembimbing PKL (${activePklCount} Siswa)` : 'Pembimbing PKL',
    })
  if (isPiketGuru) add(['PIKET', 'GURU_PIKET'], { nama: 'Guru Piket' })
  if (isFasilitatorP5)
    add(['FASILITATOR_P5'], { nama: activeP5Count > 0 ? `Fasilitator P5 (${activeP5Count} Projek)` : 'Fasilitator P5' })

  return {
    isWaliKelas,
    waliKelasDi,
    waliKelasId: within(kelas)('id') ?? null,
    isKaprog,
    kaprogJurusan,
    isPembimbingPkl,
    activePklCount,
    isPiketGuru,
    activePiketCount,
    isFasilitatorP5,
    activeP5Count,
    tugasTambahanList,
    tugasTambahanLabel: tugasTambahanList.map(({ nama }) => nama).join(', ') || 'Guru Mata Pelajaran',
  }
}

/**
 * A full name as recorded wins over one put together here. Otherwise "Drs.", "Budi" and " M.Pd. "
 * give "Drs. Budi, M.Pd."; a missing title leaves no stray space or comma, and without any name
 * the result is "Guru".
 */
function withTitles(s: Source, read: ReturnType<typeof reader>, nama: string) {
  const given = reader(s)('nama_lengkap', 'nama_dengan_gelar')
  if (given || !nama) return given ?? 'Guru'
  const front = read('gelar_depan')?.trim()
  const back = read('gelar_belakang')?.trim()
  return [front, nama].filter(Boolean).join(' ') + (back ? `, ${back}` : '')
}

/**
 * `own` looks only at the outer record, `read` also at the nested `Guru`. Keep them apart: `id`
 * and `status` can mean something else in another record. The address is built from the nested
 * record alone when there is one.
 */
function flatten(s: Source) {
  const g = isRecord(s.Guru) ? s.Guru : {}
  const own = reader(s)
  const read = reader(s, g)
  const account = within(s.User)
  const nama = own('nama_guru', 'nama', 'name') ?? reader(g)('nama_guru') ?? ''
  const nipClean = cleanNip(own('nip', 'nip_guru') ?? reader(g)('nip'))
  return {
    id: own('id', 'guru_id') ?? reader(g)('id') ?? '',
    nama,
    namaLengkapGelar: withTitles(s, read, nama),
    nip: nipClean || null,
    nipClean,
    nipFormatted: formatNip(nipClean),
    nuptk: read('nuptk') ?? null,
    nik: read('nik') ?? null,
    noKk: read('no_kk') ?? null,
    npwp: read('npwp') ?? null,
    namaIbuKandung: read('nama_ibu_kandung') ?? null,
    ...personFields(read, nama, own('foto', 'foto_url', 'avatar') ?? reader(g)('foto') ?? null),
    statusKepegawaian: read('status_kepegawaian') ?? own('status') ?? 'PNS',
    pangkatGolongan: read('pangkat_golongan') ?? own('golongan') ?? '-',
    jabatan: read('jabatan') ?? 'Guru Mata Pelajaran',
    jenisPtk: read('jenis_ptk') ?? 'Guru Mapel',
    pendidikanTerakhir: read('pendidikan_terakhir') ?? '-',
    tmtGuru: formatTanggalIndonesia(own('tmt_guru')) || null,
    maxJp: Number(read('max_jp')) || 24,
    noRfid: read('no_rfid') ?? null,
    ...readDuties(s),
    email: own('email') ?? account('email') ?? null,
    noHp: own('no_hp', 'telepon') ?? account('no_hp') ?? '-',
    alamatLengkap: buildAlamatLengkap(isRecord(s.Guru) ? g : s),
    kelurahan: read('kelurahan') ?? own('desa') ?? '',
    kabupaten: read('kabupaten') ?? own('kota') ?? '',
  }
}

/**
 * Derived from `flatten`, so a field added or renamed there changes the type for every user of it.
 */
export type TeacherIdentity = ReturnType<typeof flatten>

/**
 * Laid over the view of an empty record, which would otherwise claim a civil servant's status
 * ("PNS") for nobody. Fields not named here, such as `maxJp` with 24, keep that view's defaults.
 */
const nobody = {
  nama: 'Guru',
  initials: 'GR',
  agama: '-',
  statusKepegawaian: 'Honorer',
  jabatan: 'Tenaga Pendidik',
  alamatLengkap: '-',
}

/** The flat view of a teacher or staff member, from whatever the server sent. */
export const normalizeTeacherIdentity = (source: unknown): TeacherIdentity =>
  isRecord(source) ? flatten(source) : { ...flatten({}), ...nobody }

/** Whether a record holds all that profiles and printouts show. */
export const isCompleteTeacher = (record: unknown) =>
  isRecord(record) && ('nip' in record || 'nip_guru' in record) && 'pangkat_golongan' in record
