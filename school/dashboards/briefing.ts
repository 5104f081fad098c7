// The principal's evening report. The practice school sends it when asked, and keeps no clock of its own.

import { randomBytes } from 'node:crypto'

import { percentOf } from '../../src/core/percent.ts'
import type { DailyBriefing } from '../../src/dashboards/briefing/rules.ts'
import { studentsOn } from '../academic/seating.ts'
import type { School } from '../attendance/days.ts'
import { isPlanned, sessionsOf, stateOf, teacherOf } from '../attendance/sessionsOfDay.ts'
import { sendWhatsapp } from '../communication/whatsapp/outbox.ts'
import { anybody } from '../engine/access.ts'
import { digest } from '../engine/accounts.ts'
import { action, found, Refusal, text, type CallWith, type Family } from '../engine/action.ts'
import { texts } from '../engine/body.ts'
import { today } from '../engine/clock.ts'
import { internsOn } from '../internship/days.ts'
import { placementsOf } from '../internship/interns.ts'
import { trainsForTrades } from '../office/signer.ts'
import { principalInChart } from '../platform/principal.ts'
import { dateIn, dayOfAll, escalationsOf, leaders, overviewOf, violationsOn } from './overview.ts'

const path = 'reports/daily-briefing'
/**
 * Doubles as the address and as the name of the collection, which holds at most one row, with the
 * id 'target'.
 */
const target = `${path}/group-target` as const
/**
 * Links are kept in the shared store, not with a school, because whoever opens one is not signed
 * in and the link itself has to tell which school is meant.
 */
const links = `${path}/links` as const

/**
 * Builds the whole report from the records at the moment of the call. It takes a School and not a
 * Call, so that the public address can hand it the school named by a link. The preview, the
 * sending and the link all use it and therefore show the same figures.
 */
function briefingOf(school: School, date: string): DailyBriefing {
  const { records, shared } = school
  const day = overviewOf(school, date)
  const lessons = sessionsOf(records, date)
  // A missed lesson is still merely planned although its time has come. Everything that is no
  // longer planned counts as held, so a planned lesson that is not yet overdue is in neither
  // number, only in the total.
  const missed = lessons.filter((lesson) => isPlanned(lesson) && stateOf(lesson).isOverdue)
  const held = lessons.filter((lesson) => !isPlanned(lesson)).length
  const [noted, escalations] = [violationsOn(records, date), escalationsOf(records, date)]
  const interns = internsOn(records, date)
  // Attendance at work is stored under the placement's id joined with the date, so one lookup per
  // placement is enough. Only a row with an arrival time counts.
  const atWork = placementsOf(records).filter(
    ({ id }) => records.get('hubin/absensi', `${id}-${date}`)?.jam_masuk,
  ).length
  // A class with no students on that day is dropped, or it would take a place among the five
  // lowest without meaning anything.
  const classes = records.find('academic/kelas').flatMap(({ id, nama_kelas }) => {
    const students = studentsOn(records, id, date)
    return students.length ? { nama_kelas, all: students.length, ...dayOfAll(school, students, date) } : []
  })
  // Students and teachers weigh the same, however many there are of each. With 90 and 79 percent
  // the mean is 84.5, which rounds to 85 and still earns the label Normal.
  const score = Math.round((day.persentase_siswa + day.persentase_guru) / 2)
  // Reads a field by its name from any of three kinds of record. A missing record is replaced by
  // an empty object, so a deleted teacher or class does not break the report.
  const nameOf = (kind: 'academic/guru' | 'academic/mapel' | 'academic/kelas', id: unknown, field: string) =>
    text(Reflect.get(records.get(kind, id) ?? {}, field))

  // The date has no time of day and is read as midnight UTC, so it is formatted in UTC too;
  // another zone could show the day before. Without students there is no badge, since a score
  // would say nothing. Highlights with a count of 0 are left out, and so are sections with neither
  // charts nor items, which means that a quiet day has no section for missed lessons or for cases.
  // The attendance section always stays, because it has its charts.
  return {
    sekolahNama: text(shared.get('tenant', records.school)?.name),
    tanggalStr: new Intl.DateTimeFormat('id-ID', { dateStyle: 'full', timeZone: 'UTC' }).format(new Date(date)),
    statusBadge: day.total_siswa ? { label: score >= 85 ? 'Normal' : 'Perlu Perhatian', score } : null,
    metrics: [
      {
        label: 'Kehadiran Siswa',
        value: `${day.persentase_siswa}%`,
        sub: `${day.siswa_hadir} dari ${day.total_siswa}`,
        icon: 'GraduationCap',
      },
      {
        label: 'Kehadiran Guru',
        value: `${day.persentase_guru}%`,
        sub: `${day.guru_hadir} dari ${day.total_guru}`,
        icon: 'UserCheck',
      },
      { label: 'Sesi KBM Dibuka', value: `${held}`, sub: `dari ${lessons.length} terjadwal`, icon: 'BookOpen' },
      ...(trainsForTrades(records)
        ? [{ label: 'Presensi PKL', value: `${atWork}`, sub: `dari ${interns.size} siswa`, icon: 'Briefcase' }]
        : []),
    ],
    highlights: Object.entries({
      'siswa alpa': day.siswa_alpa,
      'siswa terlambat': day.siswa_terlambat,
      'sesi KBM tidak dibuka': missed.length,
      'pelanggaran dicatat': noted.length,
    }).flatMap(([what, count]) => (count ? `${count} ${what}` : [])),
    sections: [
      {
        id: 'presensi',
        title: 'Presensi Siswa',
        charts: [
          {
            type: 'pie',
            title: 'Kehadiran hari ini',
            unit: 'Siswa',
            data: [
              { label: 'Hadir', value: day.siswa_hadir, color: 'emerald' },
              { label: 'Sakit', value: day.siswa_sakit, color: 'blue' },
              { label: 'Izin', value: day.siswa_izin, color: 'amber' },
              { label: 'Alpa', value: day.siswa_alpa, color: 'rose' },
            ],
          },
          {
            type: 'bar',
            title: 'Kehadiran terendah',
            unit: '%',
            data: classes
              .map(({ nama_kelas, hadir, expected }) => ({
                label: nama_kelas,
                value: percentOf(hadir, expected),
              }))
              .sort((a, b) => a.value - b.value)
              .slice(0, 5),
          },
        ],
        items: classes
          .filter(({ alpa }) => alpa)
          .sort((a, b) => b.alpa - a.alpa)
          .map(({ nama_kelas, alpa, hadir, all }) => ({
            title: nama_kelas,
            subtitle: `${hadir} dari ${all} hadir`,
            badge: `${alpa} Alpa`,
            badgeColor: 'rose',
          })),
      },
      {
        id: 'kurikulum',
        title: 'Kegiatan Belajar Mengajar',
        charts: [],
        items: missed.map((lesson) => ({
          title: nameOf('academic/guru', teacherOf(lesson), 'nama_guru'),
          subtitle: `${nameOf('academic/kelas', lesson.kelas_id, 'nama_kelas')} • ${nameOf('academic/mapel', lesson.mapel_id, 'nama_mapel')}`,
          badge: 'Tidak dibuka',
          badgeColor: 'amber',
        })),
      },
      {
        id: 'kesiswaan',
        title: 'Kesiswaan',
        charts: [],
        // A link travels through group chats: it names no student.
        items: escalations.map(({ source, points }) => ({
          title: `Seorang siswa ${source}`,
          badge: `${points} poin`,
          badgeColor: 'rose',
          note: 'Lihat daftar eskalasi di dashboard.',
        })),
      },
    ].filter(({ charts, items }) => charts.length || items.length),
  }
}

