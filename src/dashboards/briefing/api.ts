/*
 * Reads the daily briefing, triggers its sending, and reads or stores the target group. Both
 * readers go through `read`, which fills the gaps of a partial answer so that the view can walk
 * the lists without checks.
 */
import { chosen, quietly } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { BriefingGroupTarget, DailyBriefing } from './rules'

const path = '/reports/daily-briefing'

async function read(address: string, params: Record<string, string | undefined>): Promise<DailyBriefing> {
  const { data } = await apiRequest<Partial<DailyBriefing> | null>('get', address, {
    ...quietly,
    params: chosen(params),
  })
  // Sections need their inner lists too, since the view reads `items.length` and maps over
  // `charts`.
  const sections = (data?.sections ?? []).map((one) => ({ ...one, items: one.items ?? [], charts: one.charts ?? [] }))
  // The empty texts stand before the spread so that sent ones win. The lists stand after it,
  // because the spread would carry a null over them.
  return {
    sekolahNama: '',
    tanggalStr: '',
    ...data,
    metrics: data?.metrics ?? [],
    highlights: data?.highlights ?? [],
    sections,
  }
}

export const getDailyBriefingByToken = (token: string) => read(path, { token })

export const getDailyBriefingPreview = (role = 'KEPALA_SEKOLAH', tanggal?: string) =>
  read(`${path}/preview`, { role, tanggal })

/**
 * The cast covers the whole answer: `message` and `tokenUrl` are read beside `data`, not inside
 * it.
 */
export const triggerDailyBriefingSend = async (data: { role: string; targetPhoneOverride?: string }) =>
  (await apiRequest('post', `${path}/trigger-send`, { event: true, data })) as { message?: string; tokenUrl?: string }

/**
 * Null stands for no saved group, as TanStack Query takes undefined from a query function for an
 * error.
 */
export const getBriefingGroupTarget = async () =>
  (await apiRequest<BriefingGroupTarget | null>('get', `${path}/group-target`, quietly)).data ?? null

/** Without a group the saved one is cleared. */
export const saveBriefingGroupTarget = (groupJid: string | null, groupName?: string) =>
  apiRequest('post', `${path}/group-target`, { repeatable: true, data: { groupJid, groupName } })
