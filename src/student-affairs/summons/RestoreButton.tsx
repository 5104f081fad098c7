/*
 * Gives a deleted record of the stated kind a button that restores it, marked as loading while the
 * write is pending.
 */
import { useRestore } from '@/student-affairs/counselling/writes'
import { AppButton } from '@/ui/controls/AppButton'

export function RestoreButton({ kind, id }: { kind: Parameters<typeof useRestore>[0]; id: string }) {
  const restore = useRestore(kind)
  return (
    <AppButton size="sm" variant="outline" isLoading={restore.isPending} onClick={() => restore.mutate(id)}>
      Pulihkan
    </AppButton>
  )
}
