/*
 * Wraps the deleting and claiming calls in `useWrite`, giving each its messages and the kinds of
 * data it affects. All three name `documentKinds`; claiming adds `perangkat-library`, since it
 * concerns the library as well.
 */
import { useWrite, type Kind } from '@/core/cache'
import { kurikulumApi } from '@/curriculum/api'

/** A teacher's evaluation counts the approved documents. */
export const documentKinds: Kind[] = ['perangkat-ajar', 'evaluasi-kinerja-guru']

export const useDeletePerangkat = () =>
  useWrite(({ id }: { id: string }) => kurikulumApi.deletePerangkatAjar(id), documentKinds, {
    done: 'Dokumen perangkat ajar berhasil dihapus',
    failed: 'Gagal menghapus dokumen',
  })

export const useBulkDeletePerangkat = () =>
  useWrite(kurikulumApi.bulkDeletePerangkatAjar, documentKinds, {
    // The message in the answer comes first, and the fixed text stands in when that is empty or
    // absent.
    done: ({ message }) => message || 'Dokumen perangkat ajar terpilih berhasil dihapus',
    failed: 'Gagal menghapus dokumen terpilih',
  })

export const useClaimTemplate = () =>
  useWrite(kurikulumApi.claimLibraryTemplate, [...documentKinds, 'perangkat-library'], {
    done: 'Template nasional berhasil diklaim dan diadopsi!',
    failed: 'Gagal mengklaim template',
  })
