import type { SuratKeluarRecord } from '@/office/rules'
import type { PrintModule } from '@/print/pdf/request'

type Form = { module: PrintModule; printType: string }

const counselling: Form = { module: 'bpbk', printType: 'letter_bk_call' }
const warning: Form = { module: 'attendance', printType: 'attendance_warning' }

/** How the summary of a letter begins that a module has made, and how that letter is drawn. */
const origins: [start: string, form: Form][] = [
  ['Digenerasikan dari modul BP/BK - Pemanggilan Orang Tua. Alasan: ', counselling],
  ['Digenerasikan dari modul Cetak Berkas (kesiswaan). Agenda: ', { module: 'kesiswaan', printType: 'letter_summons' }],
  ['Digenerasikan dari modul Cetak Berkas (attendance). Agenda: ', warning],
]

type Entry = Pick<SuratKeluarRecord, 'isi_ringkas' | 'kategori_surat'>

/** A letter that was written elsewhere is only registered here: its paper would be another letter. */
export const isWrittenHere = ({ isi_ringkas, kategori_surat }: Entry) =>
  ['Panggilan', 'Peringatan'].includes(kategori_surat) || origins.some(([start]) => isi_ringkas.startsWith(start))

/** Which letter the register's entry stands for, and what it is about. */
export function readLetter({ isi_ringkas, kategori_surat }: Entry): Form & { agenda: string } {
  const [start = '', form = counselling] = origins.find(([text]) => isi_ringkas.startsWith(text)) ?? []
  const agenda = isi_ringkas.slice(start.length)
  // The category has the last word, except over the student office's own summons.
  if (kategori_surat === 'Peringatan') return { ...warning, agenda }
  if (kategori_surat === 'Panggilan' && form.module !== 'kesiswaan') return { ...counselling, agenda }
  return { ...form, agenda }
}
