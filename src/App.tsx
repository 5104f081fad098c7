import { QueryClientProvider } from '@tanstack/react-query'
import { CircleAlert, CircleCheck } from 'lucide-react'
import { lazy, Suspense } from 'react'
import { Toaster, type DefaultToastOptions } from 'react-hot-toast'
import { BrowserRouter, Navigate, Route, Routes, useLocation } from 'react-router'

import { LoginPage } from '@/access/embeds'
import { cache } from '@/core/cache'
import { useAuthStore } from '@/core/session'
import { Spinner } from '@/ui/feedback/Feedback'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'
import { ThemeProvider } from '@/ui/theme/ThemeProvider'

// Loaded after the login, so that the login page stays small however many screens there are.
const Inside = lazy(() => import('./Inside'))

const toastOptions = {
  className: 'rounded-lg! bg-raised! text-base! text-ink! shadow-pop!',
  success: { icon: <CircleCheck className="size-5 shrink-0 text-success-ink" aria-hidden /> },
  error: {
    icon: <CircleAlert className="size-5 shrink-0 text-danger-ink" aria-hidden />,
    ariaProps: { role: 'alert', 'aria-live': 'assertive' },
  },
} satisfies DefaultToastOptions

export function App() {
  return (
    <ThemeProvider>
      <QueryClientProvider client={cache}>
        <BrowserRouter>
          <InfraErrorBoundary fallbackTitle="Halaman gagal dimuat">
            <Suspense fallback={<Spinner />}>
              <Routes>
                <Route path="/login" element={<LoginPage />} />
                <Route path="*" element={<SignedIn />} />
              </Routes>
            </Suspense>
          </InfraErrorBoundary>
        </BrowserRouter>
        <Toaster toastOptions={toastOptions} containerStyle={{ top: 64 }} />
      </QueryClientProvider>
    </ThemeProvider>
  )
}

function SignedIn() {
  const user = useAuthStore((session) => session.user)
  const { pathname, search } = useLocation()
  if (!user) return <Navigate to="/login" state={{ from: pathname + search }} replace />
  // The key gives fresh screens to another user who has signed in from another tab.
  return <Inside key={user.id} />
}
