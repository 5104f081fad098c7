/*
 * Shows and edits what one grade sits in one slot. The cell's value is a single string: empty, the
 * id of a subject or bank, or an encoded package of banks by major. Parsing it decides between the
 * subject select and the package summary, and the package dialog can be opened from both. Changes
 * leave through `onChange` as a new string; the cell itself remembers only whether the dialog is
 * open.
 */
import { X } from 'lucide-react'
import { useState } from 'react'

import type { Desk } from '@/exams/desk/rules'
import { inferBankTingkat } from '@/exams/exam-kinds/rules'
import type { ExamDay, ExamSessionSlot } from '@/exams/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'

import { cellKey, encodeMultiJurusanSlot, parseMultiJurusanSlot } from './cells'
import { classesNotCalled } from './generation'
import { MultiJurusanPackageModal } from './MultiJurusanPackageModal'
import { OptionGroup } from './OptionGroup'
import { isWritten, type Department, type MatrixBankOption, type MatrixSubjectOption } from './options'

export type GradeColumn = {
  grade: number
  subjects: MatrixSubjectOption[]
  banks: MatrixBankOption[]
  departments: Department[]
  /**
   * What is already planned for the grade, as subject ids or bank ids; `SubjectChoice` reduces
   * both to subjects.
   */
  placed: string[]
}

type Props = {
  desk: Desk
  day: ExamDay
  slot: ExamSessionSlot
  column: GradeColumn
  value: string
  onChange: (value: string) => void
}

/**
 * Only an option of the select, caught before it could reach `onChange`. It lacks the colon of the
 * stored prefix, so it would not parse as a package.
 */
const PACKAGE = '__MULTI_JURUSAN__'

export function TimetableCell(props: Props) {
  const { desk, day, slot, column, value, onChange } = props
  const { grade, departments } = column
  // Picking the package option merely opens the dialog, so cancelling leaves the old value in
  // place.
  const [isOpen, setOpen] = useState(false)
  // Null also for a package that cannot be read, in which case the subject select appears.
  const config = parseMultiJurusanSlot(value)
  // Looks up each major by id and then by code. The empty array makes `flatMap` leave out majors
  // without a bank, and entries for majors outside the column are not counted.
  const planned = departments.flatMap(({ id, kode }) => config?.assignments[id] || config?.assignments[kode] || [])
  // Chosen banks that are not written yet. With 3 departments, 2 of them assigned and 1 of those
  // unwritten, the badge reads 1/3.
  const lacking = planned.filter((id) => !isWritten(id, column.banks)).length
  // Cuts the plan down to this day, slot and grade, so the classes returned concern this cell
  // alone. The matrix key has to be built from the same indexes as the day and slot beside it, or
  // the lookup would find nothing.
  const unpublished = config
    ? classesNotCalled(desk.sessions, {
        days: [{ ...day, sessions: [slot] }],
        matrix: { [cellKey(day.day_index, slot.session_index, grade)]: value },
        bankList: desk.banks,
        rawGuruMapel: desk.assignments,
        roomMappings: desk.rooms,
      })
    : []
  return (
    <div className="grid grid-cols-1 content-start gap-1">
      <span className="text-xs text-muted lg:hidden">Kelas {grade}</span>
      {config ? (
        <>
          <p className="text-sm font-medium">
            {config.title || 'DDPK Kejuruan'}{' '}
            <Badge variant="info">
              {planned.length - lacking}/{departments.length} Jurusan
            </Badge>
          </p>
          {lacking > 0 && (
            <p className="text-xs text-warning-ink">⚠️ {lacking} jurusan menunggu bank soal dari gurunya</p>
          )}
          {unpublished.length > 0 && (
            <p className="text-xs text-warning-ink">
              ⚠️ Belum terbit untuk {unpublished.join(', ')}. Terbitkan jadwal lagi
            </p>
          )}
          <div className="flex gap-1">
            <AppButton variant="outline" size="sm" onClick={() => setOpen(true)}>
              Atur Paket Jurusan
            </AppButton>
            <IconButton small label="Kosongkan slot sesi ini" icon={X} onClick={() => onChange('')} />
          </div>
        </>
      ) : (
        <SubjectChoice {...props} onChange={(chosen) => (chosen === PACKAGE ? setOpen(true) : onChange(chosen))} />
      )}
      {isOpen && (
        <MultiJurusanPackageModal
          when={`${day.nama_hari} (Hari ${day.day_index}) • ${slot.nama_sesi}`}
          {...{ grade, departments, config }}
          options={column.banks}
          subjects={column.subjects}
          onSave={(saved) => {
            // The dialog works with an object, whereas the timetable stores text, so the package
            // is encoded on its way out.
            onChange(encodeMultiJurusanSlot(saved))
            setOpen(false)
          }}
          onClose={() => setOpen(false)}
        />
      )}
    </div>
  )
}

