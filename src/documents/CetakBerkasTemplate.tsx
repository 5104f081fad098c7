/*
 * Turns the choices of a print centre into one request and shows the document made from it.
 * `useChoices` keeps what the user picked, reads classes, teachers, students and school data, and
 * joins them into a request once all have been read. `Desk` passes the choices to a form and the
 * request to `DocumentPreview`, or a hint in place of the request while a needed class is lacking.
 * Changes flow back through the setters in `form`, and events from other desks refresh the lists,
 * either of which leads to a new request.
 */
import { lazy, Suspense, useMemo, useState, type ReactNode } from 'react'
import { Link } from 'react-router'

import { useKelasOptions } from '@/academic/classes/queries'
import { useLiveRefresh } from '@/core/events'
import { useLiveQuery } from '@/core/live'
import { useAuthStore } from '@/core/session'
import { getCurrentMonth } from '@/core/time'
import { useToday } from '@/core/useToday'
import { useSiswaOptions } from '@/students/queries'
import { useGuruOptions } from '@/teachers/queries'
import { SectionCard } from '@/ui/cards/SectionCard'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { DocumentPreview } from './DocumentPreview'
import { PrepChecklist } from './PrepChecklist'
import { numbered, type Choices, type DocumentOption, type FormProps, type PdfGenerator } from './rules'
import { schoolForPrintQuery } from './school'

const CetakFormGeneric = lazy(() => import('./CetakFormGeneric'))

type Props = {
  /** The print centre's word in file names and in the register of letters. */
  module: string
  title: string
  description: string
  breadcrumbs: { label: string; path?: string }[]
  instruction: { title: string; description: ReactNode; items: { text: string }[] }
  /** The page's key among the quality standards. */
  hardeningModuleKey?: string
  /** For a print centre inside another screen. */
  hideHeaderAndBreadcrumbs?: boolean
  /**
   * Adds the tabs; without it only the print side can be reached.
   */
  showChecklist?: boolean
  docOptions: DocumentOption[]
  defaultPrintType: string
  /**
   * This and the next one count for the first render only; after that the choice belongs to the
   * page's state.
   */
  initialClassId?: string
  initialGuruId?: string
  /** For other choices than those of `CetakFormGeneric`. */
  docFormRenderer?: (form: FormProps) => ReactNode
  pdfGenerator: PdfGenerator
}

/** The page of a document print centre: the choices, a preview that follows them, and the way out as PDF. */
export function CetakBerkasTemplate(props: Props) {
  // The title still serves here as the label of the tabs, but instruction, breadcrumbs and
  // description are not shown.
  if (props.hideHeaderAndBreadcrumbs) return <Desk {...props} />
  return (
    <AcademicPageLayout
      title={props.title}
      instruction={props.instruction}
      hardeningModuleKey={props.hardeningModuleKey}
    >
      <Header {...props} />
      <Desk {...props} />
    </AcademicPageLayout>
  )
}

/** The page's title stands in the bar above. */
const Header = ({ description, breadcrumbs }: Props) => (
  <header className="grid gap-1 max-lg:hidden">
    <nav aria-label="Lokasi" className="flex flex-wrap gap-1.5 text-sm text-muted">
      {breadcrumbs.map(({ label, path }, place) => (
        <span key={label} className="flex gap-1.5">
          {place > 0 && <span aria-hidden>/</span>}
          {path ? (
            <Link to={path} className="hover:text-ink hover:underline">
              {label}
            </Link>
          ) : (
            <span aria-current="page">{label}</span>
          )}
        </span>
      ))}
    </nav>
    <p className="text-base text-muted">{description}</p>
  </header>
)

function Desk(props: Props) {
  const { title, module, docOptions, showChecklist, docFormRenderer, pdfGenerator } = props
  const [tab, setTab] = useState<'print' | 'checklist'>('print')
  const { form, request, reload, hasNoClasses } = useChoices(props)
  // An unknown print type finds no option and so needs no class.
  const needsClass = docOptions.find(({ value }) => value === form.selectedPrintType)?.requireClass
  const ask = hasNoClasses
    ? 'Sekolah ini belum memiliki kelas.'
    : !form.selectedClassId && 'Pilih kelas untuk melihat pratinjau.'
  // A document that needs no class gets no hint, even in a school without classes. The `||` also
  // turns `false` into undefined, which is what lets the request through to the preview.
  const hint = (needsClass && ask) || undefined
  return (
    <div className="flex flex-col gap-2 lg:gap-3">
      {showChecklist && (
        <TabSwitcher
          aria-label={title}
          className="max-lg:mx-gutter"
          options={[
            { id: 'print', label: 'Cetak Berkas' },
            { id: 'checklist', label: 'Checklist Sistem' },
          ]}
          activeTab={tab}
          onChange={setTab}
        />
      )}
      {tab === 'checklist' ? (
        <PrepChecklist />
      ) : (
        <div className="grid items-start gap-2 lg:grid-cols-[20rem_minmax(0,1fr)] lg:gap-3">
          <SectionCard title="Pilihan Dokumen" fullWidth>
            <Suspense fallback={<LoadingIndicator size="sm" />}>
              {docFormRenderer ? docFormRenderer(form) : <CetakFormGeneric {...form} />}
            </Suspense>
          </SectionCard>
          <DocumentPreview
            module={module}
            request={hint ? undefined : request}
            hint={hint}
            generate={pdfGenerator}
            onReload={reload}
          />
        </div>
      )}
    </div>
  )
}

