/*
 * Edits the name and local port of an existing tunnel. Submitting checks the values with
 * setupProblem first and writes only when it finds nothing; both kinds of trouble end up in the
 * same alert.
 */
import { useState } from 'react'

import { useWrite } from '@/core/cache'
import { errorText } from '@/core/request'
import { AppInput } from '@/ui/controls/AppInput'
import { WorkDialog } from '@/ui/dialog/WorkDialog'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { tunnelApi } from './api'
import { setupProblem, type TunnelRecord } from './rules'

export default function TamsuTunnelEditModal({ tunnel, onClose }: { tunnel: TunnelRecord; onClose: () => void }) {
  const [name, setName] = useState(tunnel.app_name ?? '')
  // Kept as text so that the field can be empty while typing. On the next render "8080" becomes
  // 8080 in changes, and an empty field becomes NaN, which setupProblem receives.
  const [port, setPort] = useState(String(tunnel.local_port ?? ''))
  const [problem, setProblem] = useState<string>()
  const changes = { local_port: Number.parseInt(port, 10), app_name: name.trim() }
  const edit = useWrite(() => tunnelApi.edit(tunnel.id, changes), ['tamsu-tunnels'], {
    done: 'Tunnel berhasil diperbarui.',
  })

  function submit() {
    const found = setupProblem(changes)
    // Set even when nothing was found, which clears the message of an earlier try.
    setProblem(found)
    if (!found)
      edit.mutate(undefined, {
        onSuccess: onClose,
        onError: (error) => setProblem(errorText(error, 'Gagal mengubah tunnel')),
      })
  }

  return (
    <WorkDialog title="Ubah Tunnel" action="Simpan" isWorking={edit.isPending} onStart={submit} onClose={onClose}>
      {problem && <AppAlert variant="destructive">{problem}</AppAlert>}
      <AppInput label="Nama Instansi / Aplikasi" value={name} onChange={({ target }) => setName(target.value)} />
      <AppInput label="Port Lokal" type="number" value={port} onChange={({ target }) => setPort(target.value)} />
    </WorkDialog>
  )
}
