/*
 * Supplies the frame shared by the screens around the exam, along with the button home and the row
 * of labelled figures used in them. The student comes from the auth store and not from props, so a
 * screen need not pass the name along.
 */
import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'

import { dataChanged } from '@/core/cache'
import { useAuthStore } from '@/core/session'
import { AppButton } from '@/ui/controls/AppButton'
import { StudentIdentityChip } from '@/ui/people/StudentIdentityChip'

type Props = { title: string; subtitle?: string; icon?: ReactNode; children?: ReactNode }

/** What stands before and after the questions. It names the student, since devices change hands. */
export function StageCard({ title, subtitle, icon, children }: Props) {
  const user = useAuthStore((session) => session.user)
  // A user without a student profile, or no user at all, leaves both undefined instead of
  // throwing; the chip is drawn either way.
  const { nis, nama_kelas } = user?.siswa_profile ?? {}
  return (
    <main className="grid min-h-dvh place-items-center p-gutter">
      <section className="grid w-full max-w-md grid-cols-1 gap-4 rounded-lg border bg-surface p-5 shadow-card">
        <header className="grid justify-items-center gap-1 text-center [&>svg]:mb-1 [&>svg]:size-9">
          {icon}
          <h1 className="text-xl font-semibold">{title}</h1>
          {subtitle && <p className="text-muted">{subtitle}</p>}
        </header>
        <div className="border-y py-3">
          <StudentIdentityChip nama={user?.full_name} nis={nis} kelas={nama_kelas} />
        </div>
        {children}
      </section>
    </main>
  )
}

export function HomeButton({ variant }: { variant?: 'ghost' }) {
  const navigate = useNavigate()
  function leave() {
    // Or the home would call the student to this exam again, or with an old token.
    void dataChanged('ujian-saya')
    // Replaces the exam's entry in the history, so the Back button does not return to it. Neither
    // promise is awaited: the student leaves at once, with the exam list reported as changed
    // beforehand.
    void navigate('/dashboard?tab=cbt', { replace: true })
  }
  return (
    <AppButton variant={variant} onClick={leave}>
      Kembali ke Beranda
    </AppButton>
  )
}

/**
 * The keys serve as labels and as React keys, and the columns follow the order in which the caller
 * wrote them. Labels that look like whole numbers would break this, as JavaScript lists such keys
 * first.
 */
export const Figures = ({ figures }: { figures: Record<string, ReactNode> }) => (
  <dl className="flex justify-around gap-3 text-center">
    {Object.entries(figures).map(([name, value]) => (
      <div key={name}>
        <dt className="text-sm text-muted">{name}</dt>
        <dd className="text-lg font-semibold">{value}</dd>
      </div>
    ))}
  </dl>
)
