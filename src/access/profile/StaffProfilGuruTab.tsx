/*
 * Shows staff members their own photo, posts, figures, tasks and settings, and leads to the
 * dialogs that go deeper. useMyProfile supplies the person, and the id of their record then steers
 * the hooks for figures and photo and decides which cards appear. A card reports a click by naming
 * a dialog or by going to another page. StaffDialogs at the bottom shows the named dialog until
 * its onClose clears the name. Without a record, the heading, the settings and the dialogs remain.
 */
import { BriefcaseBusiness, House, KeyRound, LogOut, Mail, Moon, UserRound } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'
import { useNavigate } from 'react-router'

import { useAuthStore } from '@/core/session'
import { useMyGuruProfile } from '@/teachers/identity/queries'
import type { TeacherIdentity } from '@/teachers/identity/rules'
import { HubCard, HubListRow } from '@/ui/cards/Hub'
import { Switch } from '@/ui/controls/Switch'
import { ConfirmModal } from '@/ui/dialog/ConfirmModal'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { PersonPhoto } from '@/ui/people/PersonPhoto'
import { useTheme } from '@/ui/theme/ThemeProvider'

import { PhotoPicker } from './PhotoPicker'
import { StaffDialogs, type StaffDialog } from './StaffDialogs'
import { useStaffPhoto } from './staffPhoto'
import TeacherPosts from './TeacherPosts'
import {
  TeacherAdminSection,
  TeacherAlertsGrid,
  TeacherPerformanceBento,
  TeacherScheduleSection,
} from './TeacherSections'
import { useMyProfile, type MyProfile } from './useMyProfile'
import { useStaffFigures } from './useStaffFigures'

/**
 * Shared by the journal, duty and grade tiles, which all lead to the same tab of the dashboard.
 */
const DUTIES = '/dashboard?tab=action_hub'

/**
 * Both are optional. The class name only fills a gap: TeacherPosts adds it when none of the posts
 * it found already mentions that class.
 */
type Props = {
  /** The homeroom teacher's class. */
  waliKelasNama?: string
  /** A new photo has been stored. */
  onPhotoUpdate?: () => void
}

/** The corner of the staff workspace that belongs to its user. */
export default function StaffProfilGuruTab({ waliKelasNama, onPhotoUpdate }: Props) {
  const navigate = useNavigate()
  const me = useMyProfile()
  // Stays switched off for anybody who is not a teacher, so no staff record is requested for them.
  const { identity } = useMyGuruProfile({ enabled: me.isGuru })
  // Undefined when the account has no record. The photo picker and the cards from performance to
  // biodata hang on it, so they are left out together.
  const guruId = me.owner?.id
  // With a staff record the name comes from the identity, otherwise from the account. It is
  // settled before the next line because the figures are looked up with it as well as with the id.
  const name = me.guru ? identity.namaLengkapGelar : me.name
  const { month, load, performance, alerts, failure } = useStaffFigures(guruId, name)
  // The picture held here wins over me.foto in the heading. The picker and the camera dialog share
  // this one upload, so both go through the same busy state and the same onPhotoUpdate.
  const photo = useStaffPhoto(guruId, onPhotoUpdate)
  // One value for the whole tab, so at most one dialog is open and naming another replaces it.
  // Undefined means that none is shown.
  const [dialog, open] = useState<StaffDialog>()
  // Builds a click handler and does not navigate yet, which is why go(DUTIES) may be called while
  // rendering. The void drops whatever navigate returns.
  const go = (path: string) => () => void navigate(path)

  return (
    <div className="grid gap-2 lg:grid-cols-2 lg:gap-4">
      <section className="flex card flex-wrap items-center gap-4 p-4 lg:col-span-2">
        <PersonPhoto name={name} foto={photo.photo ?? me.foto} variant="portrait" size="lg" />
        <div className="grid min-w-0 flex-1 gap-2">
          <div>
            <h2 className="text-xl font-semibold wrap-break-word">{name}</h2>
            {me.guru && <p className="text-muted">NIP: {identity.nipClean || '-'}</p>}
          </div>
          <TeacherPosts guruId={guruId} waliKelasNama={waliKelasNama} />
          {guruId && (
            <PhotoPicker
              accept="image/*"
              isBusy={photo.isUploading}
              onPick={(file) => void photo.uploadGuruProfilePhoto(file)}
              onCamera={() => open('kamera')}
            />
          )}
        </div>
      </section>
      {guruId && (
        <>
          {failure.isError && (
            <div className="lg:col-span-2">
              <FailedRead query={failure} name="Data performa dan tugas" />
            </div>
          )}
          <TeacherPerformanceBento
            {...performance}
            onOpenKehadiranDetail={() => open('kehadiran')}
            onOpenBebanDetail={() => open('beban')}
          />
          <TeacherAlertsGrid
            {...alerts}
            onOpenJournals={go(DUTIES)}
            onOpenLeaves={() => open('izin')}
            onOpenPiket={go(DUTIES)}
            onOpenGrades={go(DUTIES)}
          />
          <TeacherAdminSection
            onOpenAjukanIzin={() => open('izin')}
            onOpenIdCard={() => open('kartu')}
            onOpenDocuments={() => open('berkas')}
            onOpenSecurity={() => open('akun')}
          />
          <TeacherScheduleSection
            onOpenWeeklySchedule={() => open('jadwal')}
            onOpenAcademicCalendar={go('/kurikulum/kalender')}
          />
          <Biodata identity={identity} onOpen={open} />
        </>
      )}
      <Settings me={me} onOpen={open} />
      <StaffDialogs
        shown={dialog}
        me={me}
        month={month}
        load={load}
        onPhoto={(file) => void photo.uploadGuruProfilePhoto(file)}
        onClose={() => open(undefined)}
      />
    </div>
  )
}

