/*
 * Edits how one subject is split into units, each with a name, a teacher, hours (JP) and a
 * summative slot. The editor is controlled: it keeps no state, builds a new array for each edit
 * and hands it to onChange, so the parent has to store that array and pass it back before the
 * change shows. The total is worked out again at each render and compared with the official hours,
 * which leads to a warning but blocks nothing here. Remove decides between deleting a unit and
 * switching it off, and SharingSwitch is a separate controlled checkbox for the parent to place.
 */
import clsx from 'clsx'
import { EyeOff, Plus, RotateCcw, Trash2 } from 'lucide-react'

import { isAtWork, type Guru } from '@/teachers/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { SearchableSelect, type ChoicesRead } from '@/ui/select/SearchableSelect'

import { newUnit, SUMATIF_SLOT_OPTIONS, totalJp, type UnitEntry } from './units'

type Props = {
  units: UnitEntry[]
  /**
   * Gets the whole new list, never just the unit that changed.
   */
  onChange: (units: UnitEntry[]) => void
  /**
   * Only id and nama_guru reach the picker; the whole entry is passed to isAtWork.
   */
  guruOptions: Pick<Guru, 'id' | 'nama_guru' | 'User'>[]
  /**
   * Spread into the teacher picker after emptyMessage but before options, so it can replace the
   * message and not the options.
   */
  staff?: ChoicesRead
  /** What the official curriculum gives the subject, where it is known. */
  strukturJpPerMinggu?: number | null
  /** Teaches the units that are added. */
  defaultGuruId?: string
}

/** Divides a subject among several teachers. */
export function UnitPengajaranEditor(props: Props) {
  const { units, onChange, guruOptions, strukturJpPerMinggu: official, defaultGuruId = '' } = props
  // Taken from the entries as they stand, so it follows each keystroke before anything is saved.
  const total = totalJp(units)
  // Tests the type, not truthiness, so an official 0 counts as known: with a total of 2 JP the
  // warning then appears. Null and undefined hide both the figure and the warning.
  const hasOfficial = typeof official === 'number'
  // A teacher no longer at work is still offered while one of the units names them; otherwise that
  // unit's picker would have no option, and so no name, for its value. Once the last such unit is
  // given to somebody else, the teacher drops out of the list.
  const teachers = guruOptions
    .filter((guru) => isAtWork(guru) || units.some(({ guru_id }) => guru_id === guru.id))
    .map(({ id, nama_guru }) => ({ value: id, label: nama_guru }))
  // Units are addressed by position because a new one may have no id yet. Only the entry at that
  // index is copied and merged; the others keep their identity, and the old array is left
  // untouched.
  const change = (index: number, unit: Partial<UnitEntry>) =>
    onChange(units.map((one, i) => (i === index ? { ...one, ...unit } : one)))
  // A new unit gets the number units.length + 1, so units that are switched off count too: after
  // three units comes 4. The remove control is shown only from two units up, which keeps the list
  // from being emptied here.
  return (
    <section className="grid gap-3">
      <header className="flex flex-wrap items-center justify-between gap-2">
        <div>
          <h3 className="font-semibold">Daftar Unit Pengajaran (Sub-Materi Kolaborasi)</h3>
          <p className="text-sm text-muted">
            Total Alokasi: {total} JP{hasOfficial && ` / Struktur Resmi: ${official} JP/mgg`}
          </p>
        </div>
        <AppButton
          variant="outline"
          size="sm"
          onClick={() => onChange([...units, newUnit(units.length + 1, defaultGuruId)])}
        >
          <Plus aria-hidden /> Tambah Unit
        </AppButton>
      </header>
      {hasOfficial && total > official && (
        <AppAlert variant="warning" size="sm">
          Peringatan: Total alokasi unit ({total} JP) melebihi kuota Struktur Kurikulum ({official} JP/minggu). Tetap
          dapat disimpan bila disepakati secara internal.
        </AppAlert>
      )}
      <ul className="divide-y border-y">
        {units.map((unit, i) => (
          <li key={unit.id ?? i} className={clsx('grid gap-2 py-3', !unit.is_active && 'opacity-60')}>
            <div className="grid grid-cols-[1fr_auto] items-end gap-2 lg:grid-cols-[1.3fr_1.3fr_5rem_11rem_auto]">
              <FieldFrame label={`Nama Sub-Materi / Unit #${i + 1}`} className="max-lg:col-span-2">
                <AppInput
                  placeholder="cth. CNC / Teknik Gambar"
                  value={unit.nama_unit}
                  onChange={({ target }) => change(i, { nama_unit: target.value })}
                />
              </FieldFrame>
              <FieldFrame label="Guru Pengampu Unit" className="max-lg:col-span-2">
                <SearchableSelect
                  emptyMessage="Tidak ada yang cocok."
                  {...props.staff}
                  options={teachers}
                  placeholder="Pilih Guru..."
                  searchPlaceholder="Cari guru..."
                  value={unit.guru_id}
                  onValueChange={(guru_id) => change(i, { guru_id })}
                />
              </FieldFrame>
              <FieldFrame label="Porsi JP">
                <AppInput
                  type="number"
                  inputMode="numeric"
                  min={1}
                  max={24}
                  value={unit.jp_alokasi}
                  isReplaced
                  onChange={({ target }) => {
                    // Keeps the stored hours a number of at least 1: an empty field and 0 both
                    // fall to 1 through the ||, and -3 is raised to 1 by Math.max.
                    change(i, { jp_alokasi: Math.max(1, Number(target.value) || 1) })
                    // Emptied on the way to another number, it says 1: behind that, 4 would make 14.
                    if (!target.value) setTimeout(() => target.select())
                  }}
                />
              </FieldFrame>
              <FieldFrame label="Slot Sumatif">
                <Select
                  options={SUMATIF_SLOT_OPTIONS}
                  value={unit.target_sumatif_slot}
                  onChange={(target_sumatif_slot) => change(i, { target_sumatif_slot })}
                />
              </FieldFrame>
              {units.length > 1 && (
                <Remove
                  unit={unit}
                  onRemove={() => onChange(units.filter((_, index) => index !== i))}
                  onSwitch={(is_active) => change(i, { is_active })}
                />
              )}
            </div>
            {unit._hasHistory && (
              <p className="text-sm text-muted">
                Unit ini memiliki riwayat jadwal/sesi aktif sehingga tidak dapat dihapus permanen (hanya dapat
                dinonaktifkan).
              </p>
            )}
          </li>
        ))}
      </ul>
    </section>
  )
}

