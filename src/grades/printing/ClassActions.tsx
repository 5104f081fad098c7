/*
 * Shows the bar above the student list, with the class name, a head count, and menus for ledgers
 * and for documents of the whole class. It holds no state: clicks go straight to handlers from
 * `reports`, `pkl` or the page, and their flags come back as props. The school level and the
 * desk's print mode decide which documents the second menu offers.
 */
import {
  Award,
  BookUser,
  Briefcase,
  ChevronDown,
  FileSpreadsheet,
  FileText,
  Library,
  ListOrdered,
  Printer,
  Sprout,
  Table,
} from 'lucide-react'
import type { ReactNode } from 'react'

import { useJenjang } from '@/academic/state'
import { AppButton } from '@/ui/controls/AppButton'
import { Switch } from '@/ui/controls/Switch'
import { ActionMenu, type Action } from '@/ui/data/ActionMenu'

import type { DeskContext } from './useDeskContext'
import type { usePklDocumentHandlers } from './usePklDocumentHandlers'
import type { useRaporCetakHandlers } from './useRaporCetakHandlers'

type Props = {
  /**
   * The types follow the hooks' own return values, so a renamed handler fails to compile here.
   */
  desk: DeskContext
  reports: ReturnType<typeof useRaporCetakHandlers>
  pkl: ReturnType<typeof usePklDocumentHandlers>
  /**
   * Takes no arguments, because the page has already bound the class and the period.
   */
  onPrintLeger: () => void
}

/** The documents of the whole class. */
export function ClassActions({ desk, reports, pkl, onPrintLeger }: Props) {
  const { isJenjangSmk } = useJenjang()
  // With 5 of 30 students left by a search the text reads "5 dari 30 siswa"; with all 30 shown it
  // reads "30 siswa".
  const [shown, all] = [desk.filteredStudents.length, desk.students.length]
  // One running batch puts the whole compilation menu in its loading state. The ledger menu is not
  // tied to it.
  const isBusy = reports.isBatchPrinting || pkl.isBatchPklPrinting || pkl.isBatchSertifikatPrinting
  // An entry that does not apply becomes `false` and is filtered out at the end, which also
  // narrows the type to real actions. Outside SMK and in CP_ONLY mode, four of the seven entries
  // remain.
  const compilations = [
    { label: 'Rapor Semester', icon: FileText, onClick: reports.handleBatchPrintRapor },
    { label: 'Cover & Biodata', icon: BookUser, onClick: reports.handleBatchPrintBiodata },
    desk.modeCetakRapor !== 'CP_ONLY' && {
      label: 'Rapor Sumatif',
      icon: ListOrdered,
      onClick: reports.handleBatchPrintRaporSumatif,
    },
    { label: 'Rapor P5', icon: Sprout, onClick: reports.handleBatchPrintP5 },
    { label: 'Bundel Lengkap', icon: Library, onClick: reports.handleBatchPrintBundelLengkap },
    isJenjangSmk && { label: 'Rapor PKL', icon: Briefcase, onClick: pkl.handleBatchPrintRaporPkl },
    isJenjangSmk && { label: 'Sertifikat PKL', icon: Award, onClick: pkl.handleBatchPrintSertifikatPkl },
  ].filter((action) => !!action)
  const ledgers = [
    { label: 'Buku Leger (PDF)', icon: Table, onClick: onPrintLeger },
    { label: 'Leger Excel', icon: FileSpreadsheet, onClick: reports.handleExportLeger },
  ]
  return (
    <div className="flex flex-wrap items-center gap-x-4 gap-y-2 border-b px-gutter py-2 lg:px-3">
      <p className="grow text-sm text-muted">
        {desk.kelasNama && `${desk.kelasNama} • ${shown < all ? `${shown} dari ` : ''}${all} siswa`}
      </p>
      {isJenjangSmk && (
        <span className="flex items-center gap-2 text-sm">
          <Switch
            id="right-logo"
            checked={pkl.showLogoKananSertifikat}
            onCheckedChange={pkl.toggleShowLogoKananSertifikat}
          />
          <label htmlFor="right-logo">Logo kanan sertifikat</label>
        </span>
      )}
      <div className="flex gap-2 max-md:w-full max-md:*:grow">
        <Menu label="Leger" actions={ledgers} variant="outline" icon={<Table aria-hidden />} />
        <Menu label="Cetak Sekelas" actions={compilations} isBusy={isBusy} icon={!isBusy && <Printer aria-hidden />} />
      </div>
    </div>
  )
}

type MenuProps = { label: string; actions: Action[]; icon: ReactNode; variant?: 'outline'; isBusy?: boolean }

/**
 * ActionMenu supplies the opener props, which must be spread on the button for it to open the
 * menu. The caller passes `false` as icon while busy, so the printer is not drawn during loading.
 */
const Menu = ({ label, actions, icon, variant, isBusy }: MenuProps) => (
  <ActionMenu label={label} actions={actions}>
    {(opener) => (
      <AppButton {...opener} variant={variant} className="grow" isLoading={isBusy}>
        {icon} {label} <ChevronDown aria-hidden />
      </AppButton>
    )}
  </ActionMenu>
)
