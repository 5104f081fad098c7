/*
 * Renders a name field with a floating list, in which an examiner is typed freely or picked from
 * the teachers. The parent owns the text: every keystroke leaves through `onChange` and comes back
 * as `value`, while the field itself keeps only whether the list is open and which name stood
 * there on entry. That earlier name goes out with `onApplyToAll`, so the parent can tell which
 * other students bore it. The choices act on mouse press, before the input can lose its focus.
 */
import clsx from 'clsx'
import { Check, LoaderCircle } from 'lucide-react'
import { useId, useRef, useState, type KeyboardEvent, type ReactNode } from 'react'

import { mentions } from '@/core/search'
import { Floating, type Place } from '@/ui/controls/Floating'
import { Badge } from '@/ui/feedback/Badge'

type Teacher = { id: string; nama_guru: string; nip?: string | null }

type Props = {
  id: string
  'aria-label': string
  placeholder: string
  value: string
  disabled: boolean
  guruList: Teacher[]
  isLoadingGuru: boolean
  onChange: (name: string) => void
  onSelectGuru: (teacher: Teacher) => void
  /** `before` is what stood there when the field was entered. */
  onApplyToAll: (name: string, before: string) => void
}

/**
 * Opens upwards only when less than 260px is free below and there is more room above. With a
 * window 800 high and a field from 600 to 640, 160 is free below and 600 above, so the list gets
 * `bottom` 204 and `maxHeight` 320. Setting `bottom` instead of `top` keeps it against the field
 * when filtering makes it shorter.
 */
const place: Place = (box) => {
  const [below, above] = [innerHeight - box.bottom, box.top]
  const isAbove = below < 260 && above > below
  return {
    left: Math.max(8, Math.min(box.left, innerWidth - 300)),
    width: Math.max(260, box.width),
    maxHeight: Math.min(320, (isAbove ? above : below) - 12),
    ...(isAbove ? { bottom: innerHeight - box.top + 4 } : { top: box.bottom + 4 }),
  }
}

/** An examiner is one of the teachers, or somebody from outside whose name is typed. */
export function PengujiInput({
  value,
  guruList,
  isLoadingGuru,
  onChange,
  onSelectGuru,
  onApplyToAll,
  ...input
}: Props) {
  const anchor = useRef<HTMLInputElement>(null)
  // A ref, because changing it needs no render. It is set on focus and again after each use for
  // all students.
  const before = useRef(value)
  const listId = useId()
  const [isOpen, setOpen] = useState(false)
  const typed = value.trim()
  const wanted = typed.toLowerCase()
  // Filtering is skipped while the list is closed. The cut at 50 also limits the count in the
  // heading.
  const found = isOpen ? guruList.filter(({ nama_guru, nip }) => mentions(typed, nama_guru, nip)).slice(0, 50) : []
  const closing = (act: () => void) => () => {
    act()
    setOpen(false)
  }
  // Keystrokes have already been sent, so this sends the text again only if trimming changes it:
  // "Ani " goes out as "Ani", while "Ani" merely closes the list.
  const keepTyped = closing(() => typed !== value && onChange(typed))

  function applyToAll() {
    // The name just applied becomes the next `before`, since the focus stays and `onFocus` will
    // not run again. Going from "Budi" to "Budi S" and then to "Budi Santoso" thus passes "Budi"
    // first and "Budi S" second.
    onApplyToAll(typed, before.current)
    before.current = typed
    setOpen(false)
  }

  function onKeyDown({ key }: KeyboardEvent) {
    if (key === 'Enter') keepTyped()
    if (key === 'ArrowDown') setOpen(true)
  }

  return (
    <>
      <input
        {...input}
        ref={anchor}
        role="combobox"
        aria-expanded={isOpen}
        aria-controls={listId}
        autoComplete="off"
        className="h-cell w-full truncate rounded-sm bg-transparent px-2 text-sm outline-offset-0 placeholder:text-faint"
        placeholder={input.disabled ? 'Terkunci' : input.placeholder}
        value={input.disabled ? '' : value}
        onFocus={() => {
          // Read on entry, before the first keystroke can replace the old name in `value`.
          before.current = value
          setOpen(true)
        }}
        // It keeps the focus after a choice, and what applies to all students is found here.
        onClick={() => setOpen(true)}
        onKeyDown={onKeyDown}
        onChange={({ target }) => {
          onChange(target.value)
          setOpen(true)
        }}
      />
      {isOpen && (
        <Floating id={listId} anchor={anchor} place={place} className="p-1 text-sm" onClose={() => setOpen(false)}>
          {typed ? (
            <>
              <Choice onChoose={keepTyped}>
                <span className="min-w-0 grow">
                  <b>Gunakan Ketikan Manual</b>
                  <span className="block truncate text-muted">"{typed}"</span>
                </span>
                <Badge>Paling Atas</Badge>
              </Choice>
              <Choice onChoose={applyToAll}>Terapkan nama ini ke seluruh siswa</Choice>
            </>
          ) : (
            <p className="p-2 text-muted">Ketik nama penguji atau pilih dari daftar guru di bawah:</p>
          )}
          <p className="flex items-center gap-2 border-t p-2 text-xs font-semibold text-muted">
            Daftar Guru ({found.length}) {isLoadingGuru && <LoaderCircle className="size-3 animate-spin" aria-hidden />}
          </p>
          {found.map((teacher) => {
            // Only names are compared, ignoring case and outer spaces, so two teachers of the same
            // name are both marked.
            const isChosen = teacher.nama_guru.trim().toLowerCase() === wanted
            return (
              <Choice key={teacher.id} isChosen={isChosen} onChoose={closing(() => onSelectGuru(teacher))}>
                <span className="grow">
                  {teacher.nama_guru}
                  {teacher.nip && <span className="block text-xs text-muted">NIP. {teacher.nip}</span>}
                </span>
                {isChosen && <Check className="size-4" aria-hidden />}
              </Choice>
            )
          })}
          {!found.length && !isLoadingGuru && (
            <p className="p-2 text-muted">Tidak ada guru yang cocok. {typed && 'Gunakan opsi manual di atas.'}</p>
          )}
        </Floating>
      )}
    </>
  )
}

/** Takes effect on the press, while the input keeps the focus. */
const Choice = ({
  isChosen,
  onChoose,
  children,
}: {
  isChosen?: boolean
  onChoose: () => void
  children: ReactNode
}) => (
  <button
    type="button"
    tabIndex={-1}
    className={clsx(
      'flex w-full items-center gap-2 rounded-md p-2 text-left hover:bg-hover',
      isChosen && 'bg-work-soft',
    )}
    onMouseDown={(event) => {
      // The default action of a mouse press would move the focus off the input, and returning to
      // it would overwrite `before`.
      event.preventDefault()
      onChoose()
    }}
  >
    {children}
  </button>
)
