import { holderOf, postsOf } from '../../access/people.ts'
import { staff } from '../../engine/access.ts'
import { action, text, type Family } from '../../engine/action.ts'
import { is, required, texts } from '../../engine/body.ts'
import { paged } from '../../engine/resource.ts'
import type { Records, Row } from '../../engine/store.ts'
import { checkSender, leaders, managers, sendWhatsapp, waNumber } from './outbox.ts'
import { recipientsOf } from './sending.ts'

const log = 'whatsapp/chat-logs'
const onboarding = 'whatsapp/onboarding'

const has = (search: string | null | undefined, ...values: unknown[]) =>
  values.map(text).join(' ').toLowerCase().includes(text(search).trim().toLowerCase())

const latestFirst = (messages: Row<typeof log>[]) => messages.sort((a, b) => b.created_at.localeCompare(a.created_at))

const peopleOf = (records: Records, role?: string | null, search?: string | null) =>
  records
    .find(onboarding)
    .filter(({ roles }) => !role || role === 'ALL' || roles.includes(role))
    .filter(({ nama, no_hp, detailInfo }) => has(search, nama, no_hp, detailInfo))

const isKnown = ({ statusKomunikasi }: Row<typeof onboarding>) => statusKomunikasi === 'SUDAH'

/** A greeting opens the conversation. Only an answer would make the person one who has talked with the bot. */
function greet(
  records: Records,
  person: { no_hp: string; nama?: string | null; userType?: string | null },
  message: string,
) {
  sendWhatsapp(records, { to: person.no_hp, message })
  records.put(log, {
    id: crypto.randomUUID(),
    phone: waNumber(person.no_hp)!,
    nama: person.nama,
    role: person.userType?.[0],
    direction: 'OUT',
    message,
    created_at: new Date().toISOString(),
  })
}

/** What the school's bot has talked about, and whom it has not met yet. */
export const chatbot: Family = {
  actions: [
    {
      method: 'get',
      path: log,
      who: leaders,
      run: ({ records, query }) => {
        const last = new Map(
          latestFirst(records.find(log))
            .reverse()
            .map((one) => [one.phone, one]),
        )
        const found = latestFirst([...last.values()]).filter(({ nama, phone }) =>
          has(query.search, nama, phone, phone.replace(/^62/, '0')),
        )
        return paged(query, found, ({ phone, nama, role, created_at, message, direction }) => {
          return { phone, nama, role, last_at: created_at, last_message: message, last_direction: direction }
        })
      },
    },
    {
      method: 'get',
      path: `${log}/:id`,
      who: leaders,
      run: ({ records, query, id }) => paged(query, latestFirst(records.find(log, { phone: waNumber(id) ?? id }))),
    },
    {
      method: 'get',
      path: 'whatsapp/onboarding-users',
      who: managers,
      run: ({ records, query }) => {
        const people = peopleOf(records, query.role, query.search)
        const count = (userType: string) => people.filter((person) => person.userType === userType).length
        const totalSudah = people.filter(isKnown).length
        const shown = people.filter(({ statusKomunikasi }) =>
          ['', 'ALL', statusKomunikasi].includes(query.status ?? ''),
        )
        return {
          ...paged(query, shown),
          summary: {
            totalTotal: people.length,
            totalGuru: count('GURU'),
            totalSiswa: count('SISWA'),
            totalOrtu: count('ORTU'),
            totalBelum: people.length - totalSudah,
            totalSudah,
          },
        }
      },
    },
    action({
      method: 'post',
      path: 'whatsapp/send-greeting',
      // Reminders to complete one's data take this way, too.
      who: staff,
      body: {
        ...texts('userType', 'nama'),
        no_hp: required(is.text, 'Nomor WhatsApp wajib diisi.'),
        customMessage: required(is.text, 'Pesan tidak boleh kosong'),
      },
      run: ({ records, body }) => {
        greet(records, body, body.customMessage)
        return { data: null, message: 'Pesan sapaan dijadwalkan.' }
      },
    }),
    action({
      method: 'post',
      path: 'whatsapp/send-greeting-bulk',
      who: managers,
      body: texts('role', 'search'),
      run: ({ records, body }) => {
        checkSender(records)
        const people = peopleOf(records, body.role, body.search).filter((person) => !isKnown(person))
        for (const person of people)
          greet(records, person, `Halo ${person.nama}, ketik MENU untuk mencoba layanan bot.`)
        return { data: { queued: people.length }, message: `${people.length} pesan sapaan masuk antrean.` }
      },
    }),
  ],
  seeds: { cakrawala: { [onboarding]: seedOnboarding, [log]: seedLog } },
}

const minutesAgo = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString()

/** The filters whose code is not that of the post. */
const filterOfPost: Record<string, string> = {
  GERBANG: 'PETUGAS_GERBANG',
  KURIKULUM: 'WAKA',
  KESISWAAN: 'WAKA',
  HUBIN: 'WAKA',
  SARPRAS: 'WAKA',
  TU_KEPALA: 'TU',
}

function seedOnboarding(school: Pick<Records, 'get' | 'find'>): Row<typeof onboarding>[] {
  return [
    ...recipientsOf(school, 'GURU').slice(0, 14),
    ...recipientsOf(school, 'SISWA').slice(0, 6),
    ...recipientsOf(school, 'ORTU').slice(0, 5),
  ].map(({ id, name, phone, subtitle, recipientType }, n) => {
    const person = school.get('academic/guru', id) ?? school.get('academic/siswa', id)
    const posts = person ? postsOf(school, holderOf(person)).map(({ unit }) => text(unit.kode)) : []
    const hasTalked = n % 10 === 1
    return {
      id,
      nama: name,
      no_hp: phone,
      userType: recipientType,
      detailInfo: subtitle,
      roles: [recipientType, ...posts.map((code) => filterOfPost[code] ?? code)],
      statusKomunikasi: hasTalked ? 'SUDAH' : 'BELUM',
      lastCommAt: hasTalked ? minutesAgo(5 + (n - 1) * 150) : null,
    }
  })
}

/** How many minutes before the last message, who spoke, and what. */
const talk = [
  [1500, 'IN', 'MENU'],
  [1499, 'OUT', '*Menu Layanan*\n[1] Jadwal hari ini\n[2] Presensi dan rekap kehadiran'],
  [1, 'IN', '2'],
  [0, 'OUT', 'Kehadiran hari ini tercatat pukul 06.42.'],
] as const

function seedLog(school: Pick<Records, 'find'>): Row<typeof log>[] {
  return school.find(onboarding, { statusKomunikasi: 'SUDAH' }).flatMap(({ id, nama, no_hp, userType, lastCommAt }) =>
    talk.map(([before, direction, message], n) => ({
      id: `${id}-${n}`,
      phone: waNumber(no_hp)!,
      nama,
      role: userType[0],
      direction,
      message,
      created_at: new Date(Date.parse(lastCommAt!) - before * 60_000).toISOString(),
      delivery_status: direction === 'OUT' ? (before ? 'READ' : 'DELIVERED') : null,
    })),
  )
}
