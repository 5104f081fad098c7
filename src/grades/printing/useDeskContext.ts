/*
 * Works out on which period, role and class the printing desk stands, then reads that class's
 * ledger and turns it into the students to show. Choices come from what this tab remembered for
 * the same user and from what is picked now, and the roles decide which of them hold. Wanted
 * values are therefore kept apart from those in force. The reads build on one another: the period
 * and role give the class, the class gives the ledger, and gaps in the ledger call for the lists
 * of students and homeroom teachers.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useMemo, useState } from 'react'

import { useKelasOptions } from '@/academic/classes/queries'
import { useLiveQuery } from '@/core/live'
import { useIsReader, useRoleFlags } from '@/core/rights'
import { useWaliKelasOptions } from '@/dashboards/homeroom/queries'
import { lastLeaderOf } from '@/dashboards/homeroom/rules'
import { raporQueries } from '@/grades/queries'
import { managesReports, printingRolesOf } from '@/grades/readers'
import { useAcademicContext } from '@/pickers/period/useAcademicContext'
import { ownStudent } from '@/students/identity/state'
import { useGraduatingGrade } from '@/students/promotion/queries'
import { useOwnCourse, useSiswaOptions } from '@/students/queries'

import { deskRows, searchRows } from './rules'
import { readRaporCetakContext, saveRaporCetakContext } from './state'

/**
 * One shared array, because a new `[]` on each render would make the `students` memo run every
 * time.
 */
const nobody: Parameters<typeof deskRows>[1] = []

export type DeskContext = ReturnType<typeof useDeskContext>

