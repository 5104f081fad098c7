/*
 * Draws a single node of the organisation chart, as a coloured heading, a post or a further
 * holder. `NodeCard` first takes the actions away from nodes that may not be changed, and from
 * then on the mere presence of `actions` tells the cards whether to show pencils, prompts and
 * buttons. Both kinds of card are wrapped in `Pressable`, which hands the node and the card's
 * element to the edit action, so that an editor can be placed at the card. The colours come from
 * one function that headings and posts share.
 */
import clsx from 'clsx'
import { Crown, Pencil, UserPlus } from 'lucide-react'
import { useRef } from 'react'

import { IconButton } from '@/ui/controls/AppButton'

import { getStrukturRoleIcon } from './roleIcon'
import type { StrukturNode } from './rules'

/**
 * The element is the card that was pressed. It may be null, so whoever handles it must do without
 * one.
 */
type NodeAction = (node: StrukturNode, anchor: HTMLElement | null) => void

/** What can be done with the posts of a chart. Readers can do nothing. */
export type ChartActions = { edit: NodeAction; add: NodeAction; allows: (node: StrukturNode) => boolean }

type Props = {
  node: StrukturNode
  /**
   * Left out, the card is only for reading: no pencil, no button and no prompt to fill it.
   */
  actions?: ChartActions
  /** The post that is being changed. */
  editingId?: string
}

/** Headings over many cards take the whole width. */
export const isWide = ({ type, data }: StrukturNode) => type === 'GROUP' || (type === 'CATEGORY' && !!data.tingkat)

/** One node of the chart: a heading, a post with its holder or without, or one more holder. */
export function NodeCard({ actions, ...shown }: Props) {
  const { node } = shown
  // Asked here once for each node, so the cards below need not call `allows` themselves.
  const props = { ...shown, actions: actions?.allows(node) ? actions : undefined }
  if (node.type === 'MEMBER') return <MemberCard {...props} />
  return node.type === 'STRUCT' ? <PostCard {...props} /> : <HeadingBand node={node} />
}

/**
 * Three colours taken in turn by grade, see `bandColour`.
 */
const byGrade = ['bg-sky-soft text-sky-ink', 'bg-violet-soft text-violet-ink', 'bg-rose-soft text-rose-ink']
const usual = 'bg-indigo-soft text-indigo-ink'
/**
 * Looked up by role code. A code that is not listed gets `usual`.
 */
const byPosition: Record<string, string> = {
  KEPALA_SEKOLAH: 'bg-linear-to-r from-violet-soft to-indigo-soft text-indigo-ink',
  KURIKULUM: 'bg-emerald-soft text-emerald-ink',
  KESISWAAN: 'bg-amber-soft text-amber-ink',
  PEMBINA_ESKUL: 'bg-purple-soft text-purple-ink',
  HUBIN: 'bg-cyan-soft text-cyan-ink',
  SARPRAS: usual,
  TU: 'bg-blue-soft text-blue-ink',
  TU_KEPALA: 'bg-blue-soft text-blue-ink',
  BKK: 'bg-violet-soft text-violet-ink',
}

/**
 * The order of the tests matters: a grade comes before staff, and staff before the colour of the
 * position.
 */
function bandColour({ type, label, data }: StrukturNode) {
  const { tingkat, roleCode = '', isLeader } = data
  // Counts round the three colours: grade 7 gives 6 % 3 = 0 and grades 10, 11 and 12 give 0, 1 and
  // 2, so three grades in a row always differ.
  if (tingkat) return byGrade[(Number(tingkat) - 1) % 3]
  // Compared with false and not just falsy, since undefined means that the node says nothing about
  // leading. Such a post is staff only if its label begins with STAF, in either case.
  const isStaff = isLeader === false || (type === 'STRUCT' && /^STAF/i.test(label))
  if (isStaff) return 'bg-slate-soft text-slate-ink'
  return byPosition[roleCode] ?? usual
}

/**
 * Headings that are not wide get a taller box from the `md` width up, which leaves room for labels
 * of up to three lines.
 */
const HeadingBand = ({ node }: { node: StrukturNode }) => (
  <div
    className={clsx(
      'flex h-10 w-full items-center justify-center gap-2 rounded-lg px-3 text-sm leading-tight font-bold text-balance uppercase',
      !isWide(node) && 'md:h-17.5',
      bandColour(node),
    )}
  >
    {getStrukturRoleIcon(node.data.roleCode, 18)}
    <span className="line-clamp-3">{node.label}</span>
  </div>
)

