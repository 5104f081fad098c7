/*
 * Lets a visitor look up a graduation result by NISN and open it like an envelope. The dialog
 * keeps the typed number and the state of the request, and hands each answer to Envelope, which
 * decides what may be shown. An answer without data is treated as an open announcement with no
 * match, so it ends in the not-found message.
 */
import { useState } from 'react'

import { formatTanggalIndonesia } from '@/core/dates'
import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal } from '@/ui/dialog/Modal'

import { publicPortalApi } from './api'
import { Muted } from './parts'
import type { GraduationResult } from './rules'
import { Lookup, Problem, Result, useAsking, type ServiceProps } from './serviceParts'

export function GraduationCheck({ isOpen, slug, schoolName, onClose }: ServiceProps) {
  const [nisn, setNisn] = useState('')
  const check = useAsking((number: string) => publicPortalApi.checkGraduation(slug, number))
  return (
    <Modal isOpen={isOpen} title="Pengumuman Kelulusan" description={schoolName} closeLabel="Tutup" onClose={onClose}>
      <div className="grid gap-4">
        <Lookup
          label="NISN"
          inputMode="numeric"
          value={nisn}
          onChange={({ target }) => setNisn(target.value)}
          button="Periksa"
          isBusy={check.isPending}
          onAsk={check.mutate}
        />
        {check.isError && <Problem>{errorText(check.error, 'Gagal memeriksa status kelulusan.')}</Problem>}
        {check.data && <Envelope key={check.submittedAt} result={check.data.data ?? { found: false, is_open: true }} />}
      </div>
    </Modal>
  )
}

/**
 * The order of the checks matters: before the release nothing is said about whether the number was
 * found, only the message and date.
 */
function Envelope({ result }: { result: GraduationResult }) {
  // Starts closed. The caller keys this component by the time of asking, so a new lookup mounts it
  // afresh and the next result is not already revealed.
  const [isRevealed, reveal] = useState(false)
  if (!result.is_open) {
    return (
      <Result>
        <h3 className="font-semibold">{result.message || 'Pengumuman kelulusan belum dibuka.'}</h3>
        <Muted>{result.release_date && `Tanggal pengumuman: ${formatTanggalIndonesia(result.release_date)}`}</Muted>
      </Result>
    )
  }
  if (!result.found) return <Problem>{result.message || 'Data kelulusan tidak ditemukan.'}</Problem>
  return (
    <Result>
      <h3 className="text-lg font-semibold">{result.nama_siswa}</h3>
      {isRevealed ? (
        <>
          <p className="text-3xl font-bold">{result.status_kelulusan}</p>
          <Muted>{result.message}</Muted>
        </>
      ) : (
        <AppButton variant="outline" onClick={() => reveal(true)}>
          Buka Amplop
        </AppButton>
      )}
    </Result>
  )
}
