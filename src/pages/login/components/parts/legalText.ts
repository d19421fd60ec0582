import { settings } from '@/settings'

/** In a text, `**` stands around what is stressed, and a web address is a link. */
export interface LegalText {
  /** In the page's header. */
  name: string
  title: string
  version: string
  changed: string
  /** Introduces the links to the numbered sections. */
  contents?: string
  sections: readonly Section[]
}

interface Section {
  title: string
  body: readonly Block[]
}

/** A paragraph, a list, a heading or a table. */
type Block = string | readonly string[] | { heading: string } | { table: readonly (readonly string[])[]; widths: readonly number[] }

const given = { ...settings.operator }
const missing = '请向您所在单位的系统管理员索取'

/** Who answers for the app, and how to be reached. */
export const operator = {
  name: given.name || '本系统的运营单位',
  address: given.address || missing,
  phone: given.phone || missing,
  email: given.email || missing,
}
