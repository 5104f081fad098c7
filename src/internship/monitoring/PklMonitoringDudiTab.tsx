/*
 * Shows how far each supervisor has come with the grades companies give their interns, and lets
 * these grades be corrected in place. The rows go through `useMonitor`, which hands back the table
 * props, shared cells, dialogs and chosen supervisor. Corrections are kept apart from the rows, in
 * the `edits` store received from the parent, keyed by `siswa_pkl_id`, and laid over the rows at
 * render time. A save checks that store, fetches current grades and settings, works out the
 * results, writes them, and settles the edits last.
 */
import { useMutation } from '@tanstack/react-query'
import clsx from 'clsx'
import { Megaphone, PencilLine, Printer } from 'lucide-react'
import { lazy, useMemo, useState } from 'react'
import toast from 'react-hot-toast'
import { useStore } from 'zustand'

import { cache } from '@/core/cache'
import { logger } from '@/core/logger'
import { errorText } from '@/core/request'
import {
  evaluateDudiScoreCompleteness,
  INDUSTRY_COMPONENTS,
  periodOfItem,
  resultsOf,
  scoreText,
  type IndustryComponent,
  type NilaiPkl,
} from '@/internship/grading/rules'
import { isWrongScore, wrongScoresText, type Edits } from '@/internship/grading/state'
import { useLatestGrades } from '@/internship/grading/useLatestGrades'
import { useSaveGrades } from '@/internship/grading/writes'
import { hubinQueries } from '@/internship/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { ListTools } from '@/ui/data/ListTools'
import { SpreadsheetCellInput } from '@/ui/data/SpreadsheetCellInput'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useColumns } from '@/ui/data/useColumns'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { TeacherCards } from './ProgressCards'
import { allSupervisorsReminder, teacherGroups, teacherReminder } from './rules'
import { useMonitor, type MonitorProps } from './useMonitor'

/**
 * Its chunk is fetched when the element first renders, which is when `isPrinting` first turns
 * true.
 */
const DudiRecapPrint = lazy(() => import('./DudiRecapPrint'))

/**
 * The keys are fields of the row, so `keyof typeof names` limits `name()` below to these two; the
 * values serve as label and placeholder.
 */
const names = { penanggung_jawab_nama: 'Pimpinan', instruktur_nama: 'Instruktur' }

