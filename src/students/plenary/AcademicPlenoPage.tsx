/*
 * Leads a council meeting from its creation to the passing on of its results. Plenary holds the
 * chosen session and the minute being written; Meeting reads that session with its classes and
 * offers what its status allows. Finalizing ends all writing there, and only then can the record
 * be printed and the result be sent to a school year. The minute is kept above Meeting, so it
 * outlives a change of tab, and a change of session goes through the discard guard.
 */
import { useQuery } from '@tanstack/react-query'
import { Calculator, Lock, Pause, Play } from 'lucide-react'
import { lazy, useState } from 'react'
import toast from 'react-hot-toast'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { useWrite } from '@/core/cache'
import { formatTanggal } from '@/core/dates'
import { useIsReader, useRights } from '@/core/rights'
import { TahunPelajaranSelect } from '@/pickers/selects'
import { readsPlenary } from '@/students/readers'
import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { ListTools } from '@/ui/data/ListTools'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import * as api from './api'
import { SessionForm } from './forms'
import { plenoQueries } from './queries'
import { zones, zoneTotal } from './rules'
import { Attendance, Minutes, Navigator, Summary, useMinute } from './tabs'
import { Undecided } from './Undecided'

/**
 * Rendered only after 'Cetak BAP' is pressed, so its code is not loaded with the page.
 */
const PlenoRecordPrint = lazy(() => import('./PlenoRecordPrint'))

/**
 * Meeting compares these ids with its tab state, so renaming one means changing the comparison
 * there too.
 */
const tabs = Object.entries({
  navigator: 'Rombel',
  attendance: 'Kehadiran',
  minutes: 'Risalah',
  summary: 'Ringkasan',
}).map(([id, label]) => ({ id, label }))

/** The teachers' council settles who is promoted. The server judges; this page lists and sends. */
export default function AcademicPlenoPage() {
  // Plenary is a component of its own so that none of its queries start for somebody who may not
  // read.
  return useIsReader(readsPlenary) ? <Plenary /> : <AcademicPageLayout title="Sidang Pleno" canView={false} />
}

function Plenary() {
  const may = useRights({ manage: 'academic.pleno.manage' }, 'isKurikulum')
  const sessions = useQuery(plenoQueries.sessions())
  const [chosen, choose] = useState<string>()
  const [isCreating, setCreating] = useState(false)
  // The first session stands in until one is chosen. The statement below then fixes it, but not
  // during a fetch, whose result may begin with another session. Setting state while rendering
  // ends after one pass, because chosen is filled from then on.
  const id = chosen ?? sessions.data?.[0]?.id
  // Once shown it stays, whatever meeting a colleague creates.
  if (id && !chosen && !sessions.isFetching) choose(id)
  const minute = useMinute()
  const leave = useDiscardGuard(minute.isUnsaved)
  // Used by the selection and by the form after creating a session, so neither way skips the guard
  // for an unsaved minute.
  const openSession = (next: string) =>
    leave(() => {
      // Changing the session remounts Meeting, but the minute lives here. Without this the text of
      // one meeting would be carried into the next.
      minute.clear()
      choose(next)
    })
  return (
    <AcademicPageLayout title="Sidang Pleno" hardeningModuleKey="academicplenopage">
      <div className="flex justify-between gap-2 max-lg:px-gutter">
        <Select
          aria-label="Sesi sidang"
          className="max-w-lg min-w-0"
          placeholder={sessions.data ? 'Belum ada sidang' : '-'}
          options={
            sessions.data?.map((one) => ({ value: one.id, label: `${one.title} (${formatTanggal(one.date)})` })) ?? []
          }
          value={id}
          onChange={openSession}
        />
        {may.manage && (
          <AppButton variant="outline" onClick={() => setCreating(true)}>
            Buat Sidang
          </AppButton>
        )}
      </div>
      {!sessions.data && <Reading query={sessions} name="Sesi sidang pleno" />}
      {id && <Meeting key={id} id={id} canManage={may.manage} minute={minute} />}
      {isCreating && <SessionForm onCreated={openSession} onClose={() => setCreating(false)} />}
    </AcademicPageLayout>
  )
}

