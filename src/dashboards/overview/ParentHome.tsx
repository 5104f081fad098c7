import { ParentDashboard } from '@/portal/parents/embeds'

/** A parent's account sees the dashboard of the parents' portal, on the link that was last opened in this browser. */
export default function ParentHome() {
  return <ParentDashboard />
}
