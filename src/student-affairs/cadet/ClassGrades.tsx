/*
 * Runs the grade sheet of one class in one semester: it decides whether the sheet can be edited,
 * saves and locks it, and opens the dialogs around it. Stored grades come in as `rows`, while
 * typed ones live in the sheet, whose `edits` tell subscribers about changes. A save checks the
 * changes against a new reading, sends every cadet, updates the cached rows and then settles the
 * edits. Locked grades are read-only here, and a manager can correct or unlock them instead.
 */
import { CalendarCheck, Download, GitCompare, Lock, LockOpen, PencilLine, Scale } from 'lucide-react'
import { lazy, useEffect, useState, useSyncExternalStore, type ReactNode } from 'react'
import toast from 'react-hot-toast'

import { useSemesterOptions } from '@/academic/periods/queries'
import { keepInView, readAnew } from '@/core/cache'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { ListTools } from '@/ui/data/ListTools'
import { useReplacing } from '@/ui/data/sheet'
import { useConfirm } from '@/ui/dialog/Confirm'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { OnDemand } from '@/ui/form/OnDemand'

import type { ClassPeriod } from './api'
import { CadetGrid } from './CadetGrid'
import { type GradeContext } from './papers'
import { cadetQueries, latestRows, useCadetRights } from './queries'
import { cellFault, gradeItem, PILLARS, withGrades, type KetarunaanNilaiRow } from './scores'
import { useCadetSheet, type CadetSheet } from './useCadetSheet'
import { useRecommendation } from './useRecommendation'
import { useSaveGrades, useUnlockGrades } from './writes'

/**
 * The dialogs are fetched when first opened, which keeps their code out of the way of typing
 * grades.
 */
const ArchiveCorrectionModal = lazy(() => import('./ArchiveCorrectionModal'))
const ComparePillars = lazy(() => import('./ComparePillars'))
const KetarunaanExportModal = lazy(() => import('./KetarunaanExportModal'))
const SertifikatKetarunaanModal = lazy(() => import('./SertifikatKetarunaanModal'))
const SkemaForm = lazy(() => import('./SkemaForm'))

type Props = {
  ids: ClassPeriod
  rows: KetarunaanNilaiRow[]
  context: GradeContext
  picker: ReactNode
  onUnsaved: (isUnsaved: boolean) => void
}

