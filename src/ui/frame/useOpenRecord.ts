import { useLocation, useNavigate, useSearchParams } from 'react-router'

/**
 * The record whose detail fills the page. It stands in the address (`?guru=…`), so that "back" returns to the list and
 * a reload stays with the record. Whatever else the address says is kept: a register may be a section of a workspace.
 */
export function useOpenRecord(name: string) {
  const [query] = useSearchParams()
  const { state } = useLocation()
  const navigate = useNavigate()
  const others = [...query].filter(([key]) => key !== name)
  const address = (entries: string[][]) => ({ search: new URLSearchParams(entries).toString() })
  return {
    openId: query.get(name) || undefined,
    openRecord: (id: string) => {
      void navigate(address([...others, [name, id]]), { state: { isFromList: true } })
      scrollTo(0, 0)
    },
    // Whoever came by a link has no list to go back to.
    closeRecord: () => void (state?.isFromList ? navigate(-1) : navigate(address(others), { replace: true })),
  }
}
