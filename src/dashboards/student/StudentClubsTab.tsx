import { useQuery } from '@tanstack/react-query'
import { Volleyball } from 'lucide-react'

import { getDayLabel } from '@/core/dates'
import { getTenantToday, getTimezoneLabel } from '@/core/time'
import { plain } from '@/schedule/activities/rules'
import { jadwalQueries } from '@/schedule/queries'
import { isInWeek, type JadwalKegiatan } from '@/schedule/rules'
import { clubQueries } from '@/student-affairs/clubs/queries'
import { coachesOf, type AnggotaEskul } from '@/student-affairs/clubs/rules'
import { Facts } from '@/ui/cards/Facts'
import { HubCard } from '@/ui/cards/Hub'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { clubsOf } from './badges'
import type { Student } from './useStudent'
import { parseListValue } from './values'

/** The clubs that the student is a member of, with their coaches and times. */
export default function StudentClubsTab({ student: { siswaId, profile } }: { student: Student }) {
  const isOwn = ({ siswa_id }: AnggotaEskul) => !siswa_id || siswa_id === siswaId
  const memberships = useQuery({ ...clubQueries.members(), select: (all) => all.filter(isOwn) })
  const coaches = useQuery(clubQueries.coaches())
  const schedules = useQuery(jadwalQueries.kegiatan())
  if (!memberships.data?.length) {
    const wished = clubsOf(profile).join(', ')
    return (
      <Card>
        {memberships.data ? (
          <Notice
            icon={Volleyball}
            title="Belum terdaftar di ekstrakurikuler"
            text={`${wished && `Pilihan di profil Anda: ${wished}. `}Hubungi pembinanya untuk didaftarkan sebagai anggota.`}
          />
        ) : (
          <Reading query={memberships} name="Ekstrakurikuler" />
        )}
      </Card>
    )
  }
  return (
    <div className="grid grid-cols-1 gap-3">
      <FailedRead query={coaches} name="Daftar pembina" />
      <FailedRead query={schedules} name="Jadwal kegiatan" />
      <div className="grid items-start gap-3 xl:grid-cols-2">
        {memberships.data.map((club) => (
          <HubCard key={club.id} title={club.eskul_nama}>
            <Facts
              facts={{
                Pembina:
                  coachesOf({ nama: club.eskul_nama }, coaches.data ?? [])
                    .map(({ nama_guru }) => nama_guru)
                    .join(' • ') || '-',
                Jadwal: schedules.data ? timesOf(club, schedules.data) || 'Belum dijadwalkan' : '-',
              }}
            />
          </HubCard>
        ))}
      </div>
    </div>
  )
}

/** A schedule names its activity by id or by name. */
const timesOf = ({ jenis_kegiatan_id, eskul_nama }: AnggotaEskul, schedules: JadwalKegiatan[]) =>
  schedules
    .filter((schedule) => isInWeek(schedule, getTenantToday()))
    .filter(
      ({ jenis_kegiatan, nama }) =>
        [jenis_kegiatan_id, eskul_nama].includes(jenis_kegiatan) || plain(nama) === plain(eskul_nama),
    )
    .map(({ hari, waktu_mulai, waktu_selesai }) => {
      const days = parseListValue(hari).map((day) => getDayLabel(day, day))
      const time = [waktu_mulai, waktu_selesai].filter(Boolean).join('–')
      return `${days.join(', ')} ${time && `${time} ${getTimezoneLabel()}`}`
    })
    .join(' • ')