/** The choices, the lists they are made from, and the request that follows from both once everything has been read. */
function useChoices({ module, docOptions, defaultPrintType, initialClassId = '', initialGuruId = 'all' }: Props) {
  const [choices, setChoices] = useState<Choices>({
    selectedPrintType: defaultPrintType,
    selectedClassId: initialClassId,
    selectedStudentId: '',
    selectedGuruId: initialGuruId,
    eventDetails: {},
    includeSchoolLogo: true,
  })
  // Builds on the state before it, so two changes made in one go don't undo each other.
  const change = (changes: Partial<Choices>) => setChoices((before) => ({ ...before, ...changes }))
  const { selectedPrintType, eventDetails } = choices
  const { tellsFrom } = docOptions.find(({ value }) => value === selectedPrintType) ?? {}

  const thisMonth = getCurrentMonth()
  // Months compare as text in the order of time. If a document tells from `2025-03` and it is
  // `2025-07` now, the classes that are no longer active are offered too; from this month onwards
  // only active ones are.
  const onlyActive = !tellsFrom || tellsFrom(eventDetails.bulanRekap || thisMonth) >= thisMonth
  const kelas = useKelasOptions({ filterByJenjang: false, onlyActive })
  // While the list is loading or has failed it can't tell whether the class exists, so the choice
  // is kept.
  const isKnown = kelas.isLoading || kelas.isError || kelas.rawList.some(({ id }) => id === choices.selectedClassId)
  // Choices such as `all_tingkat_11` stand for several classes and are never found among the ids,
  // so they are let through by their beginning.
  const selectedClassId = isKnown || choices.selectedClassId.startsWith('all') ? choices.selectedClassId : ''
  const guru = useGuruOptions()
  // Several classes have no one list of students, so an empty class id is passed for them.
  const siswa = useSiswaOptions({ kelasId: selectedClassId.startsWith('all') ? '' : selectedClassId })
  // Who has left the class since is not named any more. A letter without a name must not be entered as his.
  const isListed = siswa.isLoading || siswa.isError || siswa.rawList.some(({ id }) => id === choices.selectedStudentId)
  const selectedStudentId = isListed ? choices.selectedStudentId : ''
  // What is corrected at another desk stands in the document at once. A whole school may be corrected at one go.
  const pace = { shortestPause: 5000 }
  useLiveRefresh(['siswa'], 'siswa_update', pace)
  // Its homeroom teacher signs.
  useLiveRefresh(['kelas'], 'kelas_update', 'guru_update', 'struktur_organisasi_update', pace)
  const school = useLiveQuery(schoolForPrintQuery(useAuthStore(({ user }) => user?.tenant_id)))

  // A first read of any list holds the request back, also for a document that doesn't use that
  // list.
  const isReading = kelas.isLoading || guru.isLoading || siswa.isLoading
  const [classes, gurus, students, data] = [kelas.rawList, guru.rawList, siswa.rawList, school.data]
  const lists = { 'daftar kelas': kelas, 'daftar guru': guru, 'daftar siswa': siswa }
  // Joined into one text because `useMemo` compares by identity: a new array at each render would
  // make a new request each time.
  const failed = Object.entries(lists)
    .filter(([, list]) => list.isError)
    .map(([name]) => name)
    .join()
  // Part of the request, so a page left open overnight gets a new one when the day changes.
  const madeOn = useToday()
  const request = useMemo(() => {
    if (!data || isReading) return undefined
    // Worked out for the request only. The form goes on showing what the user typed, and an empty
    // number field stays empty.
    const eventDetails = numbered(module, selectedPrintType, choices.eventDetails)
    // Splitting an empty text gives one empty name, which the filter takes out.
    const missing = [...data.missing, ...failed.split(',').filter(Boolean)]
    const chosen = { ...choices, selectedClassId, selectedStudentId, eventDetails }
    // `missing` has to follow `...data`, or the school's own list of gaps would replace the joined
    // one.
    return { ...chosen, classes, gurus, students, ...data, missing, madeOn }
  }, [
    module,
    selectedPrintType,
    selectedClassId,
    selectedStudentId,
    choices,
    classes,
    gurus,
    students,
    data,
    isReading,
    failed,
    madeOn,
  ])
  // The school data is read again in any case, the lists only where they failed.
  const reload = () => {
    void school.refetch()
    for (const list of Object.values(lists)) if (list.isError) void list.refetch()
  }

  // The checked ids follow `...choices` and replace the stored ones, so the form never shows a
  // class or student that the request has dropped.
  const form: FormProps = {
    ...choices,
    selectedClassId,
    selectedStudentId,
    docOptions,
    classes,
    loadingClasses: kelas.isLoading,
    students,
    loadingStudents: siswa.isLoading,
    gurus,
    loadingGurus: guru.isLoading,
    setSelectedPrintType: (selectedPrintType) => change({ selectedPrintType }),
    // The student of another class would go on standing in the letter.
    setSelectedClassId: (selectedClassId) => change({ selectedClassId, selectedStudentId: '' }),
    setSelectedStudentId: (selectedStudentId) => change({ selectedStudentId }),
    setSelectedGuruId: (selectedGuruId) => change({ selectedGuruId }),
    setEventDetails: (eventDetails) => change({ eventDetails }),
    setIncludeSchoolLogo: (includeSchoolLogo) => change({ includeSchoolLogo }),
  }
  // Said only after a successful read, so a failed list isn't taken for a school without classes.
  return { form, request, reload, hasNoClasses: !kelas.isLoading && !kelas.isError && !classes.length }
}
