/*
 * Shows a dialog in two stages, switched by whether a student is selected: a picker first, then
 * the permit's fields. It holds no form state of its own. Each value comes in through the props
 * and each change goes back through a callback, so the dialog moves on only once the caller has
 * stored the change. Submitting hands the form event to the caller, which does the saving and
 * reports progress through `savingPermit`.
 */
import { X } from 'lucide-react'
import { useId, type SyntheticEvent } from 'react'

import { useJenjang } from '@/academic/state'
import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Switch } from '@/ui/controls/Switch'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { Initial } from './PermitParts'
import { enrolledAs, TYPED_REASON, type PermitType, type PersonaMode, type PickedStudent } from './rules'

/**
 * `onSubmit` receives the raw form event, and nothing here calls preventDefault, so keeping the
 * browser from submitting the form itself is up to the handler. `onSelectStudent(null)` is the way
 * back to the picker; the type and the reason stay as the caller holds them.
 */
type Props = {
  onClose: () => void
  selectedStudent: PickedStudent | null
  onSelectStudent: (student: PickedStudent | null) => void
  tipeIzin: PermitType
  onTipeIzinChange: (type: PermitType) => void
  alasan: string
  onAlasanChange: (reason: string) => void
  quickReasons: string[]
  onSubmit: (event: SyntheticEvent) => void
  savingPermit: boolean
  enablePrint: boolean
  onEnablePrintChange: (isOn: boolean) => void
  personaMode: PersonaMode
  accentColor: string
}

/**
 * These three objects are shared by both lists below, and PermitFields drops the department type
 * by comparing with `department` itself. A copy with the same value would slip through that
 * filter.
 */
const temporary = { value: 'IZIN_KELUAR', label: 'IZIN KELUAR SEMENTARA' } as const
const department = { value: 'IZIN_JURUSAN', label: 'IZIN JURUSAN' } as const
const home = { value: 'PULANG_AWAL', label: 'PULANG AWAL' } as const
/**
 * The same three types for both personas, in a different order: a department finds its own type
 * first, the main desk finds the temporary exit first.
 */
const types = { UTAMA: [temporary, department, home], JURUSAN: [department, temporary, home] }

/** First the student, then his permit. The caller keeps the values and saves them. */
export function ExitPermitFormModal(props: Props) {
  // `student` goes to PermitFields as a prop of its own, because the check for null below narrows
  // this variable and not the field inside `props`.
  const { onClose, selectedStudent: student, onSelectStudent, personaMode } = props
  return (
    <Modal
      title={personaMode === 'JURUSAN' ? 'Form Rujukan Izin Jurusan' : 'Form Surat Izin Keluar Siswa'}
      size="lg"
      onClose={onClose}
    >
      {student ? (
        <PermitFields {...props} student={student} />
      ) : (
        <SmartStudentPicker
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- the card reader types into it
          autoFocus
          aria-label="Siswa"
          placeholder="Scan RFID/QR atau Ketik Nama / NIS Siswa..."
          onSelect={onSelectStudent}
        />
      )}
    </Modal>
  )
}

function PermitFields({ student, ...props }: Props & { student: PickedStudent }) {
  const { alasan, onAlasanChange, enablePrint, savingPermit } = props
  const { siswa, kelas } = enrolledAs(student)
  // The Set makes sure that TYPED_REASON is offered exactly once, even when `quickReasons` already
  // holds it. The quick choice has no state: it is worked out from `alasan`. With 'Sakit' among
  // the reasons, the text 'Sakit' shows that choice, and typing on to 'Sakit perut' turns it to
  // TYPED_REASON. Picking TYPED_REASON empties the text, so that the label itself is not saved as
  // a reason.
  const reasons = [...new Set([...props.quickReasons, TYPED_REASON])]
  // A school level without majors isn't offered the department type, whichever persona is at the
  // desk.
  const { hasMajors } = useJenjang()
  // Ties the label to the switch, so that a click on the text works too; a fixed id could clash
  // with another one on the page.
  const switchId = useId()
  return (
    <form onSubmit={props.onSubmit}>
      <div className="grid grid-cols-1 gap-3.5">
        <div
          className={`flex items-center gap-3 rounded-md px-3 py-2 ${props.accentColor === 'emerald' ? 'bg-emerald-soft' : 'bg-indigo-soft'}`}
        >
          <Initial name={siswa.nama_siswa} />
          <div className="min-w-0 grow">
            <p className="font-semibold">{siswa.nama_siswa}</p>
            <p className="text-sm">
              NIS: {siswa.nis || '-'} • Kelas: {kelas.nama_kelas || '-'}
            </p>
          </div>
          <IconButton label="Ganti Siswa Terpilih" icon={X} onClick={() => props.onSelectStudent(null)} />
        </div>
        <FieldFrame label="Tipe Izin" required>
          <Select<PermitType>
            options={types[props.personaMode].filter((type) => hasMajors || type !== department)}
            value={props.tipeIzin}
            onChange={props.onTipeIzinChange}
          />
        </FieldFrame>
        <FieldFrame label="Alasan Cepat">
          <Select
            options={reasons.map((reason) => ({ value: reason, label: reason }))}
            value={reasons.includes(alasan) ? alasan : TYPED_REASON}
            onChange={(reason) => onAlasanChange(reason === TYPED_REASON ? '' : reason)}
          />
        </FieldFrame>
        <Textarea
          label="Detail Alasan / Catatan Piket"
          required
          placeholder="Tuliskan alasan izin..."
          value={alasan}
          onChange={({ target }) => onAlasanChange(target.value)}
        />
        <div className="flex items-center gap-3">
          <Switch id={switchId} checked={enablePrint} onCheckedChange={props.onEnablePrintChange} />
          <label htmlFor={switchId}>
            {enablePrint ? '🖨️ Cetak Slip Fisik Otomatis' : '🚫 Simpan Tanpa Cetak Slip'}
          </label>
        </div>
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={props.onClose}>
          Batal
        </AppButton>
        <AppButton type="submit" isLoading={savingPermit}>
          {savingPermit ? 'Menyimpan...' : enablePrint ? 'Simpan & Cetak Slip' : 'Simpan Izin'}
        </AppButton>
      </ModalFooter>
    </form>
  )
}
