/*
 * Builds the column list for the register's table, together with the cells it draws. Cells that
 * allow a correction send it through `useCorrection`, which wraps one mutation, reports the
 * outcome in a toast and throws again on failure. Text cells pass that rejection on to
 * `QuickEditCell`, while the cells that change by a click swallow it. `canEdit` and `hasAll` come
 * in once for the whole list and are handed down from there.
 */
import { ArrowLeftRight, MessageCircle } from 'lucide-react'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import type { GuruBody } from '@/teachers/api'
import type { Guru } from '@/teachers/rules'
import { ActiveState } from '@/ui/controls/ActiveState'
import { AppButton } from '@/ui/controls/AppButton'
import { QuickEditCell } from '@/ui/data/QuickEditCell'
import type { TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

import { EMAIL_EMPTIED, isAccountActive, isEmail, withoutBlanks } from './rules'
import { useChangeGuru } from './writes'

// The register's columns. Those who may correct a value do so where it stands.

type Setup = { canEdit: boolean; hasAll: boolean; onNudge: (guru: Guru) => void }

/**
 * The `render` functions return components instead of calling hooks themselves, because each cell
 * needs hook state of its own and `render` is a plain function.
 */
export const guruColumns = ({ canEdit, hasAll, onNudge }: Setup): TableColumn<Guru>[] => [
  {
    key: 'nama_guru',
    label: 'Nama Guru',
    sortable: true,
    className: 'w-2/5 min-w-52 max-w-0',
    render: (_, guru) => <Name guru={guru} canEdit={canEdit} hasAll={hasAll} />,
  },
  {
    key: 'nip',
    label: 'NIP',
    sortable: true,
    render: (_, guru) => <NumberCell guru={guru} field="nip" name="NIP" canEdit={canEdit} />,
  },
  {
    key: 'active_positions',
    label: 'Jabatan / Penugasan',
    className: hasAll ? 'min-w-32 whitespace-normal' : 'max-w-60 truncate',
    // Without `hasAll` the names stand on one line, and the `title` keeps the full text that
    // `truncate` may cut off. Two positions A and B read "A, B".
    render: (positions) =>
      hasAll ? <Positions names={positions} /> : <span title={positions.join(', ')}>{positions.join(', ')}</span>,
  },
  {
    key: 'no_hp',
    label: 'No. HP',
    isExtra: true,
    render: (_, guru) => <NumberCell guru={guru} field="no_hp" name="No. HP" canEdit={canEdit} />,
  },
  { key: 'jenis_ptk', label: 'Jenis PTK', isExtra: true, render: (_, guru) => <Kind guru={guru} canEdit={canEdit} /> },
  { key: '_status', label: 'Status', render: (_, guru) => <Status guru={guru} canEdit={canEdit && hasAll} /> },
  {
    key: '_app',
    label: 'Aplikasi Mobile',
    isExtra: true,
    render: (_, guru) => <App guru={guru} onNudge={() => onNudge(guru)} />,
  },
]

type CellProps = { guru: Guru; canEdit: boolean }

/** A correction says how it went. A refused one rejects, so that its typing stays. */
function useCorrection({ id }: Guru, failed: string) {
  // Each cell calls this for itself, so `isPending` tells of that cell's own change.
  const { mutateAsync, isPending } = useChangeGuru()
  async function correct(changes: GuruBody, done: string) {
    try {
      // Awaited inside the `try`, so that the success toast waits for the answer and a failure
      // lands in the `catch`.
      await mutateAsync({ id, changes })
      toast.success(done)
    } catch (error) {
      toast.error(errorText(error, failed))
      throw error
    }
  }
  return { correct, isPending }
}

/**
 * The return type `never` tells TypeScript that nothing after a call runs. Inside the async save
 * handlers the throw becomes a rejected promise, the same outcome as a refused request, but
 * nothing is sent.
 */
function refuse(reason: string): never {
  toast.error(reason)
  throw new Error(reason)
}

function Name({ guru, canEdit, hasAll }: CellProps & { hasAll: boolean }) {
  // Two corrections, because a failed name and a failed email are reported in different words.
  const { correct: rename } = useCorrection(guru, 'Gagal memperbarui nama guru')
  const { correct: readdress } = useCorrection(guru, 'Gagal memperbarui email')

  async function saveName(nama_guru: string) {
    if (!nama_guru) refuse('Nama guru tidak boleh kosong')
    await rename({ nama_guru }, `Nama guru berhasil diperbarui menjadi ${nama_guru}`)
  }
  async function saveEmail(text: string) {
    const email = text.toLowerCase()
    // Emptiness is tested before the format, so that a cleared address gets its own message and
    // not the one about the format.
    if (!email) refuse(EMAIL_EMPTIED)
    if (!isEmail(email)) refuse('Format email tidak valid (contoh: nama@sekolah.sch.id)')
    await readdress({ email }, `Email ${guru.nama_guru} berhasil diperbarui`)
  }
  const name = (
    <QuickEditCell
      value={guru.nama_guru}
      label={`Nama ${guru.nama_guru}`}
      placeholder="Nama Guru Kosong"
      isMonospace={false}
      canEdit={canEdit}
      className="max-w-full"
      textClassName="truncate font-medium"
      onSave={saveName}
    />
  )
  // This return has to stay below the hooks, which must run in the same order on each render.
  // Without `hasAll` the cell is the name alone, with no photo or email.
  if (!hasAll) return name
  return (
    <div className="flex items-center gap-2.5">
      <PersonPhoto name={guru.nama_guru} foto={guru.foto} size="sm" />
      <div className="grid min-w-0 justify-items-start">
        {name}
        <QuickEditCell
          value={guru.User?.email}
          label={`Email ${guru.nama_guru}`}
          placeholder="Tambah Email"
          type="email"
          isMonospace={false}
          canEdit={canEdit}
          className="max-w-[calc(100%+--spacing(2))] font-normal"
          textClassName="truncate text-muted"
          onSave={saveEmail}
        />
      </div>
    </div>
  )
}

/** A number that somebody may also go without. */
function NumberCell({ guru, canEdit, field, name }: CellProps & { field: 'nip' | 'no_hp'; name: string }) {
  const { correct } = useCorrection(guru, `Gagal memperbarui ${name}`)
  return (
    <QuickEditCell
      value={guru[field]}
      label={`${name} ${guru.nama_guru}`}
      placeholder={`Tanpa ${name}`}
      type={field === 'no_hp' ? 'tel' : 'text'}
      tempBadgePrefix={field === 'nip' ? '999' : undefined}
      canEdit={canEdit}
      onSave={(text) => {
        // A NIP goes through `withoutBlanks` first, a phone number stays as it came.
        const number = field === 'nip' ? withoutBlanks(text) : text
        // Whatever is empty by now is sent as `null`, so a cleared phone number gives `{ no_hp:
        // null }`. The promise is returned so that a rejection reaches `QuickEditCell`.
        return correct({ [field]: number || null }, `${name} ${guru.nama_guru} berhasil diperbarui`)
      }}
    />
  )
}

/**
 * The names double as React keys, so they must differ within one list.
 */
export const Positions = ({ names }: { names: string[] }) =>
  names.length === 0 ? (
    <span className="text-faint">-</span>
  ) : (
    <div className="flex flex-wrap gap-1 py-1">
      {names.map((name) => (
        <Badge key={name} className="whitespace-normal">
          {name}
        </Badge>
      ))}
    </div>
  )

function Kind({ guru, canEdit }: CellProps) {
  const { correct, isPending } = useCorrection(guru, 'Gagal mengubah jenis PTK')
  // A missing or empty `jenis_ptk` counts as PENDIDIK, and any other value than PENDIDIK counts as
  // staff. With `null` the cell reads "Pendidik" and a click sends TENAGA_KEPENDIDIKAN.
  const isEducator = (guru.jenis_ptk || 'PENDIDIK') === 'PENDIDIK'
  const text = isEducator ? 'Pendidik' : 'Tendik'
  if (!canEdit) return text
  const next = isEducator ? 'TENAGA_KEPENDIDIKAN' : 'PENDIDIK'
  const change = () => correct({ jenis_ptk: next }, `Fungsi kerja ${guru.nama_guru} berhasil diubah.`).catch(() => {}) // its toast told why
  return (
    <AppButton
      variant="ghost"
      size="sm"
      className="-mx-2 gap-1 px-2 font-normal text-ink [&_svg]:size-3 [&_svg]:text-muted"
      isLoading={isPending}
      title={isEducator ? 'Jadikan tenaga kependidikan' : 'Jadikan pendidik'}
      aria-label={`Ubah jenis PTK ${guru.nama_guru}, sekarang ${text}`}
      onClick={() => void change()}
    >
      {text} {!isPending && <ArrowLeftRight aria-hidden />}
    </AppButton>
  )
}

function Status({ guru, canEdit }: CellProps) {
  const { correct, isPending } = useCorrection(guru, 'Terjadi kesalahan saat mengubah status')
  const isActive = isAccountActive(guru)
  // The new status is the opposite of the one on screen, so an active account is sent INACTIVE.
  // The empty `catch` keeps a failure that a toast has already reported from becoming an unhandled
  // rejection.
  const change = () =>
    correct({ status: isActive ? 'INACTIVE' : 'ACTIVE' }, `Status ${guru.nama_guru} berhasil diubah.`).catch(() => {})
  // `onSwitch` is `false` instead of a function when the viewer may not edit. The column grants
  // `canEdit` here only together with `hasAll`.
  return (
    <ActiveState
      isActive={isActive}
      name={guru.nama_guru}
      isSwitching={isPending}
      onSwitch={canEdit && (() => void change())}
    />
  )
}

function App({ guru, onNudge }: { guru: Guru; onNudge: () => void }) {
  const { device_model, device_os, app_version, ota_version } = guru
  if (!guru.is_app_installed) {
    return (
      <div className="grid justify-items-start">
        <span className="text-muted">Belum Pasang</span>
        <button
          type="button"
          className="target inline-flex items-center gap-1 font-medium text-work-ink hover:underline"
          title={`Colek ${guru.nama_guru} via WhatsApp untuk unduh APK`}
          onClick={onNudge}
        >
          <MessageCircle className="size-3.5" aria-hidden /> Colek WA
        </button>
      </div>
    )
  }
  // Details that were not recorded get fixed texts. An installed app with nothing else known reads
  // "Terpasang v1.0.3" and "Android Mobile".
  const version = app_version || '1.0.3'
  const device = device_model || 'Android Mobile'
  // Two entries, later joined by a line break so that the tooltip has one line for the device and
  // one for the versions.
  const hint = [`Model: ${device} (${device_os || 'Android'})`, `APK: v${version} • OTA: v${ota_version || '-'}`]
  return (
    <div className="max-w-24" title={hint.join('\n')}>
      <p>Terpasang v{version}</p>
      <p className="truncate text-muted">{device}</p>
    </div>
  )
}
