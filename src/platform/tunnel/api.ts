/*
 * Wraps the tunnel service's HTTP endpoints as plain functions, gathered in tunnelApi, where
 * several calls answer to two names that share one function. Paths of a single tunnel are built by
 * `one`. Most functions just hand back the request's promise; diagnose turns some failures into
 * results, and restart chains two calls.
 */
import { getList } from '@/core/lists'
import { getRecord } from '@/core/records'
import { apiRequest, Failure } from '@/core/request'

import type {
  CustomDomainStatus,
  TunnelDiagnosis,
  TunnelRecord,
  TunnelSetup,
  TunnelSystem,
  TunnelTelemetry,
} from './rules'

const path = '/system/tamsu-tunnel'
/**
 * Encoding keeps an id within one path segment: "a/b" becomes "a%2Fb" instead of addressing
 * another endpoint.
 */
const one = (id: string) => `${path}/tunnels/${encodeURIComponent(id)}`

const list = () => getList<TunnelRecord>(`${path}/tunnels`)
const start = (id: string) => apiRequest('post', `${one(id)}/start`, { repeatable: true })
const stop = (id: string) => apiRequest('post', `${one(id)}/stop`, { repeatable: true })
const edit = (id: string, data: Omit<TunnelSetup, 'subdomain_slug'>) =>
  apiRequest('post', `${one(id)}/edit`, { repeatable: true, data })
const remove = (id: string) => apiRequest('delete', one(id))
const info = () => apiRequest<TunnelSystem | null>('get', `${path}/system/info`)
const getCustomDomainStatus = () => apiRequest<CustomDomainStatus | null>('get', `${path}/custom-domain/status`)
const removeCustomDomain = () => apiRequest('delete', `${path}/custom-domain`)

/** A check that finds faults may come as a refusal, with its lines all the same. */
async function diagnose(id: string): Promise<TunnelDiagnosis> {
  try {
    return await getRecord<TunnelDiagnosis>(`${one(id)}/diagnose`)
  } catch (error) {
    // Only a Failure can carry the server's answer; other errors pass on untouched.
    if (!(error instanceof Failure)) throw error
    // The lines may sit on the Failure itself or within its data, so both places are tried in that
    // order.
    const details = error.details ?? (error.data as Partial<TunnelDiagnosis> | null)?.details
    // Without a list of lines there is no diagnosis to show, so the caller gets the original
    // error.
    if (!Array.isArray(details)) throw error
    return { success: false, message: error.message, details }
  }
}

export const tunnelApi = {
  list,
  getTunnels: list,
  get: (id: string) => apiRequest<TunnelRecord>('get', one(id)),
  setup: (data: TunnelSetup) => apiRequest('post', `${path}/tunnels/setup`, { data }),
  start,
  stop,
  async restart(id: string) {
    // The stop is awaited so that start is sent only afterwards; its rejection is dropped, and
    // start alone decides the outcome.
    await stop(id).catch(() => {}) // one that was down already is simply started
    return start(id)
  },
  diagnose,
  getTelemetry: (id: string) => apiRequest<TunnelTelemetry | null>('get', `${one(id)}/telemetry`),
  edit,
  update: edit,
  remove,
  delete: remove,
  info,
  getSystemInfo: info,
  installWireguard: () => apiRequest('post', `${path}/system/install-wireguard`, { repeatable: true }),
  getCustomDomainStatus,
  getCustomDomain: getCustomDomainStatus,
  setCustomDomain: (custom_domain: string) =>
    apiRequest('post', `${path}/custom-domain`, { repeatable: true, data: { custom_domain } }),
  removeCustomDomain,
  deleteCustomDomain: removeCustomDomain,
}
