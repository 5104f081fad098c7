/*
 * Shows which of the school's records are ready for making documents, as checklistQuery reports
 * them. Until data arrives, Reading presents the state of the query; after that the entries become
 * rows, or a notice if there are none.
 */
import { useQuery } from '@tanstack/react-query'
import {
  ArrowLeftRight,
  BookOpen,
  CalendarDays,
  CalendarRange,
  CircleDashed,
  ListChecks,
  School,
  UserCheck,
  Users,
  type LucideIcon,
} from 'lucide-react'

import { SectionCard } from '@/ui/cards/SectionCard'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import type { ChecklistItem } from './rules'
import { checklistQuery } from './school'

/**
 * Icons and fallback names by the key of an entry. A label sent with the entry wins over the name
 * given here.
 */
const known: Record<string, [icon: LucideIcon, name: string]> = {
  tahun_pelajaran: [CalendarRange, 'Tahun Pelajaran'],
  semester: [CalendarDays, 'Semester'],
  kelas: [School, 'Kelas'],
  guru: [Users, 'Guru'],
  siswa_baru: [Users, 'Siswa Baru'],
  siswa_transisi: [ArrowLeftRight, 'Siswa Transisi'],
  wali_kelas: [UserCheck, 'Wali Kelas'],
  guru_mapel: [BookOpen, 'Guru Mapel'],
}

/** Whether the records are ready from which the documents are made. */
export function PrepChecklist() {
  const checklist = useQuery(checklistQuery())
  // A null answer ends up as an empty list and shows the notice, whereas undefined means that
  // nothing has been read yet.
  const items = checklist.data?.items ?? []
  return (
    <SectionCard title="Kesiapan Data" fullWidth noPadding>
      {checklist.data === undefined ? (
        <Reading query={checklist} name="Checklist" />
      ) : items.length ? (
        <ul className="divide-y">
          {items.map((item) => (
            <Item key={item.key} item={item} />
          ))}
        </ul>
      ) : (
        <Notice icon={ListChecks} title="Belum ada checklist" text="Server sekolah belum menyiapkannya." />
      )}
    </SectionCard>
  )
}

/**
 * Readiness has three outcomes: true gives "Siap", false the warning badge, and a missing value
 * neither, so an unknown state is not passed off as incomplete.
 */
const Item = ({ item }: { item: ChecklistItem }) => {
  // A key unknown here still gets a row, with a general icon and the key itself as its name.
  const [Icon, name] = known[item.key] ?? [ListChecks, item.key]
  return (
    <li className="flex min-h-row items-center gap-3 px-4 py-2">
      <Icon className="size-5 shrink-0 text-muted" aria-hidden />
      <div className="min-w-0 grow">
        <p className="font-medium">{item.label || name}</p>
        {item.detail && <p className="text-sm text-muted">{item.detail}</p>}
      </div>
      {item.is_ready ? (
        <span className="text-sm text-muted">Siap</span>
      ) : (
        item.is_ready === false && (
          <Badge variant="warning">
            <CircleDashed aria-hidden /> Belum lengkap
          </Badge>
        )
      )}
    </li>
  )
}
