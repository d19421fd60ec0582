let geocoderCalls = 0

/** The services around the business server: addresses and weather. */
export function askService(request: Request) {
  const { pathname, searchParams } = new URL(request.url)
  if (pathname === '/geocoder') {
    // As a service under load does: the first call gets a text, and the next one the address.
    if (geocoderCalls++ === 0) return new Response('busy')
    const addressComponent = { province: '浙江省', city: '杭州市', district: '西湖区' }
    return Response.json({ status: 0, result: { formatted_address: '浙江省杭州市西湖区文三路 100 号', addressComponent } })
  }
  if (pathname === '/v3/weather/now.json') return Response.json({ results: [{ now: { text: '多云', code: '4', temperature: '23' } }] })
  if (pathname === '/api/weather') return Response.json({ data: { city: searchParams.get('city'), wea: '多云', tem: '23' } })
  return new Response(null, { status: 404 })
}
