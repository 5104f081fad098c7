/*
 * Offers several ways to go on as a dialog of clickable cards. The general picker takes its cards
 * from the caller, while `MethodChoiceModal` supplies a fixed pair for adding one person or
 * several. A click on a card only runs that option's own handler, so the caller has to close the
 * dialog or replace it.
 */
import clsx from 'clsx'
import { ArrowRight, UserPlus, UsersRound } from 'lucide-react'

import { AppButton } from '@/ui/controls/AppButton'
import { Icon, type IconInput } from '@/ui/controls/Icon'

import { Modal, ModalFooter, type ModalSize } from './Modal'

/**
 * The class names are written out in full because Tailwind finds them by scanning the source text;
 * names put together at run time would get no styles. `soft` colours the badge and the icon's
 * ground, `ink` the action line and `edge` the border under the pointer. The `enabled:` prefix
 * keeps that border change off disabled cards.
 */
const schemes = {
  blue: { soft: 'bg-blue-soft text-blue-ink', ink: 'text-blue-ink', edge: 'enabled:hover:border-blue-solid' },
  violet: { soft: 'bg-violet-soft text-violet-ink', ink: 'text-violet-ink', edge: 'enabled:hover:border-violet-solid' },
  indigo: { soft: 'bg-indigo-soft text-indigo-ink', ink: 'text-indigo-ink', edge: 'enabled:hover:border-indigo-solid' },
  emerald: {
    soft: 'bg-emerald-soft text-emerald-ink',
    ink: 'text-emerald-ink',
    edge: 'enabled:hover:border-emerald-solid',
  },
  amber: { soft: 'bg-amber-soft text-amber-ink', ink: 'text-amber-ink', edge: 'enabled:hover:border-amber-solid' },
  cyan: { soft: 'bg-cyan-soft text-cyan-ink', ink: 'text-cyan-ink', edge: 'enabled:hover:border-cyan-solid' },
  slate: { soft: 'bg-slate-soft text-slate-ink', ink: 'text-slate-ink', edge: 'enabled:hover:border-slate-solid' },
}

type MethodOption = {
  /**
   * Serves as the React key, so it must be unique within one list of options.
   */
  id: string
  title: string
  description: string
  icon?: IconInput
  actionLabel?: string
  /**
   * Must be a key of `schemes`; a new colour is added there and becomes valid here by itself.
   */
  colorScheme?: keyof typeof schemes
  badge?: string
  disabled?: boolean
  /** Decides what follows; the dialog does not close by itself. */
  onClick: () => void
}

type Props = {
  isOpen?: boolean
  /**
   * Runs for the cancel button and is passed to the dialog for its own ways of closing. Choosing a
   * card does not call it.
   */
  onClose: () => void
  title: string
  subtitle?: string
  options: MethodOption[]
  /**
   * Shown unless this is explicitly false. Without the button, closing is left to the dialog
   * itself.
   */
  showCancelButton?: boolean
  cancelLabel?: string
  size?: ModalSize
}

/** Asks how records are to be added, before a form opens. */
export function MethodPickerModal(props: Props) {
  const {
    isOpen,
    onClose,
    title,
    subtitle,
    options,
    showCancelButton = true,
    cancelLabel = 'Batal',
    size = 'lg',
  } = props
  // Two or more options share two columns on wider screens, while a single one keeps the full
  // width.
  return (
    <Modal isOpen={isOpen} onClose={onClose} title={title} description={subtitle} size={size}>
      <div className={clsx('grid gap-3', options.length > 1 && 'sm:grid-cols-2')}>
        {options.map((option) => (
          <MethodCard key={option.id} {...option} />
        ))}
      </div>
      {showCancelButton && (
        <ModalFooter>
          <AppButton variant="outline" size="sm" onClick={onClose}>
            {cancelLabel}
          </AppButton>
        </ModalFooter>
      )}
    </Modal>
  )
}

/**
 * The whole card is one button, so its title, description and action line are a single target.
 * `disabled` goes to the native button, which then ignores clicks.
 */
function MethodCard(option: MethodOption) {
  const { title, description, icon, actionLabel = 'Mulai Mengisi', badge, disabled, onClick } = option
  // An option without a colour gets blue. In the pair below, the single choice is therefore blue
  // and the bulk one emerald.
  const { soft, ink, edge } = schemes[option.colorScheme ?? 'blue']
  return (
    <button
      type="button"
      disabled={disabled}
      onClick={onClick}
      className={clsx(
        'relative flex flex-col items-start gap-1 rounded-lg border p-4 text-left text-base transition-colors enabled:hover:bg-hover disabled:cursor-not-allowed disabled:opacity-50',
        edge,
      )}
    >
      {badge && (
        <span className={clsx('absolute top-3 right-3 rounded-sm px-1.5 py-0.5 text-xs font-medium', soft)}>
          {badge}
        </span>
      )}
      {icon && (
        <span className={clsx('mb-2 grid size-12 place-items-center rounded-lg', soft)}>
          <Icon icon={icon} size={28} />
        </span>
      )}
      <span className="font-semibold">{title}</span>
      <span className="grow text-sm text-muted">{description}</span>
      <span className={clsx('mt-2 flex items-center gap-1.5 text-sm font-semibold', ink)}>
        {actionLabel} <ArrowRight className="size-4" aria-hidden />
      </span>
    </button>
  )
}

/**
 * Only `isOpen` and `onClose` are left to pass through to the picker. The two handlers are
 * required, as each card needs one.
 */
type ChoiceProps = Pick<Props, 'isOpen' | 'onClose'> & { title?: string; onSingle: () => void; onBulk: () => void }

/** One person at a time, or many at once. */
export const MethodChoiceModal = ({ title = 'Pilih Cara Menambah', onSingle, onBulk, ...dialog }: ChoiceProps) => (
  <MethodPickerModal
    {...dialog}
    title={title}
    options={[
      {
        id: 'single',
        title: 'Satu per Satu',
        description: 'Cari orangnya, lalu lengkapi datanya.',
        icon: UserPlus,
        onClick: onSingle,
      },
      {
        id: 'bulk',
        title: 'Beberapa Sekaligus',
        description: 'Pilih beberapa orang dari daftar, lalu simpan bersama.',
        icon: UsersRound,
        colorScheme: 'emerald',
        onClick: onBulk,
      },
    ]}
  />
)
