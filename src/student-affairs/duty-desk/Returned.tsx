import { AppButton } from '@/ui/controls/AppButton'

import { nameOf, type ExitPermit } from './rules'
import { useLetGoHome, useMarkReturned } from './writes'

/** It closes the permit. Of a student who went home ill, nobody is told that he is back. */
export function Returned({ permit }: { permit: ExitPermit }) {
  const returned = useMarkReturned()
  const goneHome = useLetGoHome()
  return (
    <AppButton
      size="xs"
      variant="ecosystemSubtle"
      isLoading={returned.isPending || goneHome.isPending}
      onClick={() =>
        permit.tipe_izin === 'PULANG_AWAL'
          ? goneHome.mutate(permit)
          : returned.mutate({ id: permit.id, name: nameOf(permit) })
      }
    >
      Catat Kembali
    </AppButton>
  )
}
