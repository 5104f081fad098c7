/*
 * Makes the PDF of room assets. The drawing code and the assets are loaded side by side, then the
 * assets go on as a map from class id to list.
 */
import { logger } from '@/core/logger'
import { chosenClasses, type GenerationRequest, type PdfGenerator } from '@/documents/rules'
import { sarprasApi } from '@/facilities/api'

/** One list for each chosen class's room. */
export const printRoomInventory: PdfGenerator = async (request, options) => {
  const { selectedPrintType: printType, classes, students: _students, gurus: _gurus, ...school } = request
  // The catch belongs to the second promise alone, so a failed read does not reject the pair: the
  // PDF is still made, with an empty map.
  const [{ generateCetakBerkasPdf }, assetsMap] = await Promise.all([
    import('@/print/pdf/cetakBerkas'),
    assetsByRoom(request).catch((error: unknown) => {
      logger.error('Failed to fetch sarpras assets:', error)
      options.onMissing('daftar aset')
      return {}
    }),
  ])
  return generateCetakBerkasPdf(
    { ...school, module: 'sarpras', printType, filterData: { assetsMap, classes } },
    options,
  )
}

async function assetsByRoom({ selectedClassId: choice, classes }: GenerationRequest) {
  if (!choice) return {}
  if (!choice.startsWith('all')) return { [choice]: await sarprasApi.getAllAssets({ location_id: choice, limit: 100 }) }
  // One read serves all the chosen classes, and a class without assets still gets an empty list.
  const assets = await sarprasApi.getAllAssets({ limit: 1000 })
  return Object.fromEntries(
    chosenClasses(classes, choice).map(({ id }) => [id, assets.filter(({ location_id }) => location_id === id)]),
  )
}
