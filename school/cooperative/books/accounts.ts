import type { Family } from '../../engine/action.ts'
import { defaultChart } from '../chart.ts'

export const accounts: Family = { actions: [], seeds: { cakrawala: { 'cooperative/account': defaultChart } } }
