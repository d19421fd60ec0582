/*
 * Builds a PNG and a PDF in memory when the module loads, without reading a file. `draw` fills the
 * raw pixels and lets `chunk` frame each part of the picture, while `write` assembles the PDF and
 * notes where its objects begin. Both results are made once and shared by their users.
 */
import { crc32, deflateSync } from 'node:zlib'

/** A picture of a building site, drawn pixel by pixel: sky, ground and a tower block. */
function draw(width: number, height: number) {
  // Each row begins with a filter byte, which stays 0 for "no filter"; 320 pixels thus take 1 +
  // 960 bytes.
  const rows = Buffer.alloc(height * (width * 3 + 1))
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const isHouse = x > width * 0.3 && x < width * 0.7 && y > height * 0.2 && y < height * 0.8
      const isWindow = isHouse && x % 12 > 6 && y % 12 > 6
      const colour = isWindow ? [255, 224, 130] : isHouse ? [144, 164, 174] : y > height * 0.8 ? [141, 110, 99] : [129, 180 + (y >> 2), 245]
      const place = y * (width * 3 + 1) + 1 + x * 3
      for (let part = 0; part < 3; part++) rows[place + part] = colour[part]!
    }
  }
  const size = Buffer.alloc(13)
  size.writeUInt32BE(width, 0)
  size.writeUInt32BE(height, 4)
  // Eight bits per channel, in RGB. The three bytes behind stay 0: standard compression and
  // filtering, no interlacing.
  size.set([8, 2], 8)
  const signature = Buffer.from([137, 80, 78, 71, 13, 10, 26, 10])
  return Buffer.concat([signature, chunk('IHDR', size), chunk('IDAT', deflateSync(rows)), chunk('IEND', Buffer.alloc(0))])
}

function chunk(type: string, data: Buffer) {
  const body = Buffer.concat([Buffer.from(type), data])
  const frame = Buffer.alloc(8)
  frame.writeUInt32BE(data.length, 0)
  // The checksum covers the type as well as the data, the length above only the data.
  frame.writeUInt32BE(crc32(body), 4)
  return Buffer.concat([frame.subarray(0, 4), body, frame.subarray(4)])
}

/** A document of one page. */
function write(text: string) {
  const content = `BT /F1 24 Tf 72 720 Td (${text}) Tj ET`
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
  ]
  let file = '%PDF-1.4\n'
  const places = objects.map((object, index) => {
    // The PDF's table needs byte offsets. A string's length gives them only while the text is
    // ASCII.
    const place = file.length
    file += `${index + 1} 0 obj\n${object}\nendobj\n`
    return `${String(place).padStart(10, '0')} 00000 n \n`
  })
  const start = file.length
  return `${file}xref\n0 6\n0000000000 65535 f \n${places.join('')}trailer\n<< /Size 6 /Root 1 0 R >>\nstartxref\n${start}\n%%EOF\n`
}

export const samplePicture = new Blob([new Uint8Array(draw(320, 240))], { type: 'image/png' })
export const samplePdf = new Blob([write('Sample document')], { type: 'application/pdf' })
