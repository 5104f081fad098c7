import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/cbt/bank-soal',
    screen: () => import('./CbtBankSoalPage'),
    capability: ['academic.activities.grades.update', 'cbt.exam.manage', 'cbt.exam.view'],
  },
]
