/** What the areas are made of. */
export * from './basics'
export { defineDictionary } from './data/dictionaries'
export { workday } from './data/calendar'
export { department, person } from './data/people'
export { projectOf, projects } from './data/projects'
export { paper, pdf, photo, picture } from './files'
export * from './flow/definitions'
export { records, sent, type RecordType } from './records'
