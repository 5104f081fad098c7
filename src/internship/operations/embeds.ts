/** An intern's own day, or the interns' attendance for staff (the view has no page around it); how far each has come. */
export { AbsensiPklSection, AbsensiPklView, MonitoringPklSection } from '@/internship/attendance/embeds'
/** The desk of a teacher who looks after interns. */
export { PembimbingPklDashboard } from '@/internship/supervisor/embeds'
/** The placement list. */
export { PenempatanPklPage } from '@/internship/placements/embeds'
/** Supervision visits, by partner. */
export { KunjunganPklView } from '@/internship/visits/embeds'
