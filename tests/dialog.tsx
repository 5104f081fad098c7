import { QueryClientProvider } from '@tanstack/react-query'
import { render } from '@testing-library/react'
import type { ReactNode } from 'react'

import { cache } from '@/core/cache'
import { SocketProvider } from '@/shell/SocketProvider'
import { Toasts } from '@/ui/feedback/Toasts'

/** Shows a dialog that many screens open, without any of them. It comes after `signIn`. */
export const showDialog = (dialog: ReactNode) =>
  render(
    <QueryClientProvider client={cache}>
      {dialog}
      <Toasts />
    </QueryClientProvider>,
  )

/** Around a dialog that talks on the event channel. */
export const WithChannel = SocketProvider
