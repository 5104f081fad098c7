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
