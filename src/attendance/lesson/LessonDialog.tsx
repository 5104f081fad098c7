/*
 * Shows whichever dialog a lesson's buttons asked for, and leads from one to the next. The caller
 * holds the open dialog as one value and changes it through show, where undefined shuts
 * everything. The teacher's workspace can stay beneath a second dialog; the flag overDesk carries
 * that fact along, so that closing the upper one leads back to the workspace. Opening a lesson by
 * photo saves first, and only a successful answer moves the dialog on.
 */
import { lazy } from 'react'
import toast from 'react-hot-toast'

import { formatPukul } from '@/core/dates'
import { errorText } from '@/core/request'
import { getTimezoneLabel } from '@/core/time'
import { BahanAjarReaderModal } from '@/curriculum/modules/embeds'
import { PhotoPreviewModal } from '@/ui/dialog/PhotoPreviewModal'
import { useAudioFeedback } from '@/ui/feedback/useAudioFeedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { normalizeKbmSession, photoOf, taughtBy, type KbmSessionView } from './rules'
import type { OpenLessonDialog } from './state'
import { useKbmSessionScanModal, useOpenSesi } from './writes'

/**
 * Loaded on first use, so that a page with a list of lessons does not fetch the code of these
 * dialogs beforehand.
 */
const BukaSesiFotoModal = lazy(() => import('@/attendance/photo/BukaSesiFotoModal'))
const JurnalKbmModal = lazy(() => import('./JurnalKbmModal'))
const KbmScanner = lazy(() => import('./KbmScanner'))
const TeacherKbmLiveWorkspaceModal = lazy(() => import('./TeacherKbmLiveWorkspaceModal'))

type Props = {
  /**
   * Held by the caller: a dialog changes only when show hands up a new value.
   */
  dialog: OpenLessonDialog
  show: (next?: OpenLessonDialog) => void
  /** The list knows better how far a lesson is, once it has been read again. */
  lessons?: KbmSessionView[]
  /** The teacher whose own lessons these are. He goes on to his desk once he has opened one. */
  guruId?: string
  guruNama?: string
  isReadOnly?: boolean
}

/** What a lesson's buttons open. */
export default function LessonDialog({ dialog, show, lessons, guruId, guruNama, isReadOnly }: Props) {
  const { kind, draft, overDesk } = dialog
  // The lesson in the dialog is as old as the click that opened it. It serves only when the list
  // is absent or has no lesson of that id.
  const item = lessons?.find(({ id }) => id === dialog.item.id) ?? dialog.item
  // Back to the workspace if the dialog was opened from there, otherwise nothing stays open.
  const close = () => show(overDesk ? { kind: 'desk', item } : undefined)
  // Makes a handler for each button of the workspace. Setting overDesk keeps the workspace mounted
  // below, because its condition holds for kind 'desk' or for overDesk.
  const fromDesk = (next: OpenLessonDialog['kind']) => () => show({ kind: next, item, overDesk: true })
  return (
    <>
      {(kind === 'desk' || overDesk) && (
        <TeacherKbmLiveWorkspaceModal
          onClose={() => show()}
          timelineItem={item}
          guruId={guruId}
          guruNama={guruNama}
          onOpenPhotoModal={fromDesk('photo')}
          onOpenJournalModal={fromDesk('journal')}
          onOpenBahanAjar={fromDesk('material')}
          onSessionFinished={() => show()}
        />
      )}
      <OnDemand>
        {kind === 'scan' && <Scanning item={item} onClose={close} />}
        {kind === 'photo' && (
          <Opening
            {...{ item, guruId, guruNama }}
            onClose={close}
            onOpened={(opened) => show(guruId ? { kind: 'desk', item: opened } : undefined)}
          />
        )}
        {kind === 'journal' && (
          <JurnalKbmModal
            sesiId={item.id}
            initialData={item.ProgresMateri}
            draft={draft}
            isReadOnly={isReadOnly}
            onClose={close}
          />
        )}
        {kind === 'material' && (
          <BahanAjarReaderModal
            onClose={close}
            {...materialOf(item)}
            onOpenJurnal={
              isReadOnly
                ? undefined
                : ({ judul_materi, deskripsi }) =>
                    show({ kind: 'journal', item, overDesk, draft: { judul_materi, deskripsi } })
            }
          />
        )}
        {kind === 'preview' && (
          <PhotoPreviewModal
            onClose={close}
            photoUrl={photoOf(item)}
            guruNama={guruNama ?? taughtBy(item)}
            kelasNama={item.kelas_nama}
            mapelNama={item.kegiatan}
            timestamp={`${formatPukul(item.jam_mulai, item.jam_selesai)} ${getTimezoneLabel()}`}
          />
        )}
      </OnDemand>
    </>
  )
}

