/** A table's head, from each column's share of the width in percent. */
export const ColumnHeads = ({ shares }: { shares: Record<string, number> }) => (
  <thead>
    <tr>
      {Object.entries(shares).map(([label, share]) => (
        <th key={label} style={{ width: `${share}%` }}>
          {label}
        </th>
      ))}
    </tr>
  </thead>
)

/** Marks a paper whose text declares what has not happened yet. */
export const NotYetValid = () => (
  <p
    className="border-2 text-center font-bold tracking-widest"
    style={{ color: '#b91c1c', borderColor: '#b91c1c', fontSize: '13pt' }}
  >
    BELUM BERLAKU
  </p>
)
