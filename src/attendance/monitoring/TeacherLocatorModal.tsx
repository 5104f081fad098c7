/*
 * Shows a search dialog that tells where teachers are right now. `Locator` holds the typed text,
 * queries with a debounced copy of it and draws a row per teacher found. `Teacher` chooses between
 * a folding card on mobile and a plain row elsewhere, built from the same place, hours and
 * buttons. The list renews itself while it is open, so a row must cope with its lesson appearing
 * or vanishing on screen.
 */
import { useQuery } from '@tanstack/react-query'
import { Image, MessageCircle, UserX } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { sessionEvents, sessionPace } from '@/attendance/lesson/queries'
import { useIsMobile } from '@/core/breakpoints'
import { formatPukul } from '@/core/dates'
import { useDebounce } from '@/core/debounce'
import { useLiveRefresh } from '@/core/events'
import { buildWaChatLink, toWaNumber } from '@/core/links'
import { useAuthStore } from '@/core/session'
import { getTimezoneLabel } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { PhotoPreviewModal } from '@/ui/dialog/PhotoPreviewModal'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

import { teacherLocationsQuery } from './queries'
import type { TeacherLocationRow } from './rules'

/** Ctrl+G opens it over whatever is on screen. */
const ON_TOP = 200

export default function TeacherLocatorModal({ onClose }: { onClose: () => void }) {
  return (
    <Modal
      size="2xl"
      zIndex={ON_TOP}
      title={
        <>
          Cari Posisi Guru <Badge variant="success">Real-Time</Badge>
        </>
      }
      description="Temukan lokasi kelas, jadwal aktif, dan status mengajar guru saat ini."
      onClose={onClose}
    >
      <Locator />
      <ModalFooter className="justify-between text-xs text-muted max-lg:hidden">
        <span>
          💡 Tekan <kbd className="rounded-sm border px-1">ESC</kbd> untuk menutup
        </span>
        <span>
          Shortcut: <kbd className="rounded-sm border px-1">Ctrl + G</kbd>
        </span>
      </ModalFooter>
    </Modal>
  )
}

function Locator() {
  const [typed, type] = useState('')
  // Trimming comes after the debounce and leaves the input's own text alone, so a trailing space
  // does not start another search. An empty text is queried too, as `q: ''`.
  const teachers = useQuery(teacherLocationsQuery(useDebounce(typed, 250).trim()))
  // Session events refresh the list between the polls that `teacherLocationsQuery` sets at 15
  // seconds.
  useLiveRefresh(['teacher-locator'], ...sessionEvents, 'sesi_reminder_updated', sessionPace)
  // `isLoading` and `isLoadingError` concern a load with nothing to show yet. The query keeps its
  // previous data, so a new search leaves the old rows standing until its answer comes, and a
  // failed refetch of a loaded search does not replace the list with an error.
  return (
    <>
      <AppInput
        data-autofocus
        aria-label="Cari guru"
        placeholder="Ketik nama guru, NIP, atau mata pelajaran..."
        value={typed}
        onChange={({ target }) => type(target.value)}
      />
      {teachers.isLoading && <Spinner text="Mencari posisi guru saat ini..." />}
      {teachers.isLoadingError && <Reading query={teachers} name="Posisi guru" />}
      {teachers.data?.length === 0 && (
        <Notice
          icon={UserX}
          title="Guru Tidak Ditemukan"
          text="Pastikan ejaan nama guru atau mata pelajaran sudah sesuai."
        />
      )}
      <ul className="mt-2 divide-y">
        {teachers.data?.map((row) => (
          <Teacher key={row.guru_id} row={row} />
        ))}
      </ul>
    </>
  )
}

/**
 * Picks the badge by position code. `Teacher` tests the same three codes for `isFree`, so a new
 * code has to be added in both places.
 */
function Pill({ row: { status_posisi, status_label } }: { row: TeacherLocationRow }) {
  if (status_posisi === 'SEDANG_MENGAJAR')
    return (
      <Badge variant="success" className="animate-pulse">
        ● SEDANG MENGAJAR
      </Badge>
    )
  if (status_posisi === 'BELUM_BUKA_KELAS') return <Badge variant="warning">● GURU BELUM MASUK</Badge>
  // This badge carries the row's own label, as the one code covers both leave and sickness. Other
  // codes, and a missing one, fall through to standby.
  return status_posisi === 'IZIN_SAKIT' ? (
    <Badge variant="danger">● {status_label}</Badge>
  ) : (
    <Badge>STANDBY / KOSONG</Badge>
  )
}

