/*
 * Lists room templates and exam rooms as buttons and puts the pressed one on the plan through the
 * shared editor. The exam rooms come from the caller's mappings or, failing those, from defaults
 * built out of the class list. Single boxes are added with the camera's centre as their reference,
 * while the automatic layout replaces all boxes in one commit. Which rooms are already placed is
 * read from the editor's store, so the list follows edits made elsewhere.
 */
import clsx from 'clsx'
import { LayoutGrid } from 'lucide-react'
import { useMemo } from 'react'
import toast from 'react-hot-toast'
import { useStore } from 'zustand'
import { useShallow } from 'zustand/react/shallow'

import { useKelasOptions } from '@/academic/classes/queries'
import { useIsMobile } from '@/core/breakpoints'
import { buildDefaultRoomMappings } from '@/exams/planning/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'

import type { Editor } from './editor'
import { GradeBadge } from './GradeBadge'
import {
  boundsOf,
  buildDenahLayout,
  DENAH_KATEGORI_STYLES,
  DENAH_NODE_TEMPLATES,
  gradeOfRoom,
  kindOf,
  placeableRooms,
  placedRoom,
  placedTemplate,
  type RoomRow,
  type Template,
  type UnassignedRoom,
} from './rules'

type Props = { editor: Editor; roomMappings?: RoomRow[]; onPlaced: () => void }

/** What can be put on a plan: typical rooms, and the exam room of each class. */
export function DenahRoomPalette({ editor, roomMappings, onPlaced }: Props) {
  const { store, camera, snap } = editor
  // An empty list of mappings is treated like a missing one, here and in the memo below. Both
  // tests must agree, or the defaults would be built from classes that were not requested.
  const classes = useKelasOptions({ enabled: !roomMappings?.length })
  const rooms = useMemo(
    () => placeableRooms(roomMappings?.length ? roomMappings : buildDefaultRoomMappings(classes.rawList)),
    [roomMappings, classes.rawList],
  )
  // The selector builds a new Set at each store change. `useShallow` hands back the former one
  // when the contents are equal, so dragging a box does not redraw the palette.
  const placed = useStore(
    store,
    useShallow(({ nodes }) => new Set(nodes.map(({ kelas_id }) => kelas_id))),
  )
  // On a phone the first template is left out. `slice` copies, so the shared list stays whole.
  const templates = DENAH_NODE_TEMPLATES.slice(useIsMobile() ? 1 : 0)
  const confirm = useConfirm()

  // Puts a class on the plan once: pressing a room that is already there points to its box instead
  // of adding a second.
  function placeRoom(room: UnassignedRoom) {
    // Read from the store at the press and not from `placed`, so that a quick second press already
    // sees the box added by the first.
    const { nodes } = store.getState()
    // Matched by class and not by slot, so two rows of the same class count as one.
    const there = nodes.find(({ kelas_id }) => kelas_id === room.kelas_id)
    if (there) {
      editor.pointOut(there)
      toast('Ruang ini sudah ada di denah (kamera dipusatkan)', once)
    } else {
      editor.add(placedRoom(room, nodes.length, { centre: camera.centre(), snap }))
      toast.success(`Menambahkan ${room.slot_ruang} ${room.kelas_nama}`, once)
    }
    // Called in both cases, also when the room was only pointed out.
    onPlaced()
  }

  // There is no check for an existing box here, so a template can be placed as often as needed.
  function placeTemplate(template: Template) {
    editor.add(placedTemplate(template, { centre: camera.centre(), snap }))
    toast.success(`Menambahkan ${template.label_utama}`, once)
    onPlaced()
  }

  // Replaces the whole plan, and so asks first unless the plan is empty. A refusal returns before
  // anything has changed, and `onPlaced` is not called either.
  async function layOut() {
    if (store.getState().nodes.length && !(await confirm(askToReplace))) return
    const nodes = buildDenahLayout(rooms)
    // The question promises that this can be undone, so the boxes go through the editor and are
    // not written straight into the store.
    editor.commit(nodes)
    // Measured on the new boxes, so that the camera shows the whole layout wherever it stood
    // before.
    camera.show(boundsOf(nodes))
    onPlaced()
  }

  return (
    <>
      <h3 className="font-semibold">Ruang & Fasilitas</h3>
      <div className="grid grid-cols-2 gap-1.5">
        {templates.map((template) => (
          <button
            key={template.label_utama}
            type="button"
            className="min-w-0 rounded-md border border-l-4 px-2 py-1 text-left hover:bg-hover"
            style={{ borderLeftColor: DENAH_KATEGORI_STYLES[kindOf(template)].border }}
            onClick={() => placeTemplate(template)}
          >
            <span className="block text-2xs font-semibold">{template.label_utama}</span>
            <span className="block truncate text-2xs text-muted">{template.label_sub}</span>
          </button>
        ))}
      </div>
      <h3 className="font-semibold">Ruang Ujian</h3>
      <FailedRead query={{ ...classes, isFetching: false }} name="Daftar kelas" />
      <AppButton variant="outline" disabled={classes.isLoading || classes.isError} onClick={() => void layOut()}>
        <LayoutGrid aria-hidden /> Susun Otomatis
      </AppButton>
      <ul>
        {rooms.map((room) => {
          const { kelas_id, slot_ruang, kelas_nama, nama_ruang } = room
          // A placed room is dimmed but not disabled, because pressing it is the way to find its
          // box.
          const isPlaced = placed.has(kelas_id)
          return (
            <li key={`${kelas_id} ${slot_ruang}`}>
              <button
                type="button"
                title={isPlaced ? 'Sudah diletakkan di denah' : `Klik untuk menambahkan ${slot_ruang} (${kelas_nama})`}
                className={clsx(
                  'flex w-full items-center gap-2 rounded-md px-1 py-1.5 text-left hover:bg-hover',
                  isPlaced && 'opacity-60',
                )}
                onClick={() => placeRoom(room)}
              >
                <GradeBadge tingkat={gradeOfRoom(room)} className="font-mono font-bold">
                  {slot_ruang || 'R.XX'}
                </GradeBadge>
                <span className="min-w-0 grow">
                  <span className="block text-sm font-medium">
                    {kelas_nama} <GradeBadge tingkat={gradeOfRoom(room)} />
                  </span>
                  <span className="block truncate text-xs text-muted">{nama_ruang}</span>
                </span>
                {isPlaced && <Badge>Terpasang</Badge>}
              </button>
            </li>
          )
        })}
      </ul>
    </>
  )
}

/** Forty rooms are placed in a minute: each notice takes the place of the one before. */
const once = { id: 'denah-palette' }

/**
 * `as const` keeps 'warning' a literal type instead of widening it to string. Standing below the
 * component does no harm, as it is read only when the button is pressed.
 */
const askToReplace = {
  title: 'Susun ulang denah?',
  description:
    'Semua kotak di denah ini diganti dengan susunan otomatis. Anda masih dapat mengurungkannya sebelum menyimpan.',
  confirmText: 'Susun Ulang',
  style: 'warning',
} as const
