import { Inventory } from './Inventory'

/** The register with all its tools, as a section of a desk. */
export default function SarprasInventarisTab() {
  return <Inventory hasTools />
}
