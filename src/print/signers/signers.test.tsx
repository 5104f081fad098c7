/*
 * Checks who signs a document, with which number and on which date. The first tests call the pure
 * rules directly: number formatting, choosing a unit's holder, finding the principal and
 * overlaying signers. The later ones sign in to the test school and render the signature component
 * against its answers, including papers of a past year and a print that has to wait for the list
 * of years. The last one renders a printed teacher.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { render, screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openNewSchool, requests, signIn } from '@tests/app'
import type { ReactNode } from 'react'
import { expect, test, vi } from 'vitest'

import type { StrukturTree } from '@/academic/organisation/rules'
import { tahunPelajaranApi } from '@/academic/periods/api'
import { useYearOfMonth } from '@/academic/periods/queries'
import { academicQueries } from '@/academic/queries'
import { cache } from '@/core/cache'
import { useAuthStore } from '@/core/session'
import { raporApi } from '@/grades/api'
import { PrintAtOnce } from '@/print/preview/PrintAtOnce'

import { findPrincipal } from './principal'
import { overlaySigner, pickUnitHolder, signerNumber, type UnitHolder } from './rules'
import { UniversalDocumentSignatures } from './UniversalDocumentSignatures'
import { UniversalTeacherIdentity } from './UniversalTeacherIdentity'
import { resolveSigners } from './useDocumentSigners'

/**
 * Uses the application's own cache, so what a test fetches through cache directly and what a
 * rendered component reads are the same entries.
 */
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={cache}>{children}</QueryClientProvider>
)

// The NIP prefix is stripped in whatever spelling and then set again as "NIP. ". Texts that still
// begin with a letter afterwards, such as "NIS. 34", keep their own prefix. A dash or the word
// "null" counts as no number.
test.each([
  ['198503122010011004', 'NIP. 198503122010011004'],
  ['nip.  19790304', 'NIP. 19790304'],
  ['NIP : 19790304', 'NIP. 19790304'],
  ['No. Anggota: 12', 'No. Anggota: 12'],
  ['NIS. 34', 'NIS. 34'],
  ['NULL', ''],
  [' - ', ''],
  [undefined, ''],
])('the number %s is printed as "%s"', (number, printed) => expect(signerNumber(number)).toBe(printed))

// The wanted duty is SEKRETARIS in all rows. In the second row the inactive leader is filtered out
// and nobody has the duty, so the first person left, 2, signs. A holder without is_active counts
// as at work.
test.each([
  ['its leader', [{ id: 1 }, { id: 2, is_leader: true }], 2],
  [
    'someone at work, when the leader has left',
    [{ id: 1, is_leader: true, is_active: false }, { id: 2 }, { id: 3 }],
    2,
  ],
  ['whoever has the duty', [{ id: 1 }, { id: 2, assignment_flag: 'SEKRETARIS' }], 2],
  ['nobody', [], undefined],
])('a unit is signed for by %s', (_, holders, id) => {
  expect(pickUnitHolder<UnitHolder & { id: number }>(holders, 'SEKRETARIS')?.id).toBe(id)
})

test('the organisation names the signers, the profile the headmaster that it lacks', () => {
  const unit = (name: string, details: string, unit_id?: string) => ({
    id: name,
    nama: '',
    unit_id,
    members: [{ id: name, name, details, updated_at: '' }],
  })
  // "Unknown" is skipped as a name, so the principal must come from the profile. Two KAPROG units
  // make the choice of programme matter: a lone unit would be taken without one.
  const tree = {
    KEPALA_SEKOLAH: [unit('Unknown', 'GURU')],
    BENDAHARA_KOPERASI: [unit('Nur Hasanah', 'NIP 1985 0312 2010')],
    KAPROG: [unit('Joko', '', 'tkr'), unit('Rina', '', 'akl')],
  }
  const profile = { kepala_sekolah: 'Dr. Bambang', nip_kepala: '1968' }
  const signers = resolveSigners({ tree, sekolah: profile }, { jurusanId: 'akl' })
  expect(signers.kepsek).toMatchObject({ personName: 'Dr. Bambang', nip: '1968', isAssigned: true })
  expect(signers.bendaharaKoperasi).toMatchObject({ personName: 'Nur Hasanah', nip: '198503122010' })
  expect(signers.kaprog.personName).toBe('Rina')
  // With two programmes and no jurusanId neither unit is meant, so the name stays empty rather
  // than falling to the first head.
  expect(resolveSigners({ tree, sekolah: profile }).kaprog).toMatchObject({ personName: '', isAssigned: false })
})