/**
 * In milliseconds, to be added to Date.now(): 604,800,000.
 */
const WEEK = 7 * 24 * 3_600_000

const sending = texts('role', 'targetPhoneOverride')

function send(call: CallWith<typeof sending>) {
  const { records, shared, body, host } = call
  // The first filled value wins: a number given with the request, then the chosen group, then the
  // principal's own phone. An empty text counts as not given.
  const to = body.targetPhoneOverride || records.get(target, 'target')?.groupJid || principalInChart(records)?.no_hp
  // Refused before a link is made, so a failed sending leaves no link behind.
  if (!to) throw new Refusal(422, 'Belum ada tujuan: pilih grup, atau isi nomor WhatsApp.')
  // 24 random bytes become 32 characters that need no escaping in an address. Only the digest is
  // stored, so the stored row cannot be turned back into a working link.
  const token = randomBytes(24).toString('base64url')
  // The row holds a school and a date but no figures. Records corrected later therefore show up
  // when the link is opened.
  shared.put(links, { id: digest(token), school: records.school, date: today(), until: Date.now() + WEEK })
  const tokenUrl = `${host.origin}/briefing?token=${token}`
  const { sekolahNama, tanggalStr } = briefingOf(call, today())
  sendWhatsapp(records, { to, message: `*Laporan Eksekutif Harian ${sekolahNama}*\n${tanggalStr}\n\n${tokenUrl}` })
  return { tokenUrl, message: 'Laporan harian berhasil dikirim.' }
}

export const briefing: Family = {
  actions: [
    {
      method: 'get',
      path,
      who: anybody,
      // Nobody signs in here: the token alone opens the report, and it opens just one school and
      // one day.
      run: ({ shared, store, query }) => {
        const link = shared.get(links, digest(query.token ?? ''))
        // An unknown token and an expired one get the same answer.
        if (!link || link.until < Date.now())
          throw new Refusal(404, 'Tautan laporan tidak valid atau sudah kedaluwarsa.')
        // School and date both come from the stored link. Nothing else in the query is read, so a
        // reader cannot move on to another day.
        return { data: briefingOf({ shared, records: store.of(link.school) }, link.date) }
      },
    },
    {
      method: 'get',
      path: `${path}/preview`,
      who: leaders,
      run: (call) => ({ data: briefingOf(call, dateIn(call.query.tanggal)) }),
    },
    action({ method: 'post', path: `${path}/trigger-send`, who: leaders, body: sending, run: send }),
    {
      method: 'get',
      path: target,
      who: leaders,
      // null tells that no group is chosen, and that reports go to the principal.
      run: ({ records }) => ({ data: records.get(target, 'target') ?? null }),
    },
    action({
      method: 'post',
      path: target,
      who: leaders,
      body: texts('groupJid'),
      run: ({ records, body }) => {
        // Sending an empty groupJid removes the choice, after which send falls back to the
        // principal's phone.
        if (!body.groupJid) {
          records.remove(target, 'target')
          return { message: 'Tujuan otomatis dikembalikan ke Kepala Sekolah.' }
        }
        // The group has to be among the school's known groups, and its name is taken from there,
        // not from the request.
        const { id: groupJid, subject: groupName } = found(records.get('whatsapp/groups', body.groupJid))
        // The fixed id makes a new choice replace the old one.
        records.put(target, { id: 'target', groupJid, groupName })
        return { message: `Laporan harian akan dikirim ke grup ${groupName}.` }
      },
    }),
  ],
}
