/*
 * Lets a gate officer write down one passage through the gate: a general, parental or official
 * guest, or a student or teacher who has no card with him. The form's values run through
 * newVisitOf into a visit, visitFault may reject it with a message, and what passes goes to
 * record, which stores it and announces the change to the cache. The five kinds in the select are
 * folded into two form fields, mode and personType, so choose and kind must stay each other's
 * inverse.
 */
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { dataChanged, useWrite } from '@/core/cache'
import { logger } from '@/core/logger'
import type { Person } from '@/pickers/personSearch'
import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { createGateGuestLog } from './api'
import { GuestFields } from './GuestFields'
import { PickedPerson } from './PickedPerson'
import { useGuestBookRights } from './queries'
import {
  blankGuestForm,
  missingNames,
  newVisitOf,
  visitFault,
  type GuestRecord,
  type GuestVisit,
  type NewGuestForm,
} from './rules'

type Props = { onClose: () => void; onSuccess?: (record: GuestRecord) => void }

/**
 * Taken from the keys of missingNames, so a kind added there is at once a valid value here and has
 * its own message for a missing name.
 */
type Kind = keyof typeof missingNames

const kinds: { value: Kind; label: string }[] = [
  { value: 'UMUM', label: 'Tamu umum' },
  { value: 'ORANG_TUA', label: 'Orang tua / wali' },
  { value: 'KHUSUS', label: 'Tamu kedinasan / supervisi' },
  { value: 'SISWA', label: 'Siswa tanpa kartu' },
  { value: 'GURU', label: 'Guru / pegawai tanpa kartu' },
]

/**
 * A kind without a label has no picker: for UMUM the lookup gives undefined, and the frame is left
 * out.
 */
const pickerLabels: Partial<Record<Kind, string>> = { SISWA: 'Siswa', GURU: 'Guru', ORANG_TUA: 'Anak (opsional)' }

/**
 * personType counts only once mode is MANUAL; until then SISWA merely fills the field.
 */
const blank: NewGuestForm = { ...blankGuestForm, mode: 'UMUM', personType: 'SISWA', person: null }

/** Told also where the dialog has been closed meanwhile, or he would be written down twice. */
async function record(visit: GuestVisit) {
  // If this throws, neither the toast nor the cache refresh below is reached.
  const guest = await createGateGuestLog(visit)
  toast.success(`Akses ${visit.nama_tamu} berhasil dicatat`)
  void dataChanged('buku-tamu') // a queue at the gate does not wait until the lists have been read again
  return guest
}

/** Records a visitor, or a student or teacher who passes without a card. */
export default function GuestAccessModal({ onClose, onSuccess }: Props) {
  const { isOffice } = useGuestBookRights()
  // The list of keys is empty because record calls dataChanged itself.
  const save = useWrite(record, [], { failed: 'Gagal mencatat akses' })
  const form = useRecordForm({ schema: z.custom<NewGuestForm>(), blank, save: submit })
  const [mode, personType, person] = useWatch({ control: form.control, name: ['mode', 'personType', 'person'] })
  // MANUAL with personType GURU gives GURU, while mode KHUSUS gives KHUSUS whatever personType
  // holds.
  const kind = mode === 'MANUAL' ? personType : mode

  // Handed to useRecordForm above its own declaration, which works because function declarations
  // are hoisted.
  function submit(values: NewGuestForm) {
    const visit = newVisitOf(values, isOffice ? 'TATA_USAHA' : 'GERBANG')
    const fault = visitFault(visit, missingNames[kind])
    // A fault ends the attempt before anything is sent, and the dialog stays open with what was
    // typed.
    if (fault) return void toast.error(fault)
    save.mutate(visit, {
      onError: (error) => logger.error('Error recording access:', error),
      onSuccess: (guest) => {
        onClose()
        onSuccess?.(guest)
      },
    })
  }

  // SISWA and GURU become MANUAL plus a personType; ORANG_TUA stays a mode of its own, so the
  // guest's name is still asked for beside the optional child.
  function choose(next: Kind) {
    const isOwn = next === 'SISWA' || next === 'GURU'
    form.setValue('mode', isOwn ? 'MANUAL' : next)
    if (isOwn) form.setValue('personType', next)
    // Without this, a student picked under Siswa would still be shown as the choice under Guru.
    form.setValue('person', null)
  }

  // A teacher without nama_siswa falls to nama_guru, and a person without Kelas simply has no
  // class.
  const pick = ({ id, nama_siswa, nama_guru, Kelas }: Person) =>
    form.setValue('person', { id, name: nama_siswa ?? nama_guru ?? '', kelas: Kelas?.nama_kelas })

  return (
    <FormModal
      title="Catat Tamu"
      form={form}
      save={{ isPending: save.isPending, error: null }}
      submitText="Simpan Kunjungan"
      onClose={onClose}
    >
      <FieldFrame label="Jenis Kunjungan" className="col-span-full">
        <Select options={kinds} value={kind} onChange={choose} />
      </FieldFrame>
      {pickerLabels[kind] && (
        <FieldFrame label={pickerLabels[kind]} className="col-span-full">
          {person ? (
            <PickedPerson name={person.name} detail={person.kelas} onClear={() => form.setValue('person', null)} />
          ) : (
            <SmartStudentPicker
              mode={kind === 'GURU' ? 'guru' : 'siswa'}
              placeholder="Ketik nama atau nomor induk..."
              onSelect={pick}
            />
          )}
        </FieldFrame>
      )}
      {mode !== 'MANUAL' ? (
        <TextField form={form} name="nama_tamu" label="Nama Lengkap" required wide />
      ) : (
        !person && <TextField form={form} name="nama_tamu" label="Nama, bila tidak ditemukan" wide />
      )}
      <GuestFields form={form} isOfficial={mode === 'KHUSUS'} />
    </FormModal>
  )
}
