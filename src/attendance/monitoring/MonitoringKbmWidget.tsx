/*
 * Shows one day's lesson sessions with counts, filters, paging and the dialogs that act on them.
 * Sessions pass through three stages: the toolbar filter gives `counted`, the filters of the stat
 * cards narrow that to `listed`, and paging cuts `shown` out of it. The statistics read `counted`,
 * the export takes `listed` in full, and the table or cards draw `shown`. Rights and the chosen
 * day together decide which actions a card offers.
 */
import { SearchX } from 'lucide-react'
import { lazy, Suspense, useCallback, useState } from 'react'
import toast from 'react-hot-toast'

import { useKelasOptions } from '@/academic/classes/queries'
import { useJurusanOptions } from '@/academic/majors/queries'
import { useUnifiedKbmSessions } from '@/attendance/class-lessons/writes'
import { canBeOpened, taughtBy, type KbmSessionView } from '@/attendance/lesson/rules'
import { KbmWaBroadcastModal, WhatsAppChatLogView } from '@/communication/whatsapp/embeds'
import { errorText } from '@/core/request'
import { useRights, useRoleFlags } from '@/core/rights'
import { useChosenDay, useToday } from '@/core/useToday'
import { Pagination } from '@/ui/data/Pagination'
import { Modal } from '@/ui/dialog/Modal'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { exportSessions } from './exportSessions'
import { KbmDetailModal } from './KbmDetailModal'
import { KbmFilters, type ToolbarState } from './KbmFilters'
import { KbmMonitoringCard } from './KbmMonitoringCard'
import { KbmSessionTable } from './KbmSessionTable'
import { KbmStatCards } from './KbmStatCards'
import {
  healthScoreOf,
  matchesFilter,
  monitoringStatsOf,
  statusFilters,
  teacherGroupOf,
  type StatusFilter,
  type TeacherGroup,
} from './rules'
import { useRemindTeacher } from './writes'

/**
 * `lazy` requests each of these modules when it is first rendered, so opening the desk does not
 * wait for dialogs that nobody has asked for.
 */
const KejadianKhususPanel = lazy(() => import('./KejadianKhususPanel'))
const RekapSesiKbmPrintModal = lazy(() => import('./RekapSesiKbmPrintModal'))
const TeacherLocatorModal = lazy(() => import('./TeacherLocatorModal'))
const TeacherStatusForm = lazy(() => import('./TeacherStatusForm'))

/**
 * Sessions per page. The slice and the pagination control both read it, so they cannot disagree
 * about where a page ends.
 */
const PAGE = 30

