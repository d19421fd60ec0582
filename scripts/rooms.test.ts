/*
 * Runs the import rule over single statements through ESLint's `Linter` and compares its messages.
 * A row of the first table must yield none; a row of the second must yield exactly one, which
 * contains the given text.
 */
import { Linter } from 'eslint'
import { expect, test } from 'vitest'
import { imports } from './rooms.mjs'

const linter = new Linter({ cwd: process.cwd() })
/**
 * The rule finds `src` from its own place but takes this relative name from the working directory,
 * so the tests must run from the project's root.
 */
const complaints = (file: string, code: string) =>
  linter
    .verify(code, { files: ['**/*.ts'], plugins: { house: { rules: { imports } } }, rules: { 'house/imports': 'error' } }, { filename: `src/${file}` })
    .map(({ message }) => message)

test.each([
  ['pages/car/add.ts', "import '@/form/context'"],
  ['pages/car/add.ts', "import './parts/seats'"],
  ['pages/meeting/addMeeting/index.ts', "import '../parts/slots'"],
  ['pages/car/add.test.ts', "import '../../../tests/screen'"],
  ['components/toDo/toDo.ts', "import '../KList/usePagedList'"],
  ['launch.ts', "import '@/pages/login/login'"],
])('%s may say %s', (file, code) => expect(complaints(file, code)).toEqual([]))

// These rows also cover re-exports and `import()`. In the last one `approval` stands above
// `common`, so only the rule for `approval/core` refuses it.
test.each([
  ['pages/car/add.ts', "import '@/pages/meeting/parts/slots'", 'Only the pages in pages/meeting/'],
  ['pages/car/add.ts', "export * from '../meeting/parts/slots'", 'Only the pages in pages/meeting/'],
  ['pages/meeting/index.ts', "import('./addMeeting/parts/days')", 'Only the pages in pages/meeting/addMeeting/'],
  ['form/rows.ts', "import '@/components/KCard/cardLayout'", 'This room stands above'],
  ['components/KForm/form.ts', "import '../toDo/toDo'", 'This room stands above'],
  ['common/back.ts', "import { store } from '../account/session'", 'This room stands above'],
  ['components/KList/KList.ts', "import { api } from '@/app'", 'This room stands above'],
  ['approval/core/engine.ts', "import '../../common/cal'", 'The flow logic'],
])('%s must not say %s', (file, code, message) => expect(complaints(file, code)).toEqual([expect.stringContaining(message)]))
