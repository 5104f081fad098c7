/*
 * Shows the cleaning groups of a class as one card for each school day, and lets students be
 * added, removed or made coordinator. The groups come in through props and are never changed here:
 * each edit builds the full new member list of one day and sends it up through onChange, and the
 * cards follow when new groups come down. The only state here is the day for which a student is
 * being chosen, and the search text in the chooser. The roster can also be copied as text or sent
 * to print.
 */
import clsx from 'clsx'
import { Copy, Crown, Plus, Printer, X } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { copyText } from '@/core/clipboard'
import { weekdayIndex } from '@/core/days'
import { mentions } from '@/core/search'
import { getTenantToday } from '@/core/time'
import { toastWarning } from '@/core/toasts'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Modal } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'

import { coordinatorOf, rosterText, type Classmate, type Regu } from './rules'
import type { ChangePlan } from './useClassPlan'

type Props = {
  kelasNama: string
  regus: Regu[]
  students: Classmate[]
  /**
   * False makes the roster read-only: the cards then show no buttons for editing.
   */
  onChange: ChangePlan | false
  onPrint: () => void
}
/**
 * Takes the complete list of member ids, not a difference, and returns whether the change was
 * kept.
 */
type Keep = (members: string[], koordinator?: string) => boolean

const idsOf = ({ members }: Regu) => members.map(({ siswaId }) => siswaId)

export function CleaningRoster({ kelasNama, regus, students, onChange, onPrint }: Props) {
  const [day, chooseFor] = useState<number>()
  // The state holds the day and not the group, so the chooser gets the current group from the
  // props at each render. With no day chosen, or a day that is no longer listed, it stays closed.
  const filling = regus.find(({ dayIndex }) => dayIndex === day)
  // Binds onChange to one group. Without a second argument the present coordinator is sent along,
  // so an addition doesn't cost the group its coordinator. Adding c to day 3 with members a and b,
  // led by a, sends a, b and c under key 3 with a as coordinator. Other days aren't part of the
  // change.
  const keeper = (regu: Regu): Keep | false =>
    onChange &&
    ((members, koordinator = coordinatorOf(regu)?.siswaId) =>
      onChange({ regus: { [regu.dayIndex]: { members, koordinator } } }))

  function add(regu: Regu, { id, nama_siswa }: Classmate) {
    // Returns before the chooser is closed, so another student can be picked straight away. Only
    // this group is looked at: the same student may serve on several days.
    if (idsOf(regu).includes(id)) return void toastWarning(`${nama_siswa} sudah terdaftar di regu ini.`)
    const keep = keeper(regu)
    // Success is announced only when the change was reported as kept.
    if (keep && keep([...idsOf(regu), id])) toast.success(`${nama_siswa} berhasil ditambahkan ke regu piket.`)
    chooseFor(undefined)
  }

  // The failure handler is the second argument of then, so a refused clipboard ends in a message
  // and not in an unhandled rejection.
  const copy = () =>
    copyText(rosterText(kelasNama, regus)).then(
      () => toast.success('Teks jadwal piket berhasil disalin untuk broadcast WhatsApp!'),
      () => toast.error('Teks jadwal piket gagal disalin.'),
    )

  return (
    <div className="grid gap-3 max-lg:px-gutter">
      <div className="flex flex-wrap items-center gap-2">
        <p className="grow basis-64 text-sm text-muted">Jadwal piket tersimpan di perangkat ini.</p>
        <AppButton variant="outline" onClick={() => void copy()}>
          <Copy aria-hidden /> Salin Teks WA
        </AppButton>
        <AppButton variant="outline" onClick={onPrint}>
          <Printer aria-hidden /> Cetak Jadwal
        </AppButton>
      </div>
      <div className="grid items-start gap-3 *:min-w-0 sm:grid-cols-2 xl:grid-cols-3">
        {regus.map((regu) => (
          <ReguCard key={regu.dayIndex} regu={regu} keep={keeper(regu)} onAdd={() => chooseFor(regu.dayIndex)} />
        ))}
      </div>
      {filling && (
        <StudentChooser
          regu={filling}
          regus={regus}
          students={students}
          onChoose={(student) => add(filling, student)}
          onClose={() => chooseFor(undefined)}
        />
      )}
    </div>
  )
}

/**
 * The crown sends the same members with this student as coordinator, so a group has one at a time.
 * The cross sends the members without this student and names no coordinator itself.
 */
