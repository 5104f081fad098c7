/*
 * Walks a meeting through its closing in three steps: readiness checks, the official record, then
 * the result with the sharing of the year's surplus. The step is derived from the meeting's status
 * and one local flag, so closing does not set it; the last one appears when the `meeting` prop
 * reports that the meeting is over. The readiness answer feeds the first and last steps, the
 * dossier the second and the closing date in the third. The body parts only display, and both
 * mutations start from the footer.
 */
import { useQuery } from '@tanstack/react-query'
import { CircleAlert, CircleCheck, CircleX } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'

import { useShuRights } from '@/cooperative/shu/state'
import { useDistributeShu } from '@/cooperative/shu/writes'
import { formatRupiah } from '@/core/format'
import { formatTanggalJamZona } from '@/core/zoned'
import { Facts } from '@/ui/cards/Facts'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'

import { ratQueries } from './queries'
import { agendaStatus, isAdopted, isAnnual, isOver, type RatClosureReadiness, type RatMeetingDetail } from './rules'
import { useAdvanceMeeting } from './writes'

export default function RatClosureWizardModal({
  meeting,
  onClose,
}: {
  meeting: RatMeetingDetail
  onClose: () => void
}) {
  const readiness = useQuery(ratQueries.closureReadiness(meeting.id))
  const dossier = useQuery(ratQueries.officialDossier(meeting.id))
  const advance = useAdvanceMeeting(meeting.id)
  // Offered only on the last step, and only when the meeting is annual, the surplus is approved
  // and above zero, and the user may approve.
  const distribute = useDistributeShu()
  const may = useShuRights()
  const [isChecked, setChecked] = useState(false)
  // An ended meeting is at step 2 whatever the flag says, so opening the dialog after closing goes
  // straight there. Otherwise false gives 0 and true gives 1.
  const step = isOver(meeting.status) ? 2 : Number(isChecked)
  const { checks = [], shu } = readiness.data ?? {}
  // Nothing may proceed before the checks have loaded. After that a failed check stops the wizard
  // only if it `blocks`: passed false with blocks false shows a warning and leaves the button
  // usable.
  const isBlocked = !readiness.data || checks.some(({ passed, blocks }) => blocks && !passed)
  const isBusy = advance.isPending || distribute.isPending
  const sharesProfit = isAnnual(meeting)
  const steps = ['Kesiapan Penutupan', 'Berkas Resmi Sidang', sharesProfit ? 'Distribusi SHU' : 'Selesai']
  const file = dossier.data

  return (
    <Modal
      title="Penutupan Sidang"
      description={`Langkah ${step + 1} dari 3: ${steps[step]}`}
      size="xl"
      disableClose={isBusy}
      onClose={onClose}
    >
      {!readiness.data && <Reading query={readiness} name="Kesiapan penutupan" />}
      {step === 0 && <Checks checks={checks} />}
      {step === 1 && !file && <Reading query={dossier} name="Berkas sidang" />}
      {step === 1 && file && <Dossier meeting={{ ...meeting, ...file }} />}
      {step === 2 && (
        <div className="grid gap-3">
          <AppAlert variant="success">
            Sidang telah ditutup{file?.closedAt && ` pada ${formatTanggalJamZona(file.closedAt)}`}.
          </AppAlert>
          {sharesProfit && readiness.data && (
            <ProfitShare shu={readiness.data.shu} year={meeting.year} mayShare={may.approve} />
          )}
        </div>
      )}
      <ModalFooter>
        <AppButton variant="outline" disabled={isBusy} onClick={step === 1 ? () => setChecked(false) : onClose}>
          {['Batal', 'Kembali', 'Selesai'][step]}
        </AppButton>
        {step === 0 && (
          <AppButton disabled={isBlocked} onClick={() => setChecked(true)}>
            Lanjut
          </AppButton>
        )}
        {step === 1 && (
          <AppButton
            variant="danger"
            disabled={!file}
            isLoading={isBusy}
            onClick={() => advance.mutate({ status: 'CLOSED', label: 'Tutup Sidang' })}
          >
            Tutup Sidang Resmi
          </AppButton>
        )}
        {step === 2 && sharesProfit && shu?.status === 'APPROVED' && shu.surplus > 0 && may.approve && (
          <AppButton isLoading={isBusy} onClick={() => distribute.mutate(shu)}>
            Bagikan SHU
          </AppButton>
        )}
      </ModalFooter>
    </Modal>
  )
}

