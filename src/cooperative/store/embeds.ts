import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

export { ReceiptModal, SalesHistoryTable } from '@/cooperative/store/receipts/embeds'

type Section = ComponentType<{ hideLayout?: boolean }>

export const POS: Section = MissingModule
export const Products: Section = MissingModule
export const Suppliers: Section = MissingModule
export const SalesReportPage: Section = MissingModule
export const LaporanInventori: Section = MissingModule
export const PPOB: Section = MissingModule
/** With `own` it shows the user's own points and vouchers, also to an officer. */
export const Vouchers: ComponentType<{ hideLayout?: boolean; own?: boolean }> = MissingModule
