import { QueryClient } from '@tanstack/react-query'
import { create } from 'zustand'
import { createJSONStorage, persist } from 'zustand/middleware'

import { cache } from '@/core/cache'

import { onTokenRefused } from './api'
import { PARENT_TOKEN, settleChoice, type ParentChild, type ParentMe } from './rules'

/** Apart from the staff's cache, which is emptied whenever a staff session in this browser begins or ends. */
export const parentCache = new QueryClient({ defaultOptions: cache.getDefaultOptions() })
parentCache.mount() // no provider does it, and without it nobody hears that the phone is back

type Session = {
  token: string | null
  data: ParentMe | null
  selectedStudentId: string | null
  error: string | null
  setToken: (token: string) => void
  setData: (me: ParentMe) => void
  setSelectedStudentId: (id: string) => void
  setError: (error: string | null) => void
  logout: () => void
  getSelectedStudent: () => ParentChild | undefined
}

/**
 * What parents have written to a teacher, by channel, until the school has it: they may look at another page meanwhile, or
 * their phone may close this one.
 */
export const useDrafts = create<Record<string, string | undefined>>()(
  persist(() => ({}), { name: 'parent-drafts', storage: createJSONStorage(() => sessionStorage) }),
)

const STORED = 'parent-auth-storage'
const nobody = { token: null, data: null, selectedStudentId: null, error: null }

function forget() {
  parentCache.clear()
  useDrafts.setState({}, true)
}

export const useParentAuthStore = create<Session>()(
  persist(
    (set, get) => ({
      ...nobody,
      setToken(token) {
        if (token !== get().token) forget()
        localStorage.setItem(PARENT_TOKEN, token)
        set({ token, error: null })
      },
      setData: (data) => set({ data, selectedStudentId: settleChoice(data, get().selectedStudentId) }),
      setSelectedStudentId: (selectedStudentId) => set({ selectedStudentId }),
      setError: (error) => set({ error }),
      logout() {
        localStorage.removeItem(PARENT_TOKEN)
        forget()
        set(nobody)
      },
      getSelectedStudent: () => get().data?.siswa.find(({ siswa_id }) => siswa_id === get().selectedStudentId),
    }),
    {
      name: STORED,
      partialize: ({ token, data, selectedStudentId }) => ({ token, data, selectedStudentId }),
    },
  ),
)

// Each link opens a tab of its own, and all tabs ask with the one stored token. A tab that kept its earlier session
// would show one child under another's token, and write a session back that has been ended.
addEventListener('storage', ({ key }) => {
  if (key !== STORED || localStorage.getItem(PARENT_TOKEN) === useParentAuthStore.getState().token) return
  void useParentAuthStore.persist.rehydrate()
  useDrafts.setState({}, true)
  void parentCache.resetQueries()
})

onTokenRefused(() => useParentAuthStore.getState().setError('Akses tidak valid atau sudah kedaluwarsa.'))

export const useChosenChild = () => useParentAuthStore((session) => session.getSelectedStudent())
