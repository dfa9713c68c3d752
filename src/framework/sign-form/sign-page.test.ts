/*
 * Runs `SignPage` through a small subclass whose reading, sending and leaving are mocks, so that a
 * test decides what is stored and sees what goes out. The setup renders that page with one stored
 * item and waits until it has loaded. The tests then type through `enter`, change what `stored`
 * answers to play a colleague, and save. Being left and shown again is played by detaching or
 * attaching the host and then sending a `NavigationEnd`.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { Subject } from 'rxjs';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ports } from '../../core/ports';
import { PageNavigateService } from '../../navigation/page-navigate.service';
import { Utility } from '../../utility/utility';
import { LoadFailure } from '../record-loader';
import { ui } from '../ui/ui';
import { type SignedFigures, type Signing, SignPage } from './sign-page';

/**
 * The figures agree with each other: 4 pieces at 2.5 make the 10 tons, so typing 4 pieces also
 * fills in exactly the ordered weight.
 */
const ORDERED: SignedFigures = {
  Id: 1,
  UnitNumber: 4,
  Quantity: 10,
  UnitWeight: 2.5,
  ReceiptUnitNumber: null,
  ReceiptQuantity: null,
};

@Component({ selector: 'app-signing', template: '' })
class SigningComponent extends SignPage<SignedFigures> {
  readonly stored = vi.fn(async (): Promise<Signing<SignedFigures>> => ({ rows: [ORDERED] }));
  readonly sent = vi.fn(async (_signed: Signing<SignedFigures>, _day: string) => ({ status: 0, message: '' }));
  /**
   * The Id ends the name, so a message shows which of two items it is about.
   */
  readonly toLine = ({ Id }: SignedFigures) => ({ name: `螺纹钢${Id}`, place: '', plates: null });
  override readonly leave = vi.fn();

  constructor() {
    super('signing');
  }

  /**
   * Goes through the mock at each call, since the page reads when it loads and again before it
   * sends. An answer changed in between plays a colleague's signature.
   */
  protected override loadRows() {
    return this.stored();
  }

  protected override sign(signed: Signing<SignedFigures>, day: string) {
    return this.sent(signed, day);
  }
}

