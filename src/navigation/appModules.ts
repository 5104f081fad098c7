/*
 * Ties addresses to the modules of the application. A path is lower-cased and goes to the first
 * module with a prefix that it starts with; a path under no prefix, such as /dashboard, gives
 * undefined, and moduleEntries then returns an empty side menu. The same prefixes decide there
 * which pages of the server's menu belong to a module.
 */
import {
  BookOpen,
  Briefcase,
  Building2,
  ClipboardCheck,
  FileText,
  GraduationCap,
  HeartHandshake,
  MonitorCheck,
  Settings,
  ShieldCheck,
  Star,
  Store,
  type LucideIcon,
} from 'lucide-react'

/** A part of the application with a side menu of its own. */
export type AppModule = { id: string; name: string; icon: LucideIcon; pathPrefixes: string[] }

/**
 * Prefixes must be in lower case, because the path is lowered before the comparison and they are
 * not. They are compared as plain text, without regard to slashes, so a new prefix must not be the
 * beginning of another module's. The name has a use beyond display: moduleEntries also finds a
 * menu group by it, ignoring case.
 */
const modules: AppModule[] = [
  { id: 'academic', name: 'Akademik', icon: GraduationCap, pathPrefixes: ['/academic', '/documents'] },
  { id: 'kurikulum', name: 'Kurikulum', icon: BookOpen, pathPrefixes: ['/kurikulum'] },
  { id: 'attendance', name: 'Presensi', icon: ClipboardCheck, pathPrefixes: ['/attendance'] },
  { id: 'rapor', name: 'Rapor', icon: Star, pathPrefixes: ['/rapor'] },
  { id: 'cbt', name: 'Ujian CBT', icon: MonitorCheck, pathPrefixes: ['/cbt'] },
  { id: 'kesiswaan', name: 'Kesiswaan', icon: ShieldCheck, pathPrefixes: ['/kesiswaan'] },
  { id: 'bpbk', name: 'BP/BK', icon: HeartHandshake, pathPrefixes: ['/bpbk'] },
  { id: 'hubin', name: 'Hubin', icon: Briefcase, pathPrefixes: ['/hubin'] },
  { id: 'sarpras', name: 'Sarpras', icon: Building2, pathPrefixes: ['/sarpras'] },
  { id: 'cooperative', name: 'Koperasi', icon: Store, pathPrefixes: ['/cooperative'] },
  { id: 'correspondence', name: 'Persuratan', icon: FileText, pathPrefixes: ['/correspondence'] },
  {
    id: 'settings',
    name: 'Pengaturan',
    icon: Settings,
    pathPrefixes: ['/settings', '/users', '/management', '/backup'],
  },
]

/** The module that a path belongs to. */
export const getModuleForPath = (path: string) =>
  modules.find(({ pathPrefixes }) => pathPrefixes.some((start) => path.toLowerCase().startsWith(start)))
