import { useQuery } from '@tanstack/react-query'
import { CircleCheck, Link2Off, Search } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'
import { useSearchParams } from 'react-router'

import { declinedText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { sosialisasiQueries } from './queries'
import { eventNameOf, meetingDay, timeRangeOf, type SosialisasiAttendee, type SosialisasiSession } from './rules'
import { useSelfAttend } from './writes'

/** Where a meeting's QR code leads: a teacher finds the own name and confirms, without signing in. */
export default function PublicSosialisasiPresensiPage() {
  const [query] = useSearchParams()
  const [tenantId, token] = [query.get('tenantId') ?? '', query.get('token') ?? '']
  const meeting = useQuery(sosialisasiQueries.byToken(tenantId, token))
  const session = meeting.data
  const isUnknown = !tenantId || !token || session === null
  return (
    <div className="min-h-dvh max-sm:bg-surface sm:pb-8">
      <title>Presensi Rapat · Kelvora</title>
      <header className="bg-bar px-5 py-6 on-bar">
        <div className="mx-auto grid max-w-md gap-1">
          <h1 className="text-xl font-semibold text-balance">{session ? eventNameOf(session) : 'Presensi Rapat'}</h1>
          {session && (
            <p className="text-base">
              {[meetingDay(session), timeRangeOf(session), session.tempat].filter(Boolean).join(' • ')}
            </p>
          )}
        </div>
      </header>
      <main className="mx-auto max-w-md bg-surface p-5 sm:mt-6 sm:rounded-lg sm:border">
        {isUnknown && (
          <Notice
            icon={Link2Off}
            title="Tautan presensi tidak valid"
            text="Pindai ulang kode QR pada lembar presensi rapat."
          />
        )}
        {!isUnknown && !session && <Reading query={meeting} name="Sesi rapat" />}
        {session && <Confirmation key={token} session={session} tenantId={tenantId} qrToken={token} />}
      </main>
    </div>
  )
}

type Props = { session: SosialisasiSession; tenantId: string; qrToken: string }

function Confirmation({ session, tenantId, qrToken }: Props) {
  const [search, setSearch] = useState('')
  const [picked, pick] = useState<SosialisasiAttendee>()
  const attend = useSelfAttend()
  const found = session.peserta.filter(({ nama_guru }) => nama_guru.toLowerCase().includes(search.trim().toLowerCase()))

  function confirm() {
    if (!picked) return void toast.error('Silakan cari dan pilih nama Anda terlebih dahulu')
    attend.mutate(
      { tenantId, qrToken, guruIdOrNip: picked.guru_id },
      {
        onError: (error) =>
          toast.error(declinedText(error, 'Gagal mencatat kehadiran', 'Gagal mengonfirmasi presensi')),
      },
    )
  }

  if (attend.data) {
    return (
      <Notice icon={CircleCheck} title="Kehadiran tercatat" text={attend.data.guru.nama_guru ?? picked?.nama_guru} />
    )
  }
  return (
    <div className="grid grid-cols-1 gap-3">
      <AppInput
        label="Cari nama Anda"
        leftIcon={Search}
        autoComplete="off"
        value={search}
        onChange={({ target }) => setSearch(target.value)}
      />
      <div
        role="radiogroup"
        aria-label="Daftar peserta"
        className="h-72 divide-y overflow-y-auto rounded-md border text-base"
      >
        {found.map((attendee) => (
          <label
            key={attendee.guru_id}
            className="flex min-h-11 cursor-pointer items-center gap-3 px-3 py-1 hover:bg-hover has-checked:bg-pick-soft"
          >
            <input
              type="radio"
              name="peserta"
              className="size-4 shrink-0 accent-pick"
              checked={attendee.guru_id === picked?.guru_id}
              onChange={() => pick(attendee)}
            />
            {attendee.nama_guru}
          </label>
        ))}
        {!found.length && <p className="p-4 text-center text-muted">Nama tidak ditemukan. Hubungi panitia rapat.</p>}
      </div>
      {picked && (
        <p className="text-base">
          Hadir sebagai <b>{picked.nama_guru}</b>
        </p>
      )}
      <AppButton isLoading={attend.isPending} onClick={confirm}>
        Konfirmasi Kehadiran
      </AppButton>
    </div>
  )
}
