import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'
import { imports } from './scripts/rooms.mjs'

export default ts.config(
  { ignores: ['dist', 'node_modules', 'android', 'ios', 'src/components.d.ts'] },
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  { files: ['**/*.vue'], languageOptions: { parserOptions: { parser: ts.parser } } },
  {
    rules: {
      '@typescript-eslint/no-unused-expressions': ['error', { allowShortCircuit: true, allowTernary: true }],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_', ignoreRestSiblings: true }],
      'no-console': ['error', { allow: ['warn', 'error'] }],
      'no-restricted-syntax': [
        'error',
        { selector: 'MemberExpression[property.name=/^(toSorted|toReversed|toSpliced|findLastIndex)$/]', message: 'Old web views lack it.' },
      ],
      'no-undef': 'off',
      // The parts have the names that the whole app knows them by.
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      // Rich text goes through cleanHtml; see docs/architecture.md.
      'vue/no-v-html': 'off',
      // A form's approval state is one object that its parts share.
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
      // `:data-type` would be an attribute, not the property.
      'vue/attribute-hyphenation': 'off',
      // Layout is left to the one who writes.
      'vue/max-attributes-per-line': 'off',
      'vue/singleline-html-element-content-newline': 'off',
      'vue/multiline-html-element-content-newline': 'off',
      'vue/html-self-closing': 'off',
      'vue/html-indent': 'off',
      'vue/html-closing-bracket-newline': 'off',
      'vue/first-attribute-linebreak': 'off',
      'vue/attributes-order': 'off',
    },
  },
  { files: ['scripts/**'], rules: { 'no-console': 'off' } },
  {
    files: ['src/**'],
    plugins: { house: { rules: { imports } } },
    rules: {
      'house/imports': 'error',
      // The types know them because the scripts and the sample server run in Node.
      'no-restricted-globals': ['error', ...['Buffer', 'process'].map((name) => ({ name, message: 'No browser has it.' }))],
    },
  },
)
