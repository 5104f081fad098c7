/*
 * Shows which teachers still owe exam questions and lets the committee remind them over WhatsApp.
 * Staff phones and past reminders go into one audit of the desk, whose teachers are split into
 * owing and ready. Search and grade then narrow the list on screen and the text for the group
 * alike. Each reminder is recorded under the desk's scope, and the history hook reads the records
 * again when a window event announces a change.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import toast from 'react-hot-toast'

import { copyText } from '@/core/clipboard'
import { buildWaChatLink, toWaNumber } from '@/core/links'
import { useAuthStore } from '@/core/session'
import { cbtQueries } from '@/exams/committee/queries'
import { getNudgeHistory, recordCbtNudge, syncNudgeHistory } from '@/exams/committee/state'
import { guruQueries } from '@/teachers/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Reading } from '@/ui/feedback/Feedback'

import { auditSoalReadiness, buildBelumBuatGroupText, reminderOf, type TeacherReadinessRow } from './readiness'
import { CbtKesiapanGuruList, CbtPaketMapelList } from './ReadinessLists'
import { mentions, type Desk } from './rules'

export default function CbtKesiapanSoalPanel({ desk }: { desk: Desk }) {
  const sender = useAuthStore((state) => state.user?.full_name) || 'Panitia CBT'
  const staff = useQuery(guruQueries.whole({ jenis_ptk: 'ALL' }))
  const history = useNudgeHistory(desk.scope)
  const [list, setList] = useState('BELUM')
  // Zero stands for all grades, which is why `fits` tests for it first.
  const [grade, setGrade] = useState(0)
  const [search, setSearch] = useState('')
  // Hooks have to stay above this return, since React needs the same ones in the same order on
  // each render.
  if (!staff.data) return <Reading query={staff} name="Data guru" />

  const phones = Object.fromEntries(staff.data.map(({ id, no_hp }) => [id, no_hp]))
  const { auditedTeachers, mapelPaketTeoriList: packages } = auditSoalReadiness(desk, phones, history)
  const ready = auditedTeachers.filter(({ status }) => status === 'READY')
  // Anything other than READY is owing, so a teacher is in exactly one of the two lists.
  const owing = auditedTeachers.filter(({ status }) => status !== 'READY')
  // Serves teacher rows and subject packages alike: a row has either `nama_guru` or `teachers`,
  // and the one it lacks is passed on as undefined.
  const fits = (row: { tingkat: number; nama_mapel: string; nama_guru?: string; teachers?: string[] }) =>
    (!grade || row.tingkat === grade) && mentions(search, row.nama_mapel, row.nama_guru, row.teachers?.join())
  // Follows the filters, unlike the badges: with grade 11 chosen only its teachers are in the
  // text, while the badge still counts all who owe. An empty text disables the copy button.
  const groupText = buildBelumBuatGroupText(owing.filter(fits), location.origin)
  const lists = [
    { id: 'BELUM', label: 'Belum Buat', badge: owing.length },
    { id: 'SIAP', label: 'Sudah Siap', badge: ready.length },
    {
      id: 'PAKET',
      label: 'Paket Mapel',
      badge: `${packages.filter(({ soalCount }) => soalCount).length}/${packages.length}`,
    },
  ]

  // A missing number changes only the notice. The chat link opens all the same, and the reminder
  // is recorded without knowing whether the message was really sent.
  function remind(row: TeacherReadinessRow) {
    const number = toWaNumber(row.no_hp)
    if (number) toast.success(`Membuka WhatsApp untuk ${row.nama_guru} (${number})`)
    else
      toast.error(`Nomor WhatsApp untuk ${row.nama_guru} belum terdaftar di profil guru. Membuka link umum WhatsApp...`)
    window.open(buildWaChatLink(number, reminderOf(row, sender)), '_blank', 'noopener')
    recordCbtNudge(row.id, sender, desk.scope)
  }

  // Both outcomes are handled here, so the button can drop the promise without leaving a rejection
  // uncaught.
  const copy = () =>
    copyText(groupText).then(
      () => toast.success('Daftar disalin, siap ditempel di grup WhatsApp'),
      () => toast.error('Gagal menyalin daftar'),
    )

  return (
    <section className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center gap-2">
        <TabSwitcher aria-label="Kesiapan soal" className="mr-auto" options={lists} value={list} onChange={setList} />
        <div className="w-40">
          <AppInput
            aria-label="Cari guru atau mapel"
            placeholder="Cari guru, mapel..."
            value={search}
            onChange={({ target }) => setSearch(target.value)}
          />
        </div>
        <div className="w-36">
          <Select
            aria-label="Tingkat"
            options={[0, ...desk.grades].map((value) => ({ value, label: value ? `Kelas ${value}` : 'Semua Tingkat' }))}
            value={grade}
            onChange={setGrade}
          />
        </div>
        {list === 'BELUM' && (
          <AppButton variant="outline" disabled={!groupText} onClick={() => void copy()}>
            Salin untuk Grup WA
          </AppButton>
        )}
      </div>
      {list === 'PAKET' ? (
        <CbtPaketMapelList items={packages.filter(fits)} />
      ) : (
        <CbtKesiapanGuruList
          mode={list}
          items={(list === 'BELUM' ? owing : ready).filter(fits)}
          onNudgeWhatsApp={remind}
        />
      )}
    </section>
  )
}

/** This device's reminders, together with those that the server knows of. */
function useNudgeHistory(scope?: string) {
  // Read once at the start, so the first render already has this device's reminders while the
  // server's are on their way.
  const [history, setHistory] = useState(() => getNudgeHistory(scope))
  const { data } = useQuery(cbtQueries.nudges())
  // The listener is added before the sync, so that an event raised during the sync is heard too.
  // The cleanup needs the same `read` function, or listeners would pile up with each new `data` or
  // `scope`.
  useEffect(() => {
    const read = () => setHistory(getNudgeHistory(scope))
    addEventListener('cbt-nudge-updated', read)
    if (data) syncNudgeHistory(data, scope)
    return () => removeEventListener('cbt-nudge-updated', read)
  }, [data, scope])
  return history
}
