/*
 * Keeps the one profile of the cooperative, stored under a fixed id. Reading falls back to a blank
 * profile while none is stored, and writing starts from that same result, lays the trimmed input
 * over it, checks the loan rate and stores the whole record. The setup status reads the profile
 * through the same function.
 */
import { signedIn } from '../../engine/access.ts'
import { action, Refusal, text, type Family } from '../../engine/action.ts'
import { is, required, texts } from '../../engine/body.ts'
import type { Row } from '../../engine/store.ts'
import type { Reader } from '../ledger.ts'

type Profile = Row<'cooperative/settings'>

const blank: Profile = {
  id: 'profile',
  cooperative_name: '',
  cooperative_legal_no: '',
  cooperative_address: '',
  cooperative_phone: '',
  cooperative_email: '',
  cooperative_website: '',
  cooperative_logo_url: '',
  cooperative_default_interest_rate: '',
  signatures: { bendahara: '', ketua: '', kepsek: '' },
}

/**
 * Takes a mere Reader and stores nothing, so asking for the profile does not create one.
 */
export const profileOf = (records: Reader) => records.get('cooperative/settings', 'profile') ?? blank

/**
 * Meant for flat objects of texts, which is why signatures is taken out of the body and trimmed on
 * its own.
 */
const trimmed = (fields: object) =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, text(value).trim()]))

export const settings: Family = {
  actions: [
    // Every receipt carries it, also a member's own.
    {
      method: 'get',
      path: 'cooperative/settings',
      who: signedIn,
      run: ({ records }) => ({ data: profileOf(records) }),
    },
    action({
      method: 'put',
      path: 'cooperative/settings',
      who: 'cooperative.settings.manage',
      body: {
        cooperative_name: required(is.text, 'Nama koperasi wajib diisi.'),
        ...texts('cooperative_legal_no', 'cooperative_address', 'cooperative_phone', 'cooperative_email'),
        ...texts('cooperative_website', 'cooperative_logo_url', 'cooperative_default_interest_rate'),
        signatures: is.object(texts('bendahara', 'ketua', 'kepsek')),
      },
      run: ({ records, body: { signatures = {}, ...fields } }) => {
        const before = profileOf(records)
        // The outer spread would replace signatures whole, so they are merged one level down.
        const profile = { ...before, ...trimmed(fields), signatures: { ...before.signatures, ...trimmed(signatures) } }
        // The check falls on the merged profile, before anything is stored. A blank rate counts as
        // 0 and passes. Text such as "1,5" becomes NaN, which fails both comparisons; the negated
        // form catches it where a test for below 0 or above 100 would not.
        const rate = Number(profile.cooperative_default_interest_rate)
        if (!(rate >= 0 && rate <= 100)) throw new Refusal(422, 'Bunga pinjaman harus antara 0 dan 100 persen.')
        records.put('cooperative/settings', profile)
        return { data: profile }
      },
    }),
  ],
  seeds: {
    cakrawala: {
      'cooperative/settings': () => [
        {
          ...blank,
          cooperative_name: 'Koperasi Warga Cakrawala Sejahtera',
          cooperative_legal_no: '518/BH/XIII.21/2009',
          cooperative_address: 'Jl. Pendidikan No. 17, Bandung',
          cooperative_phone: '(022) 7301188',
          cooperative_email: 'koperasi@sekolah.test',
          cooperative_default_interest_rate: '1',
        },
      ],
    },
  },
}
