/*
 * Loads the school's record and edits its lesson hours as one draft behind three panels.
 * JamKBMView waits for the record; Editor derives the draft from it, passes the same editing props
 * to whichever panel is open, and shows an editor the save bar while something is unsaved or the
 * school has no hours yet. Saving keeps an order: the timetable is checked against the new hours,
 * the result goes into the confirming question, and after a yes the draft is written.
 */
import { useQuery } from '@tanstack/react-query'
import { Printer } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'

import { useKelasOptions } from '@/academic/classes/queries'
import { semesterQueries } from '@/academic/periods/queries'
import { useJenjang } from '@/academic/state'
import { cache, readAnew } from '@/core/cache'
import { getDayLabel } from '@/core/dates'
import { useRights } from '@/core/rights'
import { useAuthStore } from '@/core/session'
import type { Tenant } from '@/core/tenant'
import { jadwalQueries, schoolRecordQuery } from '@/schedule/queries'
import { DEFAULT_LESSON_HOUR_CONFIG, lessonHoursOf, type LessonHourConfig } from '@/schedule/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { useConfirm } from '@/ui/dialog/Confirm'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { useSharedEdits } from '@/ui/form/useSharedEdits'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card, Toolbar } from '@/ui/frame/Page'

import { changedFields, lessonsWithoutBell, problemsOf, startingConfig } from './rules'
import { useSaveLessonHours } from './writes'

const DistribusiJamPelajaranPrintModal = lazy(() => import('@/schedule/exchange/DistribusiJamPelajaranPrintModal'))

const JamKBMShiftPanel = lazy(() => import('./JamKBMShiftPanel'))
const JamKBMClassAssignmentPanel = lazy(() => import('./JamKBMClassAssignmentPanel'))
const JamKBMDailyMaxJpPanel = lazy(() => import('./JamKBMDailyMaxJpPanel'))

const panels = [
  { id: 'shift', label: 'Jam & Istirahat' },
  { id: 'kelas', label: 'Shift Kelas' },
  { id: 'batas', label: 'Batas JP' },
] as const

/** When the bell rings, for which classes, and how many lessons a day may have. */
export default function JamKBMView() {
  const tenantId = useAuthStore(({ user }) => user?.tenant_id)
  // A staleTime of 0 has the page ask the server again on opening, even when the record is cached,
  // since colleagues can change it meanwhile.
  const school = useQuery({ ...schoolRecordQuery(tenantId), staleTime: 0 })
  return (
    <AcademicPageLayout title="Pengaturan Jam KBM" instruction={guide} hardeningModuleKey="jam_kbm_page">
      {tenantId && school.data ? (
        <Editor school={school.data} />
      ) : (
        <Card>
          <Reading query={school} name="Jam pelajaran" />
        </Card>
      )}
    </AcademicPageLayout>
  )
}

function Editor({ school }: { school: Tenant }) {
  // Empty until the school has saved hours of its own. Without them the draft begins with
  // startingConfig, and the save bar shows even before a change, so that the standard hours can be
  // stored as they are.
  const stored = lessonHoursOf(school)
  const may = useRights({ edit: 'curriculum.manage' }, 'isKurikulum')
  const { jenjang } = useJenjang()
  const [panel, setPanel] = useState<(typeof panels)[number]['id']>('shift')
  const [isPrinting, setPrinting] = useState(false)
  // Covers the wait for the timetable before the dialog opens, while isSaving covers the write;
  // the save button shows as loading for both.
  const [isChecking, checkLessons] = useState(false)
  const confirm = useConfirm()

  const save = useSaveLessonHours(school.id)
  // The function given here takes the configuration out of a school record or makes a starting
  // one, and theirsAt puts a part of such a configuration into words.
  const draft = useSharedEdits(school, (now) => (now && lessonHoursOf(now)) ?? startingConfig(jenjang), {
    readAgain: () => readAnew(schoolRecordQuery(school.id)),
    isPending: save.isPending,
    theirsAt,
  })
  const { value: config, isChanged, isSaving } = draft
  // An untouched draft is not examined, so stored hours that would be refused today raise no alarm
  // until somebody edits them.
  const problems = isChanged ? problemsOf(config) : []

  const editing = {
    shiftConfig: config,
    // Panels return the whole configuration, but the draft gets what changedFields makes of it and
    // the present one, so that a part left alone here does not overwrite a colleague's.
    onShiftConfigChange: (next: LessonHourConfig) => draft.change(changedFields(config, next)),
    readOnly: !may.edit,
  }
  async function askAndSave() {
    checkLessons(true)
    // The comparison starts from the stored hours, or from the default ones where none are stored,
    // and not from the draft's own starting configuration.
    const warning = await warningOf(stored ?? DEFAULT_LESSON_HOUR_CONFIG, config)
    checkLessons(false)
    // The warning is either empty or ends in a space, so it can stand straight before the usual
    // description.
    if (await confirm({ ...question, description: `${warning}${question.description}` })) {
      // What is written is the whole that the draft supplies, not config from this render.
      // onStored runs after a success alone, so the edits outlast a refused write.
      await draft.save((whole, onStored) => save.mutate(whole, { onSuccess: () => onStored() }))
    }
  }

  return (
    <>
      {!stored && (
        <AppAlert variant="info" className="max-lg:mx-gutter">
          Sekolah belum mengatur jam pelajaran. Yang tampil adalah jam standar {jenjang}, dan berlaku setelah disimpan.
        </AppAlert>
      )}
      <Card>
        <Toolbar
          action={
            <AppButton
              variant="outline"
              disabled={isChanged || !stored}
              title={isChanged ? 'Simpan perubahan sebelum mencetak' : undefined}
              onClick={() => setPrinting(true)}
            >
              <Printer aria-hidden /> Cetak Distribusi Jam
            </AppButton>
          }
        >
          <TabSwitcher aria-label="Bagian pengaturan" options={panels} activeTab={panel} onChange={setPanel} />
        </Toolbar>
        <fieldset disabled={isSaving} className="min-w-0">
          <Suspense fallback={<Spinner />}>
            {panel === 'shift' && <JamKBMShiftPanel {...editing} />}
            {panel === 'kelas' && <ClassShifts {...editing} />}
            {panel === 'batas' && <JamKBMDailyMaxJpPanel {...editing} />}
          </Suspense>
        </fieldset>
      </Card>
      {may.edit && (isChanged || !stored) && (
        <div className="foot-bar grid gap-2 border-t bg-raised px-gutter py-2 shadow-pop lg:rounded-lg lg:border lg:px-3">
          {problems.length > 0 && (
            <AppAlert variant="destructive" size="sm">
              <AppAlertTitle>Belum dapat disimpan</AppAlertTitle>
              {problems.map((problem) => (
                <p key={problem}>{problem}</p>
              ))}
            </AppAlert>
          )}
          <div className="flex items-center justify-end gap-2">
            <span role="status" className="mr-auto font-semibold max-sm:sr-only">
              Belum disimpan
            </span>
            {isChanged && (
              <AppButton variant="ghost" disabled={isSaving} onClick={draft.discard}>
                Buang perubahan
              </AppButton>
            )}
            <AppButton
              disabled={problems.length > 0}
              isLoading={isSaving || isChecking}
              onClick={() => void askAndSave()}
            >
              Simpan
            </AppButton>
          </div>
        </div>
      )}
      <OnDemand text="Memuat dokumen...">
        {isPrinting && <DistribusiJamPelajaranPrintModal config={config} onClose={() => setPrinting(false)} />}
      </OnDemand>
    </>
  )
}

