/*
 * Builds the dock for duty work on the attendance pages. Gate, late arrivals and permits have
 * entries of their own, and a menu entry gathers these three with the journal and the guest book.
 * Each of these entries gets a test that decides from the path whether it is active.
 */
import { BookUser, CalendarClock, DoorOpen, LayoutGrid, NotebookPen, ScanLine } from 'lucide-react'

import { back, child, entry, type ActiveTest, type DockItem } from '@/navigation/rules'

/** Duty teachers work on the attendance pages, so only the path counts. */
export function getPiketDockItems(): DockItem[] {
  const gate = '/attendance/gate-scanner'
  const late = '/attendance/terlambat'
  const permits = '/attendance/dispensasi'
  const under =
    (start: string): ActiveTest =>
    (path) =>
      path.startsWith(start)
  // Keeps the menu from lighting up together with a direct entry: `/attendance/jurnal-piket`
  // counts as menu, `/attendance/terlambat` does not.
  const isMenu: ActiveTest = (path) => path.startsWith('/attendance') && ![gate, late, permits].includes(path)
  return [
    back(),
    entry('piket_scan', ['Scan Gerbang RFID', 'Gerbang'], ScanLine, gate, under(gate)),
    entry('piket_menu', ['Menu Piket & Keamanan', 'Menu Piket'], LayoutGrid, gate, isMenu, [
      child('gate-scanner', 'Gerbang', 'blue', ScanLine, gate),
      child('terlambat', 'Terlambat', 'rose', CalendarClock, late),
      child('dispensasi', 'Dispensasi', 'amber', DoorOpen, permits),
      child('jurnal-piket', 'Jurnal', 'indigo', NotebookPen, '/attendance/jurnal-piket'),
      child('buku-tamu', 'Tamu', 'emerald', BookUser, '/attendance/buku-tamu'),
    ]),
    entry('piket_terlambat', ['Siswa Terlambat', 'Terlambat'], CalendarClock, late, under(late)),
    entry('piket_dispensasi', ['Izin Keluar & Dispensasi', 'Dispensasi'], DoorOpen, permits, under(permits)),
  ]
}
