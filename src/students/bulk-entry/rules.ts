import type { Siswa } from '@/students/rules'
import type { Guru } from '@/teachers/rules'

export type Register = 'siswa' | 'guru'

/** What both tools that go through many people are opened with. */
export type ToolProps = { mode: Register; onSuccess?: () => void; onClose: () => void }

/** Whose turn it is. */
export type Target = { register: Register; id: string; name: string; identifier: string; card?: string | null }

export const targetOf = (person: Siswa | Guru): Target =>
  'nama_siswa' in person
    ? {
        register: 'siswa',
        id: person.id,
        name: person.nama_siswa,
        identifier: person.nisn || person.nis || '-',
        card: person.no_rfid,
      }
    : { register: 'guru', id: person.id, name: person.nama_guru, identifier: person.nip || '-', card: person.no_rfid }

/** As messages name the person. */
export const titledName = ({ register, name }: Target) => (register === 'guru' ? `Guru ${name}` : name)

export const PORTRAIT = { width: 600, height: 800 }

/** The largest part in the middle of a camera's frame that has a portrait's shape. */
export function portraitCut(frameWidth: number, frameHeight: number) {
  const shape = PORTRAIT.width / PORTRAIT.height
  const width = Math.min(frameWidth, frameHeight * shape)
  const height = width / shape
  return { x: (frameWidth - width) / 2, y: (frameHeight - height) / 2, width, height }
}
