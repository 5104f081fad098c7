/*
 * Judges the token in the address and, if the school accepts it, makes it the parent's session.
 * The gate chooses between the logout notice, the validation and a plain refusal. The validation
 * asks getParentMe in the link's own name and writes to the store only on success, so a failed
 * link leaves an open session as it was. Afterwards it offers either the dashboard or the reason,
 * with another try where the failure was not a refusal.
 */
import { CircleCheck, LogOut, ShieldX } from 'lucide-react'
import { useEffect, useState } from 'react'
import { Link, useNavigate, useSearchParams } from 'react-router'

import { logger } from '@/core/logger'
import { errorText, isRefusal } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Notice, Spinner } from '@/ui/feedback/Feedback'

import { getParentMe } from './api'
import { DASHBOARD } from './ParentPage'
import { PARENT_TOKEN } from './rules'
import { useParentAuthStore } from './state'

export function ParentTokenGate() {
  const [query] = useSearchParams()
  // A logout marker in the address is looked at first, so a token beside it is not validated. An
  // empty token counts as none.
  const token = query.get('token')
  return (
    <div className="px-gutter pt-[15dvh]">
      <div className="card">
        {query.get('error') === 'logout' ? (
          <Notice
            icon={LogOut}
            title="Sesi Anda Telah Berakhir"
            text="Anda telah keluar dari Portal Orang Tua. Silakan gunakan tautan terbaru dari WhatsApp sekolah atau kembali ke halaman masuk."
          >
            <ToLogin label="Ke Halaman Masuk" />
          </Notice>
        ) : token ? (
          <Validation key={query.toString()} token={token} />
        ) : (
          <Refused reason="Token akses tidak ditemukan." />
        )}
      </div>
    </div>
  )
}

/**
 * Mounted with the whole query as its key, so a different link starts again with no outcome and
 * the first try.
 */
function Validation({ token }: { token: string }) {
  const navigate = useNavigate()
  // Undefined while the answer is pending, an empty object after success, and a refusal text after
  // a failure. A 503, for example, gives a text together with isLost, which brings the retry
  // button.
  const [outcome, setOutcome] = useState<{ refusal?: string; isLost?: boolean }>()
  // Only serves to run the effect again for the same token: going from 1 to 2 asks once more.
  const [tries, setTries] = useState(1)
  useEffect(() => {
    let isShown = true
    // Keeps the getter, not the state, so the token read in the failure branch is the one in force
    // when the answer arrives.
    const session = useParentAuthStore.getState
    getParentMe(token).then(
      (me) => {
        if (!isShown) return
        // Other tabs take the session over as soon as the token changes: by then the children must be the new ones.
        session().setData(me)
        session().setToken(token)
        setOutcome({})
      },
      (error: unknown) => {
        logger.error('Parent Auth Error:', error)
        // An old link in the chat history must not end the session that a newer one has opened.
        const working = session().token
        // Requests without a token of their own read this key, so it is brought back in line with
        // the store. This happens even if the screen has gone by then.
        if (working) localStorage.setItem(PARENT_TOKEN, working)
        else localStorage.removeItem(PARENT_TOKEN)
        const refusal = errorText(error, 'Token akses tidak valid atau sudah kadaluarsa.')
        if (isShown) setOutcome({ refusal, isLost: !isRefusal(error) })
      },
    )
    return () => {
      isShown = false
    }
  }, [token, tries])

  function tryAgain() {
    // Clearing the outcome brings the spinner back until the new answer is there.
    setOutcome(undefined)
    setTries(tries + 1)
  }

  if (!outcome) return <Spinner text="Memvalidasi akses..." />
  // A weak network says nothing about the link.
  if (outcome.refusal) return <Refused reason={outcome.refusal} onRetry={outcome.isLost ? tryAgain : undefined} />
  return (
    <Notice icon={CircleCheck} title="Akses Berhasil" text="Silakan lanjut ke dashboard.">
      {/* In place of the link, so that going back does not lead to the token. */}
      <AppButton variant="primary" onClick={() => void navigate(DASHBOARD, { replace: true })}>
        Buka Dashboard
      </AppButton>
    </Notice>
  )
}

const Refused = ({ reason, onRetry }: { reason: string; onRetry?: () => void }) => (
  <Notice icon={ShieldX} tone="danger" title="Akses Ditolak" text={reason}>
    {onRetry && (
      <AppButton variant="primary" onClick={onRetry}>
        Coba lagi
      </AppButton>
    )}
    <p className="w-full text-sm text-muted">Silakan minta link akses baru dari sekolah atau pihak administrasi.</p>
    <ToLogin label="Ke Halaman Utama" />
  </Notice>
)

const ToLogin = ({ label }: { label: string }) => (
  <Link to="/login" className="flex min-h-control items-center px-3 text-center font-semibold text-work-ink">
    {label}
  </Link>
)