describe('SignPage', () => {
  const events = new Subject();
  let page: SigningComponent;
  let host: HTMLElement;

  // The host must be moved before the event, because the page looks at `isConnected` when the
  // event arrives. It counts as shown at first, so `show(false)` has to come before `show(true)`
  // to have an effect.
  const show = (isShown: boolean) => {
    if (isShown) document.body.append(host);
    else host.remove();
    events.next(new NavigationEnd(1, '', ''));
  };

  beforeEach(async () => {
    ports.ui = ui;
    vi.spyOn(ui, 'toast').mockReturnValue();
    const snapshot = { params: { id: '1', signdate: 'null' }, _routerState: { url: '/sign/1' } };
    TestBed.configureTestingModule({
      providers: [
        { provide: Router, useValue: { events, currentNavigation: () => ({ extras: {} }) } },
        { provide: ActivatedRoute, useValue: { snapshot } },
        { provide: PageNavigateService, useValue: { isLeaving: false } },
      ],
    });
    const fixture = TestBed.createComponent(SigningComponent);
    page = fixture.componentInstance;
    host = fixture.nativeElement;
    await fixture.whenStable();
  });

  it('begins anew when it is shown again, and only if nothing was entered', async () => {
    const signed = { ...ORDERED, ReceiptUnitNumber: 3 };
    page.stored.mockResolvedValue({ rows: [signed] });
    show(false);
    show(true);
    // Checked before anything is awaited: the old record must be gone at once, not when the new
    // one arrives.
    expect(page.record(), 'no old figures to write on').toBeNull();
    await vi.waitFor(() => expect(page.rows().map((row) => row())).toEqual([signed]));

    // Signing everything notes the figures as entered, so the next showing must not read again.
    // The two reads counted below are the first load and the one after the first return.
    page.onAllSign();
    show(false);
    show(true);
    expect(page.rows()[0]()).toMatchObject({ ReceiptUnitNumber: 4, ReceiptQuantity: 10 });
    expect(page.stored).toHaveBeenCalledTimes(2);
  });

  it('proposes the day on which it is signed, unless another one was chosen', () => {
    vi.useFakeTimers({ now: new Date(2026, 2, 18, 22) });
    show(false);
    show(true);
    expect(page.signDate()).toBe('2026-03-18');
    // The clock passes midnight while the form stays open. The proposed day is held in a signal
    // that is renewed on showing, so it doesn't move by itself.
    vi.setSystemTime(new Date(2026, 2, 19, 7));
    expect(page.signDate(), 'what the user still sees').toBe('2026-03-18');
    show(false);
    show(true);
    expect(page.signDate()).toBe('2026-03-19');
    page.chosenDate.set('2026-03-17');
    expect(page.signDate()).toBe('2026-03-17');
  });

  // `enter` writes its reading back into the input, so the returned text is what the user would
  // see. Field 0 is the signed pieces, field 1 the signed tons.
  const type = (text: string, index = 0, field = 0) => {
    const input = Object.assign(document.createElement('input'), { value: text });
    page.enter(page.rows()[index], page.figures[field], input);
    return input.value;
  };

  // What can't be read stays as typed and is quoted in the objection. More than was ordered is
  // accepted: 1234.5 tons go out against 10. With a positive order the lower limit is 0, hence the
  // refusal of -3.
  it.each([
    ['１２', 0, '12', ''],
    ['1,234.500', 1, '1234.500', ''],
    ['12。345吨', 1, '12.345', ''],
    ['', 0, '', ''],
    ['两件', 0, '两件', '螺纹钢1的签收件数“两件”不是有效数字，请重新填写'],
    ['38,5', 1, '38,5', '螺纹钢1的签收数量“38,5”不是有效数字，请重新填写'],
    ['1 234.5', 1, '1 234.5', '螺纹钢1的签收数量“1 234.5”不是有效数字，请重新填写'],
    ['-3', 0, '-3', '螺纹钢1的签收件数“-3”不能小于0，请重新填写'],
    ['2.7', 0, '2.7', '螺纹钢1的签收件数“2.7”必须是整数，请重新填写'],
  ])('reads "%s" in field %i, or refuses it by name', async (text, field, shown, objection) => {
    const alert = vi.spyOn(ui, 'alert').mockReturnValue();
    expect(type(text, 0, field)).toBe(shown);
    await page.onSave();
    expect(alert.mock.calls).toEqual(objection ? [[objection]] : []);
    expect(page.sent).toHaveBeenCalledTimes(objection ? 0 : 1);
  });

  it('leaves what others have signed meanwhile, and asks before it replaces the same figure', async () => {
    const second = { ...ORDERED, Id: 2 };
    page.stored.mockResolvedValue({ rows: [ORDERED, second] });
    await page.reload();
    // Enters 4 pieces and, with them, 10 tons for the first item. The colleague's check-out figure
    // on that item is not among the entered ones, so it survives the merge.
    type('4');
    const theirs = { ...second, ReceiptUnitNumber: 2, ReceiptQuantity: 5 };
    page.stored.mockResolvedValue({ rows: [{ ...ORDERED, CheckOutUnitNumber: 1 }, theirs] });
    await page.onSave();
    const mine = { ...ORDERED, CheckOutUnitNumber: 1, ReceiptUnitNumber: 4, ReceiptQuantity: 10 };
    expect(page.sent.mock.lastCall![0]).toEqual({ rows: [mine, theirs] });

    // A page that has saved doesn't send again until its life goes on.
    page.life.goOn();
    const ask = vi.spyOn(Utility, 'ask').mockResolvedValue(false);
    // The second item was unsigned when read, now stores 2 pieces, and 1 is typed. The stored
    // figure differs from both, which is what makes the page ask.
    type('1', 1);
    await page.onSave();
    expect(ask).toHaveBeenCalledExactlyOnceWith('螺纹钢2已由他人签收，确定用您填写的覆盖吗？');
    expect(page.sent).toHaveBeenCalledOnce();
  });

  it('blames nobody else for the figure of a save whose answer was lost', async () => {
    vi.spyOn(ui, 'alert').mockReturnValue();
    const ask = vi.spyOn(Utility, 'ask').mockResolvedValue(false);
    type('1');
    page.sent.mockResolvedValueOnce(null as never);
    await page.onSave();
    page.stored.mockResolvedValue({ rows: [{ ...ORDERED, ReceiptUnitNumber: 1, ReceiptQuantity: 2.5 }] });
    // Typing 1 again would match the stored figure and raise no question; 2 differs from it and
    // from the empty figure first read.
    type('2');
    await page.onSave();
    expect(ask).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('可能就是您上次提交的内容'));
  });

  it('leaves the day of an earlier signature, and takes the one that was chosen', async () => {
    const day = () => page.sent.mock.lastCall![1];
    // The date arrives only with the second read, made while saving, and still goes before
    // today's.
    page.stored.mockResolvedValue({ rows: [ORDERED], signDate: '2026-03-11' });
    type('4');
    await page.onSave();
    expect(day(), 'also when it was signed after the form was opened').toBe('2026-03-11');
    page.life.goOn();
    page.chosenDate.set('2026-03-12');
    await page.onSave();
    expect(day()).toBe('2026-03-12');
  });

  it('asks nobody who has gone on', async () => {
    const alert = vi.spyOn(ui, 'alert').mockReturnValue();
    const ask = vi.spyOn(Utility, 'ask');
    type('4');
    page.stored.mockResolvedValue({ rows: [{ ...ORDERED, ReceiptUnitNumber: 2 }] });
    // No navigation event is sent here; the detached host alone turns the question into a message.
    host.remove();
    await page.onSave();
    expect(alert).toHaveBeenLastCalledWith('签收失败：螺纹钢1已由他人签收');
    expect([ask.mock.calls.length, page.sent.mock.calls.length, page.isSaving()]).toEqual([0, 0, false]);
  });

  it('sends nothing when it can’t read what others have signed', async () => {
    const alert = vi.spyOn(ui, 'alert').mockReturnValue();
    type('4');
    page.stored.mockRejectedValue(new LoadFailure('服务忙'));
    await page.onSave();
    expect(alert).toHaveBeenCalledExactlyOnceWith('签收失败：服务忙');
    // The typed 4 must outlast the failure, so that the user can simply save again.
    expect([page.sent.mock.calls.length, page.isSaving(), page.rows()[0]().ReceiptUnitNumber]).toEqual([0, false, 4]);
  });

  it('is sent once, also while the next screen is still loading', async () => {
    await page.onSave();
    await page.onSave();
    expect(page.sent).toHaveBeenCalledOnce();
    expect(page.leave).toHaveBeenCalledOnce();
  });

  it('leads nowhere when its save ends behind another screen', async () => {
    const saved = page.onSave();
    // The save is already under way here. Nothing was typed, so the merge finds no conflict and
    // sending needs no question, even with the host gone.
    host.remove();
    await saved;
    expect(page.sent).toHaveBeenCalledOnce();
    expect(page.leave).not.toHaveBeenCalled();
  });
});
