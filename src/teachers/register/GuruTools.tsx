/*
 * Turns the value of `tool` into at most one open dialog for work on several people. The component
 * keeps no state about it: the picker and the closing of a dialog both go through `onOpen`, and
 * what shows next depends on the `tool` that comes back as a prop. The string values name dialogs
 * that need no data from the value itself, while the two object shapes carry what their dialog has
 * to show. Dialogs that are given `refresh` announce changed teachers to the cache when they
 * succeed.
 */
import { useQuery } from '@tanstack/react-query'
import { Camera, IdCard, KeyRound, MessageCircle, SearchCheck } from 'lucide-react'
import { lazy } from 'react'

import { UniversalSendWaModal } from '@/communication/sending/embeds'
import { dataChanged } from '@/core/cache'
import { getServerOrigin } from '@/core/server'
import { PhotoStudioModal, RfidPairingModal, WaNormalizationModal } from '@/students/bulk-entry/embeds'
import { guruApi } from '@/teachers/api'
import { guruQueries } from '@/teachers/queries'
import type { Guru } from '@/teachers/rules'
import { FailedDeletions, type FailedDeletion } from '@/ui/data/FailedDeletions'
import { MethodPickerModal } from '@/ui/dialog/MethodPickerModal'
import { OnDemand } from '@/ui/form/OnDemand'

import { installReminder } from './rules'

/**
 * `lazy` fetches the dialog's code at its first render, so the register itself loads without it.
 * The module has to export the component as its default.
 */
const GuruBulkPasswordModal = lazy(() => import('./GuruBulkPasswordModal'))
const GuruDataQualityModal = lazy(() => import('./GuruDataQualityModal'))

/**
 * Every string here needs a function of the same name in `tools` below, or the lookup there no
 * longer type checks. An object has to be told apart by its key, as `'nudged' in tool` does.
 */
export type Tool =
  | 'pick'
  | 'password'
  | 'nip'
  | 'whatsapp'
  | 'rfid'
  | 'photo'
  | { nudged: Guru }
  | { failed: FailedDeletion[] }

type Props = {
  tool: Tool | undefined
  selected: Guru[]
  onOpen: (tool?: Tool) => void
  onView: (guru: Guru) => void
}

/** What the register does for many people at once. */
export function GuruTools({ tool, selected, onOpen, onView }: Props) {
  const close = () => onOpen(undefined)
  const dialog = { onClose: close }
  // `void` drops the promise, so a dialog that calls this goes on without waiting for the cache.
  const refresh = () => void dataChanged('guru')
  if (!tool) return null
  // Has to come before the lookup in `tools`: once the objects have returned here, the type of
  // `tool` is narrowed to the strings that serve as keys.
  if (typeof tool === 'object') {
    return (
      <OnDemand>
        {'nudged' in tool ? (
          <InstallReminder guru={tool.nudged} onClose={close} />
        ) : (
          <FailedDeletions kind="guru" failures={tool.failed} onClose={close} />
        )}
      </OnDemand>
    )
  }
  // Functions and not elements, so that an element is created just for the chosen dialog.
  const tools = {
    pick: () => <ToolPicker onPick={onOpen} onClose={close} />,
    password: () => <GuruBulkPasswordModal selected={selected} onClose={close} />,
    nip: () => <GuruDataQualityModal onView={onView} onClose={close} />,
    whatsapp: () => (
      <WaNormalizationModal
        {...dialog}
        targetType="guru"
        onRunNormalization={guruApi.normalizeGuruWaPhones}
        onSuccessRefresh={refresh}
      />
    ),
    rfid: () => <RfidPairingModal {...dialog} mode="guru" onSuccess={refresh} />,
    photo: () => <PhotoStudioModal {...dialog} mode="guru" onSuccess={refresh} />,
  }
  return <OnDemand>{tools[tool]()}</OnDemand>
}

/**
 * The subtitle needs a total above zero, so it stays away while the first answer is pending, when
 * that fails, and when there is nobody to count.
 */
function ToolPicker({ onPick, onClose }: { onPick: (tool: Tool) => void; onClose: () => void }) {
  // Stands after the spread and so wins over a `staleTime` from the shared query. Opening the
  // picker again within two minutes shows the cached count, unless that was invalidated.
  const { data: app } = useQuery({ ...guruQueries.telemetry(), staleTime: 120_000 })
  return (
    <MethodPickerModal
      size="2xl"
      title="Alat Data Guru"
      subtitle={
        app?.total ? `Aplikasi mobile terpasang pada ${app.installed ?? 0} dari ${app.total} orang.` : undefined
      }
      options={options.map((option) => ({ ...option, actionLabel: 'Buka', onClick: () => onPick(option.id) }))}
      onClose={onClose}
    />
  )
}

/**
 * `as const` keeps each id a literal type, which is what lets `onPick(option.id)` accept it as a
 * `Tool`. The picker receives the entries in this order.
 */
const options = [
  {
    id: 'nip',
    title: 'Cek Kualitas NIP',
    description: 'Cari NIP yang kosong, sementara, atau dipakai lebih dari satu orang.',
    icon: SearchCheck,
  },
  {
    id: 'password',
    title: 'Reset Password Massal',
    description: 'Atur ulang kata sandi banyak akun sekaligus.',
    icon: KeyRound,
    colorScheme: 'amber',
  },
  {
    id: 'whatsapp',
    title: 'Normalisasi No WA',
    description: 'Samakan penulisan semua nomor menjadi 08...',
    icon: MessageCircle,
    colorScheme: 'emerald',
  },
  {
    id: 'rfid',
    title: 'Pairing Kartu RFID',
    description: 'Pasangkan kartu gerbang dengan pemiliknya, satu tap per orang.',
    icon: IdCard,
    colorScheme: 'violet',
  },
  {
    id: 'photo',
    title: 'Studio Foto',
    description: 'Ambil foto formal banyak orang berturut-turut.',
    icon: Camera,
    colorScheme: 'cyan',
  },
] as const

/** Numbers that only fill a gap consist of zeros. */
const isCallable = (number: string | null | undefined) => !!number && /[1-9]/.test(number)

function InstallReminder({ guru, onClose }: { guru: Guru; onClose: () => void }) {
  const { nama_guru, no_hp, User } = guru
  // The number in the record goes before the one of the account. With '000000000' in the record
  // and '0812' in the account the result is '0812'; if neither has a digit from 1 to 9 it is
  // undefined, and the dialog starts as 'MANUAL' without a recipient.
  const target = [no_hp, User?.no_hp].find(isCallable)
  return (
    <UniversalSendWaModal
      title={`Colek Unduh APK: ${nama_guru}`}
      subtitle={`Kirim pengingat instalasi aplikasi mobile ke ${nama_guru}`}
      defaultMessage={installReminder(nama_guru, `${getServerOrigin()}/download/kelvora.apk`)}
      defaultRecipientType={target ? 'TEACHER' : 'MANUAL'}
      defaultRecipientTarget={target ?? undefined}
      defaultRecipientLabel={target ? nama_guru : undefined}
      onClose={onClose}
    />
  )
}
