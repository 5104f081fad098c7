import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { useRights } from '@/core/rights'
import { toastWarning } from '@/core/toasts'
import { stagedComparisonQuery } from '@/students/dapodik/queries'
import { snapshotOf } from '@/students/dapodik/rules'
import type { Siswa } from '@/students/rules'
import { StudentStatusBadge } from '@/students/StudentStatusBadge'
import { useChangeSiswa } from '@/students/writes'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Badge } from '@/ui/feedback/Badge'

type Numbers = { nis: string; nisn: string }

type Props = {
  field: keyof Numbers
  groups: { students: Siswa[] }[]
  /** What has been typed and not saved, by student. It outlives the tab. */
  corrections: ReturnType<typeof useCorrections>
  onEdit?: (siswa: Siswa) => void
}

export function useCorrections() {
  const [pending, setPending] = useState<Record<string, Numbers | undefined>>({})
  return { pending, set: (id: string, numbers?: Numbers) => setPending((old) => ({ ...old, [id]: numbers })) }
}

/** Each number that several students hold, with the way to give each their own. */
export const SharedNumbers = ({ groups, ...props }: Props) =>
  groups.map(({ students }) => {
    const number = students[0]?.[props.field].trim()
    return (
      <section key={number} className="overflow-clip rounded-lg border">
        <h3 className="flex flex-wrap items-center gap-x-2 border-b bg-sunken px-3 py-2 text-base">
          <span className="font-semibold tabular-nums">
            {props.field.toUpperCase()}: {number}
          </span>
          <span className="text-sm text-muted">({students.length} Siswa Memiliki Nomor Ini)</span>
          <Badge variant={props.field === 'nisn' ? 'danger' : 'warning'}>Ganda</Badge>
        </h3>
        <ul className="divide-y">
          {students.map((siswa) => (
            <Holder key={siswa.id} siswa={siswa} {...props} />
          ))}
        </ul>
      </section>
    )
  })

function Holder({ siswa, field, corrections, onEdit }: Omit<Props, 'groups'> & { siswa: Siswa }) {
  const { id, nama_siswa: nama, status, Kelas } = siswa
  const numbers = corrections.pending[id] ?? { nis: siswa.nis, nisn: siswa.nisn }
  const isChanged = numbers.nis !== siswa.nis || numbers.nisn !== siswa.nisn
  const { mutateAsync, isPending } = useChangeSiswa()

  async function save() {
    const [nis, nisn] = [numbers.nis.trim(), numbers.nisn.trim()]
    const isEmptied = (!nis && siswa.nis) || (!nisn && siswa.nisn)
    if (isEmptied) toastWarning('Nomor tidak dapat dikosongkan di sini; nomor yang tersimpan tetap dipakai.')
    if ((nis || siswa.nis) === siswa.nis && (nisn || siswa.nisn) === siswa.nisn) {
      if (!isEmptied) toast('Tidak ada perubahan nomor identitas.', { icon: 'ℹ️' })
      return corrections.set(id)
    }
    const notice = { id: toast.loading(`Menyimpan koreksi untuk ${nama}...`) }
    try {
      await mutateAsync({ id, changes: { nis: nis || undefined, nisn: nisn || undefined } })
      toast.success(`Koreksi identitas ${nama} berhasil disimpan!`, notice)
      corrections.set(id)
    } catch (error) {
      toast.error(errorText(error, 'Gagal menyimpan koreksi identitas'), notice)
    }
  }
  function apply({ nis, nisn }: Numbers) {
    corrections.set(id, { nis: nis || numbers.nis, nisn: nisn || numbers.nisn })
    toast.success(`Nomor resmi Dapodik disalin ke input ${nama}. Klik Simpan untuk memperbarui.`)
  }
  const input = (name: keyof Numbers) => (
    <FieldFrame label={`${name.toUpperCase()}:`} className="flex-1 basis-32">
      <AppInput
        inputMode="numeric"
        placeholder={name.toUpperCase()}
        className={name === field ? 'border-warning-line bg-warning-soft' : undefined}
        value={numbers[name]}
        onChange={({ target }) => corrections.set(id, { ...numbers, [name]: target.value })}
      />
    </FieldFrame>
  )
  return (
    <li className="grid gap-x-4 gap-y-2 p-3 md:grid-cols-2">
      <div className="col-span-full flex items-center gap-2.5">
        <span
          className="grid size-8 shrink-0 place-items-center rounded-full bg-work-soft text-xs font-bold text-work-ink"
          aria-hidden
        >
          {nama.slice(0, 2).toUpperCase()}
        </span>
        <div className="min-w-0 grow">
          <p className="font-medium">{nama}</p>
          <p className="text-sm text-muted">
            {Kelas?.nama_kelas || 'Tanpa Kelas'} <StudentStatusBadge status={status} />
          </p>
        </div>
        {onEdit && (
          <AppButton
            variant="ghost"
            size="sm"
            title="Buka form edit profil siswa lengkap"
            onClick={() => onEdit(siswa)}
          >
            Form Lengkap
          </AppButton>
        )}
      </div>
      <NationalNumbers siswa={siswa} onApply={apply} />
      <div className="flex flex-wrap content-start items-end gap-2">
        {input('nisn')}
        {input('nis')}
        {isChanged && (
          <AppButton title="Simpan koreksi nomor siswa" isLoading={isPending} onClick={() => void save()}>
            Simpan
          </AppButton>
        )}
      </div>
    </li>
  )
}

function NationalNumbers({ siswa, onApply }: { siswa: Siswa; onApply: (numbers: Numbers) => void }) {
  const may = useRights({ view: 'academic.dapodik.view' }, 'isKurikulum', 'isTUKepala')
  const comparison = useQuery({ ...stagedComparisonQuery(), enabled: may.view })
  const snapshot = comparison.data && snapshotOf(comparison.data, siswa.id)

  function whyNone() {
    if (!may.view) return 'Anda tidak memiliki akses ke data Dapodik.'
    if (comparison.data) return 'Siswa belum ditemukan di snapshot Dapodik (Calon / Belum Masuk Rombel).'
    return comparison.isError ? errorText(comparison.error, 'Data Dapodik gagal dimuat.') : 'Memuat data Dapodik...'
  }
  return (
    <div className="flex flex-wrap items-center justify-between gap-2 rounded-md bg-sunken px-3 py-2 text-sm">
      <div>
        <p className="text-2xs font-bold text-muted uppercase">Data Resmi di Dapodik</p>
        {snapshot ? (
          <>
            <p className="tabular-nums">
              NISN:{' '}
              <span
                className={`font-semibold ${snapshot.nisn === siswa.nisn ? 'text-success-ink' : 'text-danger-ink'}`}
              >
                {snapshot.nisn || '(Kosong)'}
              </span>
            </p>
            <p className="tabular-nums">
              NIS: {snapshot.nis || '-'} {snapshot.rombel && `• ${snapshot.rombel}`}
            </p>
          </>
        ) : (
          <p className="text-muted">{whyNone()}</p>
        )}
      </div>
      {snapshot && (snapshot.nisn || snapshot.nis) && (
        <AppButton
          variant="outline"
          size="sm"
          title="Klik untuk menyalin nomor resmi Dapodik ke form input"
          onClick={() => onApply(snapshot)}
        >
          Terapkan Dapodik
        </AppButton>
      )}
    </div>
  )
}
