/*
 * Offers what can be done with the whole list: import, exports, bulk cards and adding. The entries
 * for adding depend on the right to add, those for output on the members having been read. Adding
 * is reported to the parent by its kind, while exports and cards start directly from the members
 * given.
 */
import { FileSpreadsheet, FileText, FileUp, IdCard, UsersRound } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'

import { AddButton } from '@/ui/data/AddButton'
import { ListTools } from '@/ui/data/ListTools'

import { downloadBulkMemberCardsPdf } from './cards'
import { exportMembersPdf } from './reports'
import type { CoopMember } from './rules'
import { exportMembersExcel } from './sheets'

export type Adding = 'one' | 'many' | 'import'

type Props = {
  /** Those that the list shows, once it has been read. */
  members?: CoopMember[]
  onAdd: false | ((how: Adding) => void)
}

export function MembersToolbar({ members, onAdd }: Props) {
  const { isBulkPrinting, printCards } = useBulkCards()
  // An entry without its right or its data is a falsy value in this array, so whatever reads the
  // array must skip such values.
  const tools = [
    onAdd && { label: 'Impor Excel', caption: 'Impor', icon: FileUp, onClick: () => onAdd('import') },
    members && { label: 'Ekspor PDF', caption: 'PDF', icon: FileText, onClick: () => void exportMembersPdf(members) },
    members && {
      label: 'Cetak Kartu Massal',
      icon: IdCard,
      isLoading: isBulkPrinting,
      onClick: () => void printCards(members),
    },
    members && { label: 'Ekspor Excel', icon: FileSpreadsheet, onClick: () => void exportMembersExcel(members) },
    onAdd && { label: 'Tambah Massal', icon: UsersRound, onClick: () => onAdd('many') },
  ]
  return (
    <>
      <ListTools tools={tools} />
      {onAdd && <AddButton name="Anggota" onClick={() => onAdd('one')} />}
    </>
  )
}

/** The run ends with the screen that began it. */
function useBulkCards() {
  const [isBulkPrinting, setBulkPrinting] = useState(false)
  // Set to true in the effect and not just as the starting value, because React's strict mode runs
  // the cleanup and the effect once more on mounting. With a starting value alone it would stay
  // false.
  const isMounted = useRef(false)
  useEffect(() => {
    isMounted.current = true
    return () => void (isMounted.current = false)
  }, [])

  async function printCards(filteredMembers: CoopMember[]) {
    setBulkPrinting(true)
    // The download catches its own failures, so the line after it also runs after an error and the
    // button is released.
    await downloadBulkMemberCardsPdf({ filteredMembers, checkMounted: () => isMounted.current })
    setBulkPrinting(false)
  }

  return { isBulkPrinting, printCards }
}
