/*
 * Shows the bot's conversations, tells who has talked with it, and greets those who have not. The
 * chat log is the shared state: a phone number counts as known once an incoming message from it is
 * stored. Greetings go out through sendWhatsapp and are then logged as outgoing, so they show up
 * in the conversations without making anyone known. The people come from recipientsOf and are
 * matched to the log by their normalized number.
 */
import type { WhatsappOnboardingUser } from '../../../src/communication/whatsapp/rules.ts'
import { holderOf, postsOf } from '../../access/people.ts'
import { staff } from '../../engine/access.ts'
import { action, text, type Family } from '../../engine/action.ts'
import { is, required, texts } from '../../engine/body.ts'
import { paged } from '../../engine/resource.ts'
import type { Records, Row } from '../../engine/store.ts'
import { leaders, managers, sendWhatsapp, waNumber } from './outbox.ts'
import { recipientsOf } from './sending.ts'

/**
 * Serves as the kind in the store, as the address of the routes and as the key of the seed, so
 * changing it moves all three.
 */
const log = 'whatsapp/chat-logs'

/**
 * The values are joined by spaces before the search, so one phrase may run from one value into the
 * next. A blank search matches everything.
 */
const has = (search: string | null | undefined, ...values: unknown[]) =>
  values.map(text).join(' ').toLowerCase().includes(text(search).trim().toLowerCase())

/**
 * Sorts the given array in place and returns that same array. ISO times compare correctly as text.
 */
const latestFirst = (messages: Row<typeof log>[]) => messages.sort((a, b) => b.created_at.localeCompare(a.created_at))

const recipientTypes = ['GURU', 'SISWA', 'ORTU'] as const

/** The filters that stand for several posts, or are called otherwise. */
const postsOfFilter: Record<string, RegExp> = {
  PETUGAS_GERBANG: /^GERBANG$/,
  WAKA: /^(KURIKULUM|KESISWAAN|HUBIN|SARPRAS)$/,
  TU: /^TU_/,
  KOPERASI: /_KOPERASI$/,
}

/**
 * The id is looked up among teachers first, then among students; one found in neither holds no
 * posts.
 */
function postsHeld(records: Records, id: string) {
  const person = records.get('academic/guru', id) ?? records.get('academic/siswa', id)
  return person ? postsOf(records, holderOf(person)).map(({ unit }) => unit) : []
}

/**
 * A pattern that does not match gives false, which `??` lets stand; only a role without a pattern
 * is compared by its exact code. So WAKA matches KURIKULUM, while the filter KURIKULUM matches
 * that code alone.
 */
const holdsPost = (records: Records, id: string, role: string) =>
  postsHeld(records, id).some(({ kode }) => postsOfFilter[role]?.test(text(kode)) ?? kode === role)

/** Everybody whom WhatsApp can reach, and whether the bot has heard from there. */
function peopleOf(records: Records, role?: string | null, search?: string | null): WhatsappOnboardingUser[] {
  // The role is either a recipient type, which picks one list, or a post, for which all the lists
  // are read and then narrowed by holdsPost.
  const wanted = role || 'ALL'
  const isType = recipientTypes.some((type) => type === wanted)
  const heard = new Set(records.find(log, { direction: 'IN' }).map(({ phone }) => phone))
  // Oldest first, because a later entry for the same key replaces the earlier one in a Map, which
  // leaves the newest time for each number.
  const messages = latestFirst(records.find(log)).reverse()
  // Numbers that never wrote in are left out, yet for the others the time may be that of an
  // outgoing message.
  const last = new Map(
    messages.flatMap(({ phone, created_at }) => (heard.has(phone) ? [[phone, created_at] as const] : [])),
  )
  return recipientTypes
    .filter((type) => !isType || type === wanted)
    .flatMap((type) => recipientsOf(records, type))
    .filter(({ name, phone, subtitle }) => has(search, name, phone, subtitle))
    .filter(({ id }) => wanted === 'ALL' || isType || holdsPost(records, id, wanted))
    .map(({ id, name, phone, normalizedPhone, subtitle, recipientType }) => ({
      id,
      nama: name,
      no_hp: phone,
      userType: recipientType,
      detailInfo: subtitle,
      statusKomunikasi: last.has(normalizedPhone) ? 'SUDAH' : 'BELUM',
      lastCommAt: last.get(normalizedPhone) ?? null,
    }))
}

