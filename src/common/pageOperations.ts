declare module '@/platform/pages' {
  interface PageOperations {
    /** Loads the page's list anew; forms call it when they have changed something. */
    getList(page?: number): unknown
    /** Reads the page's record anew; the page on which its cancellation is asked for calls it. */
    getDetail(): unknown
    /** Takes the photo that the watermark page has stamped. */
    getPhoto(path: string): unknown
  }
}

export {}
