/*
 * Shows who accompanies today's prayer, lets staff mark a teacher present by hand and opens the
 * scanning terminal in a modal. The rows of one query are split by role into three cards, and a
 * single marking object, made of the mutation and the day's readiness, is passed down to every
 * button. The guard decides whether marks are taken. The terminal reports its taps back, so that a
 * meeting begun by the first tap becomes known here.
 */
import { useQuery } from '@tanstack/react-query'
import { ScanLine, Users } from 'lucide-react'
import { Suspense, useState, type ComponentProps } from 'react'

import UnifiedKegiatanTerminalPanel from '@/student-affairs/terminal/UnifiedKegiatanTerminalPanel'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'

import { PendampingStatusBadge } from './Badges'
import { CompanionCard, CompanionCards, type Marking } from './CompanionCard'
import { Fold } from './Fold'
import { paramsOf, programmeQueries } from './queries'
import type { KegiatanGuardStatus, KegiatanPendamping, MeetingIds } from './rules'
import { getPendampingJabatanLabel, homeroomGroups, takesMarks } from './rules'
import { useMarkCompanion } from './writes'

/**
 * refetchSesi is called after a tap only while sesiId is empty. Once the meeting is known, further
 * taps leave it alone.
 */
type Props = MeetingIds & { guard: KegiatanGuardStatus; refetchSesi: () => unknown }

/** Today's accompanying teachers of the Dhuha prayer, and the way to its terminal. */
export default function DhuhaKepanitiaanTab({ guard, refetchSesi, ...ids }: Props) {
  const companions = useQuery(programmeQueries.companions('dhuha', paramsOf(ids)))
  // One mutation serves the whole tab, so its pending state is shared: while one teacher is being
  // marked, the buttons in the homeroom groups all show as loading.
  const marking = { mark: useMarkCompanion('dhuha', ids), isReady: takesMarks(guard) }
  // The modal is mounted only while this is true, so closing it discards the state the terminal
  // holds in its components.
  const [hasTerminal, showTerminal] = useState(false)
  // Undefined means that nothing has been read yet, which is not the same as an empty list. The
  // first shows the reading state, the second the notice, and older rows stay on screen when a
  // later read fails.
  const rows = companions.data?.rows
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <div className="flex card flex-wrap items-center gap-2 px-4 py-3">
        <p className="grow basis-64 text-sm text-muted">
          {marking.isReady
            ? 'Siswa dan guru hadir dengan kartu atau kode QR di terminal.'
            : 'Hari ini bukan hari pelaksanaan. Presensi dibuka pada hari yang dijadwalkan.'}
        </p>
        <AppButton onClick={() => showTerminal(true)}>
          <ScanLine aria-hidden /> Buka Terminal
        </AppButton>
      </div>
      {!rows && <Reading query={companions} name="Daftar pendamping" />}
      {rows?.length === 0 && <Notice icon={Users} title="Belum ada guru pendamping hari ini" />}
      {rows && <Companions rows={rows} marking={marking} />}
      {hasTerminal && (
        <DhuhaTerminalModal
          {...ids}
          jenisKegiatan="DUHA"
          // The day's first tap may have begun the meeting.
          onTapped={() => ids.sesiId || refetchSesi()}
          onClose={() => showTerminal(false)}
        />
      )}
    </div>
  )
}

/**
 * Each role gets its own card, and a role without teachers gets none, so an empty list draws
 * nothing here.
 */
