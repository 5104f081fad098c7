/*
 * Brings together the day's permits, the form that issues them, the question before a cancellation
 * and the printing of the slip. One query feeds the lists: the main desk sees figures, waiting
 * referrals and the students who are away, while a department sees a tracker of its own permits. A
 * new permit and the verification of a referral go through the same form, which is given the
 * setter for the permit to print. While that permit is set, the slip is mounted with the chosen
 * paper.
 */
import { Plus, X } from 'lucide-react'
import { useState } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { formatJamZona } from '@/core/zoned'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Reading } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { ActiveOutStudentsPanel } from './ActiveOutStudentsPanel'
import { ExitPermitFormModal } from './ExitPermitFormModal'
import { JurusanPermitTracker } from './JurusanPermitTracker'
import { PanelHead, PermitFigures, StaleWarning } from './PermitParts'
import { PermitSlip } from './PermitSlip'
import { usePiketIzinKeluarOptions } from './queries'
import { computePermitStats, isPermitWaiting, type ExitPermit, classOf, nameOf, PRINT_PRESETS } from './rules'
import { usePermitForm } from './usePermitForm'
import { useSlipPaper, type Persona } from './usePersona'
import { useCancelPermit } from './writes'

/** Issues permits, and shows those that are under way: all at the main desk, a department's own at its post. */
export function PermitDeskPanel({ persona }: { persona: Persona }) {
  const permits = usePiketIzinKeluarOptions()
  const [paper, choosePaper] = useSlipPaper()
  // Doubles as the switch for the slip: setting a permit mounts PermitSlip, and its `onDone`
  // clears the value again. Without the clearing, setting the same permit object once more would
  // change nothing and no new slip would appear.
  const [printedPermit, setPrintedPermit] = useState<ExitPermit>()
  const form = usePermitForm(persona, setPrintedPermit)
  // The wording is built from the permit at hand, so the question names the student. Referrals and
  // students who are away share this one action.
  const cancel = useRowAction(useCancelPermit(), (permit: ExitPermit) => ({
    title: 'Batalkan Surat Izin',
    description: `Surat izin ${nameOf(permit)} akan dihapus, dan slipnya tidak berlaku lagi di gerbang.`,
    confirmText: 'Batalkan Izin',
    cancelText: 'Jangan',
  })).run
  // Decides which lists are shown, not which are worked out. A department's list goes by the name
  // first: a permit that names another department stays out even while it is waiting. One without
  // a name gets in as 'IZIN_JURUSAN' or while it waits, so it can appear at several posts.
  const isMain = persona.mode === 'UTAMA'
  // This and the next list split `activeOutList` by the same test, so each permit lands in exactly
  // one of them. In the next one, 08:15 comes before 09:40; its filter makes a new array, so the
  // sort leaves the query's own list untouched.
  const referrals = permits.activeOutList.filter(isPermitWaiting)
  // Whoever has been away longest is chased first.
  const away = permits.activeOutList
    .filter((permit) => !isPermitWaiting(permit))
    .sort((a, b) => Date.parse(a.jam_keluar) - Date.parse(b.jam_keluar))
  // Of a permit that names no department, its post follows what any of them has raised.
  const raisedHere = permits.rawList.filter((permit) =>
    permit.nama_jurusan
      ? permit.nama_jurusan === persona.namaJurusan
      : permit.tipe_izin === 'IZIN_JURUSAN' || isPermitWaiting(permit),
  )
  // The check for data comes before the one for the persona, so a failed poll with an older list
  // still shows that list under the warning. The button calls `form.open()` through an arrow
  // function, because `open` also takes a referral's permit and would otherwise be given the click
  // event.
  return (
    <>
      <div className="flex gap-2 max-lg:px-gutter">
        <AppButton onClick={() => form.open()}>
          <Plus aria-hidden /> {isMain ? 'Terbitkan Izin' : 'Buat Rujukan Izin'}
        </AppButton>
        <Select
          aria-label="Kertas slip"
          className="min-w-0 lg:w-60"
          options={PRINT_PRESETS.map(({ id, name }) => ({ value: id, label: name }))}
          value={paper.id}
          onChange={choosePaper}
        />
      </div>
      <StaleWarning permits={permits} />
      {isMain && <PermitFigures stats={permits.data && computePermitStats(permits.data)} />}
      {!permits.data ? (
        <Card>
          <Reading query={permits} name="Daftar izin" />
        </Card>
      ) : isMain ? (
        <>
          {referrals.length > 0 && <Referrals permits={referrals} onIssue={form.open} onCancel={cancel} />}
          <ActiveOutStudentsPanel activeOutStudents={away} onCancel={cancel} />
        </>
      ) : (
        <JurusanPermitTracker
          jurusanFilteredPermits={raisedHere}
          namaJurusan={persona.namaJurusan}
          onRefresh={() => void permits.refetch()}
        />
      )}
      {form.dialog && <ExitPermitFormModal {...form.dialog} />}
      {printedPermit && <PermitSlip permit={printedPermit} paper={paper} onDone={() => setPrintedPermit(undefined)} />}
    </>
  )
}

/**
 * Both callbacks get the whole permit: `onIssue` opens the form on it, and `onCancel` asks before
 * anything is deleted.
 */
type Props = { permits: ExitPermit[]; onIssue: (permit: ExitPermit) => void; onCancel: (permit: ExitPermit) => void }

function Referrals({ permits, onIssue, onCancel }: Props) {
  // On a mobile screen the cancel button is folded away inside the card, and verifying stays in
  // reach; on wider screens both stand in the row.
  const isMobile = useIsMobile()
  return (
    <Card>
      <PanelHead title="Rujukan Jurusan Menunggu Verifikasi" />
      <ul className="divide-y">
        {permits.map((permit) => {
          const name = nameOf(permit)
          const line = `${classOf(permit)} • ${formatJamZona(permit.jam_keluar)} • ${permit.alasan}`
          // Built once, since both layouts place the same button.
          const verify = (
            <AppButton size="sm" variant="outline" onClick={() => onIssue(permit)}>
              Verifikasi
            </AppButton>
          )
          return (
            <li key={permit.id} className="px-gutter py-2 lg:px-3">
              {isMobile ? (
                <UnfoldingCard title={name} line={line} action={verify}>
                  <AppButton variant="toolbarDanger" className="justify-self-end" onClick={() => onCancel(permit)}>
                    Batalkan Rujukan
                  </AppButton>
                </UnfoldingCard>
              ) : (
                <div className="flex items-center gap-2">
                  <div className="min-w-0 grow">
                    <p className="font-semibold">{name}</p>
                    <p className="text-sm text-muted">{line}</p>
                  </div>
                  {verify}
                  <IconButton small label={`Batalkan rujukan ${name}`} icon={X} onClick={() => onCancel(permit)} />
                </div>
              )}
            </li>
          )
        })}
      </ul>
    </Card>
  )
}
