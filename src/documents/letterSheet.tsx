/*
 * Picks the sheet for a stored letter by its `jenis` and has it rendered to PDF. `sheetOf` loads
 * the needed component and resolves to a draw function; `Sheet` calls that function while
 * rendering, with the letterhead that a hook provides. The cache handed to `sheetsToPdf` decides
 * where the data comes from: the app's own with a session, or one that `visitorsCache` fills from
 * the given school.
 */
import { QueryClient } from '@tanstack/react-query'
import type { ReactNode } from 'react'

import { strukturQueries } from '@/academic/organisation/queries'
import { academicQueries } from '@/academic/queries'
import { withUsualNames, type SchoolProfile } from '@/academic/rules'
import { cache } from '@/core/cache'
import { myTenantQuery, type Tenant } from '@/core/tenant'
import { loadSuratTugasSheet } from '@/internship/placements/embeds'
import { loadOfficeSheets } from '@/office/embeds'
import type { LetterContent } from '@/office/rules'
import { sheetsToPdf } from '@/print/capture/sheetsToPdf'
import type { LetterheadInfo } from '@/print/letterhead/rules'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import type { PrincipalSources } from '@/print/pdf/request'
import { loadPlenoRecordSheet } from '@/students/plenary/embeds'
import { loadTransferLetters } from '@/students/transfers/embeds'

export type SheetContent = Exclude<LetterContent, { jenis: 'cetak_berkas' }>

/** As the register has the letter. Only a signed one has its token here. */
type Signed = { nomor_surat: string; tanggal_surat: string; public_token?: string | null }

/** Makes a PDF of the sheet on which the letter was written. Without a session, name the school. */
export async function letterSheetPdf(content: SheetContent, letter: Signed, ofSchool?: PrincipalSources) {
  // The component is loaded before rendering starts, so `draw` itself has nothing to wait for.
  const draw = await sheetOf(content, letter)
  return sheetsToPdf(<Sheet draw={draw} />, ofSchool ? visitorsCache(ofSchool) : cache)
}

type Draw = (tenantInfo: LetterheadInfo) => ReactNode

/**
 * A component of its own, because a hook may run only during rendering, and `sheetOf` is an async
 * function that runs before it.
 */
const Sheet = ({ draw }: { draw: Draw }) => draw(usePrintHeaderData().tenantInfo)

async function sheetOf({ jenis, isi }: SheetContent, letter: Signed): Promise<Draw> {
  if (jenis === 'surat_tugas_pkl') {
    const SuratTugasSheet = await loadSuratTugasSheet()
    // Spread last, the register's number and date replace those in `isi`. An unsigned letter comes
    // without the `public_token` key, so here nothing overrides what `isi` has under it.
    return () => <SuratTugasSheet data={{ ...isi, ...letter }} />
  }
  // From here on the sheets take only the token from the register. It is set even when undefined,
  // so a token inside `isi` can't show on a letter that has none.
  const { public_token } = letter
  if (jenis === 'berita_acara_pleno') {
    const PlenoRecordSheet = await loadPlenoRecordSheet()
    return () => <PlenoRecordSheet data={{ ...isi, public_token }} />
  }
  if (jenis === 'mutasi_keluar' || jenis === 'mutasi_masuk') {
    const { MutasiKeluarLetter, MutasiMasukLetter } = await loadTransferLetters()
    return (tenantInfo) =>
      jenis === 'mutasi_keluar' ? (
        <MutasiKeluarLetter data={{ ...isi, public_token }} tenantInfo={tenantInfo} />
      ) : (
        <MutasiMasukLetter data={{ ...isi, public_token }} tenantInfo={tenantInfo} />
      )
  }
  // The remaining kinds share one module. A new kind needs its own case below: without one the
  // function returns undefined and React draws an empty sheet.
  const sheets = await loadOfficeSheets()
  return (tenantInfo) => {
    switch (jenis) {
      case 'surat_keterangan':
        return <sheets.SuratKeteranganPrintSheet data={{ ...isi, public_token }} tenantInfo={tenantInfo} />
      case 'bebas_administrasi':
        return <sheets.BebasAdministrasiSheet data={{ ...isi, public_token }} tenantInfo={tenantInfo} isValid />
      case 'pengantar_dkn':
        return <sheets.DknSuratPengantarSheet data={{ ...isi, public_token }} tenantInfo={tenantInfo} />
      case 'serah_terima_ijazah':
        return <sheets.BastDocumentSheet data={{ ...isi, public_token }} tenantInfo={tenantInfo} />
    }
  }
}

/** Whoever has only a letter's link may read nothing else: the sheet finds the school in what came with the letter. */
function visitorsCache({ sekolah, tenantInfo }: PrincipalSources) {
  // Entries set by hand count as stale at once; `refetchOnMount: false` keeps the sheet from
  // requesting them again. A query without an entry would still be fetched, so whatever a sheet
  // reads has to be filled in here.
  const known = new QueryClient({ defaultOptions: { queries: { refetchOnMount: false, retry: false } } })
  known.setQueryData(academicQueries.sekolah().queryKey, withUsualNames(sekolah ?? {}) as SchoolProfile)
  known.setQueryData(myTenantQuery().queryKey, tenantInfo as Tenant)
  known.setQueryData(strukturQueries.tree().queryKey, {})
  return known
}
