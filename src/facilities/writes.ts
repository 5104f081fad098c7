/*
 * Gathers the hooks that change assets, their categories and locations, the catalogue, loans and
 * repairs. Each one gives useWrite a call to sarprasApi, the kind of record it changes and the
 * words to show afterwards. Lending at once is the exception: it chains several calls and reports
 * its own success or half-success.
 */
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import type { Payload } from '@/core/records'
import { errorText, Failure } from '@/core/request'
import { toastWarning } from '@/core/toasts'

import { sarprasApi, type LoanMove, type LoanRequest, type Named } from './api'
import type { Asset, CatalogItem } from './rules'

/** The server's own words, else these. */
const said =
  (text: string) =>
  ({ message }: { message?: string }) =>
    message || text

type Row = { id: string }

/**
 * With an id the asset is updated, without one it is created. The same condition picks the words,
 * so the two cannot disagree.
 */
export const useSaveAsset = (id?: string) =>
  useWrite(
    (asset: Payload<Asset>) => (id ? sarprasApi.updateAsset(id, asset) : sarprasApi.createAsset(asset)),
    ['sarpras-assets'],
    { done: said(id ? 'Aset berhasil diperbarui' : 'Aset berhasil ditambahkan') },
  )

export const useDeleteAsset = () =>
  useWrite(({ id }: Row) => sarprasApi.deleteAsset(id), ['sarpras-assets'], {
    done: said('Aset berhasil dihapus'),
    failed: 'Gagal menghapus aset',
  })

export const useImportAssets = () =>
  useWrite(
    (file: File) => {
      // The file is sent as form data, under the field name "file".
      const form = new FormData()
      form.append('file', file)
      return sarprasApi.importAssets(form)
    },
    ['sarpras-assets'],
    { done: said('Import berhasil'), failed: 'Gagal melakukan import' },
  )

/**
 * Ties each list to its words, its kind of record and its two calls, so the hooks below need no
 * branches. Locations are kept under the kind "ruangan".
 */
const masterLists = {
  category: {
    name: 'Kategori',
    kind: 'sarpras-categories',
    create: sarprasApi.createCategory,
    remove: sarprasApi.deleteCategory,
  },
  location: { name: 'Lokasi', kind: 'ruangan', create: sarprasApi.createLocation, remove: sarprasApi.deleteLocation },
} as const

export type MasterList = keyof typeof masterLists

/**
 * The words are put together from the list's name, as in "Kategori berhasil ditambahkan".
 */
export function useAddToList(type: MasterList) {
  const { name, kind, create } = masterLists[type]
  return useWrite((entry: Named) => create(entry), [kind], {
    done: `${name} berhasil ditambahkan`,
    failed: 'Gagal menyimpan',
  })
}

export function useRemoveFromList(type: MasterList) {
  const { name, kind, remove } = masterLists[type]
  return useWrite(({ id }: Row) => remove(id), [kind], { done: `${name} berhasil dihapus`, failed: 'Gagal menghapus' })
}

export const useSaveCatalogItem = (id?: string) =>
  useWrite(
    (item: Payload<CatalogItem>) => (id ? sarprasApi.updateCatalogItem(id, item) : sarprasApi.createCatalogItem(item)),
    ['sarpras-catalog'],
    { done: said(id ? 'Item katalog berhasil diperbarui' : 'Item katalog berhasil ditambahkan') },
  )

export const useDeleteCatalogItem = () =>
  useWrite(({ id }: Row) => sarprasApi.deleteCatalogItem(id), ['sarpras-catalog'], {
    done: said('Item katalog berhasil dihapus'),
    failed: 'Gagal menghapus item katalog',
  })

export const useRequestLoan = () =>
  useWrite(sarprasApi.requestLoan, ['sarpras-loans'], {
    done: said('Permohonan peminjaman berhasil dikirim'),
    failed: 'Gagal mengirim permohonan',
  })

/**
 * The loan is fixed when the hook is called, the move when it is carried out, so one hook serves
 * every step of the same loan.
 */
export const useMoveLoan = (id: string) =>
  useWrite((move: LoanMove) => sarprasApi.updateLoanStatus(id, move), ['sarpras-loans'], {
    done: said('Status berhasil diperbarui'),
    failed: 'Gagal memperbarui status',
  })

export const useCreateRepair = () =>
  useWrite(sarprasApi.createRepair, ['sarpras-repairs'], { done: said('Data perbaikan berhasil dibuat') })

/**
 * The outcome is fixed by the hook and the repair is given later. PROSES is not accepted, so a
 * repair cannot be reopened this way.
 */
export const useCloseRepair = (status: 'SELESAI' | 'BATAL') =>
  useWrite(({ id }: Row) => sarprasApi.updateRepair(id, { status }), ['sarpras-repairs'], {
    done: said('Status perbaikan berhasil diperbarui'),
    failed: 'Gagal memperbarui status perbaikan',
  })

/** The answer to a request need not tell its id. Of two that wait, one is somebody else's. */
async function findFiled(asset_id: string) {
  const [found, another] = (await sarprasApi.getLoans({ asset_id, status: 'PENDING', limit: 5 })).rows
  // None found or more than one both end here. The caller catches this and puts the text into its
  // warning.
  if (!found || another) throw new Failure('Lanjutkan dari daftarnya.')
  return found.id
}

/** At the counter a loan is asked for, approved and handed over in one go. */
export const useLendAtOnce = () =>
  useWrite(
    async (request: LoanRequest) => {
      // Stands outside the try: if the request itself fails, the write fails and the words under
      // "failed" apply. Errors from the later steps are caught instead.
      const { data } = await sarprasApi.requestLoan(request)
      try {
        const id = data?.id ?? (await findFiled(request.asset_id))
        // Approval comes before the handover. If only the second call fails, the loan stays
        // APPROVED, which by holdsUnit still keeps its unit.
        await sarprasApi.updateLoanStatus(id, { status: 'APPROVED' })
        await sarprasApi.updateLoanStatus(id, { status: 'ACTIVE' })
        // Said here and not through "done", because a caught error also lets the write end
        // normally, and success would then be announced beside the warning.
        toast.success('Barang berhasil dipinjamkan')
      } catch (error) {
        // The loan exists: another try would file a second one.
        toastWarning(
          `Permohonan tercatat, tetapi barang belum diserahkan. ${errorText(error, 'Lanjutkan dari daftarnya.')}`,
        )
      }
    },
    ['sarpras-loans'],
    { failed: 'Gagal mengirim permohonan' },
  )
