/*
 * Shows the clubs' weekly practices, their coaches and the mandatory-activity panel for clubs.
 * What is listed is worked out anew on each render from `lists`, and the rights from useClubRights
 * decide per practice between action buttons and a lock. Two pieces of state drive the dialogs:
 * `form` holds what the schedule form opens with, `attended` the practice whose roll is taken, and
 * setting either to undefined closes its dialog. Saving and deleting go through the shared
 * activity writes, so nothing here changes the lists itself.
 */
import { Lock, Pencil, Plus, ScanLine, Trash2 } from 'lucide-react'
import { lazy, useState, type ReactNode } from 'react'

import { ALL_DAY_CODES } from '@/core/dates'
import { weekdayIndex } from '@/core/days'
import { useRoleFlags } from '@/core/rights'
import { getTenantToday } from '@/core/time'
import { JadwalKegiatanFormModal } from '@/schedule/activities/embeds'
import { classIdsOf, daysOf, plain, type Opening } from '@/schedule/activities/rules'
import { useSaveActivity, useTakeOutActivity } from '@/schedule/activities/writes'
import { hasEnded, isJadwalKegiatanActive, type JadwalKegiatan } from '@/schedule/rules'
import { KegiatanWajibPolicyPanel } from '@/student-affairs/mandatory-activities/embeds'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { RowActions } from '@/ui/data/RowActions'
import { closing } from '@/ui/dialog/closing'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Modal } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'

import { useClubRights } from './queries'
import type { PembinaEskul } from './rules'
import {
  activeClubs,
  coachNames,
  daysText,
  formatDurationLabel,
  hoursText,
  isOwnAssignment,
  practicesOf,
  type ClubLists,
} from './rules'

/**
 * Loaded when AttendanceModal first renders it, which happens only on a practice day. A lazy
 * component suspends while it loads, so it needs a Suspense boundary somewhere above it.
 */
const UnifiedKegiatanTerminalPanel = lazy(() => import('@/student-affairs/terminal/UnifiedKegiatanTerminalPanel'))

/** The clubs' weekly practices and their coaches. A coach changes the practices of his own club. */
export default function Practices({ lists, tahunPelajaranId }: { lists: ClubLists; tahunPelajaranId: string }) {
  const { types, schedules, coaches } = lists
  // Reads the coaches from the query cache, not from `lists`. Until that query has data it counts
  // as an empty list, so a coach without wider rights sees his own practices locked.
  const may = useClubRights()
  const confirm = useConfirm()
  // `stored` holds the records that the save replaces: none for a new practice, the practice
  // itself for an edit. The same list is left out of `allRecords` below, so the form is not handed
  // the edited record as one of the others.
  const [form, setForm] = useState<Opening & { stored: JadwalKegiatan[] }>()
  const [attended, attend] = useState<JadwalKegiatan>()
  const [save, remove] = [useSaveActivity(), useTakeOutActivity()]
  // practicesOf also returns practices that are over, so they are dropped here, by the tenant's
  // date. A club whose only practice has ended therefore turns up under `unscheduled` again.
  const practices = practicesOf(schedules, types).filter((practice) => !hasEnded(practice, getTenantToday()))
  // Offers only clubs that this user may change. Practice and club are matched by normalised name,
  // and an inactive practice that has not ended still counts, so its club is not offered a second
  // schedule here.
  const unscheduled = activeClubs(types).filter(
    (club) => may.keeps(club) && !practices.some(({ nama }) => plain(nama) === plain(club.nama)),
  )

  async function askAndDelete(practice: JadwalKegiatan) {
    const question = {
      title: 'Hapus jadwal latihan?',
      description: `Jadwal "${practice.nama}" ini dihapus. Presensi yang sudah tercatat tetap tersimpan.`,
      confirmText: 'Hapus',
    }
    // Nothing is sent unless the question is answered with yes. `mutate` does not hand back a
    // promise, so a failed delete does not reject this function, whose promise the button discards
    // with `void`.
    if (await confirm(question)) remove.mutate(practice)
  }

  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <HubCard title="Jadwal Latihan Mingguan" noPadding>
        <Lines empty="Belum ada jadwal latihan rutin yang tersimpan.">
          {practices.map((practice) => (
            <Line key={practice.id} name={practice.nama}>
              <PracticeFacts practice={practice} coaches={coaches} isOwn={may.coachesClub(practice)} />
              {may.keeps(practice) ? (
                <RowActions
                  name={practice.nama}
                  buttons={3}
                  actions={[
                    isJadwalKegiatanActive(practice) && {
                      label: 'Presensi',
                      icon: ScanLine,
                      isWorded: true,
                      // Only remembers the practice. Whether the roll can be taken today is
                      // decided in AttendanceModal, so the button is there on other days too.
                      onClick: () => attend(practice),
                    },
                    {
                      label: 'Edit Jadwal',
                      icon: Pencil,
                      // The same record goes in twice: as `records` to fill the form, and as
                      // `stored` so that onSave can pass the old version along with the new one.
                      onClick: () => setForm({ records: [practice], stored: [practice] }),
                    },
                    {
                      label: 'Hapus jadwal',
                      icon: Trash2,
                      isDanger: true,
                      isLoading: remove.isPending,
                      // One mutation serves the whole list, so while a delete is running
                      // `remove.isPending` marks this action as loading in every row that has it,
                      // not just in the one clicked.
                      onClick: () => void askAndDelete(practice),
                    },
                  ]}
                />
              ) : (
                <Badge>
                  <Lock aria-hidden /> Terkunci
                </Badge>
              )}
            </Line>
          ))}
        </Lines>
        {unscheduled.length > 0 && (
          <div className="flex flex-wrap items-center gap-2 border-t px-4 py-3 text-sm text-muted">
            Belum terjadwal:
            {unscheduled.map(({ id, nama }) => (
              <AppButton
                key={id}
                variant="outline"
                size="sm"
                aria-label={`Jadwalkan ${nama}`}
                onClick={() => setForm({ presetName: nama, stored: [] })}
              >
                <Plus aria-hidden /> {nama}
              </AppButton>
            ))}
          </div>
        )}
      </HubCard>
      <HubCard title="Guru Pembina" noPadding>
        <Lines empty="Belum ada guru pembina tertaut">
          {coaches.map((coach) => (
            <CoachLine key={coach.id} coach={coach} />
          ))}
        </Lines>
      </HubCard>
      <OnDemand>
        <KegiatanWajibPolicyPanel compact scope="ESKUL" readOnly={!may.keepsAll} />
      </OnDemand>
      <OnDemand>{attended && <AttendanceModal practice={attended} onClose={() => attend(undefined)} />}</OnDemand>
      <OnDemand>
        {form && (
          <JadwalKegiatanFormModal
            {...form}
            tahunPelajaranId={tahunPelajaranId}
            allRecords={schedules.filter(({ id }) => !form.stored.some((own) => own.id === id))}
            onSave={(records) => save.mutateAsync({ stored: form.stored, records }).then(closing(setForm, form))}
            onClose={() => setForm(undefined)}
          />
        )}
      </OnDemand>
    </div>
  )
}

