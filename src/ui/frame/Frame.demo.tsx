/*
 * Shows both error boundaries around a button that breaks its own rendering, and the audit panel
 * with fixed results. The boundaries stand side by side, each with its own button, so one can fail
 * while the rest of the demo stays in view.
 */
import { useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { LighthouseAuditPanel, type LighthouseResult } from '@/ui/frame/standards/LighthouseAuditPanel'

import { GlobalErrorBoundary } from './GlobalErrorBoundary'
import { InfraErrorBoundary } from './InfraErrorBoundary'
import { Card } from './Page'

const audit: LighthouseResult = {
  performance: 92,
  accessibility: 88,
  bestPractices: 49,
  seo: 100,
  metrics: { lcp: '1,8 s', cls: '0,02', tbt: '120 ms', speedIndex: '2,1 s' },
  suggestions: [
    {
      category: 'Performa',
      title: 'Perkecil gambar',
      description: 'Tiga gambar lebih besar dari tampilannya.',
      displayValue: 'Hemat 240 KB',
    },
  ],
}

/** What remains of a page when it fails, and what an audit says of one. */
export default function FrameDemo() {
  return (
    <>
      <Card>
        <InfraErrorBoundary fallbackTitle="Gagal memuat halaman Kelas">
          <Fragile>Rusakkan halaman</Fragile>
        </InfraErrorBoundary>
      </Card>
      <GlobalErrorBoundary>
        <Fragile>Rusakkan ruang ujian</Fragile>
      </GlobalErrorBoundary>
      <Card>
        <div className="p-gutter">
          <LighthouseAuditPanel lhResult={audit} isLhAuditing={false} onRunLighthouse={() => {}} />
        </div>
      </Card>
    </>
  )
}

function Fragile({ children }: { children: string }) {
  const [isPressed, press] = useState(false)
  // Thrown while rendering, since React's error boundaries do not catch what an event handler
  // throws; the click therefore only sets the state. That state goes when the fallback replaces
  // the button, so a button drawn anew starts unbroken.
  if (isPressed) throw new Error('Data kelas tidak dapat dibaca')
  return (
    <AppButton variant="outline" onClick={() => press(true)}>
      {children}
    </AppButton>
  )
}
