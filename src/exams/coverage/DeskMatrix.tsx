/*
 * Puts the coverage matrix on the committee's desk for one grade, with personal reminders and a
 * dialog for sharing. The matrix is computed from the desk's own assignments and banks, and its
 * result serves both the table and the group message. Phones, history and sender come from the
 * parent, so this component keeps no more than whether the dialog is open.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { copyText } from '@/core/clipboard'
import { buildWaChatLink } from '@/core/links'
import { useAuthStore } from '@/core/session'
import type { Desk } from '@/exams/desk/rules'
import { openReminder } from '@/exams/reminders'
import type { NudgeHistory } from '@/exams/rules'
import { recordCbtNudge } from '@/exams/state'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { CbtClassSubjectMatrix } from './CbtClassSubjectMatrix'
import {
  computeClassSubjectMatrix,
  deskReminderOf,
  matrixGroupText,
  matrixLinkOf,
  teacherOf,
  type MatrixCell,
} from './rules'

/**
 * `history` is only read here. After a reminder, a cell changes its look once the parent passes a
 * newer one.
 */
type Props = { desk: Desk; tingkat: number; phones: Record<string, string>; history: NudgeHistory; sender: string }

export default function DeskMatrix({ desk, tingkat, phones, history, sender }: Props) {
  const school = useAuthStore(({ user }) => user?.tenant?.name)
  const [isSharing, share] = useState(false)
  const matrix = computeClassSubjectMatrix({
    rawGuruMapel: desk.assignments,
    bankList: desk.banks,
    tingkat,
    guruPhoneMap: phones,
  })

  // The message is offered in any case, but recorded only for a cell with a target, as that id is
  // the key of the record. The same `sender` signs the text and the record.
  function nudgeMatrixCell(cell: MatrixCell) {
    const unknown = 'belum terdaftar di data guru. Membuka tautan umum WhatsApp...'
    openReminder(teacherOf(cell), cell.guruPengampuPhone, deskReminderOf(cell, sender), unknown)
    if (cell.targetId) recordCbtNudge(cell.targetId, sender, desk.scope)
  }

  return (
    <>
      <CbtClassSubjectMatrix
        matrix={matrix}
        history={history}
        onNudge={nudgeMatrixCell}
        actions={
          <AppButton variant="outline" onClick={() => share(true)}>
            Bagikan Tautan
          </AppButton>
        }
      />
      {isSharing && (
        <CbtMatrixShareModal
          link={matrixLinkOf(tingkat)}
          message={matrixGroupText(matrix, { school, event: desk.event?.nama_event })}
          onClose={() => share(false)}
        />
      )}
    </>
  )
}

/**
 * Link and message are shared separately: the copy button takes the link alone, the WhatsApp
 * button the message as previewed. It is mounted anew at each opening, so `isCopied` starts out
 * false.
 */
function CbtMatrixShareModal({ link, message, onClose }: { link: string; message: string; onClose: () => void }) {
  const [isCopied, setCopied] = useState(false)
  // Handles its own failure, which lets the button ignore the promise.
  async function copy() {
    try {
      await copyText(link)
    } catch {
      // Leaves before the state is set, so the button cannot read "Tersalin" after a failed copy.
      // The `void` makes the early return give undefined, whatever the toast returns.
      return void toast.error('Gagal menyalin tautan')
    }
    toast.success('Tautan berhasil disalin ke clipboard!')
    setCopied(true)
    // After two seconds the label goes back to "Salin", showing that the link can be copied again.
    setTimeout(() => setCopied(false), 2000)
  }
  return (
    <Modal title="Bagikan Matriks Kesiapan" size="xl" onClose={onClose}>
      <div className="grid grid-cols-1 gap-3">
        <p>
          Tautan ini dapat diakses secara publik oleh seluruh Dewan Guru tanpa perlu login untuk memantau kelengkapan
          soal:
        </p>
        <div className="grid grid-cols-[1fr_auto] gap-2">
          <AppInput aria-label="Tautan publik" readOnly value={link} />
          <AppButton variant="outline" onClick={() => void copy()}>
            {isCopied ? 'Tersalin' : 'Salin'}
          </AppButton>
        </div>
        <p className="max-h-60 overflow-auto rounded-md bg-sunken p-3 text-sm break-words whitespace-pre-wrap select-text">
          {message}
        </p>
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Tutup
        </AppButton>
        <AppButton onClick={() => window.open(buildWaChatLink('', message), '_blank', 'noopener')}>
          Kirim ke Grup WhatsApp
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