function chatWith({ no_hp, nama_guru = '' }: TeacherLocationRow) {
  const number = toWaNumber(no_hp)
  // Without a usable number no window is opened. `void` drops the toast's return value, so this
  // exit gives undefined like the normal path.
  if (!number) return void toast.error('Nomor WhatsApp belum terdaftar untuk guru ini.')
  const text = `Halo Bapak/Ibu ${nama_guru}, mohon konfirmasi terkait jam KBM sekolah hari ini.`
  // `noopener` keeps the chat page from reaching back to this window through `window.opener`.
  window.open(buildWaChatLink(number, text), '_blank', 'noopener')
}

/**
 * `Locator` keys the rows by `guru_id`, so the open photo state stays with its teacher when a
 * refresh reorders the list.
 */
function Teacher({ row }: { row: TeacherLocationRow }) {
  // Students see the positions but get no WhatsApp button. The role name is compared in capitals,
  // so its casing does not matter.
  const isStudent = useAuthStore(({ user }) => user?.role.name.toUpperCase() === 'SISWA')
  const isMobile = useIsMobile()
  const [hasPhotoOpen, openPhoto] = useState(false)
  const { current_session: lesson, nama_guru = '' } = row
  // Empty without a lesson, which is also what hides the hours line on wide screens.
  const hours = lesson ? `${formatPukul(lesson.jam_mulai, lesson.jam_selesai)} ${getTimezoneLabel()}` : ''
  // True for standby, unknown and missing codes alike. On mobile a free teacher's pill moves from
  // the card's header into its body, so a folded card shows a badge just for the three codes
  // listed.
  const isFree = !['SEDANG_MENGAJAR', 'BELUM_BUKA_KELAS', 'IZIN_SAKIT'].includes(row.status_posisi ?? '')
  const place = lesson
    ? `📍 Kelas ${lesson.kelas_nama} • ${lesson.mapel_nama}`
    : `☕ Tidak ada jam mengajar di kelas saat ini (${row.status_label || 'Standby'})`
  // Built once for both layouts. The photo button needs a lesson that has a photo; the chat button
  // needs a phone number but no lesson, and its text changes accordingly.
  const buttons = (
    <>
      {lesson?.foto_kegiatan && (
        <AppButton
          variant="outline"
          size="sm"
          title="Lihat foto bukti KBM guru di kelas"
          onClick={() => openPhoto(true)}
        >
          <Image aria-hidden /> Foto KBM
        </AppButton>
      )}
      {!isStudent && row.no_hp && (
        <AppButton variant="outline" size="sm" onClick={() => chatWith(row)}>
          <MessageCircle aria-hidden /> {lesson ? 'Chat WA' : 'Hubungi WA'}
        </AppButton>
      )}
    </>
  )
  // The preview at the end needs the lesson as well as the open flag: a refresh may take the
  // lesson away while the photo is open, and its fields would then be read from null.
  return (
    <li className="flex items-center gap-3 py-2">
      <PersonPhoto size="sm" name={nama_guru} foto={row.foto_url} />
      {isMobile ? (
        <div className="min-w-0 grow">
          <UnfoldingCard title={nama_guru} badge={!isFree && <Pill row={row} />} line={place}>
            <p>
              {hours} NIP: {row.nip || '-'} {isFree && <Pill row={row} />}
            </p>
            <div className="flex gap-2">{buttons}</div>
          </UnfoldingCard>
        </div>
      ) : (
        <>
          <div className="min-w-0 grow text-sm text-muted">
            <p className="flex flex-wrap items-center gap-x-2">
              <span className="text-base font-medium text-ink">{nama_guru}</span> <Pill row={row} />
            </p>
            <p>NIP: {row.nip || '-'}</p>
            {lesson && <p className="sr-only">Lokasi Kelas Saat Ini:</p>}
            <p className={lesson ? 'text-ink' : undefined}>{place}</p>
            {hours && <p>{hours}</p>}
          </div>
          {buttons}
        </>
      )}
      {hasPhotoOpen && lesson && (
        <PhotoPreviewModal
          photoUrl={lesson.foto_kegiatan}
          guruNama={nama_guru}
          kelasNama={lesson.kelas_nama}
          mapelNama={lesson.mapel_nama}
          timestamp={hours}
          onClose={() => openPhoto(false)}
        />
      )}
    </li>
  )
}