/**
 * The label is also the list key, so two checks must not share one.
 */
const Checks = ({ checks }: Pick<RatClosureReadiness, 'checks'>) => (
  <ul className="grid gap-2">
    {checks.map(({ label, passed, blocks }) => (
      <li key={label} className="flex items-center gap-2 [&_svg]:size-5 [&_svg]:shrink-0">
        {passed && <CircleCheck role="img" aria-label="Terpenuhi" className="text-success-ink" />}
        {!passed && blocks && <CircleX role="img" aria-label="Menghalangi penutupan" className="text-danger-ink" />}
        {!passed && !blocks && <CircleAlert role="img" aria-label="Perlu diperhatikan" className="text-warning-ink" />}
        {label}
      </li>
    ))}
  </ul>
)

/**
 * Gets the meeting with the dossier's fields laid over it, so where both have a field the
 * dossier's value is shown.
 */
function Dossier({ meeting }: { meeting: RatMeetingDetail }) {
  const { agendas, minutes, quorumStats } = meeting
  // Without quorum figures the counts are read from the meeting's own fields of the same names.
  const { actualAttendance, totalEligibleMembers } = quorumStats ?? meeting
  const completed = agendas.filter((agenda) => agendaStatus(agenda) === 'COMPLETED')
  const adopted = meeting.resolutions.filter(isAdopted)
  return (
    <div className="grid gap-3">
      <Facts
        facts={{
          Kehadiran: `${actualAttendance} dari ${totalEligibleMembers}`,
          Kuorum: quorumStats?.isQuorumReached ? 'Sah' : 'Tidak tercapai',
          'Acara selesai': `${completed.length} dari ${agendas.length}`,
          Notulensi: `${minutes.length} catatan`,
        }}
      />
      <h3 className="font-semibold">Ketetapan yang disahkan: {adopted.length}</h3>
      <ul className="grid gap-1 text-sm">
        {adopted.map(({ id, resolutionNo, subject }) => (
          <li key={id}>
            {resolutionNo}: {subject}
          </li>
        ))}
      </ul>
      <AppAlert variant="warning">Sidang yang sudah ditutup tidak dapat dibuka kembali.</AppAlert>
    </div>
  )
}

/**
 * The order of the tests matters: a surplus already shared is reported first, then one not
 * approved, then one with nothing to share, and what is left is ready. `mayShare` only adds a
 * sentence here, as the button sits in the footer.
 */
function ProfitShare({ shu, year, mayShare }: Pick<RatClosureReadiness, 'shu'> & { year: number; mayShare: boolean }) {
  if (shu?.status === 'DISTRIBUTED')
    return (
      <p>
        SHU Tahun Buku {year} sebesar {formatRupiah(shu.surplus)} sudah dibagikan.
      </p>
    )
  // A missing `shu` lands here too, since its status reads as undefined; past this branch `shu` is
  // known to exist.
  if (shu?.status !== 'APPROVED') {
    return (
      <p>
        SHU Tahun Buku {year} belum dihitung dan disahkan.{' '}
        <Link to="/cooperative/shu" className="text-work-ink underline">
          Buka halaman SHU
        </Link>
      </p>
    )
  }
  // Zero and a loss are both covered; the footer hides its button by the same limit.
  if (shu.surplus <= 0) return <p>Tahun Buku {year} tidak menghasilkan SHU, sehingga tidak ada yang dibagikan.</p>
  return (
    <p>
      SHU Tahun Buku {year} sebesar <b>{formatRupiah(shu.surplus)}</b> siap dibagikan. Bagian anggota masuk ke simpanan
      sukarela masing-masing, dan pembagian tidak dapat dibatalkan.
      {!mayShare && ' Pembagian dilakukan oleh pengurus yang berwenang mengesahkan SHU.'}
    </p>
  )
}
