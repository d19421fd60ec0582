/*
 * Counts reinforcing bars on photos and keeps the results. Recognition only returns boxes and
 * stores nothing; a count is stored by a later request that brings its photo again. There are two
 * separate lists in memory, one for counts by themselves, grouped by day and round, and one for
 * counts that belong to a line of a delivery. Both use the same small helpers to find, remove and
 * group rows.
 */
import jpeg from 'jpeg-js'
import * as api from '@/api'
import { deliveries } from '../data/orders'
import { storeFile } from '../files'
import { area, day, ids, newId, now, page, Refusal, type Body } from '../kit'

/** Finds bright spots on a dark photo, as bar ends are: their boxes in its pixels. */
async function findBars(photo: File) {
  // Other formats give no boxes instead of an error, as the decoder reads JPEG only.
  if (photo.type !== 'image/jpeg') return []
  const { data, width, height } = jpeg.decode(new Uint8Array(await photo.arrayBuffer()), { maxMemoryUsageInMB: 1024 })
  // Looked at coarsely, a large photo takes no longer than a small one.
  const step = Math.max(1, Math.round(width / 800))
  // Rounding down drops an incomplete cell at the edge, so each cell's sample lies within the
  // photo. At 3210 pixels wide the step is 4, which makes 802 cells across.
  const [across, down] = [Math.floor(width / step), Math.floor(height / step)]
  const isBright = (x: number, y: number) => {
    // The decoder gives four bytes for each pixel. With step 4 and a width of 3200, cell (10, 5)
    // is at (5 × 4 × 3200 + 10 × 4) × 4 = 256160.
    const at = (y * step * width + x * step) * 4
    const [red, green, blue] = [data[at]!, data[at + 1]!, data[at + 2]!]
    // What was painted over is white; steel is grey.
    return red > 120 && red < 235 && Math.abs(red - green) < 30 && Math.abs(red - blue) < 40
  }
  // One mark for each cell of the coarse grid, at y × across + x. Without it the fill would go
  // back and forth between neighbours forever.
  const seen = new Uint8Array(across * down)
  const results: Body[] = []
  // Goes through the grid row by row. The first unseen bright cell starts a spot, and the fill
  // marks all that is connected to it, so a spot is found once.
  for (let start = 0; start < seen.length; start++) {
    if (seen[start] || !isBright(start % across, Math.floor(start / across))) continue
    const spot = [start]
    seen[start] = 1
    // The box starts inside out, which lets the first cell set all four sides.
    let [left, top, right, bottom] = [across, down, 0, 0]
    // Compared with undefined because cell 0, the top left corner, is a valid place and would end
    // the loop if tested for truth.
    for (let place = spot.pop(); place !== undefined; place = spot.pop()) {
      const [x, y] = [place % across, Math.floor(place / across)]
      ;[left, top, right, bottom] = [Math.min(left, x), Math.min(top, y), Math.max(right, x), Math.max(bottom, y)]
      // Diagonal neighbours are left out, so two bars that touch only at a corner stay two.
      for (const [nextX, nextY] of [
        [x - 1, y],
        [x + 1, y],
        [x, y - 1],
        [x, y + 1],
      ] as const) {
        const next = nextY * across + nextX
        // The borders have to be checked by x and y, not by the index: left of column 0 the index
        // would be that of the last cell in the row above.
        if (nextX < 0 || nextY < 0 || nextX >= across || nextY >= down || seen[next] || !isBright(nextX, nextY)) continue
        // Marked when it is put on the stack, not when taken off, so that no cell is stacked
        // twice.
        seen[next] = 1
        spot.push(next)
      }
    }
    // Both edges belong to the spot, hence the 1: from column 10 to 16 it is 7 wide.
    const [spotWidth, spotHeight] = [right - left + 1, bottom - top + 1]
    // The sides may differ by up to 40% of the longer one: 10 by 6 still counts as round, 10 by 5
    // doesn't.
    const isRound = Math.abs(spotWidth - spotHeight) <= Math.max(spotWidth, spotHeight) * 0.4
    // Drops specks of six cells or less across. The size is in cells, so at step 4 a bar needs
    // about 28 pixels; the box is then scaled back to the photo's pixels.
    if (spotWidth > 6 && isRound)
      results.push({ location: { left: left * step, top: top * step, width: spotWidth * step, height: spotHeight * step }, score: 0.98 })
  }
  return results
}

/** Photos that were counted, by themselves and for a delivery's line. */
const photos: Body[] = []
const counts: Body[] = []

const image = ([file]: File[]) => {
  if (!file) throw new Refusal('请上传照片')
  return storeFile(file, file.name)
}
const find = (rows: Body[], field: string, id: unknown) => {
  const row = rows.find((each) => each[field] === id)
  if (!row) throw new Refusal('记录不存在')
  return row
}
/**
 * Refills the same array, since photos and counts are constants that the handlers keep using.
 */
