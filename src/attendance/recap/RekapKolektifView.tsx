/*
 * Shows a month's attendance totals for the students of several classes, or of one picked from
 * them. The class choice becomes a list of ids and the month gives the school year; both go into
 * one collective query, whose result RecapTable shows. Clicks on a student go through useTracking,
 * whose dialog is rendered beside the table.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { useMonthOfDesk, useYearOfMonth } from '@/academic/periods/queries'
import { isMonth } from '@/attendance/rules'
import { useChosen } from '@/core/useToday'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { MonthInput } from '@/ui/controls/MonthInput'
import { Select } from '@/ui/controls/Select'

import { RecapBar } from './controls'
import { collectiveRecapQuery } from './queries'
import { RecapTable } from './RecapTable'
import { useTracking, type OnTrack } from './useTracking'

type Props = Partial<Record<'jurusanId' | 'jurusanNama' | 'tahunPelajaranId' | 'semesterId', string>> & {
  isModal?: boolean
  kelasKehadiranList: { id: string; namaKelas: string }[]
  onClose?: () => void
  onStudentTrackingClick?: OnTrack
}

/** The month of all students of a major. */
export default function RekapKolektifView({ isModal, jurusanNama = '', kelasKehadiranList: classes, ...props }: Props) {
  // An empty id stands for all classes, matching the first option of the select.
  const [kelasId, setKelasId] = useState('')
  const [bulan, setBulan] = useChosen(useMonthOfDesk(props.tahunPelajaranId, props.semesterId))
  const { onTrack, trackingDialog } = useTracking(props.onStudentTrackingClick)
  // The query takes a list in both cases: one id for a picked class, otherwise the id of each
  // class handed in.
  const ids = kelasId ? [kelasId] : classes.map(({ id }) => id)
  // The month may lie in another year than the desk.
  const tahunId = useYearOfMonth(bulan)?.id ?? props.tahunPelajaranId
  // Without a valid month the query stays off. The table then gets an empty list, so that it shows
  // its empty message, while undefined rows mean the answer is not there yet. The table's key is
  // the class id, so picking another class mounts it afresh and drops any state it held.
  const recap = useQuery({ ...collectiveRecapQuery(ids, bulan, tahunId), enabled: isMonth(bulan) })
  const options = [
    { value: '', label: `Semua Kelas ${jurusanNama}` },
    ...classes.map(({ id, namaKelas }) => ({ value: id, label: namaKelas })),
  ]
  return (
    <section className={isModal ? 'min-w-0' : 'card'}>
      <RecapBar>
        <FieldFrame label="Kelas" className="max-sm:col-span-full lg:w-64">
          <Select options={options} value={kelasId} onChange={setKelasId} />
        </FieldFrame>
        <MonthInput label="Bulan" value={bulan} onChange={setBulan} />
      </RecapBar>
      <RecapTable
        key={kelasId}
        kind="collective"
        view="SUMMARY"
        {...{ bulan, onTrack }}
        query={recap}
        rows={isMonth(bulan) ? recap.data : []}
        emptyMessage="Tidak ada catatan presensi bulan ini."
      />
      {trackingDialog}
    </section>
  )
}
