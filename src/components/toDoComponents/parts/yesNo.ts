/** How a flag reads; nothing, where it says neither. */
export const yesNo = (flag: unknown) => ({ '0': '否', '1': '是' })[String(flag)] ?? ''
