import { ShieldCheck, X } from 'lucide-react'
import { Suspense } from 'react'
import toast from 'react-hot-toast'

import { formatTanggal } from '@/core/dates'
import { buildWaChatLink, toWaNumber } from '@/core/links'
import { useNow } from '@/core/useNow'
import { formatJamZona } from '@/core/zoned'
import { ModuleSopTrigger } from '@/shell/embeds'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { Initial, PanelHead, PermitTypeBadge } from './PermitParts'
import {
  classOf,
  type ExitPermit,
  getPermitDuration,
  getPermitTypeBadge,
  MAX_MINUTES_OUT,
  nameOf,
  nisOf,
  overstayNotices,
} from './rules'
import { useMarkReturned, useEscalate } from './writes'

type Props = { activeOutStudents: ExitPermit[]; onCancel: (permit: ExitPermit) => void }

/** The students who are away, how long, and what can be done about it. */
export function ActiveOutStudentsPanel({ activeOutStudents, onCancel }: Props) {
  const actions = (permit: ExitPermit) => <FollowUp permit={permit} onCancel={() => onCancel(permit)} />
  return (
    <Card>
      <PanelHead
        title="Daftar Siswa Sedang di Luar"
        text="Monitoring real-time keberadaan siswa dan tindakan kepulangan"
      >
        <Suspense>
          <ModuleSopTrigger moduleKey="piket" buttonLabel="📜 SOP Perizinan" />
        </Suspense>
        <Badge>{activeOutStudents.length} Siswa di Luar</Badge>
      </PanelHead>
      <Table
        data={activeOutStudents}
        columns={[
          ...columns,
          {
            key: 'actions',
            label: 'Aksi Kepulangan & Penindakan',
            className: 'py-1',
            render: (_, row) => actions(row),
          },
        ]}
        card={(permit) => (
          <div className="grid grid-cols-1 gap-1">
            <p className="flex items-start justify-between gap-2 font-semibold">
              {nameOf(permit)} <Duration permit={permit} />
            </p>
            <p className="line-clamp-2 text-sm text-muted">
              {classOf(permit)} • {getPermitTypeBadge(permit.tipe_izin).label} {formatJamZona(permit.jam_keluar)} •{' '}
              {permit.alasan}
            </p>
            {actions(permit)}
          </div>
        )}
        emptyMessage={
          <Notice
            icon={ShieldCheck}
            title="Semua Siswa Terjaga di Sekolah"
            text="Tidak ada siswa yang terdeteksi sedang berada di luar kelas atau keluar lingkungan sekolah saat ini."
          />
        }
      />
    </Card>
  )
}

const columns: TableColumn<ExitPermit>[] = [
  {
    key: '_siswa',
    label: 'Siswa / Kelas',
    className: 'min-w-60 py-2 whitespace-normal',
    render: (_, row) => <Student permit={row} />,
  },
  { key: 'tipe_izin', label: 'Tipe Izin', render: (type) => <PermitTypeBadge type={type} /> },
  {
    key: 'alasan',
    label: 'Alasan Keluar',
    className: 'w-56 min-w-56 py-2 text-sm whitespace-normal 2xl:w-72',
    render: (text) => `"${text}"`,
  },
  {
    key: 'jam_keluar',
    label: 'Keluar Sejak',
    render: (moment) => (
      <>
        {formatJamZona(moment)}
        <p className="text-sm text-muted">{formatTanggal(moment, { day: 'numeric', year: undefined })}</p>
      </>
    ),
  },
  { key: '_durasi', label: 'Durasi Keluar', render: (_, row) => <Duration permit={row} /> },
]

const Student = ({ permit }: { permit: ExitPermit }) => (
  <div className="flex items-center gap-2.5">
    <Initial name={nameOf(permit)} />
    <div>
      <p className="font-semibold">{nameOf(permit)}</p>
      <p className="text-sm font-normal text-muted">
        NIS: {nisOf(permit)} • <span className="whitespace-nowrap">{classOf(permit)}</span>
      </p>
    </div>
  </div>
)

/** Nobody waits for a student who has gone home. */
const Duration = ({ permit }: { permit: ExitPermit }) => (
  <PermitDurationBadge
    jamKeluar={permit.jam_keluar}
    maxMinutes={permit.tipe_izin === 'PULANG_AWAL' ? Infinity : undefined}
  />
)

const levels = {
  OVERSTAY: { variant: 'rose', circle: '🔴' },
  WARNING: { variant: 'amber', circle: '🟡' },
  NORMAL: { variant: 'emerald', circle: '🟢' },
} as const

function PermitDurationBadge({ jamKeluar, maxMinutes = MAX_MINUTES_OUT }: { jamKeluar: string; maxMinutes?: number }) {
  const { text, level } = getPermitDuration(jamKeluar, useNow(15_000), maxMinutes)
  const isOver = level === 'OVERSTAY'
  return (
    <Badge variant={levels[level].variant} className={isOver ? 'motion-safe:animate-pulse' : undefined}>
      <span aria-hidden>{levels[level].circle}</span> {isOver ? `${text} (OVERSTAY)` : text}
    </Badge>
  )
}

function write({ phone, missing, text }: ReturnType<typeof overstayNotices>['student']) {
  if (phone && toWaNumber(phone)) window.open(buildWaChatLink(phone, text), '_blank', 'noopener')
  else toast.error(missing)
}

function FollowUp({ permit, onCancel }: { permit: ExitPermit; onCancel: () => void }) {
  const returned = useMarkReturned()
  const escalate = useEscalate()
  const { student, parents } = overstayNotices(permit)
  return (
    <div className="flex flex-wrap items-center gap-y-0.5">
      <AppButton
        size="xs"
        variant="ecosystemSubtle"
        isLoading={returned.isPending}
        onClick={() => returned.mutate({ id: permit.id, name: nameOf(permit) })}
      >
        Catat Kembali
      </AppButton>
      <AppButton size="xs" variant="ghost" title="Kirim Pesan Teguran WA Siswa" onClick={() => write(student)}>
        WA Siswa
      </AppButton>
      <AppButton size="xs" variant="ghost" title="Kirim Notifikasi WA Orang Tua" onClick={() => write(parents)}>
        WA Ortu
      </AppButton>
      <AppButton
        size="xs"
        variant="ghost"
        title="Eskalasi Kasus ke BK / Kesiswaan"
        isLoading={escalate.isPending}
        disabled={escalate.isSuccess}
        onClick={() => escalate.mutate(permit)}
      >
        BK
      </AppButton>
      <IconButton
        small
        label={`Batalkan izin ${nameOf(permit)}`}
        title="Batalkan Izin Ini"
        icon={X}
        onClick={onCancel}
      />
    </div>
  )
}
