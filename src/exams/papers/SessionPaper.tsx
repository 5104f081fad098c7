/*
 * Provides the common sheet for session minutes and attendance lists, together with the dialog
 * that fills it in and signs it. Values are layered: those derived from the session come first,
 * then edits meant only for this printout, then unsaved notes and signatures. Only the notes and
 * signatures are written back to the session. The caller supplies the middle of the paper through
 * a render function, which runs once the participants have been read.
 */
import { useQuery } from '@tanstack/react-query'
import { useRef, useState, type ReactNode } from 'react'

import { cache, readAnew } from '@/core/cache'
import { formatTanggal, formatTenantDateTime } from '@/core/dates'
import { naturalCompare } from '@/core/order'
import { getServerNow } from '@/core/time'
import { cbtApi } from '@/exams/api'
import { paperFileName } from '@/exams/integrity/rules'
import { cbtQueries } from '@/exams/queries'
import { isFollowUp, sessionTimes, type ExamParticipant, type JadwalUjian, type SettingKeamanan } from '@/exams/rules'
import { getSessionRoomLabels, timeSpanOf } from '@/exams/sessions/rules'
import { useIsOnlooker } from '@/exams/viewer'
import { useCbtWrite } from '@/exams/writes'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PaperFacts } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { SignerColumn } from '@/print/signers/SignerColumn'
import { useDocumentSigners } from '@/print/signers/useDocumentSigners'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { DigitalSignatureField } from '@/ui/dialog/DigitalSignatureField'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { useSharedEdits } from '@/ui/form/useSharedEdits'

import { savePaper, type PaperTexts } from './savePaper'

/**
 * Default wording for the minutes of a follow-up session that has no notes yet.
 */
const remedialNotes =
  'Pelaksanaan asesmen remedial dan susulan mata pelajaran berlangsung dengan tertib, aman, dan lancar. Peserta didik yang belum mencapai KKTP telah mendapatkan bimbingan dan evaluasi ulang.'

/**
 * Derives the printable values from a session, with empty strings counting as missing for the text
 * fields. For a follow-up's minutes the subject teacher comes before the first supervisor, and the
 * question bank's teacher is the last resort. If the first supervisor has a name but no NIP, a
 * dash is printed even when the bank's teacher has one.
 */
function fieldsOf(jadwal: JadwalUjian, isMinutes: boolean) {
  const [settings, guru] = [jadwal.setting_keamanan, jadwal.BankSoal?.Guru]
  const isRemedial = isMinutes && isFollowUp(jadwal)
  const teacher = isRemedial && settings.guru_mapel_nama
  // A number goes with its own name: never another teacher's under a supervisor who has none.
  const nip = teacher ? settings.guru_mapel_nip : settings.pengawas_1_nama ? settings.pengawas_1_nip : guru?.nip
  return {
    room:
      settings.ruang_ujian ||
      (isRemedial ? 'Ruang Kelas / Laboratorium CBT (Remedial & Susulan)' : 'Ruang Kelas / Ruang Ujian CBT'),
    supervisor: teacher || settings.pengawas_1_nama || guru?.nama_guru || '',
    supervisorNip: nip || '-',
    proctor: settings.proktor_nama || settings.pengawas_2_nama || '',
    proctorNip: settings.proktor_nip || settings.pengawas_2_nip || '-',
    notes: settings.catatan_kejadian_khusus || (isRemedial ? remedialNotes : ''),
    supervisorSignature: settings.tanda_tangan_pengawas_1 ?? null,
    proctorSignature: settings.tanda_tangan_proktor || settings.tanda_tangan_pengawas_2 || null,
  }
}

/**
 * Inferred from the function, so a field added there reaches the edit and save types by itself.
 */
type Fields = ReturnType<typeof fieldsOf>

/** What the session keeps. The rest is only for the paper. */
const keptOf = ({ notes, supervisorSignature, proctorSignature }: Fields) => ({
  notes,
  supervisorSignature,
  proctorSignature,
})
type Kept = ReturnType<typeof keptOf>

export type PaperProps = { jadwal: JadwalUjian; onClose: () => void }

type Props = PaperProps & {
  title: string
  /**
   * Selects the file name and, for BERITA_ACARA, also enables the follow-up defaults and the notes
   * input.
   */
  kind: 'BERITA_ACARA' | 'DAFTAR_HADIR'
  texts: PaperTexts
  /**
   * Receives the participants without newcomers, the notes as currently typed, and the freshest
   * session available.
   */
  children: (students: ExamParticipant[], notes: string, jadwal: JadwalUjian) => ReactNode
}

