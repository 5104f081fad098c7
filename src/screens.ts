import { joinRoutes, type ScreenRoute } from '@/core/screen'

// Every folder lists its own paths, however deep it lies: a new screen edits no shared file.
export const screens = joinRoutes(import.meta.glob<ScreenRoute[]>('./**/routes.ts', { eager: true, import: 'routes' }))
