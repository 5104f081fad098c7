/*
 * Builds everything a certificate of internship prints from a placement, the answer fetched for
 * it, the school and the print options. `buildSertifikatPklData` is the entry point and leaves the
 * school, the partner and the grades to one helper each. Most values fall through a chain that
 * starts with the override, if there is one, goes on to the answer and the placement, and ends in
 * a fixed text or null. The school is built first, because its city goes into the line with the
 * date of issue.
 */
import { formatTanggalIndonesia } from '@/core/dates'
import { getTenantToday } from '@/core/time'
import type { RaporSchool } from '@/grades/papers/rules'
import type { PenempatanFields, SertifikatPklAnswer } from '@/internship/placements/rules'
import { reader, type Source } from '@/students/identity/rules'

import { majorOf } from './placements'
import { scoresOf } from './reportData'

/** Each override replaces what the certificate's data would give. */
export type SertifikatPklPrintOptions = Partial<
  Record<'showLogoKiri' | 'showLogoKanan' | 'showDudiName' | 'showPicName', boolean> &
    Record<'overrideJabatan' | 'picJabatanOverride' | 'overrideDurasiJp' | 'overrideTanggalTerbit', string> &
    Record<'overrideKepalaSekolah' | 'overrideNipKepala', string>
>

type School = Pick<RaporSchool, 'nama' | 'alamat' | 'kota' | 'principal'> & { profile: Source; tenant: Source }

/**
 * Scores are taken one by one, the answer's before the placement's. The mean is only a last resort
 * and needs eight scores: `flatMap` drops the nulls but keeps a 0, so an unassessed score leaves
 * no mean instead of lowering it. Multiplying by 12.5 is dividing by 8 and keeping two decimals: a
 * sum of 643 gives 8037.5, rounded 8038, so 80.38.
 */
function gradesOf(placement: PenempatanFields, answer: SertifikatPklAnswer) {
  const scores = scoresOf(answer, placement)
  const given = Object.values(scores).flatMap((score) => score ?? [])
  const mean = given.length === 8 ? Math.round(given.reduce((sum, score) => sum + score, 0) * 12.5) / 100 : null
  // A final score of 0 counts as given because of `??`, while an empty predicate falls through to
  // the next source and at last to a dash.
  return {
    ...scores,
    nilai_akhir_pkl: answer.nilai_akhir_pkl ?? placement.nilai_akhir_pkl ?? mean,
    predikat_pkl: answer.predikat_pkl || placement.predikat_pkl || '-',
    nilai_laporan: answer.nilai_laporan ?? null,
    nilai_sidang: answer.nilai_sidang ?? null,
  }
}

function schoolOf(
  { sekolah, referensi_sertifikat: ref }: SertifikatPklAnswer,
  school: School,
  options: SertifikatPklPrintOptions,
) {
  // The readers differ in their sources: `own` is for the school's details, while `letterhead` is
  // given the tenant ahead of the answer's school.
  const own = reader(sekolah ?? {}, school.profile)
  const tenant = reader(school.tenant)
  const letterhead = reader(school.tenant, sekolah ?? {})
  // Nobody signs with another person's NIP.
  const head = [
    { nama: options.overrideKepalaSekolah, nip: '' },
    { nama: ref?.penandatangan_nama, nip: ref?.penandatangan_nip },
    { nama: reader(sekolah ?? {})('kepala_sekolah'), nip: reader(sekolah ?? {})('nip_kepala') },
    school.principal,
  ].find(({ nama }) => nama)
  // Name and NIP come as a pair from the first entry that has a name, so an overridden name prints
  // without a NIP unless `overrideNipKepala` is given too. Where no entry has a name, both are
  // blank.
  return {
    nama: own('nama') ?? (school.nama || '-'),
    alamat: own('alamat') ?? school.alamat,
    kota: ref?.tempat_terbit || own('kota') || school.kota,
    kode_pos: own('kode_pos') ?? tenant('kode_pos', 'postal_code') ?? '',
    telepon: own('telepon') ?? tenant('phone') ?? '',
    email: own('email') ?? tenant('email') ?? '',
    website: own('website') ?? tenant('website') ?? '',
    kepala_sekolah: head?.nama ?? '',
    nip_kepala: options.overrideNipKepala || head?.nip || '',
    logo_url: tenant('logo_url') ?? own('logo_url'),
    logo_daerah: tenant('logo_daerah_url') ?? own('logo_daerah'),
    nama_dinas_atas: letterhead('nama_dinas_atas'),
    nama_dinas_bawah: letterhead('nama_dinas_bawah'),
    nama_cabang_dinas: letterhead('nama_cabang_dinas'),
    print_header_lines: school.tenant.print_header_lines ?? sekolah?.print_header_lines,
  }
}

