/*
 * Offers a searchable list of pages in a dialog that a keyboard shortcut opens and closes. Whether
 * it is open lives in commandPaletteStore, so other code can open it as well; the query lives in
 * the outer component and the marked row in the inner one. Typing filters a fixed list, arrows or
 * the pointer move the mark, and choosing an entry navigates, updates the hub, closes the dialog
 * and clears the query.
 */
import {
  ArrowRight,
  Building2,
  CalendarClock,
  ChartColumn,
  ClipboardCheck,
  GraduationCap,
  Monitor,
  School,
  Search,
  Settings,
  Store,
  UserCog,
  Users,
  type LucideIcon,
} from 'lucide-react'
import { useEffect, useId, useState, type KeyboardEvent } from 'react'
import { useNavigate } from 'react-router'
import { useStore } from 'zustand'

import { mentions } from '@/core/search'
import { DialogShell } from '@/ui/dialog/DialogShell'

import { Hint } from './Hint'
import { commandPaletteStore, useNavStore } from './state'

type Command = { id: string; label: string; path: string; category: string; icon: LucideIcon }

const command = (id: string, label: string, path: string, category: string, icon: LucideIcon): Command => ({
  id,
  label,
  path,
  category,
  icon,
})

/**
 * The order counts: the first five, siswa to attendance-ops, are what an empty search offers. Each
 * id is also the React key of its row, so it has to stay unique.
 */
const commands = [
  command('siswa', 'Data Siswa', '/academic/siswa', 'Akademik', GraduationCap),
  command('guru', 'Data Guru', '/academic/guru', 'Akademik', Users),
  command('kelas', 'Manajemen Kelas', '/academic/kelas', 'Akademik', School),
  command('jadwal', 'Jadwal KBM', '/kurikulum/jadwal', 'Akademik', CalendarClock),
  command('attendance-ops', 'Operasional Absensi', '/attendance/ops', 'Operasional', ClipboardCheck),
  command('monitoring-kbm', 'Monitoring KBM', '/attendance/monitoring', 'Operasional', Monitor),
  command('rekap', 'Rekap Kehadiran', '/attendance/rekap', 'Operasional', ChartColumn),
  command('coop', 'Dashboard Koperasi', '/cooperative/dashboard', 'Finansial', Store),
  command('settings', 'Pengaturan Sistem', '/settings', 'Sistem', Settings),
  command('users', 'Manajemen User', '/users', 'Sistem', UserCog),
  command('tenants', 'Manajemen Tenant', '/tenants', 'Sistem', Building2),
]

/** Without a search the first few are offered. */
function findCommands(query: string) {
  // A query of spaces counts as empty.
  if (!query.trim()) return commands.slice(0, 5)
  return commands.filter(({ label, category }) => mentions(query, label, category))
}

/** Jumps to a page by keyboard: Ctrl or Cmd with K. */
export default function CommandPalette() {
  const isOpen = useStore(commandPaletteStore, (palette) => palette.isOpen)
  // Kept outside the dialog's content. Closing leaves the text for the next opening; only choosing
  // an entry clears it.
  const [query, search] = useState('')
  useEffect(() => {
    function onKey(event: globalThis.KeyboardEvent) {
      if (event.key !== 'k' || !(event.ctrlKey || event.metaKey)) return
      // Keeps the browser from using the same shortcut for itself.
      event.preventDefault()
      // Reads the store at the moment of the key press. The listener is registered once, so an
      // isOpen taken from the render would stay at its first value.
      const { isOpen: wasOpen, open, close } = commandPaletteStore.getState()
      if (wasOpen) close()
      else open()
    }
    // Listens on the window, so the shortcut works wherever the focus is, and the cleanup removes
    // the same function.
    addEventListener('keydown', onKey)
    return () => removeEventListener('keydown', onKey)
  }, [])
  return (
    <DialogShell
      isOpen={isOpen}
      placement="top"
      label="Cari menu"
      className="mt-[10vh] max-w-xl"
      onClose={commandPaletteStore.getState().close}
    >
      <Palette query={query} onSearch={search} />
    </DialogShell>
  )
}

