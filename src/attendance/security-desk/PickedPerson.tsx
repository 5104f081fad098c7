/*
 * Shows a chosen person with an optional detail and a button to choose again; it holds no state,
 * so the caller must empty its own choice in onClear.
 */
import { X } from 'lucide-react'

import { IconButton } from '@/ui/controls/AppButton'

type Props = { name: string; detail?: string | null; onClear: () => void }

/** Stands in place of the search once somebody has been chosen. */
export const PickedPerson = ({ name, detail, onClear }: Props) => (
  <div className="flex min-h-control items-center gap-2 rounded-md bg-pick-soft pl-3">
    <p className="min-w-0 grow">
      <span className="font-semibold">{name}</span> <span className="text-sm text-muted">{detail}</span>
    </p>
    <IconButton label={`Ganti ${name}`} icon={X} onClick={onClear} />
  </div>
)