/** Members and coaches tap in to today's practice. */
function AttendanceModal({ practice, onClose }: { practice: JadwalKegiatan; onClose: () => void }) {
  // Takes the tenant's day, not the browser's, and looks up its code by weekday position. A
  // practice held on KAMIS and JUMAT gets the terminal on Thursday and Friday, and the warning
  // with its days on a Monday.
  const isToday = daysOf(practice).includes(ALL_DAY_CODES[weekdayIndex(getTenantToday())]!)
  return (
    <Modal title={`Presensi ${practice.nama}`} size="4xl" onClose={onClose}>
      {isToday ? (
        <UnifiedKegiatanTerminalPanel jenisKegiatan="ESKUL" jadwalKegiatanId={practice.id} />
      ) : (
        <AppAlert variant="warning">
          Tidak ada latihan {practice.nama} hari ini. Presensi dibuka pada hari latihan: {daysText(practice)}. Presensi
          latihan sebelumnya ada di bagian Cetak.
        </AppAlert>
      )}
    </Modal>
  )
}

/**
 * `isOwn` comes from coachesClub, which is separate from the right to edit: someone who keeps all
 * clubs gets the badge only for those he coaches.
 */
type FactsProps = { practice: JadwalKegiatan; coaches: PembinaEskul[]; isOwn: boolean }

/**
 * Absent facts leave no gaps. An empty coach list gives an empty string and so the fallback text,
 * and an empty duration is filtered out before joining, which leaves for example "3 Rombel"
 * without a stray bullet.
 */
function PracticeFacts({ practice, coaches, isOwn }: FactsProps) {
  const names = coachNames(practice, coaches)
  const duration = formatDurationLabel(practice.waktu_mulai, practice.waktu_selesai)
  // The flag for all classes wins; the class ids are counted only when it is not set.
  const classes = practice.target_semua_kelas ? 'Seluruh Kelas' : `${classIdsOf(practice).length} Rombel`
  return (
    <div className="min-w-0 grow">
      <p className="flex flex-wrap items-center gap-x-2">
        <span className="text-base font-medium" title={practice.jenis_kegiatan || 'Ekstrakurikuler'}>
          {practice.nama}
        </span>
        {isOwn && <Badge variant="primary">Eskul Binaan Anda</Badge>}
        {!isJadwalKegiatanActive(practice) && <Badge>Nonaktif</Badge>}
      </p>
      <p>
        {daysText(practice)}, {hoursText(practice)}{' '}
        <span className="text-muted">{[duration && `(${duration})`, classes].filter(Boolean).join(' • ')}</span>
      </p>
      <p className="text-muted">{names ? `Pembina: ${names}` : 'Belum ada guru pembina tertaut'}</p>
    </div>
  )
}

function CoachLine({ coach }: { coach: PembinaEskul }) {
  const { activeGuruId, user } = useRoleFlags()
  // Matches by id or by full name, more loosely than the rights do. A namesake sees the "Anda"
  // badge, but isCoachOf still refuses him any change.
  const isOwn = isOwnAssignment(coach, activeGuruId, user?.full_name)
  return (
    <Line name={coach.nama_guru}>
      <div className="min-w-0 grow">
        <p className="text-base font-medium">
          {coach.nama_guru} {isOwn && <Badge variant="primary">Anda</Badge>}
        </p>
        <p className="text-muted">NIP: {coach.nip || '–'}</p>
      </div>
      <p>{coach.eskul_nama || 'Ekstrakurikuler'}</p>
    </Line>
  )
}

/**
 * `children` has to be an array, because its length decides between the list and the empty text.
 * Callers pass the result of a `map`, so no records means no rows.
 */
const Lines = ({ empty, children }: { empty: string; children: ReactNode[] }) =>
  children.length ? (
    <ul className="divide-y">{children}</ul>
  ) : (
    <p className="p-6 text-center text-sm text-muted">{empty}</p>
  )

/**
 * `name` only labels the row for assistive technology and for lookups by label. It is not
 * displayed, so the children have to show it themselves.
 */
const Line = ({ name, children }: { name: string; children: ReactNode }) => (
  <li aria-label={name} className="flex items-center gap-3 px-4 py-2 text-sm">
    {children}
  </li>
)