function Companions({ rows, marking }: { rows: KegiatanPendamping[]; marking: Marking }) {
  const teaching = rows.filter(({ jabatan_kode }) => jabatan_kode === 'GURU_MAPEL')
  const homerooms = rows.filter(({ jabatan_kode }) => jabatan_kode === 'WALIKELAS')
  // Others is whatever the first two filters left over, so a teacher with a role code unknown to
  // this code still appears. The includes test compares object identity, which works because
  // filter keeps the same row objects; copying the rows in between would list everybody twice.
  const others = rows.filter((row) => !teaching.includes(row) && !homerooms.includes(row))
  return (
    <>
      {teaching.length > 0 && (
        <HubCard title={getPendampingJabatanLabel('GURU_MAPEL')} noPadding>
          <CompanionCards>
            {teaching.map((teacher) => (
              <CompanionCard
                key={teacher.guru_id}
                teacher={teacher}
                {...marking}
                markText="Tap Hadir & Buka KBM"
                markedText="1 Tap 2 Record Aktif"
              >
                <p>
                  {teacher.mapel_nama || 'Mapel KBM'} • {teacher.kelas_nama || 'Kelas'}
                </p>
                {teacher.jam_kbm && <p>Jam KBM: {teacher.jam_kbm}</p>}
                <p>{teacher.kbm_status === 'BERLANGSUNG' ? '● Sesi KBM Berlangsung' : '○ Sesi KBM Menunggu'}</p>
              </CompanionCard>
            ))}
          </CompanionCards>
        </HubCard>
      )}
      {homerooms.length > 0 && (
        <HubCard title={getPendampingJabatanLabel('WALIKELAS')} noPadding>
          {homeroomGroups(homerooms).map(([grade, teachers]) => (
            <HomeroomGroup key={grade} grade={grade} teachers={teachers} {...marking} />
          ))}
        </HubCard>
      )}
      {others.length > 0 && (
        <HubCard title="Pembina & Pendamping Lain" noPadding>
          <CompanionCards>
            {others.map((teacher) => (
              <CompanionCard key={teacher.guru_id} teacher={teacher} {...marking}>
                {getPendampingJabatanLabel(teacher.jabatan_kode)}
              </CompanionCard>
            ))}
          </CompanionCards>
        </HubCard>
      )}
    </>
  )
}

/**
 * Only a teacher whose status is BELUM_TAP gets a button, so a status that is already recorded
 * cannot be overwritten from this list. On a day without marks the button stays visible but
 * disabled.
 */
function HomeroomGroup({
  grade,
  teachers,
  mark,
  isReady,
}: Marking & { grade: string; teachers: KegiatanPendamping[] }) {
  // Counts only HADIR. With 3 of 5 teachers present the badge reads 3/5 and is already green; it
  // is neutral only at 0/5.
  const present = teachers.filter(({ status }) => status === 'HADIR').length
  const head = (
    <>
      <Badge variant="primary">{grade}</Badge>
      <span className="grow font-medium">Kelas {grade}</span>
      <Badge>{teachers.length} Rombel</Badge>
      <Badge variant={present ? 'success' : 'neutral'}>
        {present}/{teachers.length} Hadir
      </Badge>
    </>
  )
  // Fold reads startsOpen once, when it is mounted. A group mounted before the day is ready stays
  // closed until somebody opens it, even if isReady changes later.
  return (
    <Fold head={head} startsOpen={isReady}>
      <ul className="divide-y border-t">
        {teachers.map(({ guru_id, nama_guru, kelas_nama, status }) => (
          <li key={guru_id} className="flex items-center gap-2 px-4 py-2">
            <div className="min-w-0 grow">
              <p>{nama_guru}</p>
              {kelas_nama && <p className="text-xs text-muted">Wali Kelas: {kelas_nama}</p>}
            </div>
            <PendampingStatusBadge status={status} />
            {status === 'BELUM_TAP' && (
              <AppButton
                variant="outline"
                size="sm"
                aria-label={`Tandai hadir ${nama_guru}`}
                disabled={!isReady}
                isLoading={mark.isPending}
                onClick={() => mark.mutate({ guru_id, status: 'HADIR' })}
              >
                Hadir
              </AppButton>
            )}
          </li>
        ))}
      </ul>
    </Fold>
  )
}

/**
 * Taking the props from the panel itself makes a change to them surface as a type error where the
 * modal is used.
 */
type ModalProps = ComponentProps<typeof UnifiedKegiatanTerminalPanel> & { onClose: () => void }

/**
 * The Suspense sits inside the Modal, so the frame and its close button stay in place while the
 * panel is still loading.
 */
const DhuhaTerminalModal = ({ onClose, ...terminal }: ModalProps) => (
  <Modal title="Terminal Pembiasaan Dhuha" size="4xl" closeLabel="Tutup Modal" onClose={onClose}>
    <Suspense fallback={<Spinner />}>
      <UnifiedKegiatanTerminalPanel {...terminal} />
    </Suspense>
  </Modal>
)
