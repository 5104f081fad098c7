/** A school year in a list of several, and whether it is the active one. */
export const YearName = ({ name, isActive }: { name: string; isActive: boolean }) => (
  <div>
    <div className="flex items-center gap-1.5 font-semibold">
      {isActive && <span className="size-2 rounded-full bg-success motion-safe:animate-pulse" />}
      {name}
    </div>
    <div className="text-sm text-muted">{isActive ? 'Tahun Ajaran Aktif' : 'Arsip Akademik'}</div>
  </div>
)
