/*
 * Shows notifications to the people they are meant for and, with the rights for it, the whole log
 * to the office. It also keeps each user's preferences and the list of subscribed devices. Log
 * rows come from the seeds below or from notify, which writes them under the same kind. A row is
 * addressed either to one user or to a role, and the reading side has to honour both.
 */
import { admits, insiders, signedIn } from '../engine/access.ts'
import { action, text, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { paged, resource } from '../engine/resource.ts'
import type { Doc } from '../engine/store.ts'
import { nameOf, phoneOf } from '../seed/names.ts'

/**
 * This string is the kind in the store as well as the path of the route. notify writes to the same
 * kind by its literal name, so the two must change together.
 */
const kind = 'notifications/logs'
const settings = 'notifications/preferences'
/**
 * Stands in for whatever a user has not saved. The merge is one level deep: a saved enabledTypes
 * replaces this whole map, not single entries of it.
 */
const defaults = { enabledTypes: { ATTENDANCE: true, ANNOUNCEMENT: true, TASK: true }, digestFrequency: 'NONE' }

/** Who sees what has been sent to others. */
const office = ['core.system.config.view', 'notify.send.test.whatsapp']

const hour = 60 * 60 * 1000
/**
 * Sorts a copy and leaves the given rows as they were. It compares text, so created_at must stay
 * an ISO string.
 */
const latestFirst = (rows: Doc[]) => rows.toSorted((a, b) => text(b.created_at).localeCompare(text(a.created_at)))

export const notifications: Family = {
  actions: [
    {
      method: 'get',
      path: 'notifications/my',
      who: signedIn,
      run: (call) => {
        const { records, user } = call
        // A row reaches somebody by their id, by the name of their role, or through ALL, which
        // counts for insiders alone. The cut to 80 comes after sorting, so the oldest are the ones
        // left out.
        const rows = records
          .find(kind)
          .filter(
            ({ user_id, role }) =>
              user_id === user.id || role === user.role.name || (role === 'ALL' && admits(insiders, call)),
          )
        return { data: { recentNotifications: latestFirst(rows).slice(0, 80) } }
      },
    },
    {
      method: 'get',
      path: kind,
      who: office,
      run: ({ records, query }) => {
        // Sorting has to come before paging, or each page would be in order only within itself.
        const { data, pagination } = paged(query, latestFirst(records.find(kind)))
        return { data: { logs: data, pagination } }
      },
    },
    {
      method: 'get',
      path: settings,
      who: signedIn,
      // Somebody who has saved nothing gets the plain defaults, and no row is written by asking.
      run: ({ records, user }) => ({ data: { ...defaults, ...records.get(settings, user.id) } }),
    },
    action({
      method: 'put',
      path: settings,
      who: signedIn,
      body: { enabledTypes: is.map(is.flag), digestFrequency: is.text },
      otherFields: true,
      run: ({ records, user, body }) => {
        // Later parts win: defaults, then what was saved, then the request. The id comes last, so
        // an id among the other fields cannot send the change into somebody else's row.
        const changed = { ...defaults, ...records.get(settings, user.id), ...body, id: user.id }
        records.put(settings, changed)
        return { data: changed, message: 'Preferensi notifikasi disimpan.' }
      },
    }),
    // Parents' devices that receive push messages.
    ...resource('notifications/subscriptions', {
      search: ['nama', 'endpoint'],
      fields: texts('nama', 'endpoint', 'user_agent'),
      read: office,
      write: 'core.system.config.update',
    }),
  ],
  seeds: {
    cakrawala: {
      // The rows are built inside a function because messages is declared further down and cannot
      // be read while this object is being made.
      [kind]: () =>
        messages.map(([role, type, status, subject, message], n) => {
          // The first is 20 minutes old and each next one five hours older, so the list above is
          // already newest first.
          const created_at = new Date(Date.now() - n * 5 * hour - hour / 3).toISOString()
          return { id: `notif-${n + 1}`, role, type, status, subject, message, created_at }
        }),
      'notifications/subscriptions': () =>
        Array.from({ length: 34 }, (_, n) => {
          const nama = nameOf(n + 20_001, 'L')
          // The number is written in base 36 and padded to twelve characters: n = 0 ends in 1 and
          // n = 33 in y, so the 34 addresses differ in their last character.
          const endpoint = `https://push.example.test/send/${(n + 1).toString(36).padStart(12, 'k7qz')}`
          const user_agent = `Mozilla/5.0 (Linux; Android ${11 + (n % 4)}; SM-A${15 + n}) Chrome/126.0 Mobile`
          const updated_at = new Date(Date.now() - n * 31 * hour).toISOString()
          return {
            id: `langganan-${n + 1}`,
            nama,
            OrangTua: { nama, no_hp: phoneOf(n) },
            endpoint,
            user_agent,
            updated_at,
          }
        }),
    },
  },
}

/** For whom, kind, delivery, subject and text. Everybody of a role reads the same, so it must be true of each. */
const messages = [
  ['GURU', 'ATTENDANCE', 'SENT', 'Sesi KBM belum dibuka', 'Sesi Matematika di kelas X PPLG 1 menunggu dibuka.'],
  ['GURU', 'ANNOUNCEMENT', 'SENT', 'Rapat Dinas Guru dan Staf', 'Besok pukul 13.30 di ruang guru.'],
  ['SISWA', 'ATTENDANCE', 'SENT', 'Rekap kehadiran', 'Rekap kehadiran bulan ini dapat dilihat di Presensi.'],
  [
    'ADMIN',
    'ATTENDANCE',
    'FAILED',
    'Pesan WhatsApp gagal terkirim',
    '12 pesan kehadiran tidak terkirim karena nomor tidak valid.',
  ],
  [
    'GURU',
    'TASK',
    'SENT',
    'Perangkat ajar perlu direvisi',
    'Modul ajar "Eksponen dan Logaritma" dikembalikan dengan catatan.',
  ],
  ['ALL', 'ANNOUNCEMENT', 'SENT', 'Libur Semester', 'Kegiatan belajar dimulai kembali sesuai kalender akademik.'],
  ['SISWA', 'payment_notice', 'SENT', 'Iuran koperasi', 'Simpanan wajib bulan ini sudah dapat dibayarkan.'],
  ['ADMIN', 'success', 'SENT', 'Cadangan data selesai', 'Cadangan harian tersimpan pukul 02.00.'],
]
