/*
 * Files a loan request, either a member's own or one an officer enters for somebody. Who the
 * borrower is decides the rest: on a loan of one's own the rate is shown but locked and left out
 * of the request, on another's it can be edited and is checked. One test, `isMine`, drives the
 * validation, the display and the payload, so the three agree. The watched fields also feed an
 * estimate of the repayment beneath the form.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { memberQueries } from '@/cooperative/members/queries'
import { formatRupiahRounded } from '@/cooperative/savings/rules'
import { useMoneyOnly } from '@/cooperative/savings/useMoneyOnly'
import { coopSettingsQuery } from '@/cooperative/settings/queries'
import { DetailRow } from '@/ui/cards/SectionCard'
import { AppInput } from '@/ui/controls/AppInput'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Field, MoneyField, NumberField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { disbursementOf, totalToRepay } from './rules'
import { useLoanRequest } from './writes'

/**
 * An empty number field holds null, so null is let in and then refused by the inner schema with
 * the same message, which leaves a plain number as the output. Both bounds count as valid: an
 * amount of 100,000 passes, 99,999 does not.
 */
const within = (least: number, most: number, message: string) =>
  z.number().nullable().pipe(z.number(message).min(least, message).max(most, message))

/** The school sets the rate of an own loan, so a request need not wait until it is known here. */
const schemaFor = (isOwn: boolean, isMine: (memberId: string) => boolean) =>
  z
    .object({
      memberId: z.string().min(isOwn ? 0 : 1, 'Pilih anggota yang mengajukan.'),
      amount: within(100_000, Infinity, 'Nominal pinjaman minimal Rp 100.000.'),
      duration: within(1, 60, 'Tenor harus 1 sampai 60 bulan.').refine(
        Number.isInteger,
        'Tenor harus dalam bulan penuh.',
      ),
      interestRate: z.number().nullable(),
    })
    .refine(({ memberId, interestRate: rate }) => isMine(memberId) || (rate !== null && rate >= 0 && rate <= 100), {
      path: ['interestRate'],
      message: 'Bunga harus 0 sampai 100 persen.',
    })

/** A request for a loan: the member's own, at the cooperative's rate, or one that an officer files for somebody. */
export default function CreateLoanModal({ isOwn, onClose }: { isOwn: boolean; onClose: () => void }) {
  const settings = useQuery(coopSettingsQuery())
  // Set by the select field as the officer types, and in turn the input of the member search
  // below.
  const [search, setSearch] = useState('')
  // A member filing their own request needs no list to choose from.
  const members = useQuery({ ...memberQueries.search(search), enabled: !isOwn })
  // Nobody sets the rate of a loan of their own, also when they file it as an officer.
  const me = useQuery({ ...memberQueries.me(), enabled: !isOwn })
  // With nobody chosen yet the answer is no, unless the whole form is for an own loan.
  const isMine = (memberId: string) => isOwn || (!!memberId && memberId === me.data?.id)
  // Null means the settings have not been read, which holds back the estimate; a missing or
  // non-numeric rate counts as 0 once they have.
  const usualRate = settings.data ? Number(settings.data.cooperative_default_interest_rate) || 0 : null
  const save = useLoanRequest()
  // The rate arrives after the form has opened, through `record`. `useMemo` keeps that object the
  // same until the settings change, so an ordinary render does not present a new record.
  const form = useRecordForm({
    schema: schemaFor(isOwn, isMine),
    mode: 'create',
    blank: { memberId: '', amount: null, duration: 12, interestRate: null },
    record: useMemo(
      () => settings.data && { interestRate: Number(settings.data.cooperative_default_interest_rate) || 0 },
      [settings.data],
    ),
    // A member's request carries amount and duration alone. An officer's adds the member, and the
    // rate too unless the loan is the officer's own. The `!` holds because the schema refuses a
    // null rate in exactly the cases where it is sent.
    save: ({ memberId, interestRate, ...terms }) =>
      save.mutate(
        { ...terms, ...(!isOwn && { memberId }), ...(!isMine(memberId) && { interestRate: interestRate! }) },
        { onSuccess: onClose },
      ),
  })
  const [memberId, amount, duration, typedRate] = useWatch({
    control: form.control,
    name: ['memberId', 'amount', 'duration', 'interestRate'],
  })
  // Gives the hook a snapshot of the form and a way to put the three number fields back. The key
  // handler it returns sits on the wrapper around those fields, so typing in the member search
  // does not pass through it.
  const hearReader = useMoneyOnly(
    () => form.getValues(),
    (before) => {
      for (const name of ['amount', 'duration', 'interestRate'] as const) form.setValue(name, before[name])
    },
  )
  // Locks the rate as soon as an officer picks their own name, and opens it again for anybody
  // else.
  const isFixed = isMine(memberId)
  // The estimate must use the rate on display: the cooperative's when locked, the typed one
  // otherwise.
  const interestRate = isFixed ? usualRate : typedRate
  return (
    <FormModal
      title="Pengajuan Pinjaman Baru"
      size="xl"
      form={form}
      save={save}
      submitText="Kirim Pengajuan"
      failed="Gagal mengirim pengajuan pinjaman."
      onClose={onClose}
    >
      {!isOwn && (
        <Field form={form} name="memberId" label="Anggota" required wide>
          {(control) => (
            <SearchableSelect
              {...control}
              options={members.data?.map(({ id, name, memberNo }) => ({ value: id, label: `${name} (${memberNo})` }))}
              isLoading={members.isLoading}
              isError={members.isError}
              refetch={members.refetch}
              placeholder="Ketik nama atau nomor anggota..."
              emptyMessage="Tidak ditemukan."
              onSearch={setSearch}
            />
          )}
        </Field>
      )}
      <div role="presentation" className="contents" onKeyDown={hearReader}>
        <MoneyField form={form} name="amount" label="Nominal Pinjaman" required wide />
        <NumberField form={form} name="duration" label="Tenor (Bulan)" required inputMode="numeric" />
        {isFixed ? (
          <AppInput label="Bunga per Bulan (%)" value={usualRate ?? ''} disabled />
        ) : (
          <NumberField form={form} name="interestRate" label="Bunga per Bulan (%)" step="any" />
        )}
      </div>
      <div className="col-span-full empty:hidden">
        <FailedRead query={settings} name="Bunga koperasi" />
        {!!amount && !!duration && duration > 0 && interestRate !== null && (
          <Estimate {...{ amount, duration, interestRate }} />
        )}
      </div>
    </FormModal>
  )
}

/**
 * Rendered only with an amount and a duration above zero, so the division below cannot be by zero.
 */
function Estimate(terms: Parameters<typeof totalToRepay>[0]) {
  const { fee, net } = disbursementOf(terms.amount)
  // The monthly figure is the total spread evenly: 1,200,000 over 12 months gives 100,000. The
  // percentage in the fee's label is plain text, so it has to be changed together with the rule
  // that computes the fee.
  const figures = {
    'Angsuran per Bulan': totalToRepay(terms) / terms.duration,
    'Total Pengembalian': totalToRepay(terms),
    'Biaya Admin (1.5%)': fee,
    'Diterima Bersih': net,
  }
  // The object's keys serve as labels and React keys, and appear in the order they are written.
  return (
    <div className="grid grid-cols-2 rounded-md bg-sunken">
      {Object.entries(figures).map(([label, amount]) => (
        <DetailRow key={label} label={label} value={formatRupiahRounded(amount)} />
      ))}
    </div>
  )
}
