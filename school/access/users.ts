/*
 * Manages a school's accounts and the roles that decide what they may do. Most handlers first
 * settle which school's records they work on, then check the role concerned, and only then write
 * and log. Roles come from rolesOf, which is asked per school because a school may hold its own
 * version of a shared role. Creating and updating accounts pass through inSchoolOf, so that the
 * handlers themselves can rely on call.records being the right store.
 */
import { platformStaff, signedIn } from '../engine/access.ts'
import {
  action,
  forbidden,
  found,
  homeOf,
  Refusal,
  text,
  type Answer,
  type Call,
  type CallWith,
  type Family,
} from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { capabilities } from '../engine/capabilities.ts'
import { paged } from '../engine/resource.ts'
import type { Doc } from '../engine/store.ts'
import { checkNothingOut } from '../facilities/stock.ts'
import {
  changeAccount,
  checkGranted,
  checkPassword,
  checkRole,
  freeEmail,
  givePassword,
  leftToAdministrators,
  mayCloseAccount,
} from './account.ts'
import { record } from './log.ts'
import { peopleSeeds, roleId, rolesOf, sessionUser } from './people.ts'

const view = 'core.users.view.list'

/**
 * The school is passed in because the platform's list mixes users of many schools. The role is cut
 * down to id and name, and stays undefined if the school has no role with that id.
 */
function listed({ store }: Call, school: string, user: Doc) {
  const role = rolesOf(store, school).find(({ id }) => id === user.role_id)
  return { ...user, tenant_id: school, role: role && { id: role.id, name: role.name } }
}

/** The school's users; the platform's people see those of every school, or of the one they name. */
function list(call: Call): Answer {
  const { query, store, shared, records, isPlatform } = call
  const { role, status, tenant } = query
  // The tenant filter below applies to this list, so someone from a school who names another one
  // gets no rows instead of that school's users.
  const schools = isPlatform ? shared.find('tenant').map(({ id }) => id) : [records.school]
  // An empty search is contained in every string and so keeps every row.
  const wanted = (query.search ?? '').trim().toLowerCase()
  const rows = schools
    .filter((school) => !tenant || school === tenant)
    .flatMap((school) => {
      const home = store.of(school)
      // The role is named in the query but stored by id, and the id is looked up anew in each
      // school, since schools can have roles of their own under the same name.
      const ofRole = role && rolesOf(store, school).find(({ name }) => name === role)?.id
      // The nip is on the teacher's record, not on the account. One map per school saves a search
      // for every user, and accounts without a teacher's record simply get none.
      const nips = new Map(home.find('academic/guru').map(({ user_id, nip }) => [user_id, nip]))
      return home
        .find('user', { ...(status && { status: status.toUpperCase() }), ...(role && { role_id: ofRole }) })
        .map((user): Doc => ({ ...user, nip: nips.get(user.id) }))
        .filter(({ full_name, email, nip }) => [full_name, email, nip].join(' ').toLowerCase().includes(wanted))
        .map((user) => [school, user] as const)
    })
    .sort(([, a], [, b]) => (text(a.full_name) < text(b.full_name) ? -1 : 1))
  // Each row keeps its school beside the user, as listed needs it to find the role.
  return paged(query, rows, ([school, user]) => listed(call, school, user))
}

export const userFields = {
  ...texts('full_name', 'email', 'password', 'role'),
  status: is.oneOf('ACTIVE', 'INACTIVE'),
  role_id: is.id,
  tenant_id: is.id,
}
type UserCall = CallWith<typeof userFields>

/** Adds an account to the school whose records the call holds. */
export function createUser(call: UserCall): Answer {
  const { records, store, body } = call
  const { full_name, role, role_id = roleId(text(role)), status = 'ACTIVE', password } = body
  // The role may be given by id or by name. The lookup covers only the roles of the school that
  // gets the account, and checkRole decides whether this caller may hand it out.
  const chosen = checkRole(
    call,
    rolesOf(store, records.school).find(({ id, name }) => id === role_id || name === role),
  )
  if (text(full_name).trim().length < 3) throw new Refusal(422, 'Nama lengkap minimal 3 karakter.')
  const email = freeEmail(call, body.email)
  const user = { id: crypto.randomUUID(), email, full_name, role_id: chosen.id, status }
  records.put('user', user)
  // The password goes to givePassword under the new id instead of into the record that is stored
  // and sent back.
  givePassword(call, user.id, password)
  record(call, call.user, 'USER_CREATED', `Membuat akun ${email}`)
  return { data: listed(call, records.school, user), message: 'Pengguna berhasil ditambahkan.' }
}

