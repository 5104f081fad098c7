/*
 * Lets staff look through the final grades of a graduating cohort, print them, and issue or
 * reprint the letters that went with them. The chosen year drives two queries, the grade matrix
 * and the letter archive; major and class narrow only the matrix. One dialog state decides which
 * of three lazily loaded dialogs is open. Printing first rereads the matrix, and the dialog waits
 * for that read.
 */
import { useQuery } from '@tanstack/react-query'
import { GraduationCap, Mail, Printer } from 'lucide-react'
import { lazy, useState } from 'react'

import { useJenjang } from '@/academic/state'
import { useCan } from '@/core/auth'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { NoPeriod } from '@/pickers/period/NoPeriod'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { JurusanSelect, KelasSelect } from '@/pickers/selects'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Filters } from '@/ui/data/Filters'
import { Table } from '@/ui/data/Table'
import { Tabular } from '@/ui/data/Tabular'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { dknQueries } from './queries'
import { gradeText, shortDate, type DknArchived, type DknClass, type DknStudent } from './rules'

/**
 * The dialogs are loaded when first rendered, so opening the page does not fetch their print code.
 */
const ArchivedCoverLetter = lazy(() => import('./ArchivedCoverLetter'))
const DknPrintModal = lazy(() => import('./DknPrintModal'))
const DknSuratPengantarModal = lazy(() => import('./DknSuratPengantarModal'))

/** The final grades of a graduating cohort, and the letters under which they went to the education office. */
export default function DknView() {
  // Governs only the button for a new cover letter. Printing the grades and reprinting an archived
  // letter do not ask for it.
  const canIssue = useCan('correspondence.outbox.manage')
  const { hasMajors } = useJenjang()
  const period = useAcademicFilter({ enableTp: true })
  const { tahunPelajaranId } = period.values
  // Major and class share one state because a new major must clear the class in the same update; a
  // class left over from the old major would no longer fit the filter.
  const [{ jurusanId, kelasId }, choose] = useState({ jurusanId: '', kelasId: '' })
  const { isLoadingTp, isError, tpOptions } = period.toolbarProps
  // True only when the list of years was read and turned out empty. While it is loading or after
  // it failed, the page does not claim that there is no year.
  const hasNoYear = !isLoadingTp && !isError && !tpOptions.length
  // Both queries wait for the list of years, so that none is sent before the year has settled.
  const enabled = !isLoadingTp
  const year = { tahun_pelajaran_id: tahunPelajaranId }
  // Not asked at all without a year; the NoPeriod notice then takes the place of the loading and
  // error display.
  const matrix = useQuery({
    ...dknQueries.matriks({ ...year, jurusan_id: jurusanId, kelas_id: kelasId }),
    enabled: enabled && !hasNoYear,
  })
  const archive = useQuery({ ...dknQueries.arsip(year), enabled })
  // One value for all three dialogs, so two can never be open together. The strings name the first
  // two; an object is the archived letter to print again, and undefined means closed.
  const [dialog, open] = useState<'print' | 'letter' | DknArchived>()
  // Empty while loading and after a failed first read too, which disables printing and hides the
  // table. The notice about missing students therefore also checks isSuccess, or it would appear
  // before the answer does.
  const rombel = matrix.data?.rombel ?? []
  const closing = { onClose: () => open(undefined) }
  // The class picker is limited to active classes unless the year is known to be inactive: an
  // is_active that is still undefined counts as active, only false lifts the limit.
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <SectionCard title="Daftar Kolektif Nilai" fullWidth noPadding>
        <div className="flex flex-wrap gap-2 px-gutter pt-3 lg:px-3">
          <div className="min-w-0 flex-1">
            <AcademicFilterBar {...period.toolbarProps} variant="sidebar" />
          </div>
          <Filters
            count={[jurusanId, kelasId].filter(Boolean).length}
            onClear={() => choose({ jurusanId: '', kelasId: '' })}
          >
            {hasMajors && (
              <JurusanSelect
                aria-label="Jurusan"
                placeholder="Semua jurusan"
                className="lg:flex-1"
                clearable
                value={jurusanId}
                onValueChange={(id) => choose({ jurusanId: id, kelasId: '' })}
              />
            )}
            <KelasSelect
              aria-label="Kelas"
              placeholder="Semua kelas tingkat akhir"
              className="lg:flex-1"
              clearable
              jurusanId={jurusanId}
              onlyActive={period.activeTpYear?.is_active !== false}
              value={kelasId}
              onValueChange={(id) => choose({ jurusanId, kelasId: id })}
            />
          </Filters>
          <div className="flex w-full flex-wrap items-center justify-end gap-2">
            {matrix.data?.rekapitulasi && (
              <p className="grow text-base text-muted">
                {matrix.data.rekapitulasi.total_siswa} siswa, {matrix.data.rekapitulasi.total_lulus} telah dinyatakan
                lulus
              </p>
            )}
            {canIssue && (
              <AppButton variant="outline" disabled={hasNoYear} onClick={() => open('letter')}>
                <Mail aria-hidden /> Surat Pengantar
              </AppButton>
            )}
            <AppButton
              disabled={!rombel.length}
              onClick={() => {
                // The dialog receives isFetching, not isLoading, as its loading flag, because the
                // cached matrix makes isLoading false during this refetch and the old grades would
                // show. On an error it gets undefined for the same reason: the query still holds
                // the earlier data, which must not be printed as current.
                void matrix.refetch() // a grade may have been corrected since the page was opened
                open('print')
              }}
            >
              <Printer aria-hidden /> Cetak DKN
            </AppButton>
          </div>
        </div>
        {hasNoYear ? (
          <NoPeriod title="Belum ada nilai untuk didaftar" />
        ) : (
          !matrix.data && <Reading query={matrix} name="Matriks DKN" />
        )}
        {matrix.isSuccess && !rombel.length && (
          <Notice icon={GraduationCap} title="Tidak ada siswa tingkat akhir pada pilihan ini" />
        )}
        {rombel.length > 0 && <Grades rombel={rombel} />}
      </SectionCard>
      <SectionCard title="Arsip Surat Pengantar" fullWidth noPadding>
        <Table
          data={archive}
          name="Arsip"
          emptyMessage="Belum ada surat pengantar pada tahun pelajaran ini"
          columns={[
            { key: 'nomor_surat', label: 'Nomor' },
            { key: 'tanggal_surat', label: 'Tanggal', render: shortDate },
            { key: 'tujuan_dinas', label: 'Tujuan' },
            ...(hasMajors ? [{ key: 'program_keahlian', label: 'Program Keahlian' } as const] : []),
          ]}
          actions={(letter) => (
            <IconButton small icon={Printer} label={`Cetak Ulang ${letter.nomor_surat}`} onClick={() => open(letter)} />
          )}
        />
      </SectionCard>
      <OnDemand>
        {dialog === 'print' && (
          <DknPrintModal
            {...closing}
            data={matrix.isError ? undefined : matrix.data}
            isLoading={matrix.isFetching}
            onRetry={matrix.refetch}
            tahunPelajaranId={tahunPelajaranId}
            tahunPelajaran={matrix.data?.tahun_pelajaran}
          />
        )}
        {dialog === 'letter' && <DknSuratPengantarModal {...closing} {...{ tahunPelajaranId, jurusanId, kelasId }} />}
        {typeof dialog === 'object' && <ArchivedCoverLetter letter={dialog} onClose={closing.onClose} />}
      </OnDemand>
    </div>
  )
}

