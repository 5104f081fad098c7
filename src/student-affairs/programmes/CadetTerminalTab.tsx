/*
 * Places the attendance terminal for cadets above today's list of accompanying teachers, who can
 * be marked by hand. The programme's ids drive the terminal, the query for companions and the
 * write alike, so all three concern the same meeting. Whether marks are taken comes from the guard
 * and decides both the warning at the top and the buttons on the cards.
 */
import { useQuery } from '@tanstack/react-query'

import UnifiedKegiatanTerminalPanel from '@/student-affairs/terminal/UnifiedKegiatanTerminalPanel'
import { HubCard } from '@/ui/cards/Hub'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'

import { CompanionCard, CompanionCards, type Marking } from './CompanionCard'
import { paramsOf, programmeQueries, type ProgrammeState } from './queries'
import type { KegiatanPendamping } from './rules'
import { getKetarunaanJabatanLabel, takesMarks } from './rules'
import { useMarkCompanion } from './writes'

/** The cadets' terminal, and today's accompanying teachers below it. */
export default function CadetTerminalTab({ programme: { ids, guard, meeting } }: { programme: ProgrammeState }) {
  const companions = useQuery(programmeQueries.companions('cadet', paramsOf(ids)))
  // One mutation serves all cards. While a mark for one teacher is being saved, `isPending` is
  // true for the others too, and their buttons wait.
  const marking = { mark: useMarkCompanion('cadet', ids), isReady: takesMarks(guard.data) }
  // Undefined rows mean that the query has brought nothing yet, and `Reading` stands in for it; an
  // empty array means that there are no companions. The two cases must stay apart. The subtitle
  // counts HADIR alone, so three present and one on IZIN out of five read "3 dari 5 hadir". A tap
  // on the terminal refetches the meeting as long as there is no `sesiId`.
  const rows = companions.data?.rows
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      {!marking.isReady && (
        <AppAlert variant="warning" className="max-lg:mx-gutter">
          Tidak ada kegiatan ketarunaan yang terjadwal hari ini. Presensi dibuka pada hari pelaksanaan.
        </AppAlert>
      )}
      <section className="card p-4">
        <UnifiedKegiatanTerminalPanel
          {...ids}
          jenisKegiatan="KETARUNAAN"
          onTapped={() => ids.sesiId || meeting.refetch()}
        />
      </section>
      <HubCard
        noPadding
        title="Guru Pendamping Hari Ini"
        subtitle={rows && `${rows.filter(({ status }) => status === 'HADIR').length} dari ${rows.length} hadir`}
      >
        {!rows && <Reading query={companions} name="Daftar pendamping" />}
        {rows?.length === 0 && (
          <p className="py-6 text-center text-sm text-muted">Belum ada guru pendamping hari ini.</p>
        )}
        {!!rows?.length && (
          <CompanionCards>
            {rows.map((teacher) => (
              <PendampingCard key={teacher.guru_id} teacher={teacher} {...marking} />
            ))}
          </CompanionCards>
        )}
      </HubCard>
    </div>
  )
}

/**
 * Fills the card with the reason why this teacher accompanies the cadets: position, class and
 * lesson.
 */
function PendampingCard(props: Marking & { teacher: KegiatanPendamping }) {
  // Class, subject and lesson hour may each be absent and then leave no separator behind. The
  // badge about the lesson is for GURU_MAPEL alone, and any `kbm_status` other than BERLANGSUNG
  // reads as waiting.
  const { jabatan_kode, kelas_nama, mapel_nama, jam_kbm, kbm_status } = props.teacher
  return (
    <CompanionCard {...props}>
      <p>
        {getKetarunaanJabatanLabel(jabatan_kode)}
        {kelas_nama && ` • ${kelas_nama}`}
      </p>
      {mapel_nama && (
        <p>
          Mapel: {mapel_nama}
          {jam_kbm && ` (${jam_kbm})`}
        </p>
      )}
      {jabatan_kode === 'GURU_MAPEL' &&
        (kbm_status === 'BERLANGSUNG' ? <Badge variant="success">● KBM Aktif</Badge> : <Badge>○ Menunggu</Badge>)}
    </CompanionCard>
  )
}
