/*
 * Lists the routes of the landing pages, all marked open, with screens that are imported on
 * demand.
 */
import type { ScreenRoute } from '@/core/screen'

/**
 * Shared by three paths whose entries differ in nothing but the path.
 */
const legal = () => import('./LegalPage')

export const routes: ScreenRoute[] = [
  { path: '/home', screen: () => import('./HomePage'), open: true },
  { path: '/learn-more', screen: () => import('./LearnMorePage'), open: true },
  { path: '/about', screen: () => import('./AboutUsPage'), open: true },
  { path: '/contact', screen: () => import('./ContactPage'), open: true },
  { path: '/privacy', screen: legal, open: true },
  { path: '/terms', screen: legal, open: true },
  { path: '/dpa', screen: legal, open: true },
  { path: '/ecosystem', screen: () => import('./EcosystemWorkflowShowcase'), open: true },
]
