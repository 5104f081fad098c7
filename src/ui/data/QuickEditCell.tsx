import { Check, LoaderCircle, Pencil, X } from 'lucide-react'
import { useState, type KeyboardEvent } from 'react'

import { withPlainQuotes } from '@/core/format'
import { IconButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { mergeClassNames } from '@/ui/theme/classNames'

type Props = {
  value: string | number | null | undefined
  /** Names the value to those who cannot see its column. */
  label?: string
  placeholder?: string
  /** Rejects when the value is refused: the typing then stays. Whoever saves says why. */
  onSave: (text: string) => Promise<unknown>
  canEdit?: boolean
  type?: 'text' | 'email' | 'tel'
  isMonospace?: boolean
  /** Numbers that begin like this only stand in for the real ones. */
  tempBadgePrefix?: string
  className?: string
  inputClassName?: string
  textClassName?: string
}

/** A value in a table that is corrected where it stands. */
export function QuickEditCell(props: Props) {
  const { value, placeholder = 'Kosong', label = placeholder, canEdit = true, isMonospace = true } = props
  const [isEditing, setEditing] = useState(false)
  const text = String(value || '').trim()
  const digits = isMonospace && 'tabular-nums'
  if (isEditing) return <Editor {...props} label={label} text={text} onClose={() => setEditing(false)} />

  const isTemporary = !!props.tempBadgePrefix && text.startsWith(props.tempBadgePrefix)
  const shown = isTemporary ? (
    <Badge variant="warning">{text} (Sementara)</Badge>
  ) : (
    <span
      title={props.textClassName?.includes('truncate') ? text : undefined}
      className={mergeClassNames(digits, !text && 'text-faint', props.textClassName)}
    >
      {text || placeholder}
    </span>
  )
  if (!canEdit) return <span className={props.className}>{shown}</span>
  return (
    <button
      type="button"
      title="Klik untuk edit cepat"
      className={mergeClassNames(
        'group relative -mx-1 inline-flex min-h-6 items-center rounded-sm px-1 text-left',
        props.className,
      )}
      onClick={(event) => {
        event.stopPropagation() // the row has a click of its own
        setEditing(true)
      }}
    >
      {shown}
      <Pencil
        className="absolute left-full size-3 text-muted opacity-0 group-hover:opacity-100 group-focus-visible:opacity-100"
        aria-hidden
      />
    </button>
  )
}

type EditorProps = Props & { text: string; onClose: () => void }

function Editor({ text, label, onSave, type = 'text', isMonospace = true, inputClassName, onClose }: EditorProps) {
  const [typed, setTyped] = useState<string>()
  const draft = typed ?? text // what a colleague corrects meanwhile is not put back by an "Enter"
  const [isSaving, setSaving] = useState(false)

  async function save() {
    const next = draft.trim()
    if (next === text) return onClose()
    setSaving(true)
    await onSave(next).then(onClose, () => setSaving(false))
  }
  function press(event: KeyboardEvent) {
    if (event.key !== 'Enter' && event.key !== 'Escape') return
    event.preventDefault()
    event.stopPropagation() // a dialog around the table stays open
    if (event.key === 'Escape') onClose()
    else void save()
  }
  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions, jsx-a11y/click-events-have-key-events -- keeps clicks from the row
    <span className="inline-flex items-center gap-1" onClick={(event) => event.stopPropagation()}>
      <input
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- the click asked for it
        autoFocus
        type={type}
        aria-label={label}
        disabled={isSaving}
        value={draft}
        onFocus={(event) => event.target.select()}
        onChange={(event) => setTyped(withPlainQuotes(event.target.value))}
        onKeyDown={press}
        className={mergeClassNames('control h-control-sm min-w-36 px-2', isMonospace && 'tabular-nums', inputClassName)}
      />
      {isSaving ? (
        <LoaderCircle className="size-4 animate-spin text-muted" aria-label="Menyimpan" />
      ) : (
        <>
          <IconButton small label="Simpan (Enter)" icon={Check} onClick={() => void save()} />
          <IconButton small label="Batal (Esc)" icon={X} onClick={onClose} />
        </>
      )}
    </span>
  )
}
