import { listOf, textsOf } from '@/app/records'

export type PolicyValue = string | number | null
/** The id of an application: a text or a number. It goes back to the server as it came. */
export type PolicyId = string | number

/** An element of the application form, which the server sends: a heading, a field, or a list of goods. */
export interface PolicyFormElement {
  /** The member of the application that has the element's value. */
  name?: string
  title?: string
  type?: string
  /** What a picker picks, or which keyboard an input has. */
  mode?: string
  style?: string
  /** 0: required. */
  nonempty?: number | string
  value?: PolicyValue
  /** A row of fields for each goods item. The server sends one row, from which all others are made. */
  list?: PolicyFormElement[][]
}

/** An application for a price policy: single values in `ncPolicy`, and lists with a record for each goods item. */
export interface PolicyApplication {
  ncPolicy: {
    id?: PolicyId
    customerCode?: string
    customerName?: string
    state?: string | number
    applyTime?: string
    [element: string]: unknown
  }
  [list: string]: unknown
}

interface Approver {
  id?: string
  name?: string
}

/** One step in the approval of an application. The dealer takes the first step, his salesman the second. */
export interface ApprovalNode {
  peoList?: Approver[] | null
  tagList?: unknown
  utype?: number | string
  [field: string]: unknown
}

/** The title of a list that the dealer doesn't fill in: the goods for which he has a price policy already. */
export const oldPolicies = '原有政策'

function parsedList<Item extends object>(text: unknown): Item[] {
  try {
    return listOf<Item>(JSON.parse(String(text)))
  } catch {
    return []
  }
}

export const readChain = (text: unknown) => parsedList<ApprovalNode>(text)

/**
 * Reads the elements of the form. If the `list` of an element has single elements instead of rows, they become elements
 * of the form itself, below a heading if the list has a name.
 */
export function readTemplate(text: unknown): PolicyFormElement[] {
  return parsedList<PolicyFormElement>(text).flatMap((element) => {
    if (!Array.isArray(element.list)) return element
    const group = listOf<PolicyFormElement>(element.list)
    if (!group.length) return element
    return element.name ? [{ type: 'title', title: element.title }, ...group] : group
  })
}

/** A new row for a list of goods: the fields of another row, without their values. */
export const emptyRow = (model: PolicyFormElement[]) => model.map((cell) => ({ ...cell, value: '' }))

const filled = (element: PolicyFormElement, values: Record<string, unknown>) => ({
  ...element,
  value: values[String(element.name)] as PolicyValue | undefined,
})

/** The form with the values of an application. A list for which the application has no goods keeps its empty row. */
export const fillTemplate = (template: PolicyFormElement[], application: PolicyApplication) =>
  template.map((element): PolicyFormElement => {
    if (!element.list) return filled(element, application.ncPolicy)
    const goods = listOf<Record<string, unknown>>(application[String(element.name)])
    if (!goods.length) return element
    const [model] = element.list
    return { ...element, list: goods.map((values) => model.map((cell) => filled(cell, values))) }
  })

/** The element without the rows in which no goods were chosen. */
export const dropEmptyGoods = (element: PolicyFormElement): PolicyFormElement => ({
  ...element,
  list: element.list?.filter((row) => !row.some(({ name, value }) => name === 'goodsCode' && value === '')),
})

export const isRequired = ({ nonempty }: PolicyFormElement) => String(nonempty) === '0'

/** The `data-row` by which `tellFault` finds a field in a list, to bring the field into view. */
export const cellPlace = (list: PolicyFormElement, row: number, cell: PolicyFormElement) =>
  [list.name, row, cell.name].join(' ')

interface FormValue extends PolicyFormElement {
  /** The name of the list in which the value stands. */
  inList?: string
  place?: string
}

/** Every field of the form, also those in lists, with the title that messages to the dealer use. */
const valuesOf = (elements: PolicyFormElement[]) =>
  elements.flatMap((element): FormValue[] => {
    if (!element.list) return [{ ...element, place: element.name }]
    return element.list.flatMap((row, at) =>
      row.map((cell) => ({
        ...cell,
        title: `${element.title}的${cell.title}`,
        inList: element.name,
        place: cellPlace(element, at, cell),
      })),
    )
  })

const isTooLong = ({ mode, value }: FormValue) =>
  mode === 'digit' && typeof value === 'string' && value.length > 7

/** Whether a required field is empty. The code of goods doesn't count: it is filled in together with their name. */
const isMissing = (value: FormValue) =>
  isRequired(value) && (value.value ?? '') === '' && !(value.inList && value.name === 'goodsCode')

const namedValues = (elements: PolicyFormElement[]) =>
  Object.fromEntries(elements.filter(({ name }) => name).map(({ name, value }) => [name, value]))

/** Makes an application from the form, and finds the first fault in what the dealer has filled in. */
export function readForm(elements: PolicyFormElement[]) {
  const application: PolicyApplication = { ncPolicy: namedValues(elements.filter(({ list }) => !list)) }
  for (const { name, list } of elements) {
    if (list?.length) application[String(name)] = list.map(namedValues)
  }

  const values = valuesOf(elements)
  const tooLong = values.find(isTooLong)
  const faulty = tooLong ?? values.find(isMissing)
  const fault = faulty && {
    text: tooLong ? `${tooLong.title}输入格式不正确` : `请输入${faulty.title}`,
    ms: 2000,
    row: faulty.place,
    inList: faulty.inList,
  }
  return { application, fault }
}

/** The approval steps of a new application. The dealer and his salesman become the approvers of the first two. */
export const approvalChain = (chain: ApprovalNode[], dealer: Approver, salesman: Approver) =>
  chain.map((node, at): ApprovalNode => {
    const people = listOf<Approver>(node.peoList)
    const own = [dealer, salesman][at]
    if (own) people.splice(0, 1, { ...people[0], ...own })
    // If the server finds approvers by their tags, the last person in the list is only a placeholder.
    const isTagged = (node.tagList ?? null) !== null || String(node.utype) === '5'
    return { ...node, peoList: isTagged ? people.slice(0, -1) : people }
  })

export interface PolicyListRow {
  id?: PolicyId
  goodsNames: string[]
  /** The state of the application, as an index in `policyStates`. */
  state: number
  time?: string
}

/** The states by which the dealer can filter his applications, with the server's codes for each state. */
export const policyStates = [
  { name: '全部', codes: ['1', '2', '3', '4', '5', '6', '7', '8'] },
  { name: '审核中', codes: ['3', '4', '5', '6', '7', '8'] },
  { name: '已通过', codes: ['2'] },
  { name: '被驳回', codes: ['1'] },
]

export function toListRow({ ncPolicy, newList }: PolicyApplication): PolicyListRow {
  const { id, state, applyTime } = ncPolicy
  return {
    id,
    goodsNames: textsOf(listOf<{ goodsName?: string }>(newList).map(({ goodsName }) => goodsName)),
    state: { 1: 3, 2: 2 }[Number(state)] ?? 1,
    time: applyTime,
  }
}
