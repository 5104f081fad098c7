/*
 * Shows a child's report card: the semester chooser, the grades, the days absent and the class
 * teacher's note. ReportCard settles which semester is meant, and Grades reads and draws it.
 * ParentRaporView puts the same card on a page of its own.
 */
import { useState } from 'react'

import { LabelledSelect } from '@/ui/controls/LabelledSelect'

import { Loaded, Nothing, Panel, ParentPage } from './ParentPage'
import { useRapor } from './queries'
import type { ParentChild } from './rules'

export const ParentRaporView = ({ child }: { child: ParentChild }) => (
  <ParentPage title="Rapor & Nilai" backText="← KEMBALI">
    <Panel>
      <ReportCard child={child} />
    </Panel>
  </ParentPage>
)

export function ReportCard({ child: { siswa_id, periode } }: { child: ParentChild }) {
  // Keeps the id and not the period itself, so the period is looked up afresh in whatever list the
  // child has now.
  const [chosen, choose] = useState<string>()
  // Where no semesters are told, the present report card is shown.
  if (!periode) return <Grades siswaId={siswa_id} />
  // Before a choice, or when the chosen id is not in this child's list, the first period counts.
  // An empty list has no first one and gets the message below, unlike a missing list, which was
  // dealt with above.
  const period = periode.find(({ semester_id }) => semester_id === chosen) ?? periode[0]
  if (!period) return <Nothing>Belum ada rapor yang dapat ditampilkan.</Nothing>
  const options = periode.map(({ semester_id, label }) => ({ value: semester_id, label }))
  return (
    <>
      <LabelledSelect label="Semester" options={options} value={period.semester_id} onChange={choose} />
      <Grades siswaId={siswa_id} year={period.tahun_pelajaran_id} semester={period.semester_id} />
    </>
  )
}

function Grades({ siswaId, year, semester }: { siswaId: string; year?: string; semester?: string }) {
  const rapor = useRapor(siswaId, year, semester)
  // A grade that is null or left out reads "Belum dinilai", while 0 is shown as a real grade. Days
  // absent that are not given become a dash, so they are not mistaken for zero.
  return (
    <Loaded query={rapor} loading="Memuat rapor..." failed="Gagal memuat rapor.">
      {({ nilai_akademik: grades, absensi, catatan_wali }) => (
        <>
          {!grades.length && <Nothing>Belum ada nilai pada semester ini.</Nothing>}
          <dl className="divide-y">
            {grades.map(({ mapel_name, nilai_akhir = null }, n) => (
              <div key={n} className="flex items-center justify-between gap-3 py-2">
                <dt>{mapel_name}</dt>
                <dd className={nilai_akhir === null ? 'text-sm whitespace-nowrap text-faint' : 'font-semibold'}>
                  {nilai_akhir ?? 'Belum dinilai'}
                </dd>
              </div>
            ))}
          </dl>
          {absensi && (
            <p className="text-sm text-muted">
              Sakit {absensi.sakit ?? '-'} hari · Izin {absensi.izin ?? '-'} hari · Alpa {absensi.alpa ?? '-'} hari
            </p>
          )}
          {catatan_wali && <p className="rounded-md bg-sunken p-3 text-sm">Catatan wali kelas: {catatan_wali}</p>}
        </>
      )}
    </Loaded>
  )
}
