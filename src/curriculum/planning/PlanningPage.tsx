/*
 * Shows the learning goals of a teacher's chosen subject and phase, and opens the builders that
 * work with them. The page has its own planning state, which fills the choice at the top, the
 * heading and the list of goals. Opening a builder passes the current subject and phase along as
 * starting values. One state names the open dialog, so two builders cannot be open at once.
 */
import { CalendarDays, CalendarRange, Library, Route, Target } from 'lucide-react'
import { lazy, useState } from 'react'
import { useNavigate } from 'react-router'

import { useIsReader } from '@/core/rights'
import { readsTeachingDocuments } from '@/curriculum/readers'
import { HubActionGrid, HubCard, HubListRow } from '@/ui/cards/Hub'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { PlanningChoice } from './PlanningChoice'
import { hoursOf } from './rules'
import { usePlanning } from './usePlanning'

/**
 * Each builder is a chunk of its own, fetched when its dialog is first rendered.
 */
const AtpBuilderModal = lazy(() => import('./AtpBuilderModal'))
const KktpBuilderModal = lazy(() => import('./KktpBuilderModal'))
const ProtaPromesBuilderModal = lazy(() => import('./ProtaPromesBuilderModal'))

/**
 * The ids type the dialog state and are compared with it below, so a new entry also needs its own
 * branch under OnDemand.
 */
const builders = [
  { id: 'ATP', label: 'Susun ATP', icon: Route },
  { id: 'KKTP', label: 'Susun KKTP', icon: Target },
  { id: 'PROTA', label: 'Susun Prota', icon: CalendarRange },
  { id: 'PROMES', label: 'Susun Promes', icon: CalendarDays },
] as const

/** A teacher's learning goals, and what is derived from them. */
export default function PlanningPage() {
  const navigate = useNavigate()
  const planning = usePlanning({})
  // Undefined means that no dialog is open.
  const [dialog, open] = useState<(typeof builders)[number]['id']>()
  const goals = planning.flow?.TujuanPembelajaran ?? []
  // Shared by the builders. They get starting values and not the planning object, so a choice made
  // inside the KKTP, Prota or Promes dialog leaves the page's choice alone.
  const builder = {
    initialMapelId: planning.mapelId,
    initialFase: planning.fase,
    onClose: () => open(undefined),
  }
  const templates = {
    id: 'templates',
    label: 'Template',
    icon: Library,
    // The router's navigate may return a promise, which is dropped on purpose to keep the
    // handler's result empty.
    onClick: () => void navigate('/kurikulum/atp-templates'),
  }
  // The five columns hold the four builders and the template link. No guard is passed to
  // PlanningChoice, because the page holds nothing that a change of subject could lose.
  return (
    <AcademicPageLayout title="Perencanaan Pembelajaran" canView={useIsReader(readsTeachingDocuments)}>
      <HubCard>
        <PlanningChoice planning={planning}>
          <HubActionGrid
            columns={5}
            items={[...builders.map((item) => ({ ...item, onClick: () => open(item.id) })), templates]}
          />
          <h2 className="mt-4 mb-1 font-semibold">
            {planning.flow
              ? `${planning.flow.nama_atp} · ${hoursOf(goals)} JP`
              : 'Belum ada ATP untuk mata pelajaran dan fase ini.'}
          </h2>
          {goals.map((goal) => (
            <HubListRow
              key={goal.id}
              title={`${goal.kode_tp} ${goal.judul_materi}`}
              subtitle={goal.deskripsi_tp}
              rightBadge={<span className="shrink-0">{goal.alokasi_jp} JP</span>}
            />
          ))}
        </PlanningChoice>
      </HubCard>
      <OnDemand>
        {dialog === 'ATP' && <AtpBuilderModal {...builder} />}
        {dialog === 'KKTP' && <KktpBuilderModal {...builder} />}
        {(dialog === 'PROTA' || dialog === 'PROMES') && <ProtaPromesBuilderModal {...builder} kind={dialog} />}
      </OnDemand>
    </AcademicPageLayout>
  )
}
