/*
 * Edits one activity of an intern's day: its time, its text and an optional photo. The form copies
 * the given entry into its own state, or starts blank with the current time, and nothing reaches
 * the caller until save passes the whole entry to onSave. The caller does the writing, reports it
 * back through isPending and decides when to close. Because the state is read from the entry only
 * on mounting, another entry needs a fresh mount.
 */
import { Clock } from 'lucide-react'
import { useState } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { formatTenantDateTime } from '@/core/dates'
import { formatTenantTime, getTenantNow, getTimezoneLabel } from '@/core/time'
import { HubinGoogleDriveUploader } from '@/internship/HubinGoogleDriveUploader'
import type { AbsensiPkl } from '@/internship/placements/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'

import type { PklJournalEntry } from './journal'

/**
 * The day serves only for the date in the heading; it is not changed here.
 */
type Props = {
  day: AbsensiPkl
  /** Without one, a new entry is written. */
  entry?: PklJournalEntry
  isPending: boolean
  studentClassName: string
  /**
   * Gets the time and text as they stand in the form, so the name of the photo follows what has
   * been typed so far.
   */
  generateActivityFileName: (time: string, text: string) => string
  onSave: (entry: PklJournalEntry) => void
  onClose: () => void
}

/**
 * The tenant's clock rather than that of the device, as the text for the time field.
 */
const now = () => formatTenantTime(getTenantNow())

/**
 * The rest, called photo, holds studentClassName and generateActivityFileName, both of which serve
 * the upload. It is not the picture itself, whose address is image_url.
 */
export default function HubinLogbookEditModal({ day, entry, isPending, onSave, onClose, ...photo }: Props) {
  const [time, setTime] = useState(() => entry?.time || now())
  const [text, setText] = useState(entry?.text ?? '')
  const [image_url, setPhoto] = useState(entry?.image_url ?? '')
  const [isUploading, setUploading] = useState(false)
  const isMobile = useIsMobile()
  // A missing text or photo counts as empty on both sides, so an untouched new form is not seen as
  // changed.
  const isChanged = text !== (entry?.text ?? '') || image_url !== (entry?.image_url ?? '')
  const guard = useDiscardGuard(isChanged, isPending)
  // Text of spaces alone does not count. A running upload also blocks saving, as the entry would
  // be stored without its photo.
  const canSave = !!text.trim() && !!time && !isPending && !isUploading
  // Ctrl+Enter or Cmd+Enter in the text calls this too and bypasses the disabled button, so the
  // condition has to be tested here as well.
  const save = () => canSave && onSave({ time, text: text.trim(), image_url })
  return (
    <Modal
      size="lg"
      placement={isMobile ? 'bottom' : 'center'}
      className="max-md:max-h-[92dvh]"
      title="Catat Aktivitas PKL"
      description={`${formatTenantDateTime(day.tanggal || getTenantNow(), { weekday: 'long' })} • ${getTimezoneLabel()}`}
      onClose={() => guard(onClose)}
    >
      <div className="grid gap-3">
        <FieldFrame label="Jam Pelaksanaan">
          <div className="flex gap-2">
            <AppInput type="time" value={time} onChange={({ target }) => setTime(target.value)} />
            <AppButton variant="outline" title="Gunakan jam tenant saat ini" onClick={() => setTime(now())}>
              <Clock aria-hidden /> Jam Sekarang
            </AppButton>
          </div>
        </FieldFrame>
        <FieldFrame
          label="Deskripsi Pekerjaan / Aktivitas"
          required
          hint={<p className="text-right">{text.length} karakter</p>}
        >
          <Textarea
            rows={isMobile ? 3 : 4}
            placeholder="Jelaskan secara ringkas aktivitas teknis yang Anda kerjakan, peralatan yang digunakan, atau hasil pekerjaannya..."
            value={text}
            onChange={({ target }) => setText(target.value)}
            onKeyDown={({ key, ctrlKey, metaKey }) => key === 'Enter' && (ctrlKey || metaKey) && save()}
          />
        </FieldFrame>
        <FieldFrame label="Foto Bukti Kegiatan (Opsional)">
          <HubinGoogleDriveUploader
            compact
            label="Ambil / Unggah Foto Bukti"
            customFileName={photo.generateActivityFileName(time, text)}
            folderName={photo.studentClassName}
            value={image_url}
            onChange={setPhoto}
            onBusyChange={setUploading}
          />
        </FieldFrame>
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={isPending} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton isLoading={isPending} disabled={!canSave} onClick={save}>
          Simpan Aktivitas
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
