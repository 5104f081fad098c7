/*
 * Picks the icon for a position code, first from a fixed table and then by patterns in the code.
 */
import {
  BookOpen,
  Briefcase,
  ClipboardCheck,
  DoorOpen,
  FileText,
  Handshake,
  HeartHandshake,
  Landmark,
  School,
  Store,
  Trophy,
  Users,
  Warehouse,
  Wrench,
  type LucideIcon,
} from 'lucide-react'

const icons: Record<string, LucideIcon> = {
  KEPALA_SEKOLAH: Landmark,
  KURIKULUM: BookOpen,
  KESISWAAN: Users,
  HUBIN: Handshake,
  SARPRAS: Warehouse,
  BKK: Briefcase,
  BPBK: HeartHandshake,
  GERBANG: DoorOpen,
  WALIKELAS: School,
  PEMBINA_ESKUL: Trophy,
  KAPROG: Wrench,
  KABENG: Wrench,
  TOOLMAN: Wrench,
  PETUGAS_KELAS: ClipboardCheck,
  PETUGAS_ABSENSI: ClipboardCheck,
}

/** The icon of a position, if it has one. */
export function getStrukturRoleIcon(position = '', size = 14, className = 'shrink-0') {
  const code = position.toUpperCase()
  // "TU" alone or followed by an underscore matches, so TU_KEUANGAN gets the file icon but a code
  // like TUTOR would not. KETUA_KOPERASI gets the store through "KOP".
  const Icon = icons[code] ?? (/^TU(_|$)/.test(code) ? FileText : code.includes('KOP') ? Store : undefined)
  return Icon && <Icon size={size} className={className} aria-hidden />
}