const drop = (rows: Body[], field: string, gone: string[]) => rows.splice(0, rows.length, ...rows.filter((row) => !gone.includes(row[field])))
/**
 * Groups come in the order in which their keys first appear, so the order of the rows decides that
 * of the groups.
 */
const groups = (rows: Body[], field: string) =>
  [...new Set(rows.map((row) => row[field]))].map((key) => [key, rows.filter((row) => row[field] === key)] as const)

/**
 * Read anew at each call, so deliveries added later are found, too.
 */
const lines = () => deliveries.flatMap(({ deliveryManageDetailList }) => deliveryManageDetailList as Body[])

export default area({
  [api.reinforcingBar_aiDiscern]: async (_body, { files: [photo] }) => {
    if (!photo) throw new Refusal('请上传照片')
    return { results: await findBars(photo) }
  },
  // The 0 is for the empty list, where the maximum of nothing would be -Infinity.
  [api.getCurrRoundNum]: () => Math.max(0, ...photos.map(({ roundNum }) => roundNum)),
  [api.reinforcingBar_insert]: ({ roundNum, reinforcingBarNum, responseResult }, { files }) => {
    const file = image(files)
    // The newest goes to the front, on which the order of days and the naming of rounds on the
    // page rely.
    photos.unshift({
      id: newId(),
      date: day(),
      roundNum: Number(roundNum),
      reinforcingBarNum: Number(reinforcingBarNum),
      responseResult,
      imageUrl: file.fileUrl,
      fileInfoList: [file],
    })
  },
  [api.reinforcingBar_detail]: ({ id }) => find(photos, 'id', id),
  [api.reinforcingBar_delete]: (body) => drop(photos, 'id', ids(body)),
  // Rounds are named by their place within the day, not by roundNum. With the newest first, three
  // rounds are called 3, 2 and 1, and every day starts again at 1.
  [api.reinforcingBar_page]: (body) =>
    page(
      groups(photos, 'date').map(([date, ofDay]) => ({
        date,
        roundNumberVos: groups(ofDay, 'roundNum').map(([, imageInfoVos], index, rounds) => ({ roundName: String(rounds.length - index), imageInfoVos })),
      })),
      body,
    ),

  [api.material_into_storage_receipt_save]: ({ materialRvIntoStorageReceipt }, { files }) => {
    // The count comes as JSON text, next to the photo in the same request.
    const count = JSON.parse(materialRvIntoStorageReceipt)
    // An unknown line is refused here, before anything is stored.
    const line = find(lines(), 'deliveryManageDetailId', count.deliveryManageDetailId)
    const { deliveryManageId, materialSpecification, materialModel, materialUnit } = line
    // Numbered for each delivery line by itself: with two counts present, the next is round 3.
    const round = counts.filter(({ deliveryManageDetailId }) => deliveryManageDetailId === count.deliveryManageDetailId).length + 1
    // The material's fields are taken from the delivery line and replace any sent along. The photo
    // is stored while the entry is being built, so a request without one is refused and leaves no
    // count behind.
    counts.push({
      ...count,
      ...{ deliveryManageId, materialSpecification, materialModel, materialUnit, round },
      materialRvIntoStorageReceiptId: newId(),
      createTime: now(),
      fileInfoList: [image(files)],
    })
  },
  [api.material_into_storage_receipt_detail]: ({ materialRvIntoStorageReceiptId: id }) => find(counts, 'materialRvIntoStorageReceiptId', id),
  [api.material_into_storage_receipt_delete]: ({ materialRvIntoStorageReceiptIds }) =>
    drop(counts, 'materialRvIntoStorageReceiptId', ids(materialRvIntoStorageReceiptIds)),
  // The line is the narrower question and goes first; the delivery is only looked at when no line
  // is given.
  [api.material_into_storage_receipt_count]: ({ deliveryManageId, deliveryManageDetailId }) =>
    counts.filter((count) => (deliveryManageDetailId ? count.deliveryManageDetailId === deliveryManageDetailId : count.deliveryManageId === deliveryManageId))
      .length,
  // Here an id that isn't given doesn't restrict the list, and if both are given, both have to
  // match.
  [api.material_into_storage_receipt_list]: ({ deliveryManageId, deliveryManageDetailId }) =>
    groups(
      counts.filter(
        (count) =>
          (!deliveryManageId || count.deliveryManageId === deliveryManageId) &&
          (!deliveryManageDetailId || count.deliveryManageDetailId === deliveryManageDetailId),
      ),
      'deliveryManageDetailId',
    ).map(([deliveryManageDetailId, materialRvIntoStorageReceiptList]) => {
      const { materialsEquipmentLibraryId, materialSpecification, materialModel } = find(lines(), 'deliveryManageDetailId', deliveryManageDetailId)
      return { materialsEquipmentLibraryId, materialSpecification, materialModel, materialRvIntoStorageReceiptList }
    }),
})
