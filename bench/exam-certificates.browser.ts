/*
 * Measures building the PDF of 36 certificates against that of one. The goal of 40 leaves little
 * room above 36 times the work. Each run also checks that progress reached the last certificate
 * and that the pictures were stored once for the whole file.
 */
import { buildUkkCertificateClassPdf } from '@/internship/competency-certificates/pdf'
import { certificateDataOf } from '@/internship/competency-certificates/rules'

import type { Benchmark } from './harness/measure.ts'

const sekolah = {
  nama: 'SMK Negeri 1 Cakrawala',
  alamat: 'Jl. Merdeka No. 1',
  kota: 'Bandung',
  telepon: '',
  email: '',
  kepala_sekolah: 'Bambang Sutrisno',
  nip_kepala: '-',
}

/**
 * The canvas is transparent apart from the drawn frame, and toDataURL gives a PNG by default,
 * which keeps that transparency. Hence the mask counted below.
 */
function signature() {
  const canvas = Object.assign(document.createElement('canvas'), { width: 600, height: 240 })
  canvas.getContext('2d')!.strokeRect(20, 20, 560, 200)
  return canvas.toDataURL()
}

const certificates = (count: number) => () => {
  const settings = { ttd_kepala_sekolah: signature() }
  const list = Array.from({ length: count }, (_, n) =>
    certificateDataOf({ id: `${n}`, nama_siswa: `Siswa ${n}`, nilai_praktik: 60 + n }, undefined, {
      sekolah,
      settings,
      editionId: '2026',
      jurusanNama: 'Rekayasa Perangkat Lunak',
      today: '2026-05-04',
    })!,
  )
  return async () => {
    let shown = 0
    const { blob } = await buildUkkCertificateClassPdf(list, 'XII', {
      editionId: '2026',
      templateType: 'sertifikat',
      onProgress: (done) => (shown = done),
    })
    // Emblem and signature, each with its mask.
    const pictures = (await blob.text()).match(/\/Subtype \/Image/g)?.length ?? 0
    // Two pictures with two masks make 4, however many certificates there are; a signature stored
    // anew for each of the 36 would go far past that.
    if (shown !== count || pictures > 4) throw new Error(`Progress ended at ${shown}, with ${pictures} pictures`)
  }
}

export default {
  title: '36 competency certificates',
  goal: 40,
  against: 'one',
  runs: 3,
  ours: certificates(36),
  reference: certificates(1),
} satisfies Benchmark
