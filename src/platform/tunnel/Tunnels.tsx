/*
 * Lists the tunnels as cards and owns all that can be done to them. Start, stop, restart and
 * delete share one mutation, whose state is passed down to each card as actionLoading. Setup, edit
 * and diagnosis open as dialogs, one at a time. When the list shows no connected tunnel, an offer
 * to install WireGuard may appear above it, and the custom domain section closes the page.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { Wifi } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import toast from 'react-hot-toast'

import { dataChanged, useWrite } from '@/core/cache'
import { errorText } from '@/core/request'
import { told } from '@/platform/writes'
import { AppButton } from '@/ui/controls/AppButton'
import { AddButton } from '@/ui/data/AddButton'
import { useConfirm } from '@/ui/dialog/Confirm'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { tunnelApi } from './api'
import { tunnelQueries } from './queries'
import { isUp, type TunnelRecord } from './rules'

/**
 * The card and the domain section load inside the Suspense boundary below, which shows a spinner
 * meanwhile. The three dialogs load only when first opened.
 */
const TamsuTunnelCard = lazy(() => import('./TamsuTunnelCard'))
const TamsuTunnelSetupModal = lazy(() => import('./TamsuTunnelSetupModal'))
const TamsuTunnelEditModal = lazy(() => import('./TamsuTunnelEditModal'))
const TamsuTunnelDiagnoseModal = lazy(() => import('./TamsuTunnelDiagnoseModal'))
const TamsuTunnelCustomDomainSection = lazy(() => import('./TamsuTunnelCustomDomainSection'))

/**
 * The success message comes first, then the fallback for a failure. The keys are also the names of
 * the tunnelApi methods that the mutation calls, so an entry added here needs a method of the same
 * name.
 */
const outcomes = {
  start: ['Tunnel dihubungkan.', 'Gagal menghubungkan tunnel'],
  stop: ['Tunnel diputus.', 'Gagal memutus tunnel'],
  restart: ['Tunnel dimulai ulang.', 'Gagal memulai ulang tunnel'],
  delete: ['Konfigurasi tunnel dihapus.', 'Gagal menghapus tunnel'],
} as const
type Step = { name: keyof typeof outcomes; id: string }

/** How a server inside the school is reached from the internet. */
export default function Tunnels() {
  const confirm = useConfirm()
  const tunnels = useQuery(tunnelQueries.list())
  // Setup needs no tunnel, so it is a plain string. The other two carry the record, and the render
  // checks for an object before it looks for the edit key.
  const [dialog, open] = useState<'setup' | { edit: TunnelRecord } | { diagnose: TunnelRecord }>()
  const onClose = () => open(undefined)
  // One mutation serves every card, so its variables tell which step is under way and for which
  // tunnel. A restart of tunnel 7 gives "restart-7", the form that the card compares with its own
  // id.
  const step = useMutation({
    mutationFn: ({ name, id }: Step) => tunnelApi[name](id),
    onSuccess: (_, { name }) => void toast.success(outcomes[name][0]),
    onError: (error, { name }) => void toast.error(errorText(error, outcomes[name][1])),
    // A restart that fails has stopped the tunnel all the same.
    onSettled: () => dataChanged('tamsu-tunnels'),
  })
  // Fixes the step and leaves the id open, which yields callbacks of the shape that the card
  // expects.
  const run = (name: Step['name']) => (id: string) => step.mutate({ name, id })

  // Deleting is the one step that asks first. Nothing is sent unless the answer is true, and then
  // it takes the same path as the other steps.
  async function remove(id: string, name: string) {
    const description = `Hapus koneksi tunnel "${name}" dari server lokal ini?`
    if (
      await confirm({
        title: 'Hapus Konfigurasi Tunnel',
        description,
        confirmText: 'Hapus',
        cancelText: 'Batal',
        style: 'danger',
      })
    )
      run('delete')(id)
  }

  // The comparison with false is deliberate: before the list is read the expression is undefined
  // and no offer appears, while an empty list gives false and shows it. Once there is data, a
  // failed reread is reported by FailedRead and the cards stay.
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <div className="flex items-center justify-between gap-3 max-lg:px-gutter max-lg:pt-2">
        <p className="text-muted">Buka server sekolah dari internet lewat alamat HTTPS, tanpa IP publik.</p>
        <AddButton name="Tunnel" onClick={() => open('setup')} />
      </div>
      {tunnels.data?.some(isUp) === false && <Wireguard />}
      <Suspense fallback={<Spinner />}>
        {tunnels.data ? (
          <FailedRead query={tunnels} name="Daftar tunnel" />
        ) : (
          <Reading query={tunnels} name="Daftar tunnel" />
        )}
        {tunnels.data?.length === 0 && (
          <Card>
            <Notice
              icon={Wifi}
              title="Belum ada tunnel"
              text="Tambahkan tunnel agar guru dan orang tua dapat masuk dari luar sekolah."
            />
          </Card>
        )}
        {tunnels.data?.map((tunnel) => (
          <TamsuTunnelCard
            key={tunnel.id}
            tunnel={tunnel}
            actionLoading={step.isPending ? `${step.variables.name}-${step.variables.id}` : undefined}
            onStart={run('start')}
            onStop={run('stop')}
            onRestart={run('restart')}
            onEdit={(edit) => open({ edit })}
            onDelete={(id, name) => void remove(id, name)}
            onDiagnose={(diagnose) => open({ diagnose })}
          />
        ))}
        <TamsuTunnelCustomDomainSection />
      </Suspense>
      <OnDemand>
        {dialog === 'setup' && <TamsuTunnelSetupModal onClose={onClose} />}
        {typeof dialog === 'object' &&
          ('edit' in dialog ? (
            <TamsuTunnelEditModal tunnel={dialog.edit} onClose={onClose} />
          ) : (
            <TamsuTunnelDiagnoseModal tunnel={dialog.diagnose} onClose={onClose} />
          ))}
      </OnDemand>
    </div>
  )
}

/** Offered until it is installed, or the server says that it has it. */
function Wireguard() {
  const { data } = useQuery(tunnelQueries.system())
  const install = useWrite(tunnelApi.installWireguard, ['tamsu-system'], {
    done: told('WireGuard berhasil dipasang.'),
    failed: 'Gagal memasang WireGuard',
  })
  // Stays hidden until the server has answered, so the offer doesn't flash up during loading. A
  // successful install hides it at once, without waiting for the system state to be read again.
  if (!data || data.wireguard_installed || install.isSuccess) return null
  return (
    <AppAlert>
      <p>Tanpa WireGuard di server ini, tunnel tidak dapat dihubungkan.</p>
      <AppButton
        variant="outline"
        className="mt-2"
        isLoading={install.isPending}
        onClick={() => install.mutate(undefined)}
      >
        Pasang WireGuard
      </AppButton>
    </AppAlert>
  )
}
