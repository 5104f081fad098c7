/**
 * Ties each kind of cooperative data to the update names that concern it, with the sets used
 * repeatedly held in two shared tuples. An empty list means that no update name is tied to the
 * kind. The literal types are then registered with the cache module.
 */
const store = ['cooperative_sync', 'coop_pos_update', 'coop_sales_update'] as const
const books = ['coop_accounting_update'] as const

/** The kinds of the whole cooperative, since nearly every write there changes several of them. */
export const kinds = {
  'coop-products': store,
  'coop-product-categories': store,
  'coop-suppliers': ['cooperative_sync'],
  'coop-stock-in': ['cooperative_sync'],
  'coop-opname': ['cooperative_sync'],
  'coop-sales': ['coop_pos_update', 'coop_sales_update'],
  'coop-vouchers': store,
  'coop-points': store,
  'coop-members': [...books, 'cooperative_sync'],
  'coop-savings': books,
  'coop-saving-categories': [],
  'coop-loans': [...books, 'cooperative_sync'],
  'coop-settings': [],
  'coop-delegation': [],
  'coop-setup': [],
  'coop-accounts': books,
  'coop-books': [...books, 'coop_pos_update'],
  'coop-assets': books,
  'coop-shu': books,
  'coop-dashboard': [...books, ...store],
  'coop-tickets': ['coop_ticket_update'],
  'coop-announcements': ['coop_announcement_update'],
  'coop-rat': ['coop_rat_update'],
} as const

/**
 * Declaration merging makes these kinds known to the core module without it importing anything
 * from here.
 */
declare module '@/core/cache' {
  interface Kinds {
    cooperative: typeof kinds
  }
}
