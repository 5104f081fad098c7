/** An intern's own day, or the interns' attendance for staff (the view has no page around it); how far each has come. */
export { AbsensiPklSection, AbsensiPklView, MonitoringPklSection } from '@/internship/operations/attendance/embeds'
/** The desk of a teacher who looks after interns. */
export { PembimbingPklDashboard } from '@/internship/operations/desk/embeds'
/** The placement list. */
export { PenempatanPklPage } from '@/internship/operations/placements/embeds'
/** Supervision visits, by partner. */
export { KunjunganPklView } from '@/internship/operations/visits/embeds'
