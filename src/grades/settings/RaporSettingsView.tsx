/*
 * Brings together the settings that report cards need: issue dates by year, the order of subjects
 * and the P5 team, one tab each. It reads the summary of all years and hands it to the table; a
 * row picked there is kept in `edited`, which opens the dialog for that year. The same content
 * serves as a page, inside another screen or in a dialog, and that form decides where the open tab
 * is kept. The right to change things is settled here once and passed down to the tabs.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { RefreshCw, X } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import { useSearchParams } from 'react-router'

import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { useIsMobile } from '@/core/breakpoints'
import { useIsReader, useRoleFlags } from '@/core/rights'
import { raporQueries } from '@/grades/queries'
import { readsReportSettings } from '@/grades/readers'
import { blankRaporSettings, type RaporYearSettings } from '@/grades/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { KeptTab } from '@/ui/controls/KeptTab'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { RaporSettingsRekapTable } from './RaporSettingsRekapTable'

/**
 * `lazy` takes the default export of a module, so these three must keep theirs.
 */
const RaporP5TeamPanel = lazy(() => import('@/grades/p5/RaporP5TeamPanel'))
const RaporYearConfigModal = lazy(() => import('./RaporYearConfigModal'))
const RaporMapelOrderingPanel = lazy(() => import('./RaporMapelOrderingPanel'))

/**
 * `as const` keeps the ids as literals, from which `Tab` is derived; a new tab needs its entry
 * here and its content below.
 */
const tabs = [
  { id: 'slot_titimangsa', short: '📅 Titimangsa Slot', long: '📅 Slot Titimangsa per Tahun Pelajaran' },
  { id: 'urutan_mapel', short: '📚 Urutan Mapel', long: '📚 Urutan & Kelompok Mapel Rapor' },
  { id: 'tim_p5', short: '👥 Tim P5', long: '👥 Tim Fasilitator Projek P5' },
] as const
type Tab = (typeof tabs)[number]['id']

/**
 * Accepts "p5" as a second name for the team tab. Null or an unknown name gives undefined, so that
 * the caller can fall back.
 */
const tabNamed = (name: string | null) => tabs.find(({ id }) => id === (name === 'p5' ? 'tim_p5' : name))?.id

type Props = {
  tahunPelajaranId?: string
  semesterId?: string
  /** Stands in a dialog: the address is left alone. */
  isModal?: boolean
  /** Stands in another screen, which has the header and the `tab` in the address. */
  hideLayout?: boolean
  readOnly?: boolean
  /**
   * Used when neither the address nor the dialog's own state names a known tab.
   */
  defaultTab?: Tab | 'p5'
  /**
   * Without it a dialog shows no close button in its header.
   */
  onClose?: () => void
}

const title = 'Pengaturan Dokumen & Titimangsa Rapor'

