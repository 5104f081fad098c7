/*
 * Shows one member's full profile in a dialog, fetched by user id. Until the answer holds a user,
 * the body is the query's own reading state; after that come the heading shared with the quick
 * card, the details that are filled in and, where there is one, the homeroom teacher. The actions
 * handed in go on to that heading, whose buttons close the dialog before they act.
 */
import { useQuery } from '@tanstack/react-query'

import { Modal } from '@/ui/dialog/Modal'
import { Reading } from '@/ui/feedback/Feedback'

import { ChatAvatar } from './ChatAvatar'
import { MemberHeading, type MemberActions } from './MemberQuickCard'
import { messengerQueries } from './queries'
import { summaryOf, type MemberProfile } from './rules'

export function MemberProfileModal({ userId, ...actions }: MemberActions & { userId: string }) {
  const profile = useQuery(messengerQueries.profile(userId))
  // Both can be missing even after a successful answer, as the api turns a null answer into an
  // empty object.
  const { user, waliKelas } = profile.data ?? {}
  return (
    <Modal title="Info Profil Anggota" closeLabel="Tutup" onClose={actions.onClose}>
      {user ? (
        <>
          <MemberHeading
            {...actions}
            member={summaryOf(user)}
            subtitle={user.role_label || summaryOf(user).role}
            messageLabel="Pesan"
          />
          <Details user={user} />
          {waliKelas && <Homeroom teacher={waliKelas} />}
        </>
      ) : (
        <Reading query={profile} name="Profil lengkap" />
      )}
    </Modal>
  )
}

function Details({ user }: { user: NonNullable<MemberProfile['user']> }) {
  // The keys are the labels on screen, in this order, and a row without a value is left out. A NIS
  // of 123 without a NISN gives "123" with no stray slash; with neither, the joined text is empty
  // and the row goes.
  const details = {
    Kelas: user.kelas,
    'NIS / NISN': [user.nis, user.nisn].filter(Boolean).join(' / '),
    NIP: user.nip,
    'Nomor HP / WA': user.no_hp,
    Email: user.email,
  }
  return (
    <dl className="mt-3 divide-y">
      {Object.entries(details).map(
        ([label, value]) =>
          value && (
            <div key={label} className="flex justify-between gap-4 py-2">
              <dt className="shrink-0 text-muted">{label}</dt>
              <dd className="text-right font-medium wrap-anywhere">{value}</dd>
            </div>
          ),
      )}
    </dl>
  )
}

const Homeroom = ({ teacher }: { teacher: NonNullable<MemberProfile['waliKelas']> }) => (
  <section className="mt-3 rounded-lg bg-sunken p-3">
    <h4 className="mb-2 text-sm font-semibold text-muted">Wali Kelas</h4>
    <div className="flex items-center gap-3">
      <ChatAvatar src={teacher.avatar} name={teacher.name} />
      <div>
        <p className="font-medium">{teacher.name}</p>
        <p className="text-sm text-muted">{teacher.nip ? `NIP. ${teacher.nip}` : teacher.jabatan || 'Wali Kelas'}</p>
        <p className="text-sm text-muted">{teacher.no_hp}</p>
      </div>
    </div>
  </section>
)
