import { Plus, SearchX, X } from 'lucide-react'

import { AppButton } from '@/ui/controls/AppButton'
import type { IconInput } from '@/ui/controls/Icon'
import { Notice } from '@/ui/feedback/Feedback'

type Props = {
  /** What is listed, in small letters. */
  name: string
  icon: IconInput
  /** Given while a search or filter is to blame. */
  onClear?: false | (() => void)
  onAdd?: false | (() => void)
}

/** Why a register is empty, and the next step. */
export const NoRows = ({ name, icon, onClear, onAdd }: Props) =>
  onClear ? (
    <Notice icon={SearchX} title={`Tidak ada ${name} yang cocok`}>
      <AppButton variant="outline" onClick={onClear}>
        <X aria-hidden /> Hapus saringan
      </AppButton>
    </Notice>
  ) : (
    <Notice icon={icon} title={`Belum ada ${name}`}>
      {onAdd && (
        <AppButton variant="outline" onClick={onAdd}>
          <Plus aria-hidden /> Tambah {name} pertama
        </AppButton>
      )}
    </Notice>
  )
