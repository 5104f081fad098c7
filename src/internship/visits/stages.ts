/*
 * Keeps the fixed table of visit stages, with the wording, icon, colour classes and ready-made
 * note of each, and looks one up by its code. The forms take a new visit's note from this table,
 * and compare a note with it to tell whether somebody wrote their own.
 */
import { ClipboardCheck, Flag, Send, TriangleAlert } from 'lucide-react'

/**
 * The order matters: stageNamed falls back to index 1, so MONITORING has to stay second. A null
 * code or 'LAIN' gives that entry, while 'INSIDENTAL' gives the fourth. Colour classes are written
 * out whole because Tailwind finds only names that stand complete in the source.
 */
export const KUNJUNGAN_STAGES = [
  {
    id: 'PENGANTARAN',
    label: 'Pengantaran & Penyerahan',
    shortLabel: 'Pengantaran',
    desc: 'Serah terima awal siswa & orientasi industri',
    icon: Send,
    colour: 'emerald',
    ink: 'text-emerald-ink',
    tile: 'border-emerald-solid bg-emerald-soft',
    defaultDraft:
      'Telah dilaksanakan serah terima dan penyerahan siswa ke pihak DU/DI dalam keadaan lengkap dan siap melaksanakan PKL sesuai jadwal yang disepakati.',
  },
  {
    id: 'MONITORING',
    label: 'Monitoring Berkala',
    shortLabel: 'Monitoring',
    desc: 'Pemeriksaan jurnal, capaian CP & kendala',
    icon: ClipboardCheck,
    colour: 'indigo',
    ink: 'text-indigo-ink',
    tile: 'border-indigo-solid bg-indigo-soft',
    defaultDraft:
      'Monitoring berkala pelaksanaan PKL, pemeriksaan keaktifan dan jurnal harian siswa, serta evaluasi capaian kompetensi bersama mentor lapangan.',
  },
  {
    id: 'PENJEMPUTAN',
    label: 'Penjemputan & Penarikan',
    shortLabel: 'Penjemputan',
    desc: 'Penarikan resmi, format nilai & sertifikat',
    icon: Flag,
    colour: 'purple',
    ink: 'text-purple-ink',
    tile: 'border-purple-solid bg-purple-soft',
    defaultDraft:
      'Telah dilaksanakan penjemputan dan penarikan resmi siswa PKL setelah menyelesaikan seluruh masa penugasan di industri dalam keadaan baik dan tertib.',
  },
  {
    id: 'INSIDENTAL',
    label: 'Kunjungan Khusus',
    shortLabel: 'Insidental',
    desc: 'Penyelesaian masalah mendesak/konseling',
    icon: TriangleAlert,
    colour: 'amber',
    ink: 'text-amber-ink',
    tile: 'border-amber-solid bg-amber-soft',
    defaultDraft: 'Kunjungan khusus bimbingan dan penyelesaian kendala teknis serta kedisiplinan siswa di tempat PKL.',
  },
] as const

/** An unknown code counts as monitoring. */
export const stageNamed = (code?: string | null) =>
  KUNJUNGAN_STAGES.find(({ id }) => id === code) ?? KUNJUNGAN_STAGES[1]
