/*
 * Runs one exam session from a single screen. The outer view holds the id of the watched session
 * and reads that session; the Desk below it reads the participants and offers what the session's
 * status and the viewer's role allow. Changes go through the action hooks, those for the session
 * and those for one student kept apart. Papers and forensic evidence open as dialogs over the
 * desk, one at a time.
 */
import { useQuery } from '@tanstack/react-query'
import {
  ArrowLeft,
  CircleCheck,
  ClipboardList,
  ClockPlus,
  FileSearch,
  FileText,
  LogIn,
  Map,
  RefreshCw,
  RotateCcw,
  Send,
} from 'lucide-react'
import { lazy, useState } from 'react'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { formatTanggal } from '@/core/dates'
import { groupBy } from '@/core/groups'
import { mentions } from '@/core/search'
import { cbtQueries } from '@/exams/queries'
import type { ExamParticipant, JadwalUjian } from '@/exams/rules'
import { useExamViewer, useIsOnlooker } from '@/exams/viewer'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Select } from '@/ui/controls/Select'
import { ListTools } from '@/ui/data/ListTools'
import { RowActions } from '@/ui/data/RowActions'
import { Table } from '@/ui/data/Table'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { FloorPlan } from './FloorPlan'
import { ParticipantCard, participantColumns } from './ParticipantCells'
import { getSessionRoomLabels, ownsSession, sessionStates, timeSpanOf } from './rules'
import { useParticipantActions, useSessionActions } from './sessionActions'

const CbtBeritaAcaraModal = lazy(() => import('@/exams/papers/CbtBeritaAcaraModal'))
const CbtDaftarHadirModal = lazy(() => import('@/exams/papers/CbtDaftarHadirModal'))
const CbtForensicEvidenceModal = lazy(() => import('@/exams/integrity/CbtForensicEvidenceModal'))

/**
 * The keys serve as button labels and as the dialog state, and each component is rendered with
 * just jadwal and onClose. A paper that needs more props cannot go in here, which is why the
 * forensic modal stands apart.
 */
const papers = {
  'Berita Acara': CbtBeritaAcaraModal,
  'Daftar Hadir': CbtDaftarHadirModal,
  'Denah Ruang': FloorPlan,
  'Transfer Rapor': lazy(() => import('./CbtTransferRaporModal')),
}
/**
 * The satisfies clause makes the type check fail when a paper is added without an icon.
 */
const icons = {
  'Berita Acara': FileText,
  'Daftar Hadir': ClipboardList,
  'Denah Ruang': Map,
  'Transfer Rapor': Send,
} satisfies Record<keyof typeof papers, unknown>

type Props = { initialJadwalId: string; guruId?: string; myPengawasData?: JadwalUjian[]; onBack: () => void }

/** Where one session is run: its token, its students as they work, and its papers. */
export default function CbtProctorMonitoringView({ initialJadwalId, guruId, myPengawasData = [], onBack }: Props) {
  // The prop only sets the starting session. Later the select moves the id, so a parent that wants
  // another session must remount this view with a new key.
  const [id, choose] = useState(initialJadwalId)
  // The session is read by id and not taken from myPengawasData, which merely fills the select.
  // The Desk's key below drops the search text and any open dialog when the id changes, so nothing
  // carries over to the next session.
  const session = useQuery(cbtQueries.session(id))
  const viewer = useExamViewer()
  return (
    <section>
      <header className="flex flex-wrap items-center gap-2 border-b p-2">
        <IconButton icon={ArrowLeft} label="Kembali" onClick={onBack} />
        <h2 className="mr-auto text-lg font-semibold">Meja Pengawas CBT</h2>
        {myPengawasData.length > 1 && (
          <Select
            aria-label="Sesi yang diawasi"
            className="sm:w-96"
            value={id}
            onChange={choose}
            options={myPengawasData.map((jadwal) => ({ value: jadwal.id, label: jadwal.nama_sesi }))}
          />
        )}
      </header>
      {session.data ? (
        <Desk
          key={id}
          jadwal={session.data}
          mayTransfer={viewer.isManager || ownsSession(session.data, guruId ?? viewer.guruId)}
        />
      ) : (
        <Reading query={session} name="Sesi ujian" />
      )}
    </section>
  )
}

