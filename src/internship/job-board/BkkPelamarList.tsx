/*
 * Lists job applications and, for staff, offers the next step for each. The whole list is read
 * once; searching, filtering and showing more all work on that copy in the browser. Simple steps
 * are saved straight from a row's button, while an interview or a rejection first opens a dialog,
 * whose answer is saved from here. Rows draw themselves but hold no state: which one is unfolded
 * is kept in the list.
 */
import { useQuery } from '@tanstack/react-query'
import { Inbox } from 'lucide-react'
import { lazy, useState, type ReactNode } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { mentions } from '@/core/search'
import { OutsideLink } from '@/internship/Photos'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useListFilter } from '@/ui/data/useListFilter'
import { useStatusLink } from '@/ui/data/useStatusLink'
import { closing } from '@/ui/dialog/closing'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card, Toolbar } from '@/ui/frame/Page'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { BkkLamaranTimeline, lookOf, looks, StatusBadge, statusOptions } from './ApplicationStatus'
import { careerQueries, useBkkLowonganOptions } from './queries'
import { isFinal, type Lamaran } from './rules'
import { useViewer } from './useViewer'
import { useMoveApplication, useResetApplication, useScheduleInterview, type Shown } from './writes'

/**
 * The dialogs' code is fetched only when one is first opened, so students, who get no step
 * buttons, don't load it.
 */
const BkkInterviewModal = lazy(() => import('./BkkInterviewModal'))
const BkkTolakModal = lazy(() => import('./BkkTolakModal'))

/**
 * The number of rows added with each press of the button under the list.
 */
const STEP = 20
/**
 * An empty string stands for no restriction in all three filters.
 */
const blank = { search: '', status: '', lowongan: '' }

