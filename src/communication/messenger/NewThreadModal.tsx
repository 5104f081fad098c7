/*
 * Lets a user write the first message of a private chat, an assignment to several people or a
 * broadcast to an audience. One draft and one list of picked members serve all the modes, so text
 * survives a change of tab; the mode decides which fields show, which are checked and how the
 * request is built. Submitting closes the dialog on success and then reports the new thread, while
 * a failure leaves everything in place with an alert.
 */
import { useQuery } from '@tanstack/react-query'
import { X } from 'lucide-react'
import { useId, useState } from 'react'

import { lengthProblem } from '@/communication/media/rules'
import { errorText } from '@/core/request'
import { useRights } from '@/core/rights'
import { useAuthStore } from '@/core/session'
import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { messengerQueries } from './queries'
import { AUDIENCES, CATEGORIES, newThreadRequest, PRIORITIES, type Member } from './rules'
import { useStartThread } from './writes'

type Mode = 'DIRECT' | 'DISPOSISI' | 'BROADCAST'

/**
 * The codes are the preselected choices and must exist among the words of their select. The type
 * of this object is also the type of the draft.
 */
const blank = { title: '', message: '', category: 'UMUM', priority: 'NORMAL', audience: 'ALL', isConfidential: false }

/** Begins a private chat, an assignment or a broadcast. */
export default function NewThreadModal({
  onClose,
  onCreated,
}: {
  onClose: () => void
  /**
   * Runs after onClose, and only if the answer carried an id.
   */
  onCreated: (threadId: string) => void
}) {
  const isStudent = useAuthStore(({ user }) => user?.role.name === 'SISWA')
  const may = useRights(
    { broadcast: 'communication.broadcast.send' },
    'isKepsek',
    'isKurikulum',
    'isKesiswaan',
    'isTUKepala',
  )
  const [mode, setMode] = useState<Mode>('DIRECT')
  const [draft, setDraft] = useState(blank)
  // Holds the picks of both modes with recipients, and may be longer than what a private chat
  // shows.
  const [picked, setPicked] = useState<Member[]>([])
  const start = useStartThread()
  // Only a message with more than white space counts as something to lose. A title or chosen
  // recipients alone do not.
  const guard = useDiscardGuard(!!draft.message.trim(), start.isPending)
  const edit = (change: Partial<typeof blank>) => setDraft({ ...draft, ...change })

  // A private chat is open to everyone. The tabs appear only once a second mode joins it, so a
  // student without the broadcast right sees none.
  const modes: { id: Mode; label: string }[] = [{ id: 'DIRECT', label: 'Chat Pribadi' }]
  if (!isStudent) modes.push({ id: 'DISPOSISI', label: 'Disposisi' })
  if (may.broadcast) modes.push({ id: 'BROADCAST', label: 'Siaran' })

  // A private chat takes the last pick. With A, B and C picked for an assignment, switching to the
  // private chat shows C, and switching back shows all three again, unless the pick was changed in
  // between: adding D there leaves D alone.
  const targets = mode === 'DIRECT' ? picked.slice(-1) : picked
  const [title, message] = [draft.title.trim(), draft.message.trim()]
  // The title is not checked in a private chat, where its field is hidden; otherwise an overlong
  // one typed under another tab would block sending with no visible reason.
  const problems = { title: mode === 'DIRECT' ? undefined : lengthProblem(title, 150), message: lengthProblem(message) }
  // A broadcast needs a title and a message but no recipients. An assignment needs a title and at
  // least one recipient, a private chat just the recipient; for these two the first message may
  // stay empty.
  const isComplete =
    (mode === 'DIRECT' || !!title) &&
    (mode === 'BROADCAST' ? !!message : targets.length > 0) &&
    !problems.title &&
    !problems.message

  function handleSubmit() {
    if (!isComplete) return
    const targetUserIds = targets.map(({ user_id }) => user_id)
    // A broadcast sends the trimmed texts and names an audience instead of people. The other modes
    // hand the draft as typed to newThreadRequest, with the ids of the visible targets rather than
    // of everything picked.
    const request =
      mode === 'BROADCAST'
        ? { title, message, audience: draft.audience }
        : newThreadRequest(mode, { ...draft, targetUserIds })
    // The dialog closes before the new thread is opened, so a parent that keeps both in one state
    // ends with the thread. The id can be missing, as an empty answer becomes an empty object.
    start.mutate(request, {
      onSuccess: ({ id }) => {
        onClose()
        if (id) onCreated(id)
      },
    })
  }

  // Closing and cancelling go through the guard, whereas a successful submit calls onClose
  // directly, since nothing is left to lose.
  return (
    <Modal title="Percakapan Baru" size="lg" closeLabel="Tutup" onClose={() => guard(onClose)}>
      <div className="grid grid-cols-1 gap-3.5">
        {modes.length > 1 && (
          <TabSwitcher aria-label="Jenis percakapan" options={modes} activeTab={mode} onChange={setMode} />
        )}
        {mode === 'BROADCAST' ? (
          <Choice
            label="Sasaran"
            words={AUDIENCES}
            value={draft.audience}
            onChange={(audience) => edit({ audience })}
          />
        ) : (
          <Recipients
            chosen={targets}
            onChange={(members) => setPicked(mode === 'DIRECT' ? members.slice(-1) : members)}
            offersCards={mode === 'DISPOSISI'}
          />
        )}
        {mode !== 'DIRECT' && (
          <AppInput
            label="Judul"
            required
            error={problems.title}
            value={draft.title}
            onChange={({ target }) => edit({ title: target.value })}
          />
        )}
        {mode === 'DISPOSISI' && (
          <div className="grid grid-cols-2 gap-3">
            <Choice
              label="Kategori"
              words={CATEGORIES}
              value={draft.category}
              onChange={(category) => edit({ category })}
            />
            <Choice
              label="Prioritas"
              words={PRIORITIES}
              value={draft.priority}
              onChange={(priority) => edit({ priority })}
            />
          </div>
        )}
        {mode === 'DISPOSISI' && draft.category === 'BK' && (
          <LabelledSwitch
            label="Tandai sebagai rahasia"
            checked={draft.isConfidential}
            onChange={(isConfidential) => edit({ isConfidential })}
          />
        )}
        <Textarea
          label={mode === 'BROADCAST' ? 'Isi siaran' : 'Pesan pertama'}
          required={mode === 'BROADCAST'}
          error={problems.message}
          value={draft.message}
          onChange={({ target }) => edit({ message: target.value })}
        />
        {start.isError && (
          <AppAlert variant="destructive">{errorText(start.error, 'Percakapan gagal dibuat.')}</AppAlert>
        )}
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={() => guard(onClose)}>
          Batal
        </AppButton>
        <AppButton disabled={!isComplete} isLoading={start.isPending} onClick={handleSubmit}>
          {mode === 'BROADCAST' ? 'Kirim Siaran' : 'Mulai Percakapan'}
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

/**
 * The words map each code to its visible label; value and onChange deal in codes.
 */
type ChoiceProps = { label: string; words: Record<string, string>; value: string; onChange: (code: string) => void }

function Choice({ label, words, ...select }: ChoiceProps) {
  // Ties the label to its control, and stays unique though several of these selects stand in one
  // dialog.
  const id = useId()
  return (
    <FieldFrame label={label} htmlFor={id}>
      <Select id={id} {...select} options={Object.entries(words).map(([value, word]) => ({ value, label: word }))} />
    </FieldFrame>
  )
}

type RecipientsProps = { chosen: Member[]; onChange: (members: Member[]) => void; offersCards: boolean }

/**
 * Collects members by name search or, where cards are offered, by student number or card. It keeps
 * only the search text itself; the chosen list belongs to the parent and changes through onChange.
 */
function Recipients({ chosen, onChange, offersCards }: RecipientsProps) {
  const id = useId()
  const [search, setSearch] = useState('')
  // The search text is part of the query, so typing asks the server rather than filtering a loaded
  // list.
  const found = useQuery(messengerQueries.members(search))
  const without = (userId: string) => chosen.filter(({ user_id }) => user_id !== userId)
  // Removing the member first prevents duplicates and moves a repeated pick to the end: adding A
  // to A, B gives B, A. The end matters because a private chat keeps the last one. An id no longer
  // among the results finds no member and changes nothing.
  const add = (member?: Member) => member && onChange([...without(member.user_id), member])
  // The select's value stays empty because it serves only to search and add; the picks appear as
  // chips below. A student without a user id is added under the student record's own id.
  return (
    <div className="grid grid-cols-1 gap-2">
      <FieldFrame label="Penerima" required htmlFor={id}>
        <SearchableSelect
          id={id}
          value=""
          placeholder="Cari nama guru, staf, atau siswa"
          searchPlaceholder="Ketik nama..."
          emptyMessage="Anggota tidak ditemukan"
          options={found.data?.map(({ user_id, name, role_label }) => ({
            value: user_id,
            label: role_label ? `${name} (${role_label})` : name,
          }))}
          isLoading={found.isLoading}
          isError={found.isError}
          refetch={found.refetch}
          onSearch={setSearch}
          onValueChange={(userId) => add(found.data?.find(({ user_id }) => user_id === userId))}
        />
      </FieldFrame>
      {offersCards && (
        <SmartStudentPicker
          aria-label="Tambah siswa dengan NIS atau kartu"
          placeholder="Atau cari siswa dengan NIS atau kartu"
          onSelect={(siswa) => add({ user_id: siswa.user_id || siswa.id, name: siswa.nama_siswa })}
        />
      )}
      <ul className="flex flex-wrap gap-1.5 empty:hidden">
        {chosen.map(({ user_id, name }) => (
          <li key={user_id} className="flex items-center rounded-md bg-pick-soft pl-2 text-sm text-pick-ink">
            {name}
            <IconButton small label={`Hapus ${name}`} icon={X} isOnce onClick={() => onChange(without(user_id))} />
          </li>
        ))}
      </ul>
    </div>
  )
}
