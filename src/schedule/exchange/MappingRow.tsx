/*
 * Renders one entity from the XML as a table row in which the user decides what becomes of it:
 * ignore it, create it, match it to an existing record or, for subjects, make it a unit of a
 * parent. The row keeps no state; each control builds a complete new choice and passes it to
 * onChoose, and the new props redraw the row. For classes, fitOf compares grade and major with the
 * target, and the result drives the row colour, the status text, the option labels and the warning
 * toasts.
 */
import clsx from 'clsx'
import { memo, type ReactNode } from 'react'
import toast from 'react-hot-toast'

import { romanGrade } from '@/academic/rules'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Badge } from '@/ui/feedback/Badge'

import { fitOf, majorOf, namesakesOf, targetName } from './classFit'
import { IGNORED, proposalOf, unitOf, type AscChoice, type AscEntity, type AscKind, type AscTarget } from './mappings'
import { mappingTexts } from './mappingTexts'

/**
 * What a row is about, without the user's choice. The option list takes just this part, so that it
 * need not redraw when the choice changes.
 */
type Subject = { kind: AscKind; entity: AscEntity; targets: AscTarget[] }
type Props = Subject & { choice: AscChoice; onChoose: (choice: AscChoice) => void }
type Fit = ReturnType<typeof fitOf>

/**
 * Only an explicit false marks a record as inactive; a missing flag counts as active.
 */
const inactive = (target: AscTarget) => (target.is_active === false ? ' [Nonaktif]' : '')
const majorName = (target: AscTarget) => target.jurusan_nama || target.jurusan_kode

/**
 * Ticking the checkbox again restores the proposal for the entity, not the choice made before it
 * was unticked.
 */
