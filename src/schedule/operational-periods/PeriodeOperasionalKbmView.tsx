/*
 * Lists the periods of a school year in which classes leave their timetable, with exam events from
 * CBT above them. The year and semester come from the props or else from the academic filter, and
 * a live query brings exams and periods together. Both are drawn through the same Line, but only
 * periods can be switched, edited or deleted here; an exam links to its own settings. One piece of
 * state opens the form for adding as well as editing, and a successful save closes it.
 */
import clsx from 'clsx'
import { Briefcase, CalendarOff, Layers, MonitorCheck, Pencil, Plus, Trash2, type LucideIcon } from 'lucide-react'
import { lazy, useState, type ReactNode } from 'react'
import { useNavigate } from 'react-router'

import { useIsYearKnown } from '@/academic/periods/queries'
import { useJenjang } from '@/academic/state'
import { useLiveQuery } from '@/core/live'
import { getTenantToday } from '@/core/time'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Switch } from '@/ui/controls/Switch'
import { closing } from '@/ui/dialog/closing'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { mergeClassNames } from '@/ui/theme/classNames'

import { periodeKbmQuery } from './queries'
import {
  examLine,
  examState,
  isExamRunning,
  kindLabel,
  periodDates,
  periodState,
  targetLabel,
  type CbtSyncedEvent,
  type PeriodeOperasionalKbm,
  type PeriodeScope,
} from './rules'
import { useDeletePeriode, useSavePeriode, useSwitchPeriode } from './writes'

/**
 * Loaded when the form is first opened, so the list does not wait for the form's code.
 */
const PeriodeOperasionalKbmModal = lazy(() => import('./PeriodeOperasionalKbmModal'))

/**
 * An empty id counts as not given, and the filter's value takes its place.
 */
type Props = {
  tahunPelajaranId?: string
  semesterId?: string
  /**
   * Anything but ALL narrows the query, hides the exams and locks the kind in the form.
   */
  scope?: PeriodeScope
  isModal?: boolean
  /**
   * Takes away the add button and the controls of each period. The link from an exam to CBT stays.
   */
  readOnly?: boolean
  className?: string
}

