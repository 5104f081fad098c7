import { forbidden, found, homeOf, Refusal, text, type Answer, type Call, type Family } from '../engine/action.ts'
import { capabilities } from '../engine/capabilities.ts'
import { fieldsOf, paged } from '../engine/resource.ts'
import type { Doc } from '../engine/store.ts'
import { changeAccount, checkPassword, checkRole, freeEmail } from './account.ts'
import { record } from './log.ts'
import { peopleSeeds, roleId, rolesOf, sessionUser } from './people.ts'

const view = 'core.users.view.list'

function listed({ store }: Call, school: string, user: Doc) {
  const role = rolesOf(store, school).find(({ id }) => id === user.role_id)
  return { ...user, tenant_id: school, role: role && { id: role.id, name: role.name } }
}

/** The school's users; the platform's people see those of every school, or of the one they name. */
function list(call: Call): Answer {
  const { query, store, shared, records, isPlatform } = call
  const { role, status, tenant } = query
  const schools = isPlatform ? shared.find('tenant').map(({ id }) => id) : [records.school]
  const wanted = (query.search ?? '').trim().toLowerCase()
  const rows = schools
    .filter((school) => !tenant || school === tenant)
    .flatMap((school) => {
      const home = store.of(school)
      const ofRole = role && rolesOf(store, school).find(({ name }) => name === role)?.id
      const nips = new Map(home.find('academic/guru').map(({ user_id, nip }) => [user_id, nip]))
      return home
        .find('user', { ...(status && { status: status.toUpperCase() }), ...(role && { role_id: ofRole }) })
        .map((user): Doc => ({ ...user, nip: nips.get(user.id) }))
        .filter(({ full_name, email, nip }) => [full_name, email, nip].join(' ').toLowerCase().includes(wanted))
        .map((user) => [school, user] as const)
    })
    .sort(([, a], [, b]) => (text(a.full_name) < text(b.full_name) ? -1 : 1))
  return paged(query, rows, ([school, user]) => listed(call, school, user))
}

/** Adds an account to the school whose records the call holds. */
export function createUser(call: Call): Answer {
  const { records, store, body, accounts } = call
  const { full_name, role, role_id = roleId(text(role)), status = 'ACTIVE', password } = body
  const chosen = checkRole(
    call,
    rolesOf(store, records.school).find(({ id, name }) => id === role_id || name === role),
  )
  if (text(full_name).trim().length < 3) throw new Refusal(422, 'Nama lengkap minimal 3 karakter.')
  const email = freeEmail(call, body.email)
  const user = { id: crypto.randomUUID(), email, full_name, role_id: chosen.id, status }
  records.put('user', user)
  accounts.setPassword(records.school, user.id, checkPassword(password))
  record(call, call.user, 'USER_CREATED', `Membuat akun ${email}`)
  return { data: listed(call, records.school, user), message: 'Pengguna berhasil ditambahkan.' }
}

export function updateUser(call: Call): Answer {
  const { records, store, id, body } = call
  const before = found(records.get('user', id))
  const { email, password, full_name = before.full_name, status = before.status } = body
  const roles = rolesOf(store, records.school)
  const role_id = body.role_id || before.role_id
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
  const home = homeOf(call, 'user')
  const { email, role_id } = found(home.get('user', id))
  if (id === user.id) throw new Refusal(409, 'Anda tidak dapat menghapus akun sendiri.')
  checkRole(
    call,
    rolesOf(store, home.school).find((role) => role.id === role_id),
  )
  home.remove('user', id)
  call.accounts.endSessions(home.school, id)
  record(call, user, 'USER_DELETED', `Menghapus akun ${text(email)}`)
  return { data: null, message: 'Pengguna berhasil dihapus.' }
}

/** A school changes a shared role for itself alone. */
function saveRole(call: Call, changes: (role: Doc) => Doc) {
  const { store, records, shared, id, isPlatform } = call
  const role = found(rolesOf(store, records.school).find((one) => one.id === id))
  const changed = changes(checkRole(call, role))
  ;(isPlatform ? shared : records).put('role', changed)
  return { data: changed, message: 'Role berhasil diperbarui.' }
}

const roleRight = 'core.users.roles.update'