export function updateUser(call: UserCall): Answer {
  const { records, store, id, body } = call
  const before = found(records.get('user', id))
  // A name or status that is left out keeps its stored value, so a partial form does not blank
  // them.
  const { email, password, full_name = before.full_name, status = before.status } = body
  const roles = rolesOf(store, records.school)
  const role_id = body.role_id || before.role_id
  // Sending one's own unchanged role is fine, so a form that returns all fields still saves; only
  // a different role is refused.
  if (id === call.user.id && role_id !== before.role_id)
    throw new Refusal(409, 'Role akun sendiri hanya dapat diubah oleh administrator lain.')
  // Who may not give such a role may not touch those who have it, either.
  for (const wanted of [before.role_id, role_id])
    checkRole(
      call,
      roles.find((role) => role.id === wanted),
    )
  const user = changeAccount(call, id, { email, password, full_name, status, role_id })!
  record(call, call.user, 'USER_UPDATED', `Memperbarui akun ${text(user.email)}`)
  return { data: listed(call, records.school, user), message: 'Pengguna berhasil diperbarui.' }
}

function remove(call: Call): Answer {
  const { store, id, user } = call
  // The account may be in another store than the one the call holds, so every later step works on
  // home.
  const home = homeOf(call, 'user')
  const account = found(home.get('user', id))
  const { email, role_id } = account
  if (id === user.id) throw new Refusal(409, 'Anda tidak dapat menghapus akun sendiri.')
  checkRole(
    call,
    rolesOf(store, home.school).find((role) => role.id === role_id),
  )
  // The call is passed on with home as its records, so that the question is judged in the
  // account's own school.
  if (!mayCloseAccount({ ...call, records: home }, account)) throw leftToAdministrators()
  // This must come before the removal: a refusal here has to leave the account in place.
  checkNothingOut(home, id)
  home.remove('user', id)
  // Sessions are kept apart from the user's record, so they are ended separately once it is gone.
  call.accounts.endSessions(home.school, id)
  record(call, user, 'USER_DELETED', `Menghapus akun ${text(email)}`)
  return { data: null, message: 'Pengguna berhasil dihapus.' }
}

/** A school changes a shared role for itself alone. */
function saveRole(call: Call, changes: (role: Doc) => Doc) {
  const { store, records, shared, id, isPlatform } = call
  // The role may come from the shared store. For a school, the changed role is then put into its
  // own store under the same id, and the shared one stays as it was for the others; the platform's
  // people write to the shared store itself.
  const role = found(rolesOf(store, records.school).find((one) => one.id === id))
  // The role passes checkRole before the callback sees it, so the callbacks only describe the
  // change.
  const changed = changes(checkRole(call, role))
  ;(isPlatform ? shared : records).put('role', changed)
  return { data: changed, message: 'Role berhasil diperbarui.' }
}

/** A role's name decides what its holders may do, so no role takes that of another or one of the platform's. */
function freeRoleName(call: Call, wanted: unknown, id?: string) {
  // Names are brought to one form before they are compared: " wali  kelas " becomes "WALI_KELAS",
  // so variants in case or spacing count as the same name.
  const name = text(wanted).trim().toUpperCase().replace(/\s+/g, '_')
  if (name.length < 2) throw new Refusal(422, 'Nama role minimal 2 karakter.')
  // The role's own id is left out of the comparison, so that it can be saved again under its
  // present name.
  if (rolesOf(call.store, call.records.school).some((role) => role.name === name && role.id !== id)) {
    throw new Refusal(409, 'Nama role sudah digunakan.')
  }
  checkRole(call, { id: '', name })
  return name
}

const roleRight = 'core.users.roles.update'

