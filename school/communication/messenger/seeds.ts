/*
 * Supplies starting rows for the messenger of one school: threads, and messages that point at them
 * by id. The named threads are fixed, while one more is derived from each class row of that
 * school. Message times are counted back from the moment of seeding, so the talks look recent
 * whenever the rows are built.
 */
import { VOICE_CAPTION, VOICE_NOTE } from '../../../src/communication/messenger/rules.ts'
import { chatOfClass } from '../../academic/posts.ts'
import type { Row } from '../../engine/rows.ts'
import type { Seeds } from '../../engine/store.ts'
import type { Thread } from './members.ts'

/** Two seconds of a soft tone, as a WAV file. */
function humming() {
  // At 8000 samples a second, two seconds make 16000 samples of one byte each. They swing between
  // 108 and 148 around 128, which is silence in unsigned 8-bit sound.
  const rate = 8000
  const sound = Buffer.from(
    Array.from({ length: 2 * rate }, (_, n) => 128 + 20 * Math.sin((2 * Math.PI * 330 * n) / rate)),
  )
  // The dots keep room for binary fields, so the head must stay exactly 44 bytes long, with the
  // sound right behind it.
  const head = Buffer.from('RIFF....WAVEfmt ....................data....')
  // Sizes, then plain samples on one channel, their rate, and eight bits for each.
  const fields = { 4: 36 + sound.length, 16: 16, 20: 0x1_0001, 24: rate, 28: rate, 32: 0x8_0001, 40: sound.length }
  // Each write fills four bytes, so two fields of 16 bits share one number: 0x1_0001 at 20 sets
  // format 1 and one channel.
  for (const [place, value] of Object.entries(fields)) head.writeUInt32LE(value, Number(place))
  return `data:audio/wav;base64,${Buffer.concat([head, sound]).toString('base64')}`
}

const named: Thread[] = [
  { id: 'siaran-rapor', type: 'GROUP', title: 'Pembagian Rapor', audience: 'ALL', member_ids: ['kepsek'] },
  {
    id: 'divisi-kurikulum',
    type: 'GROUP',
    title: 'Tim Kurikulum',
    posts: ['KURIKULUM', 'KAPROG', 'KEPALA_SEKOLAH'],
    member_ids: [],
  },
  {
    id: 'divisi-kesiswaan',
    type: 'GROUP',
    title: 'Tim Kesiswaan',
    posts: ['KESISWAAN', 'BPBK', 'WALIKELAS'],
    member_ids: [],
  },
  { id: 'guru-walikelas', type: 'DIRECT', member_ids: ['guru', 'walikelas'] },
  {
    id: 'disposisi-soal',
    type: 'DISPOSISI',
    title: 'Kisi-kisi soal sumatif',
    category: 'KURIKULUM',
    priority: 'PENTING',
    member_ids: ['kurikulum', 'guru', 'kaprog'],
  },
]

/**
 * The id is made from the minutes, so no two messages may share a number.
 */
function said(minutesAgo: number, thread_id: string, sender_id: string, content: string): Row<'messenger/message'> {
  return {
    id: `pesan-${minutesAgo}`,
    thread_id,
    sender_id,
    content,
    created_at: new Date(Date.now() - minutesAgo * 60_000).toISOString(),
  }
}

export const messengerSeeds: Seeds = {
  cakrawala: {
    'messenger/thread': (school) => [...named, ...school.find('academic/kelas').map(chatOfClass)],
    'messenger/message': (school) => [
      said(2900, 'siaran-rapor', 'kepsek', 'Rapor dibagikan hari Jumat pukul 08.00. Mohon orang tua hadir.'),
      { ...said(1501, 'disposisi-soal', 'kurikulum', 'Disposisi dibuat.'), is_system_event: true },
      said(1500, 'disposisi-soal', 'kurikulum', 'Mohon kisi-kisi dikumpulkan paling lambat hari Rabu.'),
      said(400, 'divisi-kurikulum', 'kurikulum', 'Rapat penyusunan jadwal dimulai setelah istirahat kedua.'),
      said(
        200,
        `kelas-${school.find('academic/siswa', { user_id: 'siswa' })[0]?.kelas_id}`,
        'siswa',
        'Besok membawa baju praktik, ya.',
      ),
      said(95, 'guru-walikelas', 'guru', 'Bu, tiga siswa belum mengumpulkan tugas.\nBisa dibantu diingatkan?'),
      said(90, 'guru-walikelas', 'walikelas', 'Baik, Pak. Saya sampaikan hari ini.'),
      {
        ...said(88, 'guru-walikelas', 'walikelas', VOICE_CAPTION),
        attachments: [{ type: VOICE_NOTE, url: humming(), name: 'VN-contoh.wav', duration: 2 }],
      },
    ],
  },
}
