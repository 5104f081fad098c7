/*
 * Shows how many changes are unsaved, with buttons to save or discard them, and reports to
 * useUnsaved whether there are any.
 */
import { AppButton } from '@/ui/controls/AppButton'
import { useUnsaved } from '@/ui/dialog/Unsaved'

type Props = { count: number; isSaving: boolean; onSave: () => void; onDiscard: () => void }

/** In view below a long grid for as long as something in it is not saved. */
export function SaveBar({ count, isSaving, onSave, onDiscard }: Props) {
  // Has to stand before the early return: hooks must run on every render, and at a count of zero
  // this call passes on that nothing is unsaved any more.
  useUnsaved(count > 0)
  if (!count) return null
  return (
    <div className="foot-bar flex flex-wrap items-center justify-end gap-2 border-t bg-raised px-gutter py-2 shadow-pop lg:rounded-lg lg:border lg:px-3">
      <span role="status" className="mr-auto font-semibold max-sm:w-full">
        {count} perubahan belum disimpan
      </span>
      <AppButton variant="outline" className="max-sm:grow max-sm:px-2" disabled={isSaving} onClick={onDiscard}>
        Buang perubahan
      </AppButton>
      <AppButton className="max-sm:grow max-sm:px-2" isLoading={isSaving} onClick={onSave}>
        Simpan Perubahan
      </AppButton>
    </div>
  )
}
