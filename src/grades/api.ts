import { p5Api } from '@/grades/p5/api'
import { remedialApi } from '@/grades/remedial/api'
import { stagingApi } from '@/grades/sheet-import/api'
import { ukkApi } from '@/internship/competency-exam/api'

import { nilaiApi } from './nilaiApi'
import { reportApi } from './reportApi'

/** Everything about grades and report cards. Reads give the cleaned record, files a `Blob`; a refusal throws. */
export const raporApi = { ...nilaiApi, ...reportApi, ...p5Api, ...remedialApi, ...stagingApi, ...ukkApi }
