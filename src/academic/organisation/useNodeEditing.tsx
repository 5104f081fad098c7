/*
 * Keeps the one post of a chart that is being edited and hands back what a chart needs for it: the
 * actions its cards call, the id being edited and the editor element to render. Editing puts the
 * post's own node into the state, adding puts a new virtual node from `oneMore` there. Saving goes
 * through `useAssign` and closes the form on success, while removal goes through `useRelease`.
 */
import { useState } from 'react'

import { closing } from '@/ui/dialog/closing'
import { useRowAction } from '@/ui/dialog/useRowAction'

import { LiveNodeEditor } from './LiveNodeEditor'
import type { ChartActions } from './NodeCard'
import type { StrukturNode } from './rules'
import { useAssign, useRelease } from './writes'

type EditingWords = {
  /** Heads the form for one more member. */
  adding: string
  added: string
  saved: string
  removed: string
  /** The question before somebody is removed. */
  title: string
  from: string
}

/** Lets the posts of a chart be filled, changed and cleared in place. One at a time. */
export function useNodeEditing(words: EditingWords, tahunPelajaranId?: string) {
  // Node and anchor change together, so the form cannot open at the anchor of another post.
  // Undefined means that nothing is being edited.
  const [editing, edit] = useState<{ node: StrukturNode; anchor: HTMLElement | null }>()
  const assign = useAssign(words, tahunPelajaranId)
  const remove = useRowAction(useRelease(words.removed), ({ data }: StrukturNode) => ({
    title: words.title,
    description: `Apakah Anda yakin ingin menghapus "${data.memberName}" ${words.from}`,
    confirmText: 'Ya, Hapus',
    cancelText: 'Batal',
    style: 'danger',
  }))
  const close = closing(edit, editing)
  const actions: ChartActions = {
    // Only an explicit false forbids editing; a node without `mayAssign` is allowed.
    allows: ({ data }) => data.mayAssign !== false,
    edit: (node, anchor) => edit({ node, anchor }),
    add: (node, anchor) => edit({ node: oneMore(node, words.adding), anchor }),
  }
  const editor = editing && (
    <LiveNodeEditor
      key={editing.node.id}
      {...editing}
      tahunPelajaranId={tahunPelajaranId}
      isSaving={assign.isPending}
      onSave={(assignment) => assign.mutate(assignment, { onSuccess: close })}
      onRemove={() => {
        // The state is cleared first, yet `editing` in this closure still holds the node for the
        // removal below.
        close()
        remove.run(editing.node)
      }}
      onClose={close}
    />
  )
  return { actions, editingId: editing?.node.id, editor }
}

/** Somebody who joins a unit, beside its leader and its slots. */
const oneMore = ({ data }: StrukturNode, label: string): StrukturNode => ({
  id: `virtual-add-${Date.now()}`,
  label,
  subLabel: '',
  type: 'MEMBER',
  data: {
    roleCode: data.roleCode,
    realStrukturId: data.realStrukturId,
    unit_id: data.unit_id,
    kelas_id: data.kelas_id,
    jenis_kegiatan_id: data.jenis_kegiatan_id,
    isLeader: data.isLeader === undefined ? undefined : false,
    isAddingNew: true,
  },
  children: [],
})