/** The control desk for one teaching day. Leaders (`isExecutive`) remind teachers, but change no status. */
export default function MonitoringKbmWidget({ isExecutive }: { isExecutive?: boolean }) {
  const { user, isKepalaSekolah, isPiketGuru } = useRoleFlags()
  // `manage` counts towards both leading and changing statuses further down.
  const may = useRights({ manage: 'curriculum.manage' }, 'isKurikulum')
  const today = useToday()
  // The day lives in its own hook rather than in `choice`, which is why `choice` omits
  // `targetDate`; the two are joined again in `filter`.
  const [tanggal, chooseDay] = useChosenDay()
  const [choice, setChoice] = useState<Omit<ToolbarState, 'targetDate'>>({
    searchTerm: '',
    selectedJurusanId: 'ALL',
    selectedKelasId: 'ALL',
    sessionCategoryFilter: 'KBM',
    viewMode: 'LIST',
  })
  const [statusFilter, setStatusFilter] = useState<StatusFilter>('ALL')
  const [teacherStatusFilter, setTeacherStatusFilter] = useState<TeacherGroup | 'ALL'>('ALL')
  // One value for five dialogs, so at most one of them is open at a time. The detail and status
  // dialogs hold a session instead of a name and have state of their own.
  const [dialog, open] = useState<'print' | 'pjj' | 'broadcast' | 'chats' | 'locator'>()
  const [selected, select] = useState<KbmSessionView>()
  const [changed, changeStatusOf] = useState<KbmSessionView>()
  const [expanded, setExpanded] = useState<Record<string, boolean>>({})
  // The updater reads the latest map from its argument, so the callback needs no dependencies and
  // keeps one identity across renders. An id not yet in the map counts as collapsed, and its first
  // toggle expands it.
  const toggle = useCallback((id: string) => setExpanded((all) => ({ ...all, [id]: !all[id] })), [])
  const filter = { ...choice, targetDate: tanggal }
  const { viewMode } = filter
  const { query, sessions } = useUnifiedKbmSessions({ tanggal })
  // Gates more than display: reminders are offered for today only, and a session that is still
  // virtual can have its teacher's status changed only today.
  const isToday = tanggal === today
  // A class that has been closed since had lessons then.
  const kelasId = choice.selectedKelasId === 'ALL' ? undefined : choice.selectedKelasId
  const classes = useKelasOptions({ onlyActive: isToday, named: kelasId })
  const majors = useJurusanOptions()
  const isLeader = may.manage || !!isKepalaSekolah
  // `isExecutive` overrides every other right here but leaves `isLeader` alone. A head shown the
  // desk in that mode may therefore send reminders and open the leader dialogs, yet gets no status
  // action. A teacher on `isPiketGuru` duty without `manage` gets both card actions, but not the
  // leader dialogs.
  const mayChange = !isExecutive && (may.manage || !!isPiketGuru)
  const sender = { senderRole: isExecutive ? 'KEPALA_SEKOLAH' : 'KURIKULUM', senderName: user?.full_name ?? '' }
  const remind = useRowAction<KbmSessionView>(useRemindTeacher(sender), (item) => ({
    title: 'Kirim pengingat WhatsApp?',
    description: `${taughtBy(item)} diingatkan untuk masuk ke kelas ${item.kelas_nama}.`,
    confirmText: 'Kirim',
  }))

  // A session does not carry its major here, so it is looked up through the class. The result is
  // undefined while the classes are loading or when the class is not in the list.
  const majorOf = ({ kelas_id }: KbmSessionView) => classes.rawList.find(({ id }) => id === kelas_id)?.jurusan_id
  // Kept apart from `listed` so that choosing a stat card does not change the numbers on the cards
  // themselves.
  const counted = sessions.filter((item) => matchesFilter(item, filter, majorOf(item)))
  // A session must pass both card filters. The array test succeeds when the teacher filter is
  // 'ALL' or equals the session's own group.
  const listed = counted.filter(
    (item) => statusFilters[statusFilter](item) && ['ALL', teacherGroupOf(item)].includes(teacherStatusFilter),
  )
  // Identifies the current combination of day, toolbar choices and card filters. The view mode is
  // part of it, so switching between list, grid and table also changes the key.
  const listKey = JSON.stringify([filter, statusFilter, teacherStatusFilter])
  // The page is stored with the key it was chosen under. When the key differs, the page falls back
  // to 1 without an effect to reset it; returning to the earlier filters before paging again
  // brings the old page back.
  const [paging, setPaging] = useState({ listKey, page: 1 })
  const totalPages = Math.ceil(listed.length / PAGE)
  // The clamp covers a refetch that shortens the list: page 3 of 65 sessions shows items 61 to 65,
  // but with 40 left it becomes page 2. An empty list has 0 pages, and the outer `Math.max` still
  // yields 1.
  const currentPage = paging.listKey === listKey ? Math.max(1, Math.min(paging.page, totalPages)) : 1
  const shown = listed.slice((currentPage - 1) * PAGE, currentPage * PAGE)
  const close = () => open(undefined)
  return (
    <div className="grid grid-cols-1 gap-3 lg:gap-4">
      {query.data && (
        <KbmStatCards
          stats={monitoringStatsOf(counted)}
          healthScore={healthScoreOf(counted)}
          {...{ statusFilter, setStatusFilter, teacherStatusFilter, setTeacherStatusFilter }}
        />
      )}
      <Card>
        <KbmFilters
          filter={filter}
          onChange={({ targetDate, ...changes }) => {
            // A cleared date is ignored, so the desk always keeps a day to query. The other
            // changes are merged into `choice` without `targetDate`.
            if (targetDate) chooseDay(targetDate)
            setChoice((before) => ({ ...before, ...changes }))
          }}
          jurusanOptions={majors.options}
          kelasOptions={classes.options.filter(({ raw }) => ['ALL', raw.jurusan_id].includes(filter.selectedJurusanId))}
          isLoading={query.isFetching}
          refetchSessions={() => void query.refetch()}
          handleExport={() =>
            void exportSessions(listed, tanggal).catch((error: unknown) => toast.error(errorText(error)))
          }
          onOpenPrint={() => open('print')}
          onOpenLocator={() => open('locator')}
          {...(isLeader && {
            // These three handlers reach the toolbar only for leaders; spreading `false` adds no
            // props for anyone else.
            onOpenPjjSwitch: () => open('pjj'),
            onOpenWaBroadcast: () => open('broadcast'),
            onOpenChatLog: () => open('chats'),
          })}
        />
        {!query.data && <Reading query={query} name="Sesi KBM" />}
        {query.isRefetchError && (
          <AppAlert variant="warning" className="m-3">
            Sesi gagal diperbarui. Yang tampil adalah data terakhir.
          </AppAlert>
        )}
        {query.data && !listed.length && (
          <Notice icon={SearchX} title="Tidak ada sesi" text="Tidak ada sesi pada tanggal dan saringan ini." />
        )}
        {viewMode === 'TABLE' && shown.length > 0 && <KbmSessionTable sessions={shown} onSelectSession={select} />}
        {viewMode !== 'TABLE' && (
          <Suspense fallback={<Spinner />}>
            <div
              className={
                viewMode === 'GRID' ? '-mr-px grid grid-cols-1 *:border-r *:border-b xl:grid-cols-2' : 'divide-y'
              }
            >
              {shown.map((session) => (
                <KbmMonitoringCard
                  key={session.id}
                  session={session}
                  isExpanded={!!expanded[session.id]}
                  onToggleExpand={toggle}
                  onSendWaReminder={
                    (isLeader || mayChange) && isToday && (canBeOpened(session) || session.isLive)
                      ? remind.run
                      : undefined
                  }
                  // A lesson that nobody has opened has no date in its id: the school takes it for today's.
                  onChangeStatus={
                    mayChange && session.guru_id && (isToday || !session.is_virtual) ? changeStatusOf : undefined
                  }
                />
              ))}
            </div>
          </Suspense>
        )}
        {totalPages > 1 && (
          <Pagination
            {...{ currentPage, totalPages }}
            total={listed.length}
            itemsPerPage={PAGE}
            onPageChange={(page) => setPaging({ listKey, page })}
          />
        )}
      </Card>
      <OnDemand>
        {selected && <KbmDetailModal selectedSesi={selected} onClose={() => select(undefined)} />}
        {changed && <TeacherStatusForm item={changed} onClose={() => changeStatusOf(undefined)} />}
        {dialog === 'print' && <RekapSesiKbmPrintModal tanggal={tanggal} onClose={close} />}
        {dialog === 'broadcast' && <KbmWaBroadcastModal tanggal={tanggal} onClose={close} />}
        {dialog === 'locator' && <TeacherLocatorModal onClose={close} />}
        {dialog === 'pjj' && (
          <Modal title="Saklar Mode PJJ & Kejadian Khusus" size="2xl" onClose={close}>
            <KejadianKhususPanel tanggal={tanggal} />
          </Modal>
        )}
        {dialog === 'chats' && (
          <Modal title="Log Percakapan Chatbot" size="5xl" onClose={close}>
            <WhatsAppChatLogView />
          </Modal>
        )}
      </OnDemand>
    </div>
  )
}