/**
 * A component of its own, so that the scanning hook runs only while the scanner is shown.
 */
function Scanning({ item, onClose }: { item: KbmSessionView; onClose: () => void }) {
  const { playBeep } = useAudioFeedback()
  const scan = useKbmSessionScanModal({
    item,
    // Sound tells the result to someone who is looking at the cards instead of the screen.
    onResult: (isAccepted) => void playBeep(isAccepted ? 'success' : 'error'),
  })
  // Written after the spread, so that this way of closing wins over one of the same name from the
  // hook.
  return <KbmScanner scan={{ ...scan, closeScanModal: onClose }} />
}

type OpeningProps = Pick<Props, 'guruId' | 'guruNama'> & {
  item: KbmSessionView
  /**
   * Called only with a lesson the school has returned; a selfie ends with onClose instead.
   */
  onOpened: (item: KbmSessionView) => void
  onClose: () => void
}

function Opening({ item, guruId, guruNama, onOpened, onClose }: OpeningProps) {
  const opening = useOpenSesi()
  const isSelfie = item.is_guru_kegiatan_selfie_card
  const name = item.kegiatan

  function start(photo: string) {
    // The teacher given to the dialog goes before the one named in the lesson, and the last
    // fallback turns a null into undefined.
    opening.mutate(
      { item, guruId: guruId ?? item.guru_id ?? undefined, photo },
      {
        onSuccess: ({ message, data }) => {
          toast.success(isSelfie ? message || `Selfie ${name} berhasil dicatat!` : `Sesi KBM ${name} berhasil dibuka!`)
          // A selfie opens no lesson, and without data there is none to go on to, so both just
          // close.
          if (isSelfie || !data) return onClose()
          // Later parts win: the answer overrides the old session, and the three flags override
          // both. The lesson thus counts as running at once, before the list has been read again.
          // With a guruId the workspace opens on it, without one the dialog shuts.
          onOpened(
            normalizeKbmSession({ ...item.session, ...data, isLive: true, isReadyToOpen: false, is_virtual: false }),
          )
        },
        // The photo dialog stays open after a failure, so the teacher can try again.
        onError: (error) => toast.error(`Gagal menyimpan presensi: ${errorText(error, 'Terjadi kesalahan')}`),
      },
    )
  }
  return (
    <BukaSesiFotoModal
      onClose={onClose}
      onConfirm={start}
      isLoading={opening.isPending}
      isSelfie={isSelfie}
      kelasNama={item.kelas_nama}
      mapelNama={name}
      guruNama={guruNama ?? taughtBy(item)}
      jenisKegiatan={item.jenis_kegiatan}
      activityName={name}
      {...(isSelfie && {
        title: `Selfie Kehadiran ${name}`,
        instructionText:
          'Ambil foto selfie di lokasi kegiatan untuk mencatat kehadiran dan mengaktifkan pengampunan keterlambatan sesi KBM pertama Anda.',
      })}
    />
  )
}

/** What the reader of teaching material looks for. */
function materialOf({ perangkat_ajar_id, mapel_id, kegiatan, kelas_nama, tingkat, fase, session }: KbmSessionView) {
  // An empty id gives way to the subject's as well, which is why this is not a check for null
  // alone.
  const mapelId = mapel_id || session.Mapel?.id
  // Without teaching material of its own the lesson passes the subject's id in its place. The
  // grade may come as text: '11' becomes 11, while a missing or non-numeric one becomes NaN and
  // then undefined.
  return {
    perangkatId: perangkat_ajar_id || mapelId,
    mapelId,
    mapelNama: kegiatan,
    kelasNama: kelas_nama,
    tingkat: Number(tingkat ?? session.Kelas?.tingkat) || undefined,
    fase,
  }
}
