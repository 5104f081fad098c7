/*
 * Lists a student's class posts in one card. The posts come from classRolesOf; when it yields
 * none, the flags on the profile can still produce a single row, and without those a sentence says
 * that there is no post. Both kinds of row are drawn by the same small component, which differs
 * only in its mark, title and badge.
 */
import { useQuery } from '@tanstack/react-query'
import { Crown, FileText } from 'lucide-react'
import type { ReactNode } from 'react'

import { tahunPelajaranQueries } from '@/academic/periods/queries'
import { HubCard } from '@/ui/cards/Hub'
import { Badge } from '@/ui/feedback/Badge'

import { classRolesOf, type StudentRoles } from './badges'

type Props = { profile: StudentRoles | null; user: object | null; kelasNama: string }

/** The posts that the homeroom teacher has given the student. */
export function ClassRolesPanel({ profile, user, kelasNama }: Props) {
  const roles = classRolesOf(profile, user)
  // Asked for only when some post lacks a year of its own; with no posts, some() is false and no
  // request goes out. Such a post shows the active year, or a dash until that has arrived.
  const { data: activeYear } = useQuery({
    ...tahunPelajaranQueries.active(),
    enabled: roles.some((role) => !role.tahun_pelajaran),
  })
  // Being a const, this check also narrows profile to non-null where it holds, which is why
  // profile.petugas_title can be read further down without a question mark.
  const isFlagged = profile?.is_km || profile?.is_sekretaris || profile?.is_petugas_kelas
  return (
    <HubCard title="Jabatan di Kelas" bodyClassName="grid gap-3">
      {roles.map(({ id, is_leader, custom_title, position_name, kelas_nama, tahun_pelajaran }) => (
        <Role
          key={id ?? custom_title}
          isLeader={!!is_leader || /km/i.test(custom_title ?? '')}
          title={custom_title || position_name || 'Petugas Kelas'}
          badge={<Badge>Penetapan Wali Kelas</Badge>}
        >
          <p>{`Rombel: ${kelas_nama || kelasNama} • TP: ${tahun_pelajaran || activeYear?.tahun || '-'}`}</p>
          <p>Wewenang: Akses resmi pengisian presensi harian & jurnal KBM rombel.</p>
        </Role>
      ))}
      {!roles.length &&
        (isFlagged ? (
          <Role isLeader title={profile.petugas_title || (profile.is_km ? 'Ketua Murid (KM)' : 'Sekretaris Kelas')}>
            Kelas {kelasNama} • Petugas Absensi Resmi
          </Role>
        ) : (
          <p className="text-base text-muted">
            Belum ada jabatan struktural kelas yang ditetapkan oleh Wali Kelas untuk Tahun Pelajaran aktif.
          </p>
        ))}
    </HubCard>
  )
}

function Role({
  isLeader,
  title,
  badge,
  children,
}: {
  isLeader: boolean
  title: string
  badge?: ReactNode
  children: ReactNode
}) {
  // The capital letter matters: JSX takes a lower-case tag for an HTML element, not for a variable
  // that holds a component.
  const Mark = isLeader ? Crown : FileText
  return (
    <div className="flex items-start gap-3">
      <Mark aria-hidden className="mt-0.5 size-5 shrink-0 text-work-ink" />
      <div>
        <p className="text-base font-semibold">
          {title} {badge}
        </p>
        <div className="text-sm text-muted">{children}</div>
      </div>
    </div>
  )
}
