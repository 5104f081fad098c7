/*
 * Answers the calls on the cooperative's member register: lists, one member, the caller's own
 * membership, the till's search, and the changes to PIN and status. Reads turn stored rows into
 * answers through showMember, or through the shorter showBuyer where the voluntary balance
 * matters. Verification takes a member from PENDING to ACTIVE and opens the savings accounts;
 * termination takes an ACTIVE one to INACTIVE after paying every account out.
 */
import { LEAVING_MEMO } from '../../../src/cooperative/savings/rules.ts'
import { signedIn } from '../../engine/access.ts'
import { action, found, Refusal, text, type Answer, type Call, type Family } from '../../engine/action.ts'
import { is, required } from '../../engine/body.ts'
import type { Records } from '../../engine/store.ts'
import {
  activeMember,
  cashiers,
  loanReaders,
  ownAsMember,
  ownMember,
  registerReaders,
  savingsReaders,
  tellers,
} from './access.ts'
import { accountOf, accountsOf, balanceOf, moveCash, openAccounts, showAccount, type Member } from './accounts.ts'
import { seededEntries } from './journal.ts'
import { setPin } from './pins.ts'
import { memberSeeds } from './seeds.ts'

const path = 'cooperative/members'
const managers = 'cooperative.members.manage'

/**
 * userId is taken out of the row here, so the answer carries the user's full name but not the id.
 * A member without a student, teacher or user row gets null in that place.
 */
function showMember(records: Records, { userId, ...member }: Member, { withMovements = true } = {}) {
  const [siswa, guru] = [records.get('academic/siswa', member.siswaId), records.get('academic/guru', member.guruId)]
  const user = records.get('user', userId)
  return {
    ...member,
    Siswa: siswa ? { nis: siswa.nis, nama_siswa: siswa.nama_siswa, no_hp: siswa.no_hp } : null,
    Guru: guru ? { nip: guru.nip, nama_guru: guru.nama_guru, no_hp: guru.no_hp } : null,
    User: user ? { full_name: user.full_name } : null,
    savings: accountsOf(records, member.id).map((account) => showAccount(records, account, { withMovements })),
  }
}

/** A buyer as the till needs to know them. */
export function showBuyer(records: Records, { id, memberNo, name, type, siswaId, guruId, status }: Member) {
  const voluntary = accountOf(records, id, 'SUKARELA')
  return {
    id,
    memberNo,
    name,
    type,
    siswaId,
    guruId,
    status,
    sukarelaBalance: voluntary ? balanceOf(records, voluntary.id) : 0,
  }
}

function search({ records, query }: Call): Answer {
  // An empty search is contained in every name, so it yields the first active members instead of
  // none.
  const wanted = text(query.search).trim().toLowerCase()
  // As 1 or 0 the match can be subtracted in the sort, which puts an exact member number first and
  // leaves the other hits in their order. Sorting comes before the cut to 20, so the exact hit
  // can't fall off the end.
  const isExact = ({ memberNo }: Member) => Number(memberNo.toLowerCase() === wanted)
  const hits = records
    .find(path, { status: 'ACTIVE' })
    .filter(({ name, memberNo, identityNo }) =>
      [name, memberNo, identityNo].some((one) => one?.toLowerCase().includes(wanted)),
    )
    .sort((a, b) => isExact(b) - isExact(a))
  return { bare: hits.slice(0, 20).map((member) => showBuyer(records, member)) }
}

function terminate(call: Call): Answer {
  const { records } = call
  const member = activeMember(records, call.id)
  const loans = records.find('cooperative/loans', { memberId: member.id })
  // An approved loan stops everything before the first write; requests still pending are closed
  // below, so none stays open for someone who has left.
  if (loans.some(({ status }) => status === 'APPROVED')) {
    throw new Refusal(409, 'Anggota masih memiliki pinjaman yang belum lunas.')
  }
  for (const request of loans.filter(({ status }) => status === 'PENDING')) {
    records.put('cooperative/loans', { ...request, status: 'REJECTED', rejectionReason: 'Keanggotaan dihentikan.' })
  }
  let payout = 0
  for (const account of accountsOf(records, member.id)) {
    const amount = balanceOf(records, account.id)
    // Goes straight to moveCash because serve refuses withdrawals from POKOK and WAJIB, which
    // leaving does pay out. Empty accounts get no movement. With 50,000 and 60,000 in two accounts
    // the payout is 110,000.
    if (amount) moveCash(call, account, { type: 'WITHDRAWAL', amount, description: LEAVING_MEMO })
    payout += amount
  }
  records.put(path, { ...member, status: 'INACTIVE' })
  return { data: { id: member.id, payout } }
}

export const members: Family = {
  seeds: memberSeeds,
  addsToSeeds: { cakrawala: { 'cooperative/journal': seededEntries } },
  actions: [
    {
      method: 'get',
      path,
      who: registerReaders,
      run: ({ records }) => ({
        data: records.find(path).map((one) => showMember(records, one, { withMovements: false })),
      }),
    },
    {
      method: 'get',
      path: `${path}/me`,
      who: signedIn,
      run: (call) => {
        const member = ownMember(call)
        // A caller without a membership gets null as data. For a member, showBuyer adds
        // sukarelaBalance to the full view.
        return { data: member ? { ...showMember(call.records, member), ...showBuyer(call.records, member) } : null }
      },
    },
    {
      method: 'get',
      path: `${path}/:id`,
      who: ['cooperative.members.view', ...registerReaders, ...savingsReaders, ...loanReaders, ownAsMember('id')],
      run: ({ records, id, allowed }) => ({ bare: showMember(records, allowed(records.get(path, id))) }),
    },
    {
      method: 'get',
      path: 'cooperative/toko/members',
      who: [...cashiers, ...tellers, ...registerReaders, ...loanReaders],
      run: search,
    },
    action({
      method: 'put',
      path: `${path}/:id/pin`,
      who: ['cooperative.members.update', managers],
      body: { pin: required(is.text, 'PIN harus berupa 6 digit angka.') },
      run: ({ records, id, body }) => {
        // Setting a PIN also resets the misses and ends a running pause, as setPin writes the
        // whole row anew.
        setPin(records, activeMember(records, id).id, body.pin)
        return { data: null, message: 'PIN transaksi berhasil diubah.' }
      },
    }),
    { method: 'post', path: `${path}/:id/terminate`, who: managers, run: terminate },
    {
      method: 'post',
      path: `${path}/:id/verify`,
      who: ['cooperative.members.activate', managers],
      run: ({ records, id }) => {
        const member = found(records.get(path, id))
        // This check also keeps a second verification from opening accounts again.
        if (member.status !== 'PENDING') throw new Refusal(409, 'Anggota ini tidak sedang menunggu verifikasi.')
        records.put(path, { ...member, status: 'ACTIVE' })
        openAccounts(records, member)
        return { data: { id }, message: 'Keanggotaan berhasil diverifikasi.' }
      },
    },
  ],
}
