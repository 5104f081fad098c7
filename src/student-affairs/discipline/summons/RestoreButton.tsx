/*
 * A small button that restores the record `id` with the write chosen by `kind`, and shows itself
 * as loading while that runs.
 */
import { AppButton } from '@/ui/controls/AppButton'

import { useRestore } from './writes'

export function RestoreButton({ kind, id }: { kind: Parameters<typeof useRestore>[0]; id: string }) {
  const restore = useRestore(kind)
  return (
    <AppButton size="sm" variant="outline" isLoading={restore.isPending} onClick={() => restore.mutate(id)}>
      Pulihkan
    </AppButton>
  )
}
