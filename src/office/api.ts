/*
 * Maps each operation on incoming letters, outgoing letters and letter templates to its HTTP
 * request. Lists go through getPage, which gets the chosen filters as parameters, while changes go
 * through apiRequest. Letters that are read, singly or in a list, pass through the clean function
 * of their kind, so callers get one shape from both routes. The functions share nothing but the
 * base paths and keep no state.
 */
import { getPage } from '@/core/lists'
import { chosen, getRecord, type ListFilter, type Payload, type quietly, type Raw } from '@/core/records'
import { apiRequest, withRecord } from '@/core/request'

import {
  cleanSuratKeluar,
  cleanSuratMasuk,
  type Disposisi,
  type PublicSuratKeluar,
  type Signature,
  type SuratKeluarFilter,
  type SuratKeluarInput,
  type SuratKeluarRecord,
  type SuratMasuk,
  type SuratMasukFilter,
  type TemplateSurat,
} from './rules'

const incoming = '/correspondence/surat-masuk'
const outgoing = '/correspondence/surat-keluar'
const templates = '/correspondence/template-surat'

/**
 * Encoding keeps an id within one path segment: `a/b` becomes `a%2Fb` and cannot address another
 * route. The public link's token goes through here as well.
 */
const one = (path: string, id: string) => `${path}/${encodeURIComponent(id)}`

export const correspondenceApi = {
  getSuratMasuk: (filter: SuratMasukFilter = {}) =>
    getPage(incoming, { params: chosen(filter), clean: cleanSuratMasuk }),
  getSuratMasukById: async (id: string) => cleanSuratMasuk(await getRecord<Raw<SuratMasuk>>(one(incoming, id))),
  createSuratMasuk: (data: Payload<SuratMasuk>) => apiRequest('post', incoming, { data }),
  updateSuratMasuk: (id: string, data: Payload<SuratMasuk>) => apiRequest('put', one(incoming, id), { data }),
  deleteSuratMasuk: (id: string) => apiRequest('delete', one(incoming, id)),
  disposisiSuratMasuk: (id: string, data: Disposisi) => apiRequest('post', `${one(incoming, id)}/disposisi`, { data }),

  // The options are spread last, so a caller can make the request with the `quietly` settings
  // without touching filter or cleaning.
  getSuratKeluar: (filter: SuratKeluarFilter = {}, options?: typeof quietly) =>
    getPage(outgoing, { params: chosen(filter), clean: cleanSuratKeluar, ...options }),
  getSuratKeluarById: async (id: string) =>
    cleanSuratKeluar(await getRecord<Raw<SuratKeluarRecord>>(one(outgoing, id))),
  // The answer carries the new letter's id; its number is optional, so callers must cope without
  // one.
  createSuratKeluar: (data: SuratKeluarInput) =>
    apiRequest<{ id: string; nomor_surat?: string }>('post', outgoing, { data }),
  // Takes a partial letter, so a caller may send just the fields it changes.
  updateSuratKeluar: (id: string, data: Partial<SuratKeluarInput>) =>
    apiRequest<{ id: string }>('put', one(outgoing, id), { data }),
  deleteSuratKeluar: (id: string) => apiRequest('delete', one(outgoing, id)),
  signSuratKeluar: (id: string, data: Signature) => apiRequest('post', `${one(outgoing, id)}/sign`, { data }),

  getTemplates: (filter: ListFilter = {}) => getPage<TemplateSurat>(templates, { params: chosen(filter) }),
  getTemplateById: (id: string) => apiRequest<TemplateSurat>('get', one(templates, id)).then(withRecord),
  createTemplate: (data: Payload<TemplateSurat>) => apiRequest<TemplateSurat>('post', templates, { data }),
  updateTemplate: (id: string, data: Payload<TemplateSurat>) => apiRequest('put', one(templates, id), { data }),
  deleteTemplate: (id: string) => apiRequest('delete', one(templates, id)),
  getSystemVariables: () => apiRequest<{ key: string; label: string }[]>('get', `${templates}/system-variables`),
  // Marked repeatable although it is a POST. The student is optional; the answer holds the
  // resulting text in `konten`.
  renderTemplate: (data: { template_id: string; siswa_id?: string }) =>
    apiRequest<{ konten: string }>('post', `${templates}/render`, { repeatable: true, data }),
}

/** Needs no sign-in: the link's token stands in for it. */
export const getPublicSuratKeluar = (token: string) => getRecord<PublicSuratKeluar>(one('/public/surat-keluar', token))
