/*
 * Lets the gateway's configuration be edited across several tabs as one draft. The outer component
 * waits for the stored settings and then mounts `Settings`, which fills gaps with defaults, checks
 * the whole draft on submit and saves it. The draft, the trial and the state of the link live
 * above the tabs, because a form is unmounted as soon as another tab is shown. The groups tab
 * stands apart: it reads and saves its own setting.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { Newspaper, Save } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import toast from 'react-hot-toast'
import { Link } from 'react-router'

import { readAnew } from '@/core/cache'
import { errorText } from '@/core/request'
import { DailyExecutiveBriefingModal } from '@/dashboards/briefing/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { useConfirm } from '@/ui/dialog/Confirm'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { useSharedEdits } from '@/ui/form/useSharedEdits'

import { whatsappApi } from './api'
import {
  collectFieldErrors,
  testNumberSchema,
  whatsappConfigSchema,
  withDefaults,
  type FieldErrors,
} from './configRules'
import { whatsappQueries } from './queries'
import { LOCAL_PROVIDER, type WhatsappConfig } from './rules'
import { useSaveWhatsappConfig, useWhatsappLinking } from './writes'

/**
 * Each tab's code is fetched when the tab is first shown, with the `Suspense` below covering the
 * wait. The trial form imports a type from this module, which is erased and so makes no circle at
 * run time.
 */
const WhatsappConnectionForm = lazy(() => import('./WhatsappConnectionForm'))
const WhatsappTemplateForm = lazy(() => import('./WhatsappTemplateForm'))
const WhatsappTrialForm = lazy(() => import('./WhatsappTrialForm'))
const WhatsappGroupsTab = lazy(() => import('./WhatsappGroupsTab'))

/**
 * `as const` keeps the ids as literals, from which the state below takes its type: a tab that is
 * not listed here cannot be set.
 */
const tabs = [
  { id: 'connection', label: 'Koneksi' },
  { id: 'templates', label: 'Template' },
  { id: 'groups', label: 'Grup' },
  { id: 'trial', label: 'Uji Coba' },
] as const

const relatedPages = {
  '/notifications/wa-health': 'Kondisi gateway',
  '/notifications/wa-onboarding': 'Sapaan WA Bot',
  '/notifications/wa-chat-logs': 'Log chatbot',
  '/notifications/subscriptions': 'Perangkat orang tua',
}

/** How the school sends by WhatsApp. Nothing is changed over settings that have not been read. */
export default function WhatsappSettingsView() {
  const stored = useQuery(whatsappQueries.config())
  // Tested against undefined and not for truth: null is a real answer, from a school that has
  // never saved a configuration, and must go on to the form with the defaults.
  if (stored.data === undefined) return <Reading query={stored} name="Konfigurasi WhatsApp" />
  return <Settings stored={stored.data} />
}

