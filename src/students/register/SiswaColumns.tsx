import { MessageCircle } from 'lucide-react'
import { memo } from 'react'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { toastWarning } from '@/core/toasts'
import { leavesOn, TEMPORARY_NIS, TEMPORARY_NISN, type Siswa, type SiswaBody } from '@/students/rules'
import { StudentStatusBadge } from '@/students/StudentStatusBadge'
import { useChangeSiswa } from '@/students/writes'
import { EMAIL_EMPTIED, isEmail } from '@/teachers/register/rules'
import { IconButton } from '@/ui/controls/AppButton'
import { QuickEditCell } from '@/ui/data/QuickEditCell'
import type { TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

// The register's columns. Those who may correct a value do so where it stands. A new read of the list keeps the rows
// that have not changed, so after a correction the cells of one row are drawn again.

type OnNudge = (dialog: { of: 'nudge'; siswa: Siswa }) => void

export const siswaColumns = (canEdit: boolean, hasAll: boolean, onNudge: OnNudge): TableColumn<Siswa>[] => [
  {
    key: 'nama_siswa',
    label: 'Nama Siswa',
    sortable: true,
    className: 'w-2/5 min-w-48 max-w-0',
    render: (_, siswa) => <Name siswa={siswa} canEdit={canEdit} hasAll={hasAll} />,
  },
  {
    key: 'nis',
    label: 'NIS',
    sortable: true,
    render: (_, siswa) => <ValueCell field="nis" siswa={siswa} canEdit={canEdit} />,
  },
  {
    key: 'nisn',
    label: 'NISN',
    sortable: true,
    render: (_, siswa) => <ValueCell field="nisn" siswa={siswa} canEdit={canEdit} />,
  },
  { key: 'jenis_kelamin', label: 'JK', render: (code) => code || '-' },
  {
    key: 'Kelas',
    label: 'Kelas',
    sortable: true,
    sortValue: ({ Kelas }) => Kelas?.nama_kelas,
    render: (kelas) => (
      <>
        {kelas?.nama_kelas || '-'}
        {hasAll && !!kelas?.tingkat && <p className="text-muted">Tingkat {kelas.tingkat}</p>}
      </>
    ),
  },
  {
    key: 'status',
    label: 'Status',
    render: (status, siswa) => <StudentStatusBadge status={status} until={leavesOn(siswa)} />,
  },
  {
    key: 'catatan',
    label: 'Catatan',
    isExtra: true,
    render: (_, siswa) => <ValueCell field="catatan" siswa={siswa} canEdit={canEdit} />,
  },
  {
    key: 'no_rfid',
    label: 'No. RFID',
    sortable: true,
    isExtra: true,
    render: (_, siswa) => <ValueCell field="no_rfid" siswa={siswa} canEdit={canEdit} />,
  },
  {
    key: '_app',
    label: 'Aplikasi Mobile',
    isExtra: true,
    render: (_, siswa) => <App siswa={siswa} onNudge={onNudge} />,
  },
]

type CellProps = { siswa: Siswa; canEdit: boolean }

/** A correction says how it went. A refused one rejects, so that its typing stays. */
function useCorrection({ id }: Siswa) {
  const { mutateAsync } = useChangeSiswa()
  return async (changes: SiswaBody, done: string, failed: string) => {
    try {
      await mutateAsync({ id, changes })
      toast.success(done)
    } catch (error) {
      toast.error(errorText(error, failed))
      throw error
    }
  }
}

function refuse(reason: string): never {
  toast.error(reason)
  throw new Error(reason)
}

const Name = memo(function Name({ siswa, canEdit, hasAll }: CellProps & { hasAll: boolean }) {
  const correct = useCorrection(siswa)
  const { nama_siswa: nama, foto, User } = siswa

  async function saveName(nama_siswa: string) {
    if (!nama_siswa) refuse('Nama siswa tidak boleh kosong')
    await correct(
      { nama_siswa },
      `Nama siswa berhasil diperbarui menjadi ${nama_siswa}`,
      'Gagal memperbarui nama siswa',
    )
  }
  async function saveEmail(text: string) {
    const email = text.toLowerCase()
    // The cell closes, and shows the stored address again.
    if (!email) return void toastWarning(EMAIL_EMPTIED)
    if (!isEmail(email)) refuse('Format email tidak valid (contoh: nama@sekolah.sch.id)')
    await correct({ email }, `Email ${nama} berhasil diperbarui`, 'Gagal memperbarui email')
  }
  const name = (
    <QuickEditCell
      value={nama}
      label={`Nama ${nama}`}
      placeholder="Nama Siswa Kosong"
      isMonospace={false}
      canEdit={canEdit}
      className="max-w-full"
      textClassName="truncate font-medium"
      onSave={saveName}
    />
  )
  if (!hasAll) return name
  return (
    <div className="flex items-center gap-2.5">
      <PersonPhoto name={nama} foto={foto} size="sm" />
      <div className="grid min-w-0 grid-cols-1 justify-items-start">
        {name}
        <QuickEditCell
          value={User?.email}
          label={`Email ${nama}`}
          placeholder={canEdit ? 'Tambah Email' : '-'}
          type="email"
          isMonospace={false}
          canEdit={canEdit}
          className="max-w-full font-normal not-[button]:truncate"
          textClassName="truncate text-muted"
          onSave={saveEmail}
        />
      </div>
    </div>
  )
})

const values = {
  nis: { name: 'NIS', placeholder: 'Tanpa NIS', tempBadgePrefix: TEMPORARY_NIS },
  nisn: { name: 'NISN', placeholder: 'Tanpa NISN', tempBadgePrefix: TEMPORARY_NISN },
  no_rfid: { name: 'No. RFID', placeholder: 'Tanpa RFID' },
  catatan: {
    name: 'Catatan',
    placeholder: 'Tambah catatan...',
    isMonospace: false,
    textClassName: 'block max-w-28 truncate',
  },
}

/** A value that a student may also go without. */
export const ValueCell = memo(function ValueCell({
  siswa,
  field,
  canEdit,
}: CellProps & { field: keyof typeof values }) {
  const correct = useCorrection(siswa)
  const { name, ...cell } = values[field]
  const label = `${name} ${siswa.nama_siswa}`
  const isNote = field === 'catatan'
  const [done, failed] = isNote
    ? [`${label} berhasil disimpan`, 'Gagal menyimpan catatan']
    : [`${label} berhasil diperbarui`, `Gagal memperbarui ${name}`]
  return (
    <QuickEditCell
      {...cell}
      {...(isNote && !canEdit && { placeholder: '-' })}
      value={siswa[field]}
      label={label}
      canEdit={canEdit}
      onSave={(text) => correct({ [field]: text || null }, done, failed)}
    />
  )
})

const App = memo(function App({ siswa, onNudge }: { siswa: Siswa; onNudge: OnNudge }) {
  const { nama_siswa, is_app_installed, app_version, ota_version, device_model, device_os } = siswa
  if (!is_app_installed) {
    return (
      <div className="flex items-center gap-1">
        <Badge>Belum Pasang</Badge>
        <IconButton
          small
          label={`Colek WhatsApp ${nama_siswa} untuk unduh aplikasi mobile Kelvora`}
          icon={MessageCircle}
          onClick={() => onNudge({ of: 'nudge', siswa })}
        />
      </div>
    )
  }
  const device = device_model || 'Android Mobile'
  return (
    <div className="max-w-52 py-1">
      <Badge className="px-1 text-2xs font-normal tracking-tight">
        Terpasang (v{app_version || '1.0.3'} • OTA: {ota_version || '-'})
      </Badge>
      <p className="truncate text-xs text-muted" title={`${device} (${device_os || 'Android'})`}>
        📱 {device}
      </p>
    </div>
  )
})