/** What report cards need besides the grades. */
export default function RaporSettingsView(props: Props) {
  const { tahunPelajaranId, semesterId, isModal, hideLayout, readOnly, defaultTab = 'slot_titimangsa', onClose } = props
  const { isAdmin, isKurikulum, isKepsek, isTuHead, canAny } = useRoleFlags()
  const canView = useIsReader(readsReportSettings)
  const hasRight = canAny(['academic.manage.academic', 'dashboard.view.kepsek', 'core.sekolah.update.profile'])
  // `readOnly` outweighs every role and right; otherwise one role or one of the listed rights is
  // enough.
  const canManage = !readOnly && (isAdmin || isKurikulum || isKepsek || isTuHead || hasRight)
  const isMobile = useIsMobile()

  const [query, setQuery] = useSearchParams()
  const param = hideLayout ? 'rapor_tab' : 'tab'
  // Starts from the address but does not follow it afterwards; it is read only in a dialog.
  const [ownTab, setOwnTab] = useState(tabNamed(query.get(param)))
  // An unknown tab name in the address ends at the default tab instead of an empty screen.
  const tab = (isModal ? ownTab : tabNamed(query.get(param))) ?? tabNamed(defaultTab)
  // The other parameters are copied, as setting the query replaces all of it. `replace` keeps tab
  // changes out of the history, so that Back leaves the screen.
  const changeTab = (id: Tab) =>
    isModal ? setOwnTab(id) : setQuery({ ...Object.fromEntries(query), [param]: id }, { replace: true })

  const years = useTahunPelajaranOptions()
  // An empty id counts as none and gives way to the active year. The team tab gets the id as it
  // was passed in, without this fallback.
  const yearId = tahunPelajaranId || years.activeYear?.id
  const summary = useQuery(raporQueries.settingsSummary())
  // Stands in when the summary was read but is empty, so that each known year still has a row to
  // edit. While the summary is unread or has failed with nothing stored, `rows` stays undefined
  // and the table shows that state.
  const unset = years.rawList.map(({ id, tahun }) => ({
    ...blankRaporSettings,
    tahun_pelajaran_id: id,
    tahun_ajaran: tahun,
    is_active: id === yearId,
  }))
  // After a failed read nothing is known, and saving would overwrite what is stored.
  const rows = summary.data && (summary.data.length ? summary.data : unset)
  // The row under edit; undefined means that the dialog is closed.
  const [edited, edit] = useState<RaporYearSettings>()

  // Shared by the button in the header and the small one beside the count, of which only one is
  // shown, depending on `hideLayout`. Both are disabled while a read is running.
  const refresh = { disabled: summary.isFetching, onClick: () => void summary.refetch() }
  const turning = clsx(summary.isFetching && '[&_svg]:animate-spin')
  // The ordering tab is told through `isOpen` whether it is open, whereas the other two are
  // rendered only while they are chosen. The year dialog stands outside the tabs and depends on
  // `edited` alone.
  const content = (
    <div className="grid gap-2 *:min-w-0 lg:gap-3">
      {!hideLayout && (
        <header className="flex items-center gap-2 px-gutter max-lg:pt-2 lg:px-0">
          <div className="grow">
            {isModal && <h2 className="text-lg font-semibold">{title}</h2>}
            <p className="text-sm text-muted max-sm:line-clamp-2">
              Pusat konfigurasi resmi tempat terbit, titimangsa semester ganjil/genap, pejabat penandatangan, dan format
              blanko rapor per tahun pelajaran.
            </p>
          </div>
          <AppButton variant="outline" className={turning} {...refresh}>
            <RefreshCw aria-hidden /> Refresh
          </AppButton>
          {isModal && onClose && <IconButton label="Tutup" icon={X} onClick={onClose} />}
        </header>
      )}
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1 max-lg:px-gutter">
        <TabSwitcher
          aria-label="Pengaturan rapor"
          options={tabs.map(({ id, short, long }) => ({ id, label: isMobile ? short : long }))}
          activeTab={tab}
          onChange={changeTab}
        />
        {tab === 'slot_titimangsa' && rows && (
          <div className="ml-auto flex items-center gap-1.5 text-sm">
            <span className="text-muted">Status Konfigurasi:</span>
            <strong>{`${rows.filter(({ is_configured }) => is_configured).length} / ${rows.length} Slot Siap`}</strong>
            {hideLayout && (
              <IconButton small label="Segarkan data slot rapor" icon={RefreshCw} className={turning} {...refresh} />
            )}
          </div>
        )}
      </div>
      {tab === 'slot_titimangsa' && (
        <>
          {/* On a phone the years come first. */}
          <AppAlert size="sm" variant="info" className="max-lg:order-1 max-lg:mx-gutter">
            <strong>Arsitektur Slot per Tahun Ajaran: </strong>
            Setiap tahun pelajaran memiliki slot tanggal rapor resmi tersendiri. Klik tombol{' '}
            <strong>`[Atur Slot]`</strong> pada baris angkatan untuk memperbarui titimangsa Ganjil/Genap, nama kepala
            sekolah, atau format cetak tanpa harus mengubah filter global sekolah.
          </AppAlert>
          <Card>
            <RaporSettingsRekapTable
              rows={rows}
              summary={summary}
              activeTahunAjaran={years.activeYear?.tahun}
              canManage={canManage}
              onEditSlot={edit}
            />
          </Card>
        </>
      )}
      <Suspense fallback={<Spinner />}>
        <KeptTab isOpen={tab === 'urutan_mapel'}>
          <RaporMapelOrderingPanel tahunPelajaranId={yearId} canManage={canManage} />
        </KeptTab>
        {tab === 'tim_p5' && (
          <RaporP5TeamPanel tahunPelajaranId={tahunPelajaranId} semesterId={semesterId} canManage={canManage} />
        )}
      </Suspense>
      <OnDemand>{edited && <RaporYearConfigModal yearRow={edited} onClose={() => edit(undefined)} />}</OnDemand>
    </div>
  )
  // The page frame, with its title and its check of the right to view, belongs to the stand-alone
  // form; in a dialog the content draws the title itself.
  if (hideLayout || isModal) return content
  return (
    <AcademicPageLayout title={title} hardeningModuleKey="rapor_settings" canView={canView}>
      {content}
    </AcademicPageLayout>
  )
}
