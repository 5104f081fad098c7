import { splitSummary, type SuratKeluarRecord } from '@/office/rules'
import type { PrintModule } from '@/print/pdf/request'

type Form = { module: PrintModule; printType: string }

const counselling: Form = { module: 'bpbk', printType: 'letter_bk_call' }
const warning: Form = { module: 'attendance', printType: 'attendance_warning' }
const plain: Form = { module: 'bpbk', printType: 'letter_plain' }

/** How the summary of a letter begins that a module has made, and how that letter is drawn. */
const origins: [start: string, form: Form][] = [
  ['Digenerasikan dari modul BP/BK - Pemanggilan Orang Tua. Alasan: ', counselling],
  ['Digenerasikan dari modul Cetak Berkas (kesiswaan). Agenda: ', { module: 'kesiswaan', printType: 'letter_summons' }],
  ['Digenerasikan dari modul Cetak Berkas (attendance). Agenda: ', warning],
]

type Entry = Pick<SuratKeluarRecord, 'isi_ringkas' | 'kategori_surat'>

/** Which letter the register's entry stands for, and what it is about. */
export function readLetter({ isi_ringkas, kategori_surat }: Entry): Form & { agenda: string } {
  const [, form = plain] = origins.find(([text]) => isi_ringkas.startsWith(text)) ?? []
  const agenda = splitSummary(isi_ringkas).content
  // The category has the last word, except over the student office's own summons.
  if (kategori_surat === 'Peringatan') return { ...warning, agenda }
  if (kategori_surat === 'Panggilan' && form.module !== 'kesiswaan') return { ...counselling, agenda }
  return { ...form, agenda }
}