export function MappingRow(props: Props) {
  const { kind, entity, targets, choice, onChoose } = props
  const texts = mappingTexts[kind]
  const isIgnored = choice.action === 'IGNORE'
  // Undefined for actions other than MATCH, and also when the stored id is not among the targets
  // offered.
  const target = choice.action === 'MATCH' ? targets.find(({ id }) => id === choice.target_id) : undefined
  // Computed for classes even without a target, because the notes beside the name need the grade
  // and code read from the entity. For other kinds it is undefined, and that switches off the
  // class-specific parts below.
  const fit = kind === 'classes' ? fitOf(entity, target) : undefined
  const isWrong = !!fit && (fit.isOtherGrade || fit.isOtherMajor)
  // The ?? keeps a name the user has emptied, where || would bring the suggestion back while they
  // are still typing. The inner || is deliberate too: an empty suggestion gives way to the
  // entity's own name.
  const unitName = choice.unit_name ?? (entity.suggested_unit_name || entity.name)

  // The select mixes record ids with three reserved values in double underscores. These are
  // handled first, so whatever reaches the end is a target id.
  function pick(value: string) {
    if (value === '__IGNORE__') return onChoose(IGNORED)
    if (value === '__CREATE__') return onChoose({ action: 'CREATE' })
    // The parent is the one already chosen, else the suggested one, else the first target. With no
    // targets it is undefined, and the wizard then refuses to leave the mapping step until a
    // parent is picked.
    if (value === '__UNIT_OF_PARENT__') {
      return onChoose(unitOf(choice.parent_mapel_id || entity.suggested_parent_mapel_id || targets[0]?.id, unitName))
    }
    // The warning does not stop the choice: the match is passed on right after it, and the row
    // turns red. The non-null assertion holds because the remaining option values come from
    // targets.
    if (fit)
      warnOfMisfit(
        entity,
        targets.find(({ id }) => id === value)!,
      )
    onChoose({ action: 'MATCH', target_id: value })
  }

  // The select value is the reverse of pick: IGNORE becomes "__IGNORE__", while MATCH uses the
  // target id and falls back to "__CREATE__" when there is none. A new action therefore needs an
  // option whose value follows the same underscore pattern.
  return (
    <tr className={clsx(isIgnored && 'opacity-60', isWrong && 'bg-danger-soft')}>
      <td>
        <Checkbox
          aria-label={`Impor ${entity.name}`}
          title="Centang untuk mengimpor, hapus centang untuk mengabaikan"
          checked={!isIgnored}
          onCheckedChange={(isOn) => onChoose(isOn ? proposalOf(entity) : IGNORED)}
        />
      </td>
      <td>
        <b className="font-medium">{entity.name}</b>{' '}
        {fit ? <ClassNotes {...props} fit={fit} /> : entity.code && <span className="text-muted">({entity.code})</span>}
      </td>
      <td>
        {entity.total_jp ? (
          <Badge variant="info" title={`${entity.total_lessons ?? 0} ${texts.lessons}`}>
            {`${texts.sign} ${entity.total_jp} JP`}
          </Badge>
        ) : (
          <Badge title={texts.unused}>0 JP (Kosong)</Badge>
        )}
      </td>
      <td>
        <Status {...props} fit={fit} target={target} />
      </td>
      <td>
        <select
          aria-label={`Tujuan ${entity.name}`}
          aria-invalid={isWrong}
          className="control truncate"
          value={choice.action === 'MATCH' ? (choice.target_id ?? '__CREATE__') : `__${choice.action}__`}
          onChange={(event) => pick(event.target.value)}
        >
          <Targets {...{ kind, entity, targets }} />
        </select>
        {fit && target && (
          <p className="mt-1 flex flex-wrap gap-x-3 text-xs text-muted">
            <span>Tingkat: {target.tingkat ? romanGrade(target.tingkat) : (fit.otherGrade ?? '-')}</span>
            <span>Konsentrasi: {(majorName(target) || 'Umum') + inactive(target)}</span>
          </p>
        )}
        {choice.action === 'UNIT_OF_PARENT' && (
          <div className="mt-2 grid gap-2">
            <FieldFrame label="Mapel Induk Dapodik:">
              <Select
                options={[
                  { value: '', label: '-- Pilih Mapel Induk --' },
                  ...targets.map(({ id, name }) => ({ value: id, label: name })),
                ]}
                value={choice.parent_mapel_id}
                onChange={(id) => onChoose(unitOf(id || null, unitName))}
              />
            </FieldFrame>
            <AppInput
              label="Nama Unit / Sub-Materi:"
              placeholder="Misal: CNC, Bubut, Kelistrikan"
              value={unitName}
              onChange={(event) => onChoose(unitOf(choice.parent_mapel_id, event.target.value))}
            />
          </div>
        )}
      </td>
    </tr>
  )
}

/**
 * Grade and major are tested independently, so a target that fitOf flags for both raises two
 * toasts. The longer text about the major stays a second longer, 6 against 5.
 */
function warnOfMisfit(entity: AscEntity, target: AscTarget) {
  const fit = fitOf(entity, target)
  const [from, to] = [`Kelas XML "${entity.name}"`, `"${targetName(target)}"`]
  if (fit.isOtherGrade) {
    const text = `${from} (${fit.grade}) tidak boleh dipetakan ke ${to} (${fit.otherGrade}).`
    toast.error(`⚠️ Peringatan Tingkat Berbeda!\n${text}`, { duration: 5000 })
  }
  if (fit.isOtherMajor) {
    const text = `${from} (${fit.code}) diarahkan ke ${to} (${majorName(target) || 'Lain'}). Pastikan jurusan sesuai!`
    toast.error(`⚠️ Peringatan Konsentrasi Keahlian!\n${text}`, { duration: 6000 })
  }
}

/**
 * Warns when more than one target shares the class name, as the name alone then does not settle
 * the match. Two namesakes with codes A and B give "Terdapat 2 Jurusan di DB (A, B)"; a single
 * namesake adds no note. One without a major is listed as "Umum".
 */
