/*
 * Draws the controls above a schedule grid while keeping no view state of its own: the current
 * view comes in as a prop, and a control hands back just the fields it changes. The first row
 * picks whose week is shown and how it is drawn. The second, absent in the master view, picks the
 * tool and, while painting, the lesson to paint. The class and subject lists are joined with
 * lesson-hour statuses worked out from the schedule rows and the audit's items, so they are
 * recomputed when either changes. On a phone the drawing choices and the audit move into a menu.
 */
import { Brush, ClipboardCheck, Eraser, MousePointer2, Palette, Rows3 } from 'lucide-react'
import { useMemo } from 'react'

import { useWeekDays } from '@/academic/state'
import { useIsPhoneFrame } from '@/core/breakpoints'
import { getDayLabel } from '@/core/dates'
import { AppButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { ListTools } from '@/ui/data/ListTools'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import type { ColorByMode } from './colours'
import type { GridOrientation } from './JadwalBuilderGrid'
import {
  classTargets,
  getKelasJpStatus,
  getMapelJpStatus,
  targetsBy,
  type JpAuditResult,
  type ScheduleRow,
} from './rules'
import type { LessonChoices } from './useLessonChoices'

/** In a class's week `guruId` is the brush's teacher; in a teacher's week `kelasId` is the class that is painted. */
export type BuilderView = {
  viewMode: 'KELAS' | 'GURU' | 'MASTER'
  toolMode: 'EDIT' | 'PAINT' | 'ERASER'
  kelasId: string
  guruId: string
  mapelId: string
  colorByMode: ColorByMode
  gridOrientation: GridOrientation
  masterGridHari: string
}

type Props = {
  view: BuilderView
  /**
   * Carries only the changed fields, so the receiver must merge them into the view it holds.
   */
  onChange: (next: Partial<BuilderView>) => void
  choices: LessonChoices
  /** Their lessons can be looked up, but they are given no further ones. */
  others: { id: string; nama_guru: string }[]
  rows: ScheduleRow[]
  /** Missing until the assignments have been read. */
  audit?: JpAuditResult
  onAudit: () => void
}

/**
 * The ids stay literal types through `as const`, which lets a chosen tab go straight into
 * `viewMode` without a cast.
 */
const views = [
  { id: 'KELAS', label: 'Per Kelas' },
  { id: 'GURU', label: 'Per Guru' },
  { id: 'MASTER', label: 'Master Guru' },
] as const

const tools = [
  { id: 'EDIT', label: 'Ubah', icon: MousePointer2 },
  { id: 'PAINT', label: 'Kuas', icon: Brush },
  { id: 'ERASER', label: 'Penghapus', icon: Eraser },
] as const

const colours = [
  { value: 'MAPEL', label: 'Warna mapel' },
  { value: 'GURU', label: 'Warna guru' },
] as const

const orientations = [
  { value: 'VERTICAL_HARI', label: 'Baris hari' },
  { value: 'VERTICAL_JAM', label: 'Baris jam' },
] as const

/**
 * SEMUA is put ahead of the school's own days, so a week of five days gives six choices.
 */
const dayChoices = (days: string[]) =>
  ['SEMUA', ...days].map((value) => ({ value, label: getDayLabel(value, 'Semua hari') }))

/** The other one of two ways to draw the grid, for a phone's menu. */
const toolFor = <Value extends string>(
  ways: readonly { value: Value; label: string }[],
  now: Value,
  choose: (next: Value) => void,
) => {
  // Takes the first way that is not the current one. The assertion holds while the list has a
  // second entry. It also relies on there being just two: with three, the first would lead to the
  // second and the second back to the first, and the third would never be offered.
  const { value, label } = ways.find((way) => way.value !== now)!
  // The label names what a click leads to, not what is in force: with MAPEL as the current
  // colouring, the menu reads "Warna guru" and the click chooses GURU.
  return { label, onClick: () => choose(value) }
}

const line = 'flex flex-wrap items-center gap-2 border-b px-gutter py-2 lg:px-2.5'

export function BuilderToolbar({ view, onChange, choices, others, rows, audit, onAudit }: Props) {
  const { viewMode, toolMode, kelasId, guruId } = view
  // Undefined until the audit exists; the lists below then fall back to no targets but still offer
  // their options.
  const items = audit?.items
  const week = useWeekDays()
  // Targets are taken from all the audit's items, whoever teaches them, because a class's hours
  // are filled by several teachers together.
  const classes = useMemo(() => {
    const targets = classTargets(items ?? [], rows)
    return choices.kelas.options.map((one) => ({ ...one, ...getKelasJpStatus(one.value, rows, targets) }))
  }, [choices.kelas.options, rows, items])
  const subjects = useMemo(() => {
    // Only in a teacher's week do subjects narrow to one teacher. In a class's week the empty id
    // lets any teacher's assignment to the class count, since choosing a subject there brings its
    // teacher along.
    const ofGuru = viewMode === 'GURU' ? guruId : ''
    const assigned = items?.filter((item) => item.kelasId === kelasId && (!ofGuru || item.guruId === ofGuru))
    // Keyed by subject id; the sort below relies on this to tell assigned subjects from the rest
    // with `in`.
    const targets = targetsBy(assigned ?? [], 'mapelId')
    // Subjects with a target come first: for an unassigned a and an assigned b the comparison
    // gives 1 - 0 = 1, which puts b ahead. Ties give 0 and keep the order of the options. The sort
    // works on the new array made by `map`, so the shared options are not reordered. A weekly
    // figure of 0 is passed on as undefined, the same as a missing one.
    return choices.mapel.options
      .map((one) => ({
        ...one,
        ...getMapelJpStatus(one.value, ofGuru, kelasId, rows, targets, one.raw.jp_per_minggu || undefined),
      }))
      .sort((a, b) => Number(b.value in targets) - Number(a.value in targets))
  }, [choices.mapel.options, rows, items, viewMode, kelasId, guruId])

  // Shared by the three pickers and spread after their choices, so these values win over any of
  // the same name.
  const searchable = { className: 'min-w-0 grow basis-52 lg:w-64 lg:flex-none', emptyMessage: 'Tidak ditemukan.' }
  // Built once and placed by mode: in the first row it picks the week shown, in the second the
  // class to paint. `options` comes after the spreads so that the list with statuses replaces the
  // plain one.
  const kelas = (
    <SearchableSelect
      {...choices.kelas}
      {...searchable}
      options={classes}
      placeholder="Pilih kelas"
      value={kelasId}
      onValueChange={(id) => onChange({ kelasId: id })}
    />
  )
  // The teachers in `others` are added only where this picker chooses whose week to look at. As
  // the brush's teacher in a class's week they are not on offer.
  const guru = (
    <SearchableSelect
      {...choices.guru}
      {...searchable}
      options={
        viewMode === 'GURU'
          ? [...choices.guru.options, ...others.map(({ id, nama_guru }) => ({ value: id, label: nama_guru }))]
          : choices.guru.options
      }
      placeholder="Pilih guru"
      value={guruId}
      onValueChange={(id) => onChange({ guruId: id })}
    />
  )
  // The percentage is left out while there is no audit and also when it counts no assignments;
  // otherwise the text reads like "Audit JP (80%)".
  const auditText = `Audit JP${audit?.totalAssignments ? ` (${audit.completionPercentage}%)` : ''}`
  const isPhone = useIsPhoneFrame()
  // In a class's week the first assignment found for this class and subject also sets the brush's
  // teacher, so one choice readies the brush. Without such an assignment the teacher stays as it
  // was. In a teacher's week `guruId` is the week on screen, so it is left alone; setting it could
  // switch to another teacher's week.
  const chooseSubject = (mapelId: string) => {
    const assigned = items?.find((item) => item.kelasId === kelasId && item.mapelId === mapelId)
    onChange({ mapelId, ...(assigned && viewMode === 'KELAS' && { guruId: assigned.guruId }) })
  }

  return (
    <>
      <div className={line}>
        <TabSwitcher
          aria-label="Tampilan"
          className="max-lg:w-full"
          options={views}
          value={viewMode}
          onChange={(id) => onChange({ viewMode: id })}
        />
        {viewMode === 'KELAS' && kelas}
        {viewMode === 'GURU' && guru}
        {viewMode === 'MASTER' && (
          <Select
            aria-label="Hari"
            className="w-36 grow lg:grow-0"
            options={dayChoices(week)}
            value={view.masterGridHari}
            onChange={(masterGridHari) => onChange({ masterGridHari })}
          />
        )}
        {isPhone ? (
          <ListTools
            tools={[
              !!audit && { label: auditText, icon: ClipboardCheck, onClick: onAudit },
              viewMode !== 'MASTER' && {
                ...toolFor(orientations, view.gridOrientation, (gridOrientation) => onChange({ gridOrientation })),
                icon: Rows3,
              },
              {
                ...toolFor(colours, view.colorByMode, (colorByMode) => onChange({ colorByMode })),
                icon: Palette,
              },
            ]}
          />
        ) : (
          <>
            {viewMode !== 'MASTER' && (
              <Select
                aria-label="Susunan grid"
                className="w-32"
                options={orientations}
                value={view.gridOrientation}
                onChange={(gridOrientation) => onChange({ gridOrientation })}
              />
            )}
            <Select
              aria-label="Warna kartu"
              className="w-36"
              options={colours}
              value={view.colorByMode}
              onChange={(colorByMode) => onChange({ colorByMode })}
            />
            <AppButton variant="outline" className="ml-auto" disabled={!audit} onClick={onAudit}>
              <ClipboardCheck aria-hidden /> {auditText}
            </AppButton>
          </>
        )}
      </div>
      {viewMode !== 'MASTER' && (
        <div className={line}>
          <TabSwitcher
            aria-label="Alat"
            className="max-lg:w-full"
            options={tools}
            value={toolMode}
            onChange={(id) => onChange({ toolMode: id })}
          />
          {toolMode === 'PAINT' && (
            <>
              {viewMode === 'GURU' && kelas}
              <SearchableSelect
                {...choices.mapel}
                {...searchable}
                options={subjects}
                placeholder="Pilih mata pelajaran"
                value={view.mapelId}
                onValueChange={chooseSubject}
              />
              {viewMode === 'KELAS' && guru}
            </>
          )}
          <p className="text-sm text-muted">{hints[toolMode]}</p>
        </div>
      )}
    </>
  )
}

/**
 * Read only while rendering, when the module has finished loading, so it may stand below the
 * component. `satisfies` makes a new tool without a hint a type error.
 */
const hints = {
  EDIT: 'Klik sel untuk mengisi atau mengubah pelajaran.',
  PAINT: 'Setiap klik mengisi 1 JP.',
  ERASER: 'Setiap klik langsung menghapus 1 JP.',
} satisfies Record<BuilderView['toolMode'], string>
