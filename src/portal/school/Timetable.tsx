/*
 * Shows a school's weekly lessons for one class at a time, with a campus plan that opens on
 * demand, and separately its public documents with a download button. The timetable starts from a
 * schedule that the caller has already loaded and asks for another only after a class is chosen.
 * The document list works purely from the records it is given.
 */
import { lazy, Suspense, useState } from 'react'

import { DAY_OPTIONS, formatPukul, formatTanggalIndonesia } from '@/core/dates'
import { AppButton } from '@/ui/controls/AppButton'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { scrollable } from '@/ui/controls/scrollable'
import { Badge } from '@/ui/feedback/Badge'
import { Reading, Spinner } from '@/ui/feedback/Feedback'

import { Cards, Muted, Section, Tile } from './parts'
import { useClassSchedule } from './queries'
import { toDocumentFile, type PortalLesson, type PortalSchedule, type PublicDocument } from './rules'
import { saveText } from './saveText'

/**
 * The plan's code is fetched when it is first shown, with Suspense drawing the spinner meanwhile.
 * This has to stay outside the component: a lazy type created during rendering would be new each
 * time and would remount the plan.
 */
const CampusPlan = lazy(() => import('./CampusPlan'))

export function Timetable({ slug, first }: { slug: string; first: PortalSchedule }) {
  // The class list and the plans stay those of first whichever class is chosen, so the select
  // keeps its options while another schedule loads. The defaults stand in for undefined only, not
  // for null.
  const { kelas = [], denah = [] } = first
  // Undefined until the visitor chooses; the select shows first.kelas_id until then.
  const [kelasId, choose] = useState<string>()
  const [showsPlan, showPlan] = useState(false)
  const other = useClassSchedule(slug, kelasId)
  // After a choice only the query counts, even if the visitor goes back to the class that first
  // belongs to. While other.data is missing, Reading takes the place of the week.
  const schedule = kelasId ? other.data : first
  // Has to come after the hooks above, which must run in the same order in every render.
  if (!kelas.length && !denah.length) return null
  return (
    <Section label="Informasi Belajar" title="Jadwal Kelas & Denah Sekolah">
      <div className="flex max-w-md items-end gap-3">
        <LabelledSelect
          label="Kelas"
          options={kelas.map(({ id, nama_kelas }) => ({ value: id, label: nama_kelas }))}
          value={kelasId ?? first.kelas_id}
          onChange={choose}
        />
        {denah.length > 0 && (
          <AppButton variant="outline" aria-expanded={showsPlan} onClick={() => showPlan(!showsPlan)}>
            {showsPlan ? 'Tutup Denah' : 'Lihat Denah'}
          </AppButton>
        )}
      </div>
      <Suspense fallback={<Spinner />}>{showsPlan && <CampusPlan plans={denah} />}</Suspense>
      {schedule ? <Week lessons={schedule.jadwal ?? []} /> : <Reading query={other} name="Jadwal" />}
    </Section>
  )
}

/**
 * Columns follow the order of DAY_OPTIONS, and days without lessons are left out: lessons on two
 * days give two tiles. A lesson whose hari matches no option is not drawn. Within a day the
 * lessons keep the order in which they arrive, as nothing sorts them here.
 */
function Week({ lessons }: { lessons: PortalLesson[] }) {
  if (!lessons.length) return <Muted>Jadwal kelas ini belum tersedia.</Muted>
  return (
    <div
      {...scrollable('Jadwal seminggu')}
      className="grid auto-cols-[minmax(13rem,1fr)] grid-flow-col gap-3 overflow-x-auto pb-1"
    >
      {DAY_OPTIONS.filter(({ id }) => lessons.some(({ hari }) => hari === id)).map(({ id, label }) => (
        <Tile key={id}>
          <h3 className="font-semibold">{label}</h3>
          {lessons
            .filter(({ hari }) => hari === id)
            .map(({ jam_mulai, jam_selesai, mapel, guru }, n) => (
              <div key={n} className="w-full border-t pt-1.5 text-sm">
                <p className="text-xs text-muted">{formatPukul(jam_mulai, jam_selesai)}</p>
                <p className="font-medium">{mapel}</p>
                <p className="text-xs text-muted">{guru}</p>
              </div>
            ))}
        </Tile>
      ))}
    </div>
  )
}

export const PublicDocuments = ({ documents }: { documents: PublicDocument[] }) => (
  <Section label="Keterbukaan Informasi (PPID)" title="Dokumen Publik">
    <Cards>
      {documents.map((paper) => (
        <Tile key={paper.nomor_dokumen}>
          <Badge>{paper.kategori}</Badge>
          <h3 className="font-semibold">{paper.judul}</h3>
          <Muted>
            {paper.nomor_dokumen} • {formatTanggalIndonesia(paper.tanggal_publikasi)}
          </Muted>
          <p className="text-sm">{paper.ringkasan}</p>
          <AppButton
            variant="outline"
            size="sm"
            className="mt-auto"
            aria-label={`Unduh ${paper.judul}`}
            onClick={() => void saveText(toDocumentFile(paper), 'text/plain')}
          >
            Unduh
          </AppButton>
        </Tile>
      ))}
    </Cards>
  </Section>
)