const chart = (name: string) => ({
  KEPALA_SEKOLAH: [{ id: '1', nama: '', members: [{ id: '1', name, details: 'NIP 1970', updated_at: '' }] }],
})
const budi = { kepala_sekolah: 'Dr. H. Budi Santoso, M.Pd.' }

// The expected number tells which source was used. "Dr. H. Budi Santoso, M.Pd." and "BUDI SANTOSO"
// both reduce to "budisantoso", so the chart may supply 1970; "Asep" does not match, so his number
// is left out.
test.each([
  ['the profile first', { sekolah: { ...budi, nip_kepala: 'NIP. 1968' }, tree: chart('Asep') }, '1968'],
  ['the school record next', { sekolah: {}, tenantInfo: { ...budi, nip_kepala: '1969' }, tree: chart('Asep') }, '1969'],
  ['the record in English', { tenantInfo: { headmaster_name: budi.kepala_sekolah, headmaster_nip: '1971' } }, '1971'],
  ['the chart last', { sekolah: { kepala_sekolah: '-' }, tree: chart(budi.kepala_sekolah) }, '1970'],
  ['the profile, with his number from the chart', { sekolah: budi, tree: chart('BUDI SANTOSO') }, '1970'],
  ['the profile, without his predecessor’s number', { sekolah: budi, tree: chart('Asep') }, ''],
])('the principal is named by %s', (_, sources, nip) => {
  expect(findPrincipal(sources)).toEqual({ name: budi.kepala_sekolah, nip })
})

test('papers of another year are signed by its own principal, where its chart has one', () => {
  const signer = (tree: StrukturTree, isOtherYear: boolean) =>
    resolveSigners({ tree, sekolah: budi, isOtherYear }).kepsek.personName
  const [unit] = chart('Asep').KEPALA_SEKOLAH
  // A member marked goes_on does not outrank the profile, even in another year.
  const goingOn = { KEPALA_SEKOLAH: [{ ...unit!, members: unit!.members.map((one) => ({ ...one, goes_on: true })) }] }
  expect(signer(chart('Asep'), true)).toBe('Asep')
  // The profile's principal signs when the past year's chart is empty, when its holder goes on,
  // and when the year is the present one.
  for (const [tree, isOtherYear] of [
    [{}, true],
    [goingOn, true],
    [chart('Asep'), false],
  ] as const)
    expect(signer(tree, isOtherYear)).toBe(budi.kepala_sekolah)
})

test('another person never signs with the first one’s number', () => {
  const kepsek = { roleTitle: 'Kepala Sekolah,', personName: 'Dr. Bambang', nip: '1968', signatureImage: 'ttd.png' }
  expect(overlaySigner(kepsek, { personName: 'Plt. Siti' })).toMatchObject({ nip: '', signatureImage: '' })
  // An undefined or empty value in the overlay says nothing, so the same person keeps his number.
  // Only a different, non-empty name clears it.
  expect(overlaySigner(kepsek, { personName: 'Dr. Bambang', nip: undefined })).toMatchObject({ nip: '1968' })
  expect(overlaySigner(kepsek, { personName: '', nip: '' })).toEqual(kepsek)
})

test('a document that names nobody is signed by the headmaster, one with its own signers asks for none', async () => {
  await signIn()
  const left = { roleTitle: 'Bendahara', personName: '( ............ )' }
  const { rerender } = render(
    <UniversalDocumentSignatures layout="dual_custom" signerLeft={left} titimangsaCity="Subang" />,
    { wrapper },
  )
  screen.getByText(/^Subang, \d+ \p{L}+ \d{4}$/u)
  // The city is given and dual_custom has no standard offices, so the queries stay disabled. This
  // must be checked before the rerender, which does need the school's data.
  expect(requests()).toEqual([])

  rerender(<UniversalDocumentSignatures layout="single_kepsek" titimangsaCity="Subang" titimangsaDate="1 Juli 2026" />)
  await screen.findByText('Dr. H. Bambang Sutrisno, M.Pd.')
  screen.getByText('Subang, 1 Juli 2026')
  screen.getByText('Kepala Sekolah,')
})

