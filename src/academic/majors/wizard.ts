/*
 * Prepares the two ends of the wizard: the programmes it offers, and the request made from what
 * was ticked.
 */
import type { ProgramPreset } from '@/academic/presets/rules'

import { SMK_JURUSAN_CATALOG, type CatalogProgram } from './jurusanCatalog'
import { isSameMajor, type ProgramKeahlian, type WizardRequest } from './rules'

/** The national list, and what the platform's catalogue adds to it. */
export function offeredPrograms(presets: ProgramPreset[]): CatalogProgram[] {
  // Copies, because `jurusans` is replaced below; otherwise every call would add to the shared
  // catalogue.
  const offered = SMK_JURUSAN_CATALOG.map((program) => ({ ...program }))
  for (const { bidang_keahlian, nama, kode, singkatan, jurusan_presets } of presets) {
    const known = offered.find((program) => isSameMajor(program, { nama, kode }))
    // Looks through all programmes, also those added by earlier presets, so a major known under
    // another programme is not offered again.
    const isNew = (major: (typeof jurusan_presets)[number]) =>
      !offered.some(({ jurusans }) => jurusans.some((one) => isSameMajor(one, major)))
    const added = jurusan_presets.filter(isNew)
    if (known) known.jurusans = [...known.jurusans, ...added]
    else if (added.length) offered.push({ bidang_keahlian, nama, kode, singkatan, jurusans: added })
  }
  return offered
}

/** What is ticked, as the server takes it. A programme that the school has goes by the school's own name and code. */
export const wizardRequest = (
  programs: CatalogProgram[],
  isTicked: (kode: string) => boolean,
  schoolPrograms: ProgramKeahlian[],
): WizardRequest => {
  const entries = programs.map(({ jurusans, ...program }) => {
    // A school programme without a code is passed over, since majors refer to their programme by
    // it. If the school has Busana as `BUS`, the catalogue's `BSN` matches by name and its majors
    // are sent with `BUS`.
    const own = schoolPrograms.find((one) => one.kode && isSameMajor(one, program))
    const { nama, kode, singkatan, bidang_keahlian } = { ...program, ...own }
    return { program: { nama, kode, singkatan, bidang_keahlian }, jurusans }
  })
  return {
    programs: entries.map(({ program }) => program),
    jurusans: entries.flatMap(({ program, jurusans }) =>
      jurusans
        .filter(({ kode }) => isTicked(kode))
        .map(({ nama, kode, singkatan }) => ({ nama, kode, singkatan, program_keahlian_kode: program.kode })),
    ),
  }
}
