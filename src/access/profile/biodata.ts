/*
 * Boils a student record, a staff record or a bare account down to one shape, a main number and a
 * list of labelled facts. profileBiodataView picks the source, and personal adds the facts that
 * all three share. The records name the same thing in different ways, so alternatives are listed
 * where a value is read.
 */
import { AGAMA_OPTIONS, JENIS_KELAMIN_OPTIONS } from '@/academic/reference/rules'
import { formatTanggal } from '@/core/dates'
import { formatAlamat, known } from '@/core/format'
import { roleWord } from '@/core/roles'
import { isRecord, reader, type Source } from '@/students/identity/rules'

export type Biodata = {
  /** What the person is known by, and what kind of number that is. */
  number: { label: string; text: string }
  /**
   * Label to finished text; gaps are already filled with a dash.
   */
  facts: Record<string, string>
}

/** A recorded value with its unit, `-` when nothing is recorded. */
const text = (value: unknown, unit = '') => (known(value) ? known(value) + unit : '-')

/**
 * Upper-cases the code first, so "l" finds an option "L". Without a match it gives undefined, and
 * the caller chooses the fallback.
 */
const labelOf = (options: { value: string; label: string }[], code: unknown) =>
  options.find(({ value }) => value === known(code).toUpperCase())?.label

function personal(record: Source, phone: string[]): Record<string, string> {
  const read = reader(record)
  // The spread comes first so that the three names settled below it win over those in the record.
  const address = {
    ...record,
    alamat: read('alamat_jalan', 'alamat'),
    kelurahan: read('desa_kelurahan', 'kelurahan'),
    kabupaten: read('kabupaten_kota', 'kabupaten'),
  }
  return {
    'Jenis Kelamin': labelOf(JENIS_KELAMIN_OPTIONS, record.jenis_kelamin) ?? '-',
    'Tanggal Lahir': formatTanggal(read('tanggal_lahir')),
    Kontak: text(read(...phone)),
    Alamat: formatAlamat(address),
  }
}

function ofStudent(siswa: Source): Biodata {
  const given = siswa.kelas ?? siswa.Kelas
  // A class may be a record or just its name. Wrapping a bare "X-1" lets the lines below read both
  // alike, with level and major left unknown.
  const kelas = isRecord(given) ? given : { nama_kelas: given }
  const jurusan = kelas.jurusan ?? kelas.Jurusan
  const major = isRecord(jurusan) ? reader(jurusan)('nama_jurusan', 'nama') : jurusan
  return {
    number: { label: 'NIS', text: text(siswa.nis) },
    facts: {
      NISN: text(siswa.nisn),
      NIK: text(siswa.nik),
      ...personal(siswa, ['no_telepon_siswa', 'no_hp', 'no_telepon_wali', 'no_hp_wali', 'no_hp_ortu']),
      Kelas: text(kelas.nama_kelas),
      Tingkat: known(kelas.tingkat) ? `Kelas ${known(kelas.tingkat)}` : '-',
      Jurusan: text(major),
      'Tinggi Badan': text(siswa.tinggi_badan, ' cm'),
      'Berat Badan': text(siswa.berat_badan, ' kg'),
    },
  }
}

function ofStaff(guru: Source): Biodata {
  const read = reader(guru)
  return {
    number: { label: 'NIP', text: text(guru.nip) },
    facts: {
      NIK: text(read('nik', 'nik_ktp')),
      'No. KK': text(guru.no_kk),
      NUPTK: text(guru.nuptk),
      ...personal(guru, ['no_telepon', 'no_hp']),
      'Status Kepegawaian': text(read('status_pegawai', 'status_kepegawaian')),
      'Pendidikan Terakhir': text(guru.pendidikan_terakhir),
      Agama: labelOf(AGAMA_OPTIONS, guru.agama) ?? text(guru.agama),
    },
  }
}

/**
 * A missing or empty role name falls back to "User" before it is put into words.
 */
const ofAccount = (user: Source & { role?: { name?: string } }): Biodata => ({
  number: { label: 'Role Akun', text: roleWord(user.role?.name || 'User') },
  facts: personal(user, ['no_hp']),
})

type Person = { siswa?: object | null; guru?: object | null; user: object | null }

/** What a profile tells of its owner: the student's or staff record, else the account. */
export function profileBiodataView({ siswa, guru, user }: Person): Biodata {
  // The order decides: a student record wins over a staff record, and the account is the last
  // resort.
  if (siswa) return ofStudent(siswa as Source)
  if (guru) return ofStaff(guru as Source)
  // A null user becomes an empty record, so reading its fields does not throw.
  return ofAccount((user ?? {}) as Source)
}
