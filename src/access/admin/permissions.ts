import {
  Banknote,
  Bell,
  CalendarCheck,
  FileText,
  GraduationCap,
  Layers,
  Server,
  Settings,
  ShieldAlert,
  Users,
  type LucideIcon,
} from 'lucide-react'

import { mentions } from '@/core/search'

import type { Permission } from './rules'

export const actionClasses = ['VIEW', 'CREATE', 'UPDATE', 'DELETE', 'OTHER'] as const
export type PermissionActionClass = (typeof actionClasses)[number]

/** In this order, the first part of a word that is found decides. */
const keywords: [PermissionActionClass, RegExp][] = [
  ['VIEW', /view|read|get|list|detail|history|show/],
  ['CREATE', /create|add|store|enroll|generate|import|upload/],
  ['UPDATE', /update|edit|change|modify|assign|revoke|set|reset|process|cancel|resume|renew|pay|tap|bypass|verify/],
  ['DELETE', /delete|remove|destroy|erase/],
]

/** What a code says after its family and module. */
const actionOf = ({ id }: Permission) => id.split('.').slice(2)

export function classifyPermissionAction(permission: Permission): PermissionActionClass {
  const action = actionOf(permission).join('.').toLowerCase()
  return keywords.find(([, words]) => words.test(action))?.[0] ?? 'OTHER'
}

const capital = (word: string) => word.charAt(0).toUpperCase() + word.slice(1)

/** The short label below its class: `List` for `core.users.view.list`. `bare` names a right that has no more words. */
export function formatPermissionLabel(permission: Permission, kind: PermissionActionClass, bare = 'General') {
  const action = actionOf(permission)
  if (!action.length) return permission.description || permission.id
  const text = action.join(' ')
  const rest = text.toLowerCase().startsWith(kind.toLowerCase()) ? text.slice(kind.length) : text
  return (
    rest
      .split(/[\s_.]+/)
      .filter(Boolean)
      .map(capital)
      .join(' ') || bare
  )
}

export type PermissionModuleGroup = { name: string; permissions: Permission[] }

const words = (code: string) => capital(code.replaceAll('_', ' '))

/** The catalogue, module by module in the order of their titles. */
export function groupPermissionCatalog(catalog: Permission[]): PermissionModuleGroup[] {
  const groups = new Map<string, PermissionModuleGroup>()
  for (const permission of catalog) {
    const [family, part] = permission.id.split('.')
    const group = permission.group || family || 'other'
    const module = permission.module || part || 'general'
    const key = `${group}.${module}`
    const known = groups.get(key)
    if (known) known.permissions.push(permission)
    else groups.set(key, { name: `${words(group)} - ${words(module)}`, permissions: [permission] })
  }
  return [...groups.values()].sort((a, b) => a.name.localeCompare(b.name))
}

/** What contains the text in its code, its description or its group. */
export const searchPermissions = (catalog: Permission[], text: string) =>
  catalog.filter(({ id, description, group }) => mentions(text, id, description, group))

const icons: [LucideIcon, RegExp][] = [
  [Settings, /core|system|auth/],
  [GraduationCap, /academic|siswa|guru|kelas/],
  [CalendarCheck, /attendance|absen/],
  [Banknote, /billing|finance|payment/],
  [Users, /users|pengguna/],
  [ShieldAlert, /affairs|violation/],
  [FileText, /document|file/],
  [Server, /superadmin|infra/],
  [Bell, /notify|notifikasi|pesan/],
]

export const pickModuleIcon = (title: string) => icons.find(([, part]) => part.test(title.toLowerCase()))?.[0] ?? Layers
