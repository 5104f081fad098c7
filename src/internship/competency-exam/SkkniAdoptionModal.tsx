/*
 * Lets somebody pick one scheme from SKKNI_CATALOGUE, tick which of its units to take, and hand
 * the choice to the caller. One state object holds the open scheme and the ticked unit codes, and
 * both the scheme buttons and the checkboxes replace it as a whole. The adopt step turns the
 * ticked codes back into units, calls onAdopt, and closes the dialog. Nothing is stored here; what
 * becomes of the adoption is up to the caller.
 */
import clsx from 'clsx'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { SKKNI_CATALOGUE, toUnit, type SkkniScheme, type UkkCompetencyUnit } from './schemes'

export type Adoption = Record<'skemaSertifikasi' | 'judulPenugasanId' | 'judulPenugasanEn', string> & {
  units: UkkCompetencyUnit[]
}

export function SkkniAdoptionModal({
  onAdopt,
  onClose,
}: {
  onAdopt: (adoption: Adoption) => void
  onClose: () => void
}) {
  // Scheme and ticks change together, so codes of one scheme never remain ticked under another.
  // Clicking a scheme, even the open one, ticks its whole list again.
  const [{ scheme, ticked }, choose] = useState<{ scheme?: SkkniScheme; ticked: string[] }>({ ticked: [] })
  function adopt() {
    if (!scheme) return
    // Filters the scheme's own list instead of walking the ticks, so units keep catalogue order:
    // ticking the second before the first still gives first, second.
    const units = scheme.units.filter(({ kodeUnit }) => ticked.includes(kodeUnit)).map(toUnit)
    // With no unit left the dialog stays open and onAdopt is not called.
    if (!units.length) return void toast.error('Pilih minimal 1 unit kompetensi untuk diadopsi.')
    // A scheme without default titles hands over empty strings, as Adoption requires strings.
    const { namaSkema, defaultJudulId = '', defaultJudulEn = '' } = scheme
    onAdopt({ skemaSertifikasi: namaSkema, judulPenugasanId: defaultJudulId, judulPenugasanEn: defaultJudulEn, units })
    toast.success(`Berhasil mengadopsi ${units.length} unit SKKNI dari ${scheme.kodeSkema}!`)
    onClose()
  }
  return (
    <Modal
      title="Adopsi Unit SKKNI"
      description="Kode unit di katalog ini berupa nomor urut. Sesuaikan dengan SKKNI yang berlaku setelah diadopsi."
      size="2xl"
      onClose={onClose}
    >
      <ul className="grid gap-2">
        {SKKNI_CATALOGUE.map((one) => (
          <li key={one.id} className={clsx('rounded-md border', one === scheme && 'border-work')}>
            <button
              type="button"
              aria-pressed={one === scheme}
              className="w-full px-3 py-2 text-left"
              onClick={() => choose({ scheme: one, ticked: one.units.map(({ kodeUnit }) => kodeUnit) })}
            >
              <span className="block font-medium">{one.namaSkema}</span>
              <span className="text-sm text-muted">
                {one.kodeSkema} • {one.rumpun} • {one.units.length} Unit
              </span>
            </button>
            {one === scheme && (
              <div className="grid gap-2 border-t px-3 py-2">
                {one.units.map(({ kodeUnit, judulUnitId }) => (
                  <Checkbox
                    key={kodeUnit}
                    label={`${kodeUnit} ${judulUnitId}`}
                    checked={ticked.includes(kodeUnit)}
                    onCheckedChange={(isOn) =>
                      choose({
                        scheme,
                        ticked: isOn ? [...ticked, kodeUnit] : ticked.filter((code) => code !== kodeUnit),
                      })
                    }
                  />
                ))}
              </div>
            )}
          </li>
        ))}
      </ul>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton disabled={!scheme} onClick={adopt}>
          Adopsi Unit
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
