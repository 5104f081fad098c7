import { ClipboardCheck, Flame, IdCard, UserX } from 'lucide-react'
import { useNavigate } from 'react-router'

import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

import type { Student } from './useStudent'

type Props = { student: Student; onOpenDigitalCard: () => void; onOpenBelumAbsen: () => void }

export function StudentHeaderCard({ student, onOpenDigitalCard, onOpenBelumAbsen }: Props) {
  const { profile, studentName, currentClassName: kelas, currentJurusan, gamification } = student
  const navigate = useNavigate()
  const officerActions = [
    {
      label: 'Presensi Kelas',
      hint: `Presensi Kelas Saya (${kelas})`,
      icon: ClipboardCheck,
      run: () => void navigate('/dashboard?tab=presensi-kelas&subtab=kbm'),
    },
    {
      label: 'Belum Absensi',
      hint: `Cek Siswa Belum Absen & Presensi Manual (${kelas})`,
      icon: UserX,
      run: onOpenBelumAbsen,
    },
  ]
  const actions = [
    ...(student.isPetugasKelas ? officerActions : []),
    { label: 'Kartu Digital', hint: 'Buka Kartu Pelajar Digital', icon: IdCard, run: onOpenDigitalCard },
  ]
  return (
    <section aria-label="Identitas siswa" className="flex card flex-wrap items-center gap-3 p-3">
      <div className="flex min-w-0 grow basis-80 items-start gap-3">
        <div className="grid w-20 shrink-0 justify-items-center">
          <PersonPhoto name={studentName} foto={profile?.foto} variant="portrait" size="sm" />
          {gamification && (
            <Badge
              variant={gamification.badgeColor}
              title={gamification.description}
              className="relative -mt-2 px-1 text-center text-2xs whitespace-normal"
            >
              Lv. {gamification.level}
            </Badge>
          )}
        </div>
        <div className="grid min-w-0 gap-1.5">
          <div className="flex flex-wrap items-center gap-x-2">
            <h2 className="text-xl font-semibold">{studentName}</h2>
            {!!student.streak && (
              <Badge variant="orange">
                <Flame aria-hidden /> {student.streak} Hari Streak
              </Badge>
            )}
          </div>
          <p className="flex flex-wrap gap-1">
            {student.studentBadges.map(({ label, colour }) => (
              <Badge key={label} variant={colour} className="whitespace-normal">
                {label}
              </Badge>
            ))}
          </p>
          <p className="text-sm text-muted">
            NISN: {profile?.nisn || '-'}
            {currentJurusan !== '-' && ` • ${currentJurusan}`}
          </p>
        </div>
      </div>
      <div className="grid grid-cols-2 gap-2 *:only:col-span-2 max-sm:w-full">
        {actions.map(({ label, hint, icon: Icon, run }) => (
          <AppButton key={label} variant="outline" className="max-sm:px-2" title={hint} onClick={run}>
            <Icon aria-hidden /> {label}
          </AppButton>
        ))}
      </div>
    </section>
  )
}
