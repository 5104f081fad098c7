/*
 * Holds the tunnel's data shapes and the pure functions that judge them: whether one is up, its
 * public host, what is wrong with a setup, and how a diagnosis reads.
 */
import { tunnelBaseDomain } from '@/core/platform'

export type TunnelRecord = {
  id: string
  status?: string
  wg_status?: { status?: string } | null
  /** A subdomain's label, or a whole host name when it holds a dot. */
  slug?: string | null
  subdomain?: string | null
  app_name?: string | null
  local_port?: number
}

export type TunnelSetup = { subdomain_slug: string; local_port: number; app_name: string }
export type TunnelDiagnosis = { success: boolean; message?: string; details?: string[] }
export type TunnelTelemetry = { latency_ms?: number; rx_bytes?: number; tx_bytes?: number; last_handshake?: string }
export type CustomDomainStatus = { custom_domain?: string | null; dns_verified?: boolean }
export type TunnelSystem = { platform?: string; wireguard_installed?: boolean }

export const DEV_PORT = 5173
export const deploymentPorts = { on_premise: 443, local_windows: DEV_PORT }
export type DeploymentMode = keyof typeof deploymentPorts

/**
 * Either status is enough: a record marked "disconnected" still counts as up when its wg_status
 * says "connected".
 */
export const isUp = ({ status, wg_status }: TunnelRecord) => status === 'connected' || wg_status?.status === 'connected'
export const nameOf = ({ app_name }: TunnelRecord) => app_name || 'Tamsu Tunnel Node'

/**
 * "samudra" gets the base domain appended, "app.samudra.sch.id" stays as it is, and a missing or
 * empty label gives undefined.
 */
export const publicHost = (label: string | null | undefined) =>
  label ? (label.includes('.') ? label : `${label}.${tunnelBaseDomain}`) : undefined

/** What is wrong with the first field that is. An edit has no subdomain. */
export function setupProblem({
  subdomain_slug,
  local_port,
  app_name,
}: Omit<TunnelSetup, 'subdomain_slug'> & Partial<TunnelSetup>) {
  if (subdomain_slug !== undefined && subdomain_slug.length < 2) return 'Subdomain slug minimal 2 karakter'
  // Written as a negated range so that NaN, which fails every comparison, is refused too.
  if (!(local_port >= 1 && local_port <= 65_535)) return 'Port harus berupa angka dari 1 sampai 65535'
  return app_name.length < 2 ? 'Nama instansi minimal 2 karakter' : undefined
}

export function verdictOf({ success, details = [] }: TunnelDiagnosis) {
  // Failure is tested first, so one ❌ outweighs any number of ⚠️ lines, even when success is true.
  if (success === false || details.some((line) => line.includes('❌'))) return 'failure'
  return details.some((line) => line.includes('⚠️')) ? 'warning' : 'healthy'
}

export function lineKind(line: string) {
  // Matches a keycap digit such as 1️⃣ at the start only. Tested first, so a heading that also
  // holds ✅ stays a heading.
  if (/^[1-9]\uFE0F\u20E3/.test(line)) return 'heading'
  if (line.includes('✅')) return 'passed'
  if (line.includes('❌')) return 'failed'
  return line.includes('⚠️') ? 'warning' : 'plain'
}
