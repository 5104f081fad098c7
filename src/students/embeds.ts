import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

export {
  BiodataPrintModal,
  SiswaDetailView,
  SiswaDocsPanel,
  SiswaHistory,
  SiswaOnboardingModal,
} from '@/students/record/embeds'
export { SiswaPage, SiswaView } from '@/students/register/embeds'

/** The student master book. */
export const BukuIndukView: ComponentType<{ hideLayout?: boolean; readOnly?: boolean }> = MissingModule
