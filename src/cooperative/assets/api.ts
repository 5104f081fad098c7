/*
 * Carries the asset register's calls to the server: the usual record calls, plus reading and
 * booking a month's depreciation.
 */
import type { Month } from '@/cooperative/accounting/api'
import { dayOf, fill, getRecord, recordApi } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { CoopAsset, DepreciationStatus } from './rules'

const path = '/cooperative/assets'

/**
 * Fills the gaps in records from the server and is the base of the form's blank values.
 */
export const blankAsset: Omit<CoopAsset, 'id'> = {
  code: '',
  name: '',
  category: 'EQUIPMENT',
  location: '',
  purchaseDate: '',
  purchasePrice: 0,
  condition: 'GOOD',
  status: 'IN_USE',
  usefulLifeMonths: 48,
  salvageValue: 0,
  serialNumber: '',
  picName: '',
  notes: '',
  fundingSource: 'CASH',
  postToLedger: false,
  accumulatedDepreciation: NaN, // unless it is told
}

export const coopAssetApi = {
  ...recordApi<CoopAsset>(path, {
    wholeLimit: 500,
    // The corrected fields must follow the spread to replace the raw ones. A price sent as the
    // text `1500000` becomes a number, and null or unreadable text becomes 0.
    clean: (raw) => ({
      ...fill(raw, blankAsset),
      purchaseDate: dayOf(raw.purchaseDate),
      purchasePrice: Number(raw.purchasePrice) || 0,
      salvageValue: Number(raw.salvageValue) || 0,
    }),
  }),
  depreciationStatus: (params: Month) => getRecord<DepreciationStatus>(`${path}/depreciation`, { params }),
  depreciate: (data: Month) => apiRequest('post', `${path}/depreciation`, { data }),
}
