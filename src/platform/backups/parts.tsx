/*
 * Renders the building blocks of the backup pages: options with an explanation, the drop area for
 * a bundle, the facts read from its manifest, the progress of a job and the fields for a copy.
 * None of them holds state: values come in as props, and changes leave through `onPick` and
 * `onChange`.
 */
import { platformDomain } from '@/core/platform'
import { Facts } from '@/ui/cards/Facts'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FileDrop } from '@/ui/controls/FileDrop'
import { Progress } from '@/ui/feedback/Progress'

import { contentsOf, type BundleManifest } from './rules'

/**
 * All but `text` is passed straight on to the `Checkbox`.
 */
type InclusionProps = {
  label: string
  text: string
  checked: boolean
  onChange: (isOn: boolean) => void
  disabled: boolean
}

/** Whether a bundle holds something, and what that is. */
export const Inclusion = ({ text, ...box }: InclusionProps) => (
  <div>
    <Checkbox {...box} />
    <p className="text-sm text-muted">{text}</p>
  </div>
)

type DropProps = { isInspecting: boolean; disabled?: boolean; onPick: (file: File) => void }

/**
 * The area is closed while a bundle is being inspected, even if the caller leaves `disabled` out,
 * so a second file cannot be picked meanwhile.
 */
export const BundleDrop = ({ isInspecting, disabled, onPick }: DropProps) => (
  <FileDrop
    fileLabel="Berkas cadangan"
    accept=".kelvora,.zip"
    title={isInspecting ? 'Memeriksa paket cadangan...' : 'Pilih atau letakkan berkas cadangan di sini'}
    hint="Berkas .kelvora atau .zip"
    disabled={isInspecting || disabled}
    onPick={onPick}
  />
)

export function ManifestFacts({ file, manifest }: { file: File; manifest: BundleManifest }) {
  // `contentsOf` fills the gaps, so a manifest without `stats` shows 0 twice instead of failing on
  // `toLocaleString`. In `id-ID`, 12500 reads "12.500".
  const { name, records, media } = contentsOf(manifest)
  return (
    <Facts
      facts={{
        'Sekolah asal': name,
        Berkas: <span className="break-all">{file.name}</span>,
        'Data database': records.toLocaleString('id-ID'),
        'Berkas media': media.toLocaleString('id-ID'),
      }}
    />
  )
}

/**
 * `role="status"` lets screen readers announce new messages without moving the focus.
 */
export const JobProgress = ({ progress, message }: { progress: number; message: string }) => (
  <div role="status" className="grid gap-2">
    <p className="flex justify-between gap-3">
      <span>{message}</span> <b>{progress}%</b>
    </p>
    <Progress value={progress} aria-label="Kemajuan" />
  </div>
)

/**
 * Holds the text as typed. Only the address preview is trimmed and lower-cased: " Baru " stays in
 * the field but previews as "baru".
 */
type Copy = { subdomain: string; name: string }

/** Where a school's copy will live, and what it is called. */
export const CloneFields = ({ copy, onChange }: { copy: Copy; onChange: (copy: Copy) => void }) => (
  <div className="grid gap-3">
    <AppInput
      label="Subdomain Baru"
      autoCapitalize="none"
      value={copy.subdomain}
      onChange={({ target }) => onChange({ ...copy, subdomain: target.value })}
    />
    <AppInput
      label="Nama Sekolah Baru"
      value={copy.name}
      onChange={({ target }) => onChange({ ...copy, name: target.value })}
    />
    <p className="text-sm break-words text-muted">
      Sekolah baru beralamat di {copy.subdomain.trim().toLowerCase() || '…'}.{platformDomain}.
    </p>
  </div>
)
