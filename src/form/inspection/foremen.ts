import type { TeamUser } from '@/common/dictionaries'

/**
 * Somebody of a team as the picker of people takes him. That tells people by their ids: a foreman has one in each of his teams,
 * and who has no account goes by his name.
 */
export const foreman = ({ userId, name, supplierId = '', ...more }: TeamUser) => ({
  ...more,
  supplierId,
  supplierLeaderId: userId,
  supplierLeaderName: name,
  nickName: name,
  userId: `${userId || name} ${supplierId}`,
})
