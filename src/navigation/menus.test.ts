/*
 * Checks the menus of several desks on two points: when an entry shows a counter, and which
 * entries a person's rights bring in. Each case calls the menu builders directly with small
 * inputs.
 */
import { expect, test } from 'vitest'

import { getKoperasiMenuLinks, getKoperasiPresentCategories } from '@/cooperative/desk/menu'
import { getWalasMenuItems } from '@/dashboards/homeroom/menu'
import { getHubinMenuItems } from '@/internship/desk/menu'
import { getBkkMenuItems } from '@/internship/job-board/menu'
import { getTuMenuItems, getTuMenuLinks } from '@/office/desk/menu'

/**
 * Gives `undefined` both for a missing entry and for one without a badge.
 */
const badgeOf = (entries: { id: string; badge?: unknown }[], id: string) => entries.find((one) => one.id === id)?.badge

// Zero is not treated alike everywhere: the student book shows 0, while absences and the alumni
// rate show nothing.
test.each([
  ['nothing is known', badgeOf(getWalasMenuItems(), 'siswa'), undefined],
  ['nobody is absent', badgeOf(getWalasMenuItems({ tidakHadirToday: 0 }), 'presensi'), undefined],
  ['three are absent', badgeOf(getWalasMenuItems({ tidakHadirToday: 3 }), 'presensi'), 3],
  ['the student book is empty', badgeOf(getTuMenuItems({ totalSiswaAktif: 0 }), 'buku-induk'), 0],
  ['agreements expire', badgeOf(getHubinMenuItems({ mouExpiringCount: 3 }), 'mitra'), '3 Exp'],
  ['alumni have work', badgeOf(getBkkMenuItems({ tracerAbsorbedPct: 72.5 }), 'tracer'), '72.5'],
  ['no alumni have work', badgeOf(getBkkMenuItems({ tracerAbsorbedPct: 0 }), 'tracer'), undefined],
])('the counter when %s', (_, badge, expected) => {
  expect(badge).toBe(expected)
})

test('entries need their rights, and the chair’s are nobody else’s', () => {
  const none = () => false
  const all = () => true
  expect(getTuMenuLinks(none).map(({ id }) => id)).toEqual(['beranda', 'struktur_organisasi'])
  // One right can open several entries; `arrayContaining` allows others beside them.
  const clerks = getTuMenuLinks((right) => right === 'correspondence.outbox.manage').map(({ id }) => id)
  expect(clerks).toEqual(expect.arrayContaining(['mutasi', 'bast-ijazah', 'dkn']))
  // The chair's entry depends on `isKoperasiHead`: holding every right does not bring it, and
  // holding none does not prevent it.
  const delegation = (entries: { id: string }[]) => entries.some(({ id }) => id === 'delegasi')
  expect(delegation(getKoperasiMenuLinks(all))).toBe(false)
  expect(delegation(getKoperasiMenuLinks(none, { isKoperasiHead: true }))).toBe(true)
  const secretarys = getKoperasiMenuLinks((right) => right === 'cooperative.settings.manage').map(({ id }) => id)
  expect(secretarys).toContain('pengaturan')
  // Passed in with money first and expected with shop first, so the result must not simply follow
  // the order of the entries.
  const [money, shop] = ['keuangan', 'ritel'].map((category) => ({ id: category, label: category, category }))
  expect(getKoperasiPresentCategories([money!, shop!]).map(({ id }) => id)).toEqual(['ritel', 'keuangan'])
})
