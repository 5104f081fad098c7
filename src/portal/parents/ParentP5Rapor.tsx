/*
 * Shows a child's project ratings, one panel for each project. The query delivers flat rows,
 * groupByProject gathers them, and each row becomes a dimension with a badge for its
 * qualification. Having no child and having no rows end in the same notice.
 */
import { Sprout } from 'lucide-react'

import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'

import { Loaded, Panel, ParentPage } from './ParentPage'
import { useP5 } from './queries'
import { groupByProject, type P5GradeRow } from './rules'
import { useChosenChild } from './state'

export function ParentP5Rapor() {
  const child = useChosenChild()
  // Runs without a child too, with an undefined id. The page then leaves the query's state aside
  // and draws the empty notice directly, with neither spinner nor error.
  const ratings = useP5(child?.siswa_id)
  return (
    <ParentPage title="Rapor Projek P5" backText="← KEMBALI">
      {child ? (
        <Loaded query={ratings} loading="Menyusun rekapitulasi penilaian projek..." failed="Gagal memuat rapor projek.">
          {(rows) => <Projects rows={rows} />}
        </Loaded>
      ) : (
        <Projects rows={[]} />
      )}
    </ParentPage>
  )
}

/**
 * Keyed by the code in `kualifikasi`; each pair holds the words shown and the badge's colour.
 */
const qualifications: Record<string, [string, BadgeVariant]> = {
  BB: ['Belum Berkembang', 'neutral'],
  MB: ['Mulai Berkembang', 'amber'],
  BSH: ['Berkembang Sesuai Harapan', 'indigo'],
  SB: ['Sangat Berkembang', 'green'],
}

function Projects({ rows }: { rows: P5GradeRow[] }) {
  const projects = groupByProject(rows)
  if (!projects.length) {
    return (
      <Notice
        icon={Sprout}
        title="Belum Ada Projek P5"
        text="Anak Anda belum terdaftar di dalam projek P5 aktif semester berjalan."
      />
    )
  }
  return projects.map((project) => (
    <Panel key={project.id}>
      <div>
        <Badge variant="primary">Projek Pembelajaran</Badge>
        <h2 className="mt-1 text-lg font-semibold">{project.judul}</h2>
        {project.deskripsi && <p className="text-sm text-muted">{project.deskripsi}</p>}
      </div>
      {project.rows.map(({ id, dimensi, kualifikasi, sub_elemen, catatan_proses }) => {
        // `BSH` gives "Berkembang Sesuai Harapan" in indigo. A code not in the table is shown as
        // it came, on a neutral badge, so the rating does not vanish.
        const [label, colour] = qualifications[kualifikasi] ?? [kualifikasi, 'neutral']
        return (
          <div key={id} className="grid justify-items-start gap-1 border-t pt-3">
            <h3 className="font-medium">{dimensi}</h3>
            <Badge variant={colour}>{label}</Badge>
            <p className="text-sm text-muted">Sub-elemen: {sub_elemen}</p>
            {catatan_proses && <p className="text-sm italic">{`"Catatan: ${catatan_proses}"`}</p>}
          </div>
        )
      })}
    </Panel>
  ))
}
