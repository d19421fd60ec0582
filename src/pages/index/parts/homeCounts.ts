/** What waits for the user, as the home page asks for it each time it is shown. */
export interface HomeCounts {
  waitDnoTotal?: number | string
  unReadNoticeTotal?: number
  unEndConferenceRoomReserveTotal?: number
  recentlyNotice?: { noticeId?: string; noticeTitle?: string }
}
