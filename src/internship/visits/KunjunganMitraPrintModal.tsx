/*
 * Previews the minutes of one visit to a partner for printing, or a blank form to fill in by hand.
 * The visits of the interns are gathered into sessions, and the selector picks one by its
 * position, the latest by default. From that session follow the interns listed, the notes, the
 * photo and the file name. Without a session the same layout prints dotted lines instead.
 * `VisitPaper` supplies the frame and passes the signing texts to the function that draws the
 * page.
 */
import { useState } from 'react'

import { formatTanggal, formatTenantDateTime } from '@/core/dates'
import { formatTenantTime } from '@/core/time'
import { formatJamZona } from '@/core/zoned'
import { gpsText } from '@/internship/MonitoringTable'
import { NoteOrLines, PaperTitle } from '@/internship/papers/parts'
import type { PklVisit } from '@/internship/placements/rules'
import { previewOf, underscored } from '@/internship/rules'
import { PaperFacts, PaperList } from '@/print/preview/PaperTables'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { Select } from '@/ui/controls/Select'

import { cycleTitle } from './printRows'
import { useVisitPolicy } from './queries'
import { internsMet, internsToMeet, noteOfSession, sessionsOf, signingYearOf, type KunjunganTargetGroup } from './rules'
import { stageNamed } from './stages'
import { VisitPaper } from './VisitPaper'

/**
 * No session sits at -1, so choosing it leaves `session` undefined, which is what makes the form
 * blank. It also equals `visits.length - 1` for an empty list, so a partner without visits starts
 * on the blank form.
 */
const BLANK = -1
/**
 * The journal box is left unticked only by an explicit false, so the blank form has to say so; an
 * empty object would print a ticked box.
 */
const blankForm: PklVisit = { jurnal_verified: false }
/**
 * Room for handwriting, used wherever a date or a location is missing.
 */
const line = '.'.repeat(70)

/**
 * Gives a falsy value when the date is missing or can't be formatted, and the caller then prints
 * the dotted line.
 */
const dateText = ({ tanggal }: PklVisit) =>
  formatTenantTime(tanggal) && `${formatTenantDateTime(tanggal, { weekday: 'long' })} (Pukul ${formatJamZona(tanggal)})`

/**
 * Each value is the position in `sessions`. The notice for an empty list takes -2 so that it
 * differs from the blank form's -1 and isn't shown as selected. With three visits, the one at
 * place 2 reads 'Sesi 3' and bears the star.
 */
const optionsOf = (visits: PklVisit[]) => [
  ...(visits.length ? [] : [{ value: BLANK - 1, label: 'Belum ada riwayat kunjungan tercatat', disabled: true }]),
  ...visits.map(({ tahap, tanggal }, place) => ({
    value: place,
    label: `Sesi ${place + 1}: ${stageNamed(tahap).label}${tanggal ? ` • ${formatTanggal(tanggal)}` : ''}${place === visits.length - 1 ? ' ★ (Terbaru)' : ''}`,
  })),
  { value: BLANK, label: '📄 Template Formulir Kosong (Isi Manual Tangan)' },
]