export function ClassGrades({ ids, rows, context, picker, onUnsaved }: Props) {
  const may = useCadetRights()
  const confirm = useConfirm()
  // One locked row is enough to lock the whole class.
  const isLocked = rows.some(({ is_locked }) => is_locked)
  // The sheet, the save bar and several of the tools depend on this one answer, so they cannot
  // disagree about whether editing is allowed.
  const isOpen = may.grade && !isLocked
  // New weights hold from the running semester on, whichever is on the sheet.
  const isRunning = useSemesterOptions().activeSemester?.id === ids.semester_id
  // Narrows what is shown. Saving still covers every cadet of the class, hidden or not.
  const [search, setSearch] = useState('')
  const sheet = useCadetSheet({ rows, skema: context.skema, search, isReadOnly: !isOpen })
  // The answer is a boolean, so this large component draws again when it flips and not at every
  // key. Faulty cells count as unsaved too: they hold typed text that would be lost. A sheet that
  // is not open has nothing unsaved.
  const isUnsaved = useSyncExternalStore(
    sheet.edits.subscribe,
    () => isOpen && sheet.changes().length + sheet.faults().length > 0,
  )
  // Not taken back when the effect ends: a sheet behind another section still holds what was typed.
  useEffect(() => onUnsaved(isUnsaved), [isUnsaved, onUnsaved])
  const recommendation = useRecommendation(ids, sheet)
  const unlock = useUnlockGrades()
  const save = useSaveGrades(ids)

  // Covers the time of the new reading, before the mutation itself is pending. Without it the save
  // button could be pressed again in that gap.
  const [isChecking, check] = useState(false)
  // Compares the edits with a new reading of the stored grades and gives the cells to save, or
  // nothing if the save is not to go on.
  const changesToSave = useReplacing(sheet.cells, () => readAnew(cadetQueries.grades(ids)))

  /** Tells whether it was stored. Its toast tells of a failure. */
  async function store(lock: boolean) {
    check(true)
    // `finally` clears the flag even if the reading fails, so the save bar does not stay busy.
    const sent = await changesToSave().finally(() => check(false))
    // An empty list passes this check, so a class without changes can still be saved and locked.
    if (!sent) return false
    // Sends every cadet, not just the changed ones, with the values and description the sheet
    // holds now. The rows are asked for after the check, so they are not older than the reading it
    // was made against.
    const items = latestRows(ids, rows).map((row) =>
      gradeItem(row, sheet.valuesOf(row), sheet.valuesOf(row).deskripsi_cp),
    )
    // Both outcomes are turned into a boolean, so the promise does not reject on a failed save and
    // callers can simply test the answer.
    return save.mutateAsync({ items, lock }).then(
      () => {
        // The cached rows take the new grades before the edits are settled. The other way round,
        // the sheet could show the old grades for a moment.
        keepInView(cadetQueries.grades(ids), (before) => ({ ...before, rows: withGrades(before.rows, items) }))
        // Every pillar was stored, also those whose cells hold what cannot be saved.
        const stored = items.flatMap((item) =>
          PILLARS.map((column) => ({ row: item.siswa_id, column, value: String(item[`nilai_${column}`]) })),
        )
        // Gets the cells as they were sent and also the stored pillars of each cadet as text, 80
        // as '80'. With 30 cadets and four pillars that adds 120 entries.
        sheet.edits.settle([...sent, ...stored])
        return true
      },
      () => false,
    )
  }

  // One value for all dialogs, so no two can be open together. The object form carries the cadet
  // whose certificate is shown.
  const [dialog, open] = useState<'skema' | 'export' | 'compare' | 'correction' | { cadet: string }>()
  const onClose = () => open(undefined)
  // Looked up in the present rows at every render, so the certificate follows newly saved grades.
  // If the cadet is no longer in the class, the dialog is not drawn.
  const cadet = typeof dialog === 'object' && rows.find(({ siswa_id }) => siswa_id === dialog.cadet)

  // Unlocking applies to the whole class and period, not to single cadets, which is why the
  // question names the class.
  async function askAndUnlock() {
    const description = `Nilai ${context.kelasNama} dapat diubah kembali sampai dikunci lagi.`
    if (await confirm({ title: 'Buka kunci nilai?', description, confirmText: 'Buka Kunci', style: 'warning' }))
      unlock.mutate(ids)
  }

  async function openCertificate(id: string) {
    // The certificate prints stored grades, so unsaved ones are saved first, without locking.
    // Declining the question or a failed save both leave the certificate closed.
    if (isUnsaved && !((await confirm(savingFirst)) && (await store(false)))) return
    open({ cadet: id })
  }

  // Tools that do not apply are passed as false. A manager of a locked class gets the correction,
  // the export and the unlocking. While the class is open, a manager with the right to grade gets
  // the attendance, the export and the comparison, and the weights if this is the running
  // semester. Someone who may neither grade nor manage is left with the export.
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <div className="flex flex-wrap items-center gap-2 max-lg:mx-gutter max-lg:mt-2">
        {picker}
        <DebouncedSearchInput
          className="max-lg:order-last"
          placeholder="Cari taruna..."
          value={search}
          onChange={setSearch}
        />
        <div className="ml-auto flex gap-2">
          <ListTools
            tools={[
              isOpen && {
                label: 'Tarik Presensi',
                icon: CalendarCheck,
                isLoading: recommendation.isPending,
                onClick: recommendation.pull,
              },
              isLocked && may.manage && { label: 'Koreksi Arsip', icon: PencilLine, onClick: () => open('correction') },
              { label: 'Ekspor Mail Merge', icon: Download, onClick: () => open('export') },
              isLocked &&
                may.manage && {
                  label: 'Buka Kunci',
                  icon: LockOpen,
                  isLoading: unlock.isPending,
                  onClick: () => void askAndUnlock(),
                },
              isOpen && { label: 'Bandingkan dengan Excel', icon: GitCompare, onClick: () => open('compare') },
              isOpen &&
                isRunning &&
                may.manage && { label: 'Skema & Bobot', icon: Scale, onClick: () => open('skema') },
            ]}
          />
        </div>
      </div>
      {!isOpen && (
        <AppAlert variant="info" size="sm" icon={<Lock aria-hidden />} className="max-lg:mx-gutter">
          Mode Hanya Baca:{' '}
          {isLocked ? 'nilai rombel ini sudah dikunci ke rapor.' : 'nilai diisi oleh panitia ketarunaan.'}
        </AppAlert>
      )}
      <CadetGrid
        sheet={sheet}
        onCertificate={(id) => void openCertificate(id)}
        footer={
          isOpen && rows.length > 0 && <SaveBar sheet={sheet} isSaving={isChecking || save.isPending} onSave={store} />
        }
      />
      <OnDemand>
        {dialog === 'skema' && <SkemaForm ids={ids} skema={context.skema} onClose={onClose} />}
        {dialog === 'export' && <KetarunaanExportModal ids={ids} context={context} sheet={sheet} onClose={onClose} />}
        {dialog === 'compare' && <ComparePillars sheet={sheet} onClose={onClose} />}
        {dialog === 'correction' && (
          <ArchiveCorrectionModal ids={ids} rows={rows} skema={context.skema} onClose={onClose} />
        )}
        {cadet && (
          <SertifikatKetarunaanModal
            cadet={cadet}
            cadets={rows}
            context={context}
            tahunPelajaranId={ids.tahun_pelajaran_id}
            onSelectStudent={(id) => open({ cadet: id })}
            onClose={onClose}
          />
        )}
      </OnDemand>
    </div>
  )
}

