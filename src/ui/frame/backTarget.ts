const clean = (path: string) => path.toLowerCase().replace(/\/$/, '')

/** From here there is no way back. */
export const isHomePath = (path: string) => ['', '/dashboard', '/dashboard/overview'].includes(clean(path))

/** Each module's own first page. */
const homes: Record<string, string> = {
  '/kurikulum': '/kurikulum/dashboard',
  '/kesiswaan': '/kesiswaan/monitoring',
  '/sarpras': '/sarpras/dashboard',
  '/bpbk': '/bpbk/dashboard',
  '/hubin': '/hubin/dashboard',
  '/cooperative': '/cooperative/dashboard',
  '/cbt': '/dashboard?tab=kurikulum&subtab=cbt',
  '/rapor': '/rapor/input-nilai',
  '/correspondence': '/correspondence/dashboard',
  '/attendance': '/attendance/dashboard',
}

/** Where "back" leads a visitor who came by a link from outside: up to the module's first page, then home. */
export function backTarget(path: string, isKepsek: boolean): string {
  const here = clean(path)
  const module = Object.keys(homes).find((start) => here.startsWith(start))
  const isFirst = !module || here === module || here === homes[module] || here === '/rapor/nilai'
  return isKepsek || isFirst ? '/dashboard' : homes[module]!
}
