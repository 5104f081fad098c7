/*
 * Lists the attendance terminals for admins, with search, paging, and dialogs to add, change or
 * delete one. The filter feeds the query, whose result fills the table, and both the toolbar and
 * the rows open the same form through one `dialog` state. Writes go through `deviceApi` under the
 * `attendance-device` key.
 */
import { Cpu, Pencil, Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'

import { useWrite } from '@/core/cache'
import { formatTanggalJam } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { useRoleFlags } from '@/core/rights'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { deviceApi } from './api'
import { devicesQuery } from './queries'
import type { AttendanceDevice } from './rules'

/**
 * Loaded when the form is first rendered, so the list doesn't wait for it. `lazy` needs the
 * module's default export.
 */
const DeviceFormModal = lazy(() => import('./DeviceFormModal'))

/** The register of the school's attendance terminals. */
export default function DeviceManagementPage() {
  const { isAdmin } = useRoleFlags()
  // `Devices` is a component of its own so that its hooks, the query among them, run only once the
  // layout renders it.
  return (
    <AcademicPageLayout title="Perangkat Presensi" hardeningModuleKey="attendance-device" canView={isAdmin}>
      <Devices />
    </AcademicPageLayout>
  )
}

function Devices() {
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '' })
  const devices = useLiveQuery(devicesQuery(filter))
  // Three states: undefined is closed, `{}` is open for a new terminal, `{ device }` is open to
  // change that one. The wrapping object is needed because a bare undefined device could not tell
  // the first two apart.
  const [dialog, open] = useState<{ device?: AttendanceDevice }>()
  // The row handed to `remove.run` serves both parts: its `id` goes to the request and its `name`
  // into the question.
  const remove = useRowAction(
    useWrite(({ id }: AttendanceDevice) => deviceApi.deleteDevice(id), ['attendance-device'], {
      done: 'Perangkat berhasil dihapus',
      failed: 'Gagal menghapus perangkat',
    }),
    ({ name }) => ({
      title: 'Hapus Perangkat',
      description: `${name} tidak akan dapat mencatat presensi lagi.`,
      confirmText: 'Ya, Hapus',
      style: 'danger',
    }),
  )
  // Closing sets `dialog` to undefined, which unmounts the form, so the next opening starts from
  // fresh state. `isNarrowed && clear` passes false while no filter is set, so an empty register
  // offers no clearing.
  return (
    <Card>
      <Table
        name="Perangkat"
        data={devices}
        columns={columns}
        card={(device) => (
          <>
            <p className="font-semibold">
              {device.name} <Status status={device.status} />
            </p>
            <p className="text-sm text-muted">
              {[device.device_id, device.Kelas?.nama_kelas].filter(Boolean).join(' • ')}
            </p>
          </>
        )}
        actions={(device) => (
          <RowActions
            name={device.name}
            actions={[
              { label: 'Ubah', icon: Pencil, onClick: () => open({ device }) },
              { label: 'Hapus', icon: Trash2, onClick: () => remove.run(device), isDanger: true },
            ]}
          />
        )}
        toolbarLeft={
          <DebouncedSearchInput
            placeholder="Cari nama atau Device ID..."
            value={filter.search}
            onChange={(search) => narrow({ search })}
          />
        }
        toolbarRight={<AddButton name="Perangkat" onClick={() => open({})} />}
        emptyMessage={<NoRows name="perangkat" icon={Cpu} onClear={isNarrowed && clear} onAdd={() => open({})} />}
        {...paging}
      />
      <OnDemand>{dialog && <DeviceFormModal editingDevice={dialog.device} onClose={() => open(undefined)} />}</OnDemand>
    </Card>
  )
}

/**
 * Anything but the exact `ONLINE` shows as offline, an unknown or differently spelt status
 * included.
 */
const Status = ({ status }: Pick<AttendanceDevice, 'status'>) =>
  status === 'ONLINE' ? (
    <span className="text-sm font-normal text-muted">Online</span>
  ) : (
    <Badge variant="warning">Offline</Badge>
  )

/**
 * Kept outside the component, so the table gets the same array on each render. A terminal without
 * a class shows `-`.
 */
const columns: TableColumn<AttendanceDevice>[] = [
  { key: 'name', label: 'Nama Terminal' },
  { key: 'device_id', label: 'Device ID', render: (id) => <code>{id}</code> },
  { key: 'Kelas', label: 'Kelas', render: (kelas) => kelas?.nama_kelas ?? '-' },
  { key: 'lastPing', label: 'Terakhir Aktif', render: (at) => formatTanggalJam(at) },
  { key: 'status', label: 'Status', render: (status) => <Status status={status} /> },
]
