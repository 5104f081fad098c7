import { useState } from 'react'

import { createEditor } from './editor'
import { PlanFrame, type PlanProps } from './PlanFrame'
import { RoomList } from './RoomList'

/** A plan to look at. It needs no session, and brings none of the editor's tools along. */
export function DenahReader(props: PlanProps & { canPrint?: boolean }) {
  const [editor] = useState(() => createEditor(props.denah))
  return (
    <PlanFrame {...props} editor={editor} isReadOnly panel={(done) => <RoomList editor={editor} onPicked={done} />} />
  )
}
