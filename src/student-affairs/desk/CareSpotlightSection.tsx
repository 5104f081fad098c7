/*
 * Shows a card with two rankings behind one tab switch: students who need guidance and students
 * with the most achievement points. The parent owns the chosen tab, the data and the loading
 * flags; this component keeps no state. The tab decides the icon, which loading flag counts and
 * which list is drawn. Both lists show the entries in the order they are given, so the sorting has
 * to be done beforehand.
 */
import { ChevronRight, ShieldAlert, ShieldCheck, Trophy } from 'lucide-react'

import type { LeaderboardEntry } from '@/student-affairs/rules'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'

import { Foot, Heading, Line } from './Line'
import type { CareEntry } from './rules'

/**
 * These values are also the ids in `tabs`; the two must change together.
 */
export type SpotlightTab = 'violations' | 'achievements'

/**
 * `onNavigateToPelanggaran` gets an id from a row and nothing from the foot. The foot wraps it in
 * an arrow function so that the click event is not passed as a `siswaId`.
 */
type Props = {
  spotlightTab: SpotlightTab
  setSpotlightTab: (tab: SpotlightTab) => void
  careStudents: CareEntry[]
  leaderboardData: LeaderboardEntry[]
  /**
   * Concerns `careStudents` only; the leaderboard has its own flag, so a slow list does not hold
   * up the other tab.
   */
  isLoading: boolean
  isLoadingLeaderboard: boolean
  /** With a student: to what is recorded of him. */
  onNavigateToPelanggaran: (siswaId?: string) => void
}

const tabs = [
  { id: 'violations', label: 'Butuh Pembinaan' },
  { id: 'achievements', label: 'Prestasi' },
] as const

/** Who needs guidance, and who has achieved most. */
export default function CareSpotlightSection(props: Props) {
  const isCare = props.spotlightTab === 'violations'
  // Both lists accept the full props, so one element can draw either. As they are different
  // component types, React mounts the list afresh when the tab changes.
  const List = isCare ? Care : Leaders
  return (
    <HubCard
      title={<Heading title="Care Spotlight Siswa" subtitle="Perhatian intensif & apresiasi" />}
      headerAction={
        isCare ? (
          <ShieldAlert size={18} className="text-danger-ink" aria-hidden />
        ) : (
          <Trophy size={18} className="text-success-ink" aria-hidden />
        )
      }
      noPadding
    >
      <div className="p-2">
        <TabSwitcher
          aria-label="Sorotan"
          options={tabs}
          activeTab={props.spotlightTab}
          onChange={props.setSpotlightTab}
        />
      </div>
      {(isCare ? props.isLoading : props.isLoadingLeaderboard) ? (
        [1, 2, 3, 4].map((row) => <Skeleton key={row} className="m-3 h-9" />)
      ) : (
        <List {...props} />
      )}
      <Foot>
        Monitoring Evaluasi Karakter
        <AppButton variant="ghost" size="sm" onClick={() => props.onNavigateToPelanggaran()}>
          Detail Siswa
        </AppButton>
      </Foot>
    </HubCard>
  )
}

/**
 * Shared by both lists: the height is capped and longer rankings scroll within the card.
 */
const list = 'max-h-75 divide-y overflow-y-auto'

/**
 * The index serves as both row key and rank, so the first entry reads #1. An empty array gives the
 * reassuring notice instead; while loading, this list is not drawn at all, so that notice cannot
 * flash up early.
 */
const Care = ({ careStudents, onNavigateToPelanggaran }: Props) =>
  careStudents.length ? (
    <ol className={list}>
      {careStudents.map(({ id, name, class: kelas, points }, place) => (
        <Line key={place} lead={<Badge>#{place + 1}</Badge>} title={name} text={kelas}>
          <Badge variant="danger">+{points} Poin</Badge>
          <IconButton
            small
            label={`Tindak Lanjut ${name}`}
            title="Tindak Lanjut"
            icon={ChevronRight}
            onClick={() => onNavigateToPelanggaran(id)}
          />
        </Line>
      ))}
    </ol>
  ) : (
    <Notice
      icon={ShieldCheck}
      title="Kondisi Disiplin Terjaga Baik"
      text="Tidak ada siswa dengan status butuh pembinaan intensif."
    />
  )

/**
 * Ranks by position as `Care` does, but its rows have no follow-up button and therefore need no
 * student id.
 */
const Leaders = ({ leaderboardData }: Props) =>
  leaderboardData.length ? (
    <ol className={list}>
      {leaderboardData.map(({ nama_siswa, nama_kelas, total_poin }, place) => (
        <Line key={place} lead={<Badge>🏆 #{place + 1}</Badge>} title={nama_siswa} text={nama_kelas}>
          <Badge variant="success">+{total_poin} Poin</Badge>
        </Line>
      ))}
    </ol>
  ) : (
    <Notice
      icon={Trophy}
      title="Belum Ada Catatan Prestasi"
      text="Data pencatatan prestasi dan apresiasi siswa belum diinput."
    />
  )