test('a paper of a year that is over is signed by its end', async () => {
  await signIn()
  const former = (await tahunPelajaranApi.getAll({})).find(({ is_active }) => !is_active)!
  render(<UniversalDocumentSignatures layout="single_kepsek" titimangsaCity="Subang" tahunPelajaranId={former.id} />, {
    wrapper,
  })
  const signed = await screen.findByText(/^Subang, 30 Juni/)
  // The second half of the school year: "2025/2026".slice(5) is "2026", the year in which its 30
  // June falls.
  expect(signed.textContent).toContain(former.tahun.slice(5))
})

test('where a past year’s chart names no principal, its report settings do', async () => {
  const records = openNewSchool().store.of('cakrawala')
  const former = records.find('academic/tahun-pelajaran', { is_active: false }).at(-1)!
  records.put('rapor/pengaturan', { id: former.id, kepsek_nama: 'Drs. Asep', kepsek_nip: '1960' })
  await useAuthStore.getState().loginAction('admin@sekolah.test', 'rahasia')
  // Makes the first fetch of the profile fail. A failed first fetch leaves no data in the cache,
  // so the component asks again once the mock is restored, and must then find the name set above.
  const settings = vi.spyOn(raporApi, 'getSettingsSummary').mockRejectedValue(new Error('no answer'))
  await expect(cache.fetchQuery(academicQueries.sekolah(former.id))).rejects.toThrow('no answer')
  settings.mockRestore()
  const signers = <UniversalDocumentSignatures layout="single_kepsek" tahunPelajaranId={former.id} />
  render(signers, { wrapper })
  expect(await screen.findByText('Drs. Asep')).toBeTruthy()
})

test('a slip is not printed before it is known whose year it is about', async () => {
  await signIn()
  const former = (await tahunPelajaranApi.getAll({})).find(({ is_active }) => !is_active)!
  const Slip = () => {
    // September lies in the first half of a school year, so "2025/2026" is looked up as "2025-09".
    // Until the list of years arrives, the id passed on is undefined, not null, and that is what
    // makes the signatures wait for the list.
    const year = useYearOfMonth(`${former.tahun.slice(0, 4)}-09`)
    return <UniversalDocumentSignatures layout="single_kepsek" titimangsaCity="Subang" tahunPelajaranId={year?.id} />
  }
  answerOnce('get', '/academic/tahun-pelajaran', { delay: 1500 })
  const printed: (string | null)[] = []
  // Keeps the page's text at the moment of printing; looking at the page afterwards could not show
  // that it was printed too early.
  vi.spyOn(window, 'print').mockImplementation(() => void printed.push(document.body.textContent))
  render(
    <PrintAtOnce onDone={vi.fn<() => void>()}>
      <Slip />
    </PrintAtOnce>,
    { wrapper },
  )
  // The answer is held back for 1.5 seconds, longer than waitFor's usual one second, hence the
  // larger timeout.
  await waitFor(() => expect(printed).toHaveLength(1), { timeout: 5000 })
  expect(printed[0]).toContain('Subang, 30 Juni')
})

// The date goes to the last signer present in the first tier: with the right one hidden, that is
// Asep on the left. A signer's own topDate suppresses the general one altogether.
test.each([
  ['the right one', 'dual_custom', {}, 'Siti'],
  ['the left one, when he signs alone', 'dual_custom', { showSignerRight: false }, 'Asep'],
  ['the last of three', 'tri_party_row', { signerCenter: { personName: 'Rina' } }, 'Siti'],
  [
    'whoever brings a date of his own',
    'dual_custom',
    { signerLeft: { personName: 'Asep', topDate: 'Subang, 1 Juli' } },
    'Asep',
  ],
] as const)('place and date stand once, above %s', (_, layout, more, name) => {
  const signers = { signerLeft: { personName: 'Asep' }, signerRight: { personName: 'Siti' } }
  const { container } = render(
    <UniversalDocumentSignatures layout={layout} titimangsaCity="Subang" {...signers} {...more} />,
    { wrapper },
  )
  // getByText throws on a second match, so this also proves that the date stands once. Its parent
  // element must hold the expected signer's name.
  expect(within(container).getByText(/^Subang, /).parentElement!.textContent).toContain(name)
})

test('a printed teacher without numbers keeps both places', () => {
  const guru = { nama_guru: 'Siti', nip: null, pangkat_golongan: null }
  render(<UniversalTeacherIdentity id="1" data={guru} mode="print" />, { wrapper })
  // Both numbers fall back to a dash separately, so the slash between them remains.
  expect(screen.getByText('NIP / NUPTK').nextSibling?.textContent).toBe('- / -')
})
