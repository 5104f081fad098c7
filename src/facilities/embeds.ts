// The sections offer only what their user may do, and can stand in any desk.
export { SarprasInventarisTab } from '@/facilities/assets/embeds'
export { SarprasDashboard, ToolmanDashboard } from '@/facilities/desks/embeds'
export { SarprasPeminjamanTab } from '@/facilities/loans/embeds'
export { CbtDenahModal, DenahViewer, SarprasDenahTab } from '@/facilities/plan/embeds'
export { SarprasPerbaikanTab } from '@/facilities/repairs/embeds'
