/*
 * Calls the server's update and region endpoints. Both reads pass through withRecord before the
 * queries take their data; the writes are marked repeatable.
 */
import { apiRequest, withRecord } from '@/core/request'

type UpdateCheck = { currentVersion: string; latestVersion: string; hasUpdate: boolean; changes?: string[] }
/**
 * Progress may be missing even while RUNNING; the Version card then shows 0%.
 */
export type UpdateStatus = { state: 'IDLE' | 'RUNNING' | 'FAILED'; progress?: number; message?: string }

export const systemUpdateApi = {
  check: () => apiRequest<UpdateCheck>('get', '/system/update/check').then(withRecord),
  status: () => apiRequest<UpdateStatus>('get', '/system/update/status').then(withRecord),
  execute: () => apiRequest('post', '/system/update/execute', { repeatable: true }),
  restart: () => apiRequest('post', '/system/update/restart', { repeatable: true }),
}

export const syncRegions = () => apiRequest('post', '/wilayah/sync', { repeatable: true })
