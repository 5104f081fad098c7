/*
 * Draws the rooms of an exam for those who supervise it, in three ways: full rows for one day and
 * time, compact rows for an overview, and papers that unfold into their rooms. All take the same
 * rooms and board, and hand the board down to shared pieces for token, status and buttons. A board
 * without actions still lets its user watch a room and copy a token, but shows nothing that
 * changes a session. The tables give way to unfolding cards on a phone, which carry the buttons
 * themselves.
 */
import { Check, Copy, Pause, RefreshCw, Trash2 } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useIsMobile } from '@/core/breakpoints'
import { copyText } from '@/core/clipboard'
import { gradeColour, subjectOf } from '@/exams/desk/rules'
import type { JadwalUjian } from '@/exams/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Table } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge } from '@/ui/feedback/Badge'

import { RoomButton } from './RoomButton'
import type { BoardActions } from './useBoardActions'

/**
 * The session itself with what has been read from it for display. The whole object is also spread
 * into RoomButton, so a field that seems unread here may be needed there.
 */
export type BoardRoom = {
  id: string
  jadwal: JadwalUjian
  roomCode: string
  rombel: string
  tingkat: number
  when: string
}
/** Who only looks on has no actions. */
type Board = { actions?: BoardActions; onWatch: (jadwalId: string) => void }

/**
 * Holds just the states before the end. A finished session has no entry, which statusOf relies on
 * for its fallback and exceptionOf avoids by asking only for DRAFT and PAUSED.
 */
const badges: Record<string, React.ReactNode> = {
  ACTIVE: (
    <Badge variant="success">
      <span aria-hidden className="animate-pulse">
        ●
      </span>{' '}
      LIVE
    </Badge>
  ),
  DRAFT: <Badge>DRAFT</Badge>,
  PAUSED: <Badge variant="warning">DIJEDA</Badge>,
}
/**
 * Takes a list so that one sum serves a whole paper as well as a single row, which passes its room
 * as a list of one.
 */
const studentsIn = (rooms: BoardRoom[]) => rooms.reduce((sum, { jadwal }) => sum + jadwal._count.Peserta, 0)
/**
 * Several states may be given and count together, as COMPLETED and FINISHED do for the done ones.
 */
const countOf = (rooms: BoardRoom[], ...states: string[]) =>
  rooms.filter(({ jadwal }) => states.includes(jadwal.status)).length
const Below = ({ children }: { children: React.ReactNode }) => <p className="text-xs text-muted">{children}</p>

export function Counts({ rooms }: { rooms: BoardRoom[] }) {
  // The order here is the order on screen, and a count of 0 is left out: with 3 running and 1
  // paused there are two badges. A room in a state not listed is in no count.
  const counts = [
    [countOf(rooms, 'ACTIVE'), 'Live', 'success'],
    [countOf(rooms, 'DRAFT'), 'Menunggu', 'neutral'],
    [countOf(rooms, 'PAUSED'), 'Dijeda', 'warning'],
    [countOf(rooms, 'COMPLETED', 'FINISHED'), 'Selesai', 'info'],
  ] as const
  return (
    <span className="inline-flex flex-wrap gap-1">
      {counts.map(
        ([n, word, variant]) =>
          n > 0 && (
            <Badge key={word} variant={variant}>
              {n} {word}
            </Badge>
          ),
      )}
    </span>
  )
}

/**
 * Spread into every RoomButton of this module, so that rows and cards have the same label and
 * hint.
 */
const plan = { hint: 'Klik untuk melihat lokasi di denah kampus', label: 'Lokasi Ruang' }
/**
 * Whatever has no badge of its own is shown as done, so a new state needs an entry in badges or it
 * will read SELESAI.
 */
const statusOf = ({ status }: JadwalUjian) => badges[status] ?? <Badge variant="info">SELESAI</Badge>
/**
 * An empty name counts as none and gives the warning, which exceptionOf also puts on the folded
 * card.
 */
const supervisorOf = ({ setting_keamanan: { pengawas_1_nama: name } }: JadwalUjian) =>
  name ? `👤 ${name}` : <span className="text-warning-ink">⚠️ Belum diplot</span>

