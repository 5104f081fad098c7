/*
 * Shows whether synchronisation is allowed and lets an administrator switch it. The state comes
 * from the guard query and a change goes out through the mutation; the switch stays disabled until
 * the state is known and while a change is pending.
 */
import { useQuery } from '@tanstack/react-query'

import { useRoleFlags } from '@/core/rights'
import { Switch } from '@/ui/controls/Switch'

import { stagingQueries } from './queries'
import { useSetGuard } from './writes'

/** Whether the school lets staged attendance into its records. Administrators decide. */
export function GuardSwitch() {
  const { isAdmin } = useRoleFlags()
  const { data: isOpen, isError } = useQuery(stagingQueries.guard())
  const set = useSetGuard()
  // The error matters only without data: after a failed refetch the last known state stays on
  // show.
  const state =
    isOpen === undefined
      ? isError
        ? 'status gagal dimuat'
        : 'memuat...'
      : isOpen
        ? 'sinkronisasi diizinkan'
        : 'sinkronisasi dikunci'
  return (
    <span className="flex min-h-control items-center gap-2.5">
      <Switch
        aria-label="Izinkan sinkronisasi"
        checked={isOpen}
        disabled={!isAdmin || isOpen === undefined || set.isPending}
        onCheckedChange={(enabled) => set.mutate({ enabled })}
      />
      Guard: {state}
    </span>
  )
}
