/*
 * Finds the people who sign a programme's examination papers, and keeps the signatures drawn for
 * those papers. The signers come from queries on the organisation of the given year, with the head
 * of programme resolved through a chain of fallbacks. Drawn signatures live in component state and
 * are mirrored to localStorage, where they are filed per role together with the user who drew them
 * and the name they were drawn for. A stored picture is shown only while that name still matches.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { strukturQueries } from '@/academic/organisation/queries'
import type { StrukturTree, StrukturUnit } from '@/academic/organisation/rules'
import { defaultHeadOfNetworking } from '@/core/installation'
import { logger } from '@/core/logger'
import { useAuthStore } from '@/core/session'
import { useOtherYear } from '@/internship/signers/useSigners'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { signingCity } from '@/print/pdf/headings'
import { nipIn, unitSigner, type SignerBlock } from '@/print/signers/rules'
import { useDocumentSigners, useSignersRead } from '@/print/signers/useDocumentSigners'

import { unitOfProgramme, type Programme } from './examination'

type Person = Pick<SignerBlock, 'personName' | 'nip'>

/**
 * Yields undefined when the chart has no matching unit or the unit has no signer, which lets the
 * caller's ?? chain go on to the next source.
 */
function fromChart(tree: StrukturTree, programme: Programme): Person | undefined {
  const unit = unitOfProgramme(
    tree.KAPROG ?? [],
    ({ unit_id, unit_kode, nama }) => ({ id: unit_id, code: unit_kode, name: nama }),
    programme,
  )
  const member = unitSigner(unit ? [unit] : [])
  return member && { personName: member.name, nip: nipIn(member.details) }
}

/**
 * An assignment without an is_active value counts as active; only an explicit false drops it.
 * Leaders are sorted to the front before the match, and as the sort is stable, the others keep
 * their order. The unit's singkatan is preferred as its code, with kode used when that is empty.
 */
function fromPosts(posts: StrukturUnit[], programme: Programme): Person | undefined {
  const guru = unitOfProgramme(
    posts
      .filter(({ kode }) => kode === 'KAPROG')
      .flatMap(({ organizationalAssigns }) => organizationalAssigns.filter(({ is_active }) => is_active !== false))
      .toSorted((a, b) => Number(!!b.is_leader) - Number(!!a.is_leader)),
    ({ unit_id, Unit }) => ({ id: unit_id, code: Unit?.singkatan || Unit?.kode, name: Unit?.nama }),
    programme,
  )?.User?.Guru
  return guru ? { personName: guru.nama_guru, nip: guru.nip } : undefined
}

/** Who signs a programme's examination papers of a year beside the examiner, and where and when. */
export function useSidangSigners(programme: Programme, year: string) {
  const tahunPelajaranId = useOtherYear(year)
  const standard = useDocumentSigners({ jurusanId: programme.id, tahunPelajaranId })
  // Until the chart has arrived the tree is an empty object, so the head comes from a later source
  // for the moment and may change on a following render.
  const { data: tree = {} } = useQuery(strukturQueries.holders(tahunPelajaranId))
  const posts = useQuery(strukturQueries.posts(tahunPelajaranId))
  useSignersRead(posts)
  const { rawSekolah, rawTenant } = usePrintHeaderData()
  const isNetworking = programme.code === 'TKJ' || /KOMPUTER|TKJ/i.test(programme.name)
  // The first source that names somebody wins: chart, posts, the standard signer if one is really
  // assigned, and last the installation's default, for networking programmes only. With none of
  // them head is undefined, and spreading it below leaves a block with just the role title. That
  // title is set after the spread, so it replaces any title the source carried.
  const head =
    fromChart(tree, programme) ??
    fromPosts(posts.data ?? [], programme) ??
    (standard.kaprog.isAssigned ? standard.kaprog : undefined) ??
    (isNetworking ? defaultHeadOfNetworking : undefined)
  return {
    kaprog: { ...head, roleTitle: `Ketua Program Keahlian ${programme.name}`.trim() },
    wakaHubin: standard.wakasekHubin,
    kepsek: standard.kepsek,
    town: signingCity(rawSekolah, rawTenant),
    signingDay: standard.signingDay,
  }
}

/**
 * Each key holds the picture itself; the same key with _user and _nama appended holds its owner
 * and the name it was drawn for. Changing a string here cuts off the signatures already stored
 * under it.
 */
const keys = {
  PENGUJI: 'kelvora_sig_sidang_penguji',
  KAPROG: 'kelvora_sig_sidang_kaprog',
  WAKA_HUBIN: 'kelvora_sig_sidang_wakahubin',
  KEPSEK: 'kelvora_sig_sidang_kepsek',
}

export type SignerRole = keyof typeof keys

/** Whose signature it is, or of which paper where nobody is named: a paper of another major or examiner does without it. */
type Drawn = { picture: string | null; name: string }

function readSignatures(userId: string): Partial<Record<SignerRole, Drawn>> {
  try {
    // Roles whose stored owner is somebody else are left out entirely, not returned as empty.
    // Access to localStorage can throw where the browser blocks it, and then the paper starts
    // without signatures.
    const own = Object.entries(keys).filter(([, key]) => localStorage.getItem(`${key}_user`) === userId)
    return Object.fromEntries(
      own.map(([role, key]) => [
        role,
        { picture: localStorage.getItem(key), name: localStorage.getItem(`${key}_nama`) ?? '' },
      ]),
    )
  } catch {
    return {}
  }
}

/** Signatures drawn on this device for a paper. Whoever signs in next does not get them. */
export function useDrawnSignatures(paper: string, names: Record<SignerRole, string | undefined>) {
  const userId = useAuthStore(({ user }) => user?.id ?? '')
  const [drawn, setDrawn] = useState(() => readSignatures(userId))

  // An empty name falls back to the paper as well, hence || and not ??. Signing and showing must
  // both use this function, or the comparison in pictureOf would fail.
  const nameOf = (role: SignerRole) => names[role] || paper

  function sign(role: SignerRole, picture: string | null) {
    const name = nameOf(role)
    // State is set before storage is tried, so the picture shows on the paper even if localStorage
    // is full or blocked.
    setDrawn({ ...drawn, [role]: { picture, name } })
    try {
      const stored = { [keys[role]]: picture ?? '', [`${keys[role]}_user`]: userId, [`${keys[role]}_nama`]: name }
      for (const [key, value] of Object.entries(stored)) {
        // A null picture clears the role, and all three of its entries go together.
        if (picture) localStorage.setItem(key, value)
        else localStorage.removeItem(key)
      }
    } catch (error) {
      logger.warn('Signature could not be stored:', error)
    }
    toast.success('Tanda tangan digital berhasil diperbarui!')
  }

  // If the examiner changes from one name to another, the earlier drawing is withheld but not
  // deleted; it shows again when the first name returns.
  const pictureOf = (role: SignerRole) => (drawn[role]?.name === nameOf(role) ? drawn[role].picture : null)
  return { pictureOf, sign }
}
