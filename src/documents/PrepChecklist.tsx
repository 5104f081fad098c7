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

const icons: Record<string, LucideIcon> = {
  tahun_pelajaran: CalendarRange,
  semester: CalendarDays,
  kelas: School,
  guru: Users,
  siswa_baru: Users,
  siswa_transisi: ArrowLeftRight,
  wali_kelas: UserCheck,
  guru_mapel: BookOpen,
}

/** Whether the records are ready from which the documents are made. */
export function PrepChecklist() {
  const checklist = useQuery(checklistQuery())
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

const Item = ({ item }: { item: ChecklistItem }) => {
  const Icon = icons[item.key] ?? ListChecks
  return (
    <li className="flex min-h-row items-center gap-3 px-4 py-2">
      <Icon className="size-5 shrink-0 text-muted" aria-hidden />
      <div className="min-w-0 grow">
        <p className="font-medium">{item.label}</p>
        {item.detail && <p className="text-sm text-muted">{item.detail}</p>}
      </div>
      {item.is_ready ? (
        <span className="text-sm text-muted">Siap</span>
      ) : (
        <Badge variant="warning">
          <CircleDashed aria-hidden /> Belum lengkap
        </Badge>
      )}
    </li>
  )
}
