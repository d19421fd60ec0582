import type { Component } from 'vue'

/** Every page by its file; what only one page uses stands beside it in a folder `parts`. */
const files = import.meta.glob<Component>(
  ['./pages/**/*.vue', './pages-addressbook/**/*.vue', './components/toDo/**/*.vue', './components/toDoComponents/**/*.vue', '!./**/parts/**'],
  { import: 'default' },
)

export const loadPage = (route: string): Promise<Component> => files[`./${route}.vue`]!()
