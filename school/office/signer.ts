import { found, text, type Call } from '../engine/action.ts'
import { profile } from '../platform/tenants.ts'

/** Who signs for the school, and where. */
export function signerOf(call: Call) {
  const school: Record<string, unknown> = profile(found(call.shared.get('tenant', call.records.school)), call)
  return {
    nama_sekolah: text(school.nama),
    kota: text(school.kota ?? school.city),
    nama_kepala_sekolah: text(school.kepala_sekolah),
    nip_kepala_sekolah: text(school.nip_kepala),
  }
}

/** `26 Desember 2026` */
export const longDate = (date: string) =>
  new Intl.DateTimeFormat('id-ID', { dateStyle: 'long', timeZone: 'UTC' }).format(new Date(date.slice(0, 10)))
