/*
 * Links and unlinks WhatsApp accounts and keeps the school's settings for sending. One set of four
 * linking routes is built twice, for the school's account and for the user's own, differing in who
 * may call it and in which record it touches. Connecting stores a link with a time in the near
 * future; status and code are then read from that time, so no further call completes the link. The
 * settings saved here decide whether sendWhatsapp lets a letter out.
 */
import { DEFAULT_WHATSAPP_CONFIG } from '../../../src/communication/whatsapp/rules.ts'
import { administrators, may, staff, type Who } from '../../engine/access.ts'
import { action, Refusal, type Action, type Call, type Family } from '../../engine/action.ts'
import { is, required, texts } from '../../engine/body.ts'
import { gatewayOf, leaders, linkOf, managers, SCHOOL, sendWhatsapp, waNumber } from './outbox.ts'

const config = 'whatsapp/config'
const setting = 'whatsapp/kbm-notification'
const testers = [managers, 'notify.send.test.whatsapp']

const SCHOOL_NUMBER = '6281100200300'
const SCANNED_AFTER_MS = 6000

/**
 * Tells whose link a call works on, so the linking routes need not know whether it is the school's
 * or a user's.
 */
type Account = (call: Call) => { id: string; phoneNumber: string }

const schoolAccount: Account = () => ({ id: SCHOOL, phoneNumber: SCHOOL_NUMBER })
/**
 * The link is kept under the user's id, apart from the school's. A user without a teacher record
 * or a usable number gets the fixed number instead.
 */
const ownAccount: Account = ({ records, user }) => ({
  id: user.id,
  phoneNumber: waNumber(records.get('academic/guru', user.guru_id)?.no_hp) ?? '6281100200301',
})

/** The four addresses at which an account is linked. Whoever reads its code could take it over. */
const linking = (path: string, who: Who, accountOf: Account): Action[] => [
  { method: 'get', path: `${path}/status`, who, run: (call) => ({ data: linkOf(call.records, accountOf(call).id) }) },
  {
    method: 'get',
    path: `${path}/qr`,
    who,
    // A code is shown only while the link waits to be scanned. With no link the time defaults to
    // 0, and once linked it has passed, so both give null.
    run: (call) => {
      const { scanned_at = 0 } = call.records.get('whatsapp/links', accountOf(call).id) ?? {}
      return { data: { qr: scanned_at > Date.now() ? `sekolah-latihan:${scanned_at.toString(36)}` : null } }
    },
  },
  {
    method: 'post',
    path: `${path}/connect`,
    who,
    run: (call) => {
      const account = accountOf(call)
      // An existing link is left as it is, so asking again neither restarts the wait nor drops a
      // working connection.
      if (!call.records.get('whatsapp/links', account.id)) {
        call.records.put('whatsapp/links', { ...account, scanned_at: Date.now() + SCANNED_AFTER_MS })
      }
      return { data: linkOf(call.records, account.id) }
    },
  },
  {
    method: 'post',
    path: `${path}/disconnect`,
    who,
    run: (call) => {
      call.records.remove('whatsapp/links', accountOf(call).id)
      return { data: null, message: 'Tautan WhatsApp diputus.' }
    },
  },
]