type MeetingProps = { id: string; canManage: boolean; minute: ReturnType<typeof useMinute> }

/**
 * Its key is the session's id, so the tab, the class, the closing notes, the target year and the
 * results of writes begin afresh with each session.
 */
function Meeting({ id, canManage, minute }: MeetingProps) {
  const session = useQuery(plenoQueries.session(id))
  const rombels = useQuery(plenoQueries.rombels(id))
  const confirm = useConfirm()
  const isPhone = useIsPhoneFrame()
  const [tab, setTab] = useState('navigator')
  // Undefined until a class is picked in the navigator; meeting then falls back to the first
  // class.
  const [chosen, choose] = useState<string>()
  // Sent when finalizing, and used afterwards as the closing notes as long as the session read
  // does not carry any.
  const [notes, setNotes] = useState('')
  const [isClosing, setClosing] = useState(false)
  const [isPrinting, setPrinting] = useState(false)
  const [targetYear, setTargetYear] = useState('')
  const start = useWrite(api.startPlenoSession, ['pleno'], { failed: 'Gagal memulai sidang' })
  const pause = useWrite(api.pausePlenoSession, ['pleno'], { failed: 'Gagal menunda sidang' })
  // Wrapped so that the id alone reaches the request.
  const triage = useWrite((one: string) => api.calculatePlenoTriage(one), ['pleno'], {
    done: 'Perhitungan triase otomatis berhasil dijalankan untuk seluruh rombel.',
    failed: 'Gagal menghitung triase',
  })
  // Its answer holds the number of the record, which is shown from here until the session itself
  // brings it.
  const finalize = useWrite((text: string) => api.finalizePlenoSession(id, text), ['pleno'], {
    done: ({ nomor_bap }) => `Sidang Pleno telah resmi DIFINALISASI!\nNomor BAP Resmi: ${nomor_bap}`,
    failed: 'Gagal memfinalisasi sidang pleno',
  })
  // Names students and classes rather than 'pleno', since the promotion changes those and not the
  // meeting.
  const sync = useWrite((year: string) => api.syncPlenoToTransition(id, year), ['siswa', 'kelas'], {
    done: (counts) =>
      `Sinkronisasi berhasil dieksekusi!\nSiswa Naik Kelas: ${counts.promoted_count}\nSiswa Naik Bersyarat: ${counts.conditional_count}\nSiswa Tinggal Kelas: ${counts.retained_count}`,
    failed: 'Gagal menyinkronkan data transisi',
  })
  // Shows the state of the session first, then that of the classes. It has to stand below the
  // hooks, which React needs in the same order on each rendering.
  if (!session.data || !rombels.data) return <Reading query={session.data ? rombels : session} name="Sidang" />

  // The dialog closes only on success. After a refusal or a failure it stays open with the notes
  // still in it.
  async function close() {
    if (
      await confirm(
        'PERINGATAN RESMI: Anda akan memfinalisasi Sidang Pleno ini. Seluruh putusan akan dikunci dan Nomor Berita Acara Pleno (BAP) resmi akan diterbitkan. Lanjutkan?',
      )
    )
      finalize.mutate(notes, { onSuccess: () => setClosing(false) })
  }
  // The year is checked before the question, so nobody confirms something that cannot be sent.
  async function synchronise() {
    if (!targetYear) toast.error('Pilih Tahun Pelajaran tujuan terlebih dahulu.')
    else if (
      await confirm('Apakah Anda yakin ingin mengeksekusi sinkronisasi transisi kenaikan kelas ke database siswa?')
    )
      sync.mutate(targetYear)
  }
  // What has just been given and written may be told only then.
  const { nomor_bap = finalize.data?.nomor_bap, closing_notes = notes } = session.data
  // The defaults above replace undefined only. A nomor_bap of null stays null and is shown as '-'.
  const isFinal = session.data.status === 'FINALIZED'
  // Any running write blocks finalizing on wide screens and the sync. Starting, pausing and triage
  // only show their own progress.
  const isBusy = [start, pause, triage, finalize, sync].some(({ isPending }) => isPending)
  // The props shared by the tabs. After finalizing, canWrite is false for managers too. In a
  // session without classes rombelId is undefined.
  const meeting = { id, canWrite: canManage && !isFinal, rombelId: chosen ?? rombels.data[0]?.id }
  // On a phone the badges show the short mark and finalizing moves into the list of tools. The
  // closing dialog puts Undecided above the notes, so that it is seen before the decisions are
  // locked.
  return (
    <section className="grid card grid-cols-1 gap-2 pt-2 *:mx-gutter lg:gap-3 lg:pt-gutter">
      <div className="flex flex-wrap items-center gap-2">
        {Object.entries(zones).map(([code, zone]) => (
          <Badge key={code} variant={zone.colour}>
            {isPhone ? zone.mark : zone.badge} {zoneTotal(code, rombels.data, session.data)}
          </Badge>
        ))}
        <span className="min-w-0 grow basis-0 truncate text-sm text-muted">
          {isFinal ? `Nomor BAP Resmi: ${nomor_bap ?? '-'}` : session.data.location}
        </span>
        {meeting.canWrite && (
          <div className="ml-auto flex gap-2">
            <ListTools
              tools={[
                // Until the end the codes are the school’s own. Of an unknown one, both are offered.
                session.data.status !== 'IN_PROGRESS' && {
                  label: 'Mulai Sidang',
                  icon: Play,
                  isLoading: start.isPending,
                  // Offered for SCHEDULED and PAUSED alike, so the same request also resumes a
                  // meeting.
                  onClick: () => start.mutate(id),
                },
                !['SCHEDULED', 'PAUSED'].includes(session.data.status) && {
                  label: 'Tunda Sidang',
                  icon: Pause,
                  isLoading: pause.isPending,
                  // Left out for a meeting that has not begun or is paused already. During
                  // IN_PROGRESS it is the one shown of the two.
                  onClick: () => pause.mutate(id),
                },
                {
                  label: 'Hitung Triase',
                  icon: Calculator,
                  isLoading: triage.isPending,
                  // Not tied to a status: it can run before, during and between sittings, until
                  // the session is final.
                  onClick: () => triage.mutate(id),
                },
                isPhone && { label: 'Finalisasi', icon: Lock, onClick: () => setClosing(true) },
              ]}
            />
            {!isPhone && (
              <AppButton disabled={isBusy} onClick={() => setClosing(true)}>
                Finalisasi
              </AppButton>
            )}
          </div>
        )}
        {isFinal && (
          <AppButton variant="outline" onClick={() => setPrinting(true)}>
            Cetak BAP
          </AppButton>
        )}
        {canManage && isFinal && (
          <>
            <TahunPelajaranSelect
              aria-label="Tahun Pelajaran tujuan"
              className="w-52"
              value={targetYear}
              onValueChange={setTargetYear}
            />
            <AppButton disabled={isBusy} onClick={() => void synchronise()}>
              Sinkronkan ke Transisi
            </AppButton>
          </>
        )}
      </div>
      <TabSwitcher options={tabs} activeTab={tab} onChange={setTab} />
      {tab === 'navigator' && <Navigator {...meeting} rombels={rombels.data} onChoose={choose} />}
      {tab !== 'navigator' && (
        <div className="grid grid-cols-1 gap-3 pb-gutter">
          {tab === 'attendance' && <Attendance {...meeting} quorum={session.data.quorum_target} />}
          {tab === 'minutes' && <Minutes {...meeting} minute={minute} />}
          {tab === 'summary' && <Summary rombels={rombels.data} />}
        </div>
      )}
      <OnDemand>
        {isPrinting && (
          <PlenoRecordPrint
            session={{ ...session.data, nomor_bap, closing_notes }}
            rombels={rombels.data}
            onClose={() => setPrinting(false)}
          />
        )}
      </OnDemand>
      <Modal isOpen={isClosing} title="Finalisasi Sidang Pleno" onClose={() => setClosing(false)}>
        <div className="grid gap-4">
          <Undecided id={id} rombels={rombels.data} />
          <Textarea label="Catatan Penutup" value={notes} onChange={({ target }) => setNotes(target.value)} />
        </div>
        <ModalFooter>
          <AppButton isLoading={finalize.isPending} onClick={() => void close()}>
            Kunci Putusan
          </AppButton>
        </ModalFooter>
      </Modal>
    </section>
  )
}
