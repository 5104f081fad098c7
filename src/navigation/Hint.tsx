/** A key of the keyboard. */
export const Hint = ({ children }: { children: string }) => (
  <kbd className="rounded-sm border bg-surface px-1.5 py-0.5 font-sans text-2xs whitespace-nowrap text-muted">
    {children}
  </kbd>
)
