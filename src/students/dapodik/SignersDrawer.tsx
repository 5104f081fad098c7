/*
 * Opens a window in which a paper's settings and signers are filled in. The values belong to the
 * caller: an edit goes out through onType or onChange and comes back as a prop, and just the open
 * state is kept here. There is therefore nothing to save or discard, and the button at the bottom
 * merely closes the window. Fields appear in the key order of settings and roles.
 */
import { useState } from 'react'

import type { SignerBlock } from '@/print/signers/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { DigitalSignatureField } from '@/ui/dialog/DigitalSignatureField'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

/**
 * Role and Setting are inferred from roles and settings alone. NoInfer keeps the other records
 * from widening them, so a key missing there is a type error.
 */
type Props<Role extends string, Setting extends string> = {
  /** Each signer's heading. */
  roles: Record<Role, string>
  signers: Record<NoInfer<Role>, SignerBlock>
  /**
   * Gets the signer's whole block and not just the changed part, so the caller can replace what it
   * holds.
   */
  onChange: (role: Role, signer: SignerBlock) => void
  /** The labels of the paper's own settings: number, place and date. */
  settings: Record<Setting, string>
  /** What holds while nothing is typed. */
  usual: Record<NoInfer<Setting>, string>
  /**
   * The usual value is shown as a placeholder and is not written in here, so an untouched field
   * stays empty.
   */
  typed: Record<NoInfer<Setting>, string>
  onType: (typed: Record<Setting, string>) => void
}

/** A button on the desk, and behind it who signs the paper, where and when. */
export function SignersDrawer<Role extends string, Setting extends string>(props: Props<Role, Setting>) {
  const { roles, signers, onChange, settings, usual, typed, onType } = props
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <AppButton size="sm" variant="outline" onClick={() => setOpen(true)}>
        Nomor & Penanda Tangan
      </AppButton>
      <Modal isOpen={isOpen} size="2xl" title="Nomor & Penanda Tangan" onClose={() => setOpen(false)}>
        <div className="grid gap-3 sm:grid-cols-2">
          {(Object.keys(settings) as Setting[]).map((name) => (
            <AppInput
              key={name}
              label={settings[name]}
              placeholder={usual[name]}
              value={typed[name]}
              onChange={({ target }) => onType({ ...typed, [name]: target.value })}
            />
          ))}
        </div>
        {(Object.keys(roles) as Role[]).map((role) => {
          const signer = signers[role]
          // Lays the changed field over the block from the current props: with { personName: 'X',
          // nip: '1' }, change({ nip: '2' }) reports the name X together with the new number.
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
