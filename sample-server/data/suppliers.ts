const admitted = { status: 1, flowStatus: 'over', endStatus: '1', inspectResult: '1', createBy: '云材广' }

export const suppliers = [
  ['恒远建材有限公司', '材料供应商', '钱多福'],
  ['杭州绿源再生资源回收有限公司', '废旧物资回收', '陆回收'],
  ['宁波港城机械租赁有限公司', '租赁供应商', ''],
].map(([supplierName, supplierType, name], index) => ({
  supplierId: `7753000000000000${index}`,
  supplierName,
  supplierType,
  supplierContactList: name ? [{ name, phone: `1395712000${index}` }] : [],
  ...admitted,
}))
