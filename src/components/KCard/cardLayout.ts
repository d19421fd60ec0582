import type { CardStatus } from '@/form/flowTag'

export type Field<Row> = Extract<keyof Row, string>

interface CardText<Row> {
  textProp?: Field<Row>
  textFun?: (row: Row) => unknown
}

export interface CardLine<Row> {
  label?: string
  valueProp?: Field<Row>
  /** Gives the value in place of `valueProp`. */
  valueFun?: (row: Row) => unknown
  /** Marks the value red: too much, too late. */
  isWrong?: (row: Row) => boolean
  /** Leaves the line out where it is `false`. */
  showFun?: (row: Row) => boolean
}

/** How a record is drawn as a card. Parts that are left out aren't drawn. */
export interface CardLayout<Row> {
  header?: CardText<Row> & {
    /** The arrow of a card that leads somewhere. */
    icon?: boolean | ((row: Row) => boolean)
  }
  content?: {
    /** File records; the first is shown, a tap opens them all. */
    leftImageProp?: Field<Row>
    /** A function where the rows have different lines. */
    list?: readonly CardLine<Row>[] | ((row: Row) => readonly CardLine<Row>[])
    /** What an empty value says in place of "/". */
    empty?: string
  }
  footer?: {
    textProp?: Field<Row>
    /** A pattern such as "{y}-{m}-{d}" for a `textProp` that is a time. */
    parseTime?: string
    textFun?: (row: Row) => CardStatus | undefined
  }
}

/** Holds a layout to the fields of its rows: `cardLayout<Car>({ … })`. */
export const cardLayout = <Row extends object>(layout: CardLayout<Row>) => layout