/** What minutes and attendance list share: the session's facts above, its signers below, and the signing. */
export function SessionPaper({ jadwal: given, title, kind, texts, onClose, children }: Props) {
  // Kept as one object because the read, the cache lookup in store and the reread before saving
  // must all address the same entry.
  const query = cbtQueries.session(given.id)
  const session = useQuery(query)
  const students = useQuery(cbtQueries.participants(given))
  useDocumentRead('Sesi ujian', session)
  useDocumentRead('Peserta ujian', students)
  // The signing day is later compared with the session's day by sorting them as text, and the last
  // one is printed. Both must therefore share a day format whose text order is also date order.
  const { kepsek, city, signingDay } = useDocumentSigners({ tahunPelajaranId: given.tahun_pelajaran_id ?? undefined })
  // Holds edits that appear on the paper but are not saved. The type leaves out the kept fields,
  // so a signature or note cannot end up here by mistake.
  const [edits, setEdits] = useState<Partial<Omit<Fields, keyof Kept>>>({})
  const [isEditing, setEditing] = useState(false)
  const root = useRef<HTMLDivElement>(null)
  // The session passed in fills the paper until the query has delivered its own copy.
  const jadwal = session.data ?? given
  const isOnlooker = useIsOnlooker(jadwal)
  // Gives the stored values without any local edits. The default parameter covers undefined, as
  // when the cache has no entry, and the fallback inside covers null.
  const inSession = (one: JadwalUjian | null = given) => fieldsOf(one ?? given, kind === 'BERITA_ACARA')
  const { rombel, mapel } = getSessionRoomLabels(jadwal)
  // Stays undefined until the participants arrive, which keeps the body off the sheet instead of
  // showing an empty list.
  const listed = students.data?.filter((one) => !one.is_newcomer)
  // A session's name tells its class only where the committee has made it.
  const classes = [...new Set(listed?.flatMap(({ Siswa }) => Siswa.Kelas?.nama_kelas ?? []))].sort(naturalCompare)
  // Printed beforehand, it is signed on the day of the exam.
  const signedOn = [signingDay, sessionTimes(jadwal).day].sort().at(-1)!
  const column = { align: 'center', widthClass: 'w-[58mm]', spacingHeightMm: 16 } as const

  /** Only what was changed is sent: a colleague may be signing at the same time. */
  function store({ notes, supervisorSignature: first, proctorSignature: second }: Kept) {
    // Read from the cache when sending, not from the last render, so data that arrived in between
    // is what the edits are compared with. Untouched default notes equal the derived ones here and
    // are therefore not sent.
    const stored = inSession(cache.getQueryData(query.queryKey))
    // Server time is used so that a wrong device clock does not end up in the signing times.
    const now = getServerNow().toISOString()
    // An unchanged field spreads false and adds no key, so editing only the notes sends just
    // catatan_kejadian_khusus. Removing a signature sends null for both the image and its time. A
    // changed proctor signature also clears tanda_tangan_pengawas_2, because fieldsOf falls back
    // to it and a removed signature would otherwise reappear.
    const setting_keamanan: SettingKeamanan = {
      ...(notes !== stored.notes && { catatan_kejadian_khusus: notes }),
      ...(first !== stored.supervisorSignature && {
        tanda_tangan_pengawas_1: first,
        waktu_ttd_pengawas_1: first && now,
      }),
      ...(second !== stored.proctorSignature && {
        tanda_tangan_proktor: second,
        tanda_tangan_pengawas_2: null,
        waktu_ttd_proktor: second && now,
      }),
    }
    // The session's time comes along, and a make-up may run beside it.
    return cbtApi.updateJadwal(jadwal.id, { setting_keamanan, bypass_overlap_guard: true })
  }
  const write = useCbtWrite('sessions', store, {
    done: 'Tanda tangan dan catatan tersimpan',
    failed: 'Gagal menyimpan tanda tangan dan catatan',
  })
  // Tracks the notes and signatures against the stored session, using the same derivation as the
  // paper so that defaults do not count as changes.
  const kept = useSharedEdits(session.data, (one) => keptOf(inSession(one)), {
    readAgain: () => readAnew(query),
    isPending: write.isPending,
    // Describes a colleague's value in words. Notes can be quoted, but a signature is an image and
    // is only named.
    theirsAt: ({ notes }, [field]) => (field === 'notes' ? `“${notes}”` : 'tanda tangan'),
  })
  // The order matters: the kept values come last, so unsaved notes and signatures already show on
  // the paper.
  const fields = { ...inSession(jadwal), ...edits, ...kept.value }
  // Avoids printing the class twice. With the single class "X-1" and the room "Kelas X-1", this is
  // empty and only the room appears, unless the session's own label names a class.
  const kelas = rombel || (fields.room === `Kelas ${classes.join()}` ? '' : classes.join(', '))
  // The dialog may be closed meanwhile, and the paper shows what was typed as though it were stored.
  const guard = useDiscardGuard(kept.isChanged, kept.isSaving)

  // Changes to names, NIPs or the room alone do not count as changed, so saving then just closes
  // the dialog and leaves them on the paper without a request.
  function save() {
    if (!kept.isChanged) return setEditing(false)
    return void kept.save((whole, stored) =>
      write.mutate(whole, {
        // The edits are marked as stored and the dialog closes only after the write succeeds. On
        // failure both stay, so the user can try again without retyping.
        onSuccess: () => {
          stored()
          setEditing(false)
        },
      }),
    )
  }
  // Props for an input that affects only this printout. The field type admits just the keys of
  // edits, while the notes and signature controls go through kept.change instead.
  const typed = (field: keyof typeof edits, label: string) => ({
    label,
    value: fields[field],
    onChange: ({ target }: { target: { value: string } }) => setEdits({ ...edits, [field]: target.value }),
  })

  // Closing the paper goes through the discard guard, but closing the dialog does not, since its
  // edits survive in this component and remain visible on the sheet. Onlookers get no button to
  // open the dialog.
  return (
    <>
      <UniversalDocumentModal
        title={title}
        subtitle={jadwal.nama_sesi}
        onClose={() => guard(onClose)}
        onDownloadPdf={() => savePaper(root.current, paperFileName(kind, jadwal.nama_sesi, jadwal), texts)}
        extraActions={
          !isOnlooker && (
            <AppButton variant="outline" size="sm" onClick={() => setEditing(true)}>
              Isi & Tanda Tangani
            </AppButton>
          )
        }
      >
        <div ref={root}>
          <PrintDocumentSheet>
            <PrintHeader documentTitle={title.toUpperCase()} />
            <div className="grid gap-3 text-[10pt]">
              <PaperFacts
                rows={[
                  ['Sesi Ujian', jadwal.nama_sesi],
                  ['Mata Pelajaran', mapel],
                  ['Kelas / Ruang', [kelas, fields.room].filter(Boolean).join(' / ')],
                  ['Hari, Tanggal', formatTanggal(jadwal.tanggal_mulai, { weekday: 'long', month: 'long' })],
                  ['Waktu', `${timeSpanOf(jadwal)} (${jadwal.durasi_menit} menit)`],
                ]}
              />
              {listed && children(listed, fields.notes, jadwal)}
              <div className="flex break-inside-avoid justify-between">
                <SignerColumn
                  {...column}
                  signer={{
                    roleTitle: 'Pengawas Ruang',
                    personName: fields.supervisor,
                    nip: fields.supervisorNip,
                    signatureImage: fields.supervisorSignature,
                  }}
                />
                <SignerColumn
                  {...column}
                  signer={{
                    roleTitle: 'Proktor',
                    personName: fields.proctor,
                    nip: fields.proctorNip,
                    signatureImage: fields.proctorSignature,
                  }}
                />
                <SignerColumn {...column} signer={kepsek} topDate={`${city}, ${formatTenantDateTime(signedOn)}`} />
              </div>
            </div>
          </PrintDocumentSheet>
        </div>
      </UniversalDocumentModal>
      {isEditing && (
        <Modal
          title="Isi & Tanda Tangani"
          description="Tanda tangan dan catatan disimpan pada sesi. Isian lainnya hanya untuk cetakan ini."
          size="2xl"
          onClose={() => setEditing(false)}
        >
          <ModalBody>
            <AppInput {...typed('supervisor', 'Nama Pengawas')} />
            <AppInput {...typed('supervisorNip', 'NIP Pengawas')} />
            <AppInput {...typed('proctor', 'Nama Proktor')} />
            <AppInput {...typed('proctorNip', 'NIP Proktor')} />
            <DigitalSignatureField
              label="Tanda Tangan Pengawas"
              value={fields.supervisorSignature}
              onChange={(supervisorSignature) => kept.change({ supervisorSignature })}
            />
            <DigitalSignatureField
              label="Tanda Tangan Proktor"
              value={fields.proctorSignature}
              onChange={(proctorSignature) => kept.change({ proctorSignature })}
            />
            <AppInput {...typed('room', 'Ruang')} />
            {kind === 'BERITA_ACARA' && (
              <Textarea
                rows={3}
                label="Catatan Kejadian Khusus"
                value={fields.notes}
                onChange={({ target }) => kept.change({ notes: target.value })}
              />
            )}
          </ModalBody>
          <ModalFooter>
            <AppButton
              variant="outline"
              onClick={() => {
                // The dialog's fields live in two places, so both are reset: the printout-only
                // edits here and the unsaved notes and signatures just after. Nothing already
                // stored on the session is removed.
                setEdits({})
                kept.discard()
              }}
            >
              Kembalikan Isian
            </AppButton>
            <AppButton isLoading={kept.isSaving} onClick={save}>
              Simpan
            </AppButton>
          </ModalFooter>
        </Modal>
      )}
    </>
  )
}
