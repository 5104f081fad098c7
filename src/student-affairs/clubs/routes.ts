/*
 * Registers one page, imported on demand, under each listed path, with the same readers for all.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsClubs } from '@/student-affairs/readers'

const paths = ['/attendance/anggota-kegiatan-eskul', '/attendance/anggota-eskul', '/attendance/anggota-eskul/matrix']

export const routes = paths.map((path): ScreenRoute => ({
  path,
  screen: () => import('./AnggotaKegiatanEskulPage'),
  readers: readsClubs,
}))