/** One class at a time: each programme has columns of its own. */
function Grades({ rombel }: { rombel: DknClass[] }) {
  // Starts as an empty string, so no tab is chosen until somebody clicks one.
  const [openId, open] = useState('')
  // The remembered id is only a preference. After a change of filter the class may be gone from
  // the list, and the first one is shown instead. That one exists because the parent renders this
  // only with at least one class.
  const { id, mapel, siswa } = rombel.find((one) => one.id === openId) ?? rombel[0]!
  // The tabs are left out for a single class. The name column stays in place while the grades
  // scroll sideways, and needs its own background so that they do not show through.
  return (
    <div className="grid min-w-0 grid-cols-1 gap-2">
      {rombel.length > 1 && (
        <TabSwitcher
          aria-label="Rombel"
          className="mx-gutter max-w-none lg:mx-3 lg:w-auto"
          options={rombel.map((one) => ({ id: one.id, label: one.kelas }))}
          activeTab={id}
          onChange={open}
        />
      )}
      <Tabular<DknStudent>
        compact
        data={siswa}
        columns={[
          {
            key: 'nama_siswa',
            label: 'Nama Siswa',
            className: 'sticky left-0 min-w-40 bg-surface font-medium',
            headerClassName: 'sticky left-0 bg-sunken',
          },
          ...mapel.map((subject) => ({
            key: subject.id,
            label: <abbr title={subject.nama}>{subject.kode || subject.nama}</abbr>,
            align: 'right' as const,
            // Grades are looked up by subject id and not by position, so the order within a
            // student's record does not matter.
            render: ({ nilai }: DknStudent) => gradeText(nilai[subject.id]),
          })),
          {
            key: 'rata_rata',
            label: 'Rerata',
            align: 'right',
            className: 'font-semibold',
            // The average arrives with the row and is only formatted here, so it is not
            // recalculated from the grades in view.
            render: (row) => gradeText(row.rata_rata),
          },
        ]}
      />
    </div>
  )
}