export const users: Family = {
  actions: [
    {
      method: 'get',
      path: 'users/roles',
      who: [view, roleRight, platformStaff],
      // Roles whose names start with SUPERADMIN or PLATFORM_ are listed for the
      // super-administrator alone.
      run: ({ store, records, isSuperAdmin }) => ({
        data: rolesOf(store, records.school).filter(
          ({ name }) => isSuperAdmin || !/^(SUPERADMIN|PLATFORM_)/.test(name),
        ),
      }),
    },
    action({
      method: 'post',
      path: 'users/roles',
      who: roleRight,
      body: texts('name', 'description'),
      run: (call) => {
        const { records, body } = call
        const name = freeRoleName(call, body.name)
        // A new role starts without any rights; they are set through the permissions route.
        const role = { id: crypto.randomUUID(), name, description: body.description ?? null, permissions: [] }
        ;(call.isPlatform ? call.shared : records).put('role', role)
        return { data: role, message: 'Role berhasil dibuat.' }
      },
    }),
    action({
      method: 'put',
      path: 'users/roles/:id',
      who: roleRight,
      body: texts('name', 'description'),
      run: (call) => {
        const { description, name } = call.body
        return saveRole(call, (role) => {
          // Screens know the roles that all schools share by their names.
          const isOwn = !call.shared.get('role', role.id) || call.isPlatform
          // When a school edits a shared role, a name it sends is ignored without an error and
          // only the description changes.
          return { ...role, description, ...(isOwn && name ? { name: freeRoleName(call, name, role.id) } : {}) }
        })
      },
    }),
    action({
      // The whole set is replaced by the one sent.
      method: 'put',
      path: 'users/roles/:id/permissions',
      who: roleRight,
      body: { permissions: required(is.list(is.text), 'Daftar izin wajib dikirim.') },
      run: (call) => {
        const { permissions } = call.body
        return saveRole(call, (role) => {
          // The check gets both the wanted set and the present one, and runs before anything is
          // written.
          checkGranted(call, permissions, role.permissions)
          // Duplicates are dropped and the order is kept: a, b, a becomes a, b.
          return { ...role, permissions: [...new Set(permissions)] }
        })
      },
    }),
    {
      method: 'get',
      path: 'users/permissions',
      who: [view, roleRight, platformStaff],
      run: () => ({ data: capabilities }),
    },
    {
      method: 'get',
      path: 'users/effective-capabilities/:id',
      who: view,
      run: (call) => {
        const user = found(sessionUser(call.store, homeOf(call, 'user').school, call.id))
        const { full_name, role, positions } = user
        return { data: { user_id: user.id, full_name, role: role.name, positions, capabilities: user.capabilities } }
      },
    },
    action({
      method: 'put',
      path: 'users/me/email',
      who: signedIn,
      body: texts('new_email', 'current_password'),
      run: (call) => {
        const { accounts, user, body, records } = call
        // The session alone is not enough to change the address, because password resets are
        // mailed to it.
        if (!accounts.matches(records.school, user.id, text(body.current_password))) {
          throw new Refusal(422, 'Password saat ini salah.')
        }
        const changed = changeAccount(call, user.id, { email: body.new_email })
        return { data: { email: changed?.email }, message: 'Email berhasil diperbarui.' }
      },
    }),
    action({
      method: 'put',
      path: 'users/me',
      who: signedIn,
      body: { ...texts('full_name', 'kode', 'no_hp', 'alamat', 'jenis_kelamin', 'foto'), tanggal_lahir: is.date },
      run: (call) => {
        // The id comes from the session, so this route reaches only the caller's own account.
        // Role, status, email and password are not among its fields and have routes of their own.
        changeAccount(call, call.user.id, call.body)
        return {
          data: sessionUser(call.store, call.user.tenant_id, call.user.id),
          message: 'Profil berhasil diperbarui.',
        }
      },
    }),
    { method: 'get', path: 'users', who: view, run: list },
    action({
      method: 'post',
      path: 'users',
      who: 'core.users.create',
      body: userFields,
      run: (call) => createUser(inSchoolOf(call)),
    }),
    action({
      method: 'put',
      path: 'users/:id',
      who: 'core.users.update',
      body: userFields,
      run: (call) => updateUser(inSchoolOf(call)),
    }),
    action({
      method: 'put',
      path: 'users/:id/reset-password',
      who: 'core.users.update',
      body: texts('new_password'),
      run: (call) => {
        const { body, id, store } = call
        const records = homeOf(call, 'user')
        const { role_id } = found(records.get('user', id))
        // Whoever may not give a role may not set the password of someone who has it, or he could
        // sign in with rights he could not grant.
        checkRole(
          call,
          rolesOf(store, records.school).find((role) => role.id === role_id),
        )
        changeAccount({ ...call, records }, id, { password: checkPassword(body.new_password) })
        return { data: null, message: 'Password berhasil direset.' }
      },
    }),
    { method: 'delete', path: 'users/:id', who: 'core.users.delete', run: remove },
  ],
  seeds: peopleSeeds,
}

/** Only the platform's super-administrator puts people into another school than his own. */
function inSchoolOf(call: UserCall): UserCall {
  const { tenant_id } = call.body
  // Without a tenant_id, or with that of the call's own school, homeOf picks the store and no
  // further right is needed.
  if (!tenant_id || tenant_id === call.records.school) return { ...call, records: homeOf(call, 'user') }
  if (!call.isSuperAdmin) throw forbidden()
  // For an update, tenant_id says where the account is looked up; it does not move an account from
  // one school to another. The tenant is looked up first, so that the store is opened with the id
  // of an existing record.
  return { ...call, records: call.store.of(found(call.shared.get('tenant', tenant_id)).id) }
}
