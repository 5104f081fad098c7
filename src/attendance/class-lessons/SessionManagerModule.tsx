/*
 * Shows the sessions of the chosen day under a toolbar and opens the dialogs that belong to them.
 * The viewer's role decides what is read: the sessions of the selected class, or a teacher's own
 * when none is selected. A teacher with a selected class gets a second read, whose lessons in
 * other classes are merged into the first. The parent holds the class, while the opened cards and
 * the creation form are state of this component, and the children report back through callbacks.
 */
import { CalendarX } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'

import { LessonDialog } from '@/attendance/lesson/embeds'
import type { KbmSessionView } from '@/attendance/lesson/rules'
import { useLessonDialog } from '@/attendance/lesson/state'
import { useRoleFlags } from '@/core/rights'
import type { SessionUser } from '@/core/session'
import { useChosenDay } from '@/core/useToday'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { byStart, guruIdOf, officerClassesOf } from './rules'
import { SessionManagerToolbar } from './SessionManagerToolbar'
import { useDeleteSesi, useEndSesi, useUnifiedKbmSessions } from './writes'

const NewSession = lazy(() => import('./NewSession'))
const SessionTimelineList = lazy(() => import('./SessionTimelineList'))

type Props = {
  /** Empty for all classes. */
  selectedKelasId: string
  setSelectedKelasId: (id: string) => void
  kelasOptions: { value: string; label: string }[]
  isPetugasSiswa: boolean
  managedKelasIds: string[]
  canCreateSession: boolean
  userRole?: string
  user: SessionUser | null
}

/**
 * Names a session in the questions asked before it is finished or deleted.
 */
const nameOf = ({ kegiatan, kelas_nama }: KbmSessionView) => `${kegiatan} di kelas ${kelas_nama}`

/** The sessions of one school day, for one class or for all. */
export default function SessionManagerModule(props: Props) {
  const { selectedKelasId, kelasOptions, isPetugasSiswa, managedKelasIds, user } = props
  const { isAdmin, isKepalaSekolah, isKurikulum, isKesiswaan, isPiketGuru } = useRoleFlags()
  // A teacher with one of these wider duties does not count as a plain teacher here: the list is
  // then not narrowed to the own lessons, and the toolbar offers the choice of a class.
  const isGuru = props.userRole === 'GURU' && !(isKepalaSekolah || isKurikulum || isKesiswaan || isPiketGuru)
  // This object is spread into the list, where `accessOf` works out the rights for each session. A
  // headmaster who is also an admin keeps the admin's rights.
  const viewer = { user, isAdmin, isPetugasSiswa, managedKelasIds, isReadOnlyExecutive: !!isKepalaSekolah && !isAdmin }
  // `undefined` and an empty list differ. Among the classes offered for a new session, `undefined`
  // lets all of them through, while an empty list, of an officer without a class, lets none.
  const ownClasses = isPetugasSiswa ? officerClassesOf(viewer) : undefined
  const [tanggal, setTanggal] = useChosenDay()
  const [expanded, setExpanded] = useState<Record<string, boolean>>({})
  const [isCreating, setCreating] = useState(false)
  const { dialog, show } = useLessonDialog()
  const guruId = isGuru ? guruIdOf(user) : undefined
  // With a class selected the teacher is left out of the request, so that colleagues' lessons in
  // that class appear as well.
  const { query, sessions: ofClass } = useUnifiedKbmSessions({
    tanggal,
    kelas_id: selectedKelasId,
    guru_id: selectedKelasId ? undefined : guruId,
    allowedKelasIds: ownClasses,
  })
  // Whoever leads a class teaches in others, too.
  const hasBoth = !!guruId && !!selectedKelasId
  const own = useUnifiedKbmSessions({ tanggal, guru_id: guruId, enabled: hasBoth })
  // The own lessons in the selected class are already in `ofClass`; keeping them here would list
  // them twice.
  const elsewhere = hasBoth ? own.sessions.filter(({ kelas_id }) => kelas_id !== selectedKelasId) : []
  // Two lists joined end to end are no longer in order of time, so the merged one is sorted again.
  const sessions = elsewhere.length ? byStart([...ofClass, ...elsewhere]) : ofClass
  // Falls back to the id itself for a class that is not among the options.
  const labelOf = (id: string) => kelasOptions.find(({ value }) => value === id)?.label ?? id
  const finish = useRowAction<KbmSessionView>(useEndSesi(), (item) => ({
    title: 'Selesaikan sesi?',
    description: `Presensi ${nameOf(item)} ditutup dan tidak dapat diubah lagi.`,
    confirmText: 'Selesaikan',
  }))
  const remove = useRowAction<KbmSessionView>(useDeleteSesi(), (item) => ({
    title: 'Hapus sesi?',
    description: `Sesi ${nameOf(item)} dihapus bersama presensi dan jurnalnya.`,
    confirmText: 'Hapus',
    style: 'danger',
  }))
  // The notice of an empty day waits for the second read too. A teacher whose class has no lessons
  // would otherwise be told that there is nothing, just before her own lessons elsewhere arrive. A
  // new session takes the selected class, or else the officer's first one, and its teacher comes
  // from `guruIdOf` rather than `guruId`, so that a teacher with wider duties is filled in as
  // well.
  return (
    <Card>
      <SessionManagerToolbar
        {...{ tanggal, selectedKelasId, kelasOptions, isGuru, isPetugasSiswa }}
        onChangeTanggal={setTanggal}
        onChangeKelas={props.setSelectedKelasId}
        kelasLabel={hasBoth ? (id) => `${labelOf(id)} dan sesi Anda` : undefined}
        loading={query.isFetching}
        onRefresh={() => void Promise.all([query.refetch(), hasBoth && own.refetch()])}
        canCreateSession={props.canCreateSession && !viewer.isReadOnlyExecutive}
        onOpenCreateModal={() => setCreating(true)}
      />
      {!query.data && <Reading query={query} name="Daftar sesi" />}
      {(query.isRefetchError || (hasBoth && own.isError)) && (
        <AppAlert variant="warning" className="m-3">
          Daftar sesi gagal diperbarui. Yang tampil adalah data terakhir.
        </AppAlert>
      )}
      {query.data && !(hasBoth && own.isLoading) && !sessions.length && (
        <Notice icon={CalendarX} title="Tidak ada sesi" text="Tidak ada jadwal atau sesi pada tanggal ini." />
      )}
      <Suspense fallback={<Spinner />}>
        {sessions.length > 0 && (
          <SessionTimelineList
            {...viewer}
            isOneClass={!!selectedKelasId && !isGuru}
            activeSessionsList={sessions}
            expanded={expanded}
            toggleExpand={(key) => setExpanded({ ...expanded, [key]: !expanded[key] })}
            handleFinishSesi={finish.run}
            handleDeleteSesi={remove.run}
            onOpenDialog={show}
          />
        )}
      </Suspense>
      <OnDemand onClose={() => show()}>
        {dialog && <LessonDialog dialog={dialog} show={show} lessons={sessions} />}
        {isCreating && (
          <NewSession
            tanggal={tanggal}
            kelasId={selectedKelasId || ownClasses?.[0]}
            guruId={guruIdOf(user)}
            kelasOptions={kelasOptions.filter(({ value }) => value && (!ownClasses || ownClasses.includes(value)))}
            onCreated={setTanggal}
            onClose={() => setCreating(false)}
          />
        )}
      </OnDemand>
    </Card>
  )
}
