/*
 * Draws an interactive map of the school's stages and the modules at work in each. The chosen
 * stage and lens go through relayOf, whose modules are split by relayOrder into a row above and a
 * row below the timeline. Choosing a stage on the Timeline sets the index held at the top, from
 * which the rows, the marker and the footer are all redrawn. Nothing is fetched here: the content
 * comes from the constants in relay.
 */
import clsx from 'clsx'
import { ArrowUpRight, Check, LayoutDashboard, Maximize2, Minimize2, Network } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'

import { Reveal } from './parts'
import { ECOSYSTEM_MODULES, ECOSYSTEM_STAGES, POV_LENSES, relayOf } from './relay'

// Dark in either theme, as on a projector: hence colours of its own.
const panel = 'border border-[#334155] bg-[#111a2e]'
const dim = 'text-[#a5b1c4]'
/** Overshoots a little, as a spring does. */
const glide = 'transition-all duration-500 ease-[cubic-bezier(0.3,1.25,0.5,1)]'
/**
 * Timeline divides by this number less one, so the list needs at least two stages.
 */
const STAGES = ECOSYSTEM_STAGES.length

/**
 * Holds all the state of the showcase; Timeline and ModuleRow only draw what they are given. Odd
 * relayOrder values go above the line and even ones below, so 1, 3 and 5 stand over 2 and 4, and
 * the turns alternate across it.
 */
