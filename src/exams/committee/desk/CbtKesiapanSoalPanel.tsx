import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

import type { Desk } from './rules'

const CbtKesiapanSoalPanel: ComponentType<{ desk: Desk }> = MissingModule
export default CbtKesiapanSoalPanel
