/*
 * Signs people in and out of one account into another, and resets forgotten passwords. The host of
 * the request decides which schools a login searches, and the accounts service opens, renews and
 * checks the sessions. The three ways of entering as somebody else differ in how they find the
 * account, then meet in enter, which opens the session, logs it and tells the client who is behind
 * it. Password resets run through a mailed ticket, which names the school and the user when it is
 * redeemed.
 */
import { administrators, anybody, platformStaff, signedIn, staff } from '../engine/access.ts'
import { isOpen } from '../engine/accounts.ts'
import { action, forbidden, found, homeOf, Refusal, text, type Call, type Family, type User } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import type { Doc } from '../engine/store.ts'
import { asSeenFrom } from '../platform/tenants.ts'
import { checkPassword, choosePassword } from './account.ts'
import { record } from './log.ts'

const seen = (call: Call, user: User) => ({ ...user, tenant: asSeenFrom(call, user.tenant) })

const allSchools = ({ shared }: Call) => shared.find('tenant').filter(({ id }) => id !== 'system')
/**
 * A school is found by its subdomain or by its own domain; either one is enough.
 */
const schoolsOfHost = (call: Call) =>
  allSchools(call).filter(
    ({ subdomain, custom_domain }) => call.host.school === subdomain || call.host.name === custom_domain,
  )

/** A number, or a name that only the local network knows, says nothing about a school. */
const isLocal = (host: string) => !host.includes('.') || /^[\d.]+$|\.local$/.test(host)

/** The school of this host; the platform's own people get in at every one. */
function schoolsAt(call: Call, wanted: unknown) {
  const here = schoolsOfHost(call)
  // A host that belongs to no school opens the search to all of them, so login also works at a
  // general address.
  const open = (here.length ? here : allSchools(call)).map(({ id }) => id)
  // A named school only narrows what the host allows. At the host of school A, asking for school B
  // leaves an empty list, not B.
  return wanted ? open.filter((id) => id === wanted) : [...open, 'system']
}

/** An administrator takes over a session of his own school, the platform's people one of any. */
function takeOver(call: Call, kind: 'academic/guru' | 'academic/siswa', id: unknown) {
  // A session that is itself taken over cannot take over another, so the person behind it stays
  // one step away.
  if (call.user.is_impersonated) throw forbidden()
  // The id comes from the body, while homeOf is handed a call, so it is put in there first. It is
  // the id of the teacher's or pupil's record; the account is reached through that record's
  // user_id.
  const school = homeOf({ ...call, id: text(id) }, kind)
  const owner = found(school.get(kind, id)).user_id
  if (!school.get('user', owner)) throw new Refusal(409, 'Orang ini belum memiliki akun.')
  return enter(call, school.school, text(owner))
}

function enter(call: Call, school: string, id: string) {
  const { accounts, shared, user } = call
  // Its first request would end such a session.
  if (!isOpen(shared.get('tenant', school))) {
    throw new Refusal(409, 'Sekolah ini tidak aktif atau sedang ditangguhkan. Aktifkan dahulu untuk memasukinya.')
  }
  const session = accounts.open(school, id, user)
  const impersonator = { id: user.id, name: user.full_name, email: user.email, role: user.role.name }
  // The entry is recorded for the account that was entered, and its text names the person who
  // entered it.
  record(call, session.user as User, 'USER_LOGIN', `${user.full_name} masuk atas nama ${session.user.full_name}`)
  return { data: { ...session, user: seen(call, session.user as User), impersonator } }
}