function partnerOf(
  placement: PenempatanFields,
  answer: SertifikatPklAnswer,
  { overrideJabatan }: SertifikatPklPrintOptions,
) {
  // The answer's partner replaces the placement's as a whole; only the name, the address and the
  // contact go back to the placement's partner when they are empty.
  const partner = answer.Mitra ?? placement.Mitra
  const either = reader(answer, placement)
  const contact = partner?.pic_nama || placement.Mitra?.pic_nama || ''
  // Without a person in charge or a leader the contact signs, and then gets `pic_jabatan` as
  // title.
  const signer = either('penanggung_jawab_nama') || partner?.pimpinan_nama || contact
  // The company's leader does not sign with the contact person's title.
  const title = signer === contact ? partner?.pic_jabatan : partner?.pimpinan_jabatan
  return {
    nama: partner?.nama || placement.Mitra?.nama || placement.mitra_nama || 'DUDI MITRA',
    alamat: answer.alamat_dudi || partner?.alamat || placement.alamat_dudi || placement.Mitra?.alamat || '',
    penanggung_jawab_nama: signer,
    penanggung_jawab_jabatan:
      overrideJabatan ||
      answer.penanggung_jawab_jabatan ||
      title ||
      placement.penanggung_jawab_jabatan ||
      'Pimpinan / Pembimbing Lapangan',
    instruktur_nama: either('instruktur_nama') || contact,
  }
}

/**
 * Derived from the builder, so a field added there reaches the templates' type by itself.
 */
export type SertifikatPklData = ReturnType<typeof buildSertifikatPklData>

export function buildSertifikatPklData(
  placement: PenempatanFields,
  answer: SertifikatPklAnswer,
  school: School,
  kelasNama: string,
  options: SertifikatPklPrintOptions,
) {
  const ref = answer.referensi_sertifikat
  const student = answer.Siswa ?? placement.Siswa
  const person = reader(student ?? {}, placement.Siswa ?? {})
  // The placement's student fills in programme and major separately, so one may come from the
  // answer and the other from the placement.
  const [major, placed] = [majorOf(student), majorOf(placement.Siswa)]
  const sekolah = schoolOf(answer, school, options)
  const date = formatTanggalIndonesia(ref?.tanggal_terbit || getTenantToday())
  // Weights use `??`, so a weight of 0 stays 0, whereas a duration of 0 or none becomes 792.
  // `overrideTanggalTerbit` replaces the whole line, the city included.
  return {
    nomor_sertifikat: answer.nomor_sertifikat || ref?.nomor_surat || placement.nomor_sertifikat || '-',
    durasi_jp: options.overrideDurasiJp || String(ref?.durasi_jp || 792),
    tanggal_terbit: options.overrideTanggalTerbit || `${sekolah.kota}, ${date}`,
    assessment_mode: answer.assessment_mode || 'DUDI_ONLY',
    weight_dudi: answer.weight_dudi ?? 70,
    weight_laporan: answer.weight_laporan ?? 15,
    weight_sidang: answer.weight_sidang ?? 15,
    sekolah,
    siswa: {
      nama_siswa: person('nama_siswa') ?? 'Siswa',
      nis: person('nis') ?? '-',
      nisn: person('nisn') ?? '-',
      tempat_lahir: person('tempat_lahir') ?? '',
      tanggal_lahir: person('tanggal_lahir') ?? null,
      foto: person('foto') ?? null,
      program_keahlian: major.programme || placed.programme || placement.program_keahlian || '-',
      konsentrasi_keahlian: major.name || placed.name || '-',
      nama_kelas: kelasNama || student?.Kelas?.nama_kelas || '',
    },
    mitra: partnerOf(placement, answer, options),
    pembimbing: {
      nama: answer.pembimbing_nama || answer.Pembimbing?.nama_guru || placement.Pembimbing?.nama_guru || null,
      nip: answer.pembimbing_nip || answer.Pembimbing?.nip || placement.Pembimbing?.nip || null,
    },
    penilaian: gradesOf(placement, answer),
  }
}
