/*
 * Reads and writes school years and semesters on the server, and brings each record into one shape
 * before the rest of the program sees it. Both record sets extend the common record calls with
 * activation and with a read of the active one, which passes through the same cleaning function as
 * the others.
 */
import { dayOf, fill, quietly, recordApi, type ListFilter, type Raw } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { Semester, TahunPelajaran } from './rules'

type RawTahun = Raw<TahunPelajaran> & { nama?: string; tahun_pelajaran?: string }

/**
 * The name is taken from the first of three fields that is not empty: without tahun, a nama of
 * "2026/2027" becomes the tahun.
 */
const cleanTahun = (raw: RawTahun) =>
  fill<TahunPelajaran>(
    { ...raw, tahun: raw.tahun || raw.nama || raw.tahun_pelajaran },
    {
      tahun: '',
      is_active: false,
      // Where only all students are counted, those of the active year are the active ones.
      _count: { Semester: 0, Siswa: 0, SiswaAktif: (raw.is_active && raw._count?.Siswa) || 0 },
    },
  )

const years = '/academic/tahun-pelajaran'

export const tahunPelajaranApi = {
  ...recordApi<TahunPelajaran, ListFilter & { status?: string }>(years, { clean: cleanTahun, wholeLimit: 200 }),
  fetchActiveTahunPelajaran: async (): Promise<TahunPelajaran | null> => {
    const { data } = await apiRequest<RawTahun | null>('get', `${years}/active`, quietly)
    // Null, for no active year, is passed on uncleaned, since cleaning would read fields of it.
    return data && cleanTahun(data)
  },
  activate: (id: string) => apiRequest('put', `${years}/${id}/activate`),
}

const cleanSemester = (raw: Raw<Semester> & { nama?: string }) =>
  fill<Semester>(
    {
      ...raw,
      nama_semester: raw.nama_semester || raw.nama,
      tanggal_mulai: dayOf(raw.tanggal_mulai),
      tanggal_selesai: dayOf(raw.tanggal_selesai),
    },
    {
      nama_semester: '',
      tahun_pelajaran_id: '',
      is_active: false,
      tanggal_mulai: '',
      tanggal_selesai: '',
      TahunPelajaran: null,
      _count: { SesiAbsensi: 0, Siswa: 0 },
    },
  )

const semesters = '/academic/semester'

export const semesterApi = {
  ...recordApi<Semester, ListFilter & { tahun_pelajaran_id?: string }>(semesters, {
    clean: cleanSemester,
    wholeLimit: 200,
  }),
  activate: (id: string) => apiRequest('put', `${semesters}/${id}/activate`),
  /** The server answers with one record or a list. */
  getActiveSemester: async (): Promise<Semester | null> => {
    const { data } = await apiRequest<Raw<Semester> | Raw<Semester>[] | null>('get', `${semesters}/active`)
    // Wrapping and flattening makes a list of any answer: null gives an empty one, a single record
    // a list of one, and a list stays as it is. The first record counts.
    const [semester] = [data ?? []].flat()
    return semester ? cleanSemester(semester) : null
  },
}
