import { useQuery } from '@tanstack/react-query'

import { formatTenantDateTime } from '@/core/dates'
import { getTimezoneLabel } from '@/core/time'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PaperFacts, PaperList } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { plenoQueries } from './queries'
import type { PlenoRombel, PlenoSession } from './rules'

type Props = { session: PlenoSession; rombels: PlenoRombel[]; onClose: () => void }

/** The official record of a finalised meeting. */
export default function PlenoRecordPrint({ session, rombels, onClose }: Props) {
  const attendance = useQuery(plenoQueries.attendance(session.id))
  const minutes = useQuery(plenoQueries.minutes(session.id))
  useDocumentRead('Kehadiran', attendance)
  useDocumentRead('Risalah', minutes)
  const date = formatTenantDateTime(session.date)
  return (
    <UniversalDocumentModal title="Berita Acara Pleno" allowLogoToggles onClose={onClose}>
      <PrintDocumentSheet className="leading-snug">
        <PrintHeader documentTitle="BERITA ACARA SIDANG PLENO" documentNumber={session.nomor_bap} />
        <div className="grid gap-3">
          <PaperFacts
            rows={[
              ['Sidang', session.title],
              ['Waktu', `${date}, pukul ${session.start_time} ${getTimezoneLabel()}`],
              ['Tempat', session.location],
              [
                'Dewan guru yang hadir',
                attendance.data &&
                  `${attendance.data.filter((one) => one.is_present).length} dari ${attendance.data.length}`,
              ],
              ['Catatan penutup', session.closing_notes],
            ]}
          />
          <PaperList
            head={['Rombel', 'Wali Kelas', 'Siswa', 'Zona Hijau', 'Zona Kuning', 'Zona Merah']}
            body={rombels.map((one) => [
              one.Kelas?.nama_kelas,
              one.wali_kelas?.nama_lengkap,
              one.total_students,
              one.green_count,
              one.yellow_count,
              one.red_count,
            ])}
          />
          {!!minutes.data?.length && (
            <PaperList
              head={['Topik', 'Pembicara', 'Isi', 'Tindak Lanjut']}
              body={minutes.data.map((one) => [one.topic, one.speaker_name, one.content, one.action_item])}
            />
          )}
          <UniversalDocumentSignatures layout="single_kepsek" titimangsaDate={date} />
        </div>
      </PrintDocumentSheet>
    </UniversalDocumentModal>
  )
}
