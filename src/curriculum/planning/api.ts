/*
 * Reads and writes learning goal flows and their templates on the server. The list and session
 * reads fill gaps in the answers, so that callers need not test for null lists, while the two
 * writes return the answer's data as it came.
 */
import { getList } from '@/core/lists'
import { chosen } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { Atp, AtpBody, AtpFilter, AtpTemplate, TujuanPembelajaran } from './rules'

const flows = '/kurikulum/atp'
const templates = '/kurikulum/atp-templates'

/**
 * A missing list becomes an empty one, and missing texts and hours become '' and 0, so that hours
 * can be summed. The sort works on the array that map has just made and leaves the response alone:
 * urutan 3, 1, 2 comes out as 1, 2, 3.
 */
const cleanGoals = (goals?: TujuanPembelajaran[] | null) =>
  (goals ?? [])
    .map((goal) => ({
      ...goal,
      kode_tp: goal.kode_tp ?? '',
      deskripsi_tp: goal.deskripsi_tp ?? '',
      alokasi_jp: goal.alokasi_jp ?? 0,
    }))
    .sort((a, b) => a.urutan - b.urutan)

export const getAtpList = (filter: AtpFilter = {}) =>
  getList(flows, {
    params: chosen(filter),
    clean: (flow: Atp): Atp => ({ ...flow, TujuanPembelajaran: cleanGoals(flow.TujuanPembelajaran) }),
  })

export const upsertAtp = async (data: AtpBody) => (await apiRequest<Atp>('post', flows, { data })).data

type SessionGoals = { atp: Atp | null; tujuan_pembelajaran: TujuanPembelajaran[] }

/** The goals that a lesson's journal offers. */
export async function getAtpForSession(id?: string): Promise<SessionGoals> {
  // Without an id no request is sent. That case and a null answer both end as no flow and no
  // goals.
  const found = id ? (await apiRequest<SessionGoals | null>('get', `${flows}/for-session/${id}`)).data : null
  return { atp: found?.atp ?? null, tujuan_pembelajaran: cleanGoals(found?.tujuan_pembelajaran) }
}

export const getAtpTemplates = (filter: { fase?: string; search?: string } = {}) =>
  getList(templates, {
    params: chosen(filter),
    // Only the list itself is filled in; the template's entries keep their order and their values.
    clean: (template: AtpTemplate): AtpTemplate => ({ ...template, TpTemplate: template.TpTemplate ?? [] }),
  })

export const importAtpTemplate = async (id: string, data: { guru_id: string; mapel_id: string }) =>
  (await apiRequest<Atp>('post', `${templates}/${id}/import`, { data })).data
