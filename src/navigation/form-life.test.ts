import { Visit } from '../core/visit';
import { FormLife, type Sent } from './form-life';

describe('FormLife', () => {
  let text = '';
  let life: FormLife;

  beforeEach(() => {
    // What earlier tests have left unanswered isn't his.
    Visit.begin();
    text = '';
    life = new FormLife(() => text);
  });

  it('is begun when it differs from what its user found', () => {
    expect(life.isBegun, 'never touched').toBe(false);
    text = '螺纹钢';
    life.touch();
    expect(life.isBegun, 'only looked at').toBe(false);
    text = '线材';
    life.touch();
    expect(life.isBegun).toBe(true);
    life.fill(() => (text = '线材 2027-01-02'));
    expect(life.isBegun, 'what is filled in beside it ends nothing').toBe(true);
    text = '螺纹钢';
    expect(life.isBegun, 'taken back').toBe(false);
    life.fill(() => (text = '螺纹钢 2027-01-02'));
    expect(life.isBegun, 'filled in by itself').toBe(false);
    text = '线材';
    expect(life.isBegun, 'pasted into the field that was touched before').toBe(true);
    life.find();
    expect(life.isBegun, 'loaded anew').toBe(false);
    text = '螺纹钢';
    expect(life.isBegun, 'dictated after that').toBe(true);
  });

  it.each<[Sent, { isBegun: boolean; isDone: boolean; outlivesBack: boolean; isPerhapsDone: boolean }]>([
    ['done', { isBegun: false, isDone: true, outlivesBack: false, isPerhapsDone: false }],
    ['refused', { isBegun: true, isDone: false, outlivesBack: false, isPerhapsDone: false }],
    ['lost', { isBegun: true, isDone: false, outlivesBack: true, isPerhapsDone: true }],
  ])('that was sent and %s', async (end, after) => {
    const now = () => {
      const { isBegun, outlivesBack, isPerhapsDone } = life;
      return { isBegun, isDone: life.isDone(), outlivesBack, isPerhapsDone };
    };
    life.touch();
    text = '线材';
    let answer = (_end: Sent) => {};
    const sent = life.send(() => new Promise((resolve) => (answer = resolve)));
    expect([life.isSending(), Visit.current.isBusy]).toEqual([true, true]);
    expect(now()).toEqual({ isBegun: true, isDone: false, outlivesBack: true, isPerhapsDone: false });
    answer(end);
    expect(await sent).toBe(end);
    expect([life.isSending(), Visit.current.isBusy]).toEqual([false, false]);
    expect(now()).toEqual(after);
    // He has looked for it, and decides what becomes of the form.
    life.see();
    expect(life.outlivesBack).toBe(false);
  });

  it('is in doubt from a lost answer until something is done', async () => {
    const doubts: boolean[] = [];
    for (const end of ['refused', 'lost', 'refused', 'done', 'refused'] as const) {
      await life.send(async () => end);
      doubts.push(life.isPerhapsDone);
    }
    expect(doubts).toEqual([false, true, true, false, false]);
  });

  it('can be sent again after a work that broke', async () => {
    await expect(life.send(() => Promise.reject(new Error('no script')))).rejects.toThrow();
    expect([life.isSending(), life.isDone()]).toEqual([false, false]);
  });
});
