/*
 * Reads and saves the cooperative's profile and the delegation of rights. A profile that is read
 * passes through `cleanSettings`, so callers get a complete object of strings whatever the server
 * left out. Documents use `getCoopDocSettings`, which puts printable defaults on top.
 */
import { logger } from '@/core/logger'
import { getRecord } from '@/core/records'
import { apiRequest } from '@/core/request'

import { withDocDefaults, type CoopSettings, type Delegation, type DelegationChoice } from './rules'

/**
 * A field may be missing, null or a number in the answer, and the signatures may be missing as a
 * whole.
 */
type RawSettings = Partial<Record<Exclude<keyof CoopSettings, 'signatures'>, string | number | null>> & {
  signatures?: Partial<Record<keyof CoopSettings['signatures'], string | null>> | null
}

/**
 * `??` and not `||`: a rate of 0 becomes '0', while null and undefined become ''.
 */
const text = (value?: string | number | null) => String(value ?? '')

/**
 * Names its fields one by one, so whatever else the server sends is dropped.
 */
const cleanSettings = (raw?: RawSettings | null): CoopSettings => ({
  cooperative_name: text(raw?.cooperative_name),
  cooperative_legal_no: text(raw?.cooperative_legal_no),
  cooperative_address: text(raw?.cooperative_address),
  cooperative_phone: text(raw?.cooperative_phone),
  cooperative_email: text(raw?.cooperative_email),
  cooperative_website: text(raw?.cooperative_website),
  cooperative_logo_url: text(raw?.cooperative_logo_url),
  cooperative_default_interest_rate: text(raw?.cooperative_default_interest_rate),
  signatures: {
    bendahara: text(raw?.signatures?.bendahara),
    ketua: text(raw?.signatures?.ketua),
    kepsek: text(raw?.signatures?.kepsek),
  },
})

export const coopSettingsApi = {
  /** As it is recorded: what nobody has filled in is empty. */
  get: async () => cleanSettings((await apiRequest<RawSettings | null>('get', '/cooperative/settings')).data),
  update: (data: CoopSettings) => apiRequest('put', '/cooperative/settings', { data }),
}

/** The profile for a document. Never fails: a receipt is printed without it, too. */
export async function getCoopDocSettings(): Promise<CoopSettings> {
  try {
    return withDocDefaults(await coopSettingsApi.get())
  } catch (error) {
    logger.warn('Failed to load coop settings for document utility', error)
    // Without an argument the fields come out empty, so the document gets the default name and
    // dotted lines for the signers.
    return withDocDefaults(cleanSettings())
  }
}

export const delegationApi = {
  get: () => getRecord<Delegation>('/cooperative/delegation'),
  save: (data: DelegationChoice) => apiRequest('put', '/cooperative/delegation', { data }),
}
