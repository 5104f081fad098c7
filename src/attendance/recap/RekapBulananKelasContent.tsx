/*
 * Shows a class's attendance in one month, with its toolbar, table, export and dialogs. The outer
 * component checks the rights and mounts the inner one for those who have them, so nobody else
 * sets off its queries. Inside, the choices of class, year and month make the query, whose rows
 * feed the table and the print dialog, while the export reads them anew.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, useState } from 'react'
import toast from 'react-hot-toast'

import { dayNumbersOf, isMonth } from '@/attendance/rules'
import { HistoricalBackfillModal } from '@/attendance/sheet-import/embeds'
import { readAnew } from '@/core/cache'
import { fileWord } from '@/core/fileNames'
import { useRights } from '@/core/rights'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { OnDemand } from '@/ui/form/OnDemand'

import { useRecapChoices, type RecapStart } from './choices'
import { RekapBulananKelasToolbar } from './controls'
import { exportRecap } from './exportRecap'
import { classRecapQuery } from './queries'
import { RecapTable } from './RecapTable'
import { useTracking, type OnTrack } from './useTracking'

/**
 * Fetched when the print dialog is first opened, not with the page.
 */
const RekapPresensiPrintModal = lazy(() => import('./RekapPresensiPrintModal'))

type Props = RecapStart & {
  /** Without the card around it. */
  hideLayout?: boolean
  /** Offers no backfill. */
  readOnly?: boolean
  /** In place of the tracking page. */
  onStudentTrackingClick?: OnTrack
}

export default function RekapBulananKelasContent(props: Props) {
  const may = useRights({ read: 'attendance.reports.view', list: 'academic.structures.view.list' })
  // Both rights are needed: one for the recap, the other for the list of classes to choose from.
  if (!may.read || !may.list) return <AppAlert variant="destructive">Akses Ditolak</AppAlert>
  // The key holds the class, year and semester to start with. If the parent passes others, the
  // inner component is mounted afresh and drops the choices made before.
  return (
    <section className={props.hideLayout ? 'min-w-0' : 'card'}>
      <ClassRecap key={`${props.initialKelasId} ${props.tahunPelajaranId} ${props.semesterId}`} {...props} />
    </section>
  )
}

function ClassRecap(props: Props) {
  const { kelasId, tahunId, bulan, view, label, mayBackfill, isReady, toolbar } = useRecapChoices(props)
  const [dialog, open] = useState<'print' | 'backfill'>()
  const { onTrack } = useTracking(props.onStudentTrackingClick)
  const query = classRecapQuery(kelasId, bulan, tahunId)
  const recap = useQuery({ ...query, enabled: isReady })
  // Decides between the two empty messages. Once the choices are ready but incomplete, the table
  // gets an empty list; before that it gets the query's own rows, undefined while there is no
  // answer.
  const isChosen = !!kelasId && isMonth(bulan)
  // Empty while loading too, so that printing and exporting answer with a message instead of an
  // empty sheet.
  const rows = recap.data?.rows ?? []
  const days = dayNumbersOf(bulan)
  const shown = { onClose: () => open(undefined), kelasId }

  function exportLedger() {
    if (!rows.length) return void toast.error('Tidak ada data untuk diekspor')
    const title = `REKAPITULASI LEGER PRESENSI HARIAN KELAS ${label.toUpperCase()} - BULAN ${bulan}`
    // Reads the month again at the moment of export, as the rows on the screen may have aged. The
    // check above goes by the shown rows.
    const read = async () => (await readAnew(query))?.rows
    void exportRecap(read, { title, fileName: `Leger_Presensi_${fileWord(label)}_${bulan}`, days })
  }

  return (
    <>
      <RekapBulananKelasToolbar
        {...toolbar}
        year={props.tahunPelajaranId ? undefined : toolbar.year}
        onExport={exportLedger}
        onPrint={() => (rows.length ? open('print') : toast.error('Tidak ada data untuk dicetak'))}
        onBackfill={props.readOnly || !mayBackfill ? undefined : () => open('backfill')}
      />
      <RecapTable
        key={kelasId} // which begins on its first page
        kind="class"
        {...{ view, bulan, onTrack }}
        query={recap}
        rows={isChosen || !isReady ? recap.data?.rows : []}
        emptyMessage={isChosen ? 'Tidak ada catatan presensi bulan ini.' : 'Silakan pilih kelas dan bulan laporan.'}
      />
      <OnDemand text="Memuat...">
        {dialog === 'print' && (
          <RekapPresensiPrintModal
            {...shown}
            {...{ tahunId, bulan, rows }}
            kelasNama={label}
            waliKelasNama={recap.data?.waliKelasName}
            waliKelasNip={recap.data?.waliKelasNip}
            viewMode={view}
            dayNumbers={days}
          />
        )}
        {dialog === 'backfill' && <HistoricalBackfillModal {...shown} kelasNama={label} tahunPelajaranId={tahunId} />}
      </OnDemand>
    </>
  )
}
