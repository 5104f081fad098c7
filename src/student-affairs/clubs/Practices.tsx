import clsx from 'clsx'
import { Lock, Plus, Trash2 } from 'lucide-react'
import { useState, type ReactNode } from 'react'

import { useRoleFlags } from '@/core/rights'
import { JadwalKegiatanFormModal } from '@/schedule/activities/embeds'
import { classIdsOf, plain, type Opening } from '@/schedule/activities/rules'
import { useDeleteActivity, useSaveActivity } from '@/schedule/activities/writes'
import { isJadwalKegiatanActive, type JadwalKegiatan } from '@/schedule/rules'
import { KegiatanWajibPolicyPanel } from '@/student-affairs/mandatory-activities/embeds'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'

import { useClubRights } from './queries'
import type { PembinaEskul } from './rules'
import {
  activeClubs,
  coachNames,
  daysText,
  formatDurationLabel,
  hoursText,
  isOwnAssignment,
  practicesOf,
  type ClubLists,
} from './rules'

/** The clubs' weekly practices and their coaches. A coach changes the practices of his own club. */
export default function Practices({ lists, tahunPelajaranId }: { lists: ClubLists; tahunPelajaranId: string }) {
  const { types, schedules, coaches } = lists
  const may = useClubRights()
  const confirm = useConfirm()
  const [form, setForm] = useState<Opening & { stored: JadwalKegiatan[] }>()
  const [save, remove] = [useSaveActivity(), useDeleteActivity()]
  const practices = practicesOf(schedules, types)
  const unscheduled = activeClubs(types).filter(
    (club) => may.keeps(club) && !practices.some(({ nama }) => plain(nama) === plain(club.nama)),
  )

  async function askAndDelete({ id, nama }: JadwalKegiatan) {
    const question = {
      title: 'Hapus jadwal latihan?',
      description: `Jadwal "${nama}" ini dihapus.`,
      confirmText: 'Hapus',
    }
    if (await confirm(question)) remove.mutate([id])
  }

  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <HubCard title="Jadwal Latihan Mingguan">
        <Tiles empty="Belum ada jadwal latihan rutin yang tersimpan.">
          {practices.map((practice) => (
            <Tile key={practice.id} name={practice.nama} isOwn={may.coachesClub(practice)}>
              <PracticeFacts practice={practice} coaches={coaches} />
              <div className="mt-auto flex flex-wrap items-center justify-end gap-1 pt-2">
                {may.coachesClub(practice) && (
                  <Badge variant="primary" className="mr-auto">
                    Eskul Binaan Anda
                  </Badge>
                )}
                {may.keeps(practice) ? (
                  <>
                    <AppButton
                      variant="outline"
                      size="sm"
                      onClick={() => setForm({ records: [practice], stored: [practice] })}
                    >
                      Edit Jadwal
                    </AppButton>
                    <IconButton
                      small
                      label={`Hapus jadwal ${practice.nama}`}
                      title="Hapus jadwal"
                      icon={Trash2}
                      disabled={remove.isPending}
                      onClick={() => void askAndDelete(practice)}
                    />
                  </>
                ) : (
                  <Badge>
                    <Lock aria-hidden /> Terkunci
                  </Badge>
                )}
              </div>
            </Tile>
          ))}
        </Tiles>
        {unscheduled.length > 0 && (
          <div className="mt-3 flex flex-wrap items-center gap-2 text-sm text-muted">
            Belum terjadwal:
            {unscheduled.map(({ id, nama }) => (
              <AppButton
                key={id}
                variant="outline"
                size="sm"
                aria-label={`Jadwalkan ${nama}`}
                onClick={() => setForm({ presetName: nama, stored: [] })}
              >
                <Plus aria-hidden /> {nama}
              </AppButton>
            ))}
          </div>
        )}
      </HubCard>
      <HubCard title="Guru Pembina">
        <Tiles empty="Belum ada guru pembina tertaut">
          {coaches.map((coach) => (
            <CoachTile key={coach.id} coach={coach} />
          ))}
        </Tiles>
      </HubCard>
      <OnDemand>
        <KegiatanWajibPolicyPanel compact scope="ESKUL" readOnly={!may.keepsAll} />
      </OnDemand>
      <OnDemand>
        {form && (
          <JadwalKegiatanFormModal
            {...form}
            tahunPelajaranId={tahunPelajaranId}
            allRecords={schedules.filter(({ id }) => !form.stored.some((own) => own.id === id))}
            onSave={(records) => save.mutateAsync({ stored: form.stored, records }).then(() => setForm(undefined))}
            onClose={() => setForm(undefined)}
          />
        )}
      </OnDemand>
    </div>
  )
}

function PracticeFacts({ practice, coaches }: { practice: JadwalKegiatan; coaches: PembinaEskul[] }) {
  const names = coachNames(practice, coaches)
  const duration = formatDurationLabel(practice.waktu_mulai, practice.waktu_selesai)
  return (
    <>
      <p className="flex items-center gap-2 font-medium">
        <span className="grow text-base">{practice.nama}</span>
        {!isJadwalKegiatanActive(practice) && <Badge>Nonaktif</Badge>}
        <Badge>{practice.jenis_kegiatan || 'Ekstrakurikuler'}</Badge>
      </p>
      <p className="text-muted">{names ? `Pembina: ${names}` : 'Belum ada guru pembina tertaut'}</p>
      <p>
        {daysText(practice)}, {hoursText(practice)} {duration && <span className="text-muted">({duration})</span>}
      </p>
      <p className="text-muted">
        {practice.target_semua_kelas ? 'Seluruh Kelas' : `${classIdsOf(practice).length} Rombel`}
      </p>
    </>
  )
}

function CoachTile({ coach }: { coach: PembinaEskul }) {
  const { activeGuruId, user } = useRoleFlags()
  const isOwn = isOwnAssignment(coach, activeGuruId, user?.full_name)
  return (
    <Tile name={coach.nama_guru} isOwn={isOwn}>
      <p className="text-base font-medium">
        {coach.nama_guru} {isOwn && <Badge variant="primary">Anda</Badge>}
      </p>
      <p className="text-muted">NIP: {coach.nip || '–'}</p>
      <p>
        <span className="text-muted">Kegiatan Eskul:</span> {coach.eskul_nama || 'Ekstrakurikuler'}
      </p>
    </Tile>
  )
}

const Tiles = ({ empty, children }: { empty: string; children: ReactNode[] }) =>
  children.length ? (
    <ul className="grid grid-cols-1 gap-2 sm:grid-cols-2 xl:grid-cols-3">{children}</ul>
  ) : (
    <p className="p-6 text-center text-sm text-muted">{empty}</p>
  )

const Tile = ({ name, isOwn, children }: { name: string; isOwn: boolean; children: ReactNode }) => (
  <li aria-label={name} className={clsx('flex flex-col gap-0.5 rounded-lg border p-3 text-sm', isOwn && 'border-work')}>
    {children}
  </li>
)