export const gateway: Family = {
  actions: [
    {
      method: 'get',
      path: config,
      who: managers,
      run: (call) => {
        const stored = call.records.get(config, SCHOOL)
        // The key is blanked in a copy, and the stored record keeps it.
        return { data: stored && !may(administrators, call) ? { ...stored, api_token: '' } : (stored ?? null) }
      },
    },
    action({
      method: 'post',
      path: config,
      who: managers,
      body: {
        provider_name: required(is.text, 'Provider name wajib diisi'),
        is_active: required(is.flag),
        ...texts('api_url', 'api_token', 'sender_number'),
        ...texts('template_absen_masuk', 'template_absen_pulang', 'template_izin'),
      },
      run: (call) => {
        const { records, body } = call
        const stored = records.get(config, SCHOOL)
        // Who is not shown the key sends none back, and does not mean to clear it.
        const keepsKey = !body.api_token && !may(administrators, call)
        // A kept key stays tied to its address. Otherwise someone who may not read the key could
        // have it used at an address of their choosing. A missing address and an empty one count
        // as equal.
        if (keepsKey && stored?.api_token && (body.api_url ?? '') !== (stored.api_url ?? '')) {
          throw new Refusal(422, 'Isi API Token untuk mengganti alamat gateway.')
        }
        // The order matters: the body overrides what was stored, the kept key overrides the blank
        // in the body, and the id comes last so that there is one record. Spreading false adds
        // nothing.
        records.put(config, { ...stored, ...body, ...(keepsKey && { api_token: stored?.api_token }), id: SCHOOL })
        return { data: null, message: 'Konfigurasi WhatsApp disimpan.' }
      },
    }),
    ...linking('whatsapp', managers, schoolAccount),
    ...linking('whatsapp/me', staff, ownAccount),
    action({
      method: 'post',
      path: 'whatsapp/test',
      who: testers,
      body: { test_number: required(is.text, 'Nomor tujuan wajib diisi.'), message: is.text },
      run: ({ records, body }) => {
        // An empty message gets the default text as well as a missing one. A refusal is thrown
        // here, so the answer below is given only once the letter is in the outbox.
        sendWhatsapp(records, { to: body.test_number, message: body.message || 'Pesan uji coba dari Kelvora.' })
        return { data: null, message: `Pesan uji coba terkirim ke ${body.test_number}.` }
      },
    }),
    {
      method: 'get',
      path: 'notifications/health',
      who: testers,
      run: ({ records }) => {
        // The sender's number is left out of the answer, as these callers need not be managers.
        const { configured, status } = gatewayOf(records)
        return { data: { whatsapp: { configured, status } } }
      },
    },
    {
      method: 'get',
      path: 'whatsapp/groups',
      who: leaders,
      run: ({ records }) => ({
        data: gatewayOf(records).status === 'connected' ? records.find('whatsapp/groups') : [],
      }),
    },
    {
      method: 'get',
      path: setting,
      who: managers,
      run: ({ records }) => ({ data: records.get(setting, SCHOOL) ?? null }),
    },
    action({
      method: 'post',
      path: setting,
      who: managers,
      body: { groupJid: is.id, groupName: is.text },
      run: ({ records, body }) => {
        const group = records.get('whatsapp/groups', body.groupJid)
        // A group that is named must exist, but naming none is allowed and clears the choice,
        // after which tellLessonGroup stays silent.
        if (body.groupJid && !group) throw new Refusal(422, 'Grup WhatsApp tidak ditemukan.')
        // The name comes from the stored group, not from the request, so it fits the id.
        records.put(setting, { id: SCHOOL, groupJid: group?.id ?? null, groupName: group?.subject ?? null })
        return { data: records.get(setting, SCHOOL) }
      },
    }),
  ],
  seeds: {
    cakrawala: {
      // With LOCAL as provider the gateway's state follows the school's link, and a scan time of 0
      // is long past, so the school starts out connected.
      [config]: () => [{ ...DEFAULT_WHATSAPP_CONFIG, id: SCHOOL, provider_name: 'LOCAL' }],
      'whatsapp/links': () => [{ id: SCHOOL, phoneNumber: SCHOOL_NUMBER, scanned_at: 0 }],
      'whatsapp/groups': () => [
        {
          id: '120363001@g.us',
          subject: 'Dewan Guru dan Staf',
          participantsCount: 108,
          announce: false,
          isCommunity: false,
        },
        {
          id: '120363002@g.us',
          subject: 'Info Orang Tua Kelas X',
          participantsCount: 412,
          announce: true,
          isCommunity: true,
        },
      ],
    },
  },
}