/**
 * The add button lies beside the `Pressable` and over its corner, not inside it, because a button
 * may not contain another button. The band gets extra padding on the right so that the label does
 * not run under it.
 */
function PostCard({ node, actions, editingId }: Props) {
  const { label, subLabel, data } = node
  const card = useRef<HTMLDivElement>(null)
  // Needs both the permission and a post that takes more than one holder.
  const canAdd = actions && data.takesMore
  return (
    <div ref={card} className="relative w-full break-inside-avoid">
      <Pressable
        node={node}
        anchor={() => card.current}
        edit={actions?.edit}
        className={clsx(
          'min-h-16 overflow-hidden border bg-surface',
          data.isUnassigned && 'border-dashed border-neutral-line',
          editingId === node.id && 'ring-2 ring-pick',
        )}
      >
        <span
          className={clsx('flex min-h-8 items-center gap-1.5 px-2.5 py-1.5', canAdd && 'pr-10', bandColour(node))}
          title={label}
        >
          {data.isLeader && <Crown size={14} className="shrink-0 text-amber-ink" aria-label="Pimpinan" />}
          {getStrukturRoleIcon(data.roleCode)}
          <span className="line-clamp-2 text-xs leading-tight font-bold uppercase">{label}</span>
        </span>
        <span className="flex min-h-8 items-center gap-1 px-2.5 py-1.5">
          {data.isUnassigned ? (
            <Vacancy canFill={!!actions && !!data.realStrukturId} />
          ) : (
            <>
              <span className="grow leading-tight font-medium wrap-anywhere">{subLabel}</span>
              {actions && <Pencil className="size-3.5 shrink-0 text-faint print:hidden" aria-hidden />}
            </>
          )}
        </span>
      </Pressable>
      {canAdd && (
        <IconButton
          small
          label={`Tambah personel ${label}`}
          icon={UserPlus}
          className="absolute top-0.5 right-0.5 text-inherit max-md:-top-0.5 print:hidden"
          onClick={() => actions.add(node, card.current)}
        />
      )}
    </div>
  )
}

/**
 * The prompt to fill the slot pulses on screen and is swapped for a neutral text on paper.
 * `canFill` asks for the same `realStrukturId` as `Pressable`, so the prompt does not show on a
 * card that cannot be pressed.
 */
const Vacancy = ({ canFill }: { canFill: boolean }) =>
  canFill ? (
    <>
      <span className="animate-pulse font-semibold text-work-ink print:hidden">+ Klik Isi Slot</span>
      <span className="hidden text-faint print:inline">Belum diisi</span>
    </>
  ) : (
    <span className="text-faint">Belum Ditugaskan</span>
  )

function MemberCard({ node, actions, editingId }: Props) {
  const { label, subLabel, data } = node
  const card = useRef<HTMLDivElement>(null)
  // Some are titled with their name, some with their post.
  const note = [label, subLabel].find((text) => text !== data.memberName)
  // Takes the first text that is not the name itself: label 'Staf' with any second text gives
  // 'Staf', while a label equal to the name gives `subLabel`. If both equal the name it is
  // undefined, and the empty line is hidden.
  return (
    <div ref={card} className="w-full">
      <Pressable
        node={node}
        anchor={() => card.current}
        edit={actions?.edit}
        className={clsx('rounded-lg border bg-sunken px-2.5 py-1.5', editingId === node.id && 'ring-2 ring-pick')}
      >
        <span className="flex items-center gap-1">
          <span className="grow leading-tight font-medium wrap-anywhere">{data.memberName}</span>
          {actions && <Pencil className="size-3.5 shrink-0 text-faint print:hidden" aria-hidden />}
        </span>
        <span className="block truncate text-xs text-muted empty:hidden">{note}</span>
      </Pressable>
    </div>
  )
}

type PressableProps = {
  node: StrukturNode
  /**
   * A function and not the element, because the ref is still null while the card first renders. It
   * is read at the press.
   */
  anchor: () => HTMLElement | null
  edit?: NodeAction
  className: string
  children: React.ReactNode
}

/** The whole card is a button, unless there is nothing to change. */
function Pressable({ node, anchor, edit, className, children }: PressableProps) {
  const look = clsx('block w-full rounded-sm text-left text-base shadow-card', className)
  // A node without `realStrukturId` stays a plain box even if editing is allowed. Both forms share
  // `look`, so the chart keeps its layout.
  if (!edit || !node.data.realStrukturId) return <div className={look}>{children}</div>
  return (
    <button
      type="button"
      className={clsx(look, 'transition-shadow hover:shadow-pop')}
      onClick={() => edit(node, anchor())}
    >
      {children}
    </button>
  )
}
