/*
 * Shows each teacher's realised lesson hours for a school year and semester. The filter bar
 * supplies the period for the query and the search text, which is applied here to the rows already
 * loaded. Each card can open the audit dialog for its row, and the toolbar opens the printable
 * daily report, which picks its own day and does not follow the period chosen here.
 */
import { useQuery } from '@tanstack/react-query'
import { Printer, SearchX } from 'lucide-react'
import { lazy, useState } from 'react'

import { percentOf } from '@/core/percent'
import { mentions } from '@/core/search'
import type { RekapKbm } from '@/curriculum/rules'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { Facts } from '@/ui/cards/Facts'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal } from '@/ui/dialog/Modal'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card, Toolbar } from '@/ui/frame/Page'

import { rekapKbmQuery } from './queries'
import { ClassGroups, RealisationCard } from './RealisationCard'

const RekapSesiKbmPrintModal = lazy(() => import('./RekapSesiKbmPrintModal'))

/** How many of their lesson hours the teachers have given. Who is furthest behind stands first. */
export default function RekapKBMView() {
  // The search text used below is the debounced one, so the rows are not filtered again on every
  // keystroke.
  const { values, toolbarProps, debouncedSearchQuery } = useAcademicFilter({
    enableTp: true,
    enableSemester: true,
    enableSearch: true,
  })
  // Waits until both the years and the semesters have loaded, so that no request goes out for a
  // period that is still undecided.
  const recap = useQuery({
    ...rekapKbmQuery({ tahun_pelajaran_id: values.tahunPelajaranId, semester_id: values.semesterId }),
    enabled: !toolbarProps.isLoadingTp && !toolbarProps.isLoadingSem,
  })
  // Keeps the clicked row itself rather than its id, so an open audit goes on showing the figures
  // from that moment even if the recap is fetched again.
  const [audited, audit] = useState<RekapKbm>()
  const [isPrinting, setPrinting] = useState(false)
  // `filter` returns a new array, which matters because `sort` works in place and would otherwise
  // reorder the query's cached data. Percentages of 95, 40 and 72 come out as 40, 72, 95. Name and
  // NIP are searched as one string, with a missing NIP left blank.
  const rows = (recap.data ?? [])
    .filter(({ nama_guru, nip }) => mentions(debouncedSearchQuery, `${nama_guru} ${nip ?? ''}`))
    .sort((a, b) => a.persentase - b.persentase)
  return (
    <AcademicPageLayout title="Rekap Realisasi KBM">
      <Card>
        <Toolbar
          action={
            <AppButton variant="outline" onClick={() => setPrinting(true)}>
              <Printer aria-hidden /> Cetak Rekap Harian
            </AppButton>
          }
        >
          <AcademicFilterBar {...toolbarProps} searchPlaceholder="Cari guru atau NIP..." />
        </Toolbar>
        {!recap.data && <Reading query={recap} name="Rekap KBM" />}
        {recap.data && !rows.length && (
          <Notice
            icon={SearchX}
            title="Tidak ada data realisasi"
            text="Tidak ada guru dengan jadwal pada periode dan pencarian ini."
          />
        )}
        <div className="-mr-px -mb-px grid grid-cols-1 md:grid-cols-2 xl:grid-cols-3">
          {rows.map((row) => (
            <RealisationCard key={row.guru_id} row={row} onAudit={() => audit(row)} />
          ))}
        </div>
      </Card>
      {audited && <Audit row={audited} onClose={() => audit(undefined)} />}
      <OnDemand>{isPrinting && <RekapSesiKbmPrintModal onClose={() => setPrinting(false)} />}</OnDemand>
    </AcademicPageLayout>
  )
}

/**
 * Sets the hours given against two different totals. The share of the plan comes ready in the row,
 * while the share of the schedule is worked out here: 18 hours given out of 24 scheduled is three
 * quarters, however large the plan is. Missing scheduled hours count as 0.
 */
function Audit({ row, onClose }: { row: RekapKbm; onClose: () => void }) {
  const { total_jp_rencana, jp_dijadwalkan = 0, jp_terlaksana, jp_sisa } = row
  return (
    <Modal
      title="Rincian Audit Realisasi"
      description={row.nama_guru}
      size="lg"
      contentClassName="grid gap-4"
      onClose={onClose}
    >
      <Facts
        facts={{
          Rencana: `${total_jp_rencana} JP`,
          Jadwal: `${jp_dijadwalkan} JP`,
          Terlaksana: `${jp_terlaksana} JP`,
          Sisa: `${jp_sisa} JP`,
          'Terhadap rencana': `${row.persentase}%`,
          'Terhadap jadwal': `${percentOf(jp_terlaksana, jp_dijadwalkan)}%`,
        }}
      />
      <ClassGroups groups={row.detail_kelas ?? []} />
    </Modal>
  )
}
