/*
 * Shows the loans list without its page frame, to stand as a tab within another page.
 */
import SarprasLoansPage from './SarprasLoansPage'

export default function SarprasPeminjamanTab() {
  return <SarprasLoansPage hideLayout />
}
