/*
 * Exports the functions that draw and build internship certificates and report cards, all bound to
 * one that throws a Failure with a message for the user. Importers still find each name, and the
 * builders keep their full signatures.
 */
import { Failure } from '@/core/client'
import type { OnProgress, RaporPdf } from '@/grades/documents/rules'
import type { CertificateOptions, RaporPklData, SertifikatPklData } from '@/grades/pkl/rules'

/**
 * The return type never fits any result type, which lets it stand for all the builders. It throws
 * at once instead of returning a rejected promise, so a caller has to make the call itself inside
 * a try block.
 */
function missing(): never {
  throw new Failure('Sertifikat dan rapor PKL belum tersedia.')
}

export const drawPklCertificatePage = missing
export const drawPklCertificateBackPage = missing
export const drawRaporPklFirstPage = missing
export const drawRaporPklSecondPage = missing

export const buildRaporPklPdf: (data: RaporPklData) => Promise<RaporPdf> = missing
export const buildRaporPklClassPdf: (list: RaporPklData[], kelas: string, onProgress: OnProgress) => Promise<RaporPdf> =
  missing
export const buildPklCertificatePdf: (data: SertifikatPklData, options: CertificateOptions) => Promise<RaporPdf> =
  missing
export const buildPklCertificateClassPdf: (
  list: SertifikatPklData[],
  kelas: string,
  onProgress: OnProgress,
  options: CertificateOptions,
) => Promise<RaporPdf> = missing
