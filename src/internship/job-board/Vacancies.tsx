/*
 * Shows job vacancies as cards, with applying for students and editing for those who manage them.
 * The viewer's rights are worked out once in Vacancies and reach the cards as props: onApply is a
 * function or false, and the management buttons come in as children. A student's own applications
 * are read in a second query and matched to the vacancies by id to mark those already applied for.
 * The two forms sit outside the cards and open from state held here, so one instance of each
 * serves the whole list.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { BriefcaseBusiness, CircleCheck, Pencil, Trash2 } from 'lucide-react'
import { lazy, memo, useState, type ReactNode } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { formatTanggal } from '@/core/dates'
import { mentions } from '@/core/search'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { NoRows } from '@/ui/data/NoRows'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { careerQueries } from './queries'
import { isClosed, type Lowongan } from './rules'
import { useViewer } from './useViewer'
import { useDeleteVacancy } from './writes'

/**
 * Both forms are fetched on first use, so a visitor who only browses loads neither.
 */
const VacancyForm = lazy(() => import('./VacancyForm'))
const ApplyForm = lazy(() => import('./ApplyForm'))

/**
 * With adds set, the list starts with the blank vacancy form open. It is read as the initial state
 * only, so changing the prop later neither opens nor closes the form.
 */
export function Vacancies({ adds = false }) {
  const { isStudent, canManageBkk } = useViewer()
  // A student who may also manage vacancies is treated as a manager and gets no apply button.
  const isApplicant = isStudent && !canManageBkk
  const vacancies = useQuery(careerQueries.vacancies())
  // Runs for applicants only. While it loads or after it fails, no card is marked as applied for;
  // the failure gets its own notice and the vacancies stay visible.
  const mine = useQuery({ ...careerQueries.applications(), enabled: isApplicant })
  const [search, setSearch] = useState('')
  // Undefined means closed, an empty object a new vacancy, and an object with a job an edit.
  const [editing, edit] = useState<{ job?: Lowongan } | undefined>(adds ? {} : undefined)
  // Holds the vacancy being applied for and doubles as the open flag of the application form.
  const [appliedFor, apply] = useState<Lowongan>()
  const remove = useRowAction<Lowongan>(useDeleteVacancy(), ({ judul_posisi }) => ({
    title: 'Hapus lowongan',
    description: `Lowongan ${judul_posisi} akan dihapus.`,
    confirmText: 'Hapus',
    style: 'danger',
  }))
  // Open vacancies come first: isClosed becomes 0 or 1, and the sort is ascending. The sort is
  // stable, so within each group the order from the server remains. The result stays undefined
  // until the data arrives, which the render below uses to tell loading from an empty list.
  const shown = vacancies.data
    ?.filter((job) => mentions(search, job.judul_posisi, job.perusahaan_nama))
    .toSorted((a, b) => Number(isClosed(a)) - Number(isClosed(b)))
  // False for those who cannot manage vacancies, which hides the add button here and is passed on
  // to the empty state too.
  const onAdd = canManageBkk && (() => edit({}))
  return (
    <>
      <div className="flex justify-between gap-2 max-lg:px-gutter">
        <DebouncedSearchInput
          placeholder="Cari posisi atau perusahaan..."
          className="max-w-sm grow"
          value={search}
          onChange={setSearch}
        />
        {onAdd && <AddButton name="Lowongan" onClick={onAdd} />}
      </div>
      {isApplicant && <FailedRead query={mine} name="Lamaran Anda" />}
      {!shown?.length && (
        <Card>
          {shown ? (
            <NoRows
              name="lowongan"
              icon={BriefcaseBusiness}
              onClear={!!search.trim() && (() => setSearch(''))}
              onAdd={onAdd}
            />
          ) : (
            <Reading query={vacancies} name="Lowongan" />
          )}
        </Card>
      )}
      <div className="grid grid-cols-1 max-md:card max-md:divide-y md:grid-cols-2 md:gap-2 lg:gap-4 2xl:grid-cols-3">
        {shown?.map((job) => (
          <BkkLowonganCard
            key={job.id}
            job={job}
            isApplied={isApplicant && !!mine.data?.some((one) => one.lowongan_id === job.id)}
            onApply={isApplicant && apply}
          >
            {canManageBkk && (
              <>
                <IconButton label={`Ubah ${job.judul_posisi}`} icon={Pencil} onClick={() => edit({ job })} />
                <IconButton label={`Hapus ${job.judul_posisi}`} icon={Trash2} onClick={() => remove.run(job)} />
              </>
            )}
          </BkkLowonganCard>
        ))}
      </div>
      <OnDemand>
        {editing && <VacancyForm job={editing.job} onClose={() => edit(undefined)} />}
        {appliedFor && <ApplyForm job={appliedFor} onClose={() => apply(undefined)} />}
      </OnDemand>
    </>
  )
}

