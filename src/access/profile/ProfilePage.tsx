/*
 * Puts together the page on which users see and change their own data. `useMyProfile` supplies the
 * person for everything below, and two pieces of state steer the view: the open tab and the one
 * open dialog. The header only asks for a dialog through `onOpen`; the page mounts it and takes it
 * away again. Photos from the file picker and from the camera run through the same upload.
 */
import { KeyRound, Mail, Pencil } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'

import { MyJobdeskWidget } from '@/academic/organisation/embeds'
import { SiswaDocsPanel } from '@/students/record/embeds'
import { GuruDocsPanel } from '@/teachers/personal-documents/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

import { profileBiodataView, type Biodata } from './biodata'
import { useFormalPhoto } from './photo'
import { PhotoPicker } from './PhotoPicker'
import { ProfileBiodataTab } from './ProfileBiodataTab'
import { reloadSession, useMyProfile, type MyProfile } from './useMyProfile'

/**
 * Loaded on first use, so a visit that only looks at the profile does not fetch the code of the
 * dialogs.
 */
const ProfileCameraModal = lazy(() => import('./ProfileCameraModal'))
const EditProfileModal = lazy(() => import('./EditProfileModal'))
const ChangePasswordModal = lazy(() => import('./ChangePasswordModal'))
const ChangeEmailModal = lazy(() => import('./ChangeEmailModal'))

/**
 * One value for all dialogs, so two can never be open together; undefined stands for none.
 */
type Dialog = 'camera' | 'edit' | 'password' | 'email'

const tabs = [
  { id: 'biodata', label: 'Biodata' },
  { id: 'berkas', label: 'Berkas' },
  { id: 'tugas', label: 'Uraian Tugas' },
] as const

/** Everybody's own profile. */
export default function ProfilePage() {
  const me = useMyProfile()
  // A single instance for picker and camera: an upload started in one marks both as busy. The
  // camera dialog closes only if `upload` yields a true value, so after a failure the shot is
  // still there to be sent again.
  const photo = useFormalPhoto(me)
  // The ids come from `tabs`, so a new tab extends the type by itself. The first choice must be a
  // tab that is offered to everybody, which 'berkas' is not: it is dropped when there is no
  // `owner`.
  const [tab, openTab] = useState<(typeof tabs)[number]['id']>('biodata')
  const [dialog, open] = useState<Dialog>()
  const close = () => open(undefined)
  // Runs in each render, also while `me.isLoading`, so `profileBiodataView` has to cope with a
  // profile that has not been read yet.
  const { number, facts } = profileBiodataView(me)

  return (
    <AcademicPageLayout title="Profil Saya" isLoading={me.isLoading}>
      <Identity me={me} number={number} photo={photo} onOpen={open} />
      <TabSwitcher
        aria-label="Bagian profil"
        className="max-lg:mx-gutter"
        options={tabs.filter(({ id }) => me.owner || id !== 'berkas')}
        value={tab}
        onChange={openTab}
      />
      <Suspense fallback={<Spinner />}>
        {tab === 'biodata' && <ProfileBiodataTab me={me} facts={facts} />}
        {tab === 'berkas' && <Documents me={me} />}
        {tab === 'tugas' && (
          <section className="card">
            <MyJobdeskWidget />
          </section>
        )}
      </Suspense>
      <OnDemand>
        {dialog === 'camera' && (
          <ProfileCameraModal
            isUploading={photo.isUploading}
            onPhoto={(file) => void photo.upload(file).then((isStored) => isStored && close())}
            onClose={close}
          />
        )}
        {dialog === 'edit' && (
          <EditProfileModal
            me={me}
            onSaved={() => {
              // Not waited for: the dialog closes at once and the page follows when the session is
              // there. Only the record forms end here; the account form reloads the session itself
              // and calls `onClose`.
              void reloadSession()
              close()
            }}
            onClose={close}
          />
        )}
        {dialog === 'password' && <ChangePasswordModal onClose={close} />}
        {dialog === 'email' && <ChangeEmailModal onClose={close} />}
      </OnDemand>
    </AcademicPageLayout>
  )
}

type IdentityProps = {
  me: MyProfile
  number: Biodata['number']
  /**
   * Taken from the hook, so that header and page share one upload state and not a second instance.
   */
  photo: ReturnType<typeof useFormalPhoto>
  /**
   * Gets the setter of the page's dialog state; a dialog already open would simply be replaced.
   */
  onOpen: (dialog: Dialog) => void
}

/**
 * Holds no state of its own. A picked file goes straight to `upload`, while the camera button
 * merely opens its dialog.
 */
const Identity = ({ me, number, photo, onOpen }: IdentityProps) => (
  <section className="flex card flex-wrap items-start gap-4 p-4">
    <PersonPhoto name={me.name} foto={me.foto} variant="portrait" size="lg" />
    <div className="grid min-w-0 flex-1 gap-2">
      <div>
        <h2 className="text-xl font-semibold wrap-break-word">{me.name}</h2>
        <p className="wrap-anywhere text-muted">
          {number.label}: {number.text}
        </p>
        <p className="wrap-anywhere text-muted">{me.user?.email}</p>
      </div>
      <PhotoPicker
        accept="image/jpeg,image/png,image/webp"
        isBusy={photo.isUploading}
        onPick={(file) => void photo.upload(file)}
        onCamera={() => onOpen('camera')}
      />
    </div>
    <div className="flex flex-wrap gap-2 max-sm:w-full max-sm:*:flex-1">
      <AppButton variant="outline" onClick={() => onOpen('email')}>
        <Mail aria-hidden /> Ganti Email
      </AppButton>
      <AppButton variant="outline" onClick={() => onOpen('password')}>
        <KeyRound aria-hidden /> Ganti Password
      </AppButton>
      <AppButton onClick={() => onOpen('edit')}>
        <Pencil aria-hidden /> Edit Profil
      </AppButton>
    </div>
  </section>
)

function Documents({ me: { owner, name } }: { me: MyProfile }) {
  // The tab is not offered without an `owner`, but the type allows for it, and the ids below need
  // one.
  if (!owner) return null
  return (
    <section className="card p-4">
      {owner.kind === 'SISWA' ? (
        <SiswaDocsPanel siswaId={owner.id} siswaName={name} canManage />
      ) : (
        // Everybody keeps his own papers.
        <GuruDocsPanel guruId={owner.id} guruName={name} canManage />
      )}
    </section>
  )
}