function Palette({ query, onSearch }: { query: string; onSearch: (query: string) => void }) {
  const navigate = useNavigate()
  const detectHub = useNavStore((state) => state.detectHubFromPath)
  // The position asked for, which may lie beyond a shortened list. At position 4 with two results
  // the marked row is 1; when the list grows again, row 4 is marked once more. Without results the
  // mark is -1, which the key handler and aria-activedescendant both guard against.
  const [position, moveTo] = useState(0)
  const listId = useId()
  const results = findCommands(query)
  // A shorter list keeps its last entry marked, so that Enter always opens what is seen.
  const marked = Math.min(position, results.length - 1)

  // The hub is worked out from the chosen path itself, so it need not wait for the route to
  // change.
  function choose({ path }: Command) {
    void navigate(path)
    detectHub(path)
    commandPaletteStore.getState().close()
    onSearch('')
  }
  // Serves both the input and the rows, so the keys go on working after a row has taken the focus.
  function onKeyDown(event: KeyboardEvent) {
    if (!results.length) return
    // Moves in a circle: with five results, down from 4 gives 0, and up from 0 gives (0 + 5 - 1) %
    // 5 = 4. Adding the length first keeps the remainder from going negative.
    if (event.key === 'ArrowDown') moveTo((marked + 1) % results.length)
    else if (event.key === 'ArrowUp') moveTo((marked + results.length - 1) % results.length)
    else if (event.key === 'Enter') choose(results[marked]!)
    else return
    // Reached only for the three handled keys, so arrows do not move the text cursor while other
    // keys type as usual.
    event.preventDefault()
  }

  return (
    <>
      <div className="flex items-center gap-3 border-b px-4">
        <Search className="size-5 shrink-0 text-muted" aria-hidden />
        <input
          data-autofocus
          role="combobox"
          aria-expanded
          aria-controls={listId}
          aria-activedescendant={results.length ? `${listId}-${marked}` : undefined}
          aria-label="Cari menu"
          className="h-14 min-w-0 grow bg-transparent text-lg outline-none"
          placeholder="Ketik perintah atau cari modul... (Siswa, Tagihan, Absensi)"
          value={query}
          onChange={(event) => onSearch(event.target.value)}
          onKeyDown={onKeyDown}
        />
        <Hint>ESC</Hint>
      </div>
      <div id={listId} role="listbox" aria-label="Menu" className="max-h-[60vh] overflow-y-auto p-2">
        {results.map((result, i) => (
          <div
            key={result.id}
            id={`${listId}-${i}`}
            ref={i === marked ? intoView : undefined}
            role="option"
            tabIndex={-1}
            aria-selected={i === marked}
            className="group flex min-h-12 cursor-pointer items-center gap-3 rounded-md px-2 aria-selected:bg-work-soft"
            onPointerMove={() => moveTo(i)}
            onClick={() => choose(result)}
            onKeyDown={onKeyDown}
          >
            <span className="grid size-9 place-items-center rounded-md bg-neutral-soft text-neutral-ink group-aria-selected:bg-work group-aria-selected:text-on-work">
              <result.icon className="size-4.5" aria-hidden />
            </span>
            <span className="grow">
              <span className="block font-medium">{result.label}</span>
              <span className="block text-2xs text-muted uppercase">{result.category}</span>
            </span>
            <ArrowRight className="size-4 text-work-ink not-group-aria-selected:hidden" aria-hidden />
          </div>
        ))}
      </div>
      {!results.length && <p className="px-4 pb-8 text-center text-muted">Tidak ada hasil ditemukan.</p>}
      <footer className="flex items-center gap-4 border-t bg-sunken px-4 py-2 text-xs text-muted">
        <span>
          <Hint>↑↓</Hint> Navigasi
        </span>
        <span>
          <Hint>ENTER</Hint> Pilih
        </span>
        <span className="ml-auto">Kelvora QuickJump</span>
      </footer>
    </>
  )
}

/**
 * Scrolls only when the row is not fully in view. Being defined once, it keeps its identity, so
 * React calls it when the mark changes rows and not on every render. The row that loses the mark
 * passes null, hence the optional call.
 */
const intoView = (row: Element | null) => row?.scrollIntoView({ block: 'nearest' })
