/*
 * Lists a department's permits and draws for each one a track of four stations with the student's
 * present place on it. The rows come ready filtered from the caller, and a refresh is passed back
 * to it. The label, the colour and the step of a row all come from one call of
 * getPermitStateBadge, so the badge and the track can't disagree. The one piece of state is the id
 * of the row that is marked.
 */
import clsx from 'clsx'
import { CircleHelp, Inbox, RefreshCw } from 'lucide-react'
import { useState } from 'react'

import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { Tooltip } from '@/ui/feedback/Tooltip'
import { Card } from '@/ui/frame/Page'

import { Initial, PanelHead } from './PermitParts'
import { getPermitStateBadge, type ExitPermit, classOf, nameOf, nisOf } from './rules'

type Props = {
  jurusanFilteredPermits: ExitPermit[]
  namaJurusan?: string
  onRefresh: () => void
}

const hint = 'Pelacakan posisi siswa real-time secara dinamis dari Pos Jurusan ke Meja Utama dan Gate Satpam'

/** Where the students are whom a department has sent off today. */
export function JurusanPermitTracker({ jurusanFilteredPermits: permits, namaJurusan, onRefresh }: Props) {
  // Holds an id and not the permit, so the mark survives a refetch that brings new objects. One
  // row at most is marked: tracking a second one releases the first. If the marked permit leaves
  // the list, no row is marked.
  const [tracked, track] = useState<string>()
  return (
    <Card>
      <PanelHead
        title={
          <>
            <span className="size-2 rounded-full bg-success motion-safe:animate-pulse" />
            Pantauan Live ({namaJurusan || 'Jurusan'})
            <Tooltip content={hint}>
              <CircleHelp className="size-4 text-muted" aria-label={hint} />
            </Tooltip>
          </>
        }
      >
        <IconButton label="Refresh Pantauan Jurusan" icon={RefreshCw} onClick={onRefresh} />
      </PanelHead>
      {permits.length === 0 && (
        <Notice
          icon={Inbox}
          title="Tidak Ada Siswa Izin Aktif"
          text="Permohonan izin dari jurusan ini akan muncul secara live di sini."
        />
      )}
      <ul className="divide-y">
        {permits.map((permit) => {
          // `stepIndex` counts from 1, as Stations expects, where 1 is the first station.
          const { label, color, stepIndex } = getPermitStateBadge(permit)
          // The mark changes the row's background and its button, which then serves to take the
          // mark off again. The stations are drawn for each row, marked or not.
          const isTracked = permit.id === tracked
          return (
            <li
              key={permit.id}
              className={clsx(
                'grid items-center gap-x-6 gap-y-2 px-gutter py-3 lg:grid-cols-2 lg:px-3',
                isTracked && 'bg-pick-soft',
              )}
            >
              <div className="flex flex-wrap items-center gap-2.5">
                <Initial name={nameOf(permit)} />
                <div className="min-w-0 grow basis-52">
                  <p className="font-semibold">
                    {nameOf(permit)} <Badge variant={color}>{label}</Badge>
                  </p>
                  <p className="text-sm text-muted">
                    NIS: {nisOf(permit)} | {classOf(permit)} • &quot;{permit.alasan}&quot;
                  </p>
                </div>
                <AppButton
                  size="sm"
                  variant={isTracked ? 'default' : 'outline'}
                  onClick={() => track(isTracked ? undefined : permit.id)}
                >
                  {isTracked ? 'Tutup Track' : '📦 Track Status'}
                </AppButton>
              </div>
              <Stations reached={stepIndex} name={nameOf(permit).split(' ')[0]!} />
            </li>
          )
        })}
      </ul>
    </Card>
  )
}

/**
 * The order is the route, and a station's number is its index plus one. The track's geometry is
 * built on four entries: each column is a quarter wide, so an inset of 12.5% starts and ends the
 * line at the centres of the outer circles, with three gaps between them. Another number of
 * stations needs a new inset, a new divisor and a new column count.
 */
const stations = ['Pos Jurusan', 'Meja Utama', 'Gate Satpam', 'Kembali']

/**
 * `reached` should lie between 1 and 4, which keeps the bar between 0% and 100%. With 3, the bar
 * is (3 - 1) / 3, about 67% wide, and ends at the third circle; circles 1 to 3 are filled, and the
 * pin with the name stands over the third. With 1 the bar is empty, yet the first circle is
 * filled. The pin's row has a fixed height, so the circles stay level where it is blank. The
 * caller passes the first word of the name, as the text may not wrap.
 */
const Stations = ({ reached, name }: { reached: number; name: string }) => (
  <div className="relative">
    <div className="absolute inset-x-[12.5%] top-8 h-0.5 bg-line">
      <div className="h-full bg-success" style={{ width: `${((reached - 1) / 3) * 100}%` }} />
    </div>
    <ol className="relative grid grid-cols-4 text-center text-xs">
      {stations.map((station, index) => (
        <li key={station} aria-current={index + 1 === reached && 'step'} className="flex flex-col items-center">
          <span className="h-5 font-semibold whitespace-nowrap">{index + 1 === reached && `📍 ${name} di sini`}</span>
          <span
            className={clsx(
              'grid size-6 place-items-center rounded-full font-semibold',
              index < reached ? 'bg-success text-on-status' : 'bg-neutral-soft text-muted',
            )}
          >
            {index + 1}
          </span>
          <span className="mt-1 text-muted">{station}</span>
        </li>
      ))}
    </ol>
  </div>
)
