import { useEffect, useEffectEvent, useState } from 'react'
import toast from 'react-hot-toast'

import { formatPukul } from '@/core/dates'
import { allPages } from '@/core/lists'
import { quietly } from '@/core/records'
import { errorText, orNone } from '@/core/request'
import { getTenantToday, getTimezoneLabel } from '@/core/time'
import { CetakFormGeneric } from '@/documents/embeds'
import type { FormProps } from '@/documents/rules'
import { correspondenceApi } from '@/office/api'
import { isSentSummons, splitSummary } from '@/office/rules'
import type { LetterDetails } from '@/print/pdf/request'
import { schoolDay } from '@/student-affairs/rules'

import { bpbkApi } from './api'
import type { Pemanggilan } from './rules'

const MINUTES = 'bk_minutes'
const STATEMENT = 'bk_statement'

/** The number under which a summons that was sent stands in the register. Not everybody may read that. */
async function numberOf({ siswa_id, alasan }: Pemanggilan) {
  const filter = { siswa_id, kategori_surat: 'Panggilan' }
  const letters = await allPages((paging) => correspondenceApi.getSuratKeluar({ ...filter, ...paging }, quietly)).catch(
    orNone,
  )
  return letters
    .filter(({ status }) => status !== 'DITOLAK')
    .toSorted((a, b) => b.tanggal_surat.localeCompare(a.tanggal_surat))
    .find(
      (letter) =>
        letter.siswa_id === siswa_id && isSentSummons(letter) && splitSummary(letter.isi_ringkas).content === alasan,
    )?.nomor_surat
}

/** What the student's parents have been told, or will be. Minutes are of today's meeting, also once its outcome is noted. */
async function meetingOf(siswa_id: string, printType: string): Promise<LetterDetails> {
  // Its agenda is what the parents promise, not why they were called.
  if (printType === STATEMENT) return {}
  const { rows } = await bpbkApi.getPemanggilan({ siswa_id, limit: 50 })
  const today = getTenantToday()
  const held =
    printType === MINUTES &&
    rows.find((one) => one.status !== 'TIDAK_HADIR' && schoolDay(one.tanggal_pemanggilan) === today)
  const open =
    held ||
    rows.find(
      ({ status, tanggal_pemanggilan }) =>
        (status === 'BARU' || status === 'DIKIRIM') && schoolDay(tanggal_pemanggilan) >= today,
    )
  if (!open) return {}
  const { waktu_pertemuan: time, tempat_pertemuan: place } = open
  const number = open.status === 'DIKIRIM' && (await numberOf(open))
  return {
    tanggalPertemuan: schoolDay(open.tanggal_pemanggilan),
    agendaPertemuan: open.alasan,
    ...(time && { waktuPertemuan: `${formatPukul(time)} ${getTimezoneLabel()}` }),
    ...(place && { tempatPertemuan: place }),
    ...(number && { nomorSurat: number }),
  }
}

/** The choices of the counsellors' print centre. A student brings along the appointment of his open summons. */
export function PrintChoices(form: FormProps) {
  const [taken, take] = useState<LetterDetails>({})
  const [isReading, setReading] = useState(false)

  /** What was taken over for one student leaves with him; what was typed stays, for him also in place of what is known. */
  function replace(details: LetterDetails, isSameStudent = false) {
    const typed = Object.fromEntries(
      Object.entries(form.eventDetails).filter(([name, value]) => value !== taken[name as keyof typeof taken]),
    )
    form.setEventDetails(isSameStudent ? { ...details, ...typed } : { ...typed, ...details })
    take(details)
  }

  // No letter is drawn for the student before his appointment is known.
  async function chooseStudent(id: string, printType = form.selectedPrintType, isSameStudent = false) {
    setReading(true)
    try {
      replace(id ? await meetingOf(id, printType) : {}, isSameStudent)
      form.setSelectedStudentId(id)
      form.setSelectedPrintType(printType)
    } catch (error) {
      toast.error(errorText(error, 'Pemanggilan siswa ini belum dapat dibaca. Coba lagi.'))
    }
    setReading(false)
  }

  // Meanwhile the summons may have been moved or sent in another section of the desk.
  const comeBack = useEffectEvent(() => {
    const id = form.selectedStudentId
    if (!id) return
    form.setSelectedStudentId('')
    void chooseStudent(id, form.selectedPrintType, true)
  })
  // oxlint-disable-next-line react/set-state-in-effect -- no letter is drawn of what may have changed
  useEffect(() => comeBack(), [])

  return (
    <fieldset disabled={isReading} className="contents">
      <CetakFormGeneric
        {...form}
        setSelectedClassId={(id) => {
          replace({})
          form.setSelectedClassId(id)
        }}
        setSelectedStudentId={(id) => void chooseStudent(id)}
        setSelectedPrintType={(printType) => {
          const isOther = [printType, form.selectedPrintType].some((type) => type === MINUTES || type === STATEMENT)
          if (isOther && form.selectedStudentId) void chooseStudent(form.selectedStudentId, printType)
          else form.setSelectedPrintType(printType)
        }}
      />
    </fieldset>
  )
}
