/*
 * Gathers the links of the sheets to stage and hands them to onIngest, in one or two stages. A
 * single sheet link goes straight out after a check of its form. A folder link is scanned first,
 * and the result is held in found, whose presence switches the modal from the link form to the
 * file list. There the user ticks files and may tie each to a class before the chosen links are
 * sent. The modal does not close itself after ingesting; that is left to the parent.
 */
import clsx from 'clsx'
import { FileSpreadsheet } from 'lucide-react'
import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { useKelasOptions } from '@/academic/classes/queries'
import { driveHost, sheetsHost } from '@/core/installation'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { openOnTap } from '@/ui/data/tap'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { Badge } from '@/ui/feedback/Badge'

import { type StagingIngest } from './records'
import { folderLinkFault, isLikelyRaporClassFile, judgeScan, sheetLinkFault, type StagingScanFile } from './scan'
import { useScanFolder } from './writes'

type Props = { isIngesting: boolean; onIngest: (links: StagingIngest) => void; onClose: () => void }
/**
 * selected and classByUrl are both keyed by file url, so the urls must be distinct within a scan.
 * A class may stay recorded for a file that is no longer selected.
 */
type Scan = { files: StagingScanFile[]; selected: string[]; classByUrl: Record<string, string> }

const ways = [
  { id: 'folder', label: 'Folder Google Drive' },
  { id: 'single', label: 'File Google Sheet' },
] as const

const title = 'Tarik Lembar Nilai'

