import { formatTenantDateTime } from '@/core/dates'
import type { Appointment } from '@/office/rules'

/** When and where a summons expects the parents, as `Facts` show it. */
export const appointmentFacts = (appointment?: Appointment | null) =>
  appointment && {
    'Hari, Tanggal Pertemuan': formatTenantDateTime(appointment.tanggal, { weekday: 'long' }),
    Waktu: appointment.waktu,
    Tempat: appointment.tempat,
  }