/**
 * onSwitch is given the state the unit should get, not the one it has.
 */
type RemoveProps = { unit: UnitEntry; onRemove: () => void; onSwitch: (isActive: boolean) => void }

/** What has been taught stays, and can be switched on again. */
function Remove({ unit, onRemove, onSwitch }: RemoveProps) {
  // Without history the unit can leave the list altogether, whether it is active or not.
  if (!unit._hasHistory)
    return <IconButton variant="remove" label="Hapus unit" icon={Trash2} isOnce onClick={onRemove} />
  // With history the button only flips is_active, so the unit keeps its place in the list and is
  // drawn faded while it is off.
  return unit.is_active ? (
    <IconButton label="Nonaktifkan unit (memiliki riwayat sesi/jadwal)" icon={EyeOff} onClick={() => onSwitch(false)} />
  ) : (
    <IconButton label="Aktifkan kembali unit" icon={RotateCcw} onClick={() => onSwitch(true)} />
  )
}

/**
 * The caller supplies the explanation and the state; onChange reports the wanted state, and the
 * tick moves only when isOn comes back changed.
 */
type SwitchProps = { text: string; label: string; isOn: boolean; onChange: (isOn: boolean) => void }

/** Whether several teachers share the subject. */
export const SharingSwitch = ({ text, label, isOn, onChange }: SwitchProps) => (
  <div className="flex flex-wrap items-center justify-between gap-x-4 rounded-md border px-3 py-2">
    <div className="min-w-0 flex-1 basis-64">
      <p className="font-medium">Mode Kolaborasi / Pecah Sub-Materi</p>
      <p className="text-sm text-muted">{text}</p>
    </div>
    <Checkbox label={label} checked={isOn} onCheckedChange={onChange} />
  </div>
)