const isKnown = ({ statusKomunikasi }: WhatsappOnboardingUser) => statusKomunikasi === 'SUDAH'

/** A greeting opens the conversation. Only an answer would make the person one who has talked with the bot. */
function greet(
  records: Records,
  person: { no_hp: string; nama?: string | null; userType?: string | null },
  message: string,
) {
  // Sending comes first: if it refuses, nothing is logged. The number it returns is the normalized
  // one, by which the log is grouped and people are looked up.
  const phone = sendWhatsapp(records, { to: person.no_hp, message })
  records.put(log, {
    id: crypto.randomUUID(),
    phone,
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
        // Keeps one message for each number, the newest, since later entries overwrite earlier
        // ones. The result is sorted again because a Map keeps the place where a key first
        // appeared.
        const last = new Map(
          latestFirst(records.find(log))
            .reverse()
            .map((one) => [one.phone, one]),
        )
        // The number is searched in its local form as well, so 0812 finds 62812.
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
      // The number may be given in local form: 0812… is looked up as 62812…. What waNumber does
      // not accept is searched for as it stands.
      run: ({ records, query, id }) => paged(query, latestFirst(records.find(log, { phone: waNumber(id) ?? id }))),
    },
    {
      method: 'get',
      path: 'whatsapp/onboarding-users',
      who: managers,
      run: ({ records, query }) => {
        const people = peopleOf(records, query.role, query.search)
        // The totals follow the role and the search but not the status filter, so both status
        // counts stay visible whichever of them is being shown.
        const count = (userType: string) => people.filter((person) => person.userType === userType).length
        const totalSudah = people.filter(isKnown).length
        // A missing or empty status and ALL each let everyone through; any other must equal the
        // person's own.
        const shown = people.filter(({ statusKomunikasi }) =>
          ['', 'ALL', statusKomunikasi].includes(query.status ?? ''),
        )
        return {
          // A class officer is greeted as one.
          ...paged(query, shown, ({ detailInfo, ...person }) => {
            const posts = person.userType === 'SISWA' ? postsHeld(records, person.id).map(({ nama }) => text(nama)) : []
            return { ...person, detailInfo: [detailInfo, ...posts].join(', ') }
          }),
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
        ...texts('userType', 'nama', 'detailInfo'),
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
        // People greeted before who never answered are still unknown, so a second run writes to
        // them again.
        const people = peopleOf(records, body.role, body.search).filter((person) => !isKnown(person))
        for (const person of people)
          greet(records, person, `Halo ${person.nama}, ketik MENU untuk mencoba layanan bot.`)
        return { data: { queued: people.length }, message: `${people.length} pesan sapaan masuk antrean.` }
      },
    }),
  ],
  seeds: { cakrawala: { [log]: seedLog } },
}

/**
 * Gives an ISO time, the form in which the log is sorted.
 */
const minutesAgo = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString()

/** How many minutes before the last message, who spoke, and what. */
const talk = [
  [1500, 'IN', 'MENU'],
  [1499, 'OUT', '*Menu Layanan*\n[1] Jadwal hari ini\n[2] Presensi dan rekap kehadiran'],
  [1, 'IN', '2'],
  [0, 'OUT', 'Kehadiran hari ini tercatat pukul 06.42.'],
] as const

/**
 * Needs at least twelve teachers and two parents who can be reached, as it picks them by position.
 * Each conversation lies 1500 minutes further back: the first ends 5 minutes ago, the second 1505.
 * The closing message has an offset of 0 and so is DELIVERED, while the earlier outgoing one is
 * READ.
 */
function seedLog(school: Pick<Records, 'get' | 'find'>): Row<typeof log>[] {
  const [teachers, parents] = [recipientsOf(school, 'GURU'), recipientsOf(school, 'ORTU')]
  return [teachers[1]!, teachers[11]!, parents[1]!].flatMap(({ id, name, normalizedPhone, recipientType }, n) =>
    talk.map(([before, direction, message], place) => ({
      id: `${id}-${place}`,
      phone: normalizedPhone,
      nama: name,
      role: recipientType[0],
      direction,
      message,
      created_at: minutesAgo(5 + n * 1500 + before),
      delivery_status: direction === 'OUT' ? (before ? 'READ' : 'DELIVERED') : null,
    })),
  )
}