/**
 * The promise tells whether the grades were stored; the bar itself does not use the answer.
 */
type SaveBarProps = { sheet: CadetSheet; isSaving: boolean; onSave: (lock: boolean) => Promise<boolean> }

/**
 * Subscribes to the edits by itself, so a count that changes with typing draws this bar again and
 * not the whole sheet around it.
 */
function SaveBar({ sheet, isSaving, onSave }: SaveBarProps) {
  const confirm = useConfirm()
  const count = useSyncExternalStore(sheet.edits.subscribe, () => sheet.changes().length)
  const faults = useSyncExternalStore(sheet.edits.subscribe, () => sheet.faults().length)
  const isUnsaved = count + faults > 0
  // Locking is stricter than saving: one faulty cell stops it and its fault is named, while a
  // plain save goes ahead. After the lock the sheet is read-only, so a wrong cell could no longer
  // be put right in it.
  async function lock() {
    const [fault] = sheet.faults()
    if (fault) return void toast.error(`Belum dikunci: ${cellFault(fault.column, fault.value)}`, { id: 'cell-fault' })
    if (await confirm(locking)) await onSave(true)
  }

  // Changes and faults are told side by side. With 3 changes and 1 fault both texts appear; with 0
  // and 1 just the fault does; the text for no changes needs both to be 0. Saving stays possible
  // without changes.
  return (
    <div className="flex flex-wrap items-center justify-end gap-2 text-sm">
      <span
        role="status"
        className={isUnsaved ? 'grow font-semibold max-sm:basis-full' : 'grow text-muted max-sm:sr-only'}
      >
        {count > 0 ? `${count} nilai belum disimpan` : !faults && 'Tidak ada perubahan'}
        {faults > 0 && <span className="text-danger-ink"> {faults} nilai tidak sah, tidak disimpan</span>}
      </span>
      <AppButton variant="outline" disabled={isSaving} onClick={() => void lock()}>
        <Lock aria-hidden /> Simpan & Kunci
      </AppButton>
      <AppButton isLoading={isSaving} onClick={() => void onSave(false)}>
        Simpan
      </AppButton>
    </div>
  )
}

/**
 * `as const` keeps the style as the literal 'warning', where a plain object would widen it to any
 * string.
 */
const locking = {
  title: 'Kunci nilai ke rapor?',
  description: 'Nilai seluruh taruna disimpan, lalu dikunci. Aspek yang belum diisi disimpan sebagai 0.',
  confirmText: 'Simpan & Kunci',
  style: 'warning',
} as const

const savingFirst = {
  title: 'Simpan nilai dahulu?',
  description: 'Sertifikat mencetak nilai yang sudah tersimpan.',
  confirmText: 'Simpan & Buka',
} as const
