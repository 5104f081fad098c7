/*
 * Holds the dialogs that a teacher's lesson list can open, as one `dialog` state and one `isOpen`
 * flag. `handlers` gives the buttons of a lesson their callbacks, and `shown` draws whichever
 * dialog the state names. A confirmed photo goes to `start`, which saves it and, for an ordinary
 * lesson, turns the photo dialog into the desk with the session that came back. The journal is not
 * drawn here: `openJournal` checks for a session and passes the target to the caller. The scanner
 * stands apart, with its state in `scan`.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { KbmScanner, TeacherKbmLiveWorkspaceModal } from '@/attendance/capture/embeds'
import { BukaSesiFotoModal } from '@/attendance/capture/photo/embeds'
import {
  normalizeKbmSession,
  photoOf,
  type KbmSessionView,
  type ProgresMateri,
  type RawKbmSession,
} from '@/attendance/capture/rules'
import { sesiIdOf, useKbmSessionScanModal, useOpenSesi } from '@/attendance/capture/writes'
import { errorText } from '@/core/request'
import { getTimezoneLabel } from '@/core/time'
import { BahanAjarReaderModal } from '@/curriculum/documents/embeds'
import { PhotoPreviewModal } from '@/ui/dialog/PhotoPreviewModal'
import { useAudioFeedback } from '@/ui/feedback/useAudioFeedback'
import { OnDemand } from '@/ui/form/OnDemand'

export type JournalTarget = { sesiId?: string; progres?: ProgresMateri | null }

type Lessons = {
  /** The teacher's lessons of today. */
  timeline: UseQueryResult<KbmSessionView[]>
  onOpenJournal: (target: JournalTarget) => void
}

/**
 * There is room for one kind at a time, so opening the desk from the photo dialog replaces it
 * instead of stacking a second one on top.
 */
type Dialog = { kind: 'photo' | 'desk' | 'material' | 'preview'; item: KbmSessionView }

