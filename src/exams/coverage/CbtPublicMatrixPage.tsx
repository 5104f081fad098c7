/*
 * Shows the coverage matrix to visitors by what the address says: `sekolah` picks the school for
 * the one request, `tingkat` the grade. `Grades` is mounted only once the data is there, so it can
 * compute without checking for loading, and changing the grade works on the same data. A reminder
 * goes to WhatsApp first, then to the server, and last into this device's own history.
 */
import { useQuery } from '@tanstack/react-query'
import { useSearchParams } from 'react-router'

import { buildWaChatLink } from '@/core/links'
import { logger } from '@/core/logger'
import { cbtApi } from '@/exams/api'
import { getRowTingkatNumber, toRomanTingkat } from '@/exams/exam-kinds/rules'
import { cbtQueries } from '@/exams/queries'
import { openReminder, useNudgeHistory } from '@/exams/reminders'
import { recordCbtNudgeLocally } from '@/exams/state'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Reading } from '@/ui/feedback/Feedback'

import { CbtClassSubjectMatrix } from './CbtClassSubjectMatrix'
import {
  computeClassSubjectMatrix,
  matrixGroupText,
  publicReminderOf,
  teacherOf,
  type MatrixCell,
  type PublicMatrix,
} from './rules'

/** Where the committee's link leads: any teacher sees what is missing, without signing in. */
export default function CbtPublicMatrixPage() {
  const [address] = useSearchParams()
  const schoolKey = address.get('sekolah') ?? undefined
  const read = useQuery(cbtQueries.publicMatrix(schoolKey))
  // Missing names are dropped before joining, so a school without an event shows no stray dot.
  const about = [read.data?.sekolah?.nama_sekolah, read.data?.event?.nama_event].filter(Boolean).join(' • ')
  return (
    <div className="min-h-dvh">
      <title>Matriks Kesiapan Soal · Kelvora</title>
      <header className="bg-bar p-4 on-bar">
        <div className="mx-auto max-w-6xl">
          <h1 className="text-xl font-semibold">Matriks Kesiapan Bank Soal</h1>
          <p>{about}</p>
        </div>
      </header>
      <main className="mx-auto box-content grid max-w-6xl grid-cols-1 gap-3 p-4">
        {read.data ? <Grades data={read.data} schoolKey={schoolKey} /> : <Reading query={read} name="Matriks soal" />}
      </main>
    </div>
  )
}

function Grades({ data, schoolKey }: { data: PublicMatrix; schoolKey?: string }) {
  // The grade is kept in the address, so it survives a reload and travels with a shared link. A
  // change of tab copies the other parameters, as `sekolah` would be lost otherwise, and replaces
  // the history entry, so that Back leaves the page.
  const [address, setAddress] = useSearchParams()
  const scope = data.sekolah?.id
  const history = useNudgeHistory(data.nudgeHistory, scope)
  // Rows without a readable grade become an empty list and vanish in the flattening: 11, none, 10,
  // 11 gives [10, 11]. The comparison is needed because a plain sort would order numbers as text.
  const taught = [...new Set(data.guruMapel.flatMap((row) => getRowTingkatNumber(row) ?? []))].sort((a, b) => a - b)
  // The first list that is not empty wins: an event with no target grades falls through to the
  // grades taught, and only without those to 10, 11 and 12.
  const grades = [data.event?.target_tingkat, taught].find((some) => some?.length) ?? [10, 11, 12]
  // A missing or non-numeric `tingkat` gives NaN or 0, and so the first grade.
  const tingkat = Number(address.get('tingkat')) || grades[0]!
  const occasion = { school: data.sekolah?.nama_sekolah, event: data.event?.nama_event }
  const matrix = computeClassSubjectMatrix({
    rawGuruMapel: data.guruMapel,
    bankList: data.bankSoal,
    tingkat,
    guruPhoneMap: data.guruPhoneMap,
  })

  async function nudgePublicMatrixCell(cell: MatrixCell) {
    const unknown = 'belum tercatat di sistem. Membuka tautan umum WhatsApp...'
    // Comes before the await, while the click still counts as the user's own action; browsers may
    // block windows opened later.
    openReminder(teacherOf(cell), cell.guruPengampuPhone, publicReminderOf(cell, occasion, location.href), unknown)
    // Without a target there is nothing to record the reminder under, though the message has been
    // offered already.
    if (!cell.targetId) return
    // A failure is only logged, so the reminder is still noted on this device below.
    await cbtApi
      .recordPublicNudge(cell.targetId, 'Panitia CBT (Public Link)', schoolKey)
      .catch((error: unknown) => logger.warn('Gagal mencatat nudge ke server:', error))
    recordCbtNudgeLocally(cell.targetId, 'Panitia CBT (Public)', scope)
  }

  // The text is built from the matrix on screen, so it covers the chosen grade alone.
  const sharePublicMatrixToGroup = () =>
    window.open(buildWaChatLink('', matrixGroupText(matrix, occasion, 'slot mapel')), '_blank', 'noopener')

  return (
    <>
      <TabSwitcher
        aria-label="Tingkat"
        options={grades.map((grade) => ({ id: String(grade), label: `Tingkat ${toRomanTingkat(grade)}` }))}
        value={String(tingkat)}
        onChange={(grade) => setAddress({ ...Object.fromEntries(address), tingkat: grade }, { replace: true })}
      />
      <CbtClassSubjectMatrix
        matrix={matrix}
        history={history}
        onNudge={(cell) => void nudgePublicMatrixCell(cell)}
        actions={
          <AppButton variant="outline" onClick={sharePublicMatrixToGroup}>
            Kirim ke Grup WhatsApp
          </AppButton>
        }
      />
    </>
  )
}
