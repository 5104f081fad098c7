/*
 * Wraps planning calls in write hooks with their Indonesian notices. A paper is built inside its
 * write, so an error while drawing it rejects just as a failed upload does.
 */
import { useWrite } from '@/core/cache'
import { kurikulumApi } from '@/curriculum/api'

import { importAtpTemplate, upsertAtp } from './api'

export const useSaveAtp = () => useWrite(upsertAtp, ['atp', 'sesi'], { done: 'Rencana ATP & TP berhasil disimpan! ✨' })

/**
 * The template is fixed when the hook is called; the owner arrives with each mutation.
 */
export const useImportAtpTemplate = (templateId: string) =>
  useWrite((owner: { guru_id: string; mapel_id: string }) => importAtpTemplate(templateId, owner), ['atp'], {
    done: 'Template berhasil diimpor sebagai ATP Anda.',
  })

/** Draws a document and files it in the repository. */
export const useFilePaper = (kind: string) =>
  useWrite(
    async (build: () => Promise<FormData>) => kurikulumApi.uploadPerangkatAjar(await build()),
    ['perangkat-ajar'],
    {
      done: `${kind} otomatis digenerate dari ATP & disimpan ke Perangkat Ajar!`,
      failed: `Gagal menyimpan ${kind}`,
    },
  )
