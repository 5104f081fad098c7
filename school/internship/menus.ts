/*
 * Holds the menu entries of the Hubin section as plain data: a number, a path, a label, a further
 * name, the rights and a last word that is ADMIN throughout.
 */
import type { Menus } from '../seed/menus.ts'

/**
 * Entries are read by position, so their members can't change places. Two rights may share one
 * string, parted by a blank, as for `/hubin/nilai-pkl`.
 */
export const menus: Menus = {
  Hubin: [
    [17010, '/hubin/mitra', 'Mitra Industri', 'Handshake', 'hubin.mou.view.list', 'ADMIN'],
    [17020, '/hubin/penempatan', 'Penempatan PKL', 'Briefcase', 'hubin.pkl.view.list', 'ADMIN'],
    [17030, '/hubin/absensi', 'Presensi PKL', 'ClipboardCheck', 'hubin.absensi.view.history', 'ADMIN'],
    [17033, '/hubin/monitoring', 'Monitoring PKL', 'ChartColumn', 'hubin.logbook.manage', 'ADMIN'],
    [17035, '/hubin/nilai-pkl', 'Nilai & Sidang PKL', 'Award', 'hubin.guidance.manage hubin.pkl.manage', 'ADMIN'],
    [17040, '/hubin/bkk', 'Bursa Kerja', 'UserCheck', 'hubin.bkk.manage', 'ADMIN'],
    [17050, '/hubin/tracer', 'Tracer Study', 'ChartColumn', 'hubin.tracer.view', 'ADMIN'],
    [17060, '/hubin/tefa', 'Teaching Factory', 'Factory', 'hubin.tefa.manage', 'ADMIN'],
    [17080, '/hubin/cetak-berkas', 'Cetak Berkas PKL', 'Printer', 'hubin.pkl.manage', 'ADMIN'],
    [17090, '/hubin/settings', 'Pengaturan PKL', 'Settings', 'hubin.pkl.manage', 'ADMIN'],
  ],
}
