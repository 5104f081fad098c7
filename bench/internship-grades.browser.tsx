/*
 * Three benchmarks of the internship pages: typing a score, opening both monitors, and building a
 * class's certificates as a PDF. They share the sample placements, from which grade rows or
 * certificates are made before the clock starts. Besides being timed, the work checks itself and
 * throws when too many rows change, too many queries are made or a picture is embedded again, so a
 * fast but wrong result fails.
 */
import type { ReactNode } from 'react'

import { cache } from '@/core/cache'
import PklNilaiIndustriTab from '@/internship/grading/PklNilaiIndustriTab'
import { effectiveScheme, PKL_SCORES, toGradeRow, type NilaiPkl } from '@/internship/grading/rules'
import { useEdits } from '@/internship/grading/state'
import type { GradeRights } from '@/internship/grading/useGradeRights'
import { useGradeSheet } from '@/internship/grading/useGradeSheet'
import PklMonitoringDudiTab from '@/internship/monitoring/PklMonitoringDudiTab'
import PklMonitoringSidangTab from '@/internship/monitoring/PklMonitoringSidangTab'
import type { MonitorProps } from '@/internship/monitoring/useMonitor'
import { buildPklCertificateClassPdf } from '@/internship/papers/PklPages'
import { certificateForDialog } from '@/internship/papers/records'
import { hubinQueries } from '@/internship/queries'
import { DEFAULT_PROVINCE_LOGO_DATA_URL } from '@/print/letterhead/emblem'
import { ConfirmProvider } from '@/ui/dialog/Confirm'

import { keystroke, painted, show } from './harness/browser.ts'
import type { Benchmark } from './harness/measure.ts'

/**
 * Interns with odd numbers have 80 in each score field and the even ones have no scores, so a
 * larger sample holds both kinds. Names of partners repeat after 40 and supervisors after 12:
 * intern 41 is at `PT Mitra 1` with `Guru 5`.
 */
const placements = (count: number) =>
  Array.from({ length: count }, (_, n) => ({
    id: `${n}`,
    Siswa: { nama_siswa: `Muhammad Rizky ${n}`, nis: `${2400 + n}`, Kelas: { nama_kelas: 'XII TKJ 1' } },
    Mitra: { nama: `PT Mitra ${n % 40}` },
    Pembimbing: { id: `${n % 12}`, nama_guru: `Guru ${n % 12}` },
    ...(n % 2 === 1 && Object.fromEntries(PKL_SCORES.map((field) => [field, 80]))),
  }))

const rowsOf = (count: number) => placements(count).map((one) => toGradeRow(one))
const scheme = effectiveScheme()
const grades = hubinQueries.rekap({})
const rights = { dudi: () => true, sidang: () => true } as unknown as GradeRights

const inApp = (content: ReactNode) => show(<ConfirmProvider>{content}</ConfirmProvider>)

function Sheet({ rows }: { rows: NilaiPkl[] }) {
  const sheet = useGradeSheet({
    rows,
    all: rows,
    status: '',
    grades,
    period: {},
    scheme,
    rights,
    isRead: true,
    isLoading: false,
  })
  return <PklNilaiIndustriTab sheet={sheet} />
}

async function typeInto(interns: number) {
  const stage = await inApp(<Sheet rows={rowsOf(interns)} />)
  document.getElementById('pkl-dudi-0-0')!.focus()
  await painted()
  // Never cleared, so it gathers the rows changed by all keys so far, and a second row fails the
  // next key.
  const touched = new Set<Element | null | undefined>()
  // Notes the table row around whatever changes its text, children or class; other attributes are
  // not watched. A text node has no `closest`, so its parent is asked. A change to the table body
  // itself, such as an added row, has no row around it and is noted as one more entry.
  new MutationObserver((changes) => {
    for (const { target } of changes)
      touched.add((target instanceof Element ? target : target.parentElement)?.closest('tr'))
  }).observe(stage.querySelector('tbody')!, {
    subtree: true,
    childList: true,
    characterData: true,
    attributeFilter: ['class'],
  })
  let count = 0
  return () => {
    // Looked at before the next key, by when the observer has been told of the last one.
    if (touched.size > 1) throw new Error(`A key has changed ${touched.size} rows.`)
    return keystroke(count++ % 2 ? 'Backspace' : '7')
  }
}

/**
 * The edits come from a hook, which needs a component around it to be called in.
 */
const Progress = (props: MonitorProps) => <PklMonitoringDudiTab {...props} edits={useEdits(props.period)} />

/**
 * The rows are made once, and each run then empties the cache and shows both monitors anew. At
 * most three queries may be in the cache afterwards, stored files aside; one for each intern would
 * make 430.
 */
function monitorsOf(interns: number) {
  const props = {
    rows: rowsOf(interns),
    grades,
    period: {},
    names: { tahun_pelajaran: '', semester: '' },
    onPrint() {},
  }
  return async () => {
    cache.clear()
    await inApp(
      <>
        <Progress {...props} />
        <PklMonitoringSidangTab {...props} showsPlotting />
      </>,
    )
    const reads = cache.getQueryCache().findAll({ predicate: ({ queryKey }) => queryKey[0] !== 'stored-file' }).length
    if (reads > 3) throw new Error(`The monitors make ${reads} reads.`)
  }
}

function certificatesOf(count: number) {
  const principal = { nama: 'Dra. Siti Nurhaliza', nip: '196801011994032005' }
  const school = { profile: {}, tenant: {}, nama: 'SMK Cakrawala', alamat: 'Jl. Merdeka 5', kota: 'Bandung', principal }
  const list = placements(count).map((one) => certificateForDialog(one, school, {}))
  return async () => {
    // Counts the calls of the progress callback, which must come once for each certificate.
    let told = 0
    const options = { logoDaerahBase64: DEFAULT_PROVINCE_LOGO_DATA_URL }
    const { blobUrl } = await buildPklCertificateClassPdf(list, 'Kelas', () => told++, options)
    // A picture with transparency is two objects.
    const pictures = (await (await fetch(blobUrl)).text()).split('/Subtype /Image').length - 1
    // Until it is revoked, the address keeps the whole PDF in memory, run after run.
    URL.revokeObjectURL(blobUrl)
    if (told !== count || pictures < 1 || pictures > 2)
      throw new Error(`${told} steps told, ${pictures} pictures embedded.`)
  }
}

export default [
  {
    title: 'A typed score among 430 interns, which changes one row',
    goal: 2,
    against: 'a sheet of one row',
    slowdown: 4,
    runs: 15,
    ours: () => typeInto(430),
    reference: () => typeInto(1),
  },
  {
    title: 'Both monitors of 430 interns, without a request for any of them',
    goal: 2,
    against: 'those of 25',
    ours: () => monitorsOf(430),
    reference: () => monitorsOf(25),
  },
  {
    title: '36 internship certificates, with progress and the logo embedded once',
    goal: 40,
    against: 'one',
    runs: 3,
    // At an equal pace, 36 certificates take 36 times as long as one, so the goal of 40 leaves
    // little room for work that grows faster than the class.
    ours: () => certificatesOf(36),
    reference: () => certificatesOf(1),
  },
] satisfies Benchmark[]
