/*
 * Fetches the choices that forms, wizards and recaps offer, and turns rows into pairs of value and
 * label. Three ways of failing stand side by side: reference lists fall back to built-in choices,
 * dropdown lists log the error and become empty, and `getKelasChoices` lets the error through. The
 * lookups of the active year and semester answer `undefined` when there is none or when a request
 * fails.
 */
import type { Semester, TahunPelajaran } from '@/academic/periods/rules'
import { getList } from '@/core/lists'
import { quietly } from '@/core/records'
import { apiRequest } from '@/core/request'
import { readSessionKey } from '@/core/storage'

import {
  AGAMA_OPTIONS,
  HUBUNGAN_WALI_OPTIONS,
  PEKERJAAN_OPTIONS,
  PENDIDIKAN_OPTIONS,
  PENGHASILAN_OPTIONS,
  STATUS_SISWA_OPTIONS,
  TRANSPORTASI_OPTIONS,
  type KelasOption,
  type ReferenceOption,
} from './rules'

/** A form always has its choices: without an answer, the built-in ones. */
const reference = (name: string, builtIn: ReferenceOption[]) => () =>
  getList<ReferenceOption>(`/reference/${name}`).catch(() => builtIn)

/**
 * Calling `reference` here sends nothing; a request goes out each time the resulting function is
 * called.
 */
export const getAgamaOptions = reference('agama', AGAMA_OPTIONS)
export const getStatusSiswaOptions = reference('status-siswa', STATUS_SISWA_OPTIONS)
export const getTransportasiOptions = reference('transportasi', TRANSPORTASI_OPTIONS)
export const getPendidikanOptions = reference('pendidikan', PENDIDIKAN_OPTIONS)
export const getPenghasilanOptions = reference('penghasilan', PENGHASILAN_OPTIONS)
export const getPekerjaanOptions = reference('pekerjaan', PEKERJAAN_OPTIONS)
export const getHubunganWaliOptions = reference('hubungan-wali', HUBUNGAN_WALI_OPTIONS)

// The lists below are for wizards and recaps that go on without them. Screens that must tell a failure from an empty
// school use the option hooks.

type Options = Parameters<typeof apiRequest>[2]

/**
 * Fetches a list and makes a choice of each row. The promise does not reject when the request
 * fails, so a caller cannot tell an error from an empty list.
 */
const dropdown = <Row, Choice>(what: string, path: string, choice: (row: Row) => Choice, options?: Options) =>
  getList(path, { ...options, clean: choice }).catch((error: unknown): Choice[] => {
    // The only trace of the failure, since the caller just gets an empty list.
    console.error(`Error fetching ${what} for dropdown:`, error)
    return []
  })

type Counted = { id: string; nama?: string; _count?: { Siswa?: number } }
type RawKelas = Counted &
  Pick<KelasOption, 'nama_kelas' | 'tingkat'> & {
    jurusan_id?: string | null
    Jurusan?: { id: string; nama?: string; nama_jurusan?: string } | null
    is_active?: boolean
  }

/**
 * Fills the gaps in a class row so that screens need no checks of their own. A row with
 * `jurusan_id` "AKL" but no `Jurusan` still gets `Jurusan` { id: "AKL", nama: "" }; with neither,
 * it gets null. A class counts as active unless `is_active` is exactly false, and a missing count
 * of pupils becomes 0.
 */
const kelasOption = ({ id, nama_kelas, tingkat, jurusan_id, Jurusan, is_active, _count }: RawKelas): KelasOption => {
  // With `||`, an empty `nama` also gives way to `nama_jurusan`.
  const jurusan_nama = Jurusan?.nama || Jurusan?.nama_jurusan || ''
  const jurusan = Jurusan?.id ?? jurusan_id
  return {
    value: id,
    label: `${nama_kelas} - Tingkat ${tingkat}`,
    nama_kelas,
    tingkat,
    jurusan_id: jurusan_id || null,
    jurusan_nama,
    Jurusan: jurusan ? { ...Jurusan, id: jurusan, nama: jurusan_nama } : null,
    is_active: is_active !== false,
    siswa_count: _count?.Siswa ?? 0,
  }
}

