declare module '@/platform/pages' {
  interface PageOperations {
    /** Loads the page's list anew; forms call it when they have changed something. */
    getList(page?: number): unknown
    /** An item has been handled: its row goes at once, not with the next reading. */
    letGo(handleId: string): unknown
    /** Reads the page's record anew; the page on which its cancellation is asked for calls it. */
    getDetail(): unknown
    /** A form above has opened the record with this id: the one here gives it up, with what was typed. `key` is what its kept work goes by there. */
    yieldDraft(id: unknown, key: string): unknown
    /** Takes the photo that the watermark page has stamped. */
    getPhoto(path: string): unknown
  }
}

export {}
