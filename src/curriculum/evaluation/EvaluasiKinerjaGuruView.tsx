/*
 * Shows teachers' evaluation scores as a searchable, paged list and opens one teacher's full
 * report in a dialog. The view settles which period applies and hands it to `Teachers`, with or
 * without the page frame around it. `Teachers` joins that period with its own search and two
 * choices to read the list, and keeps the row that was clicked. `FullReport` exists only while
 * such a row is held, and reads the detail for the same period.
 */
import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { Award } from 'lucide-react'
import { useState } from 'react'

import { useIsSemesterKnown } from '@/academic/periods/queries'
import { useIsMobile } from '@/core/breakpoints'
import { pageOf } from '@/core/records'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { Pagination } from '@/ui/data/Pagination'
import { useListFilter } from '@/ui/data/useListFilter'
import { Modal } from '@/ui/dialog/Modal'
import { Reading } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card, Toolbar } from '@/ui/frame/Page'

import { EvaluasiKinerjaCard, EvaluasiKinerjaLine, Scores } from './EvaluasiKinerjaCard'
import { evaluasiQueries } from './queries'
import type { EvaluasiFilter, EvaluasiKinerjaRow } from './rules'

type Props = { hideLayout?: boolean; tahunPelajaranId?: string; semesterId?: string }

/**
 * The empty value equals the starting filter value, so choosing the first option undoes the choice
 * and is not counted by `Filters`. The same goes for `employments`.
 */
const predicates = [
  { value: '', label: 'Semua predikat' },
  ...['A', 'B', 'C', 'D'].map((value) => ({ value, label: `Predikat ${value}` })),
]
const employments = [
  { value: '', label: 'Semua status' },
  ...['PNS', 'PPPK', 'GTY', 'GTT', 'HONORER', 'KONTRAK'].map((value) => ({ value, label: value })),
]

export default function EvaluasiKinerjaGuruView({ hideLayout, tahunPelajaranId, semesterId }: Props) {
  const { values, toolbarProps } = useAcademicFilter({ enableTp: true, enableSemester: true })
  // A period given by the embedding screen wins over the filter's. `??` gives way only on null or
  // undefined, so an empty string passed as a prop is kept and does not fall back.
  const period = {
    tahun_pelajaran_id: tahunPelajaranId ?? values.tahunPelajaranId,
    semester_id: semesterId ?? values.semesterId,
  }
  // The return has to stay below `useAcademicFilter`, because React needs the same hooks in the
  // same order on each render. An embedded view runs the filter too, but shows no bar for it.
  if (hideLayout) return <Teachers period={period} />
  return (
    <AcademicPageLayout
      title="Evaluasi Kinerja Guru"
      hardeningModuleKey="evaluasi_kinerja_page"
      toolbar={<AcademicFilterBar {...toolbarProps} />}
    >
      <Teachers period={period} />
    </AcademicPageLayout>
  )
}

function Teachers({ period }: { period: EvaluasiFilter }) {
  // The starting page size of 12 is also the first of the `pageSizeOptions` below; change them
  // together, so that the size in use stays among the choices.
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter(
    { search: '', predikat: '', status_kepegawaian: '' },
    12,
  )
  const { search, predikat, status_kepegawaian } = filter
  // The query key holds the period, the search text and the two choices, while `select` gets the
  // whole filter and works on the cached answer. What only `select` uses therefore causes no new
  // request. `keepPreviousData` leaves the old rows on screen while a changed key loads, and
  // nothing is requested until the semester is known.
  const list = useQuery({
    ...evaluasiQueries.list({ ...period, search, predikat, status_kepegawaian }),
    select: pageOf<EvaluasiKinerjaRow>(filter),
    placeholderData: keepPreviousData,
    enabled: useIsSemesterKnown(period.semester_id),
  })
  // Holds the row itself and not its id, so the report can start from what the list already knew.
  // Undefined means closed.
  const [opened, open] = useState<EvaluasiKinerjaRow>()
  const isMobile = useIsMobile()
  // A missing `list.data` means nothing has been read yet, and a total of 0 means nothing matches;
  // each has its own message. The `!!` before the pagination matters, since React would print a
  // bare 0.
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <Card>
        <Toolbar>
          <DebouncedSearchInput
            placeholder="Cari nama atau NIP..."
            value={search}
            onChange={(text) => narrow({ search: text })}
          />
          <Filters count={Number(!!predikat) + Number(!!status_kepegawaian)} onClear={clear}>
            <Select
              aria-label="Predikat"
              className="w-44"
              options={predicates}
              value={predikat}
              onChange={(value) => narrow({ predikat: value })}
            />
            <Select
              aria-label="Status kepegawaian"
              className="w-40"
              options={employments}
              value={status_kepegawaian}
              onChange={(value) => narrow({ status_kepegawaian: value })}
            />
          </Filters>
        </Toolbar>
        {!list.data && <Reading query={list} name="Evaluasi kinerja" />}
        {list.data?.total === 0 && <NoRows name="evaluasi guru" icon={Award} onClear={isNarrowed && clear} />}
      </Card>
      {isMobile ? (
        <ul className="card divide-y empty:hidden">
          {list.data?.rows.map((row) => (
            <li key={row.id} className="px-gutter py-2">
              <EvaluasiKinerjaLine row={row} onOpen={() => open(row)} />
            </li>
          ))}
        </ul>
      ) : (
        <div className="grid gap-2 md:grid-cols-2 lg:gap-3 2xl:grid-cols-3">
          {list.data?.rows.map((row) => (
            <EvaluasiKinerjaCard key={row.id} row={row} onOpen={() => open(row)} />
          ))}
        </div>
      )}
      {!!list.data?.total && (
        <Card>
          <Pagination
            {...paging}
            pageSizeOptions={[12, 24, 48]}
            currentPage={list.data.page}
            totalPages={list.data.pages}
            total={list.data.total}
          />
        </Card>
      )}
      {opened && <FullReport row={opened} period={period} onClose={() => open(undefined)} />}
    </div>
  )
}

type ReportProps = { row: EvaluasiKinerjaRow; period: EvaluasiFilter; onClose: () => void }

function FullReport({ row, period, onClose }: ReportProps) {
  const report = useQuery(evaluasiQueries.detail(row.id, period))
  // The detail is laid over the list row: where both have a field the detail wins, and what the
  // detail leaves out stays from the row. It is undefined until the detail arrives, which selects
  // the reading state below.
  const whole = report.data && { ...row, ...report.data }
  return (
    <Modal title="Rapor Evaluasi Kinerja" size="xl" onClose={onClose}>
      {whole ? (
        <div className="grid grid-cols-1 gap-3">
          <Scores row={whole} />
          <p className="text-base">
            <b className="block font-semibold">Rekomendasi</b>
            {whole.rekomendasi}
          </p>
        </div>
      ) : (
        <Reading query={report} name="Rapor evaluasi" />
      )}
    </Modal>
  )
}
