/*
 * Lets a student sign in a table row and saves the signature at once, apart from the sheet's other
 * edits. `cell` draws the button that opens `pad`, and the pad hands the drawing to `save`.
 * `unsaved` links them: an entry is added before the request, marked when it fails, and removed
 * when it succeeds, and `cell` shows loading, retry or the plain button accordingly.
 */
import { Check, PenLine, RefreshCw } from 'lucide-react'
import { lazy, useState } from 'react'
import toast from 'react-hot-toast'

import { logger } from '@/core/logger'
import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { useUnsaved } from '@/ui/dialog/Unsaved'

import { periodOfItem, type GradePeriod, type NilaiPkl } from './rules'
import { useSaveGrades } from './writes'

/**
 * The pad's code is loaded when it is first drawn. `lazy` expects a default export, so the named
 * one is wrapped as such.
 */
const Pad = lazy(async () => ({
  default: (await import('@/ui/dialog/DigitalSignaturePadModal')).DigitalSignaturePadModal,
}))

type Signature = { ttd_siswa: string; waktu_ttd_siswa: string }

/** A student's signature is saved at once and by itself. One that could not be is kept, for the student may have left. */
export function useStudentSignatures(period: GradePeriod) {
  const [signing, setSigning] = useState<NilaiPkl>()
  const [unsaved, setUnsaved] = useState<Record<string, { signature: Signature; isFailed: boolean }>>({})
  const write = useSaveGrades()
  // Entries still on their way count too, not just failed ones.
  useUnsaved(Object.keys(unsaved).length > 0)

  async function save(row: NilaiPkl, signature: Signature) {
    const { siswa_pkl_id, nama_siswa } = row
    // Builds on the latest state, because signatures of several students may be under way together
    // and must not erase each other.
    const keep = (isFailed: boolean) => setUnsaved((others) => ({ ...others, [siswa_pkl_id]: { signature, isFailed } }))
    keep(false)
    try {
      // Sends the id and the signature fields alone, so no grade from a possibly outdated row goes
      // along.
      await write.mutateAsync({ ...periodOfItem(row, period), scores: [{ siswa_pkl_id, ...signature }] })
      toast.success(`Tanda tangan digital ${nama_siswa} berhasil disimpan.`)
      // Drops this student's entry and keeps the others.
      setUnsaved(({ [siswa_pkl_id]: _saved, ...others }) => others)
    } catch (error) {
      logger.error('Gagal menyimpan tanda tangan digital:', error)
      toast.error(errorText(error, 'Gagal menyimpan tanda tangan digital siswa.'))
      keep(true)
    }
  }

  function cell(row: NilaiPkl, isOpen: boolean) {
    const waiting = unsaved[row.siswa_pkl_id]
    // Retrying sends the kept signature with its original time, so the student need not sign
    // again.
    if (waiting?.isFailed) {
      return (
        <AppButton
          variant="toolbarDanger"
          size="xs"
          title="Coba simpan lagi"
          onClick={() => void save(row, waiting.signature)}
        >
          <RefreshCw aria-hidden /> Belum tersimpan
        </AppButton>
      )
    }
    const Icon = row.ttd_siswa ? Check : PenLine
    const text = row.ttd_siswa ? 'Sudah TTD' : 'TTD'
    return (
      <AppButton
        variant={row.ttd_siswa ? 'ghost' : 'outline'}
        size="xs"
        aria-label={`${text} ${row.nama_siswa}`}
        isLoading={!!waiting}
        disabled={!isOpen}
        onClick={() => setSigning(row)}
      >
        {!waiting && <Icon aria-hidden />} {text}
      </AppButton>
    )
  }

  const pad = signing && (
    <Pad
      title="Tanda Tangan Peserta Sidang"
      penName={signing.nama_siswa}
      onSave={(ttd_siswa) => void save(signing, { ttd_siswa, waktu_ttd_siswa: new Date().toISOString() })}
      onClose={() => setSigning(undefined)}
    />
  )
  return { cell, pad }
}
