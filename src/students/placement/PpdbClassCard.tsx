/*
 * Shows one class as a card onto which candidates can be dropped, with a button to place the
 * selected ones and a list of its students that folds out. The page decides what is open, dragged
 * and selected; the card only reports back through callbacks. The list takes the newcomers it is
 * handed or else reads them for the class, and can send students back to being candidates after a
 * confirmation.
 */
import { useDroppable } from '@dnd-kit/core'
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { ChevronRight } from 'lucide-react'

import type { Kelas } from '@/academic/classes/rules'
import { useWrite } from '@/core/cache'
import type { Siswa } from '@/students/rules'
import { ActiveState } from '@/ui/controls/ActiveState'
import { AppButton } from '@/ui/controls/AppButton'
import { useConfirm } from '@/ui/dialog/Confirm'
import { FailedRead } from '@/ui/feedback/FailedRead'

import { ppdbApi } from './api'
import { newcomersQuery } from './queries'
import { numberOf } from './rules'

/**
 * An empty newcomers list is not the same as none: the empty one shows "0 siswa baru", while
 * undefined falls back to the class's own count of students.
 */
type Props = {
  kelas: Kelas
  /** Those who wait for the next year, where somebody does. */
  newcomers?: Siswa[]
  /**
   * True for a drag of any candidate, not only one above this card; it changes just the hint text.
   */
  isDragging: boolean
  isOpen: boolean
  onToggle: () => void
  /**
   * False hides the button, which is how the page shows that nobody is selected.
   */
  onPlace: false | (() => void)
}

export function PpdbClassCard({ kelas, newcomers, isDragging, isOpen, onToggle, onPlace }: Props) {
  // The class id doubles as the drop target's id, and the page reads it back from there when the
  // drag ends.
  const { setNodeRef, isOver } = useDroppable({ id: kelas.id })
  return (
    <div
      ref={setNodeRef}
      className={clsx('grid gap-2 rounded-lg border p-3', isOver ? 'border-pick bg-pick-soft' : 'bg-surface')}
    >
      <div className="flex flex-wrap items-center gap-2">
        <AppButton size="sm" variant="ghost" aria-expanded={isOpen} onClick={onToggle}>
          <ChevronRight aria-hidden className={clsx('transition-transform', isOpen && 'rotate-90')} />{' '}
          {kelas.nama_kelas}
        </AppButton>
        {!kelas.is_active && <ActiveState isActive={false} />}
        <span className="ml-auto text-sm text-muted">
          {newcomers ? `${newcomers.length} siswa baru` : `${kelas.jumlah_siswa} siswa`}
        </span>
        {onPlace && (
          <AppButton size="sm" variant="outline" onClick={onPlace}>
            Petakan Ke Sini
          </AppButton>
        )}
      </div>
      <p className="rounded-md border border-dashed py-2 text-center text-sm text-muted touch:hidden">
        {isOver ? 'Lepas untuk memetakan!' : isDragging ? 'Siap menerima drop...' : 'Seret calon siswa ke sini'}
      </p>
      {isOpen && <PpdbMappedStudentList kelas={kelas} newcomers={newcomers} />}
    </div>
  )
}

function PpdbMappedStudentList({ kelas, newcomers }: Pick<Props, 'kelas' | 'newcomers'>) {
  // Runs only when no newcomers were handed in. A query that is switched off is not loading
  // either, so the loading text stays away in that case.
  const read = useQuery({ ...newcomersQuery(kelas.id), enabled: !newcomers })
  // Undefined until the read succeeds, which keeps "Kosong" from showing before the answer is
  // known.
  const students = newcomers ?? read.data
  const confirm = useConfirm()
  // Shared by the button for everyone and the buttons per student, so while one request runs all
  // of them are disabled.
  const back = useWrite(ppdbApi.sendBack, ['siswa', 'kelas'], {
    done: ({ message }) => message || 'Siswa dikembalikan.',
    failed: 'Gagal mengembalikan siswa.',
  })
  // Serves both one student and the whole list. Three students are asked about as "3 siswa", a
  // single one by name.
  async function sendBack(students: Siswa[]) {
    const who = students.length > 1 ? `${students.length} siswa` : students[0]?.nama_siswa
    const isAgreed = await confirm({
      title: `Kembalikan ${who}?`,
      description: `Dikeluarkan dari ${kelas.nama_kelas} dan kembali menjadi calon siswa.`,
      confirmText: 'Ya, Kembalikan',
      style: 'warning',
    })
    // Nothing is sent unless the question was agreed to, and then only the ids go out.
    if (isAgreed) back.mutate(students.map(({ id }) => id))
  }
  return (
    <div className="text-sm">
      <div className="flex items-center justify-between">
        <h3 className="font-semibold">Siswa Terpetakan</h3>
        {!!students?.length && (
          <AppButton size="sm" variant="remove" disabled={back.isPending} onClick={() => void sendBack(students)}>
            ↩ Kembalikan Semua
          </AppButton>
        )}
      </div>
      <FailedRead query={read} name="Siswa" />
      {read.isLoading && <p className="text-muted">Memuat...</p>}
      {students?.length === 0 && <p className="text-muted">Kosong</p>}
      <ul className="max-h-64 divide-y overflow-y-auto">
        {students?.map((siswa) => (
          <li key={siswa.id} className="flex items-center justify-between gap-2 py-1">
            <p>
              {siswa.nama_siswa} <span className="text-muted">{numberOf(siswa)}</span>
            </p>
            <AppButton
              size="sm"
              variant="ghost"
              disabled={back.isPending}
              aria-label={`Kembalikan ${siswa.nama_siswa}`}
              onClick={() => void sendBack([siswa])}
            >
              Kembalikan
            </AppButton>
          </li>
        ))}
      </ul>
    </div>
  )
}
