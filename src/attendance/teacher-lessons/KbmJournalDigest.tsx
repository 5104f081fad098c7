/*
 * Gives a teacher a short list of recent lessons with topic, attendance and a button to the
 * journal. One query fetches the sessions, each is reduced to a digest row, and the full session
 * stays attached so the parent can open it. Filling in the journal happens in the parent.
 */
import { useQuery } from '@tanstack/react-query'
import { Notebook, NotebookPen } from 'lucide-react'
import { Link } from 'react-router'

import { sesiListQuery } from '@/attendance/lesson/queries'
import { isHandedOver, type KbmSessionView } from '@/attendance/lesson/rules'
import { formatHariTanggal } from '@/core/dates'
import { addDays } from '@/core/days'
import { getTenantToday } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Card, Toolbar } from '@/ui/frame/Page'

import { absencesText, digestRowOf } from './rules'

type Props = { guruId: string; onOpenJournal: (item: KbmSessionView) => void }

/** What a teacher has taught in the last seven days, the latest first. */
export function KbmJournalDigest({ guruId, onOpenJournal }: Props) {
  // Both ends count, hence -6 and not -7: on the 10th the range runs from the 4th to the 10th,
  // seven days.
  const today = getTenantToday()
  const week = useQuery(sesiListQuery({ guru_id: guruId, tanggal_mulai: addDays(today, -6), tanggal_selesai: today }))
  // toReversed copies, which matters because the array belongs to the query cache. Newest first
  // depends on the query listing the oldest first. Returning an empty array from flatMap drops a
  // lesson that was handed over or that gives no digest row.
  const rows = (week.data ?? []).toReversed().flatMap((item) => {
    const row = isHandedOver(item, guruId) ? undefined : digestRowOf(item.session)
    return row ? { ...row, item } : []
  })
  // As long as there is no data, Reading covers both waiting and failure. The notice needs data
  // without rows, so it cannot show up during loading. The button's wording depends on whether the
  // journal has a title yet.
  return (
    <Card>
      <Toolbar
        lead="Jurnal 7 hari terakhir"
        action={
          <Link to="/attendance/riwayat-ajar" className="py-2 text-sm font-medium text-work-ink">
            Riwayat Mengajar
          </Link>
        }
      />
      {!week.data && <Reading query={week} name="Jurnal" />}
      {week.data && !rows.length && (
        <Notice icon={Notebook} title="Belum Ada Catatan Jurnal" text="Sesi yang Anda buka akan tampil di sini." />
      )}
      <ul className="divide-y">
        {rows.map(({ item, kehadiranSiswa: counts, ...row }) => (
          <li key={row.sesiId} className="flex flex-wrap items-center gap-x-4 gap-y-2 px-gutter py-3 lg:px-4">
            <div className="min-w-56 flex-1 text-sm wrap-anywhere text-muted">
              <p>
                {formatHariTanggal(row.tanggal)} · {row.jamKe} · {row.kelas} · {row.mapel}
              </p>
              <p className="text-base font-medium text-ink">
                {row.materiPokok} {row.pencapaianPersen > 0 && <Badge>{row.pencapaianPersen}%</Badge>}
              </p>
              <p>{row.capaianPembelajaran}</p>
              <p>{row.catatanKelas}</p>
            </div>
            <p className="text-sm max-sm:grow">
              Hadir {counts.hadir}/{counts.total} {counts.terlambat > 0 && `T:${counts.terlambat}`}{' '}
              {absencesText(counts)}
            </p>
            <AppButton variant="outline" onClick={() => onOpenJournal(item)}>
              <NotebookPen aria-hidden /> {row.progresRaw.judul_materi ? 'Edit Jurnal' : 'Isi Jurnal'}
            </AppButton>
          </li>
        ))}
      </ul>
    </Card>
  )
}
