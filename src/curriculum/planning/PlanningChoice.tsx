/*
 * Puts the choice of subject, phase and, if wanted, period above a planning builder. Accounts
 * without a teacher id get a notice instead, and a pending query shows its reading state in place
 * of both fields and builder. Choices are written straight into the planning object that the
 * caller owns, so the caller's other output follows them.
 */
import clsx from 'clsx'
import { UserX } from 'lucide-react'
import type { ReactNode } from 'react'

import { isSameHalf, nextPeriod } from '@/academic/periods/rules'
import { noAssignmentsText } from '@/teachers/assignments/rules'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { FASE_OPTIONS } from './rules'
import type { Planning } from './usePlanning'

type Props = {
  planning: Planning
  /** The order of the phases. */
  phases?: string
  /** Is asked before subject or phase change, and runs the change if it may happen. */
  guard?: (change: () => void) => void
  /** The paper belongs to a period, which can be another than the running one. */
  hasPeriod?: boolean
  /**
   * These are unmounted whenever planning.awaited is set. State that must outlast such a wait
   * belongs in the component above.
   */
  children: ReactNode
}

/** Subject and phase, above a builder that is shown once the teacher's flows are known. */
export function PlanningChoice({
  planning,
  phases = 'ABCDEF',
  guard = (change) => change(),
  hasPeriod,
  children,
}: Props) {
  if (!planning.guruId)
    return (
      <Notice
        icon={UserX}
        title="Akun ini tidak terhubung dengan data guru"
        text="Perencanaan disusun oleh guru mata pelajaran."
      />
    )
  if (planning.awaited) return <Reading query={planning.awaited} name="ATP" />
  // Sorts a copy, so the shared options keep their order. With 'EFDCBA', E gets 0 and F gets 1 and
  // they lead the list. A phase left out of the string would get -1 and come first.
  const options = FASE_OPTIONS.toSorted((a, b) => phases.indexOf(a.value) - phases.indexOf(b.value))
  // Subject and phase changes are passed to the guard as functions, so nothing changes until it
  // runs them. The period is set without asking it. The hint about missing assignments waits until
  // the period is known.
  return (
    <>
      <div className={clsx('mb-4 grid gap-x-4 gap-y-3 sm:grid-cols-2', hasPeriod && 'lg:grid-cols-3')}>
        <FieldFrame
          label="Mata Pelajaran"
          hint={!planning.subjects.length && planning.isPeriodKnown && noAssignmentsText(planning.semester)}
        >
          <Select
            placeholder="Pilih mata pelajaran"
            options={planning.subjects}
            value={planning.mapelId}
            onChange={(id) => guard(() => planning.setMapelId(id))}
          />
        </FieldFrame>
        <FieldFrame label="Fase">
          <Select options={options} value={planning.fase} onChange={(fase) => guard(() => planning.setFase(fase))} />
        </FieldFrame>
        {hasPeriod && <PeriodField {...planning} />}
      </div>
      {children}
    </>
  )
}

/**
 * Offers the existing periods and hints at the one after the running period if it has not been
 * created yet.
 */
function PeriodField({ periods, year, semester, setPeriod }: Planning) {
  const running = periods.find(({ isActive }) => isActive)
  const next =
    running && nextPeriod({ nama_semester: running.semesterNama, TahunPelajaran: { tahun: running.tpTahun } })
  // Year and half must both match, since each half recurs every year. Without a running period
  // there is no next one, and no hint.
  const isNextMissing =
    !!next && !periods.some((one) => one.tpTahun === next.tahun && isSameHalf(one.semesterNama, next.semester))
  return (
    <FieldFrame
      label="Periode"
      hint={isNextMissing && `${next.semester} ${next.tahun} dapat dipilih setelah dibuat bagian kurikulum.`}
    >
      <Select
        placeholder="Pilih periode"
        options={periods.map(({ key, label, isActive }) => ({ value: key, label: isActive ? `${label} ⭐` : label }))}
        value={`${year?.id}___${semester?.id}`}
        onChange={(key) => {
          // The options are made from the same list, so the chosen key is found in it. Year and
          // semester are then set together, which keeps them from belonging to different periods.
          const chosen = periods.find((one) => one.key === key)!
          setPeriod(chosen.tpId, chosen.semesterId)
        }}
      />
    </FieldFrame>
  )
}
