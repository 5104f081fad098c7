// What the staff's lists of interns share: who looks, at which placements, and a page of them.
import type { UseQueryResult } from '@tanstack/react-query'
import { useState } from 'react'

import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { useRoleFlags } from '@/core/rights'
import type { Penempatan, PlacementScope } from '@/internship/placements/rules'
import { GuruSelect, JurusanSelect, KelasSelect, TahunPelajaranSelect } from '@/pickers/selects'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { useCutPages } from '@/ui/data/useCutPages'

/** Has to do with the whole school's interns. */
const isOfOffice = (is: ReturnType<typeof useRoleFlags>) =>
  is.isAdmin || is.isKepsek || is.isKurikulum || is.isKesiswaan || is.isBpbk || is.isBkk || is.isTU

export function usePklViewer() {
  const flags = useRoleFlags()
  const { isAdmin, isHubin, isKepsek, isKaprog, isWaliKelas, isPembimbingPkl } = flags
  const { walikelasKelasIds, activeGuruId, can } = flags
  const canManage = isAdmin || isHubin || can('hubin.pkl.manage')
  return {
    guruId: activeGuruId,
    canManage,
    /**
     * Has more to look at than their own interns, as a counsellor with that right, who has none. A teacher whose interns are
     * through counts as no supervisor any more, but still looks for them.
     */
    seesOthers: canManage || isKepsek || isKaprog || isWaliKelas || (isOfOffice(flags) && !isPembimbingPkl),
    /** A homeroom teacher sees that class only, unless another post shows more. */
    boundClassId: isWaliKelas && !canManage && !isKepsek && !isKaprog ? walikelasKelasIds[0] : undefined,
    supervises: ({ pembimbing_id }: Penempatan) => canManage || (!!activeGuruId && pembimbing_id === activeGuruId),
  }
}

export type PklViewer = ReturnType<typeof usePklViewer>

/** What a host has chosen for a list: it is then not offered again. */
export type HostScope = { guruId?: string; tahunPelajaranId?: string; semesterId?: string }

type Field = keyof PlacementScope

const pickers = {
  tahun_pelajaran_id: ['Tahun Pelajaran', TahunPelajaranSelect, 'Semua tahun'],
  jurusan_id: ['Jurusan', JurusanSelect, 'Semua jurusan'],
  kelas_id: ['Kelas', KelasSelect, 'Semua kelas'],
  pembimbing_id: ['Pembimbing', GuruSelect, 'Semua pembimbing'],
} as const

/** The filters that the server is sent. They begin with the active school year. */
export function usePlacementScope({ guruId, tahunPelajaranId }: HostScope, hidden: (Field | false | undefined)[] = []) {
  const { activeYear, isLoading } = useTahunPelajaranOptions()
  const [chosen, choose] = useState<PlacementScope>({})
  const fixed: PlacementScope = {
    ...(guruId && { pembimbing_id: guruId }),
    ...(tahunPelajaranId && { tahun_pelajaran_id: tahunPelajaranId }),
  }
  const scope: PlacementScope = { tahun_pelajaran_id: activeYear?.id, ...chosen, ...fixed }
  // Who has left since, and classes that are closed, stand in the placements of earlier years.
  const today = { onlyActive: scope.tahun_pelajaran_id === activeYear?.id }
  const offered = (Object.keys(pickers) as Field[]).filter((field) => !fixed[field] && !hidden.includes(field))
  return {
    scope,
    isKnown: !!scope.tahun_pelajaran_id || !isLoading,
    count: Object.values(chosen).filter(Boolean).length,
    clear: () => choose({}),
    fields: offered.map((field) => {
      const [label, Picker, all] = pickers[field]
      return (
        <FieldFrame key={field} label={label}>
          <Picker
            {...(['kelas_id', 'pembimbing_id'].includes(field) && today)}
            clearable
            placeholder={all}
            value={scope[field]}
            onChange={(id) => choose({ ...chosen, [field]: id })}
          />
        </FieldFrame>
      )
    }),
  }
}

/** Sorting and pages for a `Table` over rows that were read whole and narrowed here. */
export function usePagedRows<Row extends object>(query: UseQueryResult<Row[]>, rows: Row[]) {
  const [limit, setLimit] = useState(25)
  const [asked, ask] = useState({ page: 1, of: rows.length })
  // Another search or filter begins at the first page; a row that comes or goes does not.
  const page = Math.abs(asked.of - rows.length) > 1 ? 1 : asked.page
  const { shown, sorting } = useCutPages(query.data && rows, { page, limit })
  return {
    ...sorting,
    data: { ...query, data: shown },
    itemsPerPage: limit,
    onPageChange: (next: number) => ask({ page: next, of: rows.length }),
    onLimitChange: setLimit,
  }
}
