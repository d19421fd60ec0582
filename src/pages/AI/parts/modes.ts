/** What the user wants from the assistant. The placeholder says how to put it. */
export const modes = {
  quick: { name: '快速发起', icon: 'guide-o', placeholder: '告诉我你想做什么，例如：“我要请假”、“申请采购笔记本”' },
  fill: { name: '智能填单', icon: 'edit', placeholder: '告诉我具体信息，例如：“2号楼5方C30混凝土明天打柱子”、“预订明天北京飞上海9点航班经济舱”' },
  hazard: { name: '隐患识图', icon: 'scan', placeholder: undefined },
  bill: { name: '票据识别', icon: 'balance-list-o', placeholder: '请选择需要识别的票据' },
} as const
export type Mode = keyof typeof modes

/** Bills that can be read from a photo, by the server's names. */
export const billKinds: Readonly<Record<string, string>> = {
  vat_invoice: '增值税发票识别',
  quota_invoice: '定额发票识别',
  train_ticket: '火车票识别',
  taxi_receipt: '出租车票识别',
  bus_ticket: '汽车票识别',
  other_ticket: '其他票据识别',
}

/** What is asked about a photo. */
export const hazardQuestion = '请帮我识别图片中的问题'
export const billQuestion = (kind: string) => `帮我识别${billKinds[kind]!.replace(/识别|其他/g, '')}中的信息`
