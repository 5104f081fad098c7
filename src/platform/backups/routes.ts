/*
 * Maps the backup paths to pages that load on first visit, with their admitted roles; `/backup`
 * and `/academic/backup` share one page.
 */
import type { ScreenRoute } from '@/core/screen'
import { administratorRoles, platformRoles } from '@/platform/rules'

export const routes: ScreenRoute[] = [
  { path: '/superadmin/backups', screen: () => import('./BackupsPage'), roles: platformRoles },
  { path: '/settings/backup', screen: () => import('./BackupPage'), roles: administratorRoles },
  { path: '/backup', screen: () => import('./ToBackupPage'), roles: administratorRoles },
  { path: '/academic/backup', screen: () => import('./ToBackupPage'), roles: administratorRoles },
]
