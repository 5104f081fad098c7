/*
 * Describes the desk's sections twice: as the full menu, with counts from the statistics, and as
 * the dock with three direct entries and a submenu for the other two.
 */
import { BookUser, DoorOpen, Gauge, ScanLine, ShieldAlert } from 'lucide-react'

import { address, child, divisionDock, type Section } from '@/navigation/rules'

import type { SatpamStats } from './rules'

/**
 * Without statistics the badges are undefined, yet all five entries remain, so the menu works
 * before the figures arrive.
 */
export const getSatpamMenuItems = (stats?: SatpamStats) => [
  { id: 'scan', label: 'Scan Gerbang', icon: ScanLine },
  { id: 'buku_tamu', label: 'Buku Tamu', icon: BookUser, badge: stats?.tamuDiSekolah },
  { id: 'izin_keluar', label: 'Izin Keluar', icon: DoorOpen, badge: stats?.izinKeluarAktif },
  { id: 'pelanggaran', label: 'Pelanggaran', icon: ShieldAlert },
  { id: 'traffic', label: 'Trafik & Monitoring', icon: Gauge },
]

/**
 * The last item of each entry and the addresses in the submenu repeat the ids of the menu above; a
 * renamed section has to change in both places.
 */
export const getSatpamDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['satpam', 'gerbang'],
    subtab,
    home: 'scan',
    entries: [
      ['satpam_scan', 'Terminal Scan Gerbang', 'Scan', ScanLine, 'scan'],
      ['satpam_tamu', 'Buku Tamu Pos Satpam', 'Tamu', BookUser, 'buku_tamu'],
      ['satpam_izin', 'Verifikasi Izin Siswa Keluar', 'Izin', DoorOpen, 'izin_keluar'],
    ],
    menu: [
      'satpam_menu',
      'Operasional Pos Keamanan',
      'Menu Satpam',
      [
        child('pelanggaran', 'Pelanggaran Gerbang', 'rose', ShieldAlert, address('satpam', 'pelanggaran')),
        child('traffic', 'Trafik & Monitoring Gerbang', 'teal', Gauge, address('satpam', 'traffic')),
      ],
    ],
  })
