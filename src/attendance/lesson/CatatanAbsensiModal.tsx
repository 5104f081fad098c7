/*
 * Shows a small dialog that asks for a note on an absence and hands it to the caller to store. The
 * outer component picks the label and colour for the status and holds the saving flag; the inner
 * form holds the text and runs the save. The dialog closes itself only after onSubmit has
 * resolved, so a rejected save leaves the text in place for another try.
 */
import clsx from 'clsx'
import { useId, useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { Label } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

type Reasons = { label: string; variant: BadgeVariant; quick: string[] }

/**
 * A status without an entry here still works: its own code becomes the label, the badge turns
 * indigo and no quick reasons are offered.
 */
const reasons: Record<string, Reasons> = {
  SAKIT: { label: 'Sakit', variant: 'amber', quick: ['Demam & Flu', 'Surat Dokter', 'Sakit Perut', 'Rawat Inap'] },
  IZIN: {
    label: 'Izin',
    variant: 'blue',
    quick: ['Acara Keluarga', 'Keperluan Keluarga', 'Keluarga Berduka', 'Mudik'],
  },
  DISPEN: {
    label: 'Dispensasi',
    variant: 'purple',
    quick: ['Tugas Sekolah', 'Lomba / Kompetisi', 'Kegiatan Organisasi', 'Latihan Event'],
  },
}

type Props = {
  onClose: () => void
  studentName: string
  /** `SAKIT`, `IZIN` or `DISPEN` */
  status: string
  /** Stores the status with this note. The dialog stays open when that fails. */
  onSubmit: (note: string) => Promise<unknown>
}

/** Asks why a student is away, before that is recorded. */
export function CatatanAbsensiModal(props: Props) {
  const { status, onClose } = props
  const { label, variant } = reasons[status] ?? { label: status, variant: 'indigo' }
  // Held here and not in the form, because the dialog frame needs it too: it blocks closing while
  // the note is on its way.
  const [isSaving, setSaving] = useState(false)
  return (
    <Modal
      title={
        <span className="flex flex-wrap items-center gap-2">
          Alasan {label} <Badge variant={variant}>{label}</Badge>
        </span>
      }
      size="sm"
      zIndex={120}
      disableClose={isSaving}
      onClose={onClose}
    >
      <Form {...props} isSaving={isSaving} setSaving={setSaving} />
    </Modal>
  )
}

type FormProps = Props & { isSaving: boolean; setSaving: (isSaving: boolean) => void }

function Form({ studentName, status, isSaving, setSaving, onClose, onSubmit }: FormProps) {
  const quick = reasons[status]?.quick ?? []
  // A quick reason replaces the whole text instead of adding to it. Its button is highlighted only
  // on an exact match: Mudik typed by hand lights it up, Mudik besok does not.
  const [note, write] = useState('')
  const id = useId()

  async function save() {
    setSaving(true)
    try {
      // The note may be empty, since nothing here requires one. A rejection skips onClose below.
      await onSubmit(note.trim())
      onClose()
    } catch (error) {
      // The error ends here, so any message to the user has to come from onSubmit.
      console.error('Submit catatan error:', error)
    } finally {
      setSaving(false)
    }
  }
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault()
        if (!isSaving) void save()
      }}
    >
      <p className="mb-3 font-medium">{studentName}</p>
      <Label htmlFor={id}>Keterangan / Alasan Tambahan</Label>
      <Textarea
        id={id}
        rows={3}
        data-autofocus
        value={note}
        placeholder={`Contoh: ${quick[0] ?? 'Alasan ketidakhadiran...'}`}
        onChange={({ target }) => write(target.value)}
      />
      {quick.length > 0 && (
        <fieldset className="mt-3">
          <legend className="mb-1.5 text-sm text-muted">Pilih Alasan Cepat:</legend>
          <div className="flex flex-wrap gap-2">
            {quick.map((reason) => (
              <AppButton
                key={reason}
                variant="outline"
                size="sm"
                className={clsx(note === reason && 'border-pick-line bg-pick-soft text-pick-ink')}
                onClick={() => write(reason)}
              >
                {reason}
              </AppButton>
            ))}
          </div>
        </fieldset>
      )}
      <ModalFooter>
        <AppButton variant="outline" disabled={isSaving} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton type="submit" isLoading={isSaving}>
          {isSaving ? 'Menyimpan...' : 'Simpan Status'}
        </AppButton>
      </ModalFooter>
    </form>
  )
}
