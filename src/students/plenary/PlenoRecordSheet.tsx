/*
 * Lays out the minutes of a meeting on paper: header, facts, class table, decisions with reasons,
 * discussion notes and signature block. It fetches nothing; everything arrives in one record, so a
 * live meeting and a filed record can use the same layout.
 */
import { formatTenantDateTime } from '@/core/dates'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PaperFacts, PaperList } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import type { PlenoRecord } from './rules'

/**
 * The token travels beside the record rather than in it, and goes unchanged to the signature
 * block.
 */
type Props = { data: PlenoRecord & { public_token?: string | null } }

/** The official record of a finalised meeting. */
export function PlenoRecordSheet({ data }: Props) {
  // A stored signer takes precedence: name, NIP and city come from it, and the school year id is
  // passed as null. Without one, the session's year id is passed instead, or null if it has none.
  const { session, waktu, rombels, attendance, minutes, putusan, public_token, penandatangan: signer } = data
  // One formatted date serves both the meeting's time row and the date above the signature.
  const date = formatTenantDateTime(session.date)
  // Attendance counts those present against all invited: 2 present among 3 rows prints "2 dari 3".
  // The decisions row disappears when putusan is missing, and the decision and minutes tables when
  // they have no rows, while the class table is rendered even for an empty list.
  return (
    <PrintDocumentSheet className="leading-snug">
      <PrintHeader documentTitle="BERITA ACARA SIDANG PLENO" documentNumber={session.nomor_bap ?? undefined} />
      <div className="grid gap-3">
        <PaperFacts
          rows={[
            ['Sidang', session.title],
            ['Waktu', `${date}, pukul ${waktu}`],
            ['Tempat', session.location],
            ['Dewan guru yang hadir', `${attendance.filter((one) => one.is_present).length} dari ${attendance.length}`],
            ...(putusan ? [['Putusan', putusan.jumlah] as [string, string]] : []),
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
        {!!putusan?.rincian.length && (
          <PaperList
            head={['Siswa', 'Rombel', 'Putusan', 'Alasan dan Syarat']}
            body={putusan.rincian.map((one) => [one.nama, one.rombel, one.putusan, one.keterangan])}
          />
        )}
        {!!minutes.length && (
          <PaperList
            head={['Topik', 'Pembicara', 'Isi', 'Tindak Lanjut']}
            body={minutes.map((one) => [one.topic, one.speaker_name, one.content, one.action_item])}
          />
        )}
        <UniversalDocumentSignatures
          layout="single_kepsek"
          publicToken={public_token}
          tahunPelajaranId={signer ? null : (session.tahun_pelajaran_id ?? null)}
          titimangsaCity={signer?.kota}
          titimangsaDate={date}
          signerRight={{ personName: signer?.nama_kepala_sekolah, nip: signer?.nip_kepala_sekolah }}
        />
      </div>
    </PrintDocumentSheet>
  )
}
