/*
 * Draws the staffing of exam sessions as two tables, one with a row per room and a column per
 * slot, the other with a row per session. Both keep no staffing of their own: what a cell shows is
 * the saved session with `drafts` laid over it, and a change goes out through `apply` and comes
 * back as new `drafts`. Both hand their cells to `Staffing`, which holds the selects, and both
 * tint rows and blank sessions through the same helpers. A session for which `hasBegun` holds is
 * still shown, but its selects are disabled and blanking passes it over.
 */
import { ClipboardList, Eraser, FileText } from 'lucide-react'
import { lazy, useState } from 'react'

import { formatHariTanggal } from '@/core/dates'
import { gradeColour, subjectOf } from '@/exams/desk/rules'
import { hasBegun, type JadwalUjian } from '@/exams/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import type { SelectOption } from '@/ui/select/options'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { draftOf, isStaffed, NOBODY, parseSessionRoom, placeOf, type Drafts } from './drafts'
import { RoomButton } from './RoomButton'
import { hoursOf, slotOf } from './slots'

/**
 * Declared once at module level, since a `lazy` call inside a component would make a new component
 * on each render and lose the state of the open paper. The code of each paper is fetched when it
 * is first rendered.
 */
const CbtBeritaAcaraModal = lazy(() => import('@/exams/papers/CbtBeritaAcaraModal'))
const CbtDaftarHadirModal = lazy(() => import('@/exams/papers/CbtDaftarHadirModal'))

/**
 * `drafts` and `clashes` go by session id. What goes into `apply` is the whole draft of each
 * changed session, not only the changed field, so callers spread the present draft first.
 */
type Plotting = {
  drafts: Drafts
  apply: (changes: Drafts) => void
  clashes: Set<string>
  hasProctors: boolean
  options: SelectOption<string>[]
}

const NONE = 'Tidak ada sesi ujian pada filter ini.'
const plan = { hint: 'Klik untuk melihat posisi ruang di Denah Kampus', label: 'Ploting Ruang' }
/**
 * The outer keys are the values of `view` in `Staffing`, and the `_id` keys are those of `NOBODY`.
 * A field added there needs a placeholder in both views.
 */
const texts = {
  room: {
    pengawas_1_id: 'Pilih Pengawas 1...',
    proktor_id: 'Opsional (Proktor/P2)...',
    clash: 'Bentrok jam di ruang lain!',
  },
  list: {
    pengawas_1_id: 'Pilih Pengawas Ruang...',
    proktor_id: 'Opsional (Tanpa Proktor)...',
    clash: 'Guru ini bentrok jam dengan ruang lain!',
  },
}

/**
 * Other grades get `bg-sunken` in `RoomView`.
 */
const gradeTints: Record<number, string> = { 10: 'bg-info-tint', 11: 'bg-success-tint', 12: 'bg-warning-tint' }

/**
 * A clash outranks an unsaved change, and one such session is enough to tint a whole room. With
 * neither, the result is falsy, which lets `RoomView` fall back to the tint of the grade.
 */
const tintOf = (items: JadwalUjian[], { clashes, drafts }: Plotting) =>
  items.some(({ id }) => clashes.has(id)) ? 'bg-rose-soft' : items.some(({ id }) => drafts[id]) && 'bg-indigo-soft'

/**
 * Blanks by drafting empty ids, which outrank the saved ones. A drafted room survives: `{
 * ruang_ujian: 'R.02', pengawas_1_id: 'a' }` becomes `{ ruang_ujian: 'R.02', pengawas_1_id: '',
 * proktor_id: '' }`. Sessions without staff are left out, so that they don't turn into unsaved
 * changes.
 */
const clear = (items: JadwalUjian[], { drafts, apply }: Plotting) =>
  apply(
    Object.fromEntries(
      items
        .filter((jadwal) => !hasBegun(jadwal) && isStaffed(draftOf(jadwal, drafts)))
        .map((jadwal) => [jadwal.id, { ...drafts[jadwal.id], ...NOBODY }]),
    ),
  )

