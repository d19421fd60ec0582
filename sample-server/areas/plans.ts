/*
 * Answers a request for the fast plan library with a page of one type's items, each marked with
 * that type.
 */
import * as api from '@/api'
import { planItems } from '../data/planLibrary'
import { area, page } from '../kit'

export default area({
  [api.listFastPlanStandardLibrary]: ({ type, ...body }) =>
    page(
      planItems(type).map((each) => ({ ...each, type })),
      body,
    ),
})
