/*
 * Gathers what the printed ceremony roster needs and keeps the finished PDF as an object URL.
 * Queries for the school, the tenant, the units and two logos feed one memoised request, and a new
 * request aborts the drawing before it and starts another. The request object also serves as an
 * identity: a result is stored with its request and a failure as its request, so a caller can tell
 * a current document from an older one.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useMemo, useState } from 'react'

import { strukturQueries } from '@/academic/organisation/queries'
import { academicQueries } from '@/academic/queries'
import { logger } from '@/core/logger'
import { isRefusal } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { resolveLetterhead } from '@/print/letterhead/rules'
import { logoQuery } from '@/print/letterhead/usePrintHeaderData'
import { generateCetakBerkasPdf } from '@/print/pdf/cetakBerkas'
import type { CetakBerkasRequest } from '@/print/pdf/request'
import { signersOfYear } from '@/print/signers/pastYear'
import { schoolRecordQuery } from '@/schedule/queries'

import type { PembinaUpacara } from './ceremonies'

type Content = {
  /** Nothing while the roster is being read. */
  schedules?: PembinaUpacara[]
  tahunAjaranNama?: string
  semesterNama?: string
  includeSchoolLogo: boolean
}

/**
 * The printed roster, drawn anew whenever anything on it changes. What somebody may not read of the school is left off; for
 * any other failure it waits, or it would have the letterhead or the signers of no school.
 */
export function useCeremonyPdf({ schedules, tahunAjaranNama = '', semesterNama = '', includeSchoolLogo }: Content) {
  const tenantId = useAuthStore(({ user }) => user?.tenant_id)
  const profile = useQuery(academicQueries.sekolah())
  const tenant = useQuery({ ...schoolRecordQuery(tenantId), staleTime: 600_000 })
  const units = useQuery(strukturQueries.units({ is_active: true }))
  const letterhead = resolveLetterhead({ tenant: tenant.data, sekolah: profile.data })
  const regionLogo = useQuery(logoQuery(letterhead.logo_daerah_url))
  const schoolLogo = useQuery(logoQuery(letterhead.logo_url))
  // A query that still has older data counts as read, and a refusal passes with its data
  // undefined. The logos are not in this list, so one that fails to load does not hold the
  // document back.
  const unread = [profile, tenant, units].find(({ data, error }) => !data && error && !isRefusal(error))
  const isWaiting = !!unread || [profile, tenant, units, regionLogo, schoolLogo].some(({ isLoading }) => isLoading)

  // Depends on the data and not on the query objects, so a plain re-render keeps the same request.
  // A new object would start another drawing.
  const request = useMemo((): CetakBerkasRequest | undefined => {
    if (!schedules || isWaiting) return undefined
    return {
      module: 'kesiswaan',
      printType: 'jadwal_pembina_upacara',
      selectedClassId: 'all',
      sekolah: profile.data,
      tenantInfo: tenant.data as CetakBerkasRequest['tenantInfo'],
      strukturList: units.data ?? [],
      logoDaerahBase64: regionLogo.data,
      logoSekolahBase64: schoolLogo.data,
      includeSchoolLogo,
      checklistData: { current_year: { tahun: tahunAjaranNama }, current_semester: { nama_semester: semesterNama } },
      filterData: { schedules, tahunAjaranNama, semesterNama },
    }
  }, [
    schedules,
    isWaiting,
    profile.data,
    tenant.data,
    units.data,
    regionLogo.data,
    schoolLogo.data,
    includeSchoolLogo,
    tahunAjaranNama,
    semesterNama,
  ])

  const [pdf, setPdf] = useState<{ file: Blob; url: string; request: CetakBerkasRequest }>()
  const [failed, setFailed] = useState<CetakBerkasRequest>()
  useEffect(() => {
    if (!request) return
    const work = new AbortController()
    const make = async () => {
      // Read within the drawing, so a failure here counts as a failure of the document. The
      // signers are spread last and win over fields of the same name in the request.
      const signers = await signersOfYear(tahunAjaranNama)
      return generateCetakBerkasPdf({ ...request, ...signers }, work)
    }
    // After an abort neither outcome is stored, so a slow older drawing cannot replace a newer
    // one, and no object URL is made for it.
    make().then(
      (file) => work.signal.aborted || setPdf({ file, url: URL.createObjectURL(file), request }),
      (error: unknown) => {
        if (work.signal.aborted) return
        logger.error('Gagal men-generate dokumen resmi upacara:', error)
        setFailed(request)
      },
    )
    return () => work.abort()
  }, [request, tahunAjaranNama])
  // The cleanup runs when `pdf` is replaced or the component unmounts, so the old URL keeps
  // working while the next document is drawn.
  useEffect(() => pdf && (() => URL.revokeObjectURL(pdf.url)), [pdf])

  // Both flags compare by identity. When request A gives way to B, `pdf` still holds A's file, but
  // `isCurrent` is false until B's is set.
  return {
    unread,
    /** The last one that was finished. */
    pdf,
    isCurrent: !!request && pdf?.request === request,
    hasFailed: !!request && failed === request,
  }
}
