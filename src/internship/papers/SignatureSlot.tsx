/*
 * Draws one signer's block: a line above, the role, a slot for the signature, then name and NIP.
 * With `onSign` the slot is a button that calls it, otherwise a plain box with the picture, if
 * there is one.
 */
import { PenLine } from 'lucide-react'

import { resolveMediaUrl } from '@/core/request'
import { cleanSignerNip, type SignerBlock } from '@/print/signers/rules'

type Props = {
  signer: SignerBlock
  above?: string
  /**
   * Stands in the button's tooltip, and in the picture's alternative text where `personName` is
   * null or undefined.
   */
  label: string
  picture?: string | null
  /** Without it the signatures are locked. */
  onSign?: false | (() => void)
}

/** One signer of the examination's papers, who may sign on the screen. */
export function SignatureSlot({ signer, above, label, picture, onSign }: Props) {
  // Falsy without a picture: the button then shows its hint instead, and the locked box stays
  // empty.
  const drawn = picture && (
    <img
      src={resolveMediaUrl(picture)}
      alt={`TTD ${signer.personName ?? label}`}
      className="max-h-[18mm] max-w-[55mm]"
    />
  )
  // Shared by button and box, so that locking the signatures does not move the name below.
  const slot = 'grid h-[20mm] w-full place-items-center'
  return (
    <div className="w-[70mm] text-center leading-snug">
      <div className="min-h-lh">{above}</div>
      <div className="min-h-[2lh] whitespace-pre-line">{signer.roleTitle}</div>
      {onSign ? (
        <button
          type="button"
          className={slot}
          title={`Klik untuk membuat / mengubah Tanda Tangan Digital ${label}`}
          onClick={onSign}
        >
          {drawn || (
            <span data-capture="exclude" className="flex items-center gap-1 text-[10px] opacity-60 print:hidden">
              <PenLine className="size-3" aria-hidden /> (Klik untuk TTD Digital)
            </span>
          )}
        </button>
      ) : (
        <div className={slot}>{drawn}</div>
      )}
      <div className={signer.personName ? 'font-bold underline' : undefined}>{signer.personName || '.'.repeat(40)}</div>
      NIP. {cleanSignerNip(signer.nip) || '-'}
    </div>
  )
}
