/*
 * Times one changed subject in the schedule grid of 100 teachers, against a grid in which every
 * line is drawn again. A button inside the sample component swaps two prepared weeks that differ
 * only in the first teacher's subject. The teachers' `nip` getters note the lines drawn in a set
 * shared by both sides, which is cleared before each click and must then hold exactly the expected
 * number.
 */
import { useState } from 'react'
import { flushSync } from 'react-dom'

import { SCHOOL_DAY_CODES } from '@/core/dates'
import { JadwalGuruMatrix } from '@/schedule/builder/JadwalGuruMatrix'
import { BUILDER_SLOT_NUMBERS, type ScheduleRow } from '@/schedule/builder/rules'

import { show } from './harness/browser.ts'
import type { Benchmark } from './harness/measure.ts'

const drawn = new Set<number>()
const teachers = Array.from({ length: 100 }, (_, n) => ({
  id: `guru-${n}`,
  nama_guru: `Guru ${n}`,
  // Only a line that is being drawn asks for it.
  get nip() {
    drawn.add(n)
    return undefined
  },
}))

/** A new read of the week, in which the first teacher's subject is this one. */
const weekWith = (subject: string): ScheduleRow[] =>
  teachers.flatMap(({ id }, n) =>
    SCHOOL_DAY_CODES.flatMap((hari) =>
      [1, 2, 5].map((slot_index) => ({
        id: `${id}-${hari}-${slot_index}`,
        guru_id: id,
        kelas_id: 'kelas',
        mapel_id: 'mapel',
        hari,
        slot_index,
        jam_mulai: '',
        jam_selesai: '',
        jenis_kegiatan: 'KBM',
        Mapel: { nama_mapel: n ? 'Matematika' : subject },
      })),
    ),
  )

/**
 * Both weeks consist of new row objects throughout, as after a real read. For one line to be
 * drawn, the grid has to see that the other 99 teachers' lessons are equal although the objects
 * are not.
 */
async function edit(guruList: () => typeof teachers, lines: number) {
  const [before, after] = [weekWith('Matematika'), weekWith('Sejarah')]
  function Grid() {
    const [rows, setRows] = useState(before)
    return (
      <>
        <button type="button" onClick={() => setRows(rows === before ? after : before)}>
          Ubah
        </button>
        <JadwalGuruMatrix guruList={guruList()} allJadwal={rows} masterGridHari="SEMUA" slots={BUILDER_SLOT_NUMBERS} />
      </>
    )
  }
  const stage = await show(<Grid />)
  return () => {
    drawn.clear()
    // Has React draw within the click, so that the set is complete when it is checked.
    flushSync(() => stage.querySelector('button')!.click())
    if (drawn.size !== lines) throw new Error(`${drawn.size} lines were drawn.`)
    return stage.offsetHeight // laid out; waiting for the next frame would hide the work
  }
}

export default {
  title: 'One edit in the master grid, 100 teachers by 78 slots, which redraws one line',
  goal: 0.5,
  against: 'redrawing every line',
  runs: 5,
  slowdown: 4,
  ours: () => edit(() => teachers, 1),
  // Cloning reads each getter, which notes all 100 teachers, and gives the grid new teacher
  // objects whenever it is drawn.
  reference: () => edit(() => structuredClone(teachers), teachers.length),
} satisfies Benchmark
