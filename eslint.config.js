/*
 * Sets the lint rules for the TypeScript and the Angular templates, and builds from a list of
 * floors the rules on which folder under src may import from which. Where several blocks match a
 * file, their rules add up, and a later block wins over an earlier one on the same rule.
 */
import angular from 'angular-eslint';
import importX from 'eslint-plugin-import-x';
import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript';
import tseslint from 'typescript-eslint';

// The house, from the ground up. A room may import what stands below it, and the types alone of its neighbours and of
// what stands above.
const FLOORS = [
  ['utility'],
  ['core'],
  ['device'],
  ['navigation'],
  ['framework'],
  ['account'],
  ['attach'],
  ['trade', 'partners'],
  ['market', 'social', 'sales', 'purchase', 'oa', 'reports'],
  ['logistics', 'workbench'],
  ['shell'],
];

function roomRules() {
  // The top floor gets no rule: nothing stands above its single room, and it has no neighbour.
  return FLOORS.slice(0, -1).flatMap((rooms, floor) =>
    rooms.map((room) => {
      // The slice starts at the room's own floor, so neighbours are closed as well as what stands
      // above. For trade that closes partners/, market/ and so on up to shell/, while attach/
      // stays open. The slash keeps a folder whose name merely begins alike from matching.
      const closed = FLOORS.slice(floor)
        .flat()
        .filter((other) => other !== room)
        .map((other) => `${other}/`);
      return {
        files: [`src/${room}/**/*.ts`],
        rules: {
          '@typescript-eslint/no-restricted-imports': [
            'error',
            {
              patterns: [
                {
                  regex: `^(\\.\\./)+(${closed.join('|')})`,
                  allowTypeImports: true,
                  message:
                    'A room gets what it needs of an upper one or a neighbour handed in, or imports its type alone.',
                },
              ],
            },
          ],
        },
      };
    }),
  );
}

/** A number's own `toFixed` rounds its binary fraction, and one amount in a hundred is a cent off. */
const OWN_TO_FIXED = 'Write numbers with Formatter or the num pipe, or round them with DecimalMath.';

/**
 * The toFixed rule stands here twice because code and templates have different syntax trees. In
 * code, amount.toFixed(2) is refused and a toFixed called on DecimalMath passes; src/utility and
 * the tests are exempt. Inline templates are drawn out by the processor and so fall under the html
 * block.
 */
export default tseslint.config(
  { ignores: ['dist/', '.angular/', '.cache/', 'www/', 'test-results/', 'playwright-report/'] },
  {
    files: ['**/*.ts'],
    extends: [...tseslint.configs.recommended, ...angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    plugins: { 'import-x': importX },
    settings: {
      'import-x/extensions': ['.ts'],
      'import-x/parsers': { '@typescript-eslint/parser': ['.ts'] },
      'import-x/resolver-next': [createTypeScriptImportResolver()],
    },
    rules: {
      '@typescript-eslint/consistent-type-imports': ['error', { fixStyle: 'inline-type-imports' }],
      '@typescript-eslint/no-empty-function': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', caughtErrors: 'none' }],
      '@angular-eslint/component-selector': ['error', { type: 'element', style: 'kebab-case' }],
      'import-x/no-cycle': ['error', { ignoreExternal: true }],
      eqeqeq: ['error', 'always', { null: 'ignore' }],
      'no-eval': 'error',
      'no-new-func': 'error',
    },
  },
  ...roomRules(),
  {
    files: ['src/**/*.ts'],
    ignores: ['src/utility/**', '**/*.test.ts'],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector: "CallExpression[callee.property.name='toFixed'][callee.object.name!='DecimalMath']",
          message: OWN_TO_FIXED,
        },
      ],
    },
  },
  {
    files: ['**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
    rules: {
      'no-restricted-syntax': ['error', { selector: "Call[receiver.name='toFixed']", message: OWN_TO_FIXED }],
      // The directive hears the keys too.
      '@angular-eslint/template/click-events-have-key-events': ['error', { ignoreWithDirectives: ['touchclick'] }],
    },
  },
);
