import { formatTanggalIndonesia, formatTtl } from '@/core/dates'
import { buildAlamatLengkap, formatInitials, known } from '@/core/format'

// The server sends a student in many shapes: the record itself, a grade row that nests it under `Siswa`, a signed-in
// user. Every profile, card and printout reads this one flat view, which has no gaps.

/** A record of unknown shape. */
export type Source = Record<string, unknown>

export const isRecord = (value: unknown): value is Source => typeof value === 'object' && value !== null

const recordOf = (value: unknown): Source | undefined => (isRecord(value) ? value : undefined)

const isText = (value: unknown): value is string => typeof value === 'string'

/**
 * Finds a field in a record, else in the one nested in it. Numbers are handed on as numbers, to be shown only. Plain
 * loops: a class list asks some sixty fields of every student.
 */
export const reader =
  (...records: Source[]) =>
  (...keys: string[]) => {
    for (const record of records) {
      for (const key of keys) if (record[key]) return record[key] as string
    }
    return undefined
  }

type Reader = ReturnType<typeof reader>

/** What the flat views of students and staff have in common. */
export function personFields(read: Reader, nama: string, fotoUrl: string | null) {
  const jenisKelamin: 'L' | 'P' = /^p/i.test(read('jenis_kelamin') ?? '') ? 'P' : 'L'
  const tempatLahir = read('tempat_lahir') ?? ''
  const tanggalLahir = read('tanggal_lahir') ?? null
  return {
    jenisKelamin,
    jenisKelaminLabel: jenisKelamin === 'P' ? 'Perempuan' : 'Laki-laki',
    agama: labelOf(faithLabels, read('agama') ?? 'ISLAM'),
    fotoUrl,
    hasFoto: isText(fotoUrl) && fotoUrl.trim() !== '',
    initials: formatInitials(nama),
    tempatLahir,
    tanggalLahir,
    ttlFormatted: formatTtl(tempatLahir, tanggalLahir),
    dusun: read('dusun') ?? '',
    rt: read('rt') ?? '',
    rw: read('rw') ?? '',
    kecamatan: read('kecamatan') ?? '',
    provinsi: read('provinsi') ?? '',
    kodePos: read('kode_pos') ?? '',
  }
}

export const faithLabels = {
  ISLAM: 'Islam',
  KRISTEN: 'Kristen',
  KATOLIK: 'Katolik',
  HINDU: 'Hindu',
  BUDDHA: 'Buddha',
  KONGHUCU: 'Konghucu',
  LAINNYA: 'Lainnya',
}

export const occupationLabels = {
  PNS: 'PNS',
  TNI_POLRI: 'TNI/Polri',
  GURU: 'Guru',
  DOSEN: 'Dosen',
  DOKTER: 'Dokter',
  BIDAN: 'Bidan',
  PERAWAT: 'Perawat',
  PENGUSAHA: 'Pengusaha',
  PEDAGANG: 'Pedagang',
  PETANI: 'Petani',
  PETERNAK: 'Peternak',
  NELAYAN: 'Nelayan',
  BURUH: 'Buruh',
  KARYAWAN_SWASTA: 'Karyawan Swasta',
  WIRASWASTA: 'Wiraswasta',
  PENSIUNAN: 'Pensiunan',
  IRT: 'Ibu Rumah Tangga',
  TIDAK_BEKERJA: 'Tidak Bekerja',
  LAINNYA: 'Lainnya',
}

export type Occupation = keyof typeof occupationLabels

export const guardianRelationLabels = {
  AYAH_KANDUNG: 'Ayah Kandung',
  IBU_KANDUNG: 'Ibu Kandung',
  KAKEK: 'Kakek',
  NENEK: 'Nenek',
  PAMAN: 'Paman',
  BIBI: 'Bibi',
  KAKAK: 'Kakak',
  ADIK: 'Adik',
  LAINNYA: 'Lainnya',
}

export type GuardianRelation = keyof typeof guardianRelationLabels

const trimmed = (value?: string | null) => String(value ?? '').trim() || '-'

/** The label of a code. Families also type what no code covers. */
export function labelOf(labels: Record<string, string>, value?: string | null) {
  const text = trimmed(value)
  return labels[text.toUpperCase().replaceAll(' ', '_')] ?? text
}

function gradeOf(tingkat: unknown, namaKelas: string) {
  const grade = Number(tingkat || 10)
  if (grade > 0) return grade
  if (/^(XII|12)/.test(namaKelas)) return 12
  return /^(XI|11)/.test(namaKelas) ? 11 : 10
}