/**
 * Each room holds at least one session, since its row takes code, class and grade from the first.
 */
type RoomProps = Plotting & {
  rooms: [JadwalUjian, ...JadwalUjian[]][]
  slots: string[]
  onCopy: (items: JadwalUjian[], roomCode: string) => void
}

/** A day's rooms against its slots. */
export function RoomView({ rooms, slots, onCopy, ...plotting }: RoomProps) {
  // The id comes from `placeOf` rather than the room code, because grades that share the name for
  // many rooms would otherwise get the same id.
  const rows = rooms.map((items) => ({ ...parseSessionRoom(items[0]), id: placeOf(items[0]), items }))
  const slotColumns = slots.map((slot): TableColumn<(typeof rows)[number]> => ({
    key: `_${slot}`,
    label: slot,
    // A room may have several sessions in one slot, and they are stacked. A session whose `slotOf`
    // equals none of `slots` appears in no column, though the row's buttons still act on it, as
    // they take all `items`.
    render: (_: unknown, { items }: (typeof rows)[number]) => {
      const held = items.filter((jadwal) => slotOf(jadwal) === slot)
      if (!held.length) return <span className="text-muted">— Tidak Ada Ujian —</span>
      return held.map((jadwal) => (
        <div key={jadwal.id}>
          <p className="mt-1 w-44 truncate text-xs text-muted">{subjectOf(jadwal, 'Mapel Umum')}</p>
          <Staffing {...plotting} jadwal={jadwal} view="room" />
        </div>
      ))
    },
  }))
  return (
    <Table
      data={rows}
      rowClassName={({ items, tingkat }) => tintOf(items, plotting) || (gradeTints[tingkat] ?? 'bg-sunken')}
      emptyMessage={NONE}
      compact
      columns={[
        { key: '_no', label: 'No', render: (_, __, n) => n + 1 },
        {
          key: 'roomCode',
          label: 'Ruang',
          render: (_, room) => (
            <>
              <RoomButton {...room} {...plan} />
              <p className="mt-1 text-xs whitespace-nowrap">{room.rombel}</p>
            </>
          ),
        },
        ...slotColumns,
      ]}
      actions={({ items, roomCode }) => (
        <div className="grid gap-1">
          <AppButton
            variant="outline"
            size="sm"
            title={`Salin pengawas Sesi 1 ke seluruh sesi berikutnya di ${roomCode}`}
            onClick={() => onCopy(items, roomCode)}
          >
            Salin Seharian
          </AppButton>
          <AppButton
            variant="ghost"
            size="sm"
            title={`Kosongkan pengawas untuk seluruh sesi di ${roomCode}`}
            onClick={() => clear(items, plotting)}
          >
            Kosongkan
          </AppButton>
        </div>
      )}
    />
  )
}

/**
 * Lists the sessions one by one in the order given, and adds the two printable papers. One `paper`
 * state serves both: it pairs the component to draw with its session, so opening one replaces the
 * other, and `undefined` closes it.
 */
