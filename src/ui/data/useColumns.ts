import { Columns3 } from 'lucide-react'
import { useState } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { recall, remember } from '@/core/storage'

import type { TableColumn } from './Table'

const KEY = 'kelvora_all_columns'

/**
 * For a register with many columns: those that are `isExtra` wait until `columnsTool`, one of the `ListTools`, brings
 * them. Somebody who wants them finds them again at the next visit. `layout` is spread into the `Table`.
 */
export function useColumns<Row>(draw: (hasAll: boolean) => TableColumn<Row>[]) {
  const isMobile = useIsMobile()
  const [hasAll, setAll] = useState(() => recall(KEY) === true)
  function change() {
    remember(KEY, !hasAll)
    setAll(!hasAll)
  }
  return {
    layout: {
      columns: draw(hasAll).filter(({ isExtra }) => hasAll || !isExtra),
      className: hasAll ? 'text-sm [&_:is(td,th)]:px-2' : undefined,
    },
    columnsTool: !isMobile && {
      label: hasAll ? 'Kolom Utama Saja' : 'Tampilkan Semua Kolom',
      icon: Columns3,
      onClick: change,
    },
  }
}
