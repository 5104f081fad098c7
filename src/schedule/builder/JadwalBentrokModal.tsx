/*
 * Shows a teacher's clash and offers ways to settle it, while leaving every change to its callers.
 * With no conflict it draws nothing; otherwise it lists the facts and then two groups of buttons,
 * which hand back a teacher's id or an hour's number. A group with nothing to offer shows its own
 * text instead. A choice calls just its own handler and not `onClose`, so closing afterwards is up
 * to that handler.
 */
import type { ReactNode } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'

import type { ClashResolutionState } from './rules'

type Props = {
  onClose: () => void
  conflict?: ClashResolutionState
  alternativeTeachers: { id: string; nama_guru: string }[]
  availableSlots: { slotIndex: number; jamLabel: string }[]
  onSelectAlternativeTeacher: (guruId: string) => void
  /**
   * Receives the hour's own `slotIndex`, not its place in `availableSlots`.
   */
  onMoveToSlot: (slot: number) => void
  /**
   * When this is missing, the button that empties the slot is left out.
   */
  onDeleteConflictSlot?: () => void
}

/** The two ways out when the brush's teacher is busy: another teacher, or another hour. */
export function JadwalBentrokModal({ onClose, conflict, alternativeTeachers, availableSlots, ...on }: Props) {
  // All the texts below read from the conflict, so this has to come before them.
  if (!conflict) return null
  const { day, slotIndex, waktu, guruName, ruanganName } = conflict
  // The keys serve as the visible labels and as React keys, so they must differ from one another;
  // they are shown in the order written here. An empty room name adds nothing, while a class "7A"
  // with the room "Lab" reads "7A (Lab)".
  const facts = {
    'Guru Terbentrok:': guruName,
    'Kelas Saat Ini:': `${conflict.targetKelasName} (${conflict.mapelName})`,
    'Bentrok Mengajar Di:': conflict.conflictKelasName + (ruanganName && ` (${ruanganName})`),
  }
  return (
    <Modal
      onClose={onClose}
      size="2xl"
      title="Resolusi Bentrok Jadwal Guru"
      description={`${day}, Jam Ke-${slotIndex} (${waktu})`}
    >
      <dl className="grid gap-x-3 rounded-md bg-danger-soft p-3 text-danger-ink sm:grid-cols-[auto_1fr] sm:gap-y-1">
        {Object.entries(facts).map(([name, fact]) => (
          <div key={name} className="contents">
            <dt>{name}</dt>
            <dd className="font-semibold">{fact}</dd>
          </div>
        ))}
      </dl>
      <Option
        title={`Opsi 1: Ganti Guru Pengampu (Kosong Jam ${slotIndex})`}
        none="Tidak ada guru pengganti lain yang kosong pada slot ini."
      >
        {alternativeTeachers.map(({ id, nama_guru }) => (
          <AppButton
            key={id}
            variant="outline"
            className="min-w-0 justify-between font-medium"
            onClick={() => on.onSelectAlternativeTeacher(id)}
          >
            <span className="truncate">{nama_guru}</span>
            <Badge variant="success">KOSONG</Badge>
          </AppButton>
        ))}
      </Option>
      <Option
        title={`Opsi 2: Pindahkan ke Slot Jam Kosong (${guruName})`}
        none={`${guruName} tidak memiliki jam kosong lain pada hari ini.`}
      >
        {availableSlots.map(({ slotIndex: slot, jamLabel }) => (
          <AppButton key={slot} variant="outline" className="font-medium" onClick={() => on.onMoveToSlot(slot)}>
            {`Jam Ke-${slot} (${jamLabel})`}
          </AppButton>
        ))}
      </Option>
      <ModalFooter>
        {on.onDeleteConflictSlot && (
          <AppButton variant="remove" onClick={on.onDeleteConflictSlot}>
            Kosongkan Slot Ini
          </AppButton>
        )}
        <AppButton variant="outline" data-autofocus onClick={onClose}>
          Tutup
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

/**
 * `children` is typed as an array so that its length can tell an empty list: mapping over no
 * teachers gives length 0 and shows `none`. A single element passed by hand would not fit the
 * type. The buttons scroll within a fixed height, which keeps a long list from pushing the second
 * option and the footer away.
 */
const Option = ({ title, none, children }: { title: string; none: string; children: ReactNode[] }) => (
  <section className="mt-4">
    <h3 className="mb-2 font-semibold">{title}</h3>
    {children.length ? (
      <div className="grid max-h-44 gap-2 overflow-y-auto p-0.5 sm:grid-cols-2">{children}</div>
    ) : (
      <p className="text-muted">{none}</p>
    )}
  </section>
)
