/*
 * Asks for the name and floor of a new plan and creates it without any boxes. Both fields are
 * local text until the form is submitted; on success the parent receives the created plan and the
 * dialog closes.
 */
import { useState, type FormEvent } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import type { DenahPlan } from './rules'
import { useCreatePlan } from './writes'

type Props = Pick<DenahPlan, 'tipe' | 'lantai'> & { onCreated: (plan: DenahPlan) => void; onClose: () => void }

export function NewPlanDialog({ tipe, lantai, onCreated, onClose }: Props) {
  const [name, setName] = useState('')
  // Held as text so that the field can be empty while someone types. `required` makes the browser
  // stop an empty floor, which `Number` would turn into 0.
  const [floor, setFloor] = useState(String(lantai))
  const create = useCreatePlan()

  function submit(event: FormEvent) {
    // Without this the browser would send the form itself and load the page anew.
    event.preventDefault()
    if (!name.trim()) return
    // Runs on success only, so a failed write leaves the dialog open with what was typed.
    const onSuccess = (plan: DenahPlan) => {
      onCreated(plan)
      onClose()
    }
    create.mutate({ nama_denah: name.trim(), tipe, lantai: Number(floor), elements: [] }, { onSuccess })
  }

  return (
    <Modal title="Denah Baru" disableClose={create.isPending} onClose={onClose}>
      <form className="grid gap-2" onSubmit={submit}>
        <AppInput
          label="Masukkan nama denah baru (misal: Denah Lantai 2 / Gedung B):"
          value={name}
          onChange={({ target }) => setName(target.value)}
        />
        <AppInput
          label="Lantai"
          type="number"
          required
          step={1}
          value={floor}
          onChange={({ target }) => setFloor(target.value)}
        />
        <ModalFooter>
          <AppButton variant="outline" disabled={create.isPending} onClick={onClose}>
            Batal
          </AppButton>
          <AppButton type="submit" disabled={!name.trim()} isLoading={create.isPending}>
            Buat Denah Sekarang
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}
