import { readFileSync } from 'node:fs'

/** The header's. */
export const blue = '#246aef'

/** The logo's sign: two buildings, whose middle is at 13.5, 16. */
export const sign = readFileSync('public/static/img/logo-white.svg', 'utf8').match(/<path d="([^"]+)"/)[1]

/** A blue square with the sign in its middle. It is as wide as this many units of the logo, of which the sign takes 21. */
export const signSquare = (size, units) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 ${units} ${units}">
  <rect width="${units}" height="${units}" fill="${blue}"/>
  <path transform="translate(${units / 2 - 13.5} ${units / 2 - 16})" fill="#fff" fill-rule="evenodd" d="${sign}"/>
</svg>
`
