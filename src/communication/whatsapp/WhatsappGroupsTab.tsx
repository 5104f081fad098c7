/*
 * Lists the WhatsApp groups and lets one of them be the target for notices of teaching sessions.
 * Two queries must both hold data before the list is drawn. Which card is marked is not local
 * state: it follows `groupJid` in the stored setting, and choosing and releasing both go through
 * the one mutation that saves that setting. Only the id copied last is kept here. `GroupCard` has
 * no state of its own and reports clicks through callbacks that the tab has already bound to its
 * group.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { Check, Copy, Megaphone, RefreshCw, Users } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { copyText } from '@/core/clipboard'
import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { initialOf } from './chat'
import { whatsappQueries } from './queries'
import type { WhatsappGroup } from './rules'
import { useReloadGroups, useSaveKbmNotification } from './writes'

/** The groups that the school's number belongs to, and the one that hears about teaching sessions. */
export default function WhatsappGroupsTab() {
  // The hooks all stand above the two early returns, because React needs the same hooks in the
  // same order on each render.
  const groups = useQuery(whatsappQueries.groups())
  const setting = useQuery(whatsappQueries.kbmNotification())
  const reload = useReloadGroups()
  const save = useSaveKbmNotification()
  const [copiedId, setCopiedId] = useState<string>()
  // An empty list is truthy, so it passes here and leads to the notice further down. Only a list
  // that has not arrived keeps the reader waiting.
  if (!groups.data) return <Reading query={groups} name="Daftar grup" />
  // Without the setting no card could be marked, and `choose` would have nothing to build on. An
  // empty object passes: `groupJid` is then undefined and matches no group.
  if (!setting.data) return <Reading query={setting} name="Grup notifikasi KBM" />

  // Called without a group it releases the target by sending null for both fields. The rest of the
  // stored setting is spread in first, since the mutation gets a whole setting and not just the
  // two fields that change.
  const choose = (group?: WhatsappGroup) =>
    save.mutate({ ...setting.data, groupJid: group?.id ?? null, groupName: group?.subject ?? null })
  // The tick appears only once the copy has succeeded. One id is remembered, so copying a second
  // group moves the tick there. The rejection of `copyText` is handled here, which is why the
  // caller may drop the promise with `void`.
  const copy = ({ id }: WhatsappGroup) =>
    copyText(id).then(
      () => setCopiedId(id),
      (error: unknown) => toast.error(errorText(error)),
    )

  return (
    <section className="grid grid-cols-1 gap-3 max-lg:px-gutter">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <p className="text-base text-muted">Pilih satu grup yang menerima notifikasi sesi KBM.</p>
        <AppButton variant="outline" size="sm" isLoading={reload.isPending} onClick={() => reload.mutate()}>
          {!reload.isPending && <RefreshCw aria-hidden />} Muat Ulang dari WhatsApp
        </AppButton>
      </div>
      {!groups.data.length && (
        <Notice
          icon={Users}
          title="Belum ada grup"
          text="Pastikan nomor sekolah terhubung dan sudah menjadi anggota grup."
        />
      )}
      <ul className="grid grid-cols-1 gap-3 md:grid-cols-2 2xl:grid-cols-3">
        {groups.data.map((group) => (
          <GroupCard
            key={group.id}
            group={group}
            isChosen={setting.data.groupJid === group.id}
            isBusy={save.isPending}
            isCopied={copiedId === group.id}
            onCopy={() => void copy(group)}
            onChoose={() => choose(group)}
            onRelease={() => choose()}
          />
        ))}
      </ul>
    </section>
  )
}

type CardProps = { group: WhatsappGroup } & Record<'isChosen' | 'isBusy' | 'isCopied', boolean> &
  Record<'onCopy' | 'onChoose' | 'onRelease', () => void>

/**
 * One button both chooses and releases, depending on `isChosen`. The tab passes the same `isBusy`
 * to each card, so while one choice is being saved no other can be started; copying an id stays
 * possible meanwhile.
 */
const GroupCard = ({ group, isChosen, isBusy, isCopied, onCopy, onChoose, onRelease }: CardProps) => (
  <li className={clsx('flex flex-col rounded-lg border bg-surface', isChosen && 'border-pick shadow-pop')}>
    <div className="flex grow gap-3 p-3">
      <span
        aria-hidden
        className={clsx(
          'grid size-10 shrink-0 place-items-center rounded-md text-lg font-semibold',
          isChosen ? 'bg-pick text-on-work' : 'bg-neutral-soft text-neutral-ink',
        )}
      >
        {initialOf(group.subject)}
      </span>
      <div className="min-w-0">
        <div className="flex items-center gap-2">
          <h3 className="truncate text-base font-semibold">{group.subject}</h3>
          {isChosen && (
            <Badge variant="success">
              <Check aria-hidden /> Target KBM
            </Badge>
          )}
        </div>
        <p className="flex flex-wrap items-center gap-x-2 gap-y-1 text-sm text-muted">
          {group.participantsCount} Anggota
          {group.announce && (
            <Badge variant="warning">
              <Megaphone aria-hidden /> Pengumuman (Admin Only)
            </Badge>
          )}
          {group.isCommunity && <Badge variant="info">Komunitas</Badge>}
        </p>
      </div>
    </div>
    <div className="flex flex-wrap items-center justify-end gap-2 border-t px-3 py-2">
      <span title={group.id} className="min-w-0 grow basis-32 truncate text-sm text-muted">
        ID: {group.id}
      </span>
      <AppButton variant="ghost" size="sm" onClick={onCopy}>
        {isCopied ? <Check aria-hidden /> : <Copy aria-hidden />} {isCopied ? 'Tersalin' : 'Salin ID'}
      </AppButton>
      <AppButton
        variant={isChosen ? 'toolbarDanger' : 'outline'}
        size="sm"
        disabled={isBusy}
        onClick={isChosen ? onRelease : onChoose}
      >
        {isChosen ? 'Lepas' : 'Pilih untuk KBM'}
      </AppButton>
    </div>
  </li>
)