/** Internships, teaching blocks and exam days: when classes do not follow their timetable. */
export default function PeriodeOperasionalKbmView({ scope = 'ALL', isModal, readOnly, className, ...given }: Props) {
  // Called even when both ids are given: hooks may not be conditional, and its year options also
  // supply the year's name for the form.
  const { values, toolbarProps } = useAcademicFilter({ enableTp: true, enableSemester: true })
  // If the props name year A without a semester while the filter stands at year B, the semester
  // below is empty, and a new period is saved with none.
  const yearId = given.tahunPelajaranId || values.tahunPelajaranId
  // The semester at work belongs to no other year.
  const semesterId = given.semesterId || (yearId === values.tahunPelajaranId ? values.semesterId : '')
  // Held back until the year is known. Until there is data, Reading stands in for the list, so the
  // notice that there are no periods cannot show too early.
  const query = useLiveQuery({ ...periodeKbmQuery(yearId, scope), enabled: useIsYearKnown(yearId) })
  // Three states: undefined is closed, an empty object adds a period, and one with a period edits
  // it. That is why the form is drawn on the object and not on its period.
  const [form, openForm] = useState<{ period?: PeriodeOperasionalKbm }>()
  const close = closing(openForm, form)
  // Bound to the period being edited. For a new one, or with the form closed, the id is undefined.
  const save = useSavePeriode(form?.period?.id)

  const { isJenjangSmk } = useJenjang()
  const isPkl = scope === 'PKL'
  // Exams belong to the full list only. With a narrower scope they are left out even if the answer
  // holds some, and so do not count when deciding whether the list is empty.
  const exams = scope === 'ALL' ? (query.data?.exams ?? []) : []
  const periods = query.data?.periods ?? []
  return (
    <section className={mergeClassNames(isModal && 'p-2', className)}>
      <header className="flex flex-wrap items-center justify-end gap-3 border-b px-gutter py-3 lg:px-4">
        <div className="flex-[1_1_20rem]">
          <h2 className="text-lg font-semibold">
            {isPkl
              ? 'Periode Pelaksanaan PKL (Bebas KBM Kelas)'
              : `${isJenjangSmk ? 'Periode PKL, ' : ''}KBM Sistem Blok & Agenda Non-KBM`}
          </h2>
          <p className="text-sm text-muted">
            Kartu KBM virtual pada tingkat/kelas yang {isJenjangSmk && 'sedang PKL atau '}di luar giliran Blok otomatis
            disembunyikan dan tidak dihitung alpa.
          </p>
        </div>
        {!readOnly && (
          <AppButton onClick={() => openForm({})}>
            <Plus aria-hidden /> {isPkl ? 'Tambah Periode PKL' : 'Tambah Periode'}
          </AppButton>
        )}
      </header>
      {!query.data ? (
        <Reading query={query} name="Periode" />
      ) : exams.length + periods.length === 0 ? (
        <Notice
          icon={CalendarOff}
          title={`Belum ada periode ${isPkl ? 'PKL' : isJenjangSmk ? 'PKL / KBM Blok' : 'KBM Blok'} yang ditetapkan.`}
          text={`Tambahkan rentang tanggal ${isJenjangSmk ? 'PKL (mis. Tingkat 12 Semester Ganjil) atau KBM Blok (mis. 3 bulan Produktif)' : 'KBM Blok atau agenda tanpa pelajaran'} agar jadwal KBM yang sedang libur tidak memicu alpa virtual.`}
        />
      ) : (
        <ul className="divide-y">
          {exams.map((exam) => (
            <Exam key={exam.id} exam={exam} />
          ))}
          {periods.map((period) => (
            <Period key={period.id} period={period}>
              {!readOnly && <Controls period={period} onEdit={() => openForm({ period })} />}
            </Period>
          ))}
        </ul>
      )}
      <OnDemand>
        {form && (
          <PeriodeOperasionalKbmModal
            editingItem={form.period}
            lockedScope={scope}
            tahunPelajaranId={yearId}
            tahunPelajaranName={toolbarProps.tpOptions.find(({ value }) => value === yearId)?.raw.tahun}
            semesterId={semesterId}
            onClose={close}
            onSubmit={(body) => save.mutateAsync(body).then(close)}
          />
        )}
      </OnDemand>
    </section>
  )
}

/**
 * Every kind without an entry gets the CalendarOff icon, which covers the open-ended codes of the
 * non-lesson agenda.
 */
const icons: Record<string, LucideIcon> = { PKL: Briefcase, KBM_BLOK: Layers }

/**
 * Draws one period by its state today. An empty state gives no second badge and a faded row; a
 * running one gives a green badge and a tinted row. The controls come in as children, so this
 * needs to know nothing about rights.
 */
function Period({ period, children }: { period: PeriodeOperasionalKbm; children: ReactNode }) {
  const state = periodState(period, getTenantToday())
  // Must match the text that periodState returns, as the label doubles as the state. The same goes
  // for Terjadwal below.
  const isRunning = state === 'Sedang Berjalan'
  return (
    <Line
      icon={icons[period.tipe] ?? CalendarOff}
      title={period.nama}
      badges={
        <>
          <Badge variant="outline">{kindLabel(period)}</Badge>
          {state && <Badge variant={isRunning ? 'success' : state === 'Terjadwal' ? 'info' : 'neutral'}>{state}</Badge>}
        </>
      }
      text={`${targetLabel(period)} · ${periodDates(period)}`}
      look={isRunning ? 'running' : state ? undefined : 'off'}
    >
      {children}
    </Line>
  )
}

/**
 * Each row has its own hooks, so a switch waiting for its answer disables itself and not those of
 * the other periods.
 */
