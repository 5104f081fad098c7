/*
 * Offers four official papers as cards and opens the chosen one over the tab. The records passed
 * in feed both the intern count on the cards and the paper itself, so they come from the same
 * data. Clicking a button stores that card's entry in state, which mounts SupervisorPaper inside
 * LatestRead; closing the paper clears the state and unmounts it.
 */
import { Printer } from 'lucide-react'
import { lazy, useState } from 'react'

import type { pklQueries } from '@/internship/placements/queries'
import { LatestRead } from '@/print/preview/readiness'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { OnDemand } from '@/ui/form/OnDemand'

import type { DeskRecords } from './SupervisorPaper'

/**
 * Loaded on the first opened paper, so the tab itself renders without the print code. DeskRecords
 * is imported as a type for the same reason: a value import from that module would pull it in at
 * once.
 */
const SupervisorPaper = lazy(() => import('./SupervisorPaper'))

/**
 * The ids must match the keys of papers in SupervisorPaper. Because of as const they stay literal
 * types, so an id without a paper fails type checking.
 */
const documents = [
  {
    id: 'doc-nilai',
    title: 'Rekap Penilaian Pembimbing Sekolah',
    text: 'Format rekapitulasi penilaian capaian kompetensi PKL untuk pelaporan nilai rapor dan sertifikat.',
    button: 'Cetak Lembar Nilai',
  },
  {
    id: 'doc-monitoring',
    title: 'Buku Log Monitoring PKL',
    text: 'Rekapitulasi riwayat kunjungan monitoring guru pembimbing ke mitra DU/DI beserta tindak lanjut kendala.',
    button: 'Cetak Log Monitoring',
  },
  {
    id: 'doc-bimbingan',
    title: 'Daftar Penempatan & Pembimbing DU/DI',
    text: 'Daftar resmi seluruh siswa bimbingan, mitra industri penempatan, dan instruktur lapangan.',
    button: 'Cetak Daftar Siswa',
  },
  {
    id: 'doc-pengesahan',
    title: 'Lembar Pengesahan Laporan PKL',
    text: 'Format halaman pengesahan laporan akhir PKL siswa oleh guru pembimbing dan pimpinan sekolah.',
    button: 'Cetak Pengesahan',
  },
] as const

/**
 * The query in list goes to LatestRead alone; the remaining props are spread into SupervisorPaper
 * as its records.
 */
type Props = DeskRecords & { list: ReturnType<typeof pklQueries.placements> }

/** A supervisor's papers. */
export default function PklRekapTab({ list, ...records }: Props) {
  // Holds the whole entry, since the paper needs its id as well as its title. Undefined means that
  // no paper is open.
  const [shown, show] = useState<(typeof documents)[number]>()
  // Counts distinct siswa_id, so an intern with two placements counts once. At zero the print
  // buttons are disabled.
  const interns = new Set(records.placements.map(({ siswa_id }) => siswa_id)).size
  return (
    <div className="grid gap-3 md:grid-cols-2">
      <header className="col-span-full max-lg:px-gutter max-lg:pt-2">
        <h2 className="text-lg font-semibold">Pusat Cetak Dokumen Resmi Pembimbing PKL</h2>
        <p className="text-muted">
          Dokumentasi administrasi PKL siswa {records.tpTahun && `Tahun Pelajaran ${records.tpTahun}`}
        </p>
      </header>
      {documents.map((paper) => (
        <HubCard key={paper.id} title={paper.title} bodyClassName="grid content-between gap-3">
          <p className="text-sm text-muted">{paper.text}</p>
          <footer className="flex items-center justify-between gap-2 text-sm">
            {interns} Siswa Terdaftar
            <AppButton variant="outline" size="sm" disabled={!interns} onClick={() => show(paper)}>
              <Printer aria-hidden /> {paper.button}
            </AppButton>
          </footer>
        </HubCard>
      ))}
      <OnDemand>
        {shown && (
          <LatestRead name="Daftar siswa" query={list}>
            <SupervisorPaper {...records} id={shown.id} title={shown.title} onClose={() => show(undefined)} />
          </LatestRead>
        )}
      </OnDemand>
    </div>
  )
}
