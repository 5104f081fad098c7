import { useEffect } from 'react'

import { useCurrentTenant } from '@/core/auth'
import { useLiveRefresh, useSocket } from '@/core/events'

import { gatePace } from './queries'

const events = ['attendance_feed_update', 'tenant_attendance_update', 'gerbang_tap_update', 'attendance_update']

/** Joins the school's room with every connection, and keeps the gate's counts and list current. */
export function useOpsChannel() {
  const { tenantId } = useCurrentTenant()
  const { isConnected, emit } = useSocket()
  useEffect(() => {
    if (isConnected && tenantId) emit('join_tenant', tenantId)
  }, [isConnected, tenantId, emit])
  useLiveRefresh(['gerbang-mini-stats'], ...events, gatePace)
  useLiveRefresh(['gerbang-not-present'], ...events, gatePace)
  return { tenantId, isConnected }
}
