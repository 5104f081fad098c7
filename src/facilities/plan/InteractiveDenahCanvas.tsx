/*
 * Joins one plan's editor to its toolbar, side panels, keyboard and saving. The editor's store
 * holds the drawing and its history; buttons and panels act on it, and this component subscribes
 * just to the facts it shows. Saving has a fixed order: merge with what others have stored, send,
 * mark the sent snapshot as saved, then take over the merged drawing. Closing, changing plan and
 * starting a new one go through the same discard guard.
 */
import { FileJson, FilePlus2, Magnet, Redo2, Save, Undo2 } from 'lucide-react'
import { useImperativeHandle, useState, type KeyboardEvent, type Ref } from 'react'
import { useStore } from 'zustand'

import { inList } from '@/core/records'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { useSharedRecord } from '@/ui/form/useSharedRecord'

import { fetchDenahList } from './api'
import { DenahBatchActionBar } from './DenahBatchActionBar'
import { DenahConfigModal } from './DenahConfigModal'
import { DenahImageGuidePanel } from './DenahImageGuidePanel'
import { DenahRoomPalette } from './DenahRoomPalette'
import { createEditor, isUnsaved, type Editor } from './editor'
import { MapGuidePanel } from './MapGuidePanel'
import { PlanFrame, type PlanProps } from './PlanFrame'
import { RoomList } from './RoomList'
import { drawingOf, showsImage, type RoomRow } from './rules'
import { Slider } from './Slider'
import { useSavePlan } from './writes'

type Props = PlanProps & { roomMappings?: RoomRow[]; onCreateNewDenah: () => void; closeRef?: Ref<() => void> }

const tabs = [
  { id: 'add', label: 'Tambah' },
  { id: 'rooms', label: 'Ruangan' },
  { id: 'guides', label: 'Latar' },
] as const

/** The editor of one plan. Nothing reaches the server until it is saved. */
export default function InteractiveDenahCanvas({ roomMappings, onCreateNewDenah, closeRef, ...plan }: Props) {
  const { denah, onClose, onSelectDenah } = plan
  // The initialiser runs once, so a later `denah` does not reset the drawing. Another plan needs a
  // new mount, which a key on its id brings about.
  const [editor] = useState(() => createEditor(denah))
  const { store } = editor
  const save = useSavePlan(denah.id)
  const isChanged = useStore(store, isUnsaved)
  const guard = useDiscardGuard(isChanged, save.isPending)
  const shared = useSharedRecord(denah, drawingOf, {
    readAgain: () => inList(fetchDenahList)(denah.id),
    isUntouched: !isChanged,
    // Puts a path into words for the user: 'nodes' with an id becomes the label of that box, or a
    // note that it was deleted when none is found. Any other part is called the background.
    theirsAt: ({ nodes }, [part, id]) =>
      part === 'nodes'
        ? `kotak “${nodes.find((node) => node.id === id)?.label_utama ?? 'yang sudah dihapus'}”`
        : 'latar denah',
  })
  // Covers both waits of a save, the check for others' changes and the write itself.
  const isSaving = shared.isChecking || save.isPending
  const isSnapping = useStore(store, (state) => state.isSnapping)
  const canUndo = useStore(store, ({ past }) => past.length > 0)
  const canRedo = useStore(store, ({ future }) => future.length > 0)
  const isPlacingImage = useStore(store, ({ image }) => showsImage(image) && !image.is_locked)
  const [tab, setTab] = useState<(typeof tabs)[number]['id']>('add')
  const [isExchanging, exchange] = useState(false)
  // Also handed out through `closeRef`, so that closing from outside meets the same guard as the
  // plan's own button.
  const close = () => guard(() => onClose?.())
  // Has no dependency list on purpose: the ref is renewed after each render, since an older
  // `close` would hold an outdated guard.
  useImperativeHandle(closeRef, () => close)

  async function saveNow() {
    const { nodes, map, image } = store.getState()
    // A snapshot of what is being saved. The store can change during the waits below, and it is
    // this object, not the newer state, that is later declared saved.
    const typed = { nodes, map, image }
    const merged = await shared.merge(typed)
    // Without a merged drawing nothing is sent, and the edits stay unsaved.
    if (!merged) return
    try {
      // `mutateAsync` rejects when the write fails. Returning from the catch leaves `saved`
      // untouched, so the drawing still counts as changed and can be saved again.
      await save.mutateAsync(merged)
    } catch {
      return // its toast has told why
    }
    // What is edited meanwhile stays unsaved.
    store.setState({ saved: typed })
    // Sets the base for the next merge. If the editor took the merged drawing, it goes on from
    // there; if not, it goes on from the snapshot, because the others' changes are not on the
    // canvas.
    shared.goOnFrom(editor.take(merged) ? merged : typed)
  }

  // `close` is passed on only if the caller gave `onClose`. Choosing the plan that is already open
  // does nothing, so no question about lost edits comes up.
  return (
    <>
      <PlanFrame
        {...plan}
        canPrint
        editor={editor}
        isReadOnly={false}
        onClose={onClose && close}
        onSelectDenah={(other) => other.id !== denah.id && guard(() => onSelectDenah(other))}
        onKeyDown={(event) => shortcut(event, editor, denah.grid_size)}
        tools={
          <>
            <IconButton label="Denah baru" icon={FilePlus2} onClick={() => guard(onCreateNewDenah)} />
            <IconButton label="Ekspor / impor konfigurasi" icon={FileJson} onClick={() => exchange(true)} />
            <IconButton label="Urungkan" icon={Undo2} disabled={!canUndo} onClick={editor.undo} />
            <IconButton label="Ulangi" icon={Redo2} disabled={!canRedo} onClick={editor.redo} />
            <IconButton
              label="Rekatkan ke kisi"
              icon={Magnet}
              variant={isSnapping ? 'ecosystemSubtle' : 'ghost'}
              aria-pressed={isSnapping}
              onClick={() => store.setState({ isSnapping: !isSnapping })}
            />
            <AppButton isLoading={isSaving} onClick={() => void saveNow()}>
              {!isSaving && <Save className="max-sm:hidden" aria-hidden />} Simpan
            </AppButton>
          </>
        }
        panel={(done) => (
          <>
            <TabSwitcher
              aria-label="Panel denah"
              className="w-full shrink-0 *:grow"
              options={tabs}
              activeTab={tab}
              onChange={setTab}
            />
            {tab === 'add' && <DenahRoomPalette editor={editor} roomMappings={roomMappings} onPlaced={done} />}
            {tab === 'rooms' && <RoomList editor={editor} onPicked={done} />}
            {/* An upload goes on while another tab is open. */}
            <div hidden={tab !== 'guides'} className="grid gap-5">
              <MapGuidePanel editor={editor} denah={denah} />
              <DenahImageGuidePanel editor={editor} />
              <BoxOpacity editor={editor} />
            </div>
          </>
        )}
        notice={
          isPlacingImage && (
            <AppAlert variant="success" size="sm" className="w-fit">
              Mode Atur Gambar: Klik & seret gambar langsung di kanvas untuk menggeser
            </AppAlert>
          )
        }
        foot={<DenahBatchActionBar editor={editor} />}
      />
      {isExchanging && <DenahConfigModal denah={denah} editor={editor} onClose={() => exchange(false)} />}
    </>
  )
}

