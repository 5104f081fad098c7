/*
 * Shows one signature inside a form, as a picture once there is one and as a dashed placeholder
 * button until then; both open the signing dialog. The signature belongs to the parent: it comes
 * in as `value`, and a new drawing or a removal goes out through `onChange`. The only state held
 * here is whether the dialog is open. Cancelling therefore leaves the old signature untouched,
 * because nothing is reported until the pad saves.
 */
import { BadgeCheck, PenLine } from 'lucide-react'
import { lazy, useState } from 'react'

import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { StoredPhoto } from '@/ui/people/StoredPhoto'
import { mergeClassNames } from '@/ui/theme/classNames'

/**
 * `lazy` wants a module whose default export is the component. The dialog is a named export, so
 * the loaded module is mapped to that shape. The import runs on the first render of the dialog,
 * not with the form.
 */
const DigitalSignaturePadModal = lazy(async () => ({
  default: (await import('./DigitalSignaturePadModal')).DigitalSignaturePadModal,
}))

type Props = {
  label: string
  /** Who signs, where the label does not say it. */
  penName?: string
  /** A drawing, or the place of a stored one. */
  value?: string | null
  /**
   * Gets the saved drawing from the pad, or null when the user removes the signature.
   */
  onChange: (signature: string | null) => void
  disabled?: boolean
  className?: string
}

/** A signature in a form: shows the stored one and opens the pad. */
export function DigitalSignatureField({ label, penName = label, value, onChange, disabled, className }: Props) {
  const [isSigning, sign] = useState(false)
  const open = () => sign(true)
  // An empty `value` counts as no signature, the same as null or undefined. The replace and remove
  // links need both a value and an enabled field, while the large button stays visible but
  // disabled.
  return (
    <div className={mergeClassNames('grid gap-1.5 text-base', className)}>
      <div className="flex flex-wrap items-center gap-x-2 text-sm font-medium">
        <PenLine className="size-4 text-muted" aria-hidden /> {label}
        {value && !disabled && (
          <span className="ml-auto flex items-center gap-2">
            <button type="button" className="target text-work-ink hover:underline" onClick={open}>
              Ganti TTD
            </button>
            <span aria-hidden>|</span>
            <button type="button" className="target text-danger-ink hover:underline" onClick={() => onChange(null)}>
              Hapus
            </button>
          </span>
        )}
      </div>
      {value ? (
        <button
          type="button"
          disabled={disabled}
          aria-label={`Ganti ${label}`}
          className="relative flex h-28 items-center justify-center rounded-lg border bg-white p-2"
          onClick={open}
        >
          <StoredPhoto
            foto={value}
            alt="Tanda Tangan Digital"
            className="max-h-full max-w-full object-contain"
            fallback={<span className="text-sm text-black/60">Gambar tanda tangan tidak dapat dimuat.</span>}
          />
          <Badge variant="success" className="absolute top-2 right-2">
            <BadgeCheck aria-hidden /> TTD Sah
          </Badge>
        </button>
      ) : (
        <button
          type="button"
          disabled={disabled}
          className="grid h-28 place-content-center justify-items-center rounded-lg border border-dashed border-line-strong enabled:hover:bg-hover disabled:cursor-not-allowed disabled:opacity-50"
          onClick={open}
        >
          <PenLine className="mb-1 size-5 text-work-ink" aria-hidden />
          <span className="font-semibold">Buka Pen Tanda Tangan Digital</span>
          <span className="text-sm text-muted">Sentuh / Goreskan TTD dengan Pen</span>
        </button>
      )}
      <OnDemand>
        {isSigning && (
          <DigitalSignaturePadModal
            title={`Tanda Tangan: ${label}`}
            penName={penName}
            onSave={onChange}
            onClose={() => sign(false)}
          />
        )}
      </OnDemand>
    </div>
  )
}