function Settings({ stored }: { stored: Partial<WhatsappConfig> | null }) {
  const [tab, setTab] = useState<(typeof tabs)[number]['id']>('connection')
  const [errors, setErrors] = useState<FieldErrors>({})
  const [isBriefing, setBriefing] = useState(false)
  const save = useSaveWhatsappConfig()
  // `withDefaults` turns a partial configuration, or null, into a full one, so the forms can read
  // each field without a fallback of their own.
  const {
    value: config,
    isChanged,
    isSaving,
    ...draft
  } = useSharedEdits(stored, withDefaults, {
    readAgain: () => readAnew(whatsappQueries.config()),
    isPending: save.isPending,
  })
  const trial = useTrial()
  // Follows the draft and not the stored provider: picking the local gateway starts the query for
  // its link before anything has been saved.
  const local = useLocalGateway(config.provider_name === LOCAL_PROVIDER)

  // Clears errors only for the fields in the change. With errors on `api_url` and `api_token`, a
  // change of `api_url` leaves the one on `api_token` standing until that field is edited or the
  // next submit checks everything again.
  function onConfigChange(change: Partial<WhatsappConfig>) {
    draft.change(change)
    setErrors(Object.fromEntries(Object.entries(errors).filter(([field]) => !(field in change))))
  }

  // Checks the whole draft, including fields on tabs that are not open. Setting the errors before
  // branching also clears old ones when nothing is found.
  function submit() {
    const found = collectFieldErrors(whatsappConfigSchema.safeParse(config))
    const [first] = Object.entries(found)
    setErrors(found)
    // `onStored` is called only when the mutation succeeds, so a failed save is not reported to
    // the draft as stored. The arrow around it keeps the mutation's own arguments away from it.
    if (!first) return void draft.save((whole, onStored) => save.mutate(whole, { onSuccess: () => onStored() }))
    // The field may belong to the kind of gateway that is not shown.
    toast.error(`Belum tersimpan: ${first[1]}`)
    // The tab is picked by the field's name: `template_absen_masuk` opens the templates, `api_url`
    // the connection. A new field has to keep to that prefix, or this line must learn about it.
    setTab(first[0].startsWith('template') ? 'templates' : 'connection')
  }

  const form = { config, errors, onConfigChange }
  // The bar with the save button is left out on the groups tab, whose choice is saved at once, but
  // it returns there while the draft has unsaved changes. The trial gets the stored provider
  // beside the draft, to tell whether the two differ. The briefing is mounted only while it is
  // open.
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-4">
      <div className="flex flex-wrap items-center justify-between gap-2 max-lg:px-gutter max-lg:pt-2 max-sm:*:grow">
        <TabSwitcher aria-label="Pengaturan WhatsApp" options={tabs} activeTab={tab} onChange={setTab} />
        <AppButton variant="outline" onClick={() => setBriefing(true)}>
          <Newspaper aria-hidden /> Ringkasan Harian WA
        </AppButton>
      </div>
      <Suspense fallback={<Spinner />}>
        {tab === 'connection' && <WhatsappConnectionForm {...form} local={local} />}
        {tab === 'templates' && <WhatsappTemplateForm {...form} />}
        {tab === 'groups' && <WhatsappGroupsTab />}
        {tab === 'trial' && <WhatsappTrialForm config={config} dbProviderName={stored?.provider_name} {...trial} />}
      </Suspense>
      {(tab !== 'groups' || isChanged) && (
        <div className="flex flex-wrap items-center justify-end gap-x-4 gap-y-2 max-lg:px-gutter max-lg:pb-2">
          {save.error && (
            <AppAlert variant="destructive" className="basis-full">
              {errorText(save.error, 'Gagal menyimpan konfigurasi WhatsApp.')}
            </AppAlert>
          )}
          {isChanged && <p className="text-sm text-warning-ink">Ada perubahan yang belum disimpan.</p>}
          <AppButton className="max-sm:w-full" isLoading={isSaving} onClick={submit}>
            {!isSaving && <Save aria-hidden />} Simpan Konfigurasi WhatsApp
          </AppButton>
        </div>
      )}
      <nav
        aria-label="Halaman WhatsApp lainnya"
        className="flex flex-wrap gap-x-5 gap-y-2 border-t py-3 text-base max-lg:px-gutter"
      >
        {Object.entries(relatedPages).map(([path, name]) => (
          <Link key={path} to={path} className="target text-work-ink hover:underline">
            {name}
          </Link>
        ))}
      </nav>
      {isBriefing && (
        <OnDemand>
          <DailyExecutiveBriefingModal onClose={() => setBriefing(false)} />
        </OnDemand>
      )}
    </div>
  )
}

export type LocalGateway = ReturnType<typeof useLocalGateway>

/**
 * With another provider chosen the link is not queried, but the hook still runs, as the rules of
 * hooks demand; only `enabled` changes.
 */
function useLocalGateway(isChosen: boolean) {
  const link = useQuery({ ...whatsappQueries.link('GATEWAY'), enabled: isChosen })
  const { connect, disconnect } = useWhatsappLinking('GATEWAY')
  const confirm = useConfirm()
  // Asks for consent only when the last known status is `connected`, since only then would
  // messages stop. For any other status, or one not yet read, the left side is already true and
  // the link is dropped without a question.
  async function unlink() {
    const isAgreed =
      link.data?.status !== 'connected' ||
      (await confirm({
        title: 'Putuskan nomor sekolah?',
        description: 'Semua pesan atas nama sekolah berhenti sampai nomor ditautkan kembali dengan kode QR.',
        confirmText: 'Putuskan',
        style: 'danger',
      }))
    if (isAgreed) disconnect.mutate()
  }
  return {
    link,
    isBusy: connect.isPending || disconnect.isPending,
    // Wrapped, so that a click's event does not end up in the mutation as its variables.
    onConnect: () => connect.mutate(),
    onDisconnect: () => void unlink(),
  }
}

/**
 * Taken from the hook's result, so the props of the trial form follow when the hook changes.
 */
export type Trial = ReturnType<typeof useTrial>

/** Kept by the screen, so that number and result outlast a look at another tab. */
function useTrial() {
  // The setter already bears the name of the form's prop, which lets the whole result be spread
  // onto the form.
  const [testNumber, onTestNumberChange] = useState('')
  const [errors, setErrors] = useState<FieldErrors>({})
  const { mutate, data, error, isPending: testing } = useMutation({ mutationFn: whatsappApi.sendWhatsappTest })
  // A number that breaks the rules is not sent. The result of an earlier trial then stays on
  // screen, because only a new `mutate` resets it.
  function onTest() {
    const found = collectFieldErrors(testNumberSchema.safeParse({ phone: testNumber }))
    setErrors(found)
    if (!found.phone) mutate(testNumber)
  }
  // Three outcomes: an error gives a failure, an answer gives a success, and neither gives a falsy
  // value for which the form shows no result. `||` also replaces an empty message from the server,
  // where `??` would show it blank.
  const testResult = error
    ? { success: false, message: errorText(error, 'Pesan uji coba gagal dikirim.') }
    : data && { success: true, message: data.message || 'Pesan uji coba terkirim.' }
  return { testNumber, onTestNumberChange, onTest, testing, testResult, errors }
}
