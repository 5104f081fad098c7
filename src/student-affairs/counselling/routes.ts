/*
 * Maps the counselling paths to their screens and to the people who may open them. Screens are
 * import functions, so a path's code is loaded only when its screen is called for. Access rules
 * used by several paths are kept as shared objects and spread into the routes.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsRecords } from '@/student-affairs/readers'

type Page = keyof typeof import('./pages')
/**
 * Gives a named export the `default` shape that the other screens have: `page('CasesPage')`
 * resolves to `{ default: CasesPage }`. The name is checked by type alone, which loads nothing.
 */
const page = (name: Page) => async () => ({ default: (await import('./pages'))[name] })

const counsellors = { capability: ['bpbk.view', 'view_bpbk'], posts: ['isBpbk'] } satisfies Partial<ScreenRoute>

const roster = { screen: () => import('./SiswaKasusPage'), readers: readsRecords }

export const routes: ScreenRoute[] = [
  { path: '/bpbk', screen: () => import('./BpbkWorkspacePage') },
  { path: '/bpbk/dashboard', screen: () => import('./BpbkDashboard'), ...counsellors },
  // Of these two, the school gives teachers and students what is shared with them.
  { path: '/bpbk/cases', screen: page('CasesPage') },
  { path: '/bpbk/konseling', screen: page('KonselingPage') },
  { path: '/bpbk/pemanggilan', screen: page('PemanggilanPage'), ...counsellors },
  { path: '/bpbk/homevisit', screen: page('HomeVisitPage'), ...counsellors },
  { path: '/bpbk/rujukan', screen: page('RujukanPage'), ...counsellors },
  { path: '/bpbk/asesmen', screen: page('AsesmenPage'), ...counsellors },
  { path: '/bpbk/siswa', ...roster },
  { path: '/bpbk/siswa/:siswaId', ...roster, example: '/bpbk/siswa/siswa-0001' },
  { path: '/bpbk/cetak-berkas', screen: () => import('./CetakBerkasBkPage'), ...counsellors },
]
