/*
 * Draws a text field that is both the search box and the display of the current choice, with a
 * floating list of entries below or above it. Typed text lives here only while the list is open;
 * the chosen value belongs to the caller and comes back through the value prop. Options are
 * filtered here, or by the caller when a search callback is given, and the arrow keys move an
 * index through the entries on show. Picking, leaving the field and dismissing the list end in the
 * same close step, which drops the typed text and resets the search.
 */
import clsx from 'clsx'
import { ChevronDown, LoaderCircle, Search, X } from 'lucide-react'
import {
  useCallback,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useId,
  useRef,
  useState,
  type ComponentProps,
  type KeyboardEvent,
  type ReactNode,
} from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { useFieldTies } from '@/ui/controls/FieldFrame'
import { Floating, type Place } from '@/ui/controls/Floating'
import { focusQuietly } from '@/ui/dialog/layers'
import { mergeClassNames } from '@/ui/theme/classNames'

import { OptionList } from './OptionList'
import { chosenOf, labelText, matching, namedBy, placeList, type SelectOption } from './options'

type Ties = Pick<
  ComponentProps<'input'>,
  'id' | 'name' | 'ref' | 'onBlur' | 'aria-label' | 'aria-labelledby' | 'aria-describedby' | 'aria-invalid'
>

type Props<Value extends string | number> = Ties & {
  /**
   * Wider than the options' own type, because values are compared as text without regard to case:
   * "7" finds an option whose value is 7.
   */
  value?: string | number | null
  /** Is told the chosen value, or an empty text when it is cleared. */
  onValueChange?: (value: Value | '') => void
  /** Called when there is no `onValueChange`. */
  onChange?: (value: Value | '') => void
  options?: SelectOption<Value>[]
  placeholder?: string
  searchPlaceholder?: string
  emptyMessage?: string
  disabled?: boolean
  isLoading?: boolean
  /** The list could not be read; `refetch` tries again. */
  isError?: boolean
  refetch?: () => unknown
  clearable?: boolean
  /** For lists that the server filters: is told what is looked for once the typing pauses. */
  onSearch?: (text: string) => void
  onSearchChange?: (text: string) => void
  searchDelay?: number
  /** Is told what was typed when Enter finds no entry reached by the keys, as card readers do; `true` closes the list. */
  onEnter?: (text: string) => Promise<boolean>
  autoFocus?: boolean
  className?: string
  triggerClassName?: string
}

/** How the reading of the choices stands. */
export type ChoicesRead = Pick<Props<string>, 'isLoading' | 'isError' | 'refetch'>

