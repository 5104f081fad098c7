/*
 * Lets the user browse the student register or its alphabetical index, and opens the detail, print
 * and letter dialogs from there. Picked filters and the local view state merge into one filter
 * object, which drives the page query and is also handed to the index print. Changes to the local
 * view go through narrow, which returns to page 1 unless a page is given. The detail panel and the
 * papers have separate states, so a paper can open while the panel stays mounted.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, useState } from 'react'

import { useRights } from '@/core/rights'
import { getTenantToday } from '@/core/time'
import { usualCertificate, type SuratKeteranganType } from '@/office/certificates/rules'
import { SuratKeteranganModal } from '@/office/embeds'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { MoreFilters } from '@/ui/data/MoreFilters'
import { OnDemand } from '@/ui/form/OnDemand'

import { BookTable } from './BookTable'
import { bukuIndukQueries } from './queries'
import { cohortYears } from './rules'

/**
 * Each dialog's module is requested when the dialog is first rendered.
 */
const BukuIndukDetailPanel = lazy(() => import('./BukuIndukDetailPanel'))
const BukuIndukPrintModal = lazy(() => import('./BukuIndukPrintModal'))
const BukuKlapperPrintModal = lazy(() => import('./BukuKlapperPrintModal'))

/**
 * A preset year or class wins over the picked one and switches off its picker. In this component,
 * readOnly withholds letter issuing and nothing else.
 */
type Props = { jurusanId?: string; kelasId?: string; tahunPelajaranId?: string; readOnly?: boolean }
/**
 * One state holds this union, so at most one paper is open at a time. The index carries no student
 * id because it prints the current filter.
 */
type Paper =
  | { kind: 'record'; siswaId: string }
  | { kind: 'letter'; siswaId: string; type: SuratKeteranganType }
  | { kind: 'klapper' }

const letters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ'.split('')