/** The minutes of one visit to a partner, or their blank form. */
export default function KunjunganMitraPrintModal({
  group,
  onClose,
}: {
  group: KunjunganTargetGroup
  onClose: () => void
}) {
  const { nama_mitra, siswaList } = group
  const [first] = siswaList
  // `visits` is mapped from `sessions` one to one, so a single `place` is valid for both.
  const sessions = sessionsOf(siswaList)
  const visits = sessions.map(({ visit: one }) => one)
  // What remains beside the policy is the state of its reading, reported to the preview under a
  // name, since the title, the signature and thus the paper depend on that policy.
  const { policy, ...settings } = useVisitPolicy(first?.rawPkl.tahun_pelajaran_id)
  // Remembers how many visits there were at the time of choosing, so that a choice can be told to
  // be outdated.
  const [choice, choose] = useState<{ place: number; of: number }>()
  useDocumentRead('Kebijakan Hubin', settings)

  // A choice holds only while the number of visits is the same. If place 0 was picked out of 2 and
  // a third visit arrives, 2 no longer equals 3, and the selection moves to place 2, the latest.
  const place = choice?.of === visits.length ? choice.place : visits.length - 1
  const session = sessions[place]
  const visit = session?.visit ?? blankForm
  const stage = session?.stage
  // A session lists the interns met in it; the blank form lists those still to be met, so their
  // names are already on the paper.
  const met = stage ? internsMet(siswaList, stage, visit) : internsToMeet(siswaList)
  const photo = previewOf(visit.foto_url)
  const hint = 'Pilih Sesi Berita Acara yang Ingin Dicetak'

  // The signing year follows the first intern met, or the first of the group if nobody is listed.
  // With no interns at all, `year` is undefined and the department is empty. The partner's
  // signature on the left appears only if the policy requires it.
  return (
    <VisitPaper
      title="Pratinjau Berita Acara Supervisi PKL (Kolektif Mitra)"
      subtitle={`Mitra: ${nama_mitra} • ${siswaList.length} Siswa Bimbingan`}
      selector={
        <Select
          aria-label={hint}
          title={hint}
          className="w-64 sm:w-96"
          options={optionsOf(visits)}
          value={place}
          onChange={(next) => choose({ place: next, of: visits.length })}
        />
      }
      department={first?.kelas ?? ''}
      year={first && signingYearOf((met[0] ?? first).rawPkl)}
      names={{
        activeMitraNama: nama_mitra ? `Pembimbing DU/DI ${nama_mitra}` : 'Pembimbing Industri DU/DI',
        activePembimbingNama: met[0]?.pembimbing_nama ?? '',
      }}
      resetText="Penandatangan direset sesuai hierarki struktur database."
      pdf={{
        fileName: underscored(`BERITA_ACARA_${visit.tahap ? `${visit.tahap}_` : ''}${nama_mitra || 'Mitra'}.pdf`),
        loading: 'Sedang merender PDF Berita Acara...',
        done: 'Dokumen Berita Acara PDF berhasil diunduh!',
      }}
      onClose={onClose}
    >
      {(texts) => (
        <div className="grid grid-cols-1 gap-2.5 leading-snug">
          <PaperTitle title="Berita Acara Supervisi PKL">
            {session
              ? cycleTitle(session.log, session.place, policy.visitCycleMode)
              : 'Formulir Blanko Supervisi Lapangan'}
          </PaperTitle>
          <PaperFacts
            rows={[
              ['Hari, tanggal', dateText(visit) || line],
              ['Mitra DU/DI', nama_mitra],
              ['Alamat', group.alamat_mitra],
              ['Titik lokasi', gpsText(visit) || line],
              ['Jurnal siswa', visit.jurnal_verified === false ? '☐ Telah diperiksa' : '☑ Telah diperiksa'],
            ]}
          />
          <PaperList
            className="text-[11px]"
            head={['No', 'Nama Siswa', 'NIS', 'Kelas', 'Paraf Siswa']}
            body={met.map(({ nama_siswa, nis, kelas }, row) => [row + 1, nama_siswa, nis, kelas, ' '])}
          />
          <div className="flex gap-4">
            <div className="grid grow grid-cols-1 content-start gap-1">
              <b>Catatan Guru Pembimbing</b>
              <NoteOrLines note={stage && noteOfSession(met, stage, visit)} />
              <b>Catatan / Masukan DU/DI</b>
              <NoteOrLines note={stage && noteOfSession(met, stage, visit, 'catatan_dudi')} />
            </div>
            {photo && (
              <img
                src={photo}
                alt="Dokumentasi Kunjungan"
                referrerPolicy="no-referrer"
                className="h-32 w-44 object-cover"
              />
            )}
          </div>
          <UniversalDocumentSignatures
            layout="triangle_2tier"
            showTitimangsa={false}
            spacingHeightMm={14}
            showSignerLeft={policy.visitRequireSignature}
            signerLeft={{ roleTitle: 'Pembimbing Industri (DU/DI)', personName: texts.activeMitraNama }}
            signerRight={{
              topDate: `${texts.activeKota}, ${texts.activeTanggal}`,
              roleTitle: 'Guru Pembimbing PKL',
              personName: texts.activePembimbingNama,
            }}
            signerBottom={{
              topDate: 'Mengetahui,',
              roleTitle: 'Waka. Bidang Hubungan Industri',
              personName: texts.activeHubinNama,
              nip: texts.activeHubinNip,
            }}
          />
        </div>
      )}
    </VisitPaper>
  )
}