/** The period, role, class and search of the desk, and the students that they give. */
export function useDeskContext() {
  const flags = useRoleFlags()
  const { user } = flags
  const userId = user?.id
  // Read once, on the first render. A context that another user left in this tab is dropped as a
  // whole.
  const [saved] = useState(() => {
    const context = readRaporCetakContext()
    return context?.userId === userId ? context : null
  })
  const own = useOwnCourse()
  // `own.last` has a value only for a student whose profile names no class any more.
  const academic = useAcademicContext({
    initialTpId: saved?.tahunPelajaranId,
    initialSemId: saved?.semesterId,
    usual: own.last,
  })
  const [wantedTab, setRoleTab] = useState(saved?.activeRoleTab)
  const [wantedKelas, setKelas] = useState(saved?.selectedKelas)
  const [searchQuery, setSearchQuery] = useState(saved?.searchQuery ?? '')

  const isManager = useIsReader(managesReports)
  const tabs = printingRolesOf(flags)
  // A wanted role that the user does not hold gives way to the first one they do. Without any role
  // this is undefined, and the class list is not read either.
  const activeRoleTab = (tabs.find(({ id }) => id === wantedTab) ?? tabs[0])?.id
  // Earlier semesters had classes that have been closed since, and other pupils. Until one is known it counts as running,
  // or a list of classes that is open already would be emptied and read anew.
  const isRunning = !academic.selectedSemester || academic.isCurrentSemesterActive
  const classes = useKelasOptions({
    onlyActive: isRunning,
    enabled: !!activeRoleTab && activeRoleTab !== 'siswa',
    jurusanId: activeRoleTab === 'kaprog' ? flags.kaprogUnitIds : undefined,
  })
  // Only the first homeroom class counts; somebody without one gets an empty string.
  const [homeroom = ''] = flags.walikelasKelasIds
  const ownClass = { wali_kelas: homeroom, siswa: own.classIn(academic.selectedSemester, isRunning) }
  // For a homeroom teacher or a student the class follows from the role and `wantedKelas` is
  // ignored. For the others the wanted class holds only if the loaded list contains it, so this is
  // empty while the list loads and after a change of role or period that excludes the class.
  const selectedKelas =
    activeRoleTab === 'wali_kelas' || activeRoleTab === 'siswa'
      ? ownClass[activeRoleTab]
      : (classes.rawList.find(({ id }) => id === wantedKelas)?.id ?? '')

  const {
    selectedTahunPelajaran: tahunPelajaranId,
    selectedSemester: semesterId,
    isAcademicActive: isAtWork,
  } = academic
  useEffect(() => {
    // A class that is still being looked up stays remembered.
    const choices = { selectedKelas: wantedKelas ?? '', activeRoleTab: wantedTab ?? '', searchQuery }
    // The period at work is nobody's choice: a tab that outlives it must open with the next one.
    const period = isAtWork ? { tahunPelajaranId: '', semesterId: '' } : { tahunPelajaranId, semesterId }
    // The user's id is stored along with the choices for the comparison on the next opening.
    saveRaporCetakContext({ userId, ...period, ...choices })
  }, [userId, isAtWork, tahunPelajaranId, semesterId, wantedKelas, wantedTab, searchQuery])

  const ids = { tahun_pelajaran_id: tahunPelajaranId, semester_id: semesterId }
  const leger = useLiveQuery(raporQueries.leger({ ...ids, kelas_id: selectedKelas }))
  const settings = useQuery(raporQueries.settings(ids))
  const entries = leger.data?.students
  // True if a ledger entry lacks a name, or if the ledger has arrived empty in a running semester.
  // An earlier semester with an empty ledger stays empty, since today's class holds other pupils.
  // While the ledger is loading this is false.
  const isUnnamed = entries?.length ? entries.some(({ nama_siswa }) => !nama_siswa) : !!entries && isRunning
  const needsList = isUnnamed && !flags.isSiswa
  const list = useSiswaOptions({ kelasId: selectedKelas, enabled: needsList })
  const listed = needsList ? list.rawList : nobody
  const ownId = ownStudent(user).id
  const students = useMemo(() => {
    const rows = entries ? deskRows(entries, listed) : []
    // A student sees only their own row, even though the ledger may list the whole class.
    return flags.isSiswa ? rows.filter(({ id }) => id === ownId) : rows
  }, [entries, listed, flags.isSiswa, ownId])
  const filteredStudents = useMemo(() => searchRows(students, searchQuery), [students, searchQuery])

  const kelas = classes.rawList.find(({ id }) => id === selectedKelas)
  // The ledger's values come first and the class list fills the gaps. It knows the class as it is
  // now, which may differ from an earlier semester.
  const major = leger.data && {
    tingkat: leger.data.kelas.tingkat ?? kelas?.tingkat,
    jurusan_id: leger.data.kelas.jurusan_id || kelas?.jurusan_id || undefined,
    jurusan_nama: leger.data.kelas.jurusan_nama || kelas?.Jurusan?.nama,
  }
  // Decides `graduates` below: if the last grade is 12, a class of grade 12 graduates and one of
  // grade 11 does not. An unknown grade counts as 0.
  const lastGrade = useGraduatingGrade(flags.isSiswa ? undefined : major?.jurusan_id)
  const semesterNama = leger.data?.semester.nama_semester || academic.activeSemester?.nama_semester || ''
  const tahunPelajaranNama = leger.data?.tahun_pelajaran.tahun || academic.activeYear?.tahun || ''
  const named = leger.data?.wali_kelas
  // The bare title "Wali Kelas" counts as no name. The homeroom list is then read, and its last
  // leader for this class stands in.
  const isNamed = !!named?.nama.trim() && named.nama !== 'Wali Kelas'
  const homerooms = useWaliKelasOptions({
    tahunPelajaranId,
    onlyActive: academic.isCurrentTpActive,
    enabled: !!leger.data && !isNamed && !flags.isSiswa,
  })
  const leader = lastLeaderOf(homerooms.rawList.filter(({ kelas_id }) => kelas_id === selectedKelas))
  // The first failed read in this order is the one that a retry repeats. The class list does not
  // count for a homeroom teacher, whose class comes from the role, nor the student list while it
  // is not needed.
  const failed = [academic, own.read, activeRoleTab !== 'wali_kelas' && classes, leger, needsList && list].find(
    (read) => read && read.isError,
  )
  return {
    academic,
    tabs,
    activeRoleTab,
    setRoleTab,
    classes,
    selectedKelas,
    setKelas,
    kelasNama: kelas?.nama_kelas || leger.data?.kelas.nama_kelas || '',
    major,
    graduates: !!lastGrade.data && (major?.tingkat ?? 0) >= lastGrade.data,
    searchQuery,
    setSearchQuery,
    period: { tahunPelajaranId, semesterId, tahunPelajaranNama, semesterNama },
    waliKelas: named && isNamed ? named : leader,
    modeCetakRapor: settings.data?.mode_cetak_rapor ?? 'CP_ONLY',
    mayWriteNotes:
      isManager || (!flags.isSiswa && flags.isWaliKelas && selectedKelas === homeroom && academic.isCurrentTpActive),
    students,
    filteredStudents,
    isLoading: academic.isLoadingTp || academic.isLoadingSem || own.read.isLoading || leger.isLoading || list.isLoading,
    /** The read without which the list would only look empty. */
    failure: failed &&
      !students.length && { isError: true, error: leger.error, isFetching: leger.isFetching, refetch: failed.refetch },
  }
}