export function SessionView({ sessions, ...plotting }: Plotting & { sessions: JadwalUjian[] }) {
  const rows = sessions.map((jadwal) => ({ ...parseSessionRoom(jadwal), id: jadwal.id, jadwal }))
  // Not in a row: a phone that is turned for signing draws its rows anew.
  const [paper, show] = useState<{ Paper: typeof CbtBeritaAcaraModal; jadwal: JadwalUjian }>()
  return (
    <>
      <Table
        data={rows}
        rowClassName={({ jadwal }) => tintOf([jadwal], plotting)}
        emptyMessage={NONE}
        compact
        columns={[
          { key: '_no', label: 'No', render: (_, __, n) => n + 1 },
          { key: 'roomCode', label: 'Ruang', render: (_, room) => <RoomButton {...room} {...plan} /> },
          {
            key: 'rombel',
            label: 'Rombel',
            render: (rombel, { tingkat }) => (
              <>
                <Badge className={gradeColour(tingkat)}>Kelas {tingkat}</Badge>
                <p>{rombel}</p>
              </>
            ),
          },
          {
            key: '_subject',
            label: 'Mata Pelajaran',
            render: (_, { jadwal }) => (
              <div title={jadwal.nama_sesi}>
                {subjectOf(jadwal, 'Mapel Umum')}
                <p className="text-xs text-muted">
                  Token: {jadwal.token_ujian || '-'} • {jadwal.durasi_menit} mnt
                </p>
              </div>
            ),
          },
          {
            key: '_time',
            label: 'Waktu',
            render: (_, { jadwal }) => (
              <>
                {formatHariTanggal(jadwal.tanggal_mulai)}
                <p className="text-xs text-muted">{hoursOf(jadwal)}</p>
              </>
            ),
          },
          {
            key: '_staff',
            label: 'Pengawas',
            // The same cell as in `RoomView`; `view` changes only its wording.
            render: (_, { jadwal }) => <Staffing {...plotting} jadwal={jadwal} view="list" />,
          },
        ]}
        actions={({ jadwal }) => (
          <div className="flex">
            {!hasBegun(jadwal) && isStaffed(draftOf(jadwal, plotting.drafts)) && (
              <IconButton
                label="Kosongkan pengawas untuk sesi ini"
                icon={Eraser}
                onClick={() => clear([jadwal], plotting)}
              />
            )}
            <IconButton
              label="Pratinjau & Cetak Berita Acara Ruang Ujian"
              icon={FileText}
              onClick={() => show({ Paper: CbtBeritaAcaraModal, jadwal })}
            />
            <IconButton
              label="Pratinjau & Cetak Daftar Hadir Peserta Ujian (CBT)"
              icon={ClipboardList}
              onClick={() => show({ Paper: CbtDaftarHadirModal, jadwal })}
            />
          </div>
        )}
      />
      <OnDemand>{paper && <paper.Paper jadwal={paper.jadwal} onClose={() => show(undefined)} />}</OnDemand>
    </>
  )
}

/**
 * The selects for one session. A clash is only reported below the supervisor and blocks no choice.
 * Without `hasProctors` the proctor's select is hidden, but a proctor already set stays in the
 * draft and still counts for `isStaffed`.
 */
function Staffing({
  jadwal,
  view,
  drafts,
  apply,
  clashes,
  hasProctors,
  options,
}: Plotting & { jadwal: JadwalUjian; view: keyof typeof texts }) {
  const draft = draftOf(jadwal, drafts)
  const isFixed = hasBegun(jadwal)
  // A plain function that returns an element, not a component: as a component defined here it
  // would be a new type on each render, and the select would lose its state. An empty id is shown
  // as `null`, meaning no choice. The spread keeps the session's other drafted fields when one is
  // changed.
  const select = (field: keyof typeof NOBODY, role: string) => (
    <SearchableSelect
      clearable
      disabled={isFixed}
      aria-label={`${role} ${jadwal.nama_sesi}`}
      options={options}
      placeholder={texts[view][field]}
      emptyMessage="Tidak ditemukan."
      value={draft[field] || null}
      onValueChange={(id) => apply({ [jadwal.id]: { ...drafts[jadwal.id], [field]: id } })}
    />
  )
  return (
    <div
      title={isFixed ? 'Sesi sudah dimulai atau ditandatangani. Ganti pengawas melalui Edit Jadwal.' : undefined}
      className="grid w-44 grid-cols-1 gap-1 py-1 sm:w-48 xl:w-60"
    >
      {select('pengawas_1_id', 'Pengawas')}
      {clashes.has(jadwal.id) && <p className="text-xs font-medium text-danger-ink">{texts[view].clash}</p>}
      {hasProctors && select('proktor_id', 'Proktor')}
    </div>
  )
}
