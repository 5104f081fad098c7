import {
  Activity,
  Archive,
  Award,
  Banknote,
  BarChart3,
  Bell,
  BookMarked,
  BookOpen,
  BookUser,
  Boxes,
  Briefcase,
  Building2,
  Calculator,
  Calendar,
  CalendarDays,
  ChartColumn,
  Circle,
  ClipboardCheck,
  ClipboardList,
  Clock,
  Coins,
  CreditCard,
  Database,
  Eye,
  Factory,
  FileBadge,
  FileSpreadsheet,
  FileText,
  Fingerprint,
  Flag,
  Folder,
  FolderOpen,
  FolderTree,
  Gavel,
  Globe,
  GraduationCap,
  Handshake,
  HeartHandshake,
  Home,
  IdCard,
  Key,
  Landmark,
  Layers,
  LayoutDashboard,
  LayoutGrid,
  Library,
  LifeBuoy,
  ListChecks,
  ListTree,
  Lock,
  Mail,
  Map,
  MapPin,
  Medal,
  Megaphone,
  MessageSquare,
  Monitor,
  MonitorCheck,
  Network,
  Notebook,
  Package,
  PiggyBank,
  Printer,
  RefreshCw,
  Route,
  Scale,
  ScanLine,
  School,
  Send,
  Settings,
  Shield,
  ShieldAlert,
  ShieldCheck,
  ShoppingCart,
  Sliders,
  Smartphone,
  Sparkles,
  Sprout,
  Stamp,
  Star,
  Store,
  Tag,
  Ticket,
  TrendingUp,
  Trophy,
  Truck,
  User,
  UserCheck,
  UserCog,
  UserPlus,
  Users,
  Vote,
  Wallet,
  Warehouse,
  Wifi,
  Wrench,
  type LucideIcon,
} from 'lucide-react'
import { createElement, lazy, Suspense, type ComponentType } from 'react'

/** Entries without an icon of their own get one by what they are called. The first word found decides. */
const byWord: [word: string, icon: LucideIcon][] = [
  ['dashboard', LayoutDashboard],
  ['beranda', Home],
  ['monitoring', Activity],
  ['live', Activity],
  ['kalender', CalendarDays],
  ['jadwal', Clock],
  ['jam', Clock],
  ['tahun', Calendar],
  ['semester', CalendarDays],
  ['cetak', Printer],
  ['rekap', ChartColumn],
  ['laporan', ChartColumn],
  ['statistik', ChartColumn],
  ['absensi', ClipboardCheck],
  ['presensi', ClipboardCheck],
  ['kartu', IdCard],
  ['scan', ScanLine],
  ['gerbang', ScanLine],
  ['rapor', BookMarked],
  ['nilai', Star],
  ['ujian', MonitorCheck],
  ['cbt', MonitorCheck],
  ['jurnal', Notebook],
  ['mapel', BookOpen],
  ['pelajaran', BookOpen],
  ['kurikulum', BookOpen],
  ['perangkat', Folder],
  ['pelanggaran', ShieldAlert],
  ['disiplin', ShieldAlert],
  ['prestasi', Trophy],
  ['konseling', HeartHandshake],
  ['kasus', HeartHandshake],
  ['piket', ShieldCheck],
  ['ijazah', FileBadge],
  ['surat', Mail],
  ['mutasi', RefreshCw],
  ['jurusan', Briefcase],
  ['pkl', Briefcase],
  ['mitra', Handshake],
  ['industri', Handshake],
  ['struktur', Network],
  ['organisasi', Network],
  ['kelas', School],
  ['siswa', GraduationCap],
  ['guru', Users],
  ['pegawai', Users],
  ['anggota', Users],
  ['pengguna', UserCog],
  ['user', UserCog],
  ['akses', Key],
  ['role', Key],
  ['inventaris', Package],
  ['aset', Package],
  ['pinjam', Boxes],
  ['perbaikan', Wrench],
  ['denah', Map],
  ['simpanan', PiggyBank],
  ['keuangan', Wallet],
  ['tagihan', Wallet],
  ['kasir', ShoppingCart],
  ['koperasi', Store],
  ['pengumuman', Megaphone],
  ['notifikasi', Bell],
  ['pesan', MessageSquare],
  ['cadangan', Database],
  ['backup', Database],
  ['pengaturan', Settings],
  ['setting', Settings],
  ['web', Globe],
]

const hasAll =
  (...words: string[]) =>
  (text: string) =>
    words.every((word) => text.includes(word))

const beforeNames: [test: (text: string) => boolean, icon: LucideIcon][] = [
  [hasAll('whatsapp'), MessageSquare],
  [hasAll('wa setting'), MessageSquare],
  [hasAll('registrasi', 'siswa'), UserPlus],
  [hasAll('absensi', 'input'), Fingerprint],
  [hasAll('laporan', 'kelompok'), FolderTree],
]

/** What menus usually carry, by name. Every other icon of the set is loaded when an entry asks for it. */
const common = new globalThis.Map<string, LucideIcon>([
  ...[...byWord, ...beforeNames].map(([, icon]) => [icon.displayName!, icon] as const),
  ...[
    Archive,
    Award,
    Banknote,
    BookUser,
    Building2,
    Calculator,
    ClipboardList,
    Coins,
    CreditCard,
    Eye,
    Factory,
    FileSpreadsheet,
    FileText,
    Flag,
    FolderOpen,
    Gavel,
    Landmark,
    Layers,
    LayoutGrid,
    Library,
    LifeBuoy,
    ListChecks,
    ListTree,
    Lock,
    MapPin,
    Medal,
    Monitor,
    Route,
    Scale,
    Send,
    Shield,
    Sliders,
    Smartphone,
    Sparkles,
    Sprout,
    Stamp,
    Tag,
    Ticket,
    TrendingUp,
    Truck,
    User,
    UserCheck,
    Vote,
    Warehouse,
    Wifi,
  ].map((icon) => [icon.displayName!, icon] as const),
  // Names from before the set was renamed.
  ...Object.entries({ BarChart3, BookMarked, Building2, Fingerprint, Home, ShieldAlert, Sliders }),
])

/** `book-open`, `book open` and `BookOpen` are one. */
const iconName = (text: string) =>
  text
    .trim()
    .split(/[\s_-]+/)
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1))
    .join('')

const others = new globalThis.Map<string, ComponentType>()

/** An icon that few menus use. A circle stands there until it has come, and stays when the set has none of this name. */
function otherIcon(name: string) {
  const known = others.get(name)
  if (known) return known as LucideIcon
  const Other = lazy(async () => {
    // The package's build in one file. Its other one would make a file of its own of every icon that any screen uses.
    const { icons } = await import('lucide-react/dist/cjs/lucide-react.js')
    return { default: icons[name] ?? Circle }
  })
  const icon = (props: object) =>
    createElement(Suspense, { fallback: createElement(Circle, props) }, createElement(Other, props))
  others.set(name, icon)
  return icon as unknown as LucideIcon
}

/** The icon of a menu entry, by an icon's name or by what the entry is called. */
export function resolveMenuIcon(text?: string | null): LucideIcon {
  const words = text?.toLowerCase().trim()
  if (!text || !words) return Circle
  const special = beforeNames.find(([test]) => test(words))
  if (special) return special[1]
  const name = iconName(text)
  const known = common.get(name) ?? byWord.find(([word]) => words.includes(word))?.[1]
  if (known) return known
  return /^[A-Z]\w*$/.test(text.trim()) ? otherIcon(name) : Circle
}
