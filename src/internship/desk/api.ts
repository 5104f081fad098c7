/*
 * Calls the server for the office's figures, settings and activity. The two list reads go through
 * getList, while one year's settings are read and written with bare requests that are unwrapped
 * here. Settings that are read pass through withDefaults on the way out, but the answer to an
 * update is returned without them.
 */
import { getList } from '@/core/lists'
import { chosen, getRecord } from '@/core/records'
import { apiRequest } from '@/core/request'
import { hubin } from '@/internship/rules'
import { withDefaults, type HubinSettings, type StoredSettings } from '@/internship/settings/rules'

import type { HubinActivity, HubinStats } from './rules'

/** The settings may come without an envelope. */
const unwrapped = (answer: { data?: unknown }) => (answer.data ?? answer) as StoredSettings

export const officeApi = {
  getStats: () => getRecord<HubinStats>('/dashboard/hubin/stats'),
  getSettingsSummary: () => getList(hubin`settings/summary`, { clean: withDefaults }),
  /** Without a year, those of the active one. */
  getSettings: async (params: { tahun_pelajaran_id?: string } = {}) =>
    withDefaults(unwrapped(await apiRequest('get', hubin`settings`, { params: chosen(params), bare: true }))),
  /** Fields that are left out stay. */
  updateSettings: async (data: Partial<HubinSettings> & { tahun_pelajaran_id: string }) =>
    unwrapped(await apiRequest('put', hubin`settings`, { data, bare: true })),
  getRecentActivity: () => getList<HubinActivity>(hubin`activity/recent`),
}
