import { getTenantToday } from '@/core/time'

/** `2027/2028` begins in July 2027. */
const isAhead = (name: string) => `${name.slice(0, 4)}-07` > getTenantToday()

/** A school year in a list of several, and whether it is the active one. */
export const YearName = ({ name, isActive }: { name: string; isActive: boolean }) => (
  <div>
    <div className="flex items-center gap-1.5 font-semibold">
      {isActive && <span className="size-2 rounded-full bg-success motion-safe:animate-pulse" />}
      {name}
    </div>
    <div className="text-sm text-muted">
      {isActive ? 'Tahun Ajaran Aktif' : isAhead(name) ? 'Tahun Mendatang' : 'Arsip Akademik'}
    </div>
  </div>
)
