import type { DocumentVersion, OfficialDocument } from '../../src/office/archive/rules.ts'
import type { IssuedCertificate } from '../../src/office/certificates/rules.ts'
import type { BastIssueRequest, ClearancePosts, DknArchived, DknFilter } from '../../src/office/graduation/rules.ts'
import type { Rapat, RapatPeserta } from '../../src/office/meetings/rules.ts'
import type { SuratKeluarRecord, SuratMasuk, TemplateSurat } from '../../src/office/rules.ts'
import type { Optional, Stored } from '../engine/rows.ts'

declare module '../engine/kinds.ts' {
  interface Kinds {
    'correspondence/surat-masuk': Stored<SuratMasuk, 'judul' | 'status', Optional<{ penerima_disposisi_id: string }>>
    'correspondence/surat-keluar': Stored<
      SuratKeluarRecord,
      'nomor_surat' | 'status',
      Optional<Record<'created_by' | 'signed_by' | 'signed_at', string>>
    >
    'correspondence/template-surat': TemplateSurat
    /** Its id says which letter it is held for. */
    'correspondence/held-number': { id: string; nomor_surat: string }
    /** The last count that was given out in the year that is its id, and the counts of deleted letters. */
    'correspondence/counter': { id: string; last: number; deleted?: number[] }
    'correspondence/surat-keterangan': Required<IssuedCertificate>
    /** This and the handover have their student's id. */
    'correspondence/clearance': { id: string; siswa_id: string; pos_clearance: ClearancePosts }
    'correspondence/bast': BastIssueRequest & { id: string; petugas_nama: string }
    'correspondence/dkn': DknArchived & Optional<DknFilter> & { penandatangan_tambahan: object }
    'academic/rapat': Stored<Omit<Rapat, 'tenant_id' | 'stats' | 'peserta'>, 'judul_rapat' | 'status' | 'qr_token'>
    'academic/rapat-peserta': RapatPeserta & { rapat_id: string; orang_id?: string }
    documents: OfficialDocument & { is_active: boolean; created_by: string }
    /** Its file is the `berkas` of the same id. */
    'documents/version': DocumentVersion & { document_id: string; mime_type: string }
    /** Its id is the link's token. */
    'documents/link': Record<'id' | 'version_id' | 'user_id' | 'expires_at', string>
    'documents/activity': Record<'id' | 'document_id' | 'action' | 'actor_user_id' | 'created_at', string>
  }
}
