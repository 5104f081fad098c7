import { lazy, Suspense } from 'react'

import { UniversalSendWaModal } from '@/communication/sending/embeds'
import { dataChanged } from '@/core/cache'
import { getServerOrigin } from '@/core/server'
import { normalizeSiswaWaPhones } from '@/students/api'
import { PhotoStudioModal, RfidPairingModal, WaNormalizationModal } from '@/students/bulk-entry/embeds'
import { SiswaOnboardingModal } from '@/students/record/embeds'
import type { ParentAccessInfo, Siswa } from '@/students/rules'
import { Modal } from '@/ui/dialog/Modal'
import { Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import type { BulkAction } from './BulkSiswaActionModals'
import type { RegisterRights } from './rights'
import { installReminder, isStudent } from './rules'

const ParentAccessLinkModal = lazy(() => import('@/students/record/ParentAccessLinkModal'))
const SiswaHistory = lazy(() => import('@/students/record/SiswaHistory'))
const AccountDialog = lazy(() => import('./AccountDialog'))
const BulkPasswordSiswaModal = lazy(() => import('./BulkPasswordSiswaModal'))
const BulkSiswaActionModals = lazy(() => import('./BulkSiswaActionModals'))
const CekExcelKelasModal = lazy(() => import('@/students/compare/CekExcelKelasModal'))
const GenerateNisModal = lazy(() => import('./GenerateNisModal'))
const NoteDialog = lazy(() => import('./NoteDialog'))
const SiswaDataQualityModal = lazy(() => import('./SiswaDataQualityModal'))
const SiswaImport = lazy(() => import('./SiswaImport'))

type Tool = BulkAction | 'add' | 'import' | 'compare' | 'quality' | 'nis' | 'accounts' | 'whatsapp' | 'rfid' | 'photo'
type OfStudent = { of: 'edit' | 'note' | 'account' | 'history' | 'nudge'; siswa: Siswa }

export type RegisterDialog = Tool | OfStudent | { of: 'parents'; info: ParentAccessInfo }

type Props = {
  dialog: RegisterDialog | undefined
  may: RegisterRights
  /** The class that the list is narrowed to. */
  kelasId: string
  selected: Siswa[]
  /** Unticks all but these. */
  onKeep: (ids: string[]) => void
  onOpen: (dialog?: RegisterDialog) => void
}

/** Whatever the register opens over its list. */
export function RegisterDialogs({ dialog, may, kelasId, selected, onKeep, onOpen }: Props) {
  const onClose = () => onOpen(undefined)
  const open = { onClose }
  const refresh = () => void dataChanged('siswa')
  const bulk = (action: BulkAction, students = selected) => (
    <BulkSiswaActionModals
      activeModal={action}
      selectedSiswaIds={students.map(({ id }) => id)}
      former={students.filter((siswa) => !isStudent(siswa)).map(({ nama_siswa }) => nama_siswa)}
      currentKelasId={kelasId}
      onSuccess={onKeep}
      onClose={onClose}
    />
  )
  const tools = {
    // Who has left stays in the lists of the last class.
    PINDAH_KELAS: () => bulk('PINDAH_KELAS', selected.filter(isStudent)),
    MUTASI: () => bulk('MUTASI'),
    LULUS: () => bulk('LULUS'),
    add: () => <SiswaOnboardingModal {...open} mode="create" />,
    import: () => <SiswaImport onClose={onClose} />,
    compare: () => (
      <CekExcelKelasModal kelasId={kelasId} isClassFixed={!!may.ownClassId} canEdit={may.edit} onClose={onClose} />
    ),
    quality: () => <SiswaDataQualityModal onEdit={(siswa) => onOpen({ of: 'edit', siswa })} onClose={onClose} />,
    nis: () => <GenerateNisModal onClose={onClose} />,
    accounts: () => <BulkPasswordSiswaModal selected={selected} kelasId={kelasId} onClose={onClose} />,
    whatsapp: () => (
      <WaNormalizationModal
        {...open}
        targetType="siswa"
        onRunNormalization={normalizeSiswaWaPhones}
        onSuccessRefresh={refresh}
      />
    ),
    rfid: () => <RfidPairingModal {...open} mode="siswa" onSuccess={refresh} />,
    photo: () => <PhotoStudioModal {...open} mode="siswa" onSuccess={refresh} />,
  }
  const ofStudent = {
    edit: ({ id }: Siswa) => <SiswaOnboardingModal {...open} siswaId={id} />,
    note: (siswa: Siswa) => <NoteDialog siswa={siswa} onClose={onClose} />,
    account: (siswa: Siswa) => <AccountDialog siswa={siswa} onClose={onClose} />,
    history: (siswa: Siswa) => <HistoryDialog siswa={siswa} onClose={onClose} />,
    nudge: (siswa: Siswa) => <InstallReminder siswa={siswa} onClose={onClose} />,
  }

  function shown(wanted: RegisterDialog) {
    if (typeof wanted === 'string') return tools[wanted]()
    if (wanted.of === 'parents') return <ParentAccessLinkModal info={wanted.info} onClose={onClose} />
    return ofStudent[wanted.of](wanted.siswa)
  }
  return <OnDemand>{dialog && shown(dialog)}</OnDemand>
}

type StudentProps = { siswa: Siswa; onClose: () => void }

const HistoryDialog = ({ siswa, onClose }: StudentProps) => (
  <Modal title="Riwayat Akademik Siswa" description={siswa.nama_siswa} size="xl" onClose={onClose}>
    <Suspense fallback={<Spinner />}>
      <SiswaHistory siswaId={siswa.id} />
    </Suspense>
  </Modal>
)

const InstallReminder = ({ siswa: { nama_siswa, no_hp }, onClose }: StudentProps) => (
  <UniversalSendWaModal
    title={`Colek Unduh APK: ${nama_siswa}`}
    subtitle={`Kirim pengingat instalasi aplikasi mobile ke ${nama_siswa}`}
    defaultMessage={installReminder(nama_siswa, `${getServerOrigin()}/download/kelvora.apk`)}
    defaultRecipientType={no_hp ? 'STUDENT' : 'MANUAL'}
    defaultRecipientTarget={no_hp || undefined}
    defaultRecipientLabel={no_hp ? nama_siswa : undefined}
    onClose={onClose}
  />
)
