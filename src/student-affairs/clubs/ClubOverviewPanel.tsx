/*
 * Draws the home of the club desk: four figures, a row of quick actions, and two lists, of clubs
 * and of weekly practices. The figures and lists come ready counted in stats, while the share of
 * graded members is read here for the chosen period. Whatever is pressed ends in onSelectTab, so
 * the panel holds no state and leaves the change of section to its owner.
 */
import { useQuery } from '@tanstack/react-query'
import { CalendarDays, Printer, Star, Trophy, UserCog, Users } from 'lucide-react'
import type { ReactNode } from 'react'

import { formatPukul } from '@/core/dates'
import type { PeriodIds } from '@/student-affairs/programmes/rules'
import { HubActionSlider } from '@/ui/cards/ActionSlider'
import { HubBentoGrid, HubCard, HubListRow } from '@/ui/cards/Hub'
import { Badge } from '@/ui/feedback/Badge'

import { gradedMembersQuery, gradedShare } from './queries'
import type { ClubOverview } from './rules'

type Props = PeriodIds & {
  stats: ClubOverview
  /**
   * Left out, the first figure says 'Tercatat Resmi' in place of the period. The dashboard leaves
   * it out for a past year, as the clubs counted are those of now.
   */
  tpTahun?: string
  semesterNama?: string
  /** The members may be those of one club. */
  onSelectTab: (section: string, club?: string) => void
}

/**
 * Each id is handed to onSelectTab as the section to open, so it must be one of the ids in the
 * menu of EkskulDashboard.
 */
const actions = [
  { id: 'anggota', label: 'Kelola Anggota', icon: Users },
  { id: 'nilai', label: 'Input Nilai Rapor', icon: Star },
  { id: 'jadwal', label: 'Jadwal Latihan', icon: CalendarDays },
  { id: 'rekap', label: 'Cetak Rekap', icon: Printer },
]

/**
 * After the named props are taken out, period holds just the ids of PeriodIds, which is what
 * gradedMembersQuery takes.
 */
export function ClubOverviewPanel({ stats, tpTahun, semesterNama, onSelectTab, ...period }: Props) {
  // The query yields members, and select turns them into one percentage for this panel alone;
  // ClubPapers reads the same query for the members themselves. Until it has been read the value
  // is undefined and shows as '-', and a share of 0 still shows as 0%. The badge counts undefined
  // as 0 and begins at 80: a share of 79 has none, 80 has it.
  const graded = useQuery({ ...gradedMembersQuery(period), select: gradedShare }).data
  // Returns a handler and calls nothing yet; calling onSelectTab directly in the props would
  // change the section while rendering. opens('anggota', id) asks for the members of one club, and
  // opens('anggota') leaves the club undefined, which the dashboard turns into '' for all clubs.
  const opens = (section: string, club?: string) => () => onSelectTab(section, club)
  // The two lists stand side by side from the lg width up, and what spans the full width stands
  // above them. A row in the list of clubs opens that club's members, but a row in the list of
  // practices opens the schedules as a whole.
  return (
    <div className="grid grid-cols-1 gap-2 lg:grid-cols-2 lg:gap-3">
      <HubBentoGrid
        className="col-span-full card"
        columns={4}
        cells={[
          {
            id: 'totalEkskul',
            title: 'Ekstrakurikuler Aktif',
            icon: Trophy,
            value: `${stats.total_ekskul} Unit`,
            subtext: note(tpTahun ? `Periode ${tpTahun}` : 'Tercatat Resmi'),
            onClick: opens('anggota'),
          },
          {
            id: 'totalAnggota',
            title: 'Total Anggota Siswa',
            icon: Users,
            value: `${stats.total_anggota} Siswa`,
            subtext: note('Siswa Peminatan'),
            onClick: opens('anggota'),
          },
          {
            id: 'totalPembina',
            title: 'Guru Pembina & Pelatih',
            icon: UserCog,
            value: `${stats.total_pembina} Staf`,
            subtext: note('Penanggung Jawab'),
            onClick: opens('jadwal'),
          },
          {
            id: 'persentaseNilai',
            title: 'Capaian Nilai Rapor',
            icon: Star,
            value: graded === undefined ? '-' : `${graded}%`,
            subtext: note(semesterNama || 'Semester Berjalan'),
            badge: (graded ?? 0) >= 80 && <Badge variant="success">Lengkap</Badge>,
            onClick: opens('nilai'),
          },
        ]}
      />
      <HubCard className="col-span-full" title="Aksi Cepat Pembina">
        <HubActionSlider items={actions.map((action) => ({ ...action, onClick: opens(action.id) }))} />
      </HubCard>
      <HubCard
        noPadding
        title={<Head title="Daftar Klub Ekstrakurikuler" text="Pengembangan Minat & Bakat Siswa" />}
        actionLabel="Kelola Anggota"
        onAction={opens('anggota')}
      >
        <Rows empty="Belum ada data ekstrakurikuler yang dimuat.">
          {stats.kegiatan_aktif.map(({ id, nama, jadwal, jumlah_anggota }) => (
            <HubListRow
              key={id}
              title={nama}
              subtitle={jadwal}
              rightBadge={<Badge>{jumlah_anggota} Siswa</Badge>}
              onClick={opens('anggota', id)}
            />
          ))}
        </Rows>
      </HubCard>
      <HubCard
        noPadding
        title={<Head title="Jadwal Latihan Mingguan" text="Agenda Latihan Rutin" />}
        actionLabel="Semua Jadwal"
        onAction={opens('jadwal')}
      >
        <Rows empty="Belum ada jadwal latihan rutin yang tersimpan.">
          {stats.jadwal_mingguan.map(({ id, nama_kegiatan, pembina, hari, jam_mulai }) => (
            <HubListRow
              key={id}
              title={nama_kegiatan}
              subtitle={`Pembina: ${pembina || 'Guru Pembina'} • Lapangan / Ruang Ekskul`}
              rightBadge={<Badge>{`${hari}, ${formatPukul(jam_mulai)}`}</Badge>}
              onClick={opens('jadwal')}
            />
          ))}
        </Rows>
      </HubCard>
    </div>
  )
}

/** Phones have no room for it. */
const note = (text: string) => <span className="max-sm:hidden">{text}</span>

/**
 * A heading for the cards that need a second line under the title; that line goes away on phones.
 */
const Head = ({ title, text }: { title: string; text: string }) => (
  <div>
    <h3 className="text-lg/tight font-semibold">{title}</h3>
    <p className="text-sm text-muted max-sm:hidden">{text}</p>
  </div>
)

/**
 * Children must be an array, as its length decides between the list and the empty text. The mapped
 * rows above meet this, and an empty map gives length 0.
 */
const Rows = ({ empty, children }: { empty: string; children: ReactNode[] }) =>
  children.length ? (
    <div className="divide-y">{children}</div>
  ) : (
    <p className="p-6 text-center text-sm text-muted">{empty}</p>
  )
