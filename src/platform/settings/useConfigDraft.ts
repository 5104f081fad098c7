import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { useWrite } from '@/core/cache'
import { useAuthStore } from '@/core/session'
import type { SystemConfig } from '@/core/systemConfig'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { useSharedRecord } from '@/ui/form/useSharedRecord'

import { storedConfigQuery } from './queries'
import { withNumbers, withSwitches } from './rules'
import { saveAndApply } from './writes'

/** What is typed, over the stored configuration. Until that is read there is none, and nothing to save over it. */
export function useConfigDraft(canEdit: boolean) {
  const stored = useQuery(storedConfigQuery())
  const [edits, setEdits] = useState<SystemConfig>({})
  const { mutate, isPending } = useWrite(saveAndApply, ['system-config', 'sekolah'], {
    done: 'Konfigurasi berhasil disimpan',
    failed: 'Gagal menyimpan konfigurasi',
  })
  const shared = useSharedRecord(stored.data, withSwitches)
  useUnsaved(Object.keys(edits).length > 0, isPending)
  const config = stored.data && { ...withSwitches(stored.data), ...edits }
  // It is read by the host. At another school's, as in an assisted session, only what was typed is this school's.
  const isForeign = useAuthStore(({ user }) => {
    const school = stored.data?.tenant_id
    return !!school && user?.tenant_id !== 'system' && school !== user?.tenant_id
  })

  async function save() {
    const merged = isForeign ? edits : await shared.merge({ ...config, ...shared.seen(), ...edits })
    if (!merged) return
    const onSuccess = () => {
      if (!isForeign) shared.settle(merged)
      // What was typed while the record was read again is not saved yet.
      setEdits((now) => (now === edits ? {} : now))
    }
    mutate(withNumbers(merged), { onSuccess })
  }

  return {
    stored,
    config,
    canEdit,
    isSaving: isPending,
    change: (key: string, value: unknown) => setEdits((now) => ({ ...now, [key]: value })),
    save: () => void save(),
  }
}
