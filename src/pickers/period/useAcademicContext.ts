import { useState } from 'react'

import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'

type Options = {
  /** Begins with this year, also when another one is at work. */
  initialTpId?: string
  initialSemId?: string
  /** Stands in for the period at work until somebody chooses: for those who have left the school. */
  usual?: { tahunPelajaranId: string; semesterId: string }
  /** Chosen elsewhere, in place of any choice here. */
  given?: { tahunPelajaranId: string; semesterId: string }
  onTpChange?: (id: string) => void
  onSemesterChange?: (id: string) => void
}

/** The school year and semester that a screen works in: those at work, until others are chosen. */
export function useAcademicContext(options: Options = {}) {
  const { given, usual, initialTpId = '', initialSemId = '', onTpChange, onSemesterChange } = options
  const [ownYear, setSelectedTahunPelajaran] = useState(initialTpId)
  const [ownSemester, setSelectedSemester] = useState(initialSemId)
  const chosenYear = given?.tahunPelajaranId ?? (ownYear || usual?.tahunPelajaranId)
  const isUsualYear = chosenYear === usual?.tahunPelajaranId
  const chosenSemester = given?.semesterId ?? (ownSemester || (isUsualYear && usual?.semesterId))

  const years = useTahunPelajaranOptions()
  const activeTp = years.activeYear
  const selectedTahunPelajaran = chosenYear || (initialTpId ? '' : (activeTp?.id ?? ''))

  const semesters = useSemesterOptions({ tahunPelajaranId: selectedTahunPelajaran })
  // A year without semesters is offered the school's active one, which belongs to another year.
  const isOfYear = ['', selectedTahunPelajaran].includes(semesters.activeSemester?.tahun_pelajaran_id ?? '')
  const activeSem = isOfYear ? semesters.activeSemester : undefined
  const selectedSemester = chosenSemester || (initialSemId ? '' : (activeSem?.id ?? ''))

  const yearId = selectedTahunPelajaran || activeTp?.id
  const year = years.rawList.find(({ id }) => id === yearId)
  const tahun = year?.tahun || activeTp?.tahun || yearId
  const isCurrentTpActive = !!yearId && (year?.is_active ?? yearId === activeTp?.id)

  const semesterId = selectedSemester || activeSem?.id
  const semester = semesters.allRawList.find(({ id }) => id === semesterId)
  const nama_semester = semester?.nama_semester || activeSem?.nama_semester || semesterId
  const isCurrentSemesterActive = !!semesterId && (semester?.is_active ?? semesterId === activeSem?.id)

  const handleTpChange = (id: string) => {
    setSelectedTahunPelajaran(id)
    setSelectedSemester('')
    onTpChange?.(id)
  }
  const handleSemesterChange = (id: string) => {
    setSelectedSemester(id)
    onSemesterChange?.(id)
  }
  return {
    selectedTahunPelajaran,
    setSelectedTahunPelajaran,
    selectedSemester,
    setSelectedSemester,
    handleTpChange,
    handleSemesterChange,
    tpOptions: years.options,
    semesterOptions: semesters.options,
    tpRawList: years.rawList,
    semesterRawList: semesters.rawList,
    allSemesters: semesters.allRawList,
    isLoadingTp: years.isLoading,
    isLoadingSem: semesters.isLoading,
    isError: years.isError || semesters.isError,
    refetch: () => Promise.all([years.refetch(), semesters.refetch()]),
    activeYear: yearId && tahun ? { id: yearId, tahun, nama: `TP ${tahun}`, is_active: isCurrentTpActive } : undefined,
    activeSemester:
      semesterId && nama_semester
        ? { id: semesterId, nama_semester, nama: `Semester ${nama_semester}`, is_active: isCurrentSemesterActive }
        : undefined,
    isCurrentTpActive,
    isCurrentSemesterActive,
    isAcademicActive: isCurrentTpActive && isCurrentSemesterActive,
  }
}
