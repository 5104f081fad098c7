/*
 * Lets the user adjust the place, the date and the two signers of the supervisor matrix. It keeps
 * no state of its own: each keystroke goes to the caller through onChange and comes back in the
 * signing prop, so the paper behind it follows at once. The finish button therefore only closes
 * the panel.
 */
import type { SignerBlock } from '@/print/signers/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { DigitalSignatureField } from '@/ui/dialog/DigitalSignatureField'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

/**
 * The date is display text, already formatted and freely editable, so it must not be parsed or
 * compared as a date.
 */
export type Signing = { city: string; date: string; waka: SignerBlock; kepsek: SignerBlock }

type Props = {
  signing: Signing
  /**
   * Carries only the changed top-level keys. The caller merges them shallowly, so a signer has to
   * be passed as a complete block.
   */
  onChange: (change: Partial<Signing>) => void
  onReset: () => void
  onClose: () => void
}
/**
 * The small shape that input and textarea change events share, so one handler serves both
 * controls.
 */
type Typing = { target: { value: string } }

/**
 * Each who is a key of Signing and selects the block that its fieldset edits. The role and name
 * objects are spread into the controls as props.
 */
const signers = [
  {
    who: 'waka',
    legend: 'Waka. Bidang Kurikulum',
    role: { label: 'Label Jabatan', placeholder: 'Waka. Bidang Kurikulum,' },
    name: { label: 'Nama Pejabat', placeholder: 'Nama Waka Kurikulum' },
    nip: 'NIP (opsional)',
    signature: 'TTD Digital Waka Kurikulum',
  },
  {
    who: 'kepsek',
    legend: 'Pengesah (Kepala Sekolah)',
    role: { label: 'Label Pengesahan', placeholder: 'Mengetahui,\nKepala Sekolah' },
    name: { label: 'Nama Kepala Sekolah' },
    nip: 'NIP Kepala Sekolah',
    signature: 'TTD Digital Kepala Sekolah',
  },
] as const

/** Holds for this printout only. */
export function CbtMatrixPengawasSignersDrawer({ signing, onChange, onReset, onClose }: Props) {
  return (
    <Modal title="Pengaturan Penandatangan & Titimangsa" size="2xl" closeLabel="Tutup Panel" onClose={onClose}>
      <div className="grid gap-4 sm:grid-cols-2">
        <fieldset className="grid grid-cols-2 gap-4 sm:col-span-2">
          <legend className="mb-2 font-semibold">Titimangsa Dokumen</legend>
          <AppInput
            label="Kota / Tempat"
            placeholder="Bandung"
            value={signing.city}
            onChange={({ target }) => onChange({ city: target.value })}
          />
          <AppInput
            label="Tanggal"
            placeholder="30 November 2026"
            value={signing.date}
            onChange={({ target }) => onChange({ date: target.value })}
          />
        </fieldset>
        {signers.map(({ who, legend, role, name, nip, signature }) => {
          const signer = signing[who]
          // Builds the value and the handler for one text field of this signer. The empty string
          // stands in for a missing value, so the input stays controlled from the first render.
          const typed = (field: 'roleTitle' | 'personName' | 'nip') => ({
            value: signer[field] ?? '',
            // Spreading the signer keeps its other fields. Without that, typing a NIP would drop
            // the name and the signature image in the caller's shallow merge.
            onChange: ({ target }: Typing) => onChange({ [who]: { ...signer, [field]: target.value } }),
          })
          return (
            <fieldset key={who} className="grid content-start gap-3">
              <legend className="mb-2 font-semibold">{legend}</legend>
              <Textarea rows={2} {...role} {...typed('roleTitle')} />
              <AppInput {...name} {...typed('personName')} />
              <AppInput label={nip} placeholder="NIP. 19..." {...typed('nip')} />
              <DigitalSignatureField
                label={signature}
                penName={signer.personName}
                value={signer.signatureImage}
                onChange={(signatureImage) => onChange({ [who]: { ...signer, signatureImage } })}
              />
            </fieldset>
          )
        })}
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onReset}>
          Reset Struktur Otomatis
        </AppButton>
        <AppButton onClick={onClose}>Selesai</AppButton>
      </ModalFooter>
    </Modal>
  )
}
