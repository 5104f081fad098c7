/*
 * Builds the dock for the clubs' tab through the shared divisionDock. Members and grades sit
 * beside the home entry as direct links, while schedule, printing and matrix are grouped in a
 * menu. `subtab` is passed through, and without one `ringkasan` is named as home.
 */
import { CalendarDays, Grid3x3, Printer, Star, Users } from 'lucide-react'

import { address, child, divisionDock, home, type Section } from '@/navigation/rules'

export const getEkskulDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['ekskul'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('ekskul_ringkasan', 'Beranda Ekskul'),
      ['ekskul_anggota', 'Anggota Siswa', 'Anggota', Users, 'anggota', '/attendance/anggota-eskul'],
      ['ekskul_nilai', 'Nilai Rapor', 'Nilai', Star, 'nilai', '/rapor/eskul'],
    ],
    menu: [
      'ekskul_menu',
      'Menu Ekstrakurikuler',
      'Menu Ekskul',
      [
        child('jadwal', 'Jadwal', 'indigo', CalendarDays, address('ekskul', 'jadwal')),
        child('rekap', 'Cetak', 'purple', Printer, address('ekskul', 'rekap')),
        child('matrix', 'Matriks', 'teal', Grid3x3, '/attendance/anggota-eskul/matrix'),
      ],
    ],
  })
