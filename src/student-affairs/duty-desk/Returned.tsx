/*
 * Gives one permit a small button that closes it through useClosePermit and shows as loading while
 * the request runs.
 */
import { AppButton } from '@/ui/controls/AppButton'

import type { ExitPermit } from './rules'
import { useClosePermit } from './writes'

export function Returned({ permit }: { permit: ExitPermit }) {
  const close = useClosePermit()
  return (
    <AppButton size="xs" variant="ecosystemSubtle" isLoading={close.isPending} onClick={() => close.mutate(permit)}>
      Catat Kembali
    </AppButton>
  )
}
