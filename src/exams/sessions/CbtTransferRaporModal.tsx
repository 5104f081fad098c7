/*
 * Compares the session's scores with one column of the report cards and sends the ids of the
 * students who would gain. The chosen column and the rounding switch feed the calculated scores,
 * which decide the gains, which in turn are the default selection. For a remedial, the main
 * session is looked up as well, for the column and for the earlier scores. The server is told who,
 * which column and whether to round, but is not sent the scores shown here.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { formatDecimal } from '@/core/format'
import { cbtApi } from '@/exams/api'
import { cbtQueries } from '@/exams/queries'
import { eventIdOf, type ExamParticipant, type JadwalUjian, type RaporSlot, type TransferRequest } from '@/exams/rules'
import { useExamViewer } from '@/exams/viewer'
import { useCbtWrite } from '@/exams/writes'
import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { toggled } from '@/ui/controls/Chip'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Table } from '@/ui/data/Table'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'

import { reportGradesQuery } from './queries'
import {
  classLabelOf,
  countedScoreOf,
  hasSat,
  mainSessionOf,
  slotChoices,
  slotLabelOf,
  transferChange,
  usualSlotOf,
} from './rules'

/** Shows what one column of the report cards would receive from a session, and sends it. */
export default function CbtTransferRaporModal({ jadwal, onClose }: { jadwal: JadwalUjian; onClose: () => void }) {
  const confirm = useConfirm()
  const settings = jadwal.setting_keamanan
  const events = useQuery(cbtQueries.events()).data?.summary.flatMap((year) => year.events)
  const event = events?.find(({ id }) => id === eventIdOf(jadwal))
  const { isManager } = useExamViewer()
  const { tahun_pelajaran_id, semester_id } = jadwal
  const period = { tahun_pelajaran_id: tahun_pelajaran_id ?? undefined, semester_id: semester_id ?? undefined }
  // A remedial may have another paper, and one for several sessions takes no settings from them. Its scores belong
  // where theirs go.
  const followed = useQuery({
    ...cbtQueries.sessions({ ...period, guru_id: isManager ? '' : jadwal.BankSoal?.guru_id }),
    enabled: !!settings.is_remedial,
    // Null says that the sessions were read and none matched, which undefined could not tell from
    // a read still under way.
    select: (sessions) => mainSessionOf(jadwal, sessions) ?? null,
  })
  const [chosen, setSlot] = useState<RaporSlot>()
  // The user's choice wins, then the column set on the session, then the usual one. That last may
  // shift as the main session and the event arrive, so the send button waits for the main session.
  const slot = chosen ?? settings.target_rapor_slot ?? usualSlotOf(followed.data ?? jadwal, event)
  const [isWhole, setWhole] = useState(true)
  // Undefined until the user touches the selection; up to then it follows the gains, also when
  // column or rounding change.
  const [picked, pick] = useState<string[]>()
  const students = useQuery(cbtQueries.participants(jadwal))
  // Needs a single parent session. A remedial made for several sessions has no parent_jadwal_id,
  // so its rows show no earlier score.
  const main = useQuery(cbtQueries.participants(settings.parent_jadwal_id ? followed.data : undefined))
  const kelasIds = [...new Set(students.data?.flatMap(({ Siswa }) => Siswa.Kelas?.id ?? []))]
  const grades = useQuery(reportGradesQuery(jadwal, kelasIds))
  // False while the grades are unread, so a colleague's students can be listed until then. Nothing
  // can be sent in that time, because gains stays empty.
  const isColleagues = ({ Siswa }: ExamParticipant) => !!grades.data?.others.includes(Siswa.Kelas?.id ?? '')
  const all = (students.data ?? []).filter((one) => !isColleagues(one))
  // A missing score counts as 0. For 78.456 this gives 78 when rounding to whole numbers and 78.46
  // otherwise.
  const scoreOf = (peserta: ExamParticipant) => Number((countedScoreOf(peserta) ?? 0).toFixed(isWhole ? 0 : 2))
  // An absent row and an empty cell both become null, which keeps them apart from a real 0.
  // Without the check, Number('') would turn an empty cell into 0.
  const currentOf = ({ siswa_id }: ExamParticipant) => {
    const value = grades.data?.rows.find((grade) => grade.siswa_id === siswa_id)?.[slot] ?? ''
    return value === '' ? null : Number(value)
  }
  // What is sent replaces what stands there.
  const gains = all.filter((one) => !!grades.data && scoreOf(one) > (currentOf(one) ?? 0))
  // Gains need a strictly higher score, with an empty cell counted as 0: 80 over 80 is no gain, 75
  // over an empty cell is, and 0 into an empty cell is not.
  const ids = picked ?? gains.map(({ siswa_id }) => siswa_id)
  // A hand-made selection can hold students who gain nothing, or who stopped gaining after a
  // change of column. They stay selected but are not sent, and the footer counts them: 30 selected
  // with 26 gaining leaves 4 skipped.
  const sent = gains.filter(({ siswa_id }) => ids.includes(siswa_id))
  const write = useCbtWrite('scores', (request: TransferRequest) => cbtApi.transferToRapor(jadwal.id, request), {
    done: (answer) =>
      `Berhasil mentransfer ${answer?.transferred_count ?? 0} nilai siswa ke kolom ${slotLabelOf(answer?.target_slot ?? slot) ?? answer?.target_slot} e-Rapor!`,
    failed: 'Gagal mentransfer nilai ke e-Rapor',
  })

  async function transfer() {
    // A teacher's next test is offered the column of the one before, whose grades nobody could bring back.
    const replaced = sent.filter(currentOf)
    // Since currentOf serves as the filter, cells that are empty or 0 do not count as replaced.
    const question = {
      title: `Ganti ${replaced.length} nilai di kolom ${slotLabelOf(slot)}?`,
      message: 'Kolom ini sudah berisi nilai yang lebih rendah. Jika itu nilai ujian lain, pilih kolom lain.',
      confirmText: 'Ya, Ganti',
      style: 'warning',
    } as const
    // A remedial skips the question, as does a transfer that replaces no grade. Declining leaves
    // the dialog as it was.
    if (replaced.length && !settings.is_remedial && !(await confirm(question))) return
    const siswa_ids = sent.map(({ siswa_id }) => siswa_id)
    // Closing hangs on success, so after a failure the selection is still there to try again.
    write.mutate({ target_slot: slot, siswa_ids, bulatkan: isWhole }, { onSuccess: onClose })
  }

  // Labels how a score came about. In an ordinary session, '0 Soal' depends on the score as
  // rounded, so 0.4 gets it too while rounding is on.
  function kind(peserta: ExamParticipant) {
    if (!settings.is_remedial) return scoreOf(peserta) ? 'Reguler' : '0 Soal'
    const before = main.data?.find(({ siswa_id }) => siswa_id === peserta.siswa_id)
    const initial = before && countedScoreOf(before)
    const raw = peserta.metadata_perangkat.remedial_audit?.raw_remedial_score
    // Who has made the exam up first sits a remedial like everybody else, and a policy may change its score.
    const isAsScored = (raw ?? peserta.nilai_akhir) === peserta.nilai_akhir
    // A pure make-up needs a row in the main session that was not sat, and a final score equal to
    // the raw one. Without a raw score the test compares nilai_akhir with itself and passes; a raw
    // 90 stored as 75 is shown as a remedial with "(Murni: 90)".
    if (before && !hasSat(before) && isAsScored) return '✨ Susulan (Murni)'
    return (
      <>
        🔄 Remedial{' '}
        {typeof initial === 'number' && (
          <span title={`Nilai Awal Sesi Utama: ${initial}`}>(Awal: {initial.toLocaleString('id-ID')})</span>
        )}{' '}
        {typeof raw === 'number' && `(Murni: ${formatDecimal(raw)})`}
      </>
    )
  }
  const name = ({ Siswa }: ExamParticipant) => (
    <p className="py-1">
      {Siswa.nama_lengkap || 'Siswa'}
      <span className="block text-sm font-normal text-muted">{Siswa.Kelas?.nama_kelas ?? classLabelOf(jadwal)}</span>
    </p>
  )
  const current = (peserta: ExamParticipant) =>
    grades.data ? (currentOf(peserta)?.toLocaleString('id-ID') ?? '— (Kosong)') : '?'
  // A question mark stands for grades not yet read, so that an unread cell is not mistaken for an
  // empty one.
  const change = (peserta: ExamParticipant) =>
    grades.data ? transferChange(scoreOf(peserta), currentOf(peserta)) : '?'
  function next(peserta: ExamParticipant) {
    // Colours follow the rounded score: 74.6 becomes 75 and turns green with rounding on, but
    // stays a warning with it off.
    const score = scoreOf(peserta)
    return (
      <>
        →{' '}
        <Badge variant={!score ? 'neutral' : score >= 75 ? 'success' : 'warning'}>
          {score.toLocaleString('id-ID')}
        </Badge>
      </>
    )
  }

  // The table gets the filtered rows once the students are read, and before that the query itself
  // without data, so that loading and failure can show. Clicking a row toggles it from the current
  // ids, which turns the default selection into a hand-made one.
  return (
    <Modal title="Transfer Nilai ke e-Rapor" description={jadwal.nama_sesi} size="5xl" onClose={onClose}>
      <ModalBody>
        <FieldFrame label="Kolom Rapor" hint="Hanya kolom kosong atau nilai yang lebih rendah yang diganti.">
          <Select options={slotChoices} value={slot} onChange={setSlot} />
        </FieldFrame>
        <div className="self-center">
          <Checkbox label="Bulatkan nilai" checked={isWhole} onChange={setWhole} />
        </div>
      </ModalBody>
      <div className="mt-3 grid gap-2">
        <FailedRead query={grades} name="Nilai rapor saat ini" />
        <Table
          data={students.data ? all : { ...students, data: undefined }}
          name="Siswa"
          emptyMessage="Nilai kelas ini ditransfer oleh guru pengampunya"
          columns={[
            {
              key: 'Siswa',
              label: 'Siswa',
              render: (_, row, n) => (
                <div className="flex items-center gap-3">
                  <span className="w-5 text-muted">{n + 1}</span>
                  {name(row)}
                </div>
              ),
            },
            { key: '_kind', label: 'Jenis', render: (_, row) => kind(row) },
            { key: 'jumlah_benar', label: 'Benar / Salah', render: (right, row) => `${right} / ${row.jumlah_salah}` },
            { key: '_current', label: 'Saat Ini', render: (_, row) => current(row) },
            { key: '_next', label: 'Nilai Baru', render: (_, row) => next(row) },
            { key: '_change', label: 'Perubahan', render: (_, row) => change(row) },
          ]}
          card={(row) => (
            <div>
              {name(row)}
              <p className="text-sm">
                {kind(row)} • {current(row)} {next(row)} {change(row)}
              </p>
            </div>
          )}
          rowKey={({ siswa_id }) => siswa_id}
          rowName={({ Siswa }) => Siswa.nama_lengkap}
          rowClassName={({ siswa_id }) => !ids.includes(siswa_id) && 'opacity-60'}
          selectedRowKeys={ids}
          onSelectedRowKeysChange={pick}
          onRowClick={({ siswa_id }) => pick(toggled(ids, siswa_id))}
        />
      </div>
      <ModalFooter>
        {!!grades.data && ids.length > sent.length && (
          <p role="status" className="basis-full! text-sm text-muted">
            {ids.length - sent.length} siswa yang dipilih dilewati karena nilai barunya tidak lebih tinggi.
          </p>
        )}
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton
          disabled={!sent.length || followed.isLoading}
          isLoading={write.isPending}
          onClick={() => void transfer()}
        >
          Transfer {sent.length} Nilai
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
