/*
 * Lists topics under a heading for each subject and level, with buttons to edit or delete each
 * one. Drawing is limited by topics but done by whole groups, and a marker at the end of the list
 * is there until all are shown.
 */
import { Pencil, Trash2 } from 'lucide-react'

import { RowActions } from '@/ui/data/RowActions'
import { useGrowing } from '@/ui/data/rows'
import { Badge } from '@/ui/feedback/Badge'

import { topicGroups, type TopikPreset } from './rules'

type Props = {
  topics: TopikPreset[]
  onEdit: (topik: TopikPreset) => void
  onDelete: (topik: TopikPreset) => void
}

/** Topics by subject. The platform has thousands: those further down are drawn as somebody comes near. */
export function TopicGroups({ topics, onEdit, onDelete }: Props) {
  // Grouped from all topics, so that a heading counts its whole group, not just the part within
  // reach.
  const groups = topicGroups(topics)
  const { count, isComplete, end } = useGrowing(topics, 60)
  // Turns the number of topics within reach into a number of groups. With groups of 50, 30 and 40
  // lying one after another and a count of 60, the slice touches two groups; both are drawn whole,
  // which makes 80 topics. This needs the groups of the first topics to be the first groups.
  const near = topicGroups(topics.slice(0, count)).length
  return (
    <div className="divide-y">
      {groups.slice(0, near).map(([key, group]) => (
        <section key={key} aria-label={key}>
          <div className="flex flex-wrap items-center gap-x-2 bg-sunken px-gutter py-2 lg:px-3">
            <h3 className="text-base font-semibold">{group[0]!.nama_mapel}</h3>
            <Badge variant="primary">Jenjang {group[0]!.jenjang}</Badge>
            <span className="text-sm text-muted">{group.length} saran topik terdaftar</span>
          </div>
          <ul className="divide-y border-t">
            {group.map((topik) => (
              <li key={topik.id} className="flex min-h-row items-center gap-2 px-gutter py-1.5 lg:px-3">
                <div className="min-w-0 grow items-baseline gap-3 lg:flex">
                  <p className="text-base font-medium wrap-anywhere lg:shrink-0">{topik.judul_topik}</p>
                  <p className="truncate text-sm text-muted" title={topik.deskripsi}>
                    Fase {topik.fase} • Kelas {topik.tingkat} • {topik.kategori}
                    {topik.deskripsi && ` • ${topik.deskripsi}`}
                  </p>
                </div>
                <RowActions
                  name={topik.judul_topik}
                  actions={[
                    { label: 'Ubah', icon: Pencil, onClick: () => onEdit(topik) },
                    { label: 'Hapus', icon: Trash2, onClick: () => onDelete(topik), isDanger: true },
                  ]}
                />
              </li>
            ))}
          </ul>
        </section>
      ))}
      {!isComplete && <div ref={end} />}
    </div>
  )
}
