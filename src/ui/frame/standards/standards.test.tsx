/*
 * Checks how an address finds its page, what the real registry holds, and how a standard and a
 * score are shown. The address cases use a small registry of their own, so they do not depend on
 * the real pages.
 */
import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'

import { StandardItem } from './HardeningStandardsPanel'
import { scoreColour } from './LighthouseAuditPanel'
import { getHardeningEntry, guessPageKey, HARDENING_REGISTRY, type PageQualityRecord } from './registry'

afterEach(cleanup)

/**
 * The cast lets the answers and the display name be left out, because guessPageKey reads only
 * these two fields.
 */
const page = (relativePath: string) =>
  ({ relativePath, filename: relativePath.split('\\').at(-1) }) as PageQualityRecord

const registry = {
  rekap: page('src\\attendance\\RekapPage.tsx'),
  petugas: page('src\\gate\\PetugasPage.tsx'),
  pos: page('src\\cooperative\\PosPage.tsx'),
  unbuilt: page(''),
}

// For /attendance/petugas, petugas scores 3, one for the matching path part and two for the file
// name, while rekap gets 1 for its folder.
test.each([
  ['/kesiswaan/monitoring/', 'kesiswaan_monitoring'],
  ['/hubin/monitoring', undefined],
  ['/academic/guru', 'academic_guru'],
  ['/attendance/petugas', 'petugas'], // the file's name weighs more than its folder
  ['/attendance/sesi', 'rekap'], // of two equals, the earlier
  ['/Cooperative/POS', 'pos'],
  ['/xyz', undefined],
])('%s shows the page %s', (path, key) => {
  expect(guessPageKey(path, registry)).toBe(key)
})

test('the registry knows every page, and of those that exist what they keep', () => {
  expect(Object.keys(HARDENING_REGISTRY)).toHaveLength(217)
  expect(HARDENING_REGISTRY.academic_kelas).toMatchObject({
    relativePath: expect.stringMatching(/^src\\academic\\classes\\\w+\.tsx$/),
    usesUiComponents: true,
  })
  expect(getHardeningEntry('academic_kelas')?.standards.length).toBeGreaterThan(10)
  // Every plain object inherits toString, so a lookup without the own-property check would find
  // something here.
  expect(getHardeningEntry('toString')).toBeUndefined()
})

test('an unknown state counts as unmet', () => {
  render(<StandardItem standard={{ name: 'Tema', status: '' }} isCritical />)
  expect(screen.getByText('UNKNOWN').className).toContain('danger')
  expect(screen.queryByText('CRITICAL')).not.toBeNull()
})

test.each([
  [90, 'success'],
  [50, 'warning'],
  [49, 'danger'],
])('a score of %d is a %s', (score, colour) => {
  expect(scoreColour(score)).toContain(colour)
})