function Desk({ jadwal, mayTransfer }: { jadwal: JadwalUjian; mayTransfer: boolean }) {
  const { status } = jadwal
  const isOpen = status !== 'COMPLETED'
  // The hook stands first on purpose: behind isOpen && it would be skipped once a session is
  // completed, and the order of hooks would change between renders.
  const mayRun = !useIsOnlooker(jadwal) && isOpen
  const students = useQuery(cbtQueries.watched(jadwal))
  const [actions, forStudent] = [useSessionActions(), useParticipantActions(jadwal.id)]
  const [search, setSearch] = useState('')
  const isPhone = useIsPhoneFrame()
  // A string names a paper, an object is the student whose evidence is shown, and undefined means
  // closed. One state for both keeps two dialogs from being open together.
  const [dialog, open] = useState<keyof typeof papers | ExamParticipant>()
  const Paper = typeof dialog === 'string' && papers[dialog]
  const { roomCode, rombel, mapel } = getSessionRoomLabels(jadwal)
  // Groups students by full name, so that a second entry under a name tells the card that there is
  // a namesake to distinguish.
  const bearers = groupBy(students.data ?? [], ({ Siswa }) => Siswa.nama_lengkap)
  // Undefined until the participants are read; the pause warning below therefore turns it into a
  // boolean first.
  const count = (wanted: string) => students.data?.filter((one) => one.status === wanted).length
  // Grades can be sent on by a manager or the session's owner, and not from a draft. The other
  // papers are offered in any status, to onlookers too.
  const offered = (Object.keys(papers) as (keyof typeof papers)[]).filter(
    (name) => name !== 'Transfer Rapor' || (mayTransfer && status !== 'DRAFT'),
  )

  // Conditions that fail leave false in the array, and the filter removes it. A draft thus gets a
  // new token but cannot be completed, and a completed session keeps just its papers.
  const tools = [
    mayRun &&
      status !== 'DRAFT' && { label: 'Selesaikan Sesi', icon: CircleCheck, onClick: () => actions.complete(jadwal) },
    mayRun && { label: 'Token Baru', icon: RefreshCw, onClick: () => actions.renewToken(jadwal) },
    ...offered.map((name) => ({ label: name, icon: icons[name], onClick: () => open(name) })),
  ].filter((tool) => !!tool)
  // Built once and placed in one of two spots, beside the token on a phone or below it elsewhere.
  // Activating is offered for a draft and a paused session, pausing for an active one.
  const buttons = (
    <div className="flex flex-wrap gap-2">
      {mayRun && status !== 'ACTIVE' && (
        <AppButton size={isPhone ? 'default' : 'sm'} onClick={() => actions.activateInTime(jadwal)}>
          Aktifkan Sesi
        </AppButton>
      )}
      {mayRun && status === 'ACTIVE' && (
        <AppButton size={isPhone ? 'default' : 'sm'} variant="outline" onClick={() => actions.pause(jadwal)}>
          Jeda
        </AppButton>
      )}
      {isPhone ? (
        <ListTools tools={tools} />
      ) : (
        tools.map(({ label, onClick }) => (
          <AppButton key={label} size="sm" variant="outline" onClick={onClick}>
            {label}
          </AppButton>
        ))
      )}
    </div>
  )

  // On a phone, the subtitle drops parts that the session's name already contains: under
  // "Matematika 7A" the subject "Matematika" is left out. FailedRead is shown only when older rows
  // exist, to say that the latest state could not be read while the table keeps the old one.
  return (
    <>
      <div className="grid gap-2 border-b px-gutter py-2 lg:gap-3 lg:px-4 lg:py-3">
        <div className="flex flex-wrap justify-between gap-x-3 gap-y-2">
          <div className="grow basis-64">
            <h3 className="font-semibold">
              {jadwal.nama_sesi} <Badge variant={sessionStates[status].variant}>{sessionStates[status].label}</Badge>
            </h3>
            <p className="text-sm text-muted">
              {[mapel, rombel, roomCode, formatTanggal(jadwal.tanggal_mulai), timeSpanOf(jadwal)]
                .filter((part) => part && !(isPhone && jadwal.nama_sesi.includes(part)))
                .join(' • ')}
            </p>
            {students.data && (
              <p className="mt-1 text-sm">
                {students.data.length} peserta: {count('IN_PROGRESS')} mengerjakan, {count('FINISHED')} selesai,{' '}
                {count('DISQUALIFIED')} diskualifikasi, {count('STANDBY')} belum masuk
              </p>
            )}
          </div>
          {isOpen && (
            <p className="rounded-md bg-work-soft px-4 py-2 text-sm text-work-ink max-lg:px-2 max-lg:py-0.5 max-lg:text-xs">
              {isPhone ? 'Token' : 'Token Masuk Siswa'}
              <b className="block font-mono text-2xl tracking-widest select-all max-lg:text-lg/tight max-lg:tracking-normal">
                {jadwal.token_ujian || '------'}
              </b>
            </p>
          )}
          {isPhone && buttons}
        </div>
        {!isPhone && buttons}
        {mayRun && status === 'PAUSED' && !!count('IN_PROGRESS') && (
          <AppAlert variant="warning" size="sm">
            Waktu siswa yang terputus tetap berjalan selama jeda. Pilih <b>Izinkan Masuk Kembali</b> agar sisa waktunya
            tersimpan.
          </AppAlert>
        )}
        {students.data && <FailedRead query={students} name="Keadaan terbaru peserta" />}
      </div>
      <Table
        data={students}
        name="Peserta"
        emptyMessage="Tidak ada peserta"
        matches={({ Siswa }) => mentions(search, `${Siswa.nama_lengkap} ${Siswa.nis}`)}
        toolbarLeft={
          <AppInput
            type="search"
            className="lg:w-72"
            aria-label="Cari peserta"
            placeholder="Cari nama atau NIS..."
            value={search}
            onChange={({ target }) => setSearch(target.value)}
          />
        }
        columns={participantColumns}
        card={(peserta) => (
          <ParticipantCard peserta={peserta} hasNamesake={!!bearers.get(peserta.Siswa.nama_lengkap)?.[1]} />
        )}
        actions={(peserta) => {
          // Any status but STANDBY counts as begun, so finished and disqualified students do too.
          const hasBegun = peserta.status !== 'STANDBY'
          return (
            <RowActions
              name={peserta.Siswa.nama_lengkap}
              actions={[
                mayRun &&
                  hasBegun && {
                    label: peserta.status === 'DISQUALIFIED' ? 'Buka Blokir' : 'Izinkan Masuk Kembali',
                    icon: LogIn,
                    // Lifting a block and letting a student back in are the same call; the label
                    // alone differs.
                    onClick: () => forStudent.reconnect(peserta),
                  },
                mayRun &&
                  !hasBegun &&
                  !peserta.dispensasi_terlambat && {
                    label: 'Dispensasi Terlambat',
                    icon: ClockPlus,
                    // Offered just before a student begins, and gone once the dispensation is
                    // recorded.
                    onClick: () => forStudent.admitLate(peserta),
                  },
                hasBegun && { label: 'Bukti Forensik', icon: FileSearch, onClick: () => open(peserta) },
                mayRun &&
                  (hasBegun || !!peserta.waktu_mulai) && {
                    label: 'Ulang dari Nol',
                    icon: RotateCcw,
                    isDanger: true,
                    // A student back on STANDBY may still carry a start time, so waktu_mulai is
                    // checked as well; otherwise such an attempt could not be wiped.
                    onClick: () => forStudent.retake(peserta),
                  },
              ]}
            />
          )
        }}
      />
      <OnDemand>
        {Paper && <Paper jadwal={jadwal} onClose={() => open(undefined)} />}
        {typeof dialog === 'object' && (
          <CbtForensicEvidenceModal jadwal={jadwal} peserta={dialog} onClose={() => open(undefined)} />
        )}
      </OnDemand>
    </>
  )
}
