/*
 * Turns a single key into the one dialog it stands for, or into nothing. The keys of the biodata
 * sections lead to a shared modal that needs the teacher's record; the others are looked up in a
 * table of render functions. Bare content gets a common frame there, whereas dialogs with a frame
 * of their own are used as they are. Which dialog is shown, and when it goes, is up to the parent
 * through `shown` and `onClose`.
 */
import { lazy, Suspense, type ReactNode } from 'react'

import type { RekapGuruBulanan } from '@/attendance/rules'
import type { BebanGuru } from '@/curriculum/rules'
import { StaffWeeklyScheduleWidget } from '@/schedule/week/embeds'
import { PengajuanIzinGuruModal } from '@/student-affairs/teacher-leave/embeds'
import { GuruDocsPanel } from '@/teachers/personal-documents/embeds'
import { Modal, type ModalSize } from '@/ui/dialog/Modal'
import { Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import type { BiodataSection } from './BiodataModal'
import type { MyProfile } from './useMyProfile'

/**
 * Fetched when first shown. The content of a framed dialog waits inside its frame, the others rely
 * on `OnDemand` around them.
 */
const AccountSettingsModal = lazy(() => import('./AccountSettingsModal'))
const BiodataModal = lazy(() => import('./BiodataModal'))
const ChangeEmailModal = lazy(() => import('./ChangeEmailModal'))
const ChangePasswordModal = lazy(() => import('./ChangePasswordModal'))
const IdentityCard = lazy(() => import('./IdentityCard'))
const StaffPhotoCameraModal = lazy(() => import('./StaffPhotoCameraModal'))

export type StaffDialog =
  | BiodataSection
  | 'kehadiran'
  | 'beban'
  | 'jadwal'
  | 'izin'
  | 'kartu'
  | 'berkas'
  | 'akun'
  | 'email'
  | 'password'
  | 'kamera'

type Props = {
  shown: StaffDialog | undefined
  me: MyProfile
  /**
   * Optional, like `load`: while it is missing the dialog still opens, with a line saying that
   * there is nothing to show.
   */
  month?: RekapGuruBulanan
  load?: BebanGuru
  onPhoto: (photo: File) => void
  onClose: () => void
}

/** All that the staff profile opens. */
export function StaffDialogs({ shown, me, month, load, onPhoto, onClose }: Props) {
  const { guru, owner, name, user } = me
  if (!shown) return null

  // The waiting happens within the modal, so title and close button are there while the content is
  // still being fetched.
  const framed = (title: string, content: ReactNode, size: ModalSize = 'md') => (
    <Modal title={title} size={size} onClose={onClose}>
      <Suspense fallback={<Spinner />}>{content}</Suspense>
    </Modal>
  )
  // Functions and not elements, so only the chosen dialog is built. The biodata sections have no
  // entry; if one is asked for without a `guru`, the lookup finds nothing and no dialog appears.
  const dialogs: Partial<Record<StaffDialog, () => ReactNode>> = {
    kehadiran: () => framed('Kehadiran Bulan Ini', month ? <Month month={month} /> : unread),
    beban: () => framed('Beban Mengajar', load ? <Load load={load} /> : unread),
    jadwal: () => framed('Jadwal Mengajar Mingguan', <StaffWeeklyScheduleWidget guruId={owner?.id} />, '6xl'),
    izin: () => <PengajuanIzinGuruModal onClose={onClose} />,
    kartu: () => framed('Kartu ID Digital', <IdentityCard me={me} />, 'lg'),
    berkas: () =>
      framed('Berkas Dokumen & SK', owner && <GuruDocsPanel guruId={owner.id} guruName={name} canManage />, '5xl'),
    akun: () => <AccountSettingsModal guru={guru ?? {}} email={user?.email} onClose={onClose} />,
    email: () => <ChangeEmailModal onClose={onClose} />,
    password: () => <ChangePasswordModal onClose={onClose} />,
    kamera: () => <StaffPhotoCameraModal onCapture={onPhoto} onClose={onClose} />,
  }
  // Spelled out so that TypeScript narrows the key to a `BiodataSection`. A further section has to
  // be added here as well, or it would fall through to the table.
  const section = shown === 'pribadi' || shown === 'kepegawaian' || shown === 'alamat' ? shown : undefined
  return (
    <OnDemand>
      {section && guru ? <BiodataModal section={section} guru={guru} onClose={onClose} /> : dialogs[shown]?.()}
    </OnDemand>
  )
}

/**
 * May stand below its use, since the table's functions run only on rendering, when the module has
 * long been evaluated.
 */
const unread = <p className="text-muted">Belum ada data untuk ditampilkan.</p>

const Month = ({ month: { HADIR, TERLAMBAT, IZIN, SAKIT, JAM_MASUK } }: { month: RekapGuruBulanan }) => (
  <Lines
    lines={[
      ['Hadir Tepat Waktu', `${HADIR} hari`],
      ['Terlambat', `${TERLAMBAT} hari`],
      ['Izin', `${IZIN} hari`],
      ['Sakit', `${SAKIT} hari`],
      ['Jam Masuk', JAM_MASUK || '-'],
    ]}
  />
)

function Load({ load }: { load: BebanGuru }) {
  // The order counts: the total falls back to `current_jp`, which must be set before it. With 18
  // and no total both lines read '18 JP'; with an empty `load` both read '- JP'. The defaults
  // replace undefined, not null.
  const { current_jp = '-', positions = [], total_calculated_jp = current_jp } = load
  return (
    <Lines
      lines={[
        ['Jam Tatap Muka', `${current_jp} JP`],
        ...positions.map(({ name, ekuivalen_jp }): Line => [name, `+${ekuivalen_jp} JP`]),
        ['Jumlah', `${total_calculated_jp} JP`],
      ]}
    />
  )
}

/**
 * A pair, named so that the mapped positions above are not widened to plain string arrays.
 */
type Line = [name: string, figure: string]

/**
 * The name doubles as the React key, so names within one list have to differ.
 */
const Lines = ({ lines }: { lines: Line[] }) => (
  <dl className="divide-y">
    {lines.map(([name, figure]) => (
      <div key={name} className="flex justify-between gap-4 py-2">
        <dt>{name}</dt>
        <dd className="shrink-0 font-semibold">{figure}</dd>
      </div>
    ))}
  </dl>
)
