import { isDay } from '@/core/days'
import { getTenantToday } from '@/core/time'

/** As they begin, also shortened or in the older spelling. */
const months = 'jan [fp]eb mar apr mei jun jul ag sep okt no[vp] des'.split(' ').map((name) => new RegExp(`\\b${name}`))

/** `1 Juli 2026`, `Juli 2026` or `01/07/2026`; empty for what is none of these. */
function dateIn(text: string, usualYear: number) {
  const [day = '1', number = ''] = text.match(/\b\d{1,2}\b/g) ?? []
  const month = months.findIndex((name) => name.test(text)) + 1 || number
  const year = /\b\d{4}\b/.exec(text)?.[0] ?? usualYear
  const date = `${year}-${String(month).padStart(2, '0')}-${day.padStart(2, '0')}`
  return isDay(date) ? date : ''
}

/** A period as `1 Juli - 31 Oktober 2026`, else July to October. It is sure where its last day is written. */
export function parseDurasiPkl(text: string) {
  const thisYear = Number(getTenantToday().slice(0, 4))
  const [first = '', last = ''] = text
    .toLowerCase()
    .replace(/(\d\d?)-(\d\d?)-(\d{4})/g, '$1/$2/$3')
    .replace(/\d+ bulan/g, '')
    .split(/\s*[-–—]|\s(?:s[/.]?d\.?|sampai)\s/)
  const tanggal_selesai = dateIn(last, thisYear)
  const year = Number(tanggal_selesai.slice(0, 4))
  // `1 Oktober - 31 Maret 2027` begins in the year before.
  const starts = [year, year - 1].map((usualYear) => dateIn(first, usualYear))
  const tanggal_mulai = starts.find((day) => day <= tanggal_selesai) ?? starts[0]
  return tanggal_mulai && tanggal_selesai
    ? { tanggal_mulai, tanggal_selesai, is_period_sure: /\b\d{1,2}\b/.test(last) }
    : { tanggal_mulai: `${thisYear}-07-01`, tanggal_selesai: `${thisYear}-10-31`, is_period_sure: false }
}