function Controls({ period, onEdit }: { period: PeriodeOperasionalKbm; onEdit: () => void }) {
  // The switch hands over the period as it stands and ignores the new value it is offered. What is
  // shown as checked comes from the period's record, not from local state.
  const flip = useSwitchPeriode()
  // The question is built from the period passed to run, so its name appears in the text.
  const remove = useRowAction(useDeletePeriode(), ({ nama }: PeriodeOperasionalKbm) => ({
    title: 'Hapus Periode Operasional?',
    description: `Hapus periode "${nama}"? Jadwal KBM kelas terkait akan kembali aktif normal.`,
    confirmText: 'Ya, Hapus',
    cancelText: 'Batal',
    style: 'danger',
  }))
  return (
    <>
      <Switch
        aria-label={`Aktifkan ${period.nama}`}
        checked={period.aktif}
        disabled={flip.isPending}
        onCheckedChange={() => flip.mutate(period)}
      />
      <IconButton small label={`Edit periode ${period.nama}`} title="Edit periode" icon={Pencil} onClick={onEdit} />
      <IconButton
        small
        label={`Hapus periode ${period.nama}`}
        title="Hapus periode"
        icon={Trash2}
        onClick={() => remove.run(period)}
      />
    </>
  )
}

/**
 * Draws a synced exam event. It has no switch or delete button because its settings are kept in
 * CBT, where the button leads.
 */
function Exam({ exam }: { exam: CbtSyncedEvent }) {
  const navigate = useNavigate()
  const today = getTenantToday()
  const isRunning = isExamRunning(exam, today)
  // The event is meant to suspend lessons but names no exam dates, so there is no day to do it on.
  // The badge turns to a warning, unless the exam counts as running, which is tested first.
  const lacksDays = exam.suspend_kbm_during_exam && !exam.exam_dates.length
  return (
    <Line
      icon={MonitorCheck}
      title={exam.nama_event}
      badges={
        <>
          <Badge variant="outline">Auto-Sync Event CBT</Badge>
          <Badge variant={isRunning ? 'success' : lacksDays ? 'warning' : 'neutral'}>{examState(exam, today)}</Badge>
        </>
      }
      text={examLine(exam)}
      look={isRunning ? 'running' : undefined}
    >
      <AppButton variant="outline" size="sm" onClick={() => void navigate('/dashboard?tab=kurikulum&subtab=cbt')}>
        Atur di CBT
      </AppButton>
    </Line>
  )
}

/**
 * What a period and an exam have in common as a row, so that both look alike in one list.
 */
type LineProps = {
  icon: LucideIcon
  title: string
  badges: ReactNode
  text: string
  /**
   * Running tints the whole row. Off fades the icon and text but not the controls, which must stay
   * readable to switch the period on again.
   */
  look?: 'running' | 'off'
  /**
   * May be false, as for a period in read-only mode.
   */
  children: ReactNode
}

/**
 * Lays out the row so that the controls wrap below the text when space is short. Their box is
 * hidden when it has no children, or the row's gap would still make room for it.
 */
const Line = ({ icon: Icon, title, badges, text, look, children }: LineProps) => (
  <li
    className={clsx('flex flex-wrap items-center gap-2 px-gutter py-2.5 lg:px-4', look === 'running' && 'bg-work-soft')}
  >
    <div className={clsx('flex min-w-0 flex-[1_1_18rem] gap-3', look === 'off' && 'opacity-60')}>
      <Icon className="mt-0.5 size-5 shrink-0 text-muted" aria-hidden />
      <div className="min-w-0">
        <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
          <span className="font-semibold wrap-anywhere">{title}</span>
          {badges}
        </div>
        <p className="mt-0.5 text-sm text-muted">{text}</p>
      </div>
    </div>
    <div className="ml-auto flex items-center gap-3 empty:hidden">{children}</div>
  </li>
)
