/*
 * Shows the dialog in which a question bank is made or edited, in two steps: whom it is for, then
 * its title, code and settings. The state, the checks and the saving live in useBankForm; the
 * components here read its result and send back partial changes, through retarget in the first
 * step and rename in the second. One button calls submit in both steps, and the form decides from
 * its current step what that means. A new bank can also come from an earlier event, which ends the
 * dialog in the same way as a save.
 */
import { formatTingkatLabel } from '@/exams/exam-kinds/rules'
import type { BankSoal } from '@/exams/rules'
import { GuruSelect } from '@/pickers/selects'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { EarlierBanks } from './Rollover'
import { type BankPreset, distinct, unitsByName } from './rules'
import { OwnTargets, SharedTargets } from './TargetSection'
import { useBankForm } from './useBankForm'

/**
 * With a bank the dialog edits it; without one it makes a new bank, for which the preset supplies
 * the starting values.
 */
type Props = { bank?: BankSoal; preset?: BankPreset; onSuccess?: () => void; onClose: () => void }
/**
 * Derived from the hook, so both steps follow a change in what it returns without a second
 * declaration to keep in line.
 */
type Form = ReturnType<typeof useBankForm>

/** Makes or changes a bank: first whom it is for, then its name and settings. */
export default function CbtBankSoalFormModal({ bank, preset = {}, onSuccess, onClose }: Props) {
  // Tells the caller first and closes afterwards. It is given both to the form and to the list of
  // earlier banks, so either way of getting a bank finishes alike.
  function done() {
    onSuccess?.()
    onClose()
  }
  const form = useBankForm(bank, preset, done)
  const { step, target } = form
  // Wraps the ways out of the dialog: its own close control and "Batal" in step one. "Kembali" in
  // step two is not wrapped, as it keeps the dialog open and the form's state with it.
  const guard = useDiscardGuard(form.isChanged, form.isSaving)
  return (
    <Modal
      title={bank ? 'Edit Bank Soal' : 'Buat Bank Soal'}
      description={step === 1 ? 'Langkah 1 dari 2: sasaran' : 'Langkah 2 dari 2: identitas dan pengaturan'}
      size="3xl"
      onClose={() => guard(onClose)}
    >
      {step === 1 ? <TargetStep form={form} /> : <IdentityStep form={form} />}
      {step === 1 && !bank && target.mapel_id && (
        <EarlierBanks guruId={target.guru_id} mapelId={target.mapel_id} tingkat={target.tingkat} onTaken={done} />
      )}
      <ModalFooter>
        <AppButton variant="outline" onClick={() => (step === 1 ? guard(onClose) : form.back())}>
          {step === 1 ? 'Batal' : 'Kembali'}
        </AppButton>
        <AppButton isLoading={form.isSaving} disabled={form.facts.read.isLoading} onClick={form.submit}>
          {step === 1 ? 'Lanjut' : 'Simpan Bank Soal'}
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

const modes = [
  { value: 'MANDIRI_GURU', label: 'Ulangan mandiri guru' },
  { value: 'TERPUSAT_MASSAL', label: 'Ujian serentak (panitia)' },
] as const

/**
 * The values are real booleans, so the chosen one goes into isShared without conversion.
 */
const scripts = [
  { value: false, label: 'Naskah Mandiri' },
  { value: true, label: 'Naskah Bersama (Master MGMP)' },
]

/**
 * Each field passes on just the part that changed and shows what the form makes of it. An exam of
 * the committee asks for its kind, a teacher's own test for a teaching unit. The grade list adds
 * the target's own grade, so a bank in XII stays readable where the form offers X and XI; an empty
 * grade is filtered out. The class or major section waits for a subject, a grade and loaded data,
 * but a failed read is reported without them.
 */
function TargetStep({ form }: { form: Form }) {
  const { target, facts, mapel, viewer, retarget } = form
  // Offers the active units of the chosen teacher. The unit already set is kept even if it is
  // inactive or belongs to someone else; otherwise the select would have no option for its current
  // value.
  const units = facts.rows
    .flatMap((row) => row.UnitPengajaran)
    .filter((unit) => unit.id === target.unit_pengajaran_id || (unit.is_active && unit.guru_id === target.guru_id))
  // Several classes can have a unit of the same name, and one of them is offered. Passing the
  // current id makes that one win: if units 0 and 2 are both called Fisika and 2 is set, 2 is
  // listed.
  const offered = unitsByName(units, [target.unit_pengajaran_id])
  // Both components take the same props, so the choice is made once here. The capital letter is
  // needed for JSX to treat the variable as a component.
  const Targets = target.isShared ? SharedTargets : OwnTargets
  return (
    <>
      <ModalBody>
        <FieldFrame label="Keperluan">
          <Select options={modes} value={target.mode} onChange={(mode) => retarget({ mode })} />
        </FieldFrame>
        {target.mode === 'TERPUSAT_MASSAL' ? (
          <FieldFrame label="Jenis Asesmen">
            <Select
              options={form.kinds.map(({ key, singkatan, namaResmi }) => ({
                value: key,
                label: `${singkatan} - ${namaResmi}`,
              }))}
              value={target.kind}
              onChange={(kind) => retarget({ kind })}
            />
          </FieldFrame>
        ) : (
          <FieldFrame label="Unit Pengajaran">
            <Select
              options={[
                { value: '', label: 'Tanpa unit' },
                ...offered.map(({ id, nama_unit }) => ({ value: id, label: nama_unit })),
              ]}
              value={target.unit_pengajaran_id}
              onChange={(unit_pengajaran_id) => retarget({ unit_pengajaran_id })}
            />
          </FieldFrame>
        )}
        <FieldFrame label="Mata Pelajaran" required>
          <SearchableSelect
            options={mapel.options}
            isLoading={mapel.isLoading}
            isError={mapel.isError}
            refetch={mapel.refetch}
            placeholder="Pilih mata pelajaran"
            emptyMessage="Tidak ditemukan."
            value={target.mapel_id}
            onChange={(mapel_id) => retarget({ mapel_id })}
          />
        </FieldFrame>
        <FieldFrame label="Tingkat" required>
          <Select
            options={distinct([...form.grades, target.tingkat])
              .filter(Boolean)
              .map((value) => ({ value, label: formatTingkatLabel(value) }))}
            placeholder="Pilih tingkat"
            value={target.tingkat}
            onChange={(tingkat) => retarget({ tingkat })}
          />
        </FieldFrame>
        {(viewer.isManager || !viewer.guruId) && (
          <FieldFrame label="Guru Penyusun" required>
            <GuruSelect value={target.guru_id} onChange={(guru_id) => retarget({ guru_id })} />
          </FieldFrame>
        )}
        <FieldFrame label="Jenis Naskah">
          <Select options={scripts} value={target.isShared} onChange={(isShared) => retarget({ isShared })} />
        </FieldFrame>
      </ModalBody>
      <div className="mt-4 grid gap-2">
        <FailedRead query={facts.read} name="Data kelas dan bank soal" />
        {target.mapel_id && target.tingkat && !facts.read.isLoading && (
          <>
            <Targets target={target} facts={facts} onChange={retarget} />
            {facts.complaint && (
              <AppAlert variant="warning" size="sm">
                {facts.complaint}
              </AppAlert>
            )}
          </>
        )}
      </div>
    </>
  )
}

/**
 * Has no state of its own: each input sends one field to rename. The duration arrives as the text
 * of the input, and 10 to 300 are limits for the browser's number field, which do not alter what
 * is typed.
 */
const IdentityStep = ({ form: { identity, rename } }: { form: Form }) => (
  <ModalBody>
    <div className="sm:col-span-2">
      <AppInput
        label="Judul Bank Soal"
        required
        value={identity.judul}
        onChange={({ target }) => rename({ judul: target.value })}
      />
    </div>
    <AppInput
      label="Kode Bank Soal"
      required
      value={identity.kode_bank}
      onChange={({ target }) => rename({ kode_bank: target.value })}
    />
    <AppInput
      label="Durasi (menit)"
      type="number"
      min={10}
      max={300}
      value={identity.alokasi_menit}
      onChange={({ target }) => rename({ alokasi_menit: target.value })}
    />
    <Checkbox label="Acak urutan soal" checked={identity.acak_soal} onChange={(acak_soal) => rename({ acak_soal })} />
    <Checkbox label="Acak urutan opsi" checked={identity.acak_opsi} onChange={(acak_opsi) => rename({ acak_opsi })} />
  </ModalBody>
)
