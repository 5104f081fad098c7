/*
 * Leads through five steps, from checking the periods to moving the students of the chosen
 * classes. The answers of the steps are state here, and the rest is worked out on each render: the
 * scope gives the source classes, autoMap proposes their targets, choices by hand override the
 * proposal, and the request is built from the result. Preview and execution both use that request,
 * so a change in an earlier step reaches both. After a success the outcome stays on the page until
 * it is reset for another round with the same years.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, useState, type ReactNode } from 'react'

import { useWrite } from '@/core/cache'
import { useRights } from '@/core/rights'
import { plenoQueries } from '@/students/plenary/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { toggled } from '@/ui/controls/Chip'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { executeTransition } from './api'
import { previewQuery, useMappedClasses } from './queries'
import { autoMap, LULUS, type ClassMapping, type TransitionRequest } from './rules'
import { Outcome, TransitionConfirm, TransitionScope } from './steps'
import { TransitionPreparation } from './TransitionPreparation'

/**
 * lazy needs the default export of that module and a Suspense boundary above the place where it is
 * rendered.
 */
const TransitionMapping = lazy(() => import('./TransitionMapping'))

/**
 * The position is the number held in step, from 0 to 4. The comparisons below and the labels of
 * the buttons count on this order.
 */
const steps = ['Persiapan', 'Cakupan', 'Pemetaan Kelas', 'Pratinjau', 'Konfirmasi']

