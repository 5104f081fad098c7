/*
 * Collects the subdomain, name, server type and port for a new tunnel and sends them to the setup
 * call. The chosen mode sets the port, and only the developer mode lets it be typed over.
 * Submitting validates through setupProblem, as the edit dialog does, and a refusal by the server
 * is shown in the same alert. The dialog closes only once the setup has succeeded.
 */
import { useState } from 'react'

import { useWrite } from '@/core/cache'
import { tunnelBaseDomain } from '@/core/platform'
import { errorText } from '@/core/request'
import { AppInput } from '@/ui/controls/AppInput'
import { ChoiceCards } from '@/ui/controls/ChoiceCards'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { WorkDialog } from '@/ui/dialog/WorkDialog'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { tunnelApi } from './api'
import { deploymentPorts, DEV_PORT, setupProblem, type DeploymentMode } from './rules'

/**
 * The values double as keys into deploymentPorts, so a new mode needs a port there too.
 */
const modes = [
  {
    value: 'on_premise',
    title: 'Server Sekolah - On-Premise (Linux / Windows)',
    text: 'Aplikasi berjalan di server lokal sekolah menggunakan reverse-proxy Caddy (Port 443).',
    label: 'Mode server sekolah on premise',
  },
  {
    value: 'local_windows',
    title: 'Uji Coba Pengembang - Developer Mode',
    text: `Testing lokal langsung pada PC tanpa web server Caddy (Port ${DEV_PORT}).`,
    label: 'Mode uji coba pengembang',
  },
] as const

export default function TamsuTunnelSetupModal({ onClose }: { onClose: () => void }) {
  const [slug, setSlug] = useState('')
  const [name, setName] = useState('')
  const [mode, setMode] = useState<DeploymentMode>('on_premise')
  // Must agree with the starting mode, because the port field is locked for on_premise and a wrong
  // start could not be corrected by hand.
  const [port, setPort] = useState(String(deploymentPorts.on_premise))
  const [problem, setProblem] = useState<string>()
  const setup = useWrite(tunnelApi.setup, ['tamsu-tunnels'], { done: 'Tunnel berhasil dikonfigurasi!' })

  function submit() {
    // Built afresh at each submit from the text fields. Slug and name lose their outer spaces, and
    // the port is read as a decimal number, so an empty field gives NaN.
    const request = { subdomain_slug: slug.trim(), local_port: Number.parseInt(port, 10), app_name: name.trim() }
    const found = setupProblem(request)
    // Clears an old message when the check passes, so it doesn't stay visible during the write.
    setProblem(found)
    if (!found)
      setup.mutate(request, {
        onSuccess: onClose,
        // The dialog stays open with everything typed still in place, so a refused slug can be
        // changed and sent again.
        onError: (error) => setProblem(errorText(error, 'Gagal mengonfigurasi tunnel')),
      })
  }

  return (
    <WorkDialog
      title="Setup Tamsu Tunnel"
      action="Pasang Tunnel"
      isWorking={setup.isPending}
      onStart={submit}
      onClose={onClose}
    >
      {problem && (
        <AppAlert variant="destructive" icon={null}>
          ⚠️ {problem}
        </AppAlert>
      )}
      <FieldFrame label="Subdomain Yang Diinginkan" required>
        <div className="flex items-center gap-1">
          <AppInput
            required
            aria-label="Subdomain slug"
            placeholder="nama-sekolah"
            autoCapitalize="none"
            value={slug}
            onChange={({ target }) => setSlug(target.value)}
          />
          <span className="shrink-0 text-muted">.{tunnelBaseDomain}</span>
        </div>
      </FieldFrame>
      <FieldFrame label="Nama Instansi / Aplikasi" required>
        <AppInput
          required
          aria-label="Nama Instansi atau Aplikasi"
          value={name}
          onChange={({ target }) => setName(target.value)}
        />
      </FieldFrame>
      <ChoiceCards
        legend="Lokasi / Tipe Instalasi Server:"
        name="deploy_mode"
        choices={modes}
        value={mode}
        onChange={(chosen) => {
          setMode(chosen)
          // Replaces whatever port was typed. Without this, going back to on_premise would leave
          // the developer port in a field that is then disabled, and submit would send it.
          setPort(String(deploymentPorts[chosen]))
        }}
      />
      <FieldFrame label="Port Lokal Portal:">
        <AppInput
          required
          type="number"
          aria-label="Port lokal portal"
          disabled={mode === 'on_premise'}
          value={port}
          onChange={({ target }) => setPort(target.value)}
        />
      </FieldFrame>
    </WorkDialog>
  )
}