/**
 * A year "2025/2026" that is active reads "2025/2026 (Aktif)".
 */
const active = (name: string, isActive?: boolean) => `${name} ${isActive ? '(Aktif)' : ''}`
const tahunOption = ({ id, tahun, is_active }: TahunPelajaran) => ({ value: id, label: active(tahun, is_active) })
const semesterOption = (row: Semester) => ({ value: row.id, label: active(row.nama_semester, row.is_active) })

/**
 * One request has to bring the whole list, since a dropdown does not turn pages.
 */
const params = { limit: 1000 }

/**
 * Builds the options for reading classes within the school of the session. It is a function so
 * that the school is read at each request, not once when the module loads.
 */
function ofOwnSchool() {
  const school = readSessionKey('tenant_id')
  // Without a school in the session the header is left out altogether, not sent empty.
  return {
    params: { ...params, elevated_context: 'true' },
    headers: { ...quietly.headers, ...(school && { 'X-Tenant-ID': school }) },
  }
}

export const getKelasForDropdown = () => dropdown('kelas', '/academic/kelas', kelasOption, ofOwnSchool())

/** The same classes for a form that cannot go on without one: here a failure stays a failure. */
export const getKelasChoices = () => getList('/academic/kelas', { ...ofOwnSchool(), clean: kelasOption })

export const getTahunPelajaranForDropdown = () =>
  dropdown('tahun pelajaran', '/academic/tahun-pelajaran', tahunOption, { params })

export const getSemesterForDropdown = () => dropdown('semester', '/academic/semester', semesterOption, { params })

/**
 * Shared by the dropdown of one year's semesters and by the search for the active one.
 */
const semestersOf = (yearId: string) => `/academic/semester/tahun-pelajaran/${yearId}`

export const getSemesterByTahunPelajaranForDropdown = (yearId: string) =>
  dropdown('semester by tahun pelajaran', semestersOf(yearId), semesterOption)

export const getJurusanForDropdown = () =>
  dropdown('jurusan', '/academic/jurusan', ({ id, nama }: Counted) => ({ value: id, label: nama ?? '' }), { params })

type Pupil = { id: string; nama_siswa: string; nis?: string | null }

/** Callers show the text before the first dash alone. */
export const getSiswaForDropdown = () =>
  dropdown(
    'siswa',
    '/academic/siswa',
    ({ id, nama_siswa, nis }: Pupil) => ({ value: id, label: nis ? `${nama_siswa} - ${nis}` : nama_siswa }),
    { params: { limit: 5000 } },
  )

/**
 * A failed request and an answer without a year both end as `undefined`, so this never stops the
 * caller.
 */
export const getActiveTahunPelajaran = () =>
  apiRequest<TahunPelajaran | null>('get', '/academic/tahun-pelajaran/active', quietly).then(
    ({ data }) => data ?? undefined,
    () => undefined,
  )

/** The semester at work, for screens outside the academic filter. */
export async function resolveActiveSemester(): Promise<Semester | undefined> {
  // First looks for the active semester within the active year, then asks the server for the
  // active semester directly. The second way is taken when there is no active year, or when none
  // of its semesters is marked active. An error while reading the year's semesters skips the
  // second way and goes straight to the catch.
  try {
    const year = await getActiveTahunPelajaran()
    if (year?.id) {
      const found = (await getList<Semester>(semestersOf(year.id))).find((semester) => semester.is_active)
      if (found) return found
    }
    const { data } = await apiRequest<Semester | Semester[] | null>('get', '/academic/semester/active')
    // The answer may be one semester or a list of them. Of a list the first is taken, and an empty
    // list gives `undefined`.
    return (Array.isArray(data) ? data[0] : data) ?? undefined
  } catch (error) {
    console.error('Error fetching active semester:', error)
    return undefined
  }
}

export const dropdownApi = {
  getTahunPelajaranForDropdown,
  getActiveTahunPelajaran,
  getKelasForDropdown,
  getSiswaForDropdown,
}