export const users: Family = {
  actions: [
    {
      method: 'get',
      path: 'users/roles',
      run: ({ store, records, isSuperAdmin }) => ({
        data: rolesOf(store, records.school).filter(
          ({ name }) => isSuperAdmin || !/^(SUPERADMIN|PLATFORM_)/.test(name),
        ),
      }),
    },
    {
      method: 'post',
      path: 'users/roles',
      needs: roleRight,
      run: (call) => {
        const { store, records, body } = call
        const name = text(body.name).trim().toUpperCase().replace(/\s+/g, '_')
        if (name.length < 2) throw new Refusal(422, 'Nama role minimal 2 karakter.')
        if (rolesOf(store, records.school).some((role) => role.name === name)) {
          throw new Refusal(409, 'Nama role sudah digunakan.')
        }
        const role = { id: crypto.randomUUID(), name, description: body.description ?? null, permissions: [] }
        ;(call.isPlatform ? call.shared : records).put('role', checkRole(call, role)!)
        return { data: role, message: 'Role berhasil dibuat.' }
      },
    },
    {
      method: 'put',
      path: 'users/roles/:id',
      needs: roleRight,
      run: (call) => {
        const { description, name } = call.body
        return saveRole(call, (role) => {
          // Screens know the roles that all schools share by their names.
          const isOwn = !call.shared.get('role', role.id) || call.isPlatform
          return { ...role, description, ...(isOwn && name ? { name } : {}) }
        })
      },
    },
    {
      // The whole set is replaced by the one sent.
      method: 'put',
      path: 'users/roles/:id/permissions',
      needs: roleRight,
      run: (call) => {
        const { permissions } = call.body
        if (!Array.isArray(permissions)) throw new Refusal(422, 'Daftar izin wajib dikirim.')
        return saveRole(call, (role) => ({ ...role, permissions: [...new Set(permissions)] }))
      },
    },
    { method: 'get', path: 'users/permissions', run: () => ({ data: capabilities }) },
    {
      method: 'get',
      path: 'users/effective-capabilities/:id',
      needs: view,
      run: (call) => {
        const user = found(sessionUser(call.store, homeOf(call, 'user').school, call.id))
        const { full_name, role, positions } = user
        return { data: { user_id: user.id, full_name, role: role.name, positions, capabilities: user.capabilities } }
      },
    },
    {
      method: 'put',
      path: 'users/me/email',
      run: (call) => {
        const { accounts, user, body, records } = call
        if (!accounts.matches(records.school, user.id, text(body.current_password))) {
          throw new Refusal(422, 'Password saat ini salah.')
        }
        const changed = changeAccount(call, user.id, { email: body.new_email })
        return { data: { email: changed?.email }, message: 'Email berhasil diperbarui.' }
      },
    },
    {
      method: 'put',
      path: 'users/me',
      run: (call) => {
        const own = ['full_name', 'kode', 'no_hp', 'alamat', 'tanggal_lahir', 'jenis_kelamin', 'foto']
        const fields = Object.entries(fieldsOf(call.body)).filter(([field]) => own.includes(field))
        changeAccount(call, call.user.id, Object.fromEntries(fields))
        return {
          data: sessionUser(call.store, call.user.tenant_id, call.user.id),
          message: 'Profil berhasil diperbarui.',
        }
      },
    },
    { method: 'get', path: 'users', needs: view, run: list },
    { method: 'post', path: 'users', needs: 'core.users.create', run: (call) => createUser(inSchoolOf(call)) },
    {
      method: 'get',
      path: 'users/:id',
      needs: view,
      run: (call) => {
        const { school, get } = homeOf(call, 'user')
        return { data: listed(call, school, found(get('user', call.id))) }
      },
    },
    { method: 'put', path: 'users/:id', needs: 'core.users.update', run: (call) => updateUser(inSchoolOf(call)) },
    {
      method: 'put',
      path: 'users/:id/reset-password',
      needs: 'core.users.update',
      run: (call) => {
        const { body, id, store } = call
        const records = homeOf(call, 'user')
        const { role_id } = found(records.get('user', id))
        checkRole(
          call,
          rolesOf(store, records.school).find((role) => role.id === role_id),
        )
        changeAccount({ ...call, records }, id, { password: checkPassword(body.new_password) })
        return { data: null, message: 'Password berhasil direset.' }
      },
    },
    { method: 'delete', path: 'users/:id', needs: 'core.users.delete', run: remove },
  ],
  seeds: peopleSeeds,
}

/** Only the platform's super-administrator puts people into another school than his own. */
function inSchoolOf(call: Call): Call {
  const { tenant_id } = call.body
  if (!tenant_id || tenant_id === call.records.school) return { ...call, records: homeOf(call, 'user') }
  if (!call.isSuperAdmin) throw forbidden()
  return { ...call, records: call.store.of(found(call.shared.get('tenant', tenant_id)).id) }
}
