/*
 * Draws a teacher's lessons of one week as a table and opens a dialog for a clicked lesson. The
 * rows come from `useTeacherWeeklySchedule`; those of one day are parted into lanes by `lanesOf`,
 * and `mergeConsecutiveSlots` turns each lane into cells. One column count sets the header, the
 * cells and the minimum width, so the rows of the table line up. The clicked cell is held in state
 * and is what the dialog shows.
 */
import { useState } from 'react'

import { useWeekDays } from '@/academic/state'
import { getNameHashColor } from '@/academic/subjects/rules'
import { getDayLabel, getDayShortLabel, formatPukul } from '@/core/dates'
import { lanesOf } from '@/schedule/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { mergeClassNames } from '@/ui/theme/classNames'

import { useTeacherWeeklySchedule } from './queries'
import { classNameOf, columnCount, mergeConsecutiveSlots, subjectOf, type WeekCell, type WeekLesson } from './rules'

type Props = { guruId?: string; guruNama?: string; className?: string }

/**
 * The colour is derived from the class name, so lessons of one class match in the table and in the
 * dialog. Rows without a class name share the colour of the fallback name.
 */
const colourOf = (lesson: WeekLesson) => getNameHashColor(classNameOf(lesson)).dotHex

/** A teacher's week: the school days from top to bottom, the lesson hours from left to right. */
export default function StaffWeeklyScheduleWidget({ guruId, guruNama, className }: Props) {
  // Without `guruId` the hook takes the signed-in teacher, and with neither it returns no rows, so
  // the badge reads 0 JP.
  const { rawSchedules, totalWeeklyJp, isLoading, query } = useTeacherWeeklySchedule(guruId)
  // `Required` because a cell can be clicked only if it has a lesson. The cell is kept as it was
  // when clicked, so a later refetch does not alter an open dialog. The setter's name hides the
  // browser's `window.open` within this component.
  const [opened, open] = useState<Required<WeekCell>>()
  // Counted over the whole week and not by day, so that the days share their columns. While
  // nothing has been read it is the minimum of 7, which also sizes the loading row.
  const columns = columnCount(rawSchedules)
  const days = useWeekDays()
  // A failed refetch keeps the table, because the older data is still there. The error takes its
  // place only when there is no data at all.
  const hasFailed = query.isError && !query.data
  return (
    <section className={mergeClassNames('min-w-0', className)}>
      <header className="flex flex-wrap items-center gap-2 px-gutter py-3 lg:px-3">
        <div className="mr-auto">
          <h2 className="text-lg font-semibold">Matriks Jadwal Mengajar Guru</h2>
          {guruNama && <p className="text-sm text-muted">Pengajar: {guruNama}</p>}
        </div>
        <div className="flex gap-2">
          {!isLoading && !hasFailed && <Badge variant="primary">{`Beban: ${totalWeeklyJp} JP / Minggu`}</Badge>}
          <Badge>Senin — {getDayLabel(days.at(-1))}</Badge>
        </div>
      </header>
      {hasFailed ? (
        <Reading query={query} name="Jadwal mengajar" />
      ) : (
        <div className="overflow-x-auto">
          <table className="w-full table-fixed border-t text-sm" style={{ minWidth: `${3 + columns * 3.25}rem` }}>
            <thead className="bg-sunken text-xs text-muted">
              <tr className="*:py-2">
                <th className="sticky left-0 w-12 bg-sunken">HARI</th>
                {Array.from({ length: columns }, (_, index) => (
                  <th key={index}>
                    <span className="max-sm:hidden">JAM </span>
                    {index + 1}
                  </th>
                ))}
              </tr>
            </thead>
            <tbody>
              {isLoading ? (
                <tr>
                  <td colSpan={columns + 1} className="h-84 px-gutter text-muted sm:text-center">
                    Memuat data jadwal mengajar...
                  </td>
                </tr>
              ) : (
                days.map((day) => {
                  // `mergeConsecutiveSlots` keeps one row for each slot, so lessons at the same
                  // hour must be parted first. With two lessons at hour 3 the day gets two lanes,
                  // and both are drawn.
                  const lanes = lanesOf(rawSchedules.filter(({ hari }) => hari === day))
                  // A day without lessons gets one empty lane, or its row and label would vanish.
                  // The label is drawn with the first lane and spans the others: with two lanes
                  // `rowSpan` is 2 and the second row has no heading cell.
                  return (lanes.length ? lanes : [[]]).map((lane, line, all) => (
                    <tr key={`${day} ${line}`} className="border-t">
                      {!line && (
                        <th scope="row" rowSpan={all.length} className="sticky left-0 z-1 h-14 bg-sunken text-xs">
                          {getDayShortLabel(day)}
                        </th>
                      )}
                      {mergeConsecutiveSlots(lane, day, columns).map(({ slot, colSpan, item }) => (
                        <td key={slot} colSpan={colSpan} className="border-l p-0.5">
                          {item && <Lesson lesson={item} onOpen={() => open({ slot, colSpan, item })} />}
                        </td>
                      ))}
                    </tr>
                  ))
                })
              )}
            </tbody>
          </table>
        </div>
      )}
      {opened && <Detail {...opened} onClose={() => open(undefined)} />}
    </section>
  )
}

