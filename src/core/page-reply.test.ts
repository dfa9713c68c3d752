/*
 * Checks which replies count as an empty page and which as a failure, in both forms: with `status`
 * and with `success`.
 */
import { expect, it } from 'vitest';
import { toPage } from './page-reply';

const READ = { status: 0 };
const FAILED = { status: -1 };

// The number is the count of rows before this page. After 20 rows, a total of 15 or 20 leaves none
// due, but 21 leaves one.
it.each([
  ['the total counts rows that it should hold', { total: 7 }, 0, FAILED],
  ['the pages before hold all rows', { rows: null, total: 20 }, 20, READ],
  ['the list has become shorter', { total: 15 }, 20, READ],
  ['another row has come', { total: 21 }, 20, FAILED],
])('takes a missing list for an empty one, unless rows are due: %s', (_name, data, before, answer) => {
  expect(toPage({ status: 0, data }, before)).toMatchObject(answer);
  expect(toPage({ success: true, data }, before)).toMatchObject(answer);
});

it.each([null, { status: 3, message: '无权限' }, { success: false, data: { rows: [{}] } }, '{"status":0,'])(
  'has no rows of a failure: %j',
  (reply) => {
    expect(toPage(reply as null)).toMatchObject(FAILED);
  },
);