/** How far the supervisors are with the companies' grades. Those who oversee them may correct these in place. */
export default function PklMonitoringDudiTab({ edits, ...props }: MonitorProps & { edits: Edits }) {
  const { rows, grades, period, names: periodNames, major } = props
  const monitor = useMonitor('dudi', rows, major?.nama)
  const { sender, remind, cells } = monitor
  // Counted from the rows as read, not from the corrections, so an unsaved correction does not
  // move a supervisor's progress.
  const groups = useMemo(() => teacherGroups(rows, 'dudi'), [rows])
  const [isCorrecting, setCorrecting] = useState(false)
  const [isPrinting, setPrinting] = useState(false)
  const corrections = useStore(edits.store)
  // Counts students, not fields: a new name and two new scores for one student make 1. It enables
  // the save button and arms the discard guard.
  const count = Object.keys(corrections).length
  const write = useSaveGrades()
  const readLatestGrades = useLatestGrades(edits, period, 'ELIGIBLE')
  const save = useMutation({
    // The early returns resolve the mutation instead of rejecting it, so `onError` does not run,
    // and as `settle` is not reached the corrections stay in the store.
    mutationFn: async () => {
      const wrong = wrongScoresText(corrections)
      if (wrong) return void toast.error(wrong)
      // Both reads run side by side. `staleTime: 0` makes the settings count as stale even when
      // just cached, so the results follow the scheme as it stands at the moment of saving.
      const [fresh, scheme] = await Promise.all([
        readLatestGrades(corrections),
        cache.fetchQuery({ ...hubinQueries.settings(period.tahun_pelajaran_id), staleTime: 0 }),
      ])
      if (!fresh) return
      // Only what was corrected and its result: the rest may have changed since it was read.
      const saved = Object.entries(corrections).filter(([id]) => fresh.has(id))
      // A correction whose student is not among the fresh grades is left out of this save, and
      // stays out of `settle` too. With none left nothing is sent.
      if (!saved.length) return
      const scores = saved.map(([id, { edit }]) => {
        // The assertion holds because `saved` was filtered by `fresh.has(id)`.
        const row = fresh.get(id)!
        // The order of the spreads matters, since a later key wins: the computed results come
        // after the edit, and the period after both. The results are worked out from the fresh row
        // plus the edit, not from the row on screen.
        return { siswa_pkl_id: id, ...edit, ...resultsOf(row, edit, scheme), ...periodOfItem(row, period) }
      })
      // Must be awaited before `settle`: if the write fails, control goes to `onError` with the
      // corrections still in the store, ready for another try.
      await write.mutateAsync({ scores, ...period })
      toast.success(`Berhasil menyimpan koreksi nilai PKL untuk ${saved.length} siswa!`)
      edits.settle(Object.fromEntries(saved))
    },
    onError: (error) => {
      logger.error('Gagal menyimpan koreksi nilai PKL:', error)
      toast.error(errorText(error, 'Gagal menyimpan koreksi nilai PKL'))
    },
  })
  // Receives whether there is anything to lose and whether a save is running; the close button
  // passes `stopCorrecting` through it.
  const guard = useDiscardGuard(count > 0, save.isPending)

  function remindAll() {
    const reminder = allSupervisorsReminder(groups, sender)
    if (reminder) remind(reminder)
    else toast.success('Luar biasa! Seluruh guru pembimbing sudah menyelesaikan penilaian PKL.')
  }

  // Undefined for a row without corrections, so the helpers below also use it as the test for
  // "corrected".
  const editOf = (row: NilaiPkl) => corrections[row.siswa_pkl_id]?.edit
  // Spreading undefined adds nothing, so an uncorrected row keeps its values. An edit wins even
  // when it is null: a saved 80 that was cleared shows as empty, not as 80.
  const shown = (row: NilaiPkl) => ({ ...row, ...editOf(row) })
  const student = (row: NilaiPkl) =>
    cells.student(
      row,
      editOf(row) && <span title="Ada nilai terkoreksi" className="inline-block size-2 rounded-full bg-warning" />,
    )
  // The input shows the text untrimmed, so that a space can be typed between two words; outside
  // correction mode a name of mere spaces counts as not filled in.
  const name = (row: NilaiPkl, field: keyof typeof names) =>
    isCorrecting ? (
      <AppInput
        aria-label={`Nama ${names[field]}: ${row.nama_siswa}`}
        placeholder={`Nama ${names[field]}...`}
        className="min-w-36"
        value={shown(row)[field]}
        onChange={({ target }) => edits.set([row], () => ({ [field]: target.value }))}
      />
    ) : (
      shown(row)[field].trim() || <i className="text-danger-ink">Belum diisi</i>
    )
  // `??` keeps a score of 0 visible and turns only null or undefined into a dash. Emptied input
  // becomes null, because `Number('')` would record a 0. The highlight compares with the row as
  // read, so typing the old score back removes it. Three characters still admit 150, which is
  // marked here and stopped by `wrongScoresText` on saving.
  const score = (row: NilaiPkl, field: IndustryComponent, title: string) => {
    const value = shown(row)[field]
    if (!isCorrecting) return value ?? '-'
    return (
      <SpreadsheetCellInput
        title={`${title}: ${row.nama_siswa}`}
        aria-invalid={isWrongScore(value)}
        maxLength={3}
        className={clsx(value !== row[field] && 'bg-warning-soft', !isWrongScore(value) && 'border-line')}
        value={value}
        onChange={(text) => edits.set([row], () => ({ [field]: text ? Number(text) : null }))}
      />
    )
  }
  // Computed from the row with its corrections, so it follows the typing before anything is saved.
  const average = (row: NilaiPkl) => (
    <b className={editOf(row) && 'text-warning-ink'}>{scoreText(evaluateDudiScoreCompleteness(shown(row)).avgScore)}</b>
  )
  // `Status` would judge the row without its corrections, so a corrected row gets its own badge
  // instead.
  const status = (row: NilaiPkl) => (editOf(row) ? <Badge variant="warning">Terkoreksi</Badge> : <Status row={row} />)

  // Turns false in correction mode, when the columns tool also leaves the toolbar, so no column
  // that holds inputs is marked as extra.
  const isExtra = !isCorrecting
  // Renderers under a key with an underscore ignore the cell value and read the row, as what they
  // show can depend on corrections or on several fields.
  const columns: TableColumn<NilaiPkl>[] = [
    cells.number,
    { key: 'nama_siswa', label: 'Siswa', render: (_, row) => student(row) },
    { key: 'mitra_nama', label: 'Mitra', className: 'min-w-32 whitespace-normal' },
    { key: '_pimpinan', label: 'Pimpinan', isExtra, render: (_, row) => name(row, 'penanggung_jawab_nama') },
    { key: '_instruktur', label: 'Instruktur', isExtra, render: (_, row) => name(row, 'instruktur_nama') },
    { key: '_pembimbing', label: 'Pembimbing', render: (_, row) => cells.teacher(row) },
    ...INDUSTRY_COMPONENTS.map(({ field, title, short }): TableColumn<NilaiPkl> => ({
      key: `_${field}`,
      label: <span title={title}>{short}</span>,
      align: 'center',
      className: 'px-1',
      isExtra,
      render: (_: unknown, row: NilaiPkl) => score(row, field, title),
    })),
    { key: '_rata', label: 'Rata', align: 'center', render: (_, row) => average(row) },
    { key: '_status', label: 'Status', render: (_, row) => status(row) },
  ]

  const { layout, columnsTool } = useColumns(() => columns)

  // May call `correction`, declared below, because it runs only when the table renders, after both
  // constants are set. An untouched or complete row gets no badge here; the score text tells the
  // two apart.
  const card = (row: NilaiPkl) => {
    if (isCorrecting) return correction(row)
    const { isComplete, isPartial, filledScoresCount, avgScore } = evaluateDudiScoreCompleteness(row)
    return cells.card(row, {
      badge: isPartial && !isComplete && <Badge variant="warning">Belum Lengkap ({filledScoresCount}/8)</Badge>,
      score: isPartial || isComplete ? `Rata ${scoreText(avgScore)}` : 'Belum dinilai',
    })
  }
  // Uses the same `name` and `score` helpers as the table cells, so an edit made in a card lands
  // in the same store entry.
  const correction = (row: NilaiPkl) => (
    <div className="grid gap-1">
      <div className="flex items-start justify-between gap-2">
        {student(row)}
        <div className="text-right">{status(row)}</div>
      </div>
      <p className="text-sm text-muted">
        {row.mitra_nama} • Rata: {average(row)}
      </p>
      {cells.teacher(row)}
      <div className="grid grid-cols-4 gap-1 text-center text-xs text-muted">
        <div className="col-span-4">{name(row, 'penanggung_jawab_nama')}</div>
        <div className="col-span-4">{name(row, 'instruktur_nama')}</div>
        {INDUSTRY_COMPONENTS.map(({ field, title, short }) => (
          <div key={field}>
            {short} {score(row, field, title)}
          </div>
        ))}
      </div>
    </div>
  )

  // Leaving the mode without discarding would keep the corrections laid over the read-only table,
  // with no button left to save them.
  const stopCorrecting = () => {
    edits.discard()
    setCorrecting(false)
  }

  return (
    <>
      <TeacherCards
        kind="dudi"
        groups={groups}
        chosen={monitor.chosen}
        onChoose={monitor.choose}
        onRemind={(group) => remind(teacherReminder(group, 'dudi', sender))}
      />
      <Card>
        <Table
          {...monitor.table}
          {...layout}
          card={card}
          toolbarRight={
            <ListTools
              tools={[
                { label: 'Colek Semua', icon: Megaphone, onClick: remindAll },
                !isCorrecting && { label: 'Koreksi Nilai', icon: PencilLine, onClick: () => setCorrecting(true) },
                {
                  label: 'Cetak Rekap',
                  icon: Printer,
                  onClick: () => {
                    props.onPrint()
                    setPrinting(true)
                  },
                },
                !isCorrecting && columnsTool,
              ]}
            />
          }
        />
        {isCorrecting && (
          <footer className="foot-bar flex justify-end gap-2 border-t bg-surface px-3 py-2">
            <AppButton variant="ghost" disabled={save.isPending} onClick={() => guard(stopCorrecting)}>
              Tutup Koreksi
            </AppButton>
            <AppButton disabled={!count} isLoading={save.isPending} onClick={() => save.mutate()}>
              Simpan Koreksi ({count})
            </AppButton>
          </footer>
        )}
      </Card>
      {monitor.dialogs}
      <OnDemand>
        {isPrinting && (
          <DudiRecapPrint
            rows={monitor.listed}
            grades={grades}
            major={major}
            year={periodNames.tahun_pelajaran}
            onClose={() => setPrinting(false)}
          />
        )}
      </OnDemand>
    </>
  )
}

