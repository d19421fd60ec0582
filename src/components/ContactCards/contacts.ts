/** Somebody to talk to at a client or supplier. */
export interface Contact {
  name: string
  phone: string
  email?: string
  job?: string
  remark?: string
}

export const newContact = (): Contact => ({ name: '', phone: '', email: '', job: '', remark: '' })
