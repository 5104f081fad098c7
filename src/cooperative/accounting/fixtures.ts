import { coopReportApi } from './api'

/** Tells later by how much each account has moved since: debits less credits. */
export async function watchLedger() {
  const read = async () =>
    new Map((await coopReportApi.trialBalance('')).rows.map(({ code, debit, credit }) => [code, debit - credit]))
  const before = await read()
  return async () => {
    const moved = Array.from(await read(), ([code, net]) => [code, net - (before.get(code) ?? 0)] as const)
    return Object.fromEntries(moved.filter(([, amount]) => amount))
  }
}
