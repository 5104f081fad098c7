import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { latestBefore, periodOptions } from '@/academic/periods/rules'
import { useJenjang } from '@/academic/state'
import { useMapelOptions } from '@/academic/subjects/queries'
import { mapelNames } from '@/academic/subjects/rules'
import { ownNip } from '@/core/format'
import { useAuthStore } from '@/core/session'
import { phaseOfGrade } from '@/curriculum/rules'
import { useAcademicContext } from '@/pickers/period/useAcademicContext'
import { guruMapelQueries } from '@/teachers/assignments/queries'

import { atpQueries } from './queries'

type PlanningProps = {
  initialMapelId?: string
  initialFase?: string
  /** Whose flow it is, where that is not the user's own. */
  guruId?: string
  /** The period that a document is first filed under, where that is not the active one. */
  tahunPelajaranId?: string
  semesterId?: string
  onSaved?: () => void
}

export type BuilderModalProps = PlanningProps & { onClose: () => void }

/** The teacher, subject and phase that a builder works on, and the flow that is stored for them. */
export function usePlanning({
  initialMapelId,
  initialFase,
  guruId: given,
  tahunPelajaranId,
  semesterId,
}: PlanningProps) {
  const user = useAuthStore((session) => session.user)
  const { tingkatList } = useJenjang()
  const period = useAcademicContext({ initialTpId: tahunPelajaranId, initialSemId: semesterId })
  const { activeYear, activeSemester } = period
  const [chosenMapel, setMapelId] = useState(initialMapelId)
  const [chosenFase, setFase] = useState(initialFase)
  const ownId = user?.guru_profile?.id ?? user?.guru_id
  const guruId = given || ownId || ''
  const assignments = useQuery({ ...guruMapelQueries.list({ guru_id: guruId }), enabled: !!guruId })
  const flows = useQuery({ ...atpQueries.list({ guru_id: guruId }), enabled: !!guruId })

  // Another semester is planned before anybody is assigned to it.
  const atWork = period.allSemesters.find(({ is_active }) => is_active)?.id
  const units = useQuery({
    ...guruMapelQueries.unitsOf({ guru_id: guruId, semester_id: atWork }),
    enabled: !!guruId && !!atWork,
  })
  const assigned = assignments.data?.filter(({ semester_id: id }) => id === activeSemester?.id || id === atWork) ?? []
  // Until a new semester has its assignments, it is planned with those of the last one.
  const last =
    activeYear &&
    activeSemester &&
    latestBefore(period.allSemesters, { tahun: activeYear.tahun, semester: activeSemester.nama_semester })
  const earlier = useQuery({
    ...guruMapelQueries.list({ guru_id: guruId, semester_id: last?.id }),
    enabled: !!guruId && !!last && !!assignments.data && !units.isLoading && !assigned.length && !units.data?.length,
  })
  const current = assigned.length ? assigned : (earlier.data ?? [])
  const taught = new Map(
    [...current, ...(units.data ?? [])].flatMap(({ mapel_id, Mapel }) =>
      mapel_id ? [[mapel_id, Mapel ?? { nama_mapel: 'Mata Pelajaran' }]] : [],
    ),
  )
  // An older document's subject may be taught no longer, and its papers must still name it.
  const former = useMapelOptions({ enabled: !!initialMapelId }).rawList.find(({ id }) => id === initialMapelId)
  if (former && !taught.has(former.id)) taught.set(former.id, former)
  const nameOf = mapelNames([...taught.values()])
  const mapelId = chosenMapel || [...taught.keys()][0] || ''
  const fase = chosenFase || phaseOfGrade(tingkatList[0]) || 'E'
  const isOwn = guruId === ownId
  const isPeriodLoading = period.isLoadingTp || period.isLoadingSem
  // Whoever teaches only a part of somebody's subject has no assignment that names him.
  const own = isOwn ? user?.guru_profile : undefined
  const guru = (assignments.data?.[0] ?? current[0])?.Guru ?? own
  const flowIn = (phase: string, subjectId = mapelId) =>
    flows.data?.find((flow) => flow.mapel_id === subjectId && flow.fase === phase)
  return {
    guruId,
    teacher: guru?.nama_guru || (isOwn && user?.full_name) || '',
    nip: ownNip(guru?.nip ?? own?.nip),
    year: activeYear,
    semester: activeSemester,
    /** That a paper can be made for. */
    periods: periodOptions(period.tpRawList, period.allSemesters),
    setPeriod: (yearId: string, semesterId: string) => {
      period.setSelectedTahunPelajaran(yearId)
      period.setSelectedSemester(semesterId)
    },
    /** The first and the last day of the semester, once they are known. */
    semesterDays: period.allSemesters.find(({ id }) => id === activeSemester?.id),
    isPeriodKnown: !isPeriodLoading && !period.isError,
    subjects: [...taught].map(([value, mapel]) => ({ value, label: nameOf(mapel), name: mapel.nama_mapel })),
    subject: taught.get(mapelId)?.nama_mapel ?? '',
    mapelId,
    setMapelId,
    fase,
    setFase,
    flow: flowIn(fase),
    flowIn,
    /** The read that is still missing. */
    awaited:
      [assignments, flows].find(({ data }) => !data) ??
      [units, earlier].find(({ isLoading }) => isLoading) ??
      // The last two wait for the period: shown before, a builder would vanish again under the teacher's finger.
      (isPeriodLoading ? { isError: false, error: null, isFetching: true, refetch: period.refetch } : undefined),
  }
}

export type Planning = ReturnType<typeof usePlanning>
