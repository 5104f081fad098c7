/*
 * Renders the repairs list without its page layout, for embedding elsewhere.
 */
import SarprasMaintenancePage from './SarprasMaintenancePage'

export default function SarprasPerbaikanTab() {
  return <SarprasMaintenancePage hideLayout />
}