/**
 * Tests complete first, then untouched, so what remains is partial. A partial row can have all its
 * scores: with eight filled and no instructor name it reads "(8/8)" with "Instruktur kosong"
 * beneath.
 */
function Status({ row }: { row: NilaiPkl }) {
  const { isComplete, isPartial, filledScoresCount, missingItems, hasPimpinan, hasInstruktur } =
    evaluateDudiScoreCompleteness(row)
  if (isComplete) {
    return (
      <Badge variant="success" title="Seluruh 8 komponen nilai DUDI, Nama Pimpinan, dan Nama Instruktur telah lengkap">
        Sudah Dinilai
      </Badge>
    )
  }
  if (!isPartial) return <Badge title={`Belum diisi: ${missingItems.join(', ')}`}>Belum Dinilai</Badge>
  // Names that are present yield false and are filtered out: both absent gives "Pimpinan &
  // Instruktur", neither gives an empty string, which hides the line.
  const unnamed = [!hasPimpinan && 'Pimpinan', !hasInstruktur && 'Instruktur'].filter(Boolean).join(' & ')
  return (
    <>
      <Badge variant="warning" title={`Belum lengkap: ${missingItems.join(', ')}`}>
        Belum Lengkap ({filledScoresCount}/8)
      </Badge>
      {unnamed && <p className="text-xs text-danger-ink">{unnamed} kosong</p>}
    </>
  )
}
