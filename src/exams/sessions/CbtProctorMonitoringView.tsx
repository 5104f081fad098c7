import { useQuery } from '@tanstack/react-query'
import { ArrowLeft, ClockPlus, FileSearch, LogIn, RotateCcw } from 'lucide-react'
import { lazy, useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { mentions } from '@/core/search'
import { cbtQueries } from '@/exams/queries'
import type { ExamParticipant, JadwalUjian } from '@/exams/rules'
import { useExamViewer, useIsOnlooker } from '@/exams/viewer'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Select } from '@/ui/controls/Select'
import { RowActions } from '@/ui/data/RowActions'
import { Table } from '@/ui/data/Table'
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

const papers = {
  'Berita Acara': CbtBeritaAcaraModal,
  'Daftar Hadir': CbtDaftarHadirModal,
  'Denah Ruang': FloorPlan,
  'Transfer Rapor': lazy(() => import('./CbtTransferRaporModal')),
}

type Props = { initialJadwalId: string; guruId?: string; myPengawasData?: JadwalUjian[]; onBack: () => void }

/** Where one session is run: its token, its students as they work, and its papers. */
export default function CbtProctorMonitoringView({ initialJadwalId, guruId, myPengawasData = [], onBack }: Props) {
  const [id, choose] = useState(initialJadwalId)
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
  const mayRun = !useIsOnlooker(jadwal) && isOpen
  const students = useQuery({ ...cbtQueries.participants(jadwal.id), refetchInterval: isOpen && 10_000 })
  const [actions, forStudent] = [useSessionActions(), useParticipantActions(jadwal.id)]
  const [search, setSearch] = useState('')
  const [dialog, open] = useState<keyof typeof papers | ExamParticipant>()
  const Paper = typeof dialog === 'string' && papers[dialog]
  const { roomCode, rombel, mapel } = getSessionRoomLabels(jadwal)
  const count = (wanted: string) => students.data?.filter((one) => one.status === wanted).length
  const offered = (Object.keys(papers) as (keyof typeof papers)[]).filter(
    (name) => name !== 'Transfer Rapor' || (mayTransfer && status !== 'DRAFT'),
  )

  return (
    <>
      <div className="grid gap-3 border-b px-gutter py-3 lg:px-4">
        <div className="flex flex-wrap justify-between gap-3">
          <div className="grow basis-64">
            <h3 className="font-semibold">
              {jadwal.nama_sesi} <Badge variant={sessionStates[status].variant}>{sessionStates[status].label}</Badge>
            </h3>
            <p className="text-sm text-muted">
              {[mapel, rombel, roomCode, formatTanggal(jadwal.tanggal_mulai), timeSpanOf(jadwal)]
                .filter(Boolean)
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
            <p className="rounded-md bg-work-soft px-4 py-2 text-sm text-work-ink">
              Token Masuk Siswa
              <b className="block font-mono text-2xl tracking-widest select-all">{jadwal.token_ujian || '------'}</b>
            </p>
          )}
        </div>
        <div className="flex flex-wrap gap-2">
          {mayRun && status !== 'ACTIVE' && (
            <AppButton size="sm" onClick={() => actions.activateInTime(jadwal)}>
              Aktifkan Sesi
            </AppButton>
          )}
          {mayRun && status === 'ACTIVE' && (
            <AppButton size="sm" variant="outline" onClick={() => actions.pause(jadwal)}>
              Jeda
            </AppButton>
          )}
          {mayRun && status !== 'DRAFT' && (
            <AppButton size="sm" variant="outline" onClick={() => actions.complete(jadwal)}>
              Selesaikan Sesi
            </AppButton>
          )}
          {mayRun && (
            <AppButton size="sm" variant="outline" onClick={() => actions.renewToken(jadwal)}>
              Token Baru
            </AppButton>
          )}
          {offered.map((name) => (
            <AppButton key={name} size="sm" variant="outline" onClick={() => open(name)}>
              {name}
            </AppButton>
          ))}
        </div>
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
            aria-label="Cari peserta"
            placeholder="Cari nama atau NIS..."
            value={search}
            onChange={({ target }) => setSearch(target.value)}
          />
        }
        columns={participantColumns}
        card={(peserta) => <ParticipantCard peserta={peserta} />}
        actions={(peserta) => {
          const hasBegun = peserta.status !== 'STANDBY'
          return (
            <RowActions
              name={peserta.Siswa.nama_lengkap}
              actions={[
                mayRun &&
                  hasBegun && {
                    label: peserta.status === 'DISQUALIFIED' ? 'Buka Blokir' : 'Izinkan Masuk Kembali',
                    icon: LogIn,
                    onClick: () => forStudent.reconnect(peserta),
                  },
                mayRun &&
                  !hasBegun &&
                  !peserta.dispensasi_terlambat && {
                    label: 'Dispensasi Terlambat',
                    icon: ClockPlus,
                    onClick: () => forStudent.admitLate(peserta),
                  },
                hasBegun && { label: 'Bukti Forensik', icon: FileSearch, onClick: () => open(peserta) },
                mayRun &&
                  (hasBegun || !!peserta.waktu_mulai) && {
                    label: 'Ulang dari Nol',
                    icon: RotateCcw,
                    isDanger: true,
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
