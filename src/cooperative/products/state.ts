/*
 * Turns role flags and permission codes into the yes-or-no rights of the store's screens. A right
 * comes from a role outright or from a permission code.
 */
import { useRoleFlags } from '@/core/rights'

export function useStoreRights() {
  const { can, canAny, isAdmin, isKoperasiHead, isKoperasiStore } = useRoleFlags()
  const runsStore = isAdmin || isKoperasiHead || isKoperasiStore
  const canManageProducts = runsStore || can('cooperative.store.products.update')
  const canManageInventory = runsStore || can('cooperative.store.inventory.manage')
  // The store role alone does not open this report, so `runsStore` is not used here; without the
  // two other roles the permission code is needed.
  const canViewInventoryReport = isAdmin || isKoperasiHead || can('cooperative.reports.view.financial')
  return {
    canManageProducts,
    canManageInventory,
    canManageCategories: runsStore || can('cooperative.store.categories.manage'),
    canViewInventoryReport,
    canViewCostPrice:
      canManageProducts || canManageInventory || canViewInventoryReport || can('cooperative.store.products.view.list'),
    hasCashierAccess:
      isAdmin || canAny(['cooperative.store.orders.manage', 'coop.pos.access', 'cooperative.pos.access']),
  }
}
