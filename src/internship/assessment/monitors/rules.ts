/** A major's head of programme, and how to reach them. */
export type KaprogEntry = Partial<
  Record<`jurusan_${'id' | 'nama' | 'singkatan'}` | `kaprog_${'nama' | 'foto' | 'phone' | 'guru_id'}`, string | null>
>
