/*
 * Pins the texts that the date helpers give for Indonesian readers. The moment formatters read the
 * school's zone from `active_timezone` in `localStorage`, so tests that expect a real moment set
 * it before they format. Calendar dates and day codes are checked without it.
 */
import { expect, test } from 'vitest'

import {
  findDayOption,
  formatHariTanggal,
  formatJam,
  formatTanggal,
  formatTanggalIndonesia,
  formatTanggalJam,
  formatTanggalPanjang,
  formatTenantDateTime,
  formatTtl,
  getDayLabel,
  getDayShortLabel,
} from './dates'

/**
 * 15:30 UTC is 22.30 at UTC+7, but 00.30 of the next day at UTC+9, so weekday and date must move
 * along with the hour.
 */
const at = '2026-03-08T15:30:00Z'

test.each([
  ['Asia/Jakarta', ['08 Mar 2026', 'Min, 08 Mar 2026', '08 Mar 2026, 22.30', '22.30', '8 Maret 2026']],
  ['Asia/Jayapura', ['09 Mar 2026', 'Sen, 09 Mar 2026', '09 Mar 2026, 00.30', '00.30', '9 Maret 2026']],
  ['', ['08 Mar 2026', 'Min, 08 Mar 2026', '08 Mar 2026, 22.30', '22.30', '8 Maret 2026']],
])('one moment at a school in "%s"', (timezone, texts) => {
  localStorage.setItem('active_timezone', timezone)
  const formats = [formatTanggal, formatHariTanggal, formatTanggalJam, formatJam, formatTenantDateTime]
  expect(formats.map((format) => format(at))).toEqual(texts)
})

test('callers replace parts of a date', () => {
  localStorage.setItem('active_timezone', 'Asia/Jakarta')
  expect(formatTanggal(at, { month: 'long' })).toBe('08 Maret 2026')
  expect(formatTenantDateTime(at, { day: '2-digit', month: 'short' })).toBe('08 Mar 2026')
})

// 0 counts as missing, not as the start of 1970, because `readDate` turns every falsy value into
// NaN. Only `besok` is truthy, so the last two formatters return it unchanged.
test.each([null, undefined, '', 0, 'besok'])('%j is no date', (value) => {
  const formats = [formatTanggal, formatHariTanggal, formatTanggalJam, formatJam, formatTenantDateTime]
  expect(formats.map((format) => format(value))).toEqual(['-', '-', '-', '-', '-'])
  expect(formatTanggalPanjang(value)).toBe(value || '-')
  expect(formatTanggalIndonesia(value)).toBe(value || '')
})

// Month 13 has no name and does not parse as a date either, so the text comes back. A `Date` is
// read by its local parts, hence one built from local parts, where month 4 is May.
test.each([
  ['2023-07-17T00:00:00.000Z', '17 Juli 2023'],
  ['2009-05-07', '7 Mei 2009'],
  ['2009-05-07 23:59:59', '7 Mei 2009'],
  ['2023-13-01', '2023-13-01'],
  [new Date(2009, 4, 7), '7 Mei 2009'],
])('the calendar date %s is taken as written', (value, text) => {
  expect(formatTanggalIndonesia(value)).toBe(text)
})

test.each([
  ['Klaten', '2009-05-07', 'Klaten, 7 Mei 2009'],
  ['Klaten', null, 'Klaten'],
  ['', '2009-05-07', '7 Mei 2009'],
  ['-', null, '-'],
])('born in "%s" on %s', (place, date, text) => {
  expect(formatTtl(place, date)).toBe(text)
})

// `AHAD` is not among the codes and has no fallback here, so it is returned itself.
test('days are found however their code is written', () => {
  expect(findDayOption(' jumat ')).toMatchObject({ id: 'JUMAT', short: 'Jum', isWeekend: false })
  expect([getDayLabel('sabtu'), getDayLabel('AHAD'), getDayShortLabel('', '-')]).toEqual(['Sabtu', 'AHAD', '-'])
})