/** Moves the students into the next school year, in one request. */
export default function AcademicTransitionPage() {
  const [step, go] = useState(0)
  const [years, setYears] = useState({ tahunPelajaranLamaId: '', tahunPelajaranBaruId: '' })
  const [scopeMode, setScopeMode] = useState<'ALL' | 'SELECTED'>('ALL')
  const [grades, setGrades] = useState<number[]>([])
  // Holds only what was set in the mapping step, by source class id. Entries of classes that have
  // left the scope may remain: the mapping is built from sources, so they have no effect until the
  // class is back in it.
  const [chosen, setChosen] = useState<ClassMapping>({})
  const { classes, read } = useMappedClasses()
  const execution = useWrite(executeTransition, ['siswa', 'kelas'], { failed: 'Gagal menjalankan kenaikan kelas.' })

  const may = useRights({ seeMeetings: 'academic.pleno.view' }, 'isKurikulum')
  // Asked only with the right to see meetings. Without meeting data there is no warning about an
  // unfinished one, and the transition itself does not wait for it.
  const meetings = useQuery({ ...plenoQueries.sessions(), enabled: may.seeMeetings })
  const unfinished = meetings.data?.find(
    (one) => one.tahun_pelajaran_id === years.tahunPelajaranLamaId && one.status !== 'FINALIZED',
  )

  // Until the classes are read the pool is empty, so there are no sources and the scope step
  // cannot be left forwards.
  const pool = classes ?? []
  const sources = pool.filter(({ tingkat }) => scopeMode === 'ALL' || grades.includes(tingkat))
  const proposal = autoMap(sources, pool)
  // A choice by hand wins over the proposal, and a class with neither gets an empty target. With a
  // proposal of X and a choice of Y the target is Y. Each source has exactly one entry here, which
  // the count of unmapped classes relies on.
  const mapping = Object.fromEntries(sources.map(({ id }) => [id, chosen[id] ?? proposal[id] ?? '']))
  // Compares results, not clicks: choosing again what was proposed counts as no change.
  const isMappedByHand = sources.some(({ id }) => mapping[id] !== (proposal[id] ?? ''))
  useUnsaved(isMappedByHand, execution.isPending || execution.isSuccess)
  // Classes without a target are left out. LULUS is a marker and not a class id, so it must not
  // reach the server as one: it becomes kelasBaruId null with isLulus true, while a real id is
  // passed on with isLulus false.
  const request: TransitionRequest = {
    ...years,
    mappingKelas: Object.entries(mapping)
      .filter(([, to]) => to)
      .map(([kelasLamaId, to]) => ({ kelasLamaId, kelasBaruId: to === LULUS ? null : to, isLulus: to === LULUS })),
  }
  // With 10 sources and 8 entries in the request, 2 are unmapped. One mapped class is enough to go
  // on; the preview warns about the others.
  const unmapped = sources.length - request.mappingKelas.length
  const nameOf = (id: string | null) => pool.find((kelas) => kelas.id === id)?.nama_kelas ?? '-'
  // The same rows of names serve the preview and the final outcome. A class that is not in the
  // pool shows as "-".
  const moves = request.mappingKelas.map(({ kelasLamaId: id, kelasBaruId, isLulus }) => ({
    id,
    asal: nameOf(id),
    tujuan: isLulus ? 'LULUS / ALUMNI' : nameOf(kelasBaruId),
  }))
  // Asked only in the preview step, so changes to the mapping do not each send a request.
  const preview = useQuery({ ...previewQuery(request), enabled: step === 3 })
  // For steps 1 to 4 only, since it names the step before. The last step has none after it, so it
  // gets no forward button, and going back is locked while the transition runs.
  const withButtons = (content: ReactNode, canGoOn?: boolean) => (
    <>
      <OnDemand>{content}</OnDemand>
      <div className="flex flex-wrap justify-between gap-2">
        <AppButton variant="outline" disabled={execution.isPending} onClick={() => go(step - 1)}>
          Kembali ke {steps[step - 1]}
        </AppButton>
        {step < 4 && (
          <AppButton disabled={!canGoOn} onClick={() => go(step + 1)}>
            Lanjut ke {steps[step + 1]}
          </AppButton>
        )}
      </div>
    </>
  )
  return (
    <AcademicPageLayout title="Kenaikan & Kelulusan">
      <section className="grid card grid-cols-1 gap-4 p-gutter">
        <ol className="flex flex-wrap gap-x-5 text-sm text-muted">
          {steps.map((name, place) => (
            <li
              key={name}
              aria-current={place === step && 'step'}
              className={place === step ? 'font-semibold text-work-ink' : ''}
            >
              {place + 1}. {name}
            </li>
          ))}
        </ol>
        {step === 0 && (
          <TransitionPreparation
            initialTargetId={years.tahunPelajaranBaruId}
            onNext={(next) => {
              setYears(next)
              go(1)
            }}
          />
        )}
        {step === 1 &&
          withButtons(
            <>
              <TransitionScope
                scopeMode={scopeMode}
                onScopeModeChange={setScopeMode}
                availableTingkat={[...new Set(pool.map(({ tingkat }) => tingkat))].sort((a, b) => a - b)}
                selectedTingkat={grades}
                onTingkatToggle={(grade) => setGrades(toggled(grades, grade))}
              />
              {read.isError && <Reading query={read} name="Kelas" />}
            </>,
            sources.length > 0,
          )}
        {step === 2 &&
          withButtons(
            <TransitionMapping
              sources={sources}
              pool={pool}
              mapping={mapping}
              onChange={(changes) => setChosen({ ...chosen, ...changes })}
            />,
            unmapped < sources.length,
          )}
        {step === 3 &&
          withButtons(
            <>
              {unfinished && (
                <AppAlert variant="warning">
                  {unfinished.title} belum difinalisasi: putusannya belum berlaku di sini.
                </AppAlert>
              )}
              {unmapped > 0 && (
                <AppAlert variant="warning">{unmapped} kelas belum dipetakan: siswanya tidak diproses.</AppAlert>
              )}
              {preview.data ? (
                <Outcome moves={moves} outcome={preview.data} />
              ) : (
                <Reading query={preview} name="Pratinjau" />
              )}
            </>,
            !!preview.data,
          )}
        {step === 4 &&
          !execution.data &&
          withButtons(<TransitionConfirm loading={execution.isPending} onExecute={() => execution.mutate(request)} />)}
        {execution.data && (
          <>
            <AppAlert variant="success">
              Kenaikan kelas selesai. Aktifkan semester ganjil tahun baru saat pembelajaran dimulai.
            </AppAlert>
            <Outcome moves={moves} outcome={execution.data} />
            <AppButton
              variant="outline"
              className="justify-self-end"
              onClick={() => {
                // Without the reset the old outcome would stay on the page, as it is shown
                // whenever execution.data is set. Going to step 1 skips the preparation, because
                // the years are kept.
                execution.reset()
                go(1)
              }}
            >
              Proses Tingkat Lain
            </AppButton>
          </>
        )}
      </section>
    </AcademicPageLayout>
  )
}
