/*
 * Lets the user pick a division and then gives way to its print preview. One state, the chosen
 * code, drives it: as long as no tree can be built for it, the dialog shows either the state of
 * the read or the choice of divisions.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { MethodPickerModal } from '@/ui/dialog/MethodPickerModal'
import { Modal } from '@/ui/dialog/Modal'
import { Reading } from '@/ui/feedback/Feedback'

import { divisiOf, divisionCodes } from './divisi'
import DivisiPrintModal from './DivisiPrintModal'
import { strukturQueries } from './queries'
import { getStrukturRoleIcon } from './roleIcon'
import { buildDivisionTree } from './tree'

type Props = { tahunPelajaranId?: string; onClose: () => void }

/** A dialog of its own: asks which division's chart is wanted on paper. */
export default function DivisiPrintPicker({ tahunPelajaranId, onClose }: Props) {
  const read = useQuery(strukturQueries.tree(tahunPelajaranId))
  const [code, choose] = useState('')
  // Built anew on every render, so fresh data also reaches a preview that is already open.
  const chart = buildDivisionTree(code, read.data)
  if (chart) {
    return (
      <DivisiPrintModal
        divisionCode={code}
        divisionTitle={divisiOf(code).title}
        treeData={chart}
        tahunPelajaranId={tahunPelajaranId}
        onClose={onClose}
      />
    )
  }
  // Has to come before the picker, which would offer no division at all without the data.
  if (!read.data) {
    return (
      <Modal title="Cetak Bagan" onClose={onClose}>
        <Reading query={read} name="Struktur organisasi" />
      </Modal>
    )
  }
  return (
    <MethodPickerModal
      size="2xl"
      title="Cetak Bagan"
      options={divisionCodes
        .filter((one) => buildDivisionTree(one, read.data))
        .map((one) => ({
          id: one,
          title: divisiOf(one).title.replace('Struktur Organisasi ', ''),
          description: divisiOf(one).description,
          icon: getStrukturRoleIcon(one, 20),
          actionLabel: 'Cetak',
          // Only divisions with a tree get this far, so the next render finds one and swaps the
          // picker for the preview.
          onClick: () => choose(one),
        }))}
      onClose={onClose}
    />
  )
}