function ClassShifts(editing: PanelProps) {
  const { rawList, isLoading, isError, refetch } = useKelasOptions()
  if (isLoading || isError) {
    // Loading and failure share one display. The hook's result is taken apart above, so the fields
    // that Reading gets are put together by hand.
    return <Reading query={{ isError, refetch, error: null, isFetching: false }} name="Daftar kelas" />
  }
  const kelasList = rawList.map(({ id, nama_kelas, tingkat }) => ({ value: id, label: nama_kelas, tingkat }))
  return <JamKBMClassAssignmentPanel {...editing} kelasList={kelasList} />
}

/**
 * The panels take this through "import type", which vanishes at build time, so the files loaded on
 * demand do not import this view back.
 */
export type PanelProps = {
  shiftConfig: LessonHourConfig
  /** Gets the whole configuration after every change. */
  onShiftConfigChange: (config: LessonHourConfig) => void
  readOnly?: boolean
}

/**
 * The path tells which part is meant: ['daily_max_jp', 'JUMAT'] with a limit of 5 gives "batas JP
 * hari Jumat 5", and a limit that is gone gives "dihapus".
 */
function theirsAt({ daily_max_jp, shifts }: LessonHourConfig, [part, name = '']: string[]) {
  if (part === 'daily_max_jp') return `batas JP hari ${getDayLabel(name)} ${daily_max_jp?.[name] ?? 'dihapus'}`
  if (part !== 'shifts') return 'pembagian kelas'
  // A shift that cannot be found by its id has been removed; otherwise its first start and last
  // end sum up its day.
  const shift = shifts.find(({ id }) => id === name)
  return shift ? `jam ${shift.name} ${shift.slots[0]?.start}–${shift.slots.at(-1)?.end}` : 'satu shift dihapus'
}

/** Those of the running semester. */
async function readLessons() {
  // The semesters come first, since the active one's id selects the lessons.
  const semesters = await cache.fetchQuery(semesterQueries.whole())
  return cache.fetchQuery(jadwalQueries.list({ semester_id: semesters.find(({ is_active }) => is_active)?.id }))
}

/** A class that moves to a shorter shift keeps its lessons in the timetable, but nobody is rung in for them. */
async function warningOf(before: LessonHourConfig, now: LessonHourConfig) {
  // A failed read does not stop the save: the question then says that the timetable could not be
  // checked.
  const lessons = await readLessons().catch(() => undefined)
  if (!lessons) return 'Jadwal pelajaran belum dapat diperiksa terhadap jam yang baru. '
  const classes = lessonsWithoutBell(before, now, lessons)
  if (!classes.length) return ''
  const named = classes.slice(0, 3).map(({ name, lost, all }) => `${name} (${lost} dari ${all} JP)`)
  // With five classes affected, three are named and the rest become "dan 2 kelas lain"; with three
  // or fewer nothing is added.
  const others = classes.length > 3 ? ` dan ${classes.length - 3} kelas lain` : ''
  return `Pelajaran berikut tidak memiliki bel pada jam yang baru dan tidak akan berlangsung: ${named.join(', ')}${others}. `
}

const question = {
  title: 'Simpan pengaturan jam KBM?',
  description: 'Jadwal pelajaran seluruh kelas akan tampil dan tercetak dengan jam yang baru.',
  confirmText: 'Ya, Simpan',
  style: 'warning',
} as const

const guide = {
  title: 'Panduan Jam KBM',
  description: 'Jam pelajaran (JP) menentukan waktu setiap kotak pada jadwal pelajaran.',
  items: [
    { text: 'Mengubah satu jam atau istirahat ikut menggeser semua jam sesudahnya.' },
    { text: 'Hari yang berbeda, misalnya Jumat, diberi pola sendiri.' },
    { text: 'Sekolah dengan dua shift membagi kelasnya pada bagian Shift Kelas.' },
  ],
}
