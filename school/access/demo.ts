/*
 * Opens sessions without a password for demo accounts that a school has switched on. Built-in
 * slots are overlaid with the school's stored mappings in profilesOf, and accountOf turns the
 * result into an account id, so that list and login agree on who stands behind a slot.
 * Administrators change or reset the mappings through save, which checks newly opened accounts
 * before it stores. All this rests on one settings document per school, read as switched off until
 * it is first saved.
 */
import { anybody } from '../engine/access.ts'
import { action, forbidden, found, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import type { Doc } from '../engine/store.ts'
import { asSeenFrom } from '../platform/tenants.ts'
import { demoStaff } from '../seed/staff.ts'
import { mayOpenAccount } from './account.ts'
import { record } from './log.ts'
import { sessionUser } from './people.ts'

const kind = 'demo'
type Slot = { userId?: string | null; isActive?: boolean }

/** How the login page groups and draws the roles: category, icon and hue. */
const looks: Record<string, [category: string, icon: string, hue: string]> = {
  admin: ['PIMPINAN', 'ShieldCheck', 'violet'],
  kepsek: ['PIMPINAN', 'Crown', 'amber'],
  kurikulum: ['PIMPINAN', 'BookOpen', 'emerald'],
  kesiswaan: ['PIMPINAN', 'Users', 'rose'],
  hubin: ['PIMPINAN', 'Building2', 'orange'],
  sarpras: ['PIMPINAN', 'Briefcase', 'teal'],
  guru: ['GURU', 'Laptop', 'blue'],
  walikelas: ['GURU', 'Users', 'sky'],
  kaprog: ['GURU', 'Sparkles', 'amber'],
  piket: ['GURU', 'UserCheck', 'rose'],
  bpbk: ['GURU', 'HeartHandshake', 'purple'],
  pembimbing: ['GURU', 'Briefcase', 'orange'],
  koperasi: ['STAF', 'ShoppingCart', 'green'],
  anggota: ['STAF', 'ShoppingCart', 'teal'],
  tu: ['STAF', 'FileText', 'indigo'],
  siswa: ['SISWA', 'GraduationCap', 'cyan'],
  ortu: ['SISWA', 'Smartphone', 'rose'],
}

/** The built-in slots: the first school's demo accounts, and the parents' portal, which needs none. */
const slots = [
  ...demoStaff.map(({ login, shows, name, role }) => [login, shows, name, role] as const),
  ['siswa', 'siswa', 'Muhammad Rizky Ramadhan', 'SISWA'] as const,
  ['ortu', 'orang tua', 'Orang tua Muhammad Rizky', 'ORANG_TUA'] as const,
].map(([login, title, simulatedName, roleCode]) => {
  const [category, iconName, hue] = looks[login] ?? ['STAF', 'Briefcase', 'slate']
  return {
    id: `demo-${login}`,
    category,
    title: title[0]!.toUpperCase() + title.slice(1),
    simulatedName,
    roleCode,
    badge: roleCode,
    description: `Masuk sebagai ${title}`,
    iconName,
    gradient: `from-${hue}-500`,
    border: `border-${hue}-200`,
    email: `${login}@sekolah.test`,
  }
})

type Settings = Doc & { is_demo_enabled: boolean; mappings: Record<string, Slot> }

/** Schools show demo accounts only after their administrator has said so. */
const settingsOf = ({ store }: Call, school: string) =>
  (store.of(school).get(kind, 'settings') ?? { id: 'settings', is_demo_enabled: false, mappings: {} }) as Settings

const profilesOf = (call: Call, school: string, { mappings } = settingsOf(call, school)) => {
  // Another school has the same roles to fill, but not these people.
  const nobody = school === 'cakrawala' ? {} : { simulatedName: 'Belum dipetakan', email: '-' }
  // Later spreads win: defaults, built-in slot, the placeholder for other schools, then the
  // school's own mapping. A mapping of { isActive: false } thus hides a slot but keeps its title,
  // and an unmapped slot spreads undefined, which adds nothing.
  return slots.map((slot) => ({ isActive: true, userId: '', ...slot, ...nobody, ...mappings[slot.id] }))
}

/**
 * An empty or null userId means the built-in account named in the slot's id: demo-guru gives guru.
 */
const accountOf = ({ id, userId }: { id: string; userId?: string | null }) => userId || id.replace('demo-', '')

/** Whom the login page lets in without a password. */
const openAccounts = (call: Call, settings: Settings) =>
  settings.is_demo_enabled
    ? profilesOf(call, call.records.school, settings)
        .filter(({ isActive }) => isActive)
        .map(accountOf)
    : []

/**
 * Judges only accounts that the new settings open and the stored ones did not: with guru open
 * before, and guru and tu after, only tu is checked. While demos are off openAccounts is empty, so
 * switching them on checks the account of each active slot.
 */
function save(call: Call, settings: Settings) {
  const before = openAccounts(call, settingsOf(call, call.records.school))
  for (const id of openAccounts(call, settings).filter((one) => !before.includes(one))) {
    const user = call.records.get('user', id)
    // An id without a user in this school is passed over.
    if (user && !mayOpenAccount(call, user))
      throw new Refusal(403, `Akun ${text(user.full_name)} hanya dapat dibuka untuk demo oleh administrator.`)
  }
  // Stands after the loop, so that one refusal leaves the stored settings as they were.
  call.records.put(kind, settings)
}

const right = 'core.system.config.update'

export const demo: Family = {
  actions: [
    {
      method: 'get',
      path: 'auth/demo-profiles',
      who: anybody,
      run: (call) => {
        const school = text(call.query.tenant_id)
        const { is_demo_enabled } = settingsOf(call, school)
        const profiles = is_demo_enabled ? profilesOf(call, school).filter(({ isActive }) => isActive) : []
        return { is_demo_enabled, data: profiles }
      },
    },
    action({
      method: 'post',
      path: 'auth/demo-login',
      who: anybody,
      body: texts('tenantId', 'profileId'),
      run: (call) => {
        const school = text(call.body.tenantId)
        const { is_demo_enabled } = settingsOf(call, school)
        const slot = profilesOf(call, school).find(({ id, isActive }) => isActive && id === call.body.profileId)
        if (!is_demo_enabled || !slot) throw new Refusal(403, 'Akun demo tidak tersedia.')
        const user = accountOf(slot)
        const known = found(sessionUser(call.store, school, user))
        // sessionUser returns a user whatever the status, so a switched-off account has to be
        // turned away here, before a session is opened.
        if (known.status === 'INACTIVE') throw forbidden()
        const session = call.accounts.open(school, user, undefined, true)
        record(call, known, 'USER_LOGIN', 'Masuk sebagai akun demo')
        return { data: { ...session, user: { ...session.user, tenant: asSeenFrom(call, known.tenant) } } }
      },
    }),
    {
      method: 'get',
      path: 'tenants/demo-profiles/manage',
      who: right,
      // Unlike the login page, this also gives inactive slots, and gives them while demos are off.
      run: (call) => {
        const { school } = call.records
        const { is_demo_enabled } = settingsOf(call, school)
        return { data: { is_demo_enabled, profiles: profilesOf(call, school) } }
      },
    },
    action({
      method: 'put',
      path: 'tenants/demo-profiles/manage',
      who: right,
      body: {
        is_demo_enabled: is.flag,
        mappings: is.map(is.object({ ...texts('userId', 'simulatedName', 'title', 'description'), isActive: is.flag })),
      },
      run: (call) => {
        const before = settingsOf(call, call.records.school)
        const { is_demo_enabled = before.is_demo_enabled, mappings = {} } = call.body
        for (const { userId } of Object.values(mappings)) {
          // An empty userId needs no look-up, as the slot then falls back to its built-in account.
          if (userId) found(call.records.get('user', userId))
        }
        // Merges by slot, not by field: a slot that is sent replaces its whole stored mapping, and
        // one left out keeps it.
        const changed = {
          ...before,
          is_demo_enabled,
          mappings: { ...before.mappings, ...mappings },
        }
        save(call, changed)
        return { data: changed, message: 'Pemetaan akun demo disimpan.' }
      },
    }),
    {
      method: 'post',
      path: 'tenants/demo-profiles/reset',
      who: right,
      run: (call) => {
        // Keeps is_demo_enabled and clears only the mappings. Built-in accounts that this opens
        // again go through the check in save.
        save(call, { ...settingsOf(call, call.records.school), mappings: {} })
        return {
          data: { profiles: profilesOf(call, call.records.school) },
          message: 'Akun demo dikembalikan ke bawaan.',
        }
      },
    },
  ],
}