/** What a lesson's buttons open. */
export function useLessonDialogs({ timeline, onOpenJournal }: Lessons, focus?: KbmSessionView) {
  const [dialog, setDialog] = useState<Dialog>()
  // Kept apart from `dialog` because `close` only lowers this flag. The kind and the lesson stay,
  // so a closing modal remains mounted, sees `isOpen` turn false and still has its texts.
  const [isOpen, setOpen] = useState(false)
  const { playBeep } = useAudioFeedback()
  const scan = useKbmSessionScanModal({
    onResult: (isAccepted) => void playBeep(isAccepted ? 'success' : 'error'),
  })
  const opening = useOpenSesi()
  // Takes the kind first and the lesson later, so `open('desk')` is itself a callback that can be
  // handed over as a prop.
  const open = (kind: Dialog['kind']) => (item: KbmSessionView) => {
    setDialog({ kind, item })
    setOpen(true)
  }
  const close = () => setOpen(false)

  function openJournal(item: KbmSessionView, more?: Partial<ProgresMateri>) {
    const sesiId = sesiIdOf(item)
    // Without a session id there is nothing to attach a journal to, so the teacher gets a message
    // and `onOpenJournal` is not called.
    if (!sesiId) return void toast.error('Silakan buka sesi mengajar terlebih dahulu sebelum mengisi Jurnal KBM.')
    // Fields in `more` win over the saved progress and the rest is kept: a saved title 'A' with
    // `more` holding the title 'B' opens the journal with 'B'.
    onOpenJournal({ sesiId, progres: more ? { ...item.ProgresMateri, ...more } : item.ProgresMateri })
  }

  function start(item: KbmSessionView, photo: string, guruId?: string) {
    // A `mapel_nama` of '-' counts as no subject; the messages then name the activity instead.
    const name = item.mapel_nama !== '-' ? item.mapel_nama : item.kegiatan
    const isSelfie = item.is_guru_kegiatan_selfie_card
    opening.mutate(
      { item, guruId, photo },
      {
        onSuccess: ({ message, data }) => {
          toast.success(isSelfie ? message || `Selfie ${name} berhasil dicatat!` : `Sesi KBM ${name} berhasil dibuka!`)
          // A selfie only records attendance, and without `data` there is no session to show, so
          // both end by closing. Otherwise nothing closes: `open('desk')` below swaps the dialog
          // while `isOpen` stays true.
          if (isSelfie || !data) return close()
          // The order of the spreads matters: the server's answer overrides the lesson's older
          // session, and the three flags override both, so that the desk treats the lesson as
          // running.
          const session: RawKbmSession = {
            ...item.session,
            ...data,
            isLive: true,
            isReadyToOpen: false,
            is_virtual: false,
          }
          open('desk')(normalizeKbmSession(session))
        },
        // The photo dialog is left open on failure, so the teacher can confirm again from there.
        onError: (error) => toast.error(`Gagal menyimpan presensi: ${errorText(error, 'Terjadi kesalahan')}`),
      },
    )
  }

  // The scanner and the journal are bound to this `item`. The callbacks made by `open` use the
  // lesson that they are called with, so the button has to pass it.
  const handlers = (item: KbmSessionView) => ({
    onOpenWorkspace: open('desk'),
    onOpenScanModal: () => scan.openScanModal(item),
    onOpenPhotoModal: open('photo'),
    onOpenBahanAjar: open('material'),
    onViewPhoto: open('preview'),
    onOpenJournalModal: () => openJournal(item),
  })

  function shown({ guruNama, guruId }: { guruNama?: string; guruId?: string }) {
    // Before the first opening both are undefined, and then nothing but the scanner can be drawn.
    const { kind, item } = dialog ?? {}
    const isShown = (wanted: Dialog['kind']) => isOpen && kind === wanted
    const isSelfie = !!item?.is_guru_kegiatan_selfie_card
    return (
      <OnDemand>
        {scan.targetItem && <KbmScanner scan={scan} />}
        {item && kind === 'photo' && (
          <BukaSesiFotoModal
            isOpen={isShown('photo')}
            onClose={close}
            onConfirm={(photo) => start(item, photo, guruId)}
            isLoading={opening.isPending}
            isSelfie={isSelfie}
            kelasNama={item.kelas_nama}
            mapelNama={item.kegiatan}
            guruNama={guruNama ?? item.guru_nama}
            jenisKegiatan={item.jenis_kegiatan}
            activityName={item.kegiatan}
            {...(isSelfie && {
              title: `Selfie Kehadiran ${item.kegiatan}`,
              instructionText:
                'Ambil foto selfie di lokasi kegiatan untuk mencatat kehadiran dan mengaktifkan pengampunan keterlambatan sesi KBM pertama Anda.',
            })}
          />
        )}
        {item && kind === 'desk' && (
          <TeacherKbmLiveWorkspaceModal
            isOpen={isShown('desk')}
            onClose={close}
            // The list knows better how far the lesson is, once it has been read again.
            timelineItem={timeline.data?.find(({ id }) => id === item.id) ?? item}
            guruId={guruId}
            guruNama={guruNama}
            onOpenPhotoModal={open('photo')}
            onOpenJournalModal={openJournal}
            onOpenBahanAjar={open('material')}
            onSessionFinished={() => {
              // The desk closes at once and does not wait for the list to be read again.
              close()
              void timeline.refetch()
            }}
          />
        )}
        {item && kind === 'material' && (
          <BahanAjarReaderModal
            isOpen={isShown('material')}
            onClose={close}
            {...materialOf(item)}
            onOpenJurnal={({ judul_materi, deskripsi }) => {
              // The reader closes first, so when the lesson has no session yet, the teacher is
              // left with the message alone. The chosen material's title and description replace
              // those in the saved progress.
              close()
              openJournal(item ?? focus, { judul_materi, deskripsi })
            }}
          />
        )}
        {item && kind === 'preview' && (
          <PhotoPreviewModal
            isOpen={isShown('preview')}
            onClose={close}
            photoUrl={photoOf(item)}
            guruNama={guruNama ?? item.guru_nama}
            kelasNama={item.kelas_nama}
            mapelNama={item.kegiatan}
            timestamp={`${item.jam_mulai} - ${item.jam_selesai} ${getTimezoneLabel()}`}
          />
        )}
      </OnDemand>
    )
  }
  return { handlers, shown }
}

/** What the reader of teaching material looks for. */
function materialOf({
  perangkat_ajar_id,
  mapel_id,
  Mapel,
  kegiatan,
  kelas_nama,
  Kelas,
  fase,
  ...item
}: KbmSessionView) {
  const mapelId = mapel_id || ('id' in Mapel ? Mapel.id : undefined)
  // The lesson's own level comes before that of its class. '11' becomes 11; a missing level
  // becomes 0 and text that is no number becomes NaN, and both are passed on as undefined below.
  const tingkat = Number(item.tingkat ?? ('tingkat' in Kelas ? Kelas.tingkat : 0))
  return {
    perangkatId: perangkat_ajar_id || mapelId,
    mapelId,
    mapelNama: kegiatan,
    kelasNama: kelas_nama,
    tingkat: tingkat || undefined,
    fase,
  }
}
