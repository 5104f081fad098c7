import { Plus } from 'lucide-react'

import { AppButton } from '@/ui/controls/AppButton'

/** The next step above a register: `Tambah Kelas`. Phones have room for the verb. */
export const AddButton = ({ name, onClick }: { name: string; onClick: () => void }) => (
  <AppButton aria-label={`Tambah ${name}`} onClick={onClick}>
    <Plus aria-hidden />
    <span>
      Tambah <span className="max-sm:hidden">{name}</span>
    </span>
  </AppButton>
)
