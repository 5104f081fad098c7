/*
 * Shows how far the question banks of a desk are ready, under four tabs: teachers who still owe
 * questions, teachers who are done, subject packages and a class matrix. Phone numbers and the
 * nudge history go with the desk into auditSoalReadiness, whose result feeds the lists and their
 * badges. Grade and search are held here and narrow the lists but not the badges. The rows'
 * buttons come back as callbacks that open one dialog at a time or send a WhatsApp reminder.
 */
import { useQuery } from '@tanstack/react-query'
import { ClipboardList, Copy } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import toast from 'react-hot-toast'

import { useIsMobile } from '@/core/breakpoints'
import { copyText } from '@/core/clipboard'
import { defaultServer } from '@/core/platform'
import { mentions } from '@/core/search'
import { useAuthStore } from '@/core/session'
import type { BankPreset } from '@/exams/banks/rules'
import { toRomanTingkat } from '@/exams/exam-kinds/rules'
import { cbtQueries } from '@/exams/queries'
import { openReminder, useNudgeHistory } from '@/exams/reminders'
import type { BankSoal } from '@/exams/rules'
import { recordCbtNudge } from '@/exams/state'
import { guruQueries } from '@/teachers/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { auditSoalReadiness, buildBelumBuatGroupText, reminderOf, type TeacherReadinessRow } from './readiness'
import { CbtKesiapanGuruList, CbtPaketMapelList } from './ReadinessLists'
import type { Desk } from './rules'

/**
 * Loaded when first rendered, so the dialogs and the matrix cost nothing until somebody opens
 * them.
 */
const CbtBankSoalFormModal = lazy(() => import('@/exams/banks/CbtBankSoalFormModal'))
const DeskMatrix = lazy(() => import('@/exams/coverage/DeskMatrix'))
const CbtSoalList = lazy(() => import('@/exams/questions/CbtSoalList'))

/**
 * An existing bank is opened for its questions or for editing. A new one has no bank yet and
 * carries the values to start from instead.
 */
type Dialog = { name: 'questions' | 'edit'; bank: BankSoal } | { name: 'create'; preset: BankPreset }

