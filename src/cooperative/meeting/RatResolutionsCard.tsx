/*
 * Lists a meeting's resolutions as cards and lets managers add, edit, delete or load a preset set
 * of drafts. Printing is open to viewers who cannot manage. The list belongs to the parent: adding
 * and editing are passed up through callbacks, while deletion and the preset run through mutations
 * bound to the meeting id. Both of those ask for confirmation before anything is changed.
 */
import { Plus, Printer, ScrollText } from 'lucide-react'
import { lazy, useState } from 'react'

import { isSafeLink } from '@/core/links'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { extractResolutionGist, type RatMeetingKind, type RatResolution, type RatResolutionStatus } from './rules'
import { wrappingHead } from './styles'
import { useRemoveResolution, useResolutionPreset } from './writes'

/**
 * Loaded on first use, so the print preview's code is not fetched by people who only read the
 * list. It needs the default export of that module.
 */
const RatResolutionPrintModal = lazy(() => import('./RatResolutionPrintModal'))

/**
 * Spread straight into Badge, so the keys must be Badge's own prop names. The Record type makes
 * the compiler demand an entry when a status is added.
 */
const verdicts: Record<RatResolutionStatus, { variant: BadgeVariant; children: string }> = {
  DRAFT: { variant: 'neutral', children: 'Draf' },
  PASSED: { variant: 'success', children: 'Disahkan' },
  AMENDED: { variant: 'warning', children: 'Dengan Catatan' },
  REJECTED: { variant: 'danger', children: 'Ditolak' },
}

/**
 * The meeting fields are named as the print modal expects them, because they are passed on to it
 * by a single spread.
 */
type Props = {
  meetingId: string
  resolutions: RatResolution[]
  canManage: boolean
  onOpenAddResolution?: () => void
  onEditResolution?: (resolution: RatResolution) => void
  meetingKind?: RatMeetingKind
  meetingLocation?: string
  meetingDate?: string
}

/**
 * The rest object meeting holds what is not picked out by name: the id, kind, location and date. A
 * prop added to Props without being named here would flow into the print modal too.
 */
export function RatResolutionsCard({
  resolutions,
  canManage,
  onOpenAddResolution,
  onEditResolution,
  ...meeting
}: Props) {
  // Keeps the id, not the resolution, so an open preview follows the current list. After a refresh
  // it shows the updated text, and if the resolution has gone, printed becomes undefined and the
  // preview closes.
  const [printedId, print] = useState<string>()
  const printed = resolutions.find(({ id }) => id === printedId)
  const confirm = useConfirm()
  const preset = useResolutionPreset(meeting.meetingId)
  // Binds the delete mutation to its confirmation, whose text names the resolution's number and
  // subject. While pendingId is set, the delete buttons of all cards are disabled, so a second
  // deletion cannot be started from here.
  const remove = useRowAction<RatResolution>(useRemoveResolution(meeting.meetingId), ({ resolutionNo, subject }) => ({
    style: 'danger',
    title: 'Hapus Surat Ketetapan Sidang?',
    message: `Apakah Anda yakin ingin menghapus "${resolutionNo} - ${subject}"? Tindakan ini tidak dapat dibatalkan.`,
    confirmText: 'Hapus Ketetapan',
    cancelText: 'Batal',
  }))

  // Serves both the header button and the one in the empty notice. The wording depends on whether
  // resolutions exist, since loading over an existing list replaces drafts and deserves a warning.
  async function loadPreset() {
    const isAgreed = await confirm(
      resolutions.length
        ? {
            style: 'warning',
            title: 'Reset & Pasang Preset Draf TAP RAT?',
            message: `Sidang ini telah memiliki ${resolutions.length} surat ketetapan. Memuat ulang preset akan mengganti seluruh draf menjadi 5 draf standar yuridis koperasi (Jadwal/Tatib, LPJ, LHP, SHU, dan RK/RAPBK). Lanjutkan?`,
            confirmText: 'Ya, Pasang Ulang Preset',
            cancelText: 'Batal',
          }
        : {
            style: 'primary',
            title: 'Muat Draf Surat Ketetapan Standar RAT?',
            message:
              'Sistem akan otomatis menerbitkan 5 Draf Surat Ketetapan (TAP RAT) resmi berstandar UU Perkoperasian No. 25/1992 yang siap dibahas dan disahkan oleh Presidium Sidang.',
            confirmText: 'Muat 5 Draf TAP RAT',
            cancelText: 'Batal',
          },
    )
    // True asks for a replacement, false for a first load: 3 resolutions give true, 0 gives false.
    // The length comes from the same render as the dialog's text, so the flag matches what the
    // user agreed to even if the list changes while the dialog is open.
    if (isAgreed) preset.mutate(resolutions.length > 0)
  }

  const small = { variant: 'outline', size: 'sm' } as const
  // The document link appears only when its address passes isSafeLink. The edit and delete buttons
  // depend on canManage, while "Cetak SK" does not.
  return (
    <HubCard
      title="Ketetapan Sidang (TAP)"
      headerClassName={wrappingHead}
      headerAction={
        canManage && (
          <div className="flex gap-2">
            <AppButton {...small} disabled={preset.isPending} onClick={() => void loadPreset()}>
              {preset.isPending ? 'Memuat...' : 'Preset TAP'}
            </AppButton>
            <AppButton {...small} onClick={onOpenAddResolution}>
              <Plus aria-hidden /> Tambah TAP
            </AppButton>
          </div>
        )
      }
    >
      <ul className="grid grid-cols-1 gap-2 lg:grid-cols-2">
        {resolutions.map((resolution) => (
          <li key={resolution.id} className="flex flex-col gap-1 rounded-md border p-3 wrap-break-word">
            <p className="flex items-start justify-between gap-2">
              <span className="min-w-0 font-mono text-sm text-muted">{resolution.resolutionNo}</span>
              <Badge {...(verdicts[resolution.status] ?? verdicts.REJECTED)} />
            </p>
            <h4 className="font-semibold">{resolution.subject}</h4>
            <p className="line-clamp-3 text-sm text-muted">{extractResolutionGist(resolution.summary)}</p>
            {isSafeLink(resolution.documentUrl) && (
              <a
                href={resolution.documentUrl}
                target="_blank"
                rel="noreferrer"
                className="text-sm text-work-ink underline"
              >
                Unduh Salinan Dokumen SK
              </a>
            )}
            <div className="mt-auto flex gap-2 pt-1">
              <AppButton {...small} onClick={() => print(resolution.id)}>
                <Printer aria-hidden /> Cetak SK
              </AppButton>
              {canManage && (
                <>
                  <AppButton {...small} onClick={() => onEditResolution?.(resolution)}>
                    Ubah
                  </AppButton>
                  <AppButton {...small} disabled={!!remove.pendingId} onClick={() => remove.run(resolution)}>
                    Hapus
                  </AppButton>
                </>
              )}
            </div>
          </li>
        ))}
      </ul>
      {!resolutions.length && (
        <Notice icon={ScrollText} title="Belum ada ketetapan resmi yang dicatatkan pada sidang ini.">
          {canManage && (
            <>
              <AppButton {...small} disabled={preset.isPending} onClick={() => void loadPreset()}>
                Muat 5 Draf TAP Standar UU
              </AppButton>
              <AppButton {...small} onClick={onOpenAddResolution}>
                Catat Ketetapan Manual
              </AppButton>
            </>
          )}
        </Notice>
      )}
      <OnDemand>
        {printed && <RatResolutionPrintModal {...meeting} resolution={printed} onClose={() => print(undefined)} />}
      </OnDemand>
    </HubCard>
  )
}