/**
 * Rows can only ask for names that StaffDialog lists, so a misspelt dialog fails the type check
 * instead of opening nothing.
 */
type Opening = { onOpen: (dialog: StaffDialog) => void }

/**
 * Each row previews one line of the identity under its title. The tab shows this card only with a
 * record id.
 */
const Biodata = ({ identity, onOpen }: Opening & { identity: TeacherIdentity }) => (
  <HubCard title="Biodata Saya" noPadding bodyClassName="divide-y">
    <HubListRow
      title="Data Pribadi"
      subtitle={identity.ttlFormatted}
      icon={UserRound}
      onClick={() => onOpen('pribadi')}
    />
    <HubListRow
      title="Data Kepegawaian"
      subtitle={identity.pangkatGolongan}
      icon={BriefcaseBusiness}
      onClick={() => onOpen('kepegawaian')}
    />
    <HubListRow title="Alamat Rumah" subtitle={identity.alamatLengkap} icon={House} onClick={() => onOpen('alamat')} />
  </HubCard>
)

/**
 * The rows for e-mail and password appear only for an account without a record. Somebody with a
 * record changes both through the account dialog, which the administration card opens.
 */
function Settings({ me, onOpen }: Opening & { me: MyProfile }) {
  const navigate = useNavigate()
  // The switch is on for the one theme named dark-default, and any other theme shows as off. It
  // keeps no state of its own, so it follows a theme changed elsewhere.
  const { theme, toggle } = useTheme()
  const logout = useAuthStore((session) => session.logout)
  // The row only raises this question. The session ends once the confirm button calls signOut,
  // while closing the question leaves it untouched.
  const [isLeaving, leave] = useState(false)

  function signOut() {
    // The session is cleared before the route changes, so the login page opens for somebody who is
    // already signed out.
    logout()
    void navigate('/login')
    toast.success('Berhasil keluar dari akun!')
  }
  return (
    <HubCard title="Pengaturan" noPadding bodyClassName="divide-y">
      {!me.owner && (
        <>
          <HubListRow title="Ganti Email" subtitle={me.user?.email} icon={Mail} onClick={() => onOpen('email')} />
          <HubListRow title="Ganti Password" icon={KeyRound} onClick={() => onOpen('password')} />
        </>
      )}
      <label htmlFor="profile-dark-theme" className="flex min-h-row items-center gap-3 px-3 py-2">
        <span className="grid size-9 place-items-center rounded-md bg-slate-soft text-slate-ink">
          <Moon size={17} aria-hidden />
        </span>
        <span className="grow text-base font-medium">Tema gelap</span>
        <Switch id="profile-dark-theme" checked={theme === 'dark-default'} onCheckedChange={toggle} />
      </label>
      <HubListRow
        title="Keluar"
        icon={LogOut}
        iconColorClass="bg-danger-soft text-danger-ink"
        onClick={() => leave(true)}
      />
      <ConfirmModal
        isOpen={isLeaving}
        title="Keluar dari akun?"
        message="Anda perlu masuk lagi untuk melanjutkan."
        confirmText="Keluar"
        variant="danger"
        onConfirm={signOut}
        onClose={() => leave(false)}
      />
    </HubCard>
  )
}
