/*
 * Offers one student's semesters for one kind of document, behind a small button that opens a
 * floating panel. The document type picks the texts and the flag that tells whether a semester can
 * be printed. A ready semester closes the panel and goes to `onSelectSemester`, while a locked one
 * explains itself in a toast. The open state is local, so each picker opens independently.
 */
import clsx from 'clsx'
import { ChevronDown, Lock } from 'lucide-react'
import { memo, useRef, useState } from 'react'

import { toastWarning } from '@/core/toasts'
import type { RiwayatSemesterEntry } from '@/grades/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Floating } from '@/ui/controls/Floating'
import { Badge } from '@/ui/feedback/Badge'

/**
 * `needs` names the flag on a semester entry that unlocks it for this document. The literal types
 * from `as const` are what allow `entry[needs]` to be checked, so a new document type needs a flag
 * that exists on the entry.
 */
const documents = {
  RAPOR_SEMESTER: {
    label: 'Rapor',
    title: 'Rapor Semester (CK1-CK2)',
    head: 'PILIH RAPOR SEMESTER',
    needs: 'hasNilaiRapor',
  },
  RAPOR_SUMATIF: {
    label: 'Sumatif',
    title: 'Rapor Penilaian Sumatif',
    head: 'PILIH RAPOR SUMATIF',
    needs: 'hasNilaiSumatif',
  },
} as const

type Props = {
  studentName: string
  documentType: keyof typeof documents
  /**
   * May be left out; it then counts as empty, and the panel says that no semester has been
   * recorded.
   */
  semesterList?: RiwayatSemesterEntry[]
  isLoading?: boolean
  onSelectSemester: (entry: RiwayatSemesterEntry) => void
  className?: string
}

/** A student's semesters. Those without grades are locked. */
export const SemesterDocumentPicker = memo(function SemesterDocumentPicker(props: Props) {
  const { studentName, documentType, semesterList = [], isLoading = false, onSelectSemester, className } = props
  const { label, title, head, needs } = documents[documentType]
  const [isOpen, open] = useState(false)
  // The panel is anchored to this button, so the ref must stay on it.
  const button = useRef<HTMLButtonElement>(null)
  // With 3 of 5 semesters ready the button shows 3 and the panel "3 dari 5 Tersedia". At 0 the
  // button leaves the number out, but it still opens the panel.
  const available = semesterList.filter((entry) => entry[needs]).length

  // Closes the panel before telling the caller, so it is not left open over whatever the caller
  // shows next.
  function choose(entry: RiwayatSemesterEntry) {
    open(false)
    onSelectSemester(entry)
  }

  // Ready and locked semesters stay mixed in the order given. `semesterNumber` is the key, so it
  // must be unique within one student's list.
  return (
    <>
      <AppButton
        ref={button}
        variant={documentType === 'RAPOR_SEMESTER' ? 'ecosystemSubtle' : 'outline'}
        size="xs"
        className={className}
        title={`${title} untuk ${studentName}`}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        isLoading={isLoading}
        onClick={() => open(!isOpen)}
      >
        {label}
        {available > 0 && <span className="font-normal tabular-nums">{available}</span>}
        <ChevronDown className={clsx('transition-transform', isOpen && 'rotate-180')} aria-hidden />
      </AppButton>
      {isOpen && (
        <Floating anchor={button} role="dialog" aria-label={head} className="w-72" onClose={() => open(false)}>
          <div className="sticky top-0 border-b bg-raised px-3 py-2 text-xs">
            <p className="flex justify-between gap-2">
              <span className="font-semibold">{head}</span>
              <span className="text-muted">{`${available} dari ${semesterList.length} Tersedia`}</span>
            </p>
            <p className="truncate text-sm text-muted">{studentName}</p>
          </div>
          <div className="max-h-[calc(80dvh-3.5rem)] overflow-y-auto p-1">
            {!semesterList.length && <p className="px-2 py-3 text-sm text-muted">Belum ada data semester tercatat</p>}
            {semesterList.map((entry) =>
              entry[needs] ? (
                <Available key={entry.semesterNumber} entry={entry} onChoose={() => choose(entry)} />
              ) : (
                <Locked key={entry.semesterNumber} entry={entry} />
              ),
            )}
          </div>
        </Floating>
      )}
    </>
  )
})

/**
 * Both kinds of entry share these classes, so that they line up in the panel.
 */
const line = 'grid w-full rounded-md px-2 py-1.5 text-left text-sm hover:bg-hover'
const top = 'flex items-center justify-between gap-2 text-base font-medium'

/**
 * The number of graded subjects is left out when it is 0, though the entry is still offered, since
 * the flag alone decides that.
 */
const Available = ({ entry, onChoose }: { entry: RiwayatSemesterEntry; onChoose: () => void }) => (
  <button type="button" className={line} onClick={onChoose}>
    <span className={top}>
      {entry.semesterNama} <Badge variant="success">Siap Cetak</Badge>
    </span>
    <span className="text-muted">{`${entry.tingkatLabel} • T.A. ${entry.tahunPelajaranTahun}`}</span>
    {entry.totalMapelDinilai > 0 && (
      <span className="text-success-ink">{`✓ ${entry.totalMapelDinilai} Mata Pelajaran Terisi`}</span>
    )}
  </button>
)

/**
 * Stays a working button rather than a disabled one, so a tap can show the reason where a tooltip
 * cannot be hovered. It neither closes the panel nor calls `onSelectSemester`. An empty
 * `statusLabel` is replaced by a general text in each of the three places.
 */
function Locked({ entry }: { entry: RiwayatSemesterEntry }) {
  const { semesterNama, tingkatLabel, tahunPelajaranTahun, statusLabel } = entry
  return (
    <button
      type="button"
      className={`${line} text-muted`}
      title={`🔒 ${semesterNama} Terkunci: ${statusLabel || 'Nilai belum diinput'}`}
      onClick={() =>
        toastWarning(`${semesterNama} (${tingkatLabel}): ${statusLabel || 'Nilai belum diinput ke sistem'}`)
      }
    >
      <span className={top}>
        <span className="flex items-center gap-1.5">
          <Lock className="size-3.5" aria-hidden /> {semesterNama}
        </span>
        <Badge>{tingkatLabel}</Badge>
      </span>
      <span>T.A. {tahunPelajaranTahun}</span>
      <span>🔒 {statusLabel || 'Nilai belum tersedia'}</span>
    </button>
  )
}
