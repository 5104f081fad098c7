/*
 * Asks for confirmation before a membership is ended and shows what will be paid out. The amounts
 * come from `payoutOf` on the member passed in, so they are as recent as that object. Confirming
 * sends just the member's id; the amounts shown are not sent along. On success the dialog closes,
 * and on failure it stays open with the error so that the request can be repeated.
 */
import { formatRupiahRounded } from '@/cooperative/savings/rules'
import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'

import { payoutOf, type CoopMember } from './rules'
import { useTermination } from './writes'

export function TerminateMemberModal({ member, onClose }: { member: CoopMember; onClose: () => void }) {
  const stop = useTermination()
  const { pokok, wajib, sukarela, other, total } = payoutOf(member)
  // The order matters: `Object.entries` keeps it, and the styles for the last row set the total
  // apart, so the total must come last. Other savings appear when there are any: with `other` at
  // 5000 there are five rows, and with 0 the spread of `false` adds nothing and four remain.
  const lines = {
    'Simpanan Pokok:': pokok,
    'Simpanan Wajib:': wajib,
    'Simpanan Sukarela:': sukarela,
    ...(other > 0 && { 'Simpanan Lainnya:': other }),
    'Total Payout Terbayar:': total,
  }
  // While the request runs the dialog cannot be closed, so its outcome is still seen here.
  return (
    <Modal title="Konfirmasi Pemberhentian Anggota" size="lg" disableClose={stop.isPending} onClose={onClose}>
      <div className="grid gap-3">
        <AppAlert variant="warning">
          <AppAlertTitle>PERINGATAN: Tindakan ini tidak dapat dibatalkan!</AppAlertTitle>
          Memberhentikan anggota akan menonaktifkan status keanggotaan dan melikuidasi seluruh saldo simpanan secara
          otomatis ke kas tabungan anggota.
        </AppAlert>
        <div>
          <h3 className="font-semibold">Kalkulasi Pengembalian Saldo (Payout)</h3>
          <p className="mb-2 text-sm text-muted">
            {member.name} • No. {member.memberNo}
          </p>
          <dl className="grid gap-1">
            {Object.entries(lines).map(([name, amount]) => (
              <div key={name} className="flex justify-between last:mt-1 last:border-t last:pt-2 last:font-semibold">
                <dt>{name}</dt>
                <dd>{formatRupiahRounded(amount)}</dd>
              </div>
            ))}
          </dl>
        </div>
        {stop.error && (
          <AppAlert variant="destructive">{errorText(stop.error, 'Gagal memberhentikan anggota.')}</AppAlert>
        )}
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={stop.isPending} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton
          variant="danger"
          isLoading={stop.isPending}
          onClick={() => stop.mutate(member.id, { onSuccess: onClose })}
        >
          Minta Pemberhentian
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
