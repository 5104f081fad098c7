import type { ScreenRoute } from '@/core/screen'

/** Who keeps the school's things, who uses them in a workshop, and who watches over both. */
export const sarprasPeople = {
  capability: ['sarpras.inventory.view.list', 'sarpras.inventory.manage', 'sarpras.view', 'sarpras.manage'],
  posts: ['isSarpras', 'isTUSarpras', 'isToolman', 'isKabeng', 'isKaprog', 'isKepsek'],
} satisfies Partial<ScreenRoute>
