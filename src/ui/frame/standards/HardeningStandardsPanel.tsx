/*
 * Shows on a toolbar button how many of a page's standards are met, and lists them in a dialog
 * with the unmet ones first. Only the status "VERIFIED" counts as met, for the number, the order
 * and the badges alike. Where auditAddress is set, the dialog also offers an audit: PageAudit
 * fetches it and holds its state, and LighthouseAuditPanel draws it.
 */
import clsx from 'clsx'
import { ShieldCheck } from 'lucide-react'
import { useState } from 'react'

import { auditAddress } from '@/core/installation'
import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'

import { LighthouseAuditPanel, type LighthouseResult } from './LighthouseAuditPanel'
import type { PageStandard } from './registry'

type Props = { pageName: string; standards: PageStandard[]; moduleKey: string }

/** How many standards the page keeps, and behind it which. */
export function HardeningStandardsPanel({ pageName, standards, moduleKey }: Props) {
  const [isOpen, open] = useState(false)
  // "WARNING" is not counted: two standards with "VERIFIED" and one with "WARNING" give 2/3.
  const kept = standards.filter(isKept).length
  // Stands after useState because hooks must run in the same order on every drawing, also when the
  // list is empty.
  if (!standards.length) return null
  return (
    <>
      <AppButton
        variant="toolbarGhost"
        className="px-1.5 font-medium"
        aria-label={`Standar ${kept}/${standards.length}`}
        title="Standar mutu halaman"
        onClick={() => open(true)}
      >
        <ShieldCheck aria-hidden /> {kept}/{standards.length}
      </AppButton>
      <Modal
        isOpen={isOpen}
        onClose={() => open(false)}
        title={`Standar Halaman ${pageName}`}
        description={`${kept} dari ${standards.length} standar terpenuhi · ${moduleKey}`}
        size="xl"
      >
        <ul className="-mx-5 border-y">
          {standards
            .toSorted((one, other) => Number(isKept(one)) - Number(isKept(other)))
            .map((standard) => (
              <StandardItem key={standard.name} std={standard} isCritical={standard.isCritical} />
            ))}
        </ul>
        {auditAddress && <PageAudit />}
      </Modal>
    </>
  )
}

/**
 * As a number this is 0 for unmet and 1 for met, so the ascending sort puts the unmet first.
 * toSorted makes a copy, which leaves the caller's array in its order.
 */
const isKept = ({ status }: PageStandard) => status === 'VERIFIED'

const looks: Record<string, { sign: string; colour: string }> = {
  VERIFIED: { sign: '✓', colour: 'bg-success-soft text-success-ink' },
  WARNING: { sign: '⚠', colour: 'bg-warning-soft text-warning-ink' },
}
/**
 * For every status that looks has no entry for, such as "BELUM" or an empty one.
 */
const unmet = { sign: '✗', colour: 'bg-danger-soft text-danger-ink' }

type ItemProps = { std?: PageStandard; standard?: PageStandard; isCritical?: boolean }

/**
 * The standard may come under either name; if both are given, standard wins, and without one
 * nothing is drawn.
 */
export function StandardItem({ std, standard = std, isCritical = false }: ItemProps) {
  if (!standard) return null
  const { name, status = '', details, description } = standard
  const { sign, colour } = looks[status] ?? unmet
  return (
    <li className="flex gap-3 px-5 py-2.5 not-last:border-b">
      <span className={clsx('grid size-6 shrink-0 place-items-center rounded-sm font-bold', colour)} aria-hidden>
        {sign}
      </span>
      <div className="min-w-0 grow">
        <p className="flex flex-wrap items-center gap-2 font-medium">
          {name}
          {isCritical && (
            <Badge
              variant={isKept(standard) ? 'neutral' : 'danger'}
              className={clsx(!isKept(standard) && 'animate-pulse')}
            >
              {isKept(standard) ? 'HIGH IMPACT' : 'CRITICAL'}
            </Badge>
          )}
        </p>
        <p className="text-sm text-muted">{details || description}</p>
      </div>
      <span className={clsx('self-start rounded-sm px-1.5 text-xs/5 font-medium', colour)}>{status || 'UNKNOWN'}</span>
    </li>
  )
}

/** The audit runs in a browser of its service, which opens the page by its address. */
function PageAudit() {
  const [result, setResult] = useState<LighthouseResult>()
  const [error, setError] = useState<string>()
  const [isAuditing, setAuditing] = useState(false)

  async function run() {
    setAuditing(true)
    // Only the error is cleared. An earlier result stays until a new one replaces it, so after a
    // failed run both can be on screen.
    setError(undefined)
    try {
      // Query and hash are left out: from /siswa?tab=2 the service is asked for /siswa.
      const { origin, pathname } = location
      const answer = await fetch(`${auditAddress}?${new URLSearchParams({ url: origin + pathname })}`)
      // fetch rejects only when no answer comes, so an HTTP error has to be thrown by hand to
      // reach the catch below.
      if (!answer.ok) throw new Error(`Layanan audit menjawab HTTP ${answer.status}.`)
      setResult((await answer.json()) as LighthouseResult)
    } catch (reason) {
      setError(errorText(reason, 'Layanan audit tidak menjawab.'))
    } finally {
      setAuditing(false)
    }
  }
  return <LighthouseAuditPanel lhResult={result} isLhAuditing={isAuditing} lhError={error} onRunLighthouse={run} />
}