/**
 * Switching on starts at 0.4, and switching off clears the opacity, which makes the boxes solid
 * again. The slider ends at 0.9, since solid is the switch's business.
 */
function BoxOpacity({ editor: { store } }: { editor: Editor }) {
  const isTransparent = useStore(store, (state) => state.isTransparent)
  // The same 0.85 that `DenahNodeCard` assumes for a transparent box without an opacity. The two
  // must agree, or the slider shows another value than the canvas.
  const opacity = useStore(store, (state) => state.boxOpacity ?? 0.85)
  return (
    <section className="grid gap-2">
      <LabelledSwitch
        label="Kotak tembus pandang"
        checked={isTransparent}
        onChange={(isOn) => store.setState({ isTransparent: isOn, boxOpacity: isOn ? 0.4 : undefined })}
      />
      {isTransparent && (
        <Slider
          label="Opasitas kotak"
          unit="%"
          min={0.1}
          max={0.9}
          step={0.05}
          value={opacity}
          onChange={(boxOpacity) => store.setState({ boxOpacity })}
        />
      )}
    </section>
  )
}

/**
 * Steps across and down, with y growing downwards. These names keep their capitals because they
 * are looked up by the raw `event.key`, unlike the lower-case ones in `shortcut`.
 */
const arrows: Record<string, [number, number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}

/**
 * Turns a key press into an edit. Keys without an action return before `preventDefault`, so the
 * browser still handles them.
 */
function shortcut(event: KeyboardEvent, editor: Editor, grid: number) {
  const { nodes, isSnapping } = editor.store.getState()
  // Both are undefined for any other key. The test below must compare with undefined, because
  // `across` is 0 for the up and down arrows.
  const [across, down] = arrows[event.key] ?? []
  // With snapping on and a grid of 20, ArrowLeft moves a box from x 100 to 80; with it off, to 99.
  const step = isSnapping ? grid : 1
  // Shift turns 'z' into 'Z', so the letter is lowered and Ctrl+Shift+Z still finds 'Ctrl+z',
  // where Shift then selects redo. The Meta key counts as Ctrl.
  const key = `${event.ctrlKey || event.metaKey ? 'Ctrl+' : ''}${event.key.toLowerCase()}`
  const actions: Record<string, () => void> = {
    'Ctrl+z': event.shiftKey ? editor.redo : editor.undo,
    'Ctrl+y': editor.redo,
    'Ctrl+a': () => editor.select(nodes.map(({ id }) => id)),
    delete: editor.deleteSelected,
    backspace: editor.deleteSelected,
  }
  // Arrows go first and ignore modifiers. The change is given as a function, so each selected box
  // moves from its own place.
  const action =
    across === undefined
      ? actions[key]
      : () => editor.changeSelected(({ x, y }) => ({ x: x + across * step, y: y + down! * step }))
  if (!action) return
  event.preventDefault()
  action()
}
