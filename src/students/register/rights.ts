import { useSearchParams } from 'react-router'

import { useRoleFlags } from '@/core/rights'

/** What somebody may do in the register. A homeroom teacher looks after one class, whatever else they may do. */
export function useRegisterRights(homeroomId?: string) {
  const { can, isAdmin, isKurikulum, isKesiswaan, isTUKepala, isWaliKelas, walikelasKelasIds } = useRoleFlags()
  const [query] = useSearchParams()
  const isKeeper = isAdmin || isKurikulum || isTUKepala
  const seesAll = isKeeper || isKesiswaan || can('academic.students.view.list')
  const manage = isKeeper || can('academic.students.manage')
  const update = manage || isKesiswaan || can('academic.students.update')
  const isHomeroomView = !seesAll || !!homeroomId || query.get('context') === 'walikelas'
  const ownClassId = isHomeroomView && isWaliKelas ? (homeroomId ?? walikelasKelasIds[0]) : undefined
  const isOffice = !ownClassId
  return {
    /** The one class that the register is narrowed to. */
    ownClassId,
    view: seesAll || !!ownClassId,
    edit: update || !!ownClassId,
    /** Many students at once. */
    bulk: update && isOffice,
    create: isOffice && (manage || can('academic.students.create')),
    delete: manage || can('academic.students.delete'),
    deleteAll: manage && isOffice,
  }
}

export type RegisterRights = ReturnType<typeof useRegisterRights>