function ClassNotes({ entity, targets, fit }: Subject & { fit: Fit }) {
  const namesakes = namesakesOf(entity, targets).map(
    (one) => (one.jurusan_kode || one.jurusan_nama || 'Umum') + inactive(one),
  )
  return (
    <>
      {fit.grade && <Badge>Tingkat {fit.grade}</Badge>}
      {fit.code && <p className="text-xs text-muted">Konsentrasi: {fit.code}</p>}
      {namesakes.length > 1 && (
        <p className="text-xs text-warning-ink">
          {`Terdapat ${namesakes.length} Jurusan di DB (${namesakes.join(', ')}). Pastikan memilih yang sesuai periode ini.`}
        </p>
      )}
    </>
  )
}

const say = (colour: string, text: ReactNode) => <p className={`text-xs font-medium ${colour}`}>{text}</p>

/**
 * The first case that applies wins, so the order matters: an ignored row or a unit shows no
 * mismatch, and a wrong grade hides a wrong major. The optional access on fit lets teachers and
 * subjects skip both mismatch cases.
 */
function Status({ kind, entity, choice, fit, target }: Props & { fit?: Fit; target?: AscTarget }) {
  if (choice.action === 'IGNORE') return say('text-muted', '🚫 Diabaikan (Jangan Impor)')
  if (choice.action === 'UNIT_OF_PARENT') return say('text-info-ink', '🔗 Unit dari Mapel Induk Dapodik')
  if (fit?.isOtherGrade) return say('text-danger-ink', `⛔ SALAH TINGKAT: ${fit.grade} ➔ ${fit.otherGrade}`)
  if (fit?.isOtherMajor) {
    return say(
      'text-danger-ink',
      `⛔ BEDA JURUSAN: ${fit.code} ➔ ${target?.jurusan_kode || target?.jurusan_nama || 'Lain'}`,
    )
  }
  if (entity.match_status !== 'EXACT_MATCH')
    return say('text-warning-ink', `+ ${mappingTexts[kind].record} Baru (Auto Create)`)
  return say(
    'text-success-ink',
    <>
      ✓ Cocok di DB Master
      {fit ? <span className="block">{entity.matched_db_name}</span> : ` (${entity.matched_db_name})`}
    </>,
  )
}

/**
 * Joins the parts without separators, so each part brings its own spaces. A target "X 1" of major
 * A with 32 active students and another major than the entity reads "⚠️ [BEDA JURUSAN] X 1 - A •
 * 32 Siswa". A count of 0 is left out, and a wrong grade takes the place of the major mark.
 */
function classLabel(entity: AscEntity, target: AscTarget) {
  const { isOtherGrade, isOtherMajor } = fitOf(entity, target)
  return [
    isOtherGrade ? '⚠️ [BEDA TINGKAT] ' : isOtherMajor ? '⚠️ [BEDA JURUSAN] ' : '',
    targetName(target),
    majorName(target) ? ` - ${majorName(target)}` : '',
    target.total_siswa_aktif ? ` • ${target.total_siswa_aktif} Siswa` : '',
    inactive(target),
  ].join('')
}

/** A hundred teachers are offered to a hundred rows: drawn once, not at every choice. */
const Targets = memo(function Targets({ kind, entity, targets }: Subject) {
  // memo compares props by reference, so the saving depends on the parent passing the same entity
  // and targets objects between renders. Adding choice to these props would defeat it.
  const { noun, record, group } = mappingTexts[kind]
  // False for teachers and subjects, so the major is mentioned in the "create" option for classes
  // alone, and there only if majorOf finds one.
  const code = kind === 'classes' && majorOf(entity)
  return (
    <>
      <option value="__IGNORE__">{`🚫 Abaikan / Jangan Impor ${noun} Ini`}</option>
      <option value="__CREATE__">{`➕ Buat ${record} Baru "${entity.name}"${code ? ` (Jurusan ${code})` : ''}`}</option>
      {kind === 'subjects' && (
        <option value="__UNIT_OF_PARENT__">🔗 Petakan sebagai Unit dari Mapel Induk (Kolaborasi)</option>
      )}
      <optgroup label={group}>
        {targets.map((target) => (
          <option key={target.id} value={target.id}>
            {kind === 'classes' ? classLabel(entity, target) : target.name}
          </option>
        ))}
      </optgroup>
    </>
  )
})
