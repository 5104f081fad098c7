/*
 * Hands the login cards of one sample class to the shared capture benchmark. The same room feeds
 * the participants, the schedule and the sheets, so the three agree.
 */
import { buildSampleParticipants, sampleSchedule } from '@/exams/papers/cards'
import { CardSheets } from '@/exams/papers/CardSheets'
import type { CardOptions } from '@/exams/papers/CbtKartuLoginCard'

import { againstBareCapture } from './samples/capture.ts'

const room = {
  kelas_id: 'x',
  nama_kelas: 'X TKJ 1',
  tingkat: 10,
  slot_ruang: 'R.01',
  nama_ruang: 'Ruang 01',
  kapasitas: 36,
}
/**
 * Six cards a page make six pages of the 36, each card with a QR code but neither logo nor photo.
 */
const options: CardOptions = {
  showLogo: false,
  showPhoto: false,
  showQr: true,
  showPassword: true,
  gridMode: '6_per_page',
  qrSize: 'jumbo',
  qrPlacement: 'header',
  qrPayload: 'json',
}

export default againstBareCapture(
  "A class's 36 login cards",
  <CardSheets
    participants={buildSampleParticipants(room, 36)}
    schedule={sampleSchedule(room)}
    eventName="Asesmen Sumatif"
    year="2026/2027"
    zone="WIB"
    logo=""
    isSample={false}
    {...{ room, options }}
  />,
)
