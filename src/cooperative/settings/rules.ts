/** The cooperative's profile, as its documents print it. */
export type CoopSettings = {
  cooperative_name: string
  cooperative_legal_no: string
  cooperative_address: string
  cooperative_phone: string
  cooperative_email: string
  cooperative_website: string
  cooperative_logo_url: string
  cooperative_default_interest_rate: string
  signatures: { bendahara: string; ketua: string; kepsek: string }
}

export const NO_SIGNER = '.'.repeat(24)

/** The profile for a document, with something to print where nothing is recorded. Never for the settings' form. */
export const withDocDefaults = (settings: CoopSettings): CoopSettings => ({
  ...settings,
  cooperative_name: settings.cooperative_name || 'KOPERASI SEKOLAH',
  signatures: {
    bendahara: settings.signatures.bendahara || NO_SIGNER,
    ketua: settings.signatures.ketua || NO_SIGNER,
    kepsek: settings.signatures.kepsek || NO_SIGNER,
  },
})

/** `Telp: … | Email: … | Web: …`, of those that are set. */
export const coopContactLine = (settings: Partial<CoopSettings>) =>
  Object.entries({
    Telp: settings.cooperative_phone,
    Email: settings.cooperative_email,
    Web: settings.cooperative_website,
  })
    .filter(([, value]) => value)
    .map(([name, value]) => `${name}: ${value}`)
    .join(' | ')

export const CATEGORY_COLOURS = ['#3B82F6', '#10B981', '#8B5CF6', '#F59E0B', '#EC4899', '#EF4444', '#6B7280', '#14B8A6']

export type DelegationTargetOption = { code: string; name: string; holders: string[] }

export type DelegationCapabilityGroup = {
  id: string
  label: string
  description: string
  capabilities: { code: string; label: string }[]
}

/** Every chosen post gets every chosen right. */
export type DelegationChoice = { targets: string[]; capabilities: string[] }

export type Delegation = DelegationChoice & {
  targetOptions: DelegationTargetOption[]
  groups: DelegationCapabilityGroup[]
  canEdit: boolean
}