/**
 * Offers the subjects of the grade that are not planned elsewhere, split by whether they have
 * questions, and tells below the select how far the chosen one has come.
 */
function SubjectChoice({
  desk,
  day,
  slot,
  column: { grade, subjects, banks, departments, placed },
  value,
  onChange,
}: Props) {
  // A cell may name a bank or a subject. A bank `b1` of subject `MTK` gives `MTK`, and so does
  // `MTK` itself, which lets both forms be compared.
  const subjectIn = (cell: string) => banks.find(({ id }) => id === cell)?.mapelId ?? cell
  const own = subjectIn(value)
  const taken = new Set(placed.map(subjectIn))
  // The cell's own subject is normally among the placed ones, so it needs the exception to stay in
  // its own select.
  const free = subjects.filter(({ id }) => id === own || !taken.has(id))
  // An exact bank comes first; otherwise any bank of the subject lends its label and question
  // count.
  const other = banks.find(({ id }) => id === value) ?? banks.find(({ mapelId }) => mapelId === value)
  // A value outside the grade's common subjects is still shown, under the id the cell holds, so
  // that the select finds an option equal to its value. If no bank fits either, nothing is
  // selected and the text below says that questions are awaited.
  const shown = free.find(({ id }) => id === own) ?? (other && { ...other, id: value })
  const offered = shown && !free.some(({ id }) => id === shown.id) ? [shown, ...free] : free
  // A grade without any subjects is not called full; it gets the ordinary prompt.
  const isFull = !value && !offered.length && subjects.length > 0
  // Counts the sessions with this subject and grade across the whole desk, whatever their day or
  // slot.
  const published = desk.sessions.filter(
    ({ BankSoal }) => BankSoal?.mapel_id === own && inferBankTingkat(BankSoal) === grade,
  ).length
  return (
    <>
      <select
        className="control"
        aria-label={`Mata Pelajaran ${day.nama_hari} Sesi ${slot.session_index} Tingkat ${grade}`}
        disabled={isFull && !departments.length} // a package still finds a place
        value={shown?.id ?? ''}
        onChange={({ target }) => onChange(target.value)}
      >
        <option value="">{isFull ? '— Semua Mapel Sudah Terplot —' : '— Pilih Mata Pelajaran —'}</option>
        {departments.length > 0 && (
          <option value={PACKAGE}>
            {grade === 10
              ? '⚡ [Multi-Jurusan] Paket DDPK per Jurusan...'
              : '⚡ [Multi-Jurusan] Paket MPP / Produktif per Jurusan...'}
          </option>
        )}
        <OptionGroup
          label="✅ MAPEL SIAP UJIAN (SOAL TERSEDIA)"
          mark="🟢 "
          options={offered.filter(({ soalCount }) => soalCount)}
        />
        <OptionGroup
          label="⚠️ BELUM DISETOR GURU (0 SOAL)"
          mark="⏳ "
          options={offered.filter(({ soalCount }) => !soalCount)}
        />
      </select>
      {value &&
        (shown?.soalCount ? (
          <p className="text-xs text-success-ink">
            {published ? (
              <>
                <b>✓ Terbit ({published} Ruang)</b> Idempoten ✓
              </>
            ) : (
              `Siap Terbit (${shown.soalCount} Soal)`
            )}
          </p>
        ) : (
          <p
            className="text-xs text-warning-ink"
            title="Mata pelajaran ini belum memiliki butir soal dari guru pengampu (menunggu guru membuat bank soal)"
          >
            ⚠️ Menunggu Setoran Guru (0 Soal)
          </p>
        ))}
    </>
  )
}