export const signIn: Family = {
  actions: [
    { method: 'get', path: 'health', who: anybody, run: () => ({ data: { status: 'ok' } }) },
    action({
      method: 'post',
      path: 'auth/login',
      who: anybody,
      body: { ...texts('email', 'password', 'tenant_id'), remember_me: is.flag },
      run: (call) => {
        const { email, password, tenant_id } = call.body
        // The school is taken out so that the remaining tokens can be spread into the answer
        // without it. The user is taken out because it is sent in the form that seen gives it.
        const {
          school: _,
          user,
          ...tokens
        } = call.accounts.signIn(text(email), text(password), schoolsAt(call, tenant_id))
        record(call, user as User, 'USER_LOGIN', 'Masuk ke aplikasi')
        return { data: { user: seen(call, user as User), ...tokens } }
      },
    }),
    action({
      method: 'post',
      path: 'auth/refresh',
      who: anybody,
      body: texts('refreshToken'),
      run: ({ accounts, body }) => ({ data: accounts.renew(text(body.refreshToken)) }),
    }),
    { method: 'get', path: 'auth/me', who: signedIn, run: (call) => ({ data: seen(call, call.user) }) },
    action({
      method: 'post',
      path: 'auth/change-password',
      who: signedIn,
      body: texts('current_password', 'old_password', 'new_password'),
      run: (call) => {
        const { accounts, user } = call
        const { current_password, old_password, new_password } = call.body
        // Either field name is accepted for the present password; old_password counts only when
        // current_password is null or undefined. This check must stay ahead of choosePassword, or
        // an open session alone would be enough to change the password.
        if (!accounts.matches(user.tenant_id, user.id, text(current_password ?? old_password))) {
          throw new Refusal(422, 'Password saat ini salah.')
        }
        choosePassword(call, new_password)
        return { data: null, message: 'Password berhasil diperbarui.' }
      },
    }),
    action({
      method: 'post',
      path: 'auth/impersonate-guru',
      who: [administrators, platformStaff],
      body: { guruId: is.id },
      run: (call) => takeOver(call, 'academic/guru', call.body.guruId),
    }),
    action({
      method: 'post',
      path: 'auth/impersonate-siswa',
      who: [administrators, platformStaff],
      body: { siswaId: is.id },
      run: (call) => takeOver(call, 'academic/siswa', call.body.siswaId),
    }),
    action({
      // Support works inside a school as its administrator.
      method: 'post',
      path: 'auth/impersonate',
      who: [platformStaff, administrators],
      body: { tenantId: is.id },
      run: (call) => {
        // From one assisted school they go on to the next with the session that they have set aside.
        const agent = call.isPlatform ? call.user : call.accounts.visitor(call.supportToken)?.user
        // Administrators are let in above because someone from support who is already inside a
        // school holds an administrator's session. This line sorts them: a real administrator has
        // no support session of the system tenant behind him and is refused, as is a call whose
        // token yields no visitor.
        if (agent?.tenant_id !== 'system') throw forbidden()
        const school = call.store.of(found(call.shared.get('tenant', call.body.tenantId)).id)
        // The first active administrator found is the one entered, and a school without one cannot
        // be entered this way.
        const admin = school.find('user', { role_id: 'role-admin', status: 'ACTIVE' })[0]
        if (!admin) throw new Refusal(409, 'Sekolah ini belum memiliki administrator aktif.')
        // The agent replaces the call's user, so that the log and the impersonator name the
        // support person and not the administrator of the school visited before.
        return enter({ ...call, user: agent }, school.school, admin.id)
      },
    }),
    {
      method: 'get',
      path: 'auth/tenant-info',
      who: anybody,
      run: (call) => {
        // A name that no school has is not the first one's. In a local network, this computer shows the school it has.
        const isNamed = !!call.host.school || !isLocal(call.host.name)
        // On a local host a matching school still comes first, and the first of all schools is
        // only the fallback.
        const [here] = isNamed ? schoolsOfHost(call) : [...schoolsOfHost(call), ...allSchools(call)]
        // The fields are picked one by one because anybody may ask, so the rest of the tenant's
        // record stays out of the answer. Without a school they are all undefined.
        const { id, name, logo_url, subdomain, jenjang }: Partial<Doc> = here ?? {}
        return { data: { id, name, logo_url, subdomain, jenjang } }
      },
    },
    action({
      method: 'post',
      path: 'auth/request-password-reset',
      who: anybody,
      body: texts('email'),
      run: ({ shared, store, body, accounts, mail }) => {
        const email = text(body.email).trim().toLowerCase()
        // An address with accounts in several open schools gets one message for each, since a
        // ticket is good for one school and one user.
        for (const { id: school } of shared.find('tenant').filter((tenant) => isOpen(tenant))) {
          const [user] = store.of(school).find('user', { email })
          // A new password would open nothing while the account is switched off, or its school is.
          if (user && user.status !== 'INACTIVE')
            mail(email, 'Atur ulang kata sandi', `/reset-password?token=${accounts.ticket('reset', school, user.id)}`)
        }
        // The same for every address, so that nobody learns who has an account.
        return { data: null, message: 'Jika email terdaftar, tautan pemulihan telah dikirim.' }
      },
    }),
    action({
      method: 'post',
      path: 'auth/confirm-password-reset',
      who: anybody,
      body: texts('token', 'new_password'),
      run: ({ accounts, body }) => {
        // The new password is checked before the ticket is redeemed, so a refused password does
        // not cost the person the link.
        const password = checkPassword(body.new_password)
        const { school, user } = accounts.redeem('reset', text(body.token))
        accounts.setPassword(school, user, password)
        return { data: null, message: 'Password Anda telah berhasil diperbarui.' }
      },
    }),
    {
      method: 'get',
      path: 'presence/active-users',
      who: staff,
      run: ({ online, records }) => {
        const users = online(records.school)
        const roleCounts: Record<string, number> = {}
        for (const { role } of users) roleCounts[role] = (roleCounts[role] ?? 0) + 1
        // People and connections are counted apart: two users with 1 and 3 tabs give
        // totalActiveUsers 2 and totalConnections 4.
        const totalConnections = users.reduce((sum, { tabsCount }) => sum + tabsCount, 0)
        return {
          data: { tenantId: records.school, totalActiveUsers: users.length, totalConnections, roleCounts, users },
        }
      },
    },
  ],
}