function ReguCard({ regu, keep, onAdd }: { regu: Regu; keep: Keep | false; onAdd: () => void }) {
  const { dayName, reguName, members } = regu
  // weekdayIndex counts from 0 and dayIndex from 1, so index 0 belongs to the group with dayIndex
  // 1. The date is the tenant's.
  const isToday = regu.dayIndex === weekdayIndex(getTenantToday()) + 1
  // A member with another gender value, or none, counts in the total but in neither of these. Five
  // members with two L and two P read "5 Siswa" and "2L • 2P". When both are 0 the split is
  // hidden.
  const [boys, girls] = ['L', 'P'].map((gender) => members.filter((one) => one.gender === gender).length)
  return (
    <section aria-label={dayName} className={clsx('rounded-lg border bg-surface', isToday && 'border-emerald-solid')}>
      <header className="border-b px-3 py-2">
        <h3 className="flex items-center gap-2 font-semibold">
          {dayName} {isToday && <Badge variant="emerald">Hari Ini</Badge>}
        </h3>
        <p className="flex gap-3 text-sm text-muted">
          <span className="grow">{reguName}</span>
          <span>{members.length} Siswa</span>
          {!!(boys || girls) && <span>{`${boys}L • ${girls}P`}</span>}
        </p>
      </header>
      <ol className="divide-y">
        {members.map(({ siswaId, nama, nis, isKoordinator }, n) => (
          <li key={siswaId} className="flex items-center gap-2 py-1.5 pr-1.5 pl-3 text-base">
            <span className="w-4 shrink-0 text-sm text-muted">{n + 1}</span>
            <div className="min-w-0 grow">
              <p>{nama}</p>
              <p className="flex flex-wrap items-center gap-x-2 text-xs text-muted">
                {nis && `NIS: ${nis}`}
                {isKoordinator && (
                  <Badge variant="amber" title="Koordinator Regu">
                    Koordinator
                  </Badge>
                )}
              </p>
            </div>
            {keep && (
              <>
                <IconButton
                  small
                  label={`Jadikan ${nama} koordinator`}
                  title={isKoordinator ? 'Koordinator Regu' : 'Jadikan Koordinator'}
                  icon={Crown}
                  aria-pressed={isKoordinator}
                  className={isKoordinator ? 'text-amber-ink' : undefined}
                  onClick={() => keep(idsOf(regu), siswaId)}
                />
                <IconButton
                  small
                  label={`Hapus ${nama} dari regu`}
                  title="Hapus dari regu"
                  icon={X}
                  isOnce
                  onClick={() => keep(idsOf(regu).filter((id) => id !== siswaId))}
                />
              </>
            )}
          </li>
        ))}
      </ol>
      {!members.length && <p className="px-3 py-4 text-center text-sm text-muted">Belum ada regu</p>}
      {keep && (
        <AppButton variant="ghost" className="w-full" onClick={onAdd}>
          <Plus aria-hidden /> Tambah Siswa
        </AppButton>
      )}
    </section>
  )
}

type ChooserProps = {
  regu: Regu
  regus: Regu[]
  students: Classmate[]
  onChoose: (student: Classmate) => void
  onClose: () => void
}

/**
 * Lists all students of the class, also those who already have a group, and marks each with the
 * days on which they serve. Whether a choice is allowed is decided by add, not here.
 */
function StudentChooser({ regu, regus, students, onChoose, onClose }: ChooserProps) {
  const [search, setSearch] = useState('')
  // Name and number are searched as one text, so either can be typed into the same field.
  const found = students.filter(({ nama_siswa, nis }) => mentions(search, `${nama_siswa} ${nis}`))
  return (
    <Modal title={`Tambah Siswa ke Regu ${regu.dayName}`} size="md" onClose={onClose}>
      <AppInput
        aria-label="Cari siswa"
        placeholder="Cari nama atau NIS..."
        value={search}
        onChange={(event) => setSearch(event.target.value)}
      />
      <ul className="mt-2 h-80 divide-y overflow-y-auto">
        {found.map((student) => (
          <li key={student.id}>
            <button
              type="button"
              className="flex min-h-row w-full items-center gap-2 px-2 text-left text-base hover:bg-hover"
              onClick={() => onChoose(student)}
            >
              <span className="grow">
                {student.nama_siswa} <span className="text-xs text-muted">{student.nis}</span>
              </span>
              {regus
                .filter((one) => idsOf(one).includes(student.id))
                .map(({ dayName }) => (
                  <Badge key={dayName}>{dayName}</Badge>
                ))}
            </button>
          </li>
        ))}
        {!found.length && <li className="py-6 text-center text-sm text-muted">Siswa tidak ditemukan.</li>}
      </ul>
    </Modal>
  )
}
