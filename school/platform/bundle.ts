// The one format of backups: a zip file with the school's record, its records and its media by kind, and a manifest.
import { createHash } from 'node:crypto'

import { unzipSync, zipSync } from 'fflate'
import { z } from 'zod'

import { Refusal, type Call } from '../engine/action.ts'
import type { Doc } from '../engine/store.ts'

export type Bundle = {
  tenant: Record<string, unknown>
  records: Record<string, Doc[]>
  /** Records that are files. */
  media: Record<string, Doc[]>
}

/**
 * unpack demands exactly this text, so changing it makes every bundle written before unreadable.
 */
const FORMAT = 'kelvora-bundle-1'
/**
 * 400 MiB, or 419,430,400 bytes, for the unpacked contents of all entries together.
 */
const LARGEST = 400 * 1024 * 1024
/**
 * The order counts: pack and unpack both hash the parts in this sequence, so reordering it would
 * break the checksum of existing bundles.
 */
const parts = ['tenant', 'records', 'media'] as const
const names = new Set(['manifest', ...parts].map((part) => `${part}.json`))

/**
 * Chunks are hashed as one stream, so 'ab' then 'c' gives the same digest as 'abc', but another
 * order gives another digest.
 */
export const sha256 = (...chunks: Uint8Array[]) =>
  chunks.reduce((hash, chunk) => hash.update(chunk), createHash('sha256')).digest('hex')

/**
 * Adds up rows over all kinds: two kinds with 2 and 3 rows give 5.
 */
const count = (kinds: Bundle['records']) => Object.values(kinds).reduce((sum, rows) => sum + rows.length, 0)

/**
 * Derived from the contents alone. pack writes it into the file, and unpack builds it again
 * instead of passing on what the file claims.
 */
const manifestOf = ({ tenant: { id, name, subdomain }, records, media }: Bundle) => ({
  format: FORMAT,
  source_tenant: { id, name, subdomain },
  stats: { total_records: count(records), total_media_files: count(media) },
})

const bytesOf = (value: unknown) => new Uint8Array(Buffer.from(JSON.stringify(value)))

export function pack(bundle: Bundle) {
  const files = Object.fromEntries(parts.map((part) => [`${part}.json`, bytesOf(bundle[part])]))
  // The checksum covers the three parts but not the manifest, which has to carry it.
  const manifest = { ...manifestOf(bundle), checksum_sha256: sha256(...Object.values(files)) }
  // With a fixed date the same records always give the same file.
  return Buffer.from(zipSync({ 'manifest.json': bytesOf(manifest), ...files }, { level: 3, mtime: '2020-01-01T12:00' }))
}

// Looked at, not copied: a school has tens of thousands.
const row = z.custom<Doc>((value) => typeof (value as Doc | null)?.id === 'string' && (value as Doc).id !== '')
/**
 * Names of kinds may hold letters, digits, '_', '/' and '-', so 'academic/siswa' passes and '../x'
 * does not.
 */
const kinds = z.record(z.string().regex(/^[\w/-]+$/), z.array(row))
/**
 * The tenant needs a name that is not empty; its other fields pass through unchecked.
 */
const schema = z.object({ tenant: z.looseObject({ name: z.string().min(1) }), records: kinds, media: kinds })
const damaged = (reason: string) => new Refusal(422, `Berkas cadangan tidak valid: ${reason}.`)

/** Refuses whatever is not a whole, unchanged bundle, and says why. */
export function unpack(bytes: Uint8Array) {
  let size = 0
  try {
    const files = unzipSync(new Uint8Array(bytes), {
      // Runs for an entry before that entry is inflated, using the size the archive declares. A
      // foreign or oversized entry is thus refused without being unpacked.
      filter: ({ name, originalSize }) => {
        if (!names.has(name)) throw damaged('ada berkas asing di dalam paket')
        size += originalSize
        if (size > LARGEST) throw new Refusal(413, 'Isi berkas cadangan terlalu besar.')
        return true
      },
    })
    // Foreign names have already been refused, so fewer than four files means that one is missing.
    if (Object.keys(files).length < names.size) throw damaged('isi paket tidak lengkap')
    const read = (part: string) => JSON.parse(Buffer.from(files[`${part}.json`]!).toString()) as Record<string, unknown>
    const { format, checksum_sha256 } = read('manifest')
    if (format !== FORMAT) throw damaged('format paket tidak dikenal')
    // Hashes the raw bytes before the parts are parsed, so a changed part is reported as a
    // checksum error and not as a wrong shape.
    if (checksum_sha256 !== sha256(...parts.map((part) => files[`${part}.json`]!)))
      throw damaged('checksum tidak cocok')
    const bundle: Bundle = schema.parse(Object.fromEntries(parts.map((part) => [part, read(part)])))
    return { ...bundle, manifest: manifestOf(bundle) }
  } catch (error) {
    // Refusals keep their own reason and status. Errors from the zip library, JSON.parse or the
    // schema become one 422, so bad input does not surface as a server error.
    throw error instanceof Refusal ? error : damaged('paket rusak atau bukan paket .kelvora')
  }
}

export function uploadedBundle({ files }: Pick<Call, 'files'>) {
  if (!files.file) throw new Refusal(422, 'Berkas cadangan wajib diunggah.')
  return unpack(files.file.bytes)
}
