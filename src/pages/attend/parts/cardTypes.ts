/** The clocks of a day. Groups with two a day have the first and the last. */
export const cardTypes = [
  { value: 'on_am', label: '上午上班卡' },
  { value: 'off_am', label: '上午下班卡' },
  { value: 'on_pm', label: '下午上班卡' },
  { value: 'off_pm', label: '下午下班卡' },
]