export default function CbtKesiapanSoalPanel({ desk }: { desk: Desk }) {
  const isMobile = useIsMobile()
  // The || also replaces an empty name, so a reminder still has a sender.
  const sender = useAuthStore((state) => state.user?.full_name) || 'Panitia CBT'
  const staff = useQuery(guruQueries.whole({ jenis_ptk: 'ALL' }))
  // The panel waits for the staff alone. Until the nudges arrive their data is undefined, and the
  // marks on reminded teachers follow later.
  const history = useNudgeHistory(useQuery(cbtQueries.nudges()).data, desk.scope)
  const [list, setList] = useState('BELUM')
  const [grade, setGrade] = useState(0)
  const [search, setSearch] = useState('')
  const [dialog, open] = useState<Dialog>()
  const onClose = () => open(undefined)
  // Must stay below the hooks, because React needs the same hooks in the same order on each
  // render.
  if (!staff.data) return <Reading query={staff} name="Data guru" />

  const phones = Object.fromEntries(staff.data.map(({ id, no_hp }) => [id, no_hp]))
  const { auditedTeachers, mapelPaketTeoriList: packages } = auditSoalReadiness(desk, phones, history)
  const ready = auditedTeachers.filter(({ status }) => status === 'READY')
  // Anything but READY is owed, so a bank without questions counts here just like a missing one.
  const owing = auditedTeachers.filter(({ status }) => status !== 'READY')
  // Takes teacher rows and package rows alike, hence the optional names. Grade 0 lets every grade
  // through; otherwise a row must match both the grade and the search.
  const fits = (row: { tingkat: number; nama_mapel: string; nama_guru?: string; teachers?: string[] }) =>
    (!grade || row.tingkat === grade) && mentions(search, row.nama_mapel, row.nama_guru, row.teachers?.join())
  // Follows the grade and search on screen, so the list can be copied for one grade. When it comes
  // out empty the copy button is disabled.
  const groupText = buildBelumBuatGroupText(owing.filter(fits), loginAddress())
  // Badges are counted before the filter. With 12 packages of which 9 have questions, the third
  // reads 9/12.
  const lists = [
    { id: 'BELUM', label: 'Belum Buat', badge: owing.length },
    { id: 'SIAP', label: 'Sudah Siap', badge: ready.length },
    {
      id: 'PAKET',
      label: 'Paket Mapel',
      badge: `${packages.filter(({ soalCount }) => soalCount).length}/${packages.length}`,
    },
    { id: 'MATRIKS', label: 'Matriks Rombel' },
  ]
  const isMatrix = list === 'MATRIKS'
  // The matrix has no choice for all grades, so 0 becomes the desk's first grade there, or 10 if
  // the desk has none. The state itself stays 0: with grades 11 and 12 the matrix shows 11, and
  // going back to a list shows all grades again.
  const shownGrade = grade || (isMatrix ? (desk.grades[0] ?? 10) : 0)
  const bankActions = {
    onPeriksaButir: (bank: BankSoal) => open({ name: 'questions', bank }),
    onEditBank: (bank: BankSoal) => open({ name: 'edit', bank }),
  }
  // Both lists call this with their own rows. The preset wants the grade as a Roman numeral, while
  // the rows hold a number.
  const create = (row: { guru_id: string; mapel_id: string; tingkat: number; major?: string }) =>
    open({
      name: 'create',
      preset: {
        mode: 'TERPUSAT_MASSAL',
        guruId: row.guru_id,
        mapelId: row.mapel_id,
        tingkat: toRomanTingkat(row.tingkat),
        jurusan: row.major,
      },
    })

  function remind(row: TeacherReadinessRow) {
    const unknown = 'belum terdaftar di profil guru. Membuka link umum WhatsApp...'
    // The nudge is recorded as soon as this call returns. It marks that a reminder was opened, not
    // that a message was delivered.
    openReminder(row.nama_guru, row.no_hp, reminderOf(row, sender), unknown)
    recordCbtNudge(row.id, sender, desk.scope)
  }

  // Success and failure are both handled in the one then, so the button can drop the promise
  // without an unhandled rejection.
  const copy = () =>
    copyText(groupText).then(
      () => toast.success('Daftar disalin, siap ditempel di grup WhatsApp'),
      () => toast.error('Gagal menyalin daftar'),
    )

  // The matrix and the packages are chosen before the test for teachers, so they can be seen even
  // when no teacher is assigned. That test looks at the unfiltered teachers: a search without a
  // match shows the list's own empty message, not the notice.
  return (
    <section className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center gap-2">
        <TabSwitcher aria-label="Kesiapan soal" className="mr-auto" options={lists} value={list} onChange={setList} />
        <div className="flex min-w-0 gap-2 max-md:w-full">
          <AppInput
            className="min-w-0 md:w-40"
            aria-label="Cari guru atau mapel"
            placeholder="Cari guru, mapel..."
            hidden={isMatrix}
            value={search}
            onChange={({ target }) => setSearch(target.value)}
          />
          <Select
            className="w-36 shrink-0 max-md:w-32"
            aria-label="Tingkat"
            options={(isMatrix ? desk.grades : [0, ...desk.grades]).map((value) => ({
              value,
              label: value ? `Kelas ${value}` : isMobile ? 'Semua' : 'Semua Tingkat',
            }))}
            value={shownGrade}
            onChange={setGrade}
          />
          {list === 'BELUM' && (
            <AppButton
              variant="outline"
              aria-label="Salin untuk Grup WA"
              disabled={!groupText}
              onClick={() => void copy()}
            >
              <Copy aria-hidden /> <span className="max-md:hidden">Salin untuk Grup WA</span>
            </AppButton>
          )}
        </div>
      </div>
      {isMatrix ? (
        <Suspense fallback={<Spinner />}>
          <DeskMatrix tingkat={shownGrade} {...{ desk, phones, history, sender }} />
        </Suspense>
      ) : list === 'PAKET' ? (
        <CbtPaketMapelList items={packages.filter(fits)} {...bankActions} onCreateForMapel={create} />
      ) : !auditedTeachers.length ? (
        <Notice
          icon={ClipboardList}
          title="Belum ada penugasan guru"
          text="Kesiapan soal dihitung dari penugasan guru mata pelajaran pada tingkat yang diujikan."
        />
      ) : (
        <CbtKesiapanGuruList
          mode={list}
          items={(list === 'BELUM' ? owing : ready).filter(fits)}
          {...bankActions}
          onNudgeWhatsApp={remind}
          onCreateForTarget={create}
        />
      )}
      <OnDemand>
        {dialog?.name === 'questions' && <CbtSoalList bank={dialog.bank} onClose={onClose} />}
        {dialog?.name === 'edit' && <CbtBankSoalFormModal bank={dialog.bank} onClose={onClose} />}
        {dialog?.name === 'create' && <CbtBankSoalFormModal preset={dialog.preset} onClose={onClose} />}
      </OnDemand>
    </section>
  )
}

/** Where teachers sign in. The phone app and a developer's machine have no address of their own to tell. */
function loginAddress() {
  // An empty hostname belongs to a page that was not loaded from a web host.
  if (!['', 'localhost', '127.0.0.1'].includes(location.hostname)) return location.origin
  const stored = localStorage.getItem('tenant_domain') || defaultServer
  return /^https?:/.test(stored) ? stored : `https://${stored}`
}
