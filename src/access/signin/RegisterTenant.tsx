/*
 * Shows the two ways to bring a school in: a registration form and a restore from a backup. Before
 * either appears, `usePreset` asks the server whether it serves a single school. The answer
 * prefills the form, leaves it empty, or sends the visitor to the login page if that school is
 * already registered. A loading indicator fills the gap until this is settled.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import toast from 'react-hot-toast'
import { useNavigate } from 'react-router'

import { errorText } from '@/core/request'
import { systemConfigQuery } from '@/core/systemConfig'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

import { signinApi, type RegistrationPreset } from './api'
import { AuthFrame } from './AuthFrame'
import { LoginLink } from './LoginLink'
import { RegisterSchool } from './RegisterSchool'
import { RestoreSchool } from './RestoreSchool'

/**
 * The constant ids give `Ways` the type of its state, so a new entry here also widens what `way`
 * may hold.
 */
const ways = [
  { id: 'new', label: 'Sekolah baru' },
  { id: 'bundle', label: 'Dari berkas cadangan' },
] as const

/** Where a school comes to the platform: with nothing but its name, or with all it had elsewhere. */
export default function RegisterTenant() {
  const preset = usePreset()
  const { data: config } = useQuery(systemConfigQuery())
  return (
    <AuthFrame title="Daftarkan Sekolah" className="max-w-3xl">
      <div className="grid gap-5 px-5 py-6 sm:px-10 sm:py-8">
        <div>
          <h1 className="text-xl font-semibold">Daftarkan sekolah Anda</h1>
          <p className="text-base text-muted">
            Buat ruang kerja sekolah di {config?.app_name || 'Sistem Absensi'} beserta akun administrator pertamanya.
          </p>
        </div>
        {preset === 'asking' ? <LoadingIndicator size="lg" className="min-h-96" /> : <Ways preset={preset} />}
        <LoginLink>Sudah terdaftar? Masuk</LoginLink>
      </div>
    </AuthFrame>
  )
}

/**
 * Mounted only after the preset is settled, because `RegisterSchool` takes its starting values
 * once and would miss a later preset.
 */
function Ways({ preset }: { preset?: RegistrationPreset }) {
  const [way, go] = useState<(typeof ways)[number]['id']>('new')
  return (
    <>
      <TabSwitcher options={ways} activeTab={way} onChange={go} aria-label="Cara mendaftar" />
      {/* Both stay, so that nothing typed is lost on the way to the other. */}
      <div hidden={way !== 'new'}>
        <RegisterSchool preset={preset} />
      </div>
      <div hidden={way !== 'bundle'}>
        <RestoreSchool />
      </div>
    </>
  )
}

/** A server for a single school knows that school already, and lets it register once. */
function usePreset() {
  const navigate = useNavigate()
  // "asking" is kept apart from `undefined`, which means that the question is settled and there is
  // no preset.
  const [preset, setPreset] = useState<RegistrationPreset | 'asking' | undefined>('asking')
  useEffect(() => {
    let isOpen = true
    signinApi.getRegistrationPreset().then(
      ({ data }) => {
        // An answer that arrives after the page was left must neither show a toast nor navigate.
        if (!isOpen) return
        // A single school not yet registered gives its data, and a server for many schools gives
        // `undefined`. For a registered single school the state stays "asking", so the form
        // doesn't flash up before the login page opens.
        if (!data?.is_single_tenant || !data.is_registered) return setPreset(data?.is_single_tenant ? data : undefined)
        toast.error('Registrasi sekolah sudah selesai dilakukan untuk server ini.')
        void navigate('/login')
      },
      (error: unknown) => {
        console.warn('[RegistrationPreset] Gagal memuat data awal:', errorText(error))
        // A failed request isn't fatal: the visitor gets the ordinary empty form.
        setPreset(undefined)
      },
    )
    return () => {
      isOpen = false
    }
  }, [navigate])
  return preset
}