/** The applications: all of them with their next steps for staff, the own ones for a student. */
export function BkkPelamarList() {
  const { canManageBkk } = useViewer()
  const applications = useQuery(careerQueries.applications())
  const { filter, narrow, isNarrowed } = useListFilter(blank, STEP)
  // Starts from the blank filter, so a status asked for from outside also clears the search and
  // the vacancy; otherwise an earlier filter could hide the rows a figure promised. 'ALL', as the
  // summary's total sends it, becomes the empty string.
  const show = (status: string) => narrow({ ...blank, status: status === 'ALL' ? '' : status })
  useStatusLink({ ALL: '', ...looks }, [filter.status, show])
  // A single id, so unfolding one history folds the one open before.
  const [expanded, expand] = useState<string>()
  // Keeps the id and status as they were when the button was pressed. If the list is refreshed
  // while the dialog is open, the save still carries the status the decision was based on.
  const [dialog, open] = useState<{ name: 'interview' | 'reject'; from: Shown }>()
  const close = closing(open, dialog)
  const move = useMoveApplication()
  const schedule = useScheduleInterview()
  // The confirmation is built from the row, and falls back to 'ini' when the student's name is
  // missing.
  const reset = useRowAction<Lamaran>(useResetApplication(), ({ Siswa }) => ({
    title: 'Reset lamaran',
    description: `Lamaran ${Siswa?.nama_siswa ?? 'ini'} dihapus beserta riwayatnya, sehingga ia dapat melamar kembali.`,
    confirmText: 'Reset',
    style: 'danger',
  }))
  // Stays undefined until the data is there, which the markup below keeps apart from an empty
  // result. Each pair lets a row through when the filter is empty or equals the row's own value:
  // 'PROSES' is found in ['', 'PROSES'] but not in ['', 'INTERVIEW'], and '' is found in both.
  const found = applications.data?.filter(
    (one) =>
      ['', one.status_seleksi].includes(filter.status) &&
      ['', one.lowongan_id].includes(filter.lowongan) &&
      mentions(filter.search, one.Siswa?.nama_siswa, one.Siswa?.nis),
  )
  // Rows are added, not replaced: page 1 shows 20 and page 2 shows 40. With 45 found, page 2
  // leaves 5 for the button to announce.
  const count = filter.page * STEP

  // The way forward is TERKIRIM, PROSES, INTERVIEW, DITERIMA, one step at a time, and a rejection
  // is offered at each stage before the end. A final status offers only the reset. The interview
  // step goes through its dialog because it needs a date.
  function steps(application: Lamaran) {
    const { id, status_seleksi: status } = application
    const from = { id, status_seleksi: status }
    const button = (text: string, onClick: () => void, disabled = false) => (
      <AppButton size="sm" variant="outline" disabled={disabled} onClick={onClick}>
        {text}
      </AppButton>
    )
    // One running reset disables this button in all rows, so a second can't be started meanwhile.
    // The saves in the rows below share one isPending in the same way.
    if (isFinal(status)) return button('Reset Lamaran', () => reset.run(application), !!reset.pendingId)
    return (
      <>
        {status === 'TERKIRIM' &&
          button('✓ Proses Administrasi', () => move.mutate({ from, status: 'PROSES' }), move.isPending)}
        {status === 'PROSES' && button('📅 Jadwalkan Interview', () => open({ name: 'interview', from }))}
        {status === 'INTERVIEW' &&
          button('🎉 Terima Pekerja', () => move.mutate({ from, status: 'DITERIMA' }), move.isPending)}
        {button('✕ Tolak', () => open({ name: 'reject', from }))}
      </>
    )
  }

  // Students get the list without the toolbar and without step buttons. The dialogs close only
  // when their save succeeds, so a failure leaves them open with what was typed.
  return (
    <Card>
      <h2 className="px-gutter pt-3 font-semibold lg:px-3">Data Lamaran Kerja Masuk (BKK)</h2>
      {canManageBkk && (
        <Toolbar>
          <DebouncedSearchInput
            placeholder="Cari nama atau NIS..."
            value={filter.search}
            onChange={(search) => narrow({ search })}
          />
          <Filters
            count={Number(!!filter.lowongan) + Number(!!filter.status)}
            onClear={() => narrow({ lowongan: '', status: '' })}
          >
            <div className="lg:w-72">
              <VacancyChoice value={filter.lowongan} onChange={(lowongan) => narrow({ lowongan })} />
            </div>
            <Select
              aria-label="Status"
              className="lg:w-48"
              options={[{ value: '', label: 'Semua status' }, ...statusOptions]}
              value={filter.status}
              onChange={(status) => narrow({ status })}
            />
          </Filters>
        </Toolbar>
      )}
      {!found && <Reading query={applications} name="Lamaran" />}
      {found?.length === 0 && (
        <Notice
          icon={Inbox}
          title={isNarrowed ? 'Tidak ada lamaran yang cocok.' : 'Belum ada lamaran masuk dari alumni.'}
        />
      )}
      <div className="divide-y">
        {found?.slice(0, count).map((one) => (
          <Application key={one.id} application={one} isOpen={expanded === one.id} onExpand={expand}>
            {canManageBkk && steps(one)}
          </Application>
        ))}
      </div>
      {found && found.length > count && (
        <AppButton variant="ghost" className="w-full" onClick={() => narrow({ page: filter.page + 1 })}>
          Tampilkan lebih banyak ({found.length - count})
        </AppButton>
      )}
      <OnDemand>
        {dialog?.name === 'interview' && (
          <BkkInterviewModal
            isPending={schedule.isPending}
            onConfirm={(typed) => schedule.mutate({ from: dialog.from, ...typed }, { onSuccess: close })}
            onClose={close}
          />
        )}
        {dialog?.name === 'reject' && (
          <BkkTolakModal
            isPending={move.isPending}
            onConfirm={(catatan) =>
              move.mutate({ from: dialog.from, status: 'DITOLAK', catatan }, { onSuccess: close })
            }
            onClose={close}
          />
        )}
      </OnDemand>
    </Card>
  )
}

