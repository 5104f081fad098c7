/*
 * Shows a teacher's lessons of today and runs the dialogs that their buttons open. The timeline
 * query comes from the parent; one lesson is picked from it as the focus and shown with its class
 * roll, and the rest are listed below. `useLessonDialogs` holds which dialog is open for which
 * lesson and hands back the buttons' handlers and the dialogs to render. Journals take another
 * path: they go up through `onOpenJournal`, and `useJournal` gives a screen the state and the
 * dialog to answer with.
 */
import { useQuery, type UseQueryResult } from '@tanstack/react-query'
import { CalendarCheck, CalendarX } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import {
  ClassRoll,
  JurnalKbmModal,
  KbmScanner,
  TeacherKbmLiveWorkspaceModal,
  UniversalKbmCard,
} from '@/attendance/capture/embeds'
import { BukaSesiFotoModal } from '@/attendance/capture/photo/embeds'
import { sesiAttendanceQuery } from '@/attendance/capture/queries'
import {
  normalizeKbmSession,
  photoOf,
  type KbmSessionView,
  type ProgresMateri,
  type RawKbmSession,
} from '@/attendance/capture/rules'
import { sesiIdOf, useKbmSessionScanModal, useOpenSesi } from '@/attendance/capture/writes'
import { errorText } from '@/core/request'
import { dayText, getTimezoneLabel } from '@/core/time'
import { BahanAjarReaderModal } from '@/curriculum/documents/embeds'
import { HubCard } from '@/ui/cards/Hub'
import { PhotoPreviewModal } from '@/ui/dialog/PhotoPreviewModal'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'
import { useAudioFeedback } from '@/ui/feedback/useAudioFeedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { focusOf, impactOf } from './rules'

/**
 * `progres` fills the journal in advance, and `sesiId` names the session that it belongs to.
 */
type JournalTarget = { sesiId?: string; progres?: ProgresMateri | null }

type Props = {
  /** The teacher's lessons of today. */
  timeline: UseQueryResult<KbmSessionView[]>
  guruNama?: string
  guruId?: string
  /** Beside the heading. */
  actionLabel?: string
  onAction?: () => void
  onOpenJournal: (target: JournalTarget) => void
}

/** Today's lessons: the one at hand with its class, below it the others. */
export function DirectKbmFeed(props: Props) {
  // All hooks run before the early returns below, because React needs the same hooks in the same
  // order at every render. That is why an empty list stands in while the timeline has no data.
  const { timeline, guruNama, guruId } = props
  const items = timeline.data ?? []
  const focus = focusOf(items)
  const dialogs = useLessonDialogs(props, focus)
  const focusId = focus && sesiIdOf(focus)
  // The roll is read again every 15 seconds, so pupils who are recorded meanwhile appear without a
  // reload.
  const roll = useQuery({ ...sesiAttendanceQuery(focusId), refetchInterval: 15_000 })

  // The test is for data, not for an error: when a later refetch fails, the query keeps its last
  // data and the lessons stay on the screen.
  if (!timeline.data) {
    return (
      <HubCard>
        {timeline.isLoading ? <Skeleton className="h-48" /> : <Reading query={timeline} name="Agenda" />}
      </HubCard>
    )
  }
  if (!items.length) {
    return (
      <HubCard actionLabel={props.actionLabel} onAction={props.onAction} title="Agenda Mengajar Hari Ini">
        <div className="flex items-center gap-3 px-1 py-2">
          <CalendarX className="size-6 shrink-0 text-faint" aria-hidden />
          <div>
            <p className="font-medium">Tidak Ada Jadwal KBM Hari Ini</p>
            <p className="text-sm text-muted">Jadwal Anda bersih atau hari ini merupakan hari libur/kegiatan khusus.</p>
          </div>
        </div>
      </HubCard>
    )
  }
  // Used for the focus and for the others alike. Only the focus is expanded, and its roll appears
  // once there is a session id and the roll has been read.
  const card = (item: KbmSessionView) => (
    <UniversalKbmCard
      key={item.jadwal_kbm_id ?? item.id}
      mode="GURU"
      item={item}
      isExpanded={item === focus}
      expandedContent={item === focus && focusId && roll.data && <ClassRoll rows={roll.data} />}
      {...dialogs.handlers(item)}
    />
  )
  // `every` is true for an empty list, but that case has returned above, so this means that at
  // least one lesson exists and all are finished.
  const isDone = items.every(({ isFinished }) => isFinished)
  // Compared by identity, so the focus has to be the very object from `items`; a copy would appear
  // in both cards.
  const others = items.filter((item) => item !== focus)
  return (
    <>
      {focus && <HubCard noPadding>{card(focus)}</HubCard>}
      <HubCard
        noPadding
        title={
          <h3 className="flex flex-wrap items-baseline gap-x-2 text-lg font-semibold">
            Agenda Mengajar Hari Ini <span className="text-sm font-normal text-muted">{items.length} Sesi</span>
          </h3>
        }
        headerAction={<span className="text-sm text-muted max-sm:hidden">{dayText()}</span>}
        actionLabel={props.actionLabel}
        onAction={props.onAction}
        bodyClassName="divide-y"
      >
        {isDone && (
          <p className="flex flex-wrap items-center gap-2 bg-success-soft px-gutter py-2.5 text-success-ink lg:px-4">
            <CalendarCheck className="size-4" aria-hidden /> Seluruh Sesi Mengajar Hari Ini Telah Tuntas
            <Badge variant="success">{items.length} Selesai</Badge>
            <span className="text-sm">{impactOf(items).attendanceRate}% siswa hadir</span>
          </p>
        )}
        {others.map(card)}
        {!others.length && <p className="px-gutter py-3 text-muted lg:px-4">Tidak ada sesi lain hari ini.</p>}
      </HubCard>
      {dialogs.shown({ guruNama, guruId })}
    </>
  )
}

