import { accountName, type CoopSavingAccount } from './rules'

export const colourOf = ({ category }: CoopSavingAccount) => category?.color || '#4f46e5'

/** A category's own colour, mixed with the theme's so that it can be read by day and by night. */
export const tintOf = (account: CoopSavingAccount) => ({
  color: `color-mix(in srgb, ${colourOf(account)} 55%, var(--color-ink))`,
  background: `color-mix(in srgb, ${colourOf(account)} 14%, transparent)`,
})

export const AccountChip = ({ account }: { account: CoopSavingAccount }) => (
  <span className="rounded-sm px-1.5 py-0.5 text-sm font-medium" style={tintOf(account)}>
    {accountName(account)}
  </span>
)
