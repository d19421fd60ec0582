import type { Span } from './slots'

export interface Room {
  id: string
  name: string
  position: string
}

/** A room with the half hours that are taken on a day. */
export interface RoomDay extends Room {
  booked: number[]
}

/** A room and when to have it. */
interface RoomChoice extends Span {
  id: string
  name: string
}

declare module '@/platform/pages' {
  interface PageOperations {
    /** Takes the room and the time that the user has chosen in the list of rooms. */
    takeRoom(choice: RoomChoice): unknown
  }
}
