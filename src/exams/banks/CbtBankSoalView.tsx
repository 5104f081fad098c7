/*
 * Lists question banks for a period and starts everything that can be done with one. The viewer's
 * role and the isSchoolWide flag decide whose banks are read and whether anything may be changed.
 * Rows, cards and action buttons get one context object with the rights and callbacks, and most of
 * these callbacks end in a single dialog state. That state decides which dialog is rendered at the
 * bottom, so one at most is open. Copying and deleting go through write hooks instead.
 */
import { useQuery } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { lazy, useState } from 'react'

import { cbtApi } from '@/exams/api'
import { useCbtOperationMode } from '@/exams/queries'
import type { BankSoal } from '@/exams/rules'
import { useExamViewer } from '@/exams/viewer'
import { useCbtWrite } from '@/exams/writes'
import { usePeriodSearch } from '@/pickers/period/usePeriodSearch'
import { AppButton } from '@/ui/controls/AppButton'
import { Table } from '@/ui/data/Table'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'

import { BankActions, BankCard, bankColumns, type BankContext, type BankDialog } from './BankRows'
import { periodBanksQuery } from './queries'
import { Recipients } from './Recipients'
import { bankRights, type BankPreset } from './rules'
import TeacherCbtDutyCard from './TeacherCbtDutyCard'

/**
 * The dialogs are loaded when first rendered, so opening the list does not fetch their code.
 */
const CbtMultiClassRemedialModal = lazy(() => import('@/exams/sessions/CbtMultiClassRemedialModal'))
const CbtJadwalFormModal = lazy(() => import('@/exams/sessions/CbtJadwalFormModal'))
const CbtSoalList = lazy(() => import('@/exams/questions/CbtSoalList'))

const CbtBankSoalFormModal = lazy(() => import('./CbtBankSoalFormModal'))
const CbtRolloverModal = lazy(() => import('./Rollover'))

/**
 * The name tells which other data there is: a preset when creating, nothing for the rollover, and
 * a bank for the rest. Checking the name before use lets TypeScript allow `dialog.bank` or
 * `dialog.preset`.
 */
type Dialog = { name: BankDialog; bank: BankSoal } | { name: 'create'; preset: BankPreset } | { name: 'rollover' }

type Props = {
  /** The committee and the principal see every teacher's banks, not their own alone. */
  isSchoolWide?: boolean
}

/** The question banks that a teacher owns or has a part in. */
export default function CbtBankSoalView({ isSchoolWide }: Props) {
  const viewer = useExamViewer()
  // An overseer is limited to reading in the school-wide view; elsewhere this is false or
  // undefined.
  const readOnly = isSchoolWide && viewer.isOverseer
  // Empty for managers and overseers in the school-wide view, which means no single teacher. It
  // also hides the duty card and makes isOwnSupervision false below. Another viewer keeps their
  // own id even on the school-wide page.
  const guruId = isSchoolWide && (viewer.isManager || readOnly) ? '' : viewer.guruId
  const mode = useCbtOperationMode()
  const { period, isReady, bar, finds } = usePeriodSearch('Cari bank soal...')
  // Waits for the period, since a read before that would ask without the right bounds.
  const banks = useQuery({ ...periodBanksQuery({ guru_id: guruId, ...period }), enabled: isReady })
  const [dialog, open] = useState<Dialog>()
  const onClose = () => open(undefined)

  const duplicate = useCbtWrite('bank', ({ id }: BankSoal) => cbtApi.duplicateBankSoal(id, guruId), {
    done: 'Bank soal berhasil disalin!',
    failed: 'Gagal menyalin bank soal',
  })
  // Joins the deletion with a function that words the question from the row, so the title and the
  // number of questions in it belong to the bank that was clicked.
  const remove = useRowAction(
    useCbtWrite('bank', ({ id }: BankSoal) => cbtApi.deleteBankSoal(id), {
      done: 'Bank soal berhasil dihapus',
      failed: 'Gagal menghapus bank soal',
    }),
    (bank) => ({
      title: 'Hapus Bank Soal?',
      message: `"${bank.judul}" beserta ${bank.jumlah_soal} soalnya akan dihapus permanen.`,
      confirmText: 'Ya, Hapus',
      style: 'danger',
    }),
  )
  // Managers may schedule even while scheduling is locked, teachers only while it is open, and a
  // reader in neither case. A running copy or deletion marks the whole list as busy, not just its
  // own row.
  const context: BankContext = {
    guruId,
    readOnly,
    maySchedule: !readOnly && (viewer.isManager || !mode.isSchedulingLocked),
    isBusy: duplicate.isPending || !!remove.pendingId,
    // The inner call is the state setter from above, not this property, so it does not call
    // itself.
    open: (name, bank) => open({ name, bank }),
    duplicate: (bank) => duplicate.mutate(bank),
    remove: remove.run,
  }
  // The preset is spread last, so a mode in it wins over the one that follows from the operation
  // mode. Without an argument the spread adds nothing.
  const create = (preset?: BankPreset) =>
    open({ name: 'create', preset: { mode: mode.isOrkestrasi ? 'TERPUSAT_MASSAL' : 'MANDIRI_GURU', ...preset } })

  // Recipients is given the viewer's own id and not guruId, which may be empty here, so that the
  // viewer can still be recognised among the teachers. The question list turns read-only according
  // to the rights on that one bank.
  return (
    <>
      {guruId && (
        <TeacherCbtDutyCard
          onCreate={(mapelId, tingkat, jurusan) => create({ mapelId, tingkat, jurusan })}
          onManage={(bank) => context.open('questions', bank)}
        />
      )}
      <Table
        data={banks}
        name="Bank soal"
        emptyMessage="Belum ada bank soal pada periode ini"
        matches={(bank) => finds(bank.judul, bank.kode_bank, bank.display_mapel, bank.Guru?.nama_guru)}
        columns={bankColumns(context)}
        card={(bank) => <BankCard bank={bank} context={context} />}
        actions={(bank) => <BankActions bank={bank} context={context} />}
        toolbarLeft={bar}
        toolbarRight={
          !readOnly && (
            <>
              <AppButton variant="toolbarOutline" onClick={() => open({ name: 'rollover' })}>
                Rollover
              </AppButton>
              <AppButton variant="toolbarPrimary" onClick={() => create()}>
                <Plus aria-hidden /> Buat Bank Soal
              </AppButton>
            </>
          )
        }
      />
      <OnDemand>
        {dialog?.name === 'create' && <CbtBankSoalFormModal preset={dialog.preset} onClose={onClose} />}
        {dialog?.name === 'edit' && <CbtBankSoalFormModal bank={dialog.bank} onClose={onClose} />}
        {dialog?.name === 'rollover' && <CbtRolloverModal guruId={guruId} onClose={onClose} />}
        {dialog?.name === 'recipients' && <Recipients bank={dialog.bank} guruId={viewer.guruId} onClose={onClose} />}
        {dialog?.name === 'questions' && (
          <CbtSoalList
            bank={dialog.bank}
            readOnly={!bankRights(dialog.bank, guruId, readOnly).mayEditQuestions}
            onClose={onClose}
          />
        )}
        {dialog?.name === 'schedule' && (
          <CbtJadwalFormModal bank={dialog.bank} isOwnSupervision={!!guruId} onClose={onClose} />
        )}
        {dialog?.name === 'remedial' && (
          <CbtMultiClassRemedialModal bank={dialog.bank} period={period} onClose={onClose} />
        )}
      </OnDemand>
    </>
  )
}