/** A choice from a list that is found by typing a part of it. */
export function SearchableSelect<Value extends string | number = string>(props: Props<Value>) {
  const { value, onValueChange = props.onChange, disabled, isLoading, isError, refetch, clearable } = props
  const {
    placeholder = 'Select option...',
    searchPlaceholder = 'Search...',
    emptyMessage = 'No options found.',
  } = props
  const { id, name, ref, onBlur, onSearch = props.onSearchChange, searchDelay = 300 } = props
  const options = Array.isArray(props.options) ? props.options : []

  // Undefined means that nothing was typed and the label is shown; an empty text means that the
  // user has emptied the field.
  const [typed, setTyped] = useState<string>()
  // An index into the entries on show, headings included; -1 while the keys have reached none.
  const [active, setActive] = useState(-1)
  const [isOpen, setOpen] = useState(false)
  // A list that the server filters loses the choice again with the next search.
  const [picked, setPicked] = useState<SelectOption<Value>>()
  // The kept entry is used only while it still fits the value, so a value changed from outside
  // does not show the old name.
  const chosen = chosenOf(options, value) ?? (onSearch && picked && chosenOf([picked], value))
  const label = chosen ? labelText(chosen) : ''
  const text = (isOpen ? typed : undefined) ?? label
  const isClearable = clearable && !disabled && value !== '' && value !== null && value !== undefined
  const isUntouched = !!chosen && text === label
  // An untouched choice shows the whole list; filtering by its own label would leave little else
  // to choose from.
  const shown = onSearch || isUntouched ? options : matching(options, text)

  const field = useRef<HTMLDivElement>(null)
  const input = useRef<HTMLInputElement>(null)
  const listId = useId()
  const search = useSettledSearch(onSearch, searchDelay)
  const count = shown.length
  const place = useCallback<Place>(
    (box) => {
      // A phone's keyboard shrinks the visual viewport but not always innerHeight. Adding
      // offsetTop gives its lower edge in the same coordinates as the field's box.
      const { height, offsetTop } = window.visualViewport ?? { height: innerHeight, offsetTop: 0 }
      return placeList(box, count, { width: innerWidth, height: innerHeight, visible: height + offsetTop })
    },
    [count],
  )

  const open = () => disabled || setOpen(true)
  // Also cancels a search that is still waiting. The empty text goes out at once, so a list
  // filtered by the server returns to its start for the next opening.
  function close() {
    setOpen(false)
    setTyped(undefined)
    setActive(-1)
    search('', 0)
  }
  function pick(option: SelectOption) {
    // Clicks and Enter both come through here, so this check covers both ways.
    if (option.isGroupHeader || option.disabled) return
    const choice = option as SelectOption<Value>
    setPicked(choice)
    onValueChange?.(choice.value)
    close()
    // The phone's keyboard has done its work.
    if (matchMedia('(pointer: coarse)').matches) input.current?.blur()
  }
  function clear() {
    onValueChange?.('')
    search('', 0)
    // Empty rather than undefined, so that the field is blank even before the caller has passed
    // the cleared value back.
    setTyped('')
    setActive(-1)
    input.current?.focus()
    // A field that already has the focus gets no focus event, so the list must be opened here.
    open()
  }
  function type(next: string) {
    setTyped(next)
    // The index belonged to the previous matches and could point at another entry in the new ones.
    setActive(-1)
    open()
    // Typing the chosen label back in full counts as no search, just as the list then shows all
    // its entries.
    search(chosen && next === label ? '' : next, searchDelay)
  }
  function press(event: KeyboardEvent) {
    // Other keys give undefined here and fall through to the check for Enter.
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    if (step) {
      event.preventDefault()
      // The first arrow starts from the current choice, if it is on show: with the choice at 4,
      // ArrowDown tries 5. A closed list is only opened by the first press.
      if (isOpen) setActive(nextChoice(shown, active < 0 && chosen ? shown.indexOf(chosen as never) : active, step))
      else open()
    }
    if (event.key === 'Enter' && isOpen) {
      event.preventDefault() // it would send the form
      // Until the server has answered, what it found before is shown.
      const found = onSearch ? matching(options, text.trim()) : shown
      // An entry reached by the keys comes first. Otherwise the text must name one entry beyond
      // doubt, and an untouched label or a search still loading names none, so Enter cannot pick
      // by accident.
      const entered = shown[active] ?? (isUntouched || (onSearch && isLoading) ? undefined : namedBy(text, found))
      // With onEnter given, only an entry reached by the keys is picked; a text that names an
      // entry still goes to the caller.
      if (entered && (shown[active] || !props.onEnter)) pick(entered)
      else if (text && props.onEnter) {
        input.current?.select() // the next card is read in place of this one
        void props.onEnter(text).then((isDone) => isDone && close())
      }
    }
  }

  const { autoFocus } = props
  useEffect(() => {
    // Focus normally opens the list; the focus handler leaves it closed for a field marked as
    // quiet.
    if (autoFocus && input.current) focusQuietly(input.current)
  }, [autoFocus])

  // A choice whose name arrives after the field was entered: what is typed next takes its place, too.
  const selectLate = useEffectEvent(() => isOpen && typed === undefined && input.current?.select())
  // Runs when the label changes, before the browser paints. The effect event reads the latest
  // isOpen and typed without making them triggers, so a text already being typed is not selected.
  useLayoutEffect(() => void selectLate(), [label])

  const aria = useFieldTies(props)
  // An aria-label would override a label element tied to the id, so the placeholder serves as the
  // name only when neither that nor aria-labelledby is likely to give one.
  const isNamed = (id && placeholder) || aria['aria-labelledby']
  return (
    <div className={mergeClassNames('relative w-full min-w-0', props.className)}>
      {/* oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-static-element-interactions */}
      <div
        ref={field}
        title={text || placeholder}
        className={clsx('relative', disabled && 'cursor-not-allowed')}
        onClick={() => {
          if (disabled) return
          // Focusing opens the list and selects the label by itself. A field that already has the
          // focus needs both done here, for instance after a choice has closed the list.
          if (document.activeElement !== input.current) input.current?.focus()
          else if (isUntouched) input.current?.select()
          open()
        }}
      >
        <Search className="pointer-events-none absolute inset-y-0 left-3 my-auto size-4 text-muted" aria-hidden />
        <input
          {...aria}
          id={id}
          name={name}
          ref={(element) => {
            // One element serves two refs: the component's own, used for focus and selection, and
            // the caller's, which may be a function or an object.
            input.current = element
            if (typeof ref === 'function') return ref(element)
            if (ref) ref.current = element
          }}
          role="combobox"
          aria-label={props['aria-label'] ?? (isNamed ? undefined : placeholder || searchPlaceholder || 'Pilih opsi')}
          aria-expanded={isOpen}
          aria-controls={listId}
          aria-autocomplete="list"
          aria-activedescendant={active >= 0 ? `${listId}-${active}` : undefined}
          autoComplete="off"
          placeholder={placeholder}
          disabled={disabled}
          value={text}
          style={{ color: isUntouched ? chosen.warna : undefined }}
          className={mergeClassNames(
            'control truncate pl-9 disabled:cursor-not-allowed disabled:opacity-60',
            isClearable ? 'pr-17' : 'pr-9',
            isUntouched && chosen.warna && 'font-bold',
            props.triggerClassName,
          )}
          onFocus={(event) => {
            if ('quiet' in event.currentTarget.dataset) return
            if (isUntouched) event.currentTarget.select()
            open()
          }}
          onBlur={(event) => {
            onBlur?.(event)
            // Text that was typed but not picked is dropped, and the label of the current choice
            // shows again.
            if (isOpen) close()
          }}
          onChange={(event) => type(event.target.value)}
          onKeyDown={press}
        />
        {isClearable && (
          <button
            type="button"
            aria-label="Bersihkan pilihan"
            className="absolute inset-y-0 right-8 my-auto grid size-8 place-items-center text-muted hover:text-ink"
            onMouseDown={(event) => event.preventDefault()}
            onClick={(event) => {
              // Otherwise the click would also reach the surrounding handler, which selects the
              // text and opens the list.
              event.stopPropagation()
              clear()
            }}
          >
            <X className="size-4" aria-hidden />
          </button>
        )}
        <ChevronDown
          className={clsx(
            'pointer-events-none absolute inset-y-0 right-3 my-auto size-4 text-muted transition-transform',
            isOpen && 'rotate-180',
          )}
          aria-hidden
        />
      </div>
      {isOpen && (
        <Floating
          anchor={field}
          place={place}
          className="flex w-max flex-col overflow-hidden"
          onClose={close}
          onMouseDown={(event) => event.preventDefault()} // the field keeps the focus
          onClick={(event) => event.stopPropagation()}
        >
          <Found {...{ isLoading, isError, refetch, emptyMessage }} isEmpty={count === 0}>
            {/* Another text is another list, which begins at its top. */}
            <OptionList
              key={text}
              id={listId}
              options={shown}
              value={value}
              chosen={chosen}
              active={active}
              onPick={pick}
            />
          </Found>
        </Floating>
      )}
    </div>
  )
}

