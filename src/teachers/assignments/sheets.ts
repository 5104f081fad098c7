import type { ExportColumn } from '@/print/xlsx/export.utils'

import type { Loads } from './GuruMapelCells'
import { activeUnits, judgeLoad, type GuruMapel, type UnitPengajaran } from './rules'

/** As the import reads it: `Basis Data: Maya Sari Dewi, S.Kom. (8 JP, Sumatif 2)` */
const unitCell = ({ nama_unit, Guru, jp_alokasi, target_sumatif_slot }: UnitPengajaran) => {
  const slot = target_sumatif_slot?.replace('sumatif_', ', Sumatif ') ?? ''
  return `${nama_unit}: ${Guru?.nama_guru ?? '-'} (${jp_alokasi} JP${slot})`
}

export const exportColumns = (loads: Loads | undefined): ExportColumn<GuruMapel>[] => [
  { header: 'Nama Guru', accessor: ({ Guru }) => Guru?.nama_guru ?? '-', width: 35 },
  { header: 'NIP', accessor: ({ Guru }) => Guru?.nip || '-', width: 20 },
  { header: 'Mata Pelajaran', accessor: ({ Mapel }) => Mapel?.nama_mapel ?? '-', width: 40 },
  { header: 'Kode Mapel', accessor: ({ Mapel }) => Mapel?.kode_mapel || '-', width: 14 },
  // Named as the import names them: a list goes into the next semester as it came out. Without either it is for all.
  { header: 'Kelas', accessor: ({ Kelas }) => Kelas?.nama_kelas ?? '', width: 18 },
  { header: 'Jurusan', accessor: ({ Jurusan }) => Jurusan?.nama ?? '', width: 30 },
  { header: 'JP per Minggu', accessor: ({ total_jam }) => total_jam ?? '', width: 14 },
  { header: 'Unit Pengajaran', accessor: (row) => activeUnits(row).map(unitCell).join('; ') || '-', width: 40 },
  {
    header: 'Beban (JP)',
    accessor: ({ guru_id, Guru }) => (loads ? judgeLoad(loads.get(guru_id), Guru).total : '-'),
    width: 12,
  },
  {
    header: 'Maksimal (JP)',
    accessor: ({ guru_id, Guru }) => judgeLoad(loads?.get(guru_id), Guru).max,
    width: 14,
  },
]
