// Common services
export const uploadUrl = '/fileInfo/upload'
export const sysDictList = '/sysDict/sysDictList'
export const queryDictTree = '/sysDict/queryDictTree'
/**
 * This list lies under /plat/dict, apart from the two under /sysDict above.
 */
export const platDictList = '/plat/dict/dict/list'
export const listByBusinessIdAndTableName = '/task/listByBusinessIdAndTableName'
