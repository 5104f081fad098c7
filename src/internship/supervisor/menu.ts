/*
 * Describes the supervisor's dock and leaves the assembling to divisionDock. Home, interns and
 * journals are direct entries; the rest sits in a menu whose last item leads out of this division,
 * to the partner pages.
 */
import { Handshake, NotebookPen, Printer, Radar, Star, Users } from 'lucide-react'

import { address, child, divisionDock, home, type Section } from '@/navigation/rules'

/**
 * Sections such as bimbingan, jurnal and rekap are also named in PklRingkasanTab's onOpen calls,
 * so rename them together.
 */
export const getPembimbingPklDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['pembimbing_pkl'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('pkl_ringkasan', 'Beranda Bimbingan'),
      ['pkl_bimbingan', 'Siswa Bimbingan', 'Bimbingan', Users, 'bimbingan'],
      ['pkl_jurnal', 'Verifikasi Jurnal', 'Jurnal', NotebookPen, 'jurnal'],
    ],
    menu: [
      'pkl_menu',
      'Menu Bimbingan',
      'Menu Pembimbing',
      [
        child('monitoring', 'Monitoring', 'indigo', Radar, address('pembimbing_pkl', 'monitoring')),
        child('penilaian', 'Penilaian', 'emerald', Star, address('pembimbing_pkl', 'penilaian')),
        child('rekap', 'Cetak', 'purple', Printer, address('pembimbing_pkl', 'rekap')),
        child('mitra-full', 'Mitra', 'teal', Handshake, '/hubin/mitra'),
      ],
    ],
  })
