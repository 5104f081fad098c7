/*
 * Offers two menus of cards: ways to add assignments, and tools for a whole period. Both mostly
 * report the choice and leave the work to the parent, which decides whether to open a dialog, ask
 * a question or start an action. The exception is the lock policy, which PeriodTools reads and
 * switches by itself.
 */
import { useQuery } from '@tanstack/react-query'
import { BookUser, CalendarX, FileUp, LockKeyhole, RefreshCcw, Trash2, UserCheck } from 'lucide-react'

import { MethodPickerModal } from '@/ui/dialog/MethodPickerModal'

import { guruMapelQueries } from './queries'
import { useSavePolicy } from './writes'

/**
 * GuruMapelDialogs takes these as dialog names as well, except 'sync', which it turns into an
 * action. A new method needs both a card here and a dialog there.
 */
export type Method = 'form' | 'wizard' | 'sync' | 'import'

type PickerProps = { onPick: (method: Method) => void; onClose: () => void }

/** One assignment, or many of them. */
export function AddingPicker({ onPick, onClose }: PickerProps) {
  return (
    <MethodPickerModal
      size="2xl"
      title="Pilih Cara Menambah Penugasan"
      options={[
        {
          id: 'form',
          title: 'Satu Penugasan',
          description: 'Pilih guru, mata pelajaran, dan cakupannya. Mapel dapat dibagi ke beberapa guru.',
          icon: UserCheck,
          onClick: () => onPick('form'),
        },
        {
          id: 'wizard',
          title: 'Per Mata Pelajaran',
          description: 'Centang semua guru yang mengajar satu mata pelajaran, lalu simpan sekaligus.',
          icon: BookUser,
          colorScheme: 'violet',
          onClick: () => onPick('wizard'),
        },
        {
          id: 'sync',
          title: 'Ambil dari Jadwal',
          description: 'Lengkapi penugasan menurut jadwal pelajaran yang sudah tersusun.',
          icon: RefreshCcw,
          actionLabel: 'Ambil',
          colorScheme: 'emerald',
          // Leads to no form: the parent closes this menu and starts the period action.
          onClick: () => onPick('sync'),
        },
        {
          id: 'import',
          title: 'Impor Excel',
          description: 'Unggah daftar penugasan dengan template dari sekolah ini.',
          icon: FileUp,
          actionLabel: 'Pilih Berkas',
          colorScheme: 'amber',
          onClick: () => onPick('import'),
        },
      ]}
      onClose={onClose}
    />
  )
}

type ToolsProps = { onClear: (what: 'semester' | 'year') => void; onClose: () => void }

/** What concerns a whole period. */
export function PeriodTools({ onClear, onClose }: ToolsProps) {
  // Shares the query cache, so a policy read before may show at once.
  const policy = useQuery(guruMapelQueries.policy())
  const savePolicy = useSavePolicy()
  // Counts as off while the policy is not yet known, but the card is disabled then, so this guess
  // cannot be saved.
  const isLocked = !!policy.data?.kurikulum_lock_mid_semester_split
  // A failed read wins over data from an earlier one in the badge. The policy card goes by the
  // data alone, and is also blocked during a save, so that a second press does not send the same
  // switch again.
  return (
    <MethodPickerModal
      size="2xl"
      title="Alat Penugasan"
      cancelLabel="Tutup"
      options={[
        {
          id: 'policy',
          title: 'Kunci Tengah Semester',
          description: 'Mapel yang sedang diajarkan hanya dapat dibagi ke beberapa guru setelah dikonfirmasi.',
          icon: LockKeyhole,
          badge: policy.isError ? 'Gagal dimuat' : policy.data && (isLocked ? 'Aktif' : 'Nonaktif'),
          actionLabel: isLocked ? 'Matikan' : 'Aktifkan',
          disabled: !policy.data || savePolicy.isPending,
          // Sends the whole policy with one field turned over, so the other settings keep the
          // values last read: with the lock on, true becomes false and the rest goes back as it
          // came.
          onClick: () => savePolicy.mutate({ ...policy.data, kurikulum_lock_mid_semester_split: !isLocked }),
        },
        {
          id: 'semester',
          title: 'Kosongkan Semester',
          description: 'Hapus seluruh penugasan pada semester yang dipilih.',
          icon: CalendarX,
          actionLabel: 'Kosongkan',
          colorScheme: 'amber',
          // Deletes nothing by itself; the parent closes this menu first and then calls its clear
          // action with the span given here.
          onClick: () => onClear('semester'),
        },
        {
          id: 'year',
          title: 'Kosongkan Tahun Pelajaran',
          description: 'Hapus seluruh penugasan pada semua semester tahun pelajaran yang dipilih.',
          icon: Trash2,
          actionLabel: 'Kosongkan',
          colorScheme: 'amber',
          // Reaches further than the card before it: all semesters of the chosen school year, not
          // just the chosen one.
          onClick: () => onClear('year'),
        },
      ]}
      onClose={onClose}
    />
  )
}