/**
 * onApply is false when the viewer is not an applicant; the card then leaves out the apply button
 * altogether instead of disabling it.
 */
type CardProps = { job: Lowongan; isApplied: boolean; onApply: false | ((job: Lowongan) => void); children: ReactNode }

/**
 * Memoised because typing in the search redraws the list. For an applicant the props stay equal
 * between such redraws: the same job object, a boolean, the state setter itself and false as
 * children. Wrapping apply in an inline function at the call would undo that.
 */
const BkkLowonganCard = memo(function BkkLowonganCard({ job, isApplied, onApply, children }: CardProps) {
  const isMobile = useIsMobile()
  // Having applied outranks being closed: a closed vacancy the student applied for is shown as
  // applied for, not as shut. The colours, badges and button text below rely on the two never
  // being true together.
  const isShut = !isApplied && isClosed(job)
  const accent = isApplied ? 'border-l-emerald-solid' : isShut ? 'border-l-neutral-line text-muted' : 'border-l-work'
  const closing = `Tutup ${formatTanggal(job.tanggal_tutup)}`
  // Shared by both layouts. On mobile the closing date moves to the card's summary line and the
  // management buttons move down here from the header, so neither appears twice. The description
  // stands in when the requirements are empty.
  const details = (
    <>
      <div className="grow text-sm">
        <h4 className="font-medium">Kualifikasi / Persyaratan</h4>
        <p className="line-clamp-3 whitespace-pre-line text-muted">{job.persyaratan || job.deskripsi}</p>
      </div>
      <footer className="flex flex-wrap items-center justify-between gap-2">
        <p className="text-sm text-muted">
          {!isMobile && `${closing} • `}👥 {job.kuota} kuota
        </p>
        {onApply && (
          <AppButton size="sm" variant="ecosystemSubtle" disabled={isApplied || isShut} onClick={() => onApply(job)}>
            {isApplied ? 'Sudah Dilamar' : isShut ? 'Lowongan Ditutup' : 'Lamar Sekarang'}
          </AppButton>
        )}
        {isMobile && <div className="flex gap-2 empty:hidden">{children}</div>}
      </footer>
    </>
  )
  // The narrow layout folds the details away, so the status must show as a badge on the folded
  // card, where the button's text is not visible.
  if (isMobile) {
    return (
      <article aria-label={job.judul_posisi} className={clsx('border-l-4 py-2 pr-gutter pl-3', accent)}>
        <UnfoldingCard
          title={job.judul_posisi}
          badge={isApplied ? <Badge variant="success">Sudah Dilamar</Badge> : isShut && <Badge>Ditutup</Badge>}
          line={`${closing} • ${job.perusahaan_nama}`}
        >
          {details}
        </UnfoldingCard>
      </article>
    )
  }
  // Here the button is in view and already says that the vacancy is closed or applied for. The
  // closed badge is therefore kept for viewers without a button, and the check mark is hidden from
  // screen readers.
  return (
    <article aria-label={job.judul_posisi} className={clsx('flex card flex-col gap-3 border-l-4 p-4', accent)}>
      <header className="flex items-start gap-1">
        <div className="min-w-0 grow">
          <h3 className="font-semibold">{job.judul_posisi}</h3>
          <p className="text-muted">{job.perusahaan_nama}</p>
        </div>
        {isApplied && <CircleCheck aria-hidden className="size-5 shrink-0 text-emerald-ink" />}
        {isShut && !onApply && <Badge className="mt-2">Ditutup</Badge>}
        {children}
      </header>
      {details}
    </article>
  )
})