function Token({ jadwal: { id, token_ujian }, actions }: Pick<Board, 'actions'> & { jadwal: JadwalUjian }) {
  // Keeps the copied token, not a mere yes: after a renewal the new token differs from it, and the
  // tick turns back into the copy icon without any reset.
  const [copied, setCopied] = useState<string>()
  // Without actions there is no renewal and its button is left out. The write is shared by the
  // rows, so while one renewal runs all their buttons are disabled, but only the one whose session
  // id was sent is spinning.
  const renewal = actions?.newToken
  // The tick is set only once the copying has succeeded; a refusal ends in a toast and leaves the
  // icon as it was.
  const copy = () =>
    copyText(token_ujian).then(
      () => setCopied(token_ujian),
      () => toast.error('Gagal menyalin token'),
    )
  return (
    <div className="flex items-center font-mono">
      {token_ujian || '------'}
      <IconButton small label="Salin Token" icon={copied === token_ujian ? Check : Copy} onClick={() => void copy()} />
      {renewal && (
        <IconButton
          small
          label="Acak Ulang Token"
          icon={RefreshCw}
          className={renewal.isPending && renewal.variables === id ? 'animate-spin' : ''}
          disabled={renewal.isPending}
          onClick={() => renewal.mutate(id)}
        />
      )}
    </div>
  )
}

/**
 * What is offered follows the state: a draft can be started, a running session paused, and any
 * other has neither button. Watching is there in each case. WatchOrRemove is declared further
 * down, which works because it is looked up when this renders, not when the module loads.
 */
const Controls = ({ jadwal, actions, onWatch }: Board & { jadwal: JadwalUjian }) => (
  <div className="flex items-center justify-end gap-1">
    {actions && jadwal.status === 'DRAFT' && (
      <AppButton
        variant="outline"
        size="sm"
        title="Aktifkan sesi ini sekarang"
        disabled={actions.activate.isPending}
        onClick={() => actions.activate.mutate(jadwal.id)}
      >
        Aktifkan
      </AppButton>
    )}
    {actions && jadwal.status === 'ACTIVE' && (
      <IconButton
        small
        label="Jeda Sesi"
        icon={Pause}
        disabled={actions.pause.isPending}
        onClick={() => actions.pause.mutate(jadwal.id)}
      />
    )}
    <WatchOrRemove {...{ jadwal, actions, onWatch }} />
  </div>
)

/** Most rooms run, or all are done: only what still waits for somebody is marked. */
const exceptionOf = (jadwal: JadwalUjian) =>
  ['DRAFT', 'PAUSED'].includes(jadwal.status)
    ? badges[jadwal.status]
    : !jadwal.setting_keamanan.pengawas_1_nama && <span className="text-sm">{supervisorOf(jadwal)}</span>

/**
 * The folded line leaves out empty parts, so a session without a token shows no stray dot. Compact
 * cards differ in two ways: they can neither start nor pause, and their token can't be renewed,
 * since it is given no actions. Removing stays possible, as the buttons still get the whole board.
 */
function RoomCard({ room, isCompact, ...board }: Board & { room: BoardRoom; isCompact?: boolean }) {
  const { jadwal, rombel, roomCode } = room
  // Needs its capital letter: JSX would take a lower-case name for an HTML tag. Both candidates
  // accept the same props, so one line below serves either.
  const Buttons = isCompact ? WatchOrRemove : Controls
  return (
    <UnfoldingCard
      title={rombel}
      badge={exceptionOf(jadwal)}
      line={[roomCode, jadwal.token_ujian, subjectOf(jadwal)].filter(Boolean).join(' • ')}
    >
      <div className="flex items-center gap-2">
        <RoomButton {...room} {...plan} />
        <span className="min-w-0 grow">{supervisorOf(jadwal)}</span>
        {statusOf(jadwal)}
      </div>
      <div className="flex flex-wrap items-center gap-1">
        {studentsIn([room])} Siswa • <Token jadwal={jadwal} actions={isCompact ? undefined : board.actions} />
      </div>
      <div className="flex items-center justify-end gap-1">
        <Buttons jadwal={jadwal} {...board} />
      </div>
    </UnfoldingCard>
  )
}