export default function EcosystemWorkflowShowcase() {
  // Counts from zero, so the page opens on the second stage and the footer reads "#2".
  const [index, choose] = useState(1)
  // An id from POV_LENSES, handed to relayOf and compared with each button's id to mark the
  // pressed one.
  const [lens, setLens] = useState('all')
  // Expanding lays the page over the whole window with fixed positioning; the browser's own
  // fullscreen mode is not used.
  const [isExpanded, setExpanded] = useState(false)
  // The index is either the initial 1 or a position Timeline took from this same list, so the
  // entry exists as long as there are two stages.
  const stage = ECOSYSTEM_STAGES[index]!
  // Worked out on each render, so it cannot fall out of step with the stage or lens. Each module's
  // colour must be a six-digit hex value, because ModuleRow appends two digits for opacity: 40 for
  // the glow (about 25%) and 30 for the menu count (about 19%).
  const relay = relayOf(ECOSYSTEM_MODULES, stage.id, lens)
  // The capital letter matters: JSX would take a lower-case name for an HTML tag.
  const Resize = isExpanded ? Minimize2 : Maximize2
  return (
    <main
      className={clsx(
        'flex flex-col bg-[#070c18] text-white select-none',
        isExpanded ? 'fixed inset-0 z-50' : 'h-dvh min-h-[720px]',
      )}
    >
      <title>Alur Ekosistem · Kelvora</title>
      <header className="flex flex-wrap items-center gap-3 border-b border-[#334155] p-3">
        <Network className="size-10 rounded-md bg-[#2563eb] p-2" aria-hidden />
        <div className="grow basis-60">
          <p className={`text-xs ${dim}`}>CANONICAL MENU TOPOLOGY • Hirarki Modul Menu Berdasarkan seed</p>
          <h1 className="text-lg font-bold">KELVORA LIVING ECOSYSTEM</h1>
        </div>
        <div className="flex flex-wrap items-center gap-1 text-xs">
          <span className={`max-xl:hidden ${dim}`}>POV Lensa:</span>
          {Object.entries(POV_LENSES).map(([id, label]) => (
            <button
              key={id}
              type="button"
              aria-pressed={id === lens}
              className={`rounded-md px-2 py-1.5 aria-pressed:bg-[#2563eb] ${panel}`}
              onClick={() => setLens(id)}
            >
              {label}
            </button>
          ))}
          <Link to="/dashboard" className="flex items-center gap-1 px-2">
            <LayoutDashboard className="size-4" aria-hidden /> Dashboard
          </Link>
          <button
            type="button"
            title="Fullscreen"
            aria-pressed={isExpanded}
            className="p-1.5"
            onClick={() => setExpanded(!isExpanded)}
          >
            <Resize className="size-4" aria-hidden />
          </button>
        </div>
      </header>
      <div className="grow overflow-auto">
        <div className="grid min-h-full min-w-5xl grid-rows-[1fr_auto_1fr] p-4">
          <ModuleRow isAbove modules={relay.filter(({ relayOrder }) => relayOrder % 2)} />
          <Timeline index={index} onChoose={choose} />
          <ModuleRow isAbove={false} modules={relay.filter(({ relayOrder }) => relayOrder % 2 === 0)} />
        </div>
      </div>
      <footer className={`flex flex-wrap justify-between gap-2 border-t border-[#334155] p-3 text-xs ${dim}`}>
        <p>Nomor badge (#1, #2, ...) menunjukkan urutan operan estafet proses antar-divisi di fase ini.</p>
        <p className="font-semibold text-white">{`ESTAFET AKTIF #${index + 1} DARI ${STAGES}: ${stage.label} (${stage.studentStatus})`}</p>
      </footer>
    </main>
  )
}

/**
 * Draws the track, its filled part, the moving marker and a button for each stage. Stages before
 * the chosen one show a check mark, the others their number, and those still to come are dimmed.
 * It keeps no state: a click reports the position through onChoose, and the new index moves the
 * marker.
 */
function Timeline({ index, onChoose }: { index: number; onChoose: (index: number) => void }) {
  const { avatarIcon, studentStatus } = ECOSYSTEM_STAGES[index]!
  // Gives the distance from the track's start as a percentage of the whole width. The track spans
  // 94% from an offset of 3%, so positions add 3 while the filled bar's width does not. With five
  // stages, index 1 gives 23.5, a marker at 26.5%; the last gives 94, at 97%. Buttons and marker
  // use the same sum and so stay aligned.
  const along = (n: number) => (n / (STAGES - 1)) * 94
  return (
    <div className="relative mx-20 h-36">
      <div className="absolute top-16 left-[3%] h-1 w-[94%] bg-[#334155]" />
      <div className={`absolute top-16 left-[3%] h-1 bg-[#60a5fa] ${glide}`} style={{ width: `${along(index)}%` }} />
      <div
        className={`absolute top-1 grid -translate-x-1/2 justify-items-center ${glide}`}
        style={{ left: `${3 + along(index)}%` }}
      >
        <p className="rounded-full bg-[#2563eb] px-3 py-1 text-xs font-semibold whitespace-nowrap">{`Estafet ${index + 1}/${STAGES} ${avatarIcon} ${studentStatus}`}</p>
        <span className="-mt-1 size-2 rotate-45 bg-[#2563eb]" />
        <span className="mt-1 size-14 animate-pulse rounded-full bg-[#2563eb] blur-md" />
      </div>
      {ECOSYSTEM_STAGES.map(({ id, label, sub }, n) => (
        <button
          key={id}
          type="button"
          aria-pressed={n === index}
          className="absolute top-12 grid -translate-x-1/2 justify-items-center text-xs whitespace-nowrap"
          style={{ left: `${3 + along(n)}%` }}
          onClick={() => onChoose(n)}
        >
          <span
            className={clsx(
              'mb-2 grid size-9 place-items-center rounded-full font-bold transition-transform',
              n > index ? `${panel} ${dim}` : 'bg-[#2563eb]',
              n === index && 'scale-125',
            )}
          >
            {n < index ? <Check className="size-4" aria-label="Selesai" /> : n + 1}
          </span>
          <span className={dim}>ESTAFET {n + 1}</span>
          <b>{label}</b>
          <span className={dim}>{sub}</span>
        </button>
      ))}
    </div>
  )
}

/** Columns are placed by hand, so that one whose turn changes slides to its new place. */
const ModuleRow = ({ modules, isAbove }: { modules: ReturnType<typeof relayOf>; isAbove: boolean }) => (
  <div className="relative min-h-52">
    {modules.map(({ id, name, short, icon: Icon, colour, sproutedMenus: menus, stepRangeLabel, relayOrder }, place) => (
      <section
        key={id}
        aria-label={name}
        className={clsx(
          'absolute inset-y-0 flex items-center justify-end px-2',
          glide,
          isAbove ? 'flex-col' : 'flex-col-reverse',
        )}
        style={{ width: `${100 / modules.length}%`, left: `${(place * 100) / modules.length}%` }}
      >
        <div className={clsx('flex min-h-24 flex-col items-center gap-1 text-xs', isAbove && 'justify-end')}>
          {!menus.length && <p className={dim}>— Tidak ada menu di fase ini —</p>}
          {menus.map(({ label, path, estafetStep }, n) => (
            <Reveal key={label} grow={0.85} rise={isAbove ? -8 : 8} duration={0.22} delay={n * 0.04}>
              <Link
                to={path}
                title={`Buka menu ${label} (${path})`}
                className={`flex items-center gap-1.5 rounded-md px-2 py-1.5 ${panel}`}
              >
                {estafetStep && <b>#{estafetStep}</b>}
                <Icon className="size-3.5" color={colour} aria-hidden /> {label}{' '}
                <ArrowUpRight className="size-3" aria-hidden />
              </Link>
            </Reveal>
          ))}
        </div>
        <span className={clsx('h-3 w-px', menus.length && 'bg-[#64748b]')} />
        <div
          className={clsx(
            'flex w-full items-center gap-2 rounded-lg p-2.5 text-xs',
            panel,
            !menus.length && 'opacity-40',
          )}
          style={menus.length ? { borderColor: colour, boxShadow: `0 0 16px ${colour}40` } : undefined}
        >
          <p className="text-center text-2xs">
            URUTAN <b className="block text-lg">#{relayOrder}</b>
          </p>
          <Icon className="size-5 shrink-0" color={colour} aria-hidden />
          <div className="min-w-0 grow">
            <p>
              <b style={{ color: colour }}>{short}</b> {stepRangeLabel && `• ${stepRangeLabel}`}
            </p>
            <h2 className="font-semibold">{name}</h2>
          </div>
          <span className="rounded-sm px-1 whitespace-nowrap" style={{ backgroundColor: `${colour}30` }}>
            {menus.length} Menu
          </span>
        </div>
        <span className="h-4 w-px bg-[#64748b]" />
      </section>
    ))}
  </div>
)
