/*
 * Shows a meeting's programme, with a switch between the rundown and the standing orders, and the
 * resolutions card below both. Rights narrow on the way down: canManage covers the resolutions and
 * the rules, while changing the programme also needs a meeting that is not over. The rundown can
 * be filled by hand through the caller's handlers or from a standard preset, which is loaded here
 * after a confirmation and only while no item has started.
 */
import { ListOrdered, Plus } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Notice } from '@/ui/feedback/Feedback'

import { AgendaCard, type AgendaHandlers } from './AgendaCard'
import { RatResolutionsCard } from './RatResolutionsCard'
import { agendaStatus, isOver, type RatMeetingDetail, type RatResolution } from './rules'
import { RulesCard } from './RulesCard'
import { wrappingHead } from './styles'
import { useAgendaPreset } from './writes'

/**
 * The agenda handlers are part of these props because the whole set is spread through Rundown into
 * each AgendaCard. A handler added to AgendaHandlers therefore arrives there without being named
 * here.
 */
type Props = AgendaHandlers & {
  meeting: RatMeetingDetail
  canManage?: boolean
  onOpenAddAgenda?: () => void
  onOpenAddResolution?: () => void
  onEditResolution?: (resolution: RatResolution) => void
  onOpenEditRules?: () => void
}

export function RatAgendaSection(props: Props) {
  const { meeting, canManage = false } = props
  // The tab swaps only the upper card; resolutions stay visible under either choice.
  const [tab, setTab] = useState<'rundown' | 'rules'>('rundown')
  // Built inside the component because the first badge counts the current items: with 9 agendas it
  // reads "9 Acara".
  const tabs = [
    { id: 'rundown', label: 'Rundown', badge: `${meeting.agendas.length} Acara` },
    { id: 'rules', label: 'Tata Tertib', badge: 'UU 25/1992' },
  ] as const
  return (
    <>
      <TabSwitcher
        aria-label="Susunan sidang"
        className="max-lg:mx-gutter"
        options={tabs}
        value={tab}
        onChange={setTab}
      />
      {tab === 'rundown' ? (
        <Rundown {...props} />
      ) : (
        <RulesCard meeting={meeting} onEdit={canManage ? props.onOpenEditRules : undefined} />
      )}
      <RatResolutionsCard
        meetingId={meeting.id}
        resolutions={meeting.resolutions}
        canManage={canManage}
        onOpenAddResolution={props.onOpenAddResolution}
        onEditResolution={props.onEditResolution}
        meetingKind={meeting.kind}
        meetingLocation={meeting.location}
        meetingDate={meeting.meetingDate}
      />
    </>
  )
}

/**
 * Lists the agenda items and offers the ways to add to them. With an empty list it shows a notice
 * instead, which repeats the preset and manual buttons for those who may plan.
 */
function Rundown(props: Props) {
  const { meeting, onOpenAddAgenda } = props
  const { agendas } = meeting
  // Stricter than canManage, which the cards still receive through the spread props: once the
  // meeting is over, the preset and add buttons vanish here.
  const canPlan = props.canManage && !isOver(meeting.status)
  const confirm = useConfirm()
  const preset = useAgendaPreset(meeting.id)
  // One item past PENDING is enough to lock the preset, since a reset would replace a programme
  // already under way. An empty list is never locked, so the notice's button needs no check for
  // it.
  const isLocked = agendas.some((agenda) => agendaStatus(agenda) !== 'PENDING')

  // Serves both the header button and the one in the empty notice. Nothing is sent until the
  // question has been answered with yes.
  async function loadPreset() {
    // Checked again although the header button is disabled when locked, so that the rule holds for
    // whichever button calls this. The void drops the toast's return value and ends the function
    // without a result.
    if (isLocked) {
      return void toast.error('Sidang sedang/sudah berjalan. Susunan acara terkunci demi kepastian hukum persidangan.')
    }
    // The wording depends on whether there is something to lose: an existing list gets a warning
    // that gives its item count, an empty one a plain question about filling it.
    const isAgreed = await confirm(
      agendas.length
        ? {
            style: 'warning',
            title: 'Reset Susunan Agenda RAT?',
            message: `Sidang ini telah memiliki ${agendas.length} butir acara. Apakah Anda ingin me-reset ulang dan mengembalikan ke susunan 9 butir agenda standar resmi? Tindakan ini akan menghapus butir acara lama yang belum berjalan.`,
            confirmText: 'Ya, Reset Susunan Acara',
            cancelText: 'Batal',
          }
        : {
            style: 'primary',
            title: 'Muat Preset Agenda Standar RAT Koperasi',
            message:
              'Apakah Anda ingin memuat 9 butir acara resmi sidang RAT berstandar UU No. 25/1992? Susunan acara lengkap mulai dari registrasi, pembukaan, LPJ, pandangan umum, hingga pengesahan ketetapan akan diisikan secara otomatis.',
            confirmText: 'Ya, Muat Preset Standar',
            cancelText: 'Batal',
          },
    )
    // The argument tells the mutation whether items already exist: true for a reset of, say, 4
    // items, false for a first fill.
    if (isAgreed) preset.mutate(agendas.length > 0)
  }

  // Kept as one element because it appears in the card header and again in the empty notice.
  const addByHand = (
    <AppButton variant="outline" size="sm" onClick={onOpenAddAgenda}>
      <Plus aria-hidden /> Tambah Manual
    </AppButton>
  )
  // Uses the same test as the confirmation, so the button and the question agree on reset or first
  // load.
  const presetText = agendas.length ? 'Reset ke 9 Agenda Standar' : 'Muat Preset Standar RAT'
  return (
    <HubCard
      title="Rundown Sidang"
      headerClassName={wrappingHead}
      headerAction={
        canPlan && (
          <div className="flex flex-wrap gap-2">
            <AppButton
              variant="outline"
              size="sm"
              disabled={preset.isPending || isLocked}
              title={isLocked ? 'Preset terkunci karena sidang sedang/sudah berjalan' : undefined}
              onClick={() => void loadPreset()}
            >
              {preset.isPending ? 'Menyinkronkan...' : presetText}
            </AppButton>
            {addByHand}
          </div>
        )
      }
    >
      {agendas.length ? (
        <ol className="grid grid-cols-1 gap-2 lg:grid-cols-2">
          {agendas.map((agenda) => (
            <AgendaCard key={agenda.id} {...props} agenda={agenda} />
          ))}
          {canPlan && (
            <li className="grid lg:odd:col-span-2">
              <button
                type="button"
                className="min-h-row rounded-md border border-dashed border-line-strong text-muted hover:bg-hover"
                onClick={onOpenAddAgenda}
              >
                + Tambah Butir Acara Baru
              </button>
            </li>
          )}
        </ol>
      ) : (
        <Notice
          icon={ListOrdered}
          title="Belum ada butir acara yang diagendakan."
          text="Gunakan preset 9 butir acara resmi sidang RAT berstandar UU No. 25/1992 atau susun butir acara secara manual."
        >
          {canPlan && (
            <>
              <AppButton size="sm" disabled={preset.isPending} onClick={() => void loadPreset()}>
                {preset.isPending ? 'Memuat Preset...' : 'Muat 9 Agenda Standar RAT'}
              </AppButton>
              {addByHand}
            </>
          )}
        </Notice>
      )}
    </HubCard>
  )
}