/** The rooms of one day and time. */
export function RoomRows({ rooms, ...board }: Board & { rooms: BoardRoom[] }) {
  // On a phone the table gets no actions of its own, because RoomCard already ends with the same
  // buttons.
  const isMobile = useIsMobile()
  return (
    <Table
      data={rooms}
      compact
      rowClassName={({ jadwal }) => jadwal.status === 'ACTIVE' && 'bg-success-soft'}
      columns={[
        { key: '_no', label: 'No', render: (_, __, n) => n + 1 },
        {
          key: 'roomCode',
          label: 'Ruang',
          className: 'w-px',
          // The full room object goes in with the shared hint and label, not only the code in this
          // column.
          render: (_, room) => <RoomButton {...room} {...plan} />,
        },
        {
          key: 'rombel',
          label: 'Rombel',
          className: 'w-px',
          render: (rombel, { tingkat }) => <span title={`Kelas ${tingkat}`}>{rombel}</span>,
        },
        {
          key: '_subject',
          label: 'Mata Pelajaran',
          className: 'w-2/5 max-w-0 truncate',
          // The column is cut off where space is short, so the hover text adds what the cell has
          // no room for: the paper's code and the minutes.
          render: (_, { jadwal }) => (
            <span title={`${jadwal.BankSoal?.kode_bank || 'Bank Soal'} • ${jadwal.durasi_menit} menit`}>
              {subjectOf(jadwal)}
            </span>
          ),
        },
        {
          key: '_staff',
          label: 'Pengawas',
          className: 'w-3/5 max-w-0 truncate',
          // The name alone goes into the hover text, since a long one is truncated. A title takes
          // no null, hence the undefined.
          render: (_, { jadwal }) => (
            <span title={jadwal.setting_keamanan.pengawas_1_nama ?? undefined}>{supervisorOf(jadwal)}</span>
          ),
        },
        {
          key: '_token',
          label: 'Token',
          // The actions alone decide whether a renewal button appears; a mere onlooker gets the
          // token and the copy button.
          render: (_, { jadwal }) => <Token jadwal={jadwal} actions={board.actions} />,
        },
        { key: '_students', label: 'Siswa', align: 'right', render: (_, room) => studentsIn([room]) },
        {
          key: '_status',
          label: 'Status',
          render: (_, { jadwal }) => statusOf(jadwal),
        },
      ]}
      card={(room) => <RoomCard room={room} {...board} />}
      actions={!isMobile && (({ jadwal }) => <Controls jadwal={jadwal} {...board} />)}
    />
  )
}

/** All rooms at a glance, without their controls. */
export function CompactRows({ rooms, ...board }: Board & { rooms: BoardRoom[] }) {
  // As in RoomRows, the buttons of a row are dropped on a phone in favour of those inside the
  // card.
  const isMobile = useIsMobile()
  return (
    <Table
      data={rooms}
      compact
      columns={[
        { key: '_no', label: 'No', render: (_, __, n) => n + 1 },
        {
          key: 'roomCode',
          label: 'Ruang',
          // The colour stands for the grade, which has no column here.
          render: (code, { tingkat }) => <Badge className={gradeColour(tingkat)}>{code}</Badge>,
        },
        {
          key: 'rombel',
          label: 'Rombel',
        },
        { key: '_subject', label: 'Mata Pelajaran', render: (_, { jadwal }) => subjectOf(jadwal) },
        {
          key: '_staff',
          label: 'Pengawas',
          // A missing supervisor is a plain dash here, while the full rows and the cards warn of
          // it.
          render: (_, { jadwal }) => `👤 ${jadwal.setting_keamanan.pengawas_1_nama || '-'}`,
        },
        { key: '_token', label: 'Token', className: 'font-mono', render: (_, { jadwal }) => jadwal.token_ujian || '-' },
        { key: '_students', label: 'Siswa', render: (_, room) => studentsIn([room]) },
        {
          key: '_status',
          label: 'Status',
          render: (_, { jadwal }) => statusOf(jadwal),
        },
      ]}
      card={(room) => <RoomCard isCompact room={room} {...board} />}
      actions={
        !isMobile &&
        (({ jadwal }) => (
          <div className="flex items-center gap-1">
            <WatchOrRemove {...board} jadwal={jadwal} />
          </div>
        ))
      }
    />
  )
}

/**
 * The part of the buttons that every view shares. Watching needs no rights and is always drawn;
 * removing needs actions and goes through askToRemove with the whole session, where starting and
 * pausing send just its id.
 */
const WatchOrRemove = ({ jadwal, actions, onWatch }: Board & { jadwal: JadwalUjian }) => (
  <>
    <AppButton
      variant="outline"
      size="sm"
      title="Buka Layar Pengawasan Penuh Ruangan Ini"
      onClick={() => onWatch(jadwal.id)}
    >
      Pantau
    </AppButton>
    {actions && (
      <IconButton
        small
        label="Hapus Sesi Ujian"
        icon={Trash2}
        disabled={actions.remove.isPending}
        onClick={() => void actions.askToRemove(jadwal)}
      />
    )}
  </>
)

