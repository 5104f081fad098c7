import type { PortalArticle, PortalWebConfig, PublicDocument } from '../../src/portal/school/rules.ts'

declare module '../engine/kinds.ts' {
  interface Kinds {
    /** One record, under the id `web`. */
    'portal/config': PortalWebConfig & { id: string }
    'portal/articles': PortalArticle & { is_published: boolean }
    'portal/documents': PublicDocument & { id: string }
    /** Graduation letters that were issued before the register of outgoing letters. */
    'portal/skl': Record<'id' | 'nomor_dokumen' | 'siswa_id' | 'tanggal_terbit', string>
    /** Its id is its code. An aspiration lies with the office as the incoming letter of the same id. */
    'portal/tickets': Record<'id' | 'nama_pemohon' | 'unit_tujuan' | 'created_at', string>
  }
}