function schooling(s: Source, n: Source) {
  const givenClass = reader(s, n)('Kelas', 'kelas')
  const kelas = recordOf(givenClass) ?? {}
  const namaKelas = [kelas.nama_kelas, kelas.nama, s.nama_kelas, s.nama_rombel, s.kelas].find(
    (name) => name && !isRecord(name),
  ) as string | undefined
  const tingkat = gradeOf(kelas.tingkat || s.tingkat, String(namaKelas))

  const jurusan = recordOf(reader(kelas)('Jurusan', 'jurusan')) ?? recordOf(reader(s, n)('Jurusan', 'jurusan')) ?? {}
  const jurusanNama =
    reader(jurusan)('nama', 'nama_jurusan') ?? [s.jurusan, s.Jurusan, s.nama_jurusan].find(isText) ?? ''

  const program =
    recordOf(reader(jurusan)('ProgramKeahlian', 'programKeahlian')) ??
    recordOf(s.ProgramKeahlian || s.program_keahlian || n.ProgramKeahlian) ??
    {}
  const programNama =
    reader(program)('nama', 'nama_program_keahlian') ?? (isText(s.program_keahlian) ? s.program_keahlian : '')

  const bidang =
    recordOf(reader(program)('BidangKeahlian', 'bidangKeahlian')) ??
    recordOf(s.BidangKeahlian || s.bidang_keahlian) ??
    {}
  const bidangNama =
    reader(bidang)('nama', 'bidang_keahlian') ??
    [s.bidang_keahlian, program.bidang_keahlian, program.bidangKeahlian].find(isText)

  const konsentrasi = jurusanNama || reader(s)('konsentrasi_keahlian') || '-'
  return {
    kelasId: (kelas.id || s.kelas_id || '') as string,
    namaKelas: namaKelas ?? '-',
    tingkat,
    tingkatRomawi: tingkat === 12 ? 'XII' : tingkat === 11 ? 'XI' : 'X',
    fase: tingkat === 10 ? 'E' : 'F',
    jurusanNama: konsentrasi,
    namaJurusan: konsentrasi,
    konsentrasiKeahlian: konsentrasi,
    programKeahlian: programNama || jurusanNama || '-',
    bidangKeahlian: bidangNama || '-',
  }
}

function family(s: Source, read: Reader) {
  const namaAyah = trimmed(read('nama_ayah'))
  const namaIbu = trimmed(read('nama_ibu'))
  const namaWali = trimmed(read('nama_wali'))
  const hasWali = namaWali !== '-'
  // What is recorded about a guardian without a name is left over from an earlier one.
  const wali = hasWali ? read : () => undefined
  return {
    namaAyah,
    pekerjaanAyah: labelOf(occupationLabels, read('pekerjaan_ayah')),
    nikAyah: read('nik_ayah') ?? '-',
    noHpAyah: read('no_hp_ayah') ?? '-',
    namaIbu,
    pekerjaanIbu: labelOf(occupationLabels, read('pekerjaan_ibu')),
    nikIbu: read('nik_ibu') ?? '-',
    noHpIbu: read('no_hp_ibu') ?? '-',
    namaWali,
    pekerjaanWali: labelOf(occupationLabels, wali('pekerjaan_wali')),
    nikWali: wali('nik_wali') ?? '-',
    noHpWali: wali('no_hp_wali') ?? '-',
    hubunganWali: labelOf(guardianRelationLabels, wali('hubungan_wali')),
    namaOrtuFormal: [namaAyah, namaIbu, namaWali].find((name) => name !== '-') ?? '-',
    kontakOrtu: reader(s)('no_hp_ortu', 'no_hp_ayah', 'no_hp_ibu', ...(hasWali ? ['no_hp_wali'] : []), 'no_hp') ?? '-',
  }
}

function flatten(s: Source) {
  const n = recordOf(s.Siswa) ?? {}
  const read = reader(s, n)
  const nama = read('nama_siswa', 'nama') ?? ''
  return {
    id: read('id', 'siswa_id') ?? '',
    nama,
    nis: read('nis') ?? '-',
    nisn: read('nisn') ?? '-',
    nik: read('nik') ?? '-',
    ...personFields(read, nama, read('foto', 'foto_url') ?? null),
    ...schooling(s, n),
    ...family(s, read),
    alamatLengkap: buildAlamatLengkap(recordOf(s.Siswa) ?? s),
    kelurahan: read('kelurahan') ?? '',
    kabupaten: read('kabupaten') ?? '',
    sekolahAsal: read('sekolah_asal') ?? '-',
    tanggalMasuk: formatTanggalIndonesia(reader(s)('tanggal_masuk')) || null,
    status: read('status') ?? 'AKTIF',
  }
}

export type StudentIdentity = ReturnType<typeof flatten>

const nobody = { nama: 'Siswa', initials: 'SW', agama: '-', alamatLengkap: '-' }

/** The flat view of a student, from whatever the server sent. */
export const normalizeStudentIdentity = (source: unknown): StudentIdentity =>
  isRecord(source) ? flatten(source) : { ...flatten({}), ...nobody }

/** What a profile should hold, in the order in which gaps are told. */
const profileFields = {
  nik: 'NIK (Nomor Induk Kependudukan)',
  nisn: 'NISN',
  tempat_lahir: 'Tempat Lahir',
  tanggal_lahir: 'Tanggal Lahir',
  no_hp: 'Nomor HP / WhatsApp',
  alamat: 'Alamat Tempat Tinggal',
  tinggi_badan: 'Tinggi Badan (cm)',
  berat_badan: 'Berat Badan (kg)',
  nama_ayah: 'Nama Ayah Kandung',
  nama_ibu: 'Nama Ibu Kandung',
}

type Profile = { [Field in keyof typeof profileFields]?: unknown }

/** How much of a student's profile is filled in, and what is missing. */
export function calculateProfileCompleteness(profile: Profile | null | undefined) {
  if (!profile) return { percent: 0, isComplete: false, missingFields: ['Semua data'] }
  const fields = Object.keys(profileFields) as (keyof Profile)[]
  const missing = fields.filter((field) => profile[field] !== 0 && !known(profile[field]))
  return {
    percent: Math.round((1 - missing.length / fields.length) * 100),
    isComplete: !missing.length,
    missingFields: missing.map((field) => profileFields[field]),
  }
}

/** Whether a record holds all that profiles and printouts show. A list without families or classes sends less. */
export function isCompleteStudent(record: unknown) {
  const has = (key: string) => [record, recordOf(record)?.Siswa].some((one) => isRecord(one) && key in one)
  return has('nama_ayah') && has('Kelas')
}
