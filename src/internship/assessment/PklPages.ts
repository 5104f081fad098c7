import { Failure } from '@/core/client'

function missing(): never {
  throw new Failure('Sertifikat dan rapor PKL belum tersedia.')
}

export const drawPklCertificatePage = missing
export const drawPklCertificateBackPage = missing
export const drawRaporPklFirstPage = missing
export const drawRaporPklSecondPage = missing
