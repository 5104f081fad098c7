import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

/** A teacher's question banks. */
export const CbtBankSoalView: ComponentType = MissingModule

/** A teacher's exam sessions. */
export const CbtJadwalView: ComponentType = MissingModule

/** Where and when a teacher is to watch over an exam. */
export const CbtPengawasTeacherView: ComponentType = MissingModule

/** Calls to a duty that has begun. Nothing takes its place: nobody would know what the popup wants. */
export const CbtPengawasDispatchModal: ComponentType = () => null

/** Where one session is run. */
export const CbtProctorMonitoringView: ComponentType<{ initialJadwalId: string; onBack: () => void }> = MissingModule
