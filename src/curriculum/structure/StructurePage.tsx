/*
 * Lays out one printed page: letterhead, title, table of hours and two signatures. It reads no
 * data and keeps no state, so callers must supply the rows, grades, officials and town. Whatever
 * isn't used for the frame of the page goes on to the table.
 */
import type { ComponentProps, ReactNode } from 'react'

import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import StrukturKurikulumSheet from './StrukturKurikulumSheet'

/**
 * A null, undefined or empty name prints the office instead, and such a nip prints a dash, so a
 * signature block is never blank.
 */
type Official = { personName?: string | null; nip?: string | null }
/**
 * Takes its table props from the sheet itself, so a prop added there is asked for here as well.
 * isByMajor is left out because it is fixed on this page.
 */
type Props = Omit<ComponentProps<typeof StrukturKurikulumSheet>, 'isByMajor'> & {
  letterhead: ReactNode
  tahun: string
  town: string
  /** Of signing; today unless it says otherwise. */
  date?: string
  principal: Official
  deputy: Official
}

/** One major's curriculum, or that of a school without majors, on a signed page. */
export function StructurePage({ letterhead, tahun, town, date, principal, deputy, ...table }: Props) {
  // major stays inside table, since both the heading and the sheet need it. Without one the
  // heading skips that line.
  return (
    <PrintDocumentSheet>
      {letterhead}
      <div className="my-3 text-center font-bold uppercase">
        <h1>Struktur Kurikulum</h1>
        {table.major && <p>{table.major.nama}</p>}
        <p>Tahun Pelajaran {tahun}</p>
      </div>
      <StrukturKurikulumSheet {...table} isByMajor />
      <p className="mt-1 mb-4 text-[8pt]">Angka menunjukkan jam pelajaran (JP) per minggu pada semester 1 dan 2.</p>
      <UniversalDocumentSignatures
        layout="dual_custom"
        titimangsaCity={town}
        titimangsaDate={date}
        signerLeft={{
          headerPrefix: 'Mengetahui,',
          roleTitle: 'Kepala Sekolah,',
          personName: principal.personName || 'Kepala Sekolah',
          nip: principal.nip || '-',
        }}
        signerRight={{
          roleTitle: 'Wakasek Bidang Kurikulum,',
          personName: deputy.personName || 'Wakasek Bidang Kurikulum',
          nip: deputy.nip || '-',
        }}
      />
    </PrintDocumentSheet>
  )
}