/** Finds the sheets to stage: one by its link, or those of a folder. */
export default function RaporStagingFetchModal({ isIngesting, onIngest, onClose }: Props) {
  const [way, setWay] = useState<'folder' | 'single'>('folder')
  // Each way keeps its own text, so switching tabs back and forth loses nothing typed.
  const [links, setLinks] = useState({ folder: '', single: '' })
  const [found, setFound] = useState<Scan>()
  // The scan result is matched against these classes, which is why the folder button is disabled
  // while they load: an early scan would have no classes to map to. A single link needs none and
  // is not held up.
  const { rawList: classes, isLoading } = useKelasOptions()
  const scan = useScanFolder()
  // The first argument turns true once a scan is held, because ticks and class choices could then
  // be lost. The link form closes directly, without the guard.
  const guard = useDiscardGuard(!!found, isIngesting)

  function submit(event: FormEvent) {
    event.preventDefault()
    const link = links[way].trim()
    // The tab picks the checker, which is then called on the trimmed link. A returned text is the
    // reason for refusal; nothing is sent in that case.
    const fault = (way === 'folder' ? folderLinkFault : sheetLinkFault)(link)
    if (fault) return void toast.error(fault)
    // An empty class map leaves the class open, just as the automatic option does in the folder
    // list.
    if (way === 'single') return onIngest({ urls: [link], kelas_by_url: {} })
    scan.mutate([link], {
      onSuccess: ({ files, errors }) => {
        // Scan errors are reported even when other files were found, so a partly readable folder
        // still leads on to the list.
        for (const { error } of errors) toast.error(error, { duration: 7000 })
        if (!files.length) return void toast.error('Tidak ditemukan berkas Google Sheet di dalam folder tersebut.')
        // judgeScan supplies the message and the starting choice. The message is split off, and
        // the rest, the selected urls and the class map, is stored beside the files.
        const { text, ...choice } = judgeScan(
          files,
          classes.map(({ id, nama_kelas }) => ({ value: id, nama_kelas })),
        )
        // Reached only with at least one file, so the list stage never has to deal with an empty
        // scan.
        setFound({ files, ...choice })
        toast.success(text)
      },
    })
  }

  // This early return must stay below the hooks above, since React needs them called in the same
  // order on both stages.
  if (!found) {
    const isFolder = way === 'folder'
    return (
      <Modal title={title} size="xl" onClose={onClose}>
        <form className="grid gap-3" onSubmit={submit}>
          <TabSwitcher aria-label="Sumber berkas" options={ways} activeTab={way} onChange={setWay} />
          <AppInput
            label={isFolder ? 'Tautan folder' : 'Tautan Google Sheet'}
            inputMode="url"
            placeholder={
              isFolder ? `https://${driveHost}/drive/folders/...` : `https://${sheetsHost}/spreadsheets/d/...`
            }
            value={links[way]}
            onChange={(event) => setLinks({ ...links, [way]: event.target.value })}
          />
          <p className="text-sm text-muted">Berkas harus dapat dibuka oleh siapa pun yang memiliki tautannya.</p>
          <ModalFooter>
            <AppButton variant="outline" onClick={onClose}>
              Batal
            </AppButton>
            <AppButton type="submit" disabled={isFolder && isLoading} isLoading={scan.isPending || isIngesting}>
              {isFolder ? 'Pindai Folder' : 'Tarik ke Wadah'}
            </AppButton>
          </ModalFooter>
        </form>
      </Modal>
    )
  }

  const { files, selected, classByUrl } = found
  // Replaces the selection but keeps classByUrl, so a file unticked and ticked again gets its
  // class back.
  const select = (urls: string[]) => setFound({ ...found, selected: urls })
  // The empty value stands for automatic matching and is also what a file without an entry in
  // classByUrl shows.
  const options = [
    { value: '', label: '(Otomatis sesuai nama di file)' },
    ...classes.map(({ id, nama_kelas, Jurusan }) => ({
      value: id,
      label: Jurusan ? `${nama_kelas} (${Jurusan.nama})` : nama_kelas,
    })),
  ]
  // Drops automatic choices and files that are not ticked. With a mapped to k1, b to an empty id,
  // and c to k2 but unticked, only a with k1 is sent.
  const chosenClasses = Object.entries(classByUrl).filter(([url, id]) => id && selected.includes(url))
  // The top checkbox has three states: with 5 files, 0 selected gives unchecked, 2 gives
  // indeterminate and 5 gives checked. Turning it on selects all files, turning it off clears the
  // selection.
  return (
    <Modal title={title} size="4xl" onClose={() => guard(onClose)}>
      <Checkbox
        label={`Pilih semua (${selected.length} dari ${files.length})`}
        checked={selected.length > 0 && (selected.length === files.length || 'indeterminate')}
        onCheckedChange={(isOn) => select(isOn ? files.map(({ url }) => url) : [])}
      />
      <ul className="divide-y border-t">
        {files.map((file) => {
          const { url } = file
          const isSelected = selected.includes(url)
          // Serves both the row and its checkbox. A newly ticked url goes to the end, so the order
          // sent follows the ticking and not the list.
          const toggle = () => select(isSelected ? selected.filter((one) => one !== url) : [...selected, url])
          return (
            <li
              key={url}
              {...openOnTap(toggle)}
              className={clsx(
                'flex cursor-pointer flex-wrap items-center gap-x-3 gap-y-1 py-2',
                !isSelected && 'opacity-60',
              )}
            >
              <Checkbox aria-label={`Pilih ${file.title}`} checked={isSelected} onCheckedChange={toggle} />
              <FileName file={file} />
              <div className="w-64 max-sm:w-auto max-sm:min-w-0 max-sm:flex-1">
                {isSelected ? (
                  <Select
                    aria-label={`Petakan berkas ${file.title} ke kelas`}
                    className={clsx(classByUrl[url] && 'rounded-md ring-2 ring-pick-line')}
                    options={options}
                    value={classByUrl[url] ?? ''}
                    onChange={(id) => setFound({ ...found, classByUrl: { ...classByUrl, [url]: id } })}
                  />
                ) : (
                  '-'
                )}
              </div>
              <div className="w-20 text-sm">
                {!isSelected && <i className="text-muted">Dilewati</i>}
                {isSelected &&
                  (file.is_already_staged ? (
                    <Badge variant="info">🔄 Update</Badge>
                  ) : (
                    <Badge variant="success">✨ Baru</Badge>
                  ))}
              </div>
            </li>
          )
        })}
      </ul>
      <ModalFooter>
        <AppButton variant="outline" disabled={isIngesting} onClick={() => guard(() => setFound(undefined))}>
          Kembali
        </AppButton>
        <AppButton
          isLoading={isIngesting}
          onClick={() => onIngest({ urls: selected, kelas_by_url: Object.fromEntries(chosenClasses) })}
        >
          Tarik {selected.length} Berkas
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

function FileName({ file: { title: name, is_already_staged, staged_info } }: { file: StagingScanFile }) {
  const isReport = isLikelyRaporClassFile(name)
  // The name check comes first: a file that does not look like a class report stays amber even if
  // it is already staged, though it then carries both badges.
  const ink = !isReport ? 'text-amber-ink' : is_already_staged ? 'text-blue-ink' : 'text-green-ink'
  return (
    <div className="flex min-w-0 flex-[1_1_15rem] flex-wrap items-center gap-x-2 text-base">
      <FileSpreadsheet className={`size-4 shrink-0 ${ink}`} aria-hidden />
      <span className="font-medium wrap-anywhere">{name}</span>
      {!isReport && <Badge variant="warning">Non-Rapor</Badge>}
      {is_already_staged && <Badge variant="info">Sudah di Wadah ({staged_info?.nama_kelas ?? '-'})</Badge>}
    </div>
  )
}
