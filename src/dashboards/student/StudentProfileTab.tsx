/*
 * Shows a student's own data as cards of labelled facts, with a completeness bar and buttons to
 * edit the data or change the password. `factsOf` turns the student into titled groups, and the
 * component renders these without knowing their content, passing each value through
 * `renderValueOrPlaceholder`. Whether the profile could be read, `isApiConnected`, decides between
 * real values, a warning badge in their place, and the retry notice on top.
 */
import { KeyRound, Pencil } from 'lucide-react'
import { useState, type ReactNode } from 'react'

import { formatAlamat } from '@/core/format'
import { calculateProfileCompleteness, faithLabels, labelOf } from '@/students/identity/rules'
import { SiswaOnboardingModal } from '@/students/record/embeds'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Progress } from '@/ui/feedback/Progress'
import { OnDemand } from '@/ui/form/OnDemand'

import { clubsOf } from './badges'
import { ClassRolesPanel } from './ClassRolesPanel'
import { PasswordChangeDialog } from './PasswordChangeDialog'
import type { Student } from './useStudent'
import { formatShortDate, parseListValue } from './values'

/**
 * Used both as the text of the badge and as a value to recognise, since a fact may itself arrive
 * holding this text.
 */
const NOT_CONNECTED = 'Belum Terhubung ke API'

/** `children` is the identity header. */
export default function StudentProfileTab({ student, children }: { student: Student; children: ReactNode }) {
  const { profile, user, isApiConnected, currentClassName } = student
  // Holds the one open dialog, or `undefined` for none. `wizard` is the form for editing the data.
  const [dialog, open] = useState<'wizard' | 'password'>()
  const close = () => open(undefined)
  // Worked out even when the profile is missing. The percentage and the list of missing fields are
  // hidden without a connection, but the label of the edit button still follows `missingFields`.
  const { percent, missingFields } = calculateProfileCompleteness(profile)
  // `FailedRead` wants a query, and the student carries only a flag and a reread function, so an
  // object of the same shape is put together here. Its `isFetching` is fixed at false, so a
  // running retry isn't reflected in it. In the cards, the outer keys of `factsOf` become titles
  // and the inner ones labels, in the order in which they are written there.
  return (
    <div className="grid grid-cols-1 gap-3">
      {children}
      <FailedRead
        query={{ isError: !isApiConnected, isFetching: false, refetch: student.rereadProfile }}
        name="Profil"
      />
      <HubCard>
        <div className="flex flex-wrap items-center gap-3">
          {isApiConnected && (
            <div className="grid grow basis-64 gap-1.5">
              <p className="text-base font-medium">Kelengkapan data {percent}%</p>
              <Progress aria-label="Kelengkapan data" value={percent} />
              {!!missingFields.length && <p className="text-sm text-muted">Belum diisi: {missingFields.join(', ')}</p>}
            </div>
          )}
          <AppButton className="max-sm:grow" onClick={() => open('wizard')}>
            <Pencil aria-hidden /> {missingFields.length ? 'Lengkapi Data' : 'Ubah Data'}
          </AppButton>
          <AppButton variant="outline" className="max-sm:grow" onClick={() => open('password')}>
            <KeyRound aria-hidden /> Ganti Password
          </AppButton>
        </div>
      </HubCard>
      <div className="grid items-start gap-3 *:min-w-0 xl:grid-cols-2">
        {Object.entries(factsOf(student)).map(([title, facts]) => (
          <HubCard key={title} title={title}>
            <dl className="grid grid-cols-[7.5rem_1fr] gap-x-3 gap-y-1.5 text-base">
              {Object.entries(facts).map(([label, value]) => (
                <div key={label} className="contents">
                  <dt className="text-muted">{label}</dt>
                  <dd className="min-w-0 wrap-anywhere">{renderValueOrPlaceholder(value, isApiConnected)}</dd>
                </div>
              ))}
            </dl>
          </HubCard>
        ))}
        <ClassRolesPanel profile={profile} user={user} kelasNama={currentClassName} />
      </div>
      {dialog === 'password' && <PasswordChangeDialog onClose={close} />}
      <OnDemand>{dialog === 'wizard' && <SiswaOnboardingModal onClose={close} />}</OnDemand>
    </div>
  )
}

/**
 * Connection comes first: without it each fact shows the badge, even one that doesn't come from
 * the profile, such as the account's email. A blank is thus never mistaken for a field the student
 * left empty.
 */
function renderValueOrPlaceholder(value: string | null | undefined, isConnected: boolean) {
  if (!isConnected) return <Badge variant="danger">{NOT_CONNECTED}</Badge>
  // Missing, empty, '-' and the not-connected text all end as the same muted dash, so `factsOf`
  // can pass on values as they come.
  return !value || value === '-' || value === NOT_CONNECTED ? <span className="text-muted">-</span> : value
}

/**
 * A code other than these two yields `undefined`, which is shown as a dash.
 */
const genders: Record<string, string | undefined> = { L: 'Laki-laki', P: 'Perempuan' }

/**
 * Builds the groups of facts from a student whose profile may be absent, hence the optional
 * chaining throughout. Values may stay null, undefined or empty; the placeholder is left to the
 * renderer. To add a fact, add a line here: the label must be unique within its group because it
 * also serves as React key. For the parents' phone the first non-empty number wins, in the order
 * shared, father, mother. A faith is looked up only when one is recorded.
 */
const factsOf = ({
  profile,
  user,
  currentClassName,
  currentJurusan,
}: Student): Record<string, Record<string, string | null | undefined>> => ({
  'Data Diri': {
    NIK: profile?.nik,
    'Jenis Kelamin': genders[profile?.jenis_kelamin ?? ''],
    'Tempat Lahir': profile?.tempat_lahir,
    'Tanggal Lahir': formatShortDate(profile?.tanggal_lahir),
    Agama: profile?.agama && labelOf(faithLabels, profile.agama),
    'No. HP': profile?.no_hp,
    Alamat: formatAlamat(profile),
    Hobi: parseListValue(profile?.hobi).join(', '),
  },
  'Data Sekolah': {
    NIS: profile?.nis,
    NISN: profile?.nisn,
    Kelas: currentClassName,
    Jurusan: currentJurusan,
    'Tanggal Masuk': formatShortDate(profile?.tanggal_masuk),
    'Sekolah Asal': profile?.sekolah_asal,
    Ekstrakurikuler: clubsOf(profile).join(', '),
    Akun: user?.email,
  },
  'Orang Tua & Wali': {
    'Nama Ayah': profile?.nama_ayah,
    'Nama Ibu': profile?.nama_ibu,
    'Nama Wali': profile?.nama_wali,
    'No. HP Orang Tua': profile?.no_hp_ortu || profile?.no_hp_ayah || profile?.no_hp_ibu,
  },
})
