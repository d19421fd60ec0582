/*
 * Checks how recognised bills become claim rows and display text. The fixtures imitate the
 * server's answer and pass through claimOf, canClaim, shownBills and copiedText, so the field
 * layouts are exercised along with the code. Tables of cases cover single expenses and dates, and
 * the last test walks through the layouts themselves. Nothing is mocked, and the fixtures are
 * shared but not changed.
 */
import { expect, test } from 'vitest'
import { dayjs } from '@/common/time'
import { canClaim, claimOf, copiedText, shownBills, timeOn, type Recognition } from './bills'
import { layouts } from './billLayouts'

/**
 * Rows are text counted from 1. Cells are joined by row number, not by position, so a shorter
 * column leaves its last rows without a value, which count as 0.
 */
const column = (...words: string[]) => words.map((word, index) => ({ row: String(index + 1), word }))
const read = (type: string, words_result: NonNullable<Recognition['jsonData']>['words_result']): Recognition => ({ type, jsonData: { words_result } })
const invoice = {
  CommodityName: column('螺栓', '螺栓', '垫片'),
  CommodityAmount: column('¥100.10', '-10.00', '1,000.00'),
  CommodityTax: column('13.01', '－1.30'),
}
const train = { starting_station: '杭州东', destination_station: '北京南', date: '2023年2月30日', time: '25:70', ticket_rates: '￥55.50元' }
const tools = ['飞机', '火车', '其他'].map((dictName, index) => ({ dictName, serialNumber: String(index) }))

test('a discount is taken off the goods above it, and a ticket adds its own row', () => {
  const claim = claimOf([read('vat_invoice', invoice), { jsonData: { error_msg: '未匹配' } }, read('train_ticket', train)], 'simple')
  // Row 1 is 100.10 + 13.01 = 113.11. Row 2 is -10.00 - 1.30 = -11.30, its full-width minus read
  // like a plain one, and lowers row 1 to 101.81. Row 3 has no tax. The failed photo adds nothing.
  expect(claim.reimDetailList).toEqual([
    { content: '螺栓', amount: 101.81 },
    { content: '垫片', amount: 1000 },
    { content: '杭州东至北京南火车', amount: 55.5 },
  ])
})

test('a travel claim takes the tickets alone, with a date that there is', () => {
  const bills = [
    read('other_ticket', [
      { type: 'vat_invoice', result: invoice },
      { type: 'train_ticket', result: train },
    ]),
  ]
  // The invoice has no trip and is dropped. Day 30 becomes 28, the last of February 2023, and hour
  // 25 becomes 23; outTime always shows full hours.
  expect(claimOf(bills, 'businessTrip', tools).reimDetailList).toEqual([
    {
      ...{ outMonth: 2, outDay: 28, outHour: 23, outTime: '2-28 23:00', outPlace: '杭州东', arrivePlace: '北京南' },
      ...{ trafficToolCode: '1', trafficTool: '火车', trafficAmount: 55.5 },
    },
  ])
  expect(canClaim([read('vat_invoice', invoice)], 'businessTrip')).toBe(false)
})

// Amounts in Chinese numerals hold no digits and give 0. The empty Fare still wins over Amount, so
// the bus ticket gives 0 too.
test.each([
  ['quota_invoice', { invoice_rate: '贰拾元整' }, { amount: 0 }],
  ['bus_ticket', { ExitStation: '绍兴', ArrivalStation: '宁波', Fare: '', Amount: '30' }, { content: '绍兴至宁波汽车', amount: 0 }],
  ['ferry_ticket', { ExitStation: '舟山', ArrivalStation: '宁波', Amount: 42 }, { content: '舟山至宁波船票', amount: 42 }],
  ['motor_vehicle_invoice', { 'car-model': '皮卡', 'price-tax-small': '88000' }, { content: '皮卡汽车购买', amount: 88000 }],
])('the expense of a %s', (type, fields, expense) => {
  expect(claimOf([read(type, fields)], 'simple').reimDetailList).toEqual([expense])
})

test("an itinerary's first trip says when it began; a means of transport that the server doesn't know is another", () => {
  const trip = (date: string, time: string) => ({ pickup_date: { word: date }, pickup_time: { word: time }, fare: { word: '9' } })
  const bill = read('taxi_online_ticket', { total_fare: '60.00', items: [trip('2024-03-05', '08:30'), trip('2024-03-06', '09:00')] } as never)
  // No tool's name contains 网约车, so the entry with 其他 is taken.
  expect(claimOf([bill], 'businessTrip', tools).reimDetailList).toEqual([
    { outMonth: 3, outDay: 5, outHour: 8, outTime: '3-5 8:00', trafficToolCode: '2', trafficTool: '其他', trafficAmount: 60 },
  ])
  expect(copiedText(shownBills(bill), false)).toBe(
    '总金额  60.00\n行程1\n上车时间  08:30\n上车日期  2024-03-05\n金额  9\n行程2\n上车时间  09:00\n上车日期  2024-03-06\n金额  9\n',
  )
})

test('bills that say nothing are left out of the numbering', () => {
  const bills = shownBills(
    read('other_ticket', [
      { type: 'vat_invoice', result: {} },
      { type: 'shopping_receipt', result: { total: '5' } },
      { type: 'quota_invoice', result: { invoice_rate_in_figure: 0, invoice_rate_lowercase: '' } },
    ]),
  )
  // The receipt has no layout and is filtered out before numbering, so the third bill gets number
  // 2.
  expect(copiedText(bills, true)).toMatch(/^1、增值税发票\n[^]*\n2、定额发票\n$/)
})

test.each([
  ['2024-05-06 08:30', '2024-05-06 08:30'],
  ['20240506', '2024-05-06 00:00'],
  ['2024/5/6 8:05:30', '2024-05-06 08:05'],
  ['2024年13月6日  ', '2024-12-06 00:00'],
  [' ', dayjs().format('YYYY-MM-DD HH:mm')],
])('the time in %j', (text, time) => expect(timeOn(text).format('YYYY-MM-DD HH:mm')).toBe(time))

test('what a claim takes from a bill is on the bill', () => {
  for (const type of Object.keys(layouts)) {
    // One value serves as date, number and text alike. Tables and lists are skipped, so bills
    // claimed by their goods yield no rows here.
    const fields = Object.fromEntries(
      layouts[type]!.flatMap((section) =>
        section.isTable || section.list ? [] : Object.values(section.fields).map((props) => [props.split('|')[0]!, '20240102']),
      ),
    )
    const rows = JSON.stringify([claimOf([read(type, fields)], 'simple'), claimOf([read(type, fields)], 'businessTrip', tools)])
    // A label in kinds that its layout lacks would leave a gap: content starting with 至 or a bare
    // suffix, an empty text, or an amount of 0.
    expect(rows).not.toMatch(/"(至|"|汽车购买|二手)|"amount":0/)
  }
})
