import { CancelledError, QueryClientProvider } from '@tanstack/react-query'
import { lazy, Suspense, useEffect, useState } from 'react'
import { BrowserRouter, Navigate, Outlet, Route, Routes, useLocation } from 'react-router'

import {
  CheckEmail,
  EmailVerificationStatusPage,
  ForgotPasswordPage,
  LoginPage,
  RegisterTenant,
  ResetPasswordConfirmPage,
} from '@/access/signin/embeds'
import { isSupportSession } from '@/core/addressLogin'
import '@/core/back' // before the router
import { cache } from '@/core/cache'
import { isNativeApp } from '@/core/phone'
import { useAuthStore } from '@/core/session'
import { systemConfigQuery } from '@/core/systemConfig'
import { landingPath } from '@/shell/landing'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { Toasts } from '@/ui/feedback/Toasts'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'
import { ThemeProvider } from '@/ui/theme/ThemeProvider'

import { OpenPages } from './OpenPages'

// Loaded after the login, so that the login page stays small however many screens there are.
const loadInside = () => import('./Inside')
const Inside = lazy(loadInside)
const SupportBanner = lazy(() => import('@/shell/SupportBanner'))
const SubdomainRedirect = lazy(() => import('@/shell/SubdomainRedirect'))
/** Only in the phone app. */
const UpdateDialog = lazy(() => import('@/shell/UpdateDialog'))
/** Every control in every state. Not part of the build. */
const Kit = import.meta.env.DEV && lazy(() => import('@/ui/frame/Kit'))

/** The pages around the login. The domains' own open pages are `OpenPages`; what needs a session is `Inside`. */
export function App() {
  useSystemConfigAfterLogin()
  return (
    <ThemeProvider>
      <QueryClientProvider client={cache}>
        <SupportMode />
        <BrowserRouter>
          <InfraErrorBoundary fallbackTitle="Halaman gagal dimuat">
            <Suspense fallback={<LoadingIndicator className="min-h-dvh" />}>
              <Routes>
                <Route path="/" element={<LandingRedirect />} />
                <Route element={<AuthLayout />}>
                  <Route path="/login" element={<LoginPage />} />
                  <Route path="/forgot-password" element={<ForgotPasswordPage />} />
                  <Route path="/reset-password" element={<ResetPasswordConfirmPage />} />
                  <Route path="/register-tenant" element={<RegisterTenant />} />
                  <Route path="/check-email" element={<CheckEmail />} />
                  <Route path="/verify-email" element={<EmailVerificationStatusPage />} />
                </Route>
                <Route path="/subdomain-redirect" element={<SubdomainRedirect />} />
                {Kit && <Route path="/dev/kit" element={<Kit />} />}
                <Route
                  path="*"
                  element={
                    <OpenPages>
                      <SignedIn />
                    </OpenPages>
                  }
                />
              </Routes>
            </Suspense>
          </InfraErrorBoundary>
        </BrowserRouter>
        {isNativeApp() && (
          <Suspense>
            <UpdateDialog />
          </Suspense>
        )}
        <Toasts />
      </QueryClientProvider>
    </ThemeProvider>
  )
}

/** Says so while the platform's support is inside a school. Every visit begins, and ends, with another user. */
function SupportMode() {
  useAuthStore(({ user }) => user?.id)
  return <Suspense>{isSupportSession() && <SupportBanner />}</Suspense>
}

const LandingRedirect = () => <Navigate to={landingPath()} replace />

function SignedIn() {
  const isAuthenticated = useAuthStore((session) => session.isAuthenticated)
  const userId = useAuthStore((session) => session.user?.id)
  const { pathname, search } = useLocation()
  const [lastUser, remember] = useState(userId)
  if (userId && userId !== lastUser) remember(userId)
  if (!isAuthenticated) return <Navigate to="/login" state={{ from: pathname + search, of: lastUser }} replace />
  // The key gives fresh screens to another user who has signed in from another tab.
  return <Inside key={userId} />
}

/** The pages before the login wear the platform's name and colours, too. Nobody waits for them. */
function AuthLayout() {
  useEffect(() => {
    cache.fetchQuery(systemConfigQuery()).catch(() => {})
    // While somebody types a password, a weak network can bring what comes next.
    const prepare = () => void loadInside().catch(() => {})
    addEventListener('input', prepare, { once: true })
    return () => removeEventListener('input', prepare)
  }, [])
  return <Outlet />
}

/** The school's name, colours and time zone. Without them the application keeps its own. */
function useSystemConfigAfterLogin() {
  const isAuthenticated = useAuthStore((session) => session.isAuthenticated)
  // With each user the cache begins anew, and forgets what was being read.
  const userId = useAuthStore((session) => session.user?.id)
  useEffect(() => {
    if (!isAuthenticated) return
    cache.fetchQuery(systemConfigQuery()).catch((error: unknown) => {
      if (!(error instanceof CancelledError)) console.warn('Failed to load active system config')
    })
  }, [isAuthenticated, userId])
}
