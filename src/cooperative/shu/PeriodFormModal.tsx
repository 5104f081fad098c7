/*
 * Collects the year, dates and totals for a new SHU period and creates it. The totals can be typed
 * by hand or pulled from the books for the chosen dates, and both ways end in the same form
 * fields. On saving, the schema turns the entered values into what the create call takes, and the
 * modal closes only once that call has succeeded.
 */
import { useMutation } from '@tanstack/react-query'
import { Info } from 'lucide-react'
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { coopReportApi } from '@/cooperative/accounting/api'
import { formatLedgerRupiah } from '@/cooperative/rules'
import { getTenantToday } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { DateField, MoneyField, NumberField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { useCreatePeriod } from './writes'

/**
 * Accepts null as input so a money field can start empty, then refuses it in the second step with
 * a readable message. An empty "Total biaya" gives "Total biaya wajib diisi", while 0 passes.
 */
const number = (name: string) =>
  z
    .number()
    .nullable()
    .pipe(z.number(`${name} wajib diisi`))
/**
 * Turns a picked day into a full UTC timestamp: 2024-12-31 becomes 2024-12-31T00:00:00.000Z. The
 * end date therefore also marks the start of its day, not the end.
 */
const midnight = (name: string) => z.iso.date(`${name} wajib diisi`).transform((day) => `${day}T00:00:00.000Z`)

const schema = z.object({
  year: number('Tahun buku'),
  startDate: midnight('Tanggal mulai'),
  endDate: midnight('Tanggal selesai'),
  totalRevenue: number('Total pendapatan'),
  totalExpense: number('Total biaya'),
})

type Props = { onClose: () => void; onSuccess?: () => void }

export default function PeriodFormModal({ onClose, onSuccess }: Props) {
  const create = useCreatePeriod()
  // The form proposes the year before the current one in the tenant's calendar. If today is
  // 2025-03-10, the first four characters give 2025 and the proposal is 2024, from 2024-01-01 to
  // 2024-12-31.
  const last = Number(getTenantToday().slice(0, 4)) - 1
  const form = useRecordForm({
    schema,
    blank: {
      year: last,
      startDate: `${last}-01-01`,
      endDate: `${last}-12-31`,
      totalRevenue: null,
      totalExpense: null,
    } as z.input<typeof schema>,
    save: (period) =>
      create.mutate(period, {
        onSuccess: () => {
          onSuccess?.()
          onClose()
        },
      }),
  })
  // Watched so the net estimate follows typing and pulling alike. It appears only when both are
  // non-null; a total of 0 counts as filled in, so 1,000 and 0 give an estimate of 1,000.
  const [revenue, expense] = useWatch({ control: form.control, name: ['totalRevenue', 'totalExpense'] })

  const pull = useMutation({
    // getValues returns the raw form input, so the report receives plain days such as 2024-01-01
    // without the time the schema adds. The dates are read at the click, so changing them
    // afterwards does not refresh the totals.
    mutationFn: () => coopReportApi.yearTotals({ from: form.getValues('startDate'), to: form.getValues('endDate') }),
    onSuccess: ({ totalRevenue, totalExpense }) => {
      // Used only in the messages below; the totals are chosen by the two dates, not by this year.
      const year = form.getValues('year') ?? ''
      // Both totals are overwritten, including any typed by hand, and revalidated at once so an
      // earlier "wajib diisi" error does not linger.
      form.setValue('totalRevenue', totalRevenue, { shouldDirty: true, shouldValidate: true })
      form.setValue('totalExpense', totalExpense, { shouldDirty: true, shouldValidate: true })
      if (totalRevenue > 0 || totalExpense > 0) {
        toast.success(`Data Laba-Rugi Tahun ${year} berhasil ditarik! Pendapatan: ${formatLedgerRupiah(totalRevenue)}`)
      } else {
        // Reached when neither total is above zero. The fields have already been filled by then,
        // so the user sees the zeros along with this hint.
        toast(
          `Tidak ada transaksi yang tercatat pada periode ${year}. Pastikan tahun buku sesuai dengan periode transaksi.`,
          {
            icon: <Info aria-hidden />,
          },
        )
      }
    },
    onError: () => toast.error('Gagal mengambil data Laba-Rugi'),
  })

  return (
    <FormModal
      title="Periode SHU Baru"
      size="xl"
      form={form}
      save={create}
      failed="Gagal membuat periode SHU"
      submitText={create.isPending ? 'Membuat...' : 'Buat Periode'}
      onClose={onClose}
    >
      <NumberField form={form} name="year" label="Tahun Buku" required wide />
      <DateField form={form} name="startDate" label="Tanggal Mulai" required />
      <DateField form={form} name="endDate" label="Tanggal Selesai" required />
      <div className="col-span-full flex items-center justify-between gap-2">
        <h3 className="font-semibold">Sumber Nilai SHU</h3>
        <AppButton variant="toolbarOutline" isLoading={pull.isPending} onClick={() => pull.mutate()}>
          Tarik data Laba Rugi
        </AppButton>
      </div>
      <MoneyField
        form={form}
        name="totalRevenue"
        label="Total Pendapatan (Rp)"
        required
        placeholder="Input pendapatan kotor"
      />
      <MoneyField
        form={form}
        name="totalExpense"
        label="Total Biaya/Beban (Rp)"
        required
        placeholder="Input biaya operasional"
      />
      {revenue !== null && expense !== null && (
        <p className="col-span-full">
          Estimasi SHU Bersih: <b>{formatLedgerRupiah(revenue - expense)}</b>
        </p>
      )}
      <AppAlert variant="info" size="sm" className="col-span-full">
        <AppAlertTitle>Aturan Kebijakan RAT Otomatis Terkunci</AppAlertTitle>
        Periode ini akan otomatis membuat snapshot dari aturan RAT aktif (Jasa Modal, Jasa Transaksi, dan Komponen
        Belanja/Pinjaman). Aturan ini dapat disesuaikan pada detail periode selama berstatus DRAFT.
      </AppAlert>
    </FormModal>
  )
}