/**
 * The scanner is no kind of its own, because `scan` keeps its own target, and neither is the
 * journal, which the parent shows.
 */
type Dialog = { kind: 'photo' | 'desk' | 'material' | 'preview'; item: KbmSessionView }

/** What a lesson's buttons open. */
function useLessonDialogs({ timeline, onOpenJournal }: Props, focus?: KbmSessionView) {
  // What is shown and whether it is open are kept apart. Closing changes only `isOpen`, so the
  // modal stays mounted with its lesson and is told to close, until another kind takes its place.
  const [dialog, setDialog] = useState<Dialog>()
  const [isOpen, setOpen] = useState(false)
  const { playBeep } = useAudioFeedback()
  const scan = useKbmSessionScanModal({
    onSuccess: () => void timeline.refetch(),
    onResult: (isAccepted) => void playBeep(isAccepted ? 'success' : 'error'),
  })
  const opening = useOpenSesi()
  // Takes the kind first and the lesson later, so `open('photo')` can be passed on as a handler.
  // Opening a second dialog replaces the first, as there is one state for all.
  const open = (kind: Dialog['kind']) => (item: KbmSessionView) => {
    setDialog({ kind, item })
    setOpen(true)
  }
  const close = () => setOpen(false)

  // A journal needs a session, so a lesson without one ends in a toast. Fields in `more` win over
  // the saved progress and the others stay: the reader's `judul_materi` and `deskripsi` replace
  // the old ones and leave the rest as it was.
  function openJournal(item: KbmSessionView, more?: Partial<ProgresMateri>) {
    const sesiId = sesiIdOf(item)
    if (!sesiId) return void toast.error('Silakan buka sesi mengajar terlebih dahulu sebelum mengisi Jurnal KBM.')
    onOpenJournal({ sesiId, progres: more ? { ...item.ProgresMateri, ...more } : item.ProgresMateri })
  }

  function start(item: KbmSessionView, photo: string, guruId?: string) {
    // A subject of `-` counts as none, and the toast then names the activity instead.
    const name = item.mapel_nama !== '-' ? item.mapel_nama : item.kegiatan
    const isSelfie = item.is_guru_kegiatan_selfie_card
    opening.mutate(
      { item, guruId, photo },
      {
        // A selfie is finished once it is recorded, so its dialog closes. A lesson goes straight
        // on to its desk, unless the answer brings no data to build it from.
        onSuccess: ({ message, data }) => {
          toast.success(isSelfie ? message || `Selfie ${name} berhasil dicatat!` : `Sesi KBM ${name} berhasil dibuka!`)
          if (isSelfie || !data) return close()
          // The order matters: the server's answer overrides the old session, and the three flags
          // override both, so the desk starts on a live session whatever the older fields say.
          const session: RawKbmSession = {
            ...item.session,
            ...data,
            isLive: true,
            isReadyToOpen: false,
            is_virtual: false,
          }
          open('desk')(normalizeKbmSession(session))
        },
        // The photo dialog is left open here, so the teacher can try again from it.
        onError: (error) => toast.error(`Gagal menyimpan presensi: ${errorText(error, 'Terjadi kesalahan')}`),
      },
    )
  }

  const handlers = (item: KbmSessionView) => ({
    onOpenWorkspace: open('desk'),
    onOpenScanModal: () => scan.openScanModal(item),
    onOpenPhotoModal: open('photo'),
    onOpenBahanAjar: open('material'),
    onViewPhoto: open('preview'),
    onOpenJournalModal: () => openJournal(item),
  })

  function shown({ guruNama, guruId }: { guruNama?: string; guruId?: string }) {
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
              // The desk closes at once and does not wait for the refetch, which then brings the
              // list up to date.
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
              // The reader closes first, so it does not stand over the journal or over the toast
              // for a lesson without a session.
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
  // An empty `mapel_id` also falls through to the subject's own id, and `in` is needed because not
  // every form of `Mapel` has one.
  const mapelId = mapel_id || ('id' in Mapel ? Mapel.id : undefined)
  // The lesson's own value goes before that of the class. `'11'` becomes 11, while 0 or text such
  // as `'XI'`, which turns into NaN, ends as `undefined` below.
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

/** The journal dialog of a screen, wherever on it a journal is asked for. */
export function useJournal() {
  // The target alone decides whether the dialog exists. Closing clears it and unmounts the modal,
  // so the next journal starts afresh with its own `initialData`.
  const [target, setTarget] = useState<JournalTarget>()
  const dialog = target && (
    <OnDemand>
      <JurnalKbmModal isOpen sesiId={target.sesiId} initialData={target.progres} onClose={() => setTarget(undefined)} />
    </OnDemand>
  )
  return { openJournal: setTarget, dialog }
}
