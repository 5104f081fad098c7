/*
 * Checks that a change to one kind of master data refreshes every cached list it affects.
 * Observers load all the queries in `shown` into the app's cache, as open screens would. A change
 * then goes straight to the API, past the cache, which must leave some lists behind the server.
 * After `dataChanged` with that kind, a second comparison must find none behind.
 */
import { hashKey, QueryClient, QueryObserver, type FetchQueryOptions } from '@tanstack/react-query'
import { waitFor } from '@testing-library/react'
import { signIn } from '@tests/app'
import { afterEach, expect, test } from 'vitest'

import { kelasApi } from '@/academic/classes/api'
import { kelasQueries } from '@/academic/classes/queries'
import { jurusanApi } from '@/academic/majors/api'
import { jurusanQueries } from '@/academic/majors/queries'
import { strukturApi } from '@/academic/organisation/api'
import { strukturQueries } from '@/academic/organisation/queries'
import { tahunPelajaranApi } from '@/academic/periods/api'
import { semesterQueries, tahunPelajaranQueries } from '@/academic/periods/queries'
import { cache, dataChanged, type Kind } from '@/core/cache'
import { getTenantToday } from '@/core/time'
import { siswaApi } from '@/students/api'
import { siswaQueries } from '@/students/queries'
import { guruApi } from '@/teachers/api'
import { guruQueries } from '@/teachers/queries'

import { academicQueries } from './queries'

/** Everything that screens show of the school's master data. */
const shown = [
  academicQueries.stats(),
  academicQueries.sekolah(),
  tahunPelajaranQueries.whole(),
  tahunPelajaranQueries.active(),
  semesterQueries.whole(),
  jurusanQueries.whole(),
  kelasQueries.list({ search: 'X AKL 1' }),
  kelasQueries.whole({ is_active: true }),
  kelasQueries.detail('x-akl-1'),
  siswaQueries.whole({ kelas_id: 'x-akl-1' }),
  guruQueries.list({}),
  guruQueries.detail('guru-001'),
  strukturQueries.units(),
  strukturQueries.tree(),
] as FetchQueryOptions[]

/**
 * Makes a teacher principal from today on, at the first post that the tree lists under
 * `KEPALA_SEKOLAH`.
 */
async function appointPrincipal() {
  const [post] = (await strukturApi.getStrukturOrganisasiTree()).KEPALA_SEKOLAH!
  await strukturApi.assignGuruToUnit(post!.id, { guru_id: 'guru-001', start_date: getTenantToday() })
}

/**
 * The unsubscribe functions of the observers that are still open.
 */
const closing: (() => void)[] = []
// `splice(0)` empties the list while handing it over, so nothing is closed twice by a later test.
afterEach(() => closing.splice(0).forEach((close) => close()))

/** The lists that differ from what the server says by now. */
async function outdated() {
  // A new client has nothing cached, so each query really goes to the server.
  const server = new QueryClient()
  const answers = await Promise.all(shown.map((query) => server.fetchQuery(query)))
  // Compares contents, not references. `hashKey` ignores the order of an object's keys, and the
  // array around each value lets it hash a missing one too.
  const isOutdated = (_: unknown, i: number) =>
    hashKey([cache.getQueryData(shown[i]!.queryKey)]) !== hashKey([answers[i]])
  return shown.filter(isOutdated).map(({ queryKey }) => queryKey)
}

test.each<[Kind, () => Promise<unknown>]>([
  ['kelas', () => kelasApi.update('x-akl-1', { nama_kelas: 'Kelas Baru' })],
  ['jurusan', () => jurusanApi.update('AKL', { nama: 'Jurusan Baru' })],
  ['guru', () => guruApi.update('guru-001', { nama_guru: 'Guru Baru' })],
  ['siswa', () => siswaApi.update('siswa-0013', { status: 'PINDAH', kelas_id: null })],
  ['struktur', appointPrincipal],
  ['semester', () => tahunPelajaranApi.activate('tp-2025')],
])('a change of %s reaches everything that shows it', async (kind, change) => {
  await signIn()
  // Subscribing starts each fetch and keeps the query active; React Query by default refetches
  // only active queries when they are invalidated.
  closing.push(...shown.map((query) => new QueryObserver(cache, query).subscribe(() => {})))
  // A fetch still under way could bring in the change by itself and spoil the comparison.
  await waitFor(() => expect(cache.isFetching()).toBe(0))
  await change()
  // At least three lists must be behind by now, or the last check would prove little.
  expect((await outdated()).length).toBeGreaterThan(2)
  await dataChanged(kind)
  expect(await outdated()).toEqual([])
})