/** The school's permanent register of its students, and its alphabetical index. */
export default function BukuIndukView({ jurusanId, kelasId, tahunPelajaranId, readOnly }: Props) {
  const may = useRights({ issue: 'correspondence.outbox.manage' })
  // Tab, cohort, letter and page share one object, so that a changed filter and the reset page
  // land in the same update.
  const [view, setView] = useState({ tab: 'induk', angkatan: '', huruf: '', page: 1 })
  const [detailId, showDetail] = useState<string>()
  const [paper, open] = useState<Paper>()
  // The default page stands before the spread, so an explicit page survives: narrow({ huruf: 'B'
  // }) gives page 1, narrow({ page: 3 }) gives page 3. Building on the old state keeps quick
  // successive calls from losing each other's changes.
  const narrow = (change: Partial<typeof view> = {}) => setView((old) => ({ ...old, page: 1, ...change }))
  const { values, debouncedSearchQuery, toolbarProps, activeTpYear } = useAcademicFilter({
    enableTp: !tahunPelajaranId,
    allowAllPeriods: true,
    enableTingkat: true,
    enableKelas: !kelasId,
    enableSearch: true,
    enableStatusSiswa: true,
    enableGender: true,
    jurusanId,
    initialTpId: tahunPelajaranId,
    // A narrower result may have no page 5, so a changed filter starts again at page 1.
    onFilterChange: () => narrow(),
  })
  const { tab, angkatan, huruf, page } = view
  const isKlapper = tab === 'klapper'
  // The letter joins the filter on the index tab only. It stays in the view state on a change of
  // tab, but does not narrow the register there.
  const filter = {
    tpId: tahunPelajaranId || values.tahunPelajaranId,
    kelasId: kelasId || values.kelasId,
    tingkat: values.tingkat,
    gender: values.gender,
    status: values.statusSiswa,
    search: debouncedSearchQuery,
    angkatan,
    jurusanId,
    page,
    ...(isKlapper && { huruf }),
  }
  // Waits until the school years have loaded, or a first request could go out without the year
  // that is about to be selected.
  const read = useQuery({
    ...bukuIndukQueries.page(isKlapper ? 'klapper' : 'list', filter),
    enabled: !toolbarProps.isLoadingTp,
  })
  // The first four characters of the date text are the year: '2026-07-05' gives 2026.
  const cohorts = cohortYears(Number(getTenantToday().slice(0, 4))).map((year) => ({
    value: year,
    label: `Angkatan ${year}`,
  }))
  const cohort = (
    <label htmlFor="cohort" className="flex items-center justify-between gap-2 text-sm">
      Angkatan:
      <Select
        id="cohort"
        options={[{ value: '', label: 'Semua Angkatan' }, ...cohorts]}
        value={angkatan}
        onChange={(year) => narrow({ angkatan: year })}
      />
    </label>
  )
  // Feeds the count on the filter button. A preset class is left out, as the user cannot clear it.
  // With a level and a cohort picked, the count is 2.
  const chosen = [values.tingkat, !kelasId && values.kelasId, values.gender, values.statusSiswa, angkatan]
  // Resets what the count covers and leaves search text, school year and letter alone.
  function clear() {
    toolbarProps.setTingkat('') // and with it the class
    toolbarProps.setGender('')
    toolbarProps.setStatusSiswa('')
    narrow({ angkatan: '' })
  }
  const close = () => open(undefined)
  // Pressing the active letter again clears it. The index can be printed only once rows for the
  // current filter have arrived: placeholder rows belong to the previous filter, so they keep the
  // button disabled. onAllYears is a function only while there is a search text and a picked year
  // that is not preset; otherwise it is falsy.
  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="grid grid-cols-1 gap-3 max-lg:px-gutter">
        <div className="flex flex-wrap items-center gap-2 max-lg:pt-2">
          <div className="flex gap-2 *:first:grow max-md:w-full">
            <DebouncedSearchInput
              placeholder="Cari nama, NIS, NISN..."
              value={values.searchQuery}
              onImmediateChange={toolbarProps.setSearchQuery}
            />
            <MoreFilters count={chosen.filter(Boolean).length} onClear={clear}>
              <AcademicFilterBar {...toolbarProps} variant="sidebar" enableSearch={false} />
              {cohort}
            </MoreFilters>
          </div>
          <TabSwitcher
            className="md:ml-auto"
            options={[
              { id: 'induk', label: 'Buku Induk' },
              { id: 'klapper', label: 'Buku Klapper' },
            ]}
            activeTab={tab}
            onChange={(id) => narrow({ tab: id })}
          />
        </div>
        {isKlapper && (
          <div className="flex flex-wrap gap-1">
            <div className="flex gap-1 max-md:w-full max-md:overflow-x-auto md:contents">
              {letters.map((letter) => (
                <AppButton
                  key={letter}
                  size="sm"
                  variant={letter === huruf ? 'default' : 'ghost'}
                  aria-pressed={letter === huruf}
                  onClick={() => narrow({ huruf: letter === huruf ? '' : letter })}
                >
                  {letter}
                </AppButton>
              ))}
            </div>
            {huruf && (
              <AppButton size="sm" variant="outline" onClick={() => narrow({ huruf: '' })}>
                Reset
              </AppButton>
            )}
            <AppButton
              size="sm"
              className="ml-auto"
              disabled={!read.data || read.isPlaceholderData}
              onClick={() => open({ kind: 'klapper' })}
            >
              Cetak Klapper
            </AppButton>
          </div>
        )}
      </div>
      <BookTable
        read={read}
        isKlapper={isKlapper}
        huruf={huruf}
        // The book opens on those of the present year. Graduates come back for years.
        onAllYears={
          !!debouncedSearchQuery &&
          !tahunPelajaranId &&
          !!values.tahunPelajaranId &&
          (() => toolbarProps.setTahunPelajaranId(''))
        }
        askedPage={page}
        onPage={(to) => narrow({ page: to })}
        onDetail={showDetail}
        onPrint={(siswaId) => open({ kind: 'record', siswaId })}
      />
      <OnDemand>
        {detailId && (
          <BukuIndukDetailPanel
            siswaId={detailId}
            onClose={() => showDetail(undefined)}
            onPrint={() => open({ kind: 'record', siswaId: detailId })}
            onIssueLetter={
              may.issue &&
              !readOnly &&
              ((status) => open({ kind: 'letter', siswaId: detailId, type: usualCertificate(status) }))
            }
          />
        )}
      </OnDemand>
      <OnDemand>
        {paper?.kind === 'record' && <BukuIndukPrintModal siswaId={paper.siswaId} onClose={close} />}
        {paper?.kind === 'letter' && <SuratKeteranganModal siswaId={paper.siswaId} type={paper.type} onClose={close} />}
        {paper?.kind === 'klapper' && (
          <BukuKlapperPrintModal filter={filter} tahunPelajaran={activeTpYear?.tahun} onClose={close} />
        )}
      </OnDemand>
    </div>
  )
}
