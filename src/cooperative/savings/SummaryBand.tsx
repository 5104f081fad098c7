/** A few figures side by side, on paper. */
export const SummaryBand = ({ figures }: { figures: [label: string, value: string, colour?: string][] }) => (
  <dl className="my-3 grid auto-cols-fr grid-flow-col divide-x divide-black border border-black text-center">
    {figures.map(([label, value, color]) => (
      <div key={label} className="px-2 py-1.5">
        <dt className="text-[9px] uppercase">{label}</dt>
        <dd className="font-bold" style={{ color }}>
          {value}
        </dd>
      </div>
    ))}
  </dl>
)

/** The theme's colours would be too pale on paper at night. */
export const MONEY_IN = '#047857'
export const MONEY_OUT = '#b91c1c'
