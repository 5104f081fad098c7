/*
 * Opens the counselling form for a student flagged by the early warning, with the student fixed
 * and the problem text already written from the risk figures. A banner with those figures takes
 * the place of the student field, and a button to the history appears when the caller passes a
 * handler for it.
 */
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'

import KonselingForm from './KonselingForm'
import { riskTone, type EwsRiskStudent } from './rules'

type Props = { student: EwsRiskStudent; onClose: () => void; onOpenFullProfile?: (studentId: string) => void }

/** A session for a student whom the early warning names. */
export default function EwsFollowUpModal({ student, onClose, onOpenFullProfile }: Props) {
  const { id, nama_siswa, nis, kelas, riskLevel, riskScore, violations, alpaCount } = student
  // A riskScore of 80, violations of 45 and an alpaCount of 6 read 'Skor 80): Pelanggaran +45,
  // Alpa 6x'. The text is a start that can be changed before saving.
  const masalah = `Tindak lanjut EWS (${riskLevel}, Skor ${riskScore}): Pelanggaran +${violations}, Alpa ${alpaCount}x dalam 30 hari terakhir.`
  return (
    <KonselingForm
      title="Tindak Lanjut Bimbingan Siswa (EWS)"
      start={{ siswa_id: id, Siswa: { nama_siswa }, masalah }}
      onClose={onClose}
    >
      <div className="col-span-full flex flex-wrap items-center gap-2 rounded-md bg-sunken px-3 py-2">
        <div className="min-w-0 grow basis-56">
          <p className="font-semibold">
            {nama_siswa} <Badge variant={riskTone(riskLevel)}>{`${riskLevel} (${riskScore})`}</Badge>
          </p>
          <p className="text-sm text-muted">{`NIS: ${nis || '-'} • Kelas: ${kelas} • Pelanggaran: +${violations} • Alpa: ${alpaCount}x`}</p>
        </div>
        {onOpenFullProfile && (
          <AppButton size="sm" variant="outline" onClick={() => onOpenFullProfile(id)}>
            Riwayat Kasus
          </AppButton>
        )}
      </div>
    </KonselingForm>
  )
}
