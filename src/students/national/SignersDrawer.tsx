/*
 * Shows a button that opens a dialog with the paper's own settings and one group of fields for
 * each signer. The signers themselves live with the parent: each edit goes up through onChange at
 * once and comes back down as a prop. The only state kept here is whether the dialog is open, so
 * closing it neither saves nor discards anything.
 */
import { useState, type ReactNode } from 'react'

import type { SignerBlock } from '@/print/signers/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { DigitalSignatureField } from '@/ui/dialog/DigitalSignatureField'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

type Props<Role extends string> = {
  /** Each signer's heading. */
  roles: Record<Role, string>
  /**
   * Role is inferred from roles alone. A signer missing here is then a type error instead of
   * quietly changing what Role means.
   */
  signers: Record<NoInfer<Role>, SignerBlock>
  /**
   * Receives the complete signer, not merely the field that changed.
   */
  onChange: (role: Role, signer: SignerBlock) => void
  /** The paper's own settings: number, place and date. */
  children: ReactNode
}

/** A button on the desk, and behind it who signs the paper, where and when. */
export function SignersDrawer<Role extends string>({ roles, signers, onChange, children }: Props<Role>) {
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <AppButton size="sm" variant="outline" onClick={() => setOpen(true)}>
        Nomor & Penanda Tangan
      </AppButton>
      <Modal isOpen={isOpen} size="2xl" title="Nomor & Penanda Tangan" onClose={() => setOpen(false)}>
        <div className="grid gap-3 sm:grid-cols-2">{children}</div>
        {(Object.keys(roles) as Role[]).map((role) => {
          // The groups appear in the order of the keys in roles; the cast is there because
          // Object.keys gives plain strings.
          const signer = signers[role]
          // Spreads the current signer first, so typing a new NIP keeps the name, title and
          // signature.
          const change = (changes: SignerBlock) => onChange(role, { ...signer, ...changes })
          return (
            <fieldset key={role} className="mt-4 grid gap-3 sm:grid-cols-2">
              <legend className="mb-2 font-semibold">{roles[role]}</legend>
              <AppInput
                label="Nama"
                value={signer.personName ?? ''}
                onChange={({ target }) => change({ personName: target.value })}
              />
              <AppInput label="NIP" value={signer.nip ?? ''} onChange={({ target }) => change({ nip: target.value })} />
              <Textarea
                label="Jabatan"
                rows={2}
                value={signer.roleTitle ?? ''}
                onChange={({ target }) => change({ roleTitle: target.value })}
              />
              <DigitalSignatureField
                label="Tanda Tangan"
                value={signer.signatureImage}
                onChange={(signatureImage) => change({ signatureImage })}
              />
            </fieldset>
          )
        })}
        <ModalFooter>
          <AppButton onClick={() => setOpen(false)}>Selesai</AppButton>
        </ModalFooter>
      </Modal>
    </>
  )
}
