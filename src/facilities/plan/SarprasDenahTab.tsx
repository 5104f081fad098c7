import { useSarprasRights } from '@/facilities/queries'

import { DenahSpasialView } from './DenahSpasialView'

/** The campus plan as a section of a desk. */
export default function SarprasDenahTab() {
  return <DenahSpasialView tipe="MASTER_SARPRAS" readOnly={!useSarprasRights().inventory} />
}
