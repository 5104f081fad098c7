type Texts<Name extends string> = { [Field in Name]?: string | null }

/** What is written down of a visit. */
export type GuestVisit = Texts<
  | 'nama_tamu'
  | 'instansi_tamu'
  | 'keperluan_tamu'
  | 'kontak_tamu'
  | 'catatan'
  | 'jabatan_tamu'
  | 'pejabat_dituju'
  | 'nomor_surat_tugas'
  | 'pesan_kesan'
  | 'kelas_snapshot'
  | 'token_input'
  | 'titik_pencatat'
  | 'siswa_id'
  | 'guru_id'
> & {
  tipe_orang?: 'SISWA' | 'GURU' | 'TAMU' | 'ORANG_TUA' | 'ALUMNI' | 'KHUSUS'
  /** Null for a guest who has registered online and is still to come. */
  arah?: 'MASUK' | 'KELUAR' | null
  kategori_buku?: 'UMUM' | 'KHUSUS' | null
}

/** One record of the gate's log: a visit, or a passage on a day without school. */
export type GateAccessLog = GuestVisit & { id: string } & Texts<
    'waktu_akses' | 'created_at' | 'nama' | 'nama_snapshot' | 'alasan_non_sekolah' | 'metode_verifikasi'
  >

/** A visit as the server answered it, or as it was sent. */
export type GuestRecord = Partial<GateAccessLog>

export const guestNameOf = ({ nama_tamu, nama, nama_snapshot }: GuestRecord) =>
  nama_tamu || nama || nama_snapshot || 'Tamu'

export const loggedNameOf = (row: GateAccessLog) => row.nama_snapshot || row.nama_tamu || 'Tanpa Nama'

export const momentOf = (row: GateAccessLog) => row.waktu_akses || row.created_at || ''

export type GateLogKind = 'SISWA' | 'GURU' | 'ORANG TUA' | 'ALUMNI' | 'TAMU'

/** Parents and alumni are stored as visitors: only their words tell them apart. */
export function gateLogKindLabel({ tipe_orang, nama_tamu, instansi_tamu, keperluan_tamu }: GuestVisit): GateLogKind {
  const says = (word: string, ...texts: (string | null | undefined)[]) =>
    texts.some((text) => text?.toLowerCase().includes(word))
  if (tipe_orang === 'SISWA' || tipe_orang === 'GURU') return tipe_orang
  if (tipe_orang === 'ORANG_TUA' || says('orang tua', instansi_tamu, nama_tamu)) return 'ORANG TUA'
  if (tipe_orang === 'ALUMNI' || says('alumni', instansi_tamu) || says('legalisir', keperluan_tamu)) return 'ALUMNI'
  return 'TAMU'
}

/** A visitor from the gate to the gate again. The moments are absent where the log has none. */
export type SatpamGuestRow = Record<
  'id' | 'nama_tamu' | 'instansi' | 'keperluan' | 'menemui' | 'no_telepon' | 'nomor_kartu_tamu',
  string
> &
  Pick<GuestVisit, 'kategori_buku'> & {
    masuk?: string
    keluar?: string
    status: 'DITUNGGU' | 'BERKUNJUNG' | 'SELESAI'
  }

const isVisitor = ({ tipe_orang = '', nama_tamu }: { tipe_orang?: string; nama_tamu?: string | null }) =>
  ['TAMU', 'ORANG_TUA', 'ALUMNI', 'KHUSUS'].includes(tipe_orang) || !!nama_tamu

const guestRowOf = (row: GateAccessLog): SatpamGuestRow => ({
  id: row.id,
  nama_tamu: row.nama_tamu || row.nama_snapshot || 'Pengunjung',
  instansi: row.instansi_tamu || row.kategori_buku || '-',
  keperluan: row.keperluan_tamu || row.catatan || 'Kunjungan Sekolah',
  menemui: row.pejabat_dituju || 'Pihak Sekolah',
  no_telepon: row.kontak_tamu || '-',
  kategori_buku: row.kategori_buku,
  nomor_kartu_tamu: row.token_input || `V-${row.id.slice(-4).toUpperCase()}`,
  ...(row.arah === 'KELUAR'
    ? { status: 'SELESAI', keluar: momentOf(row) }
    : row.arah === null
      ? { status: 'DITUNGGU' }
      : { status: 'BERKUNJUNG', masuk: momentOf(row) }),
})