/**
 * Both lines are cut off when the cell is narrow, so `title` carries the full class and subject.
 */
const Lesson = ({ lesson, onOpen }: { lesson: WeekLesson; onOpen: () => void }) => (
  <button
    type="button"
    title={`${classNameOf(lesson)}: ${subjectOf(lesson)}`}
    className="block h-13 w-full rounded-sm border-l-3 bg-neutral-soft px-1.5 text-left hover:bg-hover"
    style={{ borderColor: colourOf(lesson) }}
    onClick={onOpen}
  >
    <span className="block truncate font-semibold">{classNameOf(lesson)}</span>
    <span className="block truncate text-xs text-muted">{subjectOf(lesson)}</span>
  </button>
)

/**
 * `item` is the first hour of the block with the end of its last known hour in
 * `jam_selesai_merged`, so the clock times cover the whole block. The hour numbers come from the
 * cell: slot 3 with a span of 2 reads "Slot Jam ke-3 s/d 4", and a single hour leaves out the
 * range.
 */
function Detail({ slot, colSpan, item, onClose }: Required<WeekCell> & { onClose: () => void }) {
  const title = (
    <span className="flex flex-wrap items-center gap-2">
      <Badge className="text-sm">
        <span className="size-2.5 rounded-full" style={{ background: colourOf(item) }} />
        {classNameOf(item)}
      </Badge>
      Hari {getDayLabel(item.hari)}
    </span>
  )
  return (
    <Modal title={title} closeLabel="Tutup" onClose={onClose}>
      <dl className="grid grid-cols-2 gap-4 [&_dt]:text-sm [&_dt]:text-muted">
        <div className="col-span-full">
          <dt>Mata Pelajaran</dt>
          <dd className="flex flex-wrap items-center gap-x-2 font-semibold">
            {subjectOf(item)}
            {item.UnitPengajaran && <Badge>Unit: {item.UnitPengajaran.nama_unit}</Badge>}
          </dd>
          {item.Mapel?.kode_mapel && <dd className="text-sm">Kode: {item.Mapel.kode_mapel}</dd>}
        </div>
        <div>
          <dt>Alokasi Waktu</dt>
          <dd className="font-semibold">{colSpan} Jam Pelajaran (JP)</dd>
          <dd className="text-sm">
            Slot Jam ke-{slot}
            {colSpan > 1 && ` s/d ${slot + colSpan - 1}`}
          </dd>
        </div>
        <div>
          <dt>Jam Mengajar</dt>
          <dd className="font-semibold">{formatPukul(item.jam_mulai, item.jam_selesai_merged)}</dd>
          <dd className="text-sm">Sifat: {item.jenis_kegiatan || 'TEORI'}</dd>
        </div>
      </dl>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Tutup Rincian
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
