import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

type Section = { hideLayout?: boolean }

/** The desk of a teacher who looks after interns. */
export const PembimbingPklDashboard: ComponentType = MissingModule

/** The placement list. */
export const PenempatanPklPage: ComponentType<Section> = MissingModule

/** An intern's own day, or the interns' attendance for staff. */
export const AbsensiPklSection: ComponentType<Section> = MissingModule
export const AbsensiPklView: ComponentType = MissingModule

/** How far each intern has come. */
export const MonitoringPklSection: ComponentType<Section> = MissingModule

/** Supervision visits, by partner. */
export const KunjunganPklView: ComponentType<{ guruId?: string; tahunPelajaranId?: string; readOnly?: boolean }> =
  MissingModule
