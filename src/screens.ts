import type { ScreenRoute } from '@/core/screen'

// Every domain lists its own paths: a new screen edits no shared file.
const domains = import.meta.glob<ScreenRoute[]>('./**/routes.ts', { eager: true, import: 'routes' })

export const screens = Object.values(domains).flat()