function VacancyChoice(choice: { value: string; onChange: (id: string) => void }) {
  // Also the closed ones: selection goes on after the closing date.
  const { rawList: _records, ...vacancies } = useBkkLowonganOptions('ALL')
  // The raw list was split off above so that it isn't spread onto the select as a prop. The choice
  // comes last, so its value and handler win over any of the same name.
  return (
    <SearchableSelect
      aria-label="Lowongan"
      placeholder="Semua lowongan"
      emptyMessage="Tidak ditemukan."
      clearable
      {...vacancies}
      {...choice}
    />
  )
}

/**
 * Calling onExpand without an id folds the open row.
 */
type Props = { application: Lamaran; isOpen: boolean; onExpand: (id?: string) => void; children: ReactNode }

function Application({ application, isOpen, onExpand, children }: Props) {
  const isMobile = useIsMobile()
  const { id, Siswa: student, Lowongan: job, status_seleksi: status, cv_url } = application
  // Missing parts are left out before joining: title and company give 'Title @ Company', one alone
  // appears without the '@', and only when both are missing does the fallback text appear.
  const vacancy = [job?.judul_posisi, job?.perusahaan_nama].filter(Boolean).join(' @ ') || 'Lowongan tidak diketahui'
  // For students the children are false and render nothing, which leaves just the history toggle.
  const steps = (
    <div className="flex flex-wrap gap-2">
      {children}
      <AppButton size="sm" variant="ghost" aria-expanded={isOpen} onClick={() => onExpand(isOpen ? undefined : id)}>
        {isOpen ? 'Tutup Riwayat' : 'Lihat Riwayat'}
      </AppButton>
    </div>
  )
  const contact = (
    <p className="flex flex-wrap gap-x-3 text-sm wrap-anywhere text-muted">
      <span>NIS: {student?.nis}</span>
      {student?.no_hp && <span>📞 {student.no_hp}</span>}
      {student?.User?.email && <span>✉ {student.User.email}</span>}
      <OutsideLink link={cv_url}>Lihat CV</OutsideLink>
    </p>
  )
  // The timeline is mounted only while the row is open, so a history isn't requested for each row
  // of the list, only for one someone unfolds.
  const history = isOpen && (
    <section className="col-span-full grid gap-2 border-t pt-2">
      <h4 className="text-sm font-medium">Riwayat Status Lamaran</h4>
      <BkkLamaranTimeline lamaranId={id} />
    </section>
  )
  const edge = `border-l-4 ${lookOf(status).edge}`
  // Contact, steps and history are built once above and placed in either layout, so a change to
  // them reaches phone and desktop alike. The wide layout needs min-w-0, since a grid item
  // otherwise won't shrink below its content and a long vacancy wouldn't be cut off.
  return (
    <article aria-label={student?.nama_siswa ?? undefined}>
      {isMobile ? (
        <div className={`py-2 pr-gutter pl-3 ${edge}`}>
          <UnfoldingCard title={student?.nama_siswa ?? '-'} badge={<StatusBadge status={status} />} line={vacancy}>
            {contact}
            {steps}
            {history}
          </UnfoldingCard>
        </div>
      ) : (
        <div className={`grid grid-cols-[1fr_auto] items-center gap-x-4 gap-y-2 px-3 py-2 ${edge}`}>
          <div className="grid min-w-0 gap-x-4 lg:grid-cols-[2fr_3fr]">
            <h3 className="font-medium">{student?.nama_siswa}</h3>
            <p className="truncate" title={vacancy}>
              {vacancy}
            </p>
            <div className="col-span-full">{contact}</div>
          </div>
          <div className="flex items-center justify-end gap-2 xl:w-118">
            <StatusBadge status={status} />
            {steps}
          </div>
          {history}
        </div>
      )}
    </article>
  )
}