/**
 * Each inner list is the rooms of one paper and must hold at least one. Its bank_soal_id is both
 * the React key and the mark of the open entry, so a paper may appear in one list only: two lists
 * with the same id would share a key and unfold together.
 */
export function BankRows({ banks, ...board }: Board & { banks: BoardRoom[][] }) {
  // A single id, so opening one paper closes the one before; undefined means that all are closed.
  const [openId, open] = useState<string>()
  if (!banks.length) return null
  return (
    <div className="card divide-y">
      {banks.map((rooms, n) => {
        // The first room speaks for the paper: subject, code, teacher and minutes are read from
        // it, while students and states are counted over all the rooms.
        const { jadwal } = rooms[0]!
        const { BankSoal: bank, bank_soal_id: id } = jadwal
        // Serves the button that starts all rooms of the paper: it shows this number and
        // disappears once no draft is left.
        const waiting = countOf(rooms, 'DRAFT')
        const isOpen = openId === id
        // A phone tells the rest of an open one alone.
        const extra = isOpen ? '' : 'max-md:hidden'
        // Grades are listed once each and sorted as numbers, because a plain sort compares text
        // and would put 10 before 7. The minutes come from the session, then from the paper, and
        // are 60 if neither has any.
        return (
          <div key={id} className="grid gap-3 px-3 py-2 text-sm">
            <div className="grid grid-cols-[1fr_auto] items-center gap-x-3 gap-y-1 md:grid-cols-[2fr_2fr_1fr_1fr_1.5fr_8rem]">
              <div className="max-md:col-span-2">
                {n + 1}. <b>{subjectOf(jadwal)}</b>{' '}
                {[...new Set(rooms.map(({ tingkat }) => tingkat))]
                  .sort((a, b) => a - b)
                  .map((grade) => (
                    <Badge key={grade} className={gradeColour(grade)}>
                      Kelas {grade}
                    </Badge>
                  ))}
                <div className={extra}>
                  <Below>{bank?.judul}</Below>
                </div>
              </div>
              <div className={extra}>
                {bank?.kode_bank || '-'}
                <Below>👤 {bank?.Guru?.nama_guru || 'Tim Guru MGMP'}</Below>
              </div>
              <div className={extra}>
                {jadwal.durasi_menit || bank?.alokasi_menit || 60} Menit<Below>{bank?.jumlah_soal ?? 0} Butir PG</Below>
              </div>
              <div className={extra}>
                {rooms.length} Ruang<Below>{studentsIn(rooms)} Siswa</Below>
              </div>
              <Counts rooms={rooms} />
              <AppButton
                variant="outline"
                size="sm"
                aria-expanded={isOpen}
                onClick={() => open(isOpen ? undefined : id)}
              >
                {isOpen ? 'Tutup' : `Rombel (${rooms.length})`}
              </AppButton>
            </div>
            {isOpen && (
              <div className="grid gap-2 md:grid-cols-2 xl:grid-cols-3">
                <div className="col-span-full flex flex-wrap items-center justify-between gap-2 font-medium">
                  Daftar Rombel & Ruangan yang Mengikuti Ujian Mapel Ini:
                  {board.actions && waiting > 0 && (
                    <AppButton
                      variant="outline"
                      size="sm"
                      disabled={board.actions.isBusy}
                      onClick={() =>
                        void board.actions?.activateAll(
                          rooms.map((room) => room.jadwal),
                          `Aktifkan Seluruh ${waiting} Ruang Mapel ${subjectOf(jadwal)}?`,
                        )
                      }
                    >
                      Aktifkan ({waiting})
                    </AppButton>
                  )}
                </div>
                {rooms.map((room) => (
                  <div
                    key={room.id}
                    className={`flex items-center gap-2 rounded-md p-2 ${room.jadwal.status === 'ACTIVE' ? 'bg-success-soft' : 'bg-sunken'}`}
                  >
                    <Badge className={gradeColour(room.tingkat)}>{room.roomCode}</Badge>
                    <div className="grow">
                      {room.rombel}
                      <Below>{studentsIn([room])} Siswa</Below>
                    </div>
                    <WatchOrRemove {...board} jadwal={room.jadwal} />
                  </div>
                ))}
              </div>
            )}
          </div>
        )
      })}
    </div>
  )
}
