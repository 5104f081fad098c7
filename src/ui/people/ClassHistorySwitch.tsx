/*
 * Draws one button for each grade and marks the class that the context points to. A click hands
 * the whole entry to onSwitch; the component keeps no selection, so the mark moves only when the
 * caller passes a new context or new entries.
 */
import clsx from 'clsx'

/** The class that a student had in one grade. */
export type ClassHistoryEntry = {
  /**
   * Also the key of the button, so each grade may occur only once in the list.
   */
  tingkat: number
  /** Stands there while no class is known. */
  label: string
  nama_kelas?: string | null
  /** The school year. */
  tahun?: string | null
  kelas_id?: string | null
  tahun_pelajaran_id?: string | null
  is_current?: boolean
  /**
   * Left out, it counts as false and the button is disabled.
   */
  is_available?: boolean
}

type Context = { kelasId?: string | null; tahunPelajaranId?: string | null }

type Props = { entries: ClassHistoryEntry[]; context: Context; onSwitch: (entry: ClassHistoryEntry) => void }

/**
 * is_current wins over any context. Otherwise the class must match, and the year too if the entry
 * names one: class b of 2026 is not current in 2025. Without the check for an empty kelas_id, an
 * entry without a class would match a context without one.
 */
const isCurrent = (entry: ClassHistoryEntry, { kelasId, tahunPelajaranId }: Context) =>
  !!entry.is_current ||
  (!!entry.kelas_id &&
    entry.kelas_id === kelasId &&
    (!entry.tahun_pelajaran_id || entry.tahun_pelajaran_id === tahunPelajaranId))

/** Leads from one of a student's school years to another. */
export const ClassHistorySwitch = ({ entries, context, onSwitch }: Props) => (
  <div className="flex flex-wrap gap-2">
    {entries.map((entry) => {
      const { tingkat, label, nama_kelas, tahun, is_available } = entry
      const current = isCurrent(entry, context)
      return (
        <button
          key={tingkat}
          type="button"
          disabled={!is_available}
          aria-pressed={current}
          title={
            is_available ? `Beralih ke ${nama_kelas} (${tahun})` : `Data ${label} belum terdaftar di riwayat akademik`
          }
          className={clsx(
            'target inline-flex h-control-sm items-center gap-2 rounded-md border px-3 text-sm font-semibold transition-colors disabled:cursor-not-allowed disabled:border-dashed disabled:opacity-40',
            current
              ? 'border-indigo-solid bg-indigo-solid text-white'
              : 'border-neutral-line bg-surface enabled:hover:border-indigo-solid enabled:hover:text-indigo-ink',
          )}
          onClick={() => onSwitch(entry)}
        >
          {nama_kelas || label}
          {current && <span className="size-2 animate-pulse rounded-full bg-green-solid ring-1 ring-white" />}
        </button>
      )
    })}
  </div>
)
