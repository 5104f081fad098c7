/*
 * Takes a picture file into the plan and offers the settings for placing it. A picked file is
 * checked for format and size, shrunk if needed, then uploaded; if the upload fails, a small file
 * is embedded as a data URL instead. The resulting url goes into the editor's image state, from
 * which the switches, sliders and caption are drawn. Each control sends only its own field through
 * changeImage.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'
import { useStore } from 'zustand'

import { readAsDataUrl } from '@/core/files'
import { logger } from '@/core/logger'
import { errorText, isRefusal } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { FileButton } from '@/ui/controls/FileButton'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'

import { uploadDenahImage } from './api'
import type { Editor } from './editor'
import { compressDenahImage, isAcceptedPicture, MiB, needsShrinking } from './pictures'
import { imageGuideOf } from './rules'
import { Slider } from './Slider'

/**
 * The const assertion keeps the values as literal types, not plain strings, to suit the fit field
 * that they are written to.
 */
const fits = [
  { value: 'contain', label: 'Muat di kanvas' },
  { value: 'cover', label: 'Penuhi kanvas' },
  { value: 'original', label: 'Ukuran asli' },
] as const

/**
 * For messages only: one decimal, so one and a half MiB reads as 1.5. The limits below compare
 * exact bytes.
 */
const megabytes = (bytes: number) => (bytes / MiB).toFixed(1)

/** The picture behind the plan: chosen, placed, taken away. */
export function DenahImageGuidePanel({ editor }: { editor: Editor }) {
  const { changeImage: change } = editor
  const image = useStore(editor.store, (state) => state.image)
  // Serves both as the text shown and as the busy mark: while it is set, the button shows loading
  // and pick turns further files away.
  const [status, setStatus] = useState<string>()
  const [saving, setSaving] = useState(0)

  async function shrink(chosen: File) {
    setStatus(`Mengompresi gambar denah (${megabytes(chosen.size)} MB)...`)
    const { file, ratio } = await compressDenahImage(chosen)
    // Kept in state because the percentage stays in the caption after the work is done, long after
    // the message has gone.
    setSaving(ratio)
    // Getting the very same file back means that nothing was gained, so no saving is announced.
    if (file !== chosen)
      toast.success(`Gambar dioptimasi: ${megabytes(chosen.size)} MB ➔ ${megabytes(file.size)} MB (Hemat ${ratio}%)`, {
        duration: 4000,
      })
    return file
  }

  async function store(file: File) {
    // Shared by both outcomes, the server's address and the embedded data, so that they leave the
    // same state behind. The picture is made visible and unlocked, ready to be dragged into place;
    // position, scale and rotation are not part of this patch.
    const take = (url: string, notice: string) => {
      change({ enabled: true, url, file_name: file.name, is_locked: false })
      toast.success(notice)
    }
    setStatus('Menyimpan ke Storage Engine Kelvora...')
    try {
      take(await uploadDenahImage(file), 'Gambar denah berhasil disimpan di Storage Engine!')
    } catch (error) {
      logger.warn('Unggah gambar denah gagal:', error)
      // A small picture can travel inside the plan.
      if (file.size > 5 * MiB && isRefusal(error)) toast.error(errorText(error, 'Gambar ditolak.'))
      else if (file.size > 5 * MiB)
        toast.error('Gagal mengunggah ke server dan ukuran gambar terlalu besar untuk mode lokal.')
      else take(await readAsDataUrl(file), 'Gambar denah siap digunakan (Mode Lokal)!')
    }
  }

  async function pick(file: File) {
    // A second file during an upload would race the first for the same image state, so it is
    // ignored.
    if (status) return
    if (!isAcceptedPicture(file))
      return void toast.error('Format berkas tidak didukung. Harap pilih gambar PNG, JPG, WEBP, atau SVG.')
    // Format and size are checked before any state changes, so a rejected file leaves the caption
    // as it was. Exactly 50 MiB still passes.
    if (file.size > 50 * MiB) return void toast.error('Ukuran berkas terlalu besar (Maksimal 50 MB).')
    setStatus('Mengunggah gambar...')
    // Without this, a file that needs no shrinking would show the percentage of the one before it.
    setSaving(0)
    await store(needsShrinking(file) ? await shrink(file) : file).catch(() =>
      toast.error('Gagal memproses gambar denah. Silakan coba lagi.'),
    )
    setStatus(undefined)
  }

  return (
    <section className="grid grid-cols-1 gap-2">
      <h3 className="font-semibold">Gambar Latar</h3>
      <FileButton
        fileLabel="Gambar denah"
        accept=".png,.jpg,.jpeg,.webp,.svg"
        isLoading={!!status}
        onPick={(file) => void pick(file)}
      >
        {image.url ? 'Ganti Gambar' : 'Unggah Gambar'}
      </FileButton>
      <p role="status" className="text-sm wrap-break-word text-muted">
        {status ?? (image.url ? image.file_name : 'Hasil pindai atau gambar denah: PNG, JPG, WEBP, atau SVG.')}
        {saving > 0 && image.url && ` (Hemat ${saving}%)`}
      </p>
      {image.url && (
        <>
          <LabelledSwitch
            label="Tampilkan gambar"
            checked={image.enabled}
            onChange={(enabled) => change({ enabled })}
          />
          <LabelledSwitch
            label="Kunci gambar"
            checked={image.is_locked}
            onChange={(is_locked) => change({ is_locked })}
          />
          <LabelledSelect label="Ukuran dasar" options={fits} value={image.fit} onChange={(fit) => change({ fit })} />
          <Slider
            label="Skala gambar"
            unit="%"
            min={0.1}
            max={3}
            step={0.01}
            value={image.scale}
            onChange={(scale) => change({ scale })}
          />
          <Slider
            label="Putaran gambar"
            unit="°"
            min={-180}
            max={180}
            step={1}
            value={image.rotation}
            onChange={(rotation) => change({ rotation })}
          />
          <Slider
            label="Opasitas gambar"
            unit="%"
            min={0.1}
            max={1}
            step={0.05}
            value={image.opacity}
            onChange={(opacity) => change({ opacity })}
          />
          <AppButton variant="remove" onClick={() => change(imageGuideOf())}>
            Hapus Gambar
          </AppButton>
        </>
      )}
    </section>
  )
}
