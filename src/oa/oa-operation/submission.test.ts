/*
 * Checks which outcome Submission makes of each kind of reply, and whether the form stays closed
 * afterwards.
 */
import type { OperationReply } from '../oa-adapter.service';
import { FormLife } from '../../navigation/form-life';
import { Submission } from './submission';

// The last column is isRunning after the answer: true for what is done, false where the user may
// try again.
it.each<[string, OperationReply, string, boolean]>([
  ['done', true, 'done', true],
  ['done by the workflow', { status: 0, data: { success: true } }, 'done', true],
  ['refused', '流程已归档[0]', 'refused', false],
  ['unanswered', null, 'lost', false],
  ['followed by a question', { status: 0, data: { success: false, status: 7 } }, 'asked', false],
])('an operation that is %s', async (_name, reply, end, isOver) => {
  const form = {
    fullTitle: '',
    isLeft: false,
    life: new FormLife(() => null),
    tellRefused: () => {},
    maySend: async () => true,
  };
  const submission = new Submission(form);
  const sent = submission.send(async () => reply);
  // Read before the await, since the form must close as soon as send is called.
  expect(submission.isRunning).toBe(true);
  expect(await sent).toMatchObject({ end });
  // What is done can't be sent a second time.
  expect(submission.isRunning).toBe(isOver);
});
