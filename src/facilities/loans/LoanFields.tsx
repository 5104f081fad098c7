/*
 * Draws the inputs for the borrower, the day and the note, shared by the request dialog and the
 * scan counter. It keeps no state: an edit goes up as a function from the present terms to the
 * next, and the owner's state setter applies it. The borrower picker appears for loan managers
 * alone, since a loan without a borrower is the user's own.
 */
import { getTenantToday } from '@/core/time'
import type { Person } from '@/pickers/personSearch'
import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'

import type { LoanTerms } from './loanForm'

/**
 * `onChange` takes an updater, not finished terms, so a `useState` setter can be passed in as it
 * is.
 */
type Props = { terms: LoanTerms; isManager: boolean; onChange: (change: (terms: LoanTerms) => LoanTerms) => void }

/**
 * The first filled name and the first filled number win, and empty strings are skipped: with only
 * `full_name` "Ani" set, the result is "Ani (Staff)".
 */
const nameOf = ({ nama_siswa, nama_guru, full_name, nis, nip }: Person & { full_name?: string }) =>
  `${nama_siswa || nama_guru || full_name} (${nis || nip || 'Staff'})`

/** Who borrows, until when, and what for. */
export function LoanFields({ terms, isManager, onChange }: Props) {
  // A card's owner is found a moment later, while typing has gone on.
  const change = (changed: Partial<LoanTerms>) => onChange((now) => ({ ...now, ...changed }))
  // The day may stay open: an emptied date input gives '', which `requestFor` leaves out of the
  // request.
  return (
    <>
      {isManager && (
        <FieldFrame label="Peminjam (Guru / Siswa)" required>
          <SmartStudentPicker
            mode="universal"
            scope="global"
            placeholder="Scan RFID atau ketik nama/NIS/NIP..."
            onSelect={(borrower) => change({ borrower })}
          />
          {terms.borrower && (
            <p role="status" className="rounded-md bg-work-soft px-3 py-2 font-medium text-work-ink">
              Terpilih: {nameOf(terms.borrower)}
            </p>
          )}
        </FieldFrame>
      )}
      <AppInput
        type="date"
        label="Rencana Pengembalian"
        min={getTenantToday()}
        value={terms.day}
        onChange={({ target }) => change({ day: target.value })}
      />
      <Textarea
        label="Catatan / Keperluan"
        placeholder="Entry keperluan peminjaman..."
        value={terms.note}
        onChange={({ target }) => change({ note: target.value })}
      />
    </>
  )
}