type FoundProps = ChoicesRead & {
  emptyMessage: string
  isEmpty: boolean
  children: ReactNode
}

/** The choices, or why there are none. */
function Found({ isLoading, isError, refetch, emptyMessage, isEmpty, children }: FoundProps) {
  // Loading comes before the error and both before emptiness, so a list still on its way is not
  // reported as empty.
  if (isLoading) {
    return (
      <p role="status" className="flex items-center gap-2 p-3 text-base text-muted">
        <LoaderCircle className="size-4 animate-spin" aria-hidden /> Loading...
      </p>
    )
  }
  if (isError) {
    return (
      <div role="alert" className="flex items-center justify-between gap-2 p-2 pl-3 text-base text-danger-ink">
        Pilihan gagal dimuat.
        {refetch && (
          <AppButton variant="outline" size="sm" onClick={() => void refetch()}>
            Coba lagi
          </AppButton>
        )}
      </div>
    )
  }
  if (!isEmpty) return children
  return (
    <p role="status" className="p-4 text-center text-base text-muted">
      {emptyMessage}
    </p>
  )
}

/** The next entry in a direction that can be chosen; at the end it stays where it is. */
function nextChoice(options: SelectOption[], from: number, step: number) {
  // Beyond either end the lookup gives undefined, which stops the loop. If only headings or
  // disabled entries lie ahead, the start is returned, even when that is -1.
  let next = from + step
  while (options[next]?.isGroupHeader || options[next]?.disabled) next += step
  return options[next] ? next : from
}

/** Tells each text once, after it has settled. */
function useSettledSearch(onSearch: ((text: string) => void) | undefined, delay: number) {
  const timer = useRef(0)
  // Starts as the empty text, so closing a list in which nothing was searched tells the caller
  // nothing.
  const last = useRef('')
  // A search still waiting at unmount is dropped.
  useEffect(() => () => clearTimeout(timer.current), [])
  // Each call replaces the one before: "e", "ek" and "eka" within one pause tell only "eka". A
  // pause of 0 tells at once, within the same call.
  return (text: string, pause = delay) => {
    clearTimeout(timer.current)
    const tell = () => {
      if (text === last.current) return
      last.current = text
      onSearch?.(text)
    }
    if (pause) timer.current = window.setTimeout(tell, pause)
    else tell()
  }
}
