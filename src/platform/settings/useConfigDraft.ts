import { useQuery } from '@tanstack/react-query'

import { readAnew, useWrite } from '@/core/cache'
import { useAuthStore } from '@/core/session'
import { useSharedEdits } from '@/ui/form/useSharedEdits'

import { storedConfigQuery } from './queries'
import { withNumbers, withSwitches } from './rules'
import { saveAndApply } from './writes'

/** What is typed, over the stored configuration. Until that is read there is none, and nothing to save over it. */
export function useConfigDraft(canEdit: boolean) {
  const stored = useQuery(storedConfigQuery())
  const { mutate, isPending } = useWrite(saveAndApply, ['system-config', 'sekolah'], {
    done: 'Konfigurasi berhasil disimpan',
    failed: 'Gagal menyimpan konfigurasi',
  })
  // It is read by the host. At another school's, as in an assisted session, only what was typed is this school's.
  const isForeign = useAuthStore(({ user }) => {
    const school = stored.data?.tenant_id
    return !!school && user?.tenant_id !== 'system' && school !== user?.tenant_id
  })
  const draft = useSharedEdits(stored.data, withSwitches, {
    readAgain: () => readAnew(storedConfigQuery()),
    isPending,
    isForeign,
  })
  return {
    stored,
    config: stored.data && draft.value,
    canEdit,
    isSaving: draft.isSaving,
    change: (key: string, value: unknown) => draft.change({ [key]: value }),
    save: () =>
      void draft.save((config, onStored) => mutate(withNumbers(config), { onSuccess: () => onStored(config) })),
  }
}
