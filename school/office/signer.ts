/*
 * Gives letters the school's name, town and head, and formats their dates. signerOf reads the live
 * school record, while seededSigner takes the head from the practice data. longDate cuts a date to
 * its first ten characters and both parses and prints it in UTC, so the server's time zone cannot
 * shift the day.
 */
import { isVocational } from '../../src/academic/rules.ts'
import { townOf } from '../../src/print/letterhead/town.ts'
import { found, text, type Call } from '../engine/action.ts'
import type { Records, Seed } from '../engine/store.ts'
import { principalOf } from '../platform/principal.ts'
import { profile } from '../platform/tenants.ts'

/** Who signs for the school, and where. */
export function signerOf(call: Call) {
  const school: Record<string, unknown> = profile(found(call.shared.get('tenant', call.records.school)), call)
  return {
    nama_sekolah: text(school.nama),
    kota: townOf(school),
    nama_kepala_sekolah: text(school.kepala_sekolah),
    nip_kepala_sekolah: text(school.nip_kepala),
  }
}

/**
 * A school without a jenjang falls back to 'SMK' before the test, so a missing level is judged the
 * same way as that one.
 */
export const trainsForTrades = (records: Records) => isVocational(text(records.tenant()?.jenjang) || 'SMK')

/** Who has signed the letters with which the practice school opens. */
export function seededSigner(school: Parameters<Seed>[0]) {
  const { nama, nip } = principalOf(school, { id: '' })
  return { nama_sekolah: '', kota: 'Bandung', nama_kepala_sekolah: text(nama), nip_kepala_sekolah: text(nip) }
}

/** `26 Desember 2026` */
export const longDate = (date: string) =>
  new Intl.DateTimeFormat('id-ID', { dateStyle: 'long', timeZone: 'UTC' }).format(new Date(date.slice(0, 10)))
