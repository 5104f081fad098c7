/*
 * Asks which kinds of simulation data to delete and sends the choice only after a word has been
 * typed as confirmation. The checkboxes come from RESET_OPTIONS, and the state holds one boolean
 * for each of them. The delete button stays disabled until the word matches and at least one box
 * is ticked. Then the whole options object goes to the mutation, and onDone runs only if that
 * succeeds, so after a failure the choices are still there.
 */
import { useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { RESET_OPTIONS, type CoopSetupStatus, type ResetOptions } from './rules'
import { useResetSimulation } from './writes'

const WORD = 'BERSIHKAN'

type Props = { stats: CoopSetupStatus['simulationStats']; onClose: () => void; onDone: () => void }

export function ResetDialog({ stats, onClose, onDone }: Props) {
  // Members and products start unticked, so they go only when somebody chooses them. The type asks
  // for every key of RESET_OPTIONS, so an option added there needs a starting value here too.
  const [options, setOptions] = useState<ResetOptions>({
    purgeTransactions: true,
    purgeOpeningBalances: true,
    purgeMembers: false,
    purgeProducts: false,
    resetSetupStatus: true,
  })
  // Compared with WORD after trimming but with its case kept: " BERSIHKAN " passes, "bersihkan"
  // does not.
  const [typed, setTyped] = useState('')
  const reset = useResetSimulation()
  return (
    <Modal title="Bersihkan Data Simulasi" size="lg" onClose={onClose}>
      <div className="grid gap-3">
        <AppAlert variant="destructive">
          Data yang dicentang dihapus untuk selamanya.{' '}
          {stats?.journals !== undefined &&
            `Saat ini tercatat ${stats.journals} jurnal, ${stats.members} anggota, dan ${stats.products} produk.`}
        </AppAlert>
        {Object.entries(RESET_OPTIONS).map(([option, label]) => (
          <Checkbox
            key={option}
            label={label}
            checked={options[option as keyof ResetOptions]}
            onChange={(isOn) => setOptions({ ...options, [option]: isOn })}
          />
        ))}
        <FieldFrame label={`Ketik ${WORD} untuk melanjutkan`}>
          <AppInput autoComplete="off" value={typed} onChange={({ target }) => setTyped(target.value)} />
        </FieldFrame>
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton
          variant="danger"
          isLoading={reset.isPending}
          disabled={typed.trim() !== WORD || !Object.values(options).includes(true)}
          onClick={() => reset.mutate(options, { onSuccess: onDone })}
        >
          Hapus Data
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