/** The visits in a log, in its order. An exit closes the latest earlier visit with its card, or stands alone. */
export function guestRowsOf(log: readonly GateAccessLog[]) {
  const rows = log.filter(isVisitor).map(guestRowOf)
  const timeOf = ({ masuk, keluar }: SatpamGuestRow) => Date.parse(masuk ?? keluar ?? '') || 0
  const isExit = (row: SatpamGuestRow) => Number(row.status === 'SELESAI')
  const inside: SatpamGuestRow[] = []
  const paired = new Set<SatpamGuestRow>()
  for (const row of rows.toSorted((a, b) => timeOf(a) - timeOf(b) || isExit(a) - isExit(b))) {
    if (!isExit(row)) {
      inside.push(row)
      continue
    }
    const visit = inside.findLast((one) => !isExit(one) && one.nomor_kartu_tamu === row.nomor_kartu_tamu)
    if (!visit) continue
    Object.assign(visit, { status: 'SELESAI', keluar: row.keluar })
    paired.add(row)
  }
  return rows.filter((row) => !paired.has(row))
}

export type GuestVisitMode = 'UMUM' | 'ORANG_TUA' | 'KHUSUS' | 'MANUAL'

export const officialFields = ['jabatan_tamu', 'pejabat_dituju', 'nomor_surat_tugas', 'pesan_kesan'] as const
const commonFields = ['instansi_tamu', 'kontak_tamu', 'catatan'] as const

export type GuestForm = Record<
  'nama_tamu' | 'keperluan_tamu' | (typeof commonFields | typeof officialFields)[number],
  string
> & {
  /** Empty for a guest who has registered online and is still to come. */
  arah: 'MASUK' | 'KELUAR' | ''
}

export const blankGuestForm: GuestForm = {
  nama_tamu: '',
  keperluan_tamu: '',
  instansi_tamu: '',
  kontak_tamu: '',
  catatan: '',
  jabatan_tamu: '',
  pejabat_dituju: '',
  nomor_surat_tugas: '',
  pesan_kesan: '',
  arah: 'MASUK',
}

export type NewGuestForm = GuestForm & {
  mode: GuestVisitMode
  personType: 'SISWA' | 'GURU'
  /** Who passes without a card, or the visiting parent's child. */
  person: { id: string; name: string; kelas?: string } | null
}

export function newVisitOf(form: NewGuestForm, titik_pencatat: string): GuestVisit {
  const { mode, personType, person, arah } = form
  const passing = mode === 'MANUAL' ? person : null
  const isOfStudent = mode === 'ORANG_TUA' || (mode === 'MANUAL' && personType === 'SISWA')
  const optional = [...commonFields, ...(mode === 'KHUSUS' ? officialFields : [])]
  return {
    nama_tamu: (passing?.name ?? form.nama_tamu).trim(),
    keperluan_tamu: form.keperluan_tamu.trim(),
    ...Object.fromEntries(optional.map((field) => [field, form[field].trim()]).filter(([, text]) => text)),
    arah: arah || null,
    tipe_orang: mode === 'MANUAL' ? personType : 'TAMU',
    ...(passing && (personType === 'SISWA' ? { siswa_id: passing.id } : { guru_id: passing.id })),
    ...(isOfStudent && person?.kelas && { kelas_snapshot: person.kelas }),
    kategori_buku: mode === 'KHUSUS' ? 'KHUSUS' : 'UMUM',
    titik_pencatat,
  }
}

/** A field that was emptied is sent as an empty text: left out, it would keep its value. */
export function changedVisitOf(form: GuestForm & Pick<GuestVisit, 'kategori_buku'>, before: GuestVisit): GuestVisit {
  const optional = [...commonFields, ...officialFields].filter((field) => form[field].trim() || before[field])
  return {
    nama_tamu: form.nama_tamu.trim(),
    keperluan_tamu: form.keperluan_tamu.trim(),
    ...Object.fromEntries(optional.map((field) => [field, form[field].trim()])),
    arah: form.arah || null,
    kategori_buku: form.kategori_buku,
  }
}

export const missingNames = {
  UMUM: 'Nama lengkap tamu wajib diisi',
  ORANG_TUA: 'Nama orang tua / wali wajib diisi',
  KHUSUS: 'Nama pejabat / tamu kedinasan wajib diisi',
  SISWA: 'Silakan pilih siswa terlebih dahulu',
  GURU: 'Silakan pilih guru terlebih dahulu',
}

/** Why a visit cannot be sent yet. */
export const visitFault = (visit: GuestVisit, missingName: string) =>
  !visit.nama_tamu ? missingName : !visit.keperluan_tamu ? 'Keperluan kunjungan wajib diisi' : undefined
