import { Children, Component, isValidElement, Suspense, type ReactNode } from 'react'
import toast from 'react-hot-toast'

import { isMissingCode, reloadPage } from '@/core/reload'
import { ConfirmDialog } from '@/ui/dialog/ConfirmDialog'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

type OnDemandProps = { text?: string; onClose?: () => void; children: ReactNode }

/** Around a dialog whose code is loaded when it is first opened. `onClose` is for one that has no such property itself. */
export const OnDemand = ({ text = 'Memuat form...', onClose, children }: OnDemandProps) => (
  <PageKeeper dialog={children} close={onClose}>
    <Suspense
      fallback={
        <div className="fixed inset-0 z-50 grid place-items-center bg-backdrop">
          <LoadingIndicator text={text} className="rounded-lg bg-raised px-8 py-6 shadow-dialog" />
        </div>
      }
    >
      {children}
    </Suspense>
  </PageKeeper>
)

/**
 * Around what the frame shows over or beside a page: a menu, the chat. `onClose` is given while it is open; what nobody has
 * opened is left out where its code does not arrive.
 */
export const Apart = ({ onClose, children }: { onClose?: () => void; children: ReactNode }) => (
  <PageKeeper dialog={children} close={onClose} isApart>
    <Suspense>{children}</Suspense>
  </PageKeeper>
)

type Closing = { onClose?: () => void; onCancel?: () => void }

/** How the dialog that is open would close itself. */
function closingOf(children: ReactNode) {
  const dialog = Children.toArray(children).find((child) => isValidElement(child))
  const { onClose, onCancel } = (dialog?.props ?? {}) as Closing
  return onClose ?? onCancel
}

type Props = { children: ReactNode; dialog: ReactNode; close?: () => void; isApart?: boolean }
type State = { error?: unknown }

/** Where a dialog's code does not arrive, the page behind it stays, with all that has been typed there. */
class PageKeeper extends Component<Props, State> {
  override state: State = {}

  static getDerivedStateFromError = (error: unknown): State => ({ error })

  override componentDidUpdate() {
    // oxlint-disable-next-line react/no-did-update-set-state -- once for each dialog
    if (this.state.error && !Children.toArray(this.props.dialog).length) this.setState({ error: undefined })
  }

  override render() {
    const { error } = this.state
    const { children, dialog, isApart } = this.props
    if (!error || !Children.toArray(dialog).length) return children
    const close = (!isApart && closingOf(dialog)) || this.props.close
    if (!isMissingCode(error) || !(close || isApart)) throw error
    return (
      close && (
        <ConfirmDialog
          title="Bagian ini belum termuat"
          description="Periksa koneksi internet Anda. Isian di halaman ini masih ada: simpan dahulu, lalu muat ulang halaman."
          confirmText="Muat Ulang"
          cancelText="Tutup"
          style="warning"
          onConfirm={() => void reload()}
          onCancel={close}
        />
      )
    )
  }
}

/** A browser may remember the failure as long as the page is open. */
async function reload() {
  if (!(await reloadPage())) toast.error('Terjadi masalah koneksi. Silakan periksa koneksi internet Anda.')
}
