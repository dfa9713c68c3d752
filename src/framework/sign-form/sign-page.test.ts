import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { Subject } from 'rxjs';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { PAGE_NAVIGATE } from '../../core/app.service';
import { ui } from '../ui/ui';
import { type SignedFigures, SignPage } from './sign-page';

const ORDERED: SignedFigures = {
  UnitNumber: 4,
  Quantity: 10,
  UnitWeight: 2.5,
  ReceiptUnitNumber: null,
  ReceiptQuantity: null,
};

@Component({ selector: 'app-signing', template: '' })
class SigningComponent extends SignPage<SignedFigures> {
  readonly stored = vi.fn(async () => ({ rows: [ORDERED] }));
  readonly sent = vi.fn(async () => ({ status: 0, message: '' }));
  override readonly leave = vi.fn();

  constructor() {
    super('signing');
  }

  protected override loadRows() {
    return this.stored();
  }

  protected override send() {
    return this.sent();
  }
}

describe('SignPage', () => {
  const events = new Subject();
  let page: SigningComponent;
  let host: HTMLElement;

  const show = (isShown: boolean) => {
    if (isShown) document.body.append(host);
    else host.remove();
    events.next(new NavigationEnd(1, '', ''));
  };

  beforeEach(async () => {
    vi.spyOn(ui, 'toast').mockReturnValue();
    const snapshot = { params: { id: '1', signdate: 'null' }, _routerState: { url: '/sign/1' } };
    TestBed.configureTestingModule({
      providers: [
        { provide: Router, useValue: { events } },
        { provide: ActivatedRoute, useValue: { snapshot } },
        { provide: PAGE_NAVIGATE, useValue: { isLeaving: false } },
      ],
    });
    const fixture = TestBed.createComponent(SigningComponent);
    page = fixture.componentInstance;
    host = fixture.nativeElement;
    await fixture.whenStable();
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });

  it('begins anew when it is shown again, and only if nothing was entered', async () => {
    const signed = { ...ORDERED, ReceiptUnitNumber: 3 };
    page.stored.mockResolvedValue({ rows: [signed] });
    show(false);
    show(true);
    expect(page.record(), 'no old figures to write on').toBeNull();
    await vi.waitFor(() => expect(page.rows().map((row) => row())).toEqual([signed]));

    page.onAllSign();
    show(false);
    show(true);
    expect(page.rows()[0]()).toMatchObject({ ReceiptUnitNumber: 4, ReceiptQuantity: 10 });
    expect(page.stored).toHaveBeenCalledTimes(2);
  });

  it('proposes the day on which it is signed, unless another one was chosen', () => {
    vi.useFakeTimers({ now: new Date(2026, 2, 18, 22) });
    expect(page.signDate()).toBe('2026-03-18');
    vi.setSystemTime(new Date(2026, 2, 19, 7));
    expect(page.signDate()).toBe('2026-03-19');
    page.chosenDate.set('2026-03-17');
    expect(page.signDate()).toBe('2026-03-17');
  });

  it('is sent once, also while the next screen is still loading', async () => {
    await page.onSave();
    await page.onSave();
    expect(page.sent).toHaveBeenCalledOnce();
    expect(page.leave).toHaveBeenCalledOnce();
  });

  it('leads nowhere when its save ends behind another screen', async () => {
    const saved = page.onSave();
    host.remove();
    await saved;
    expect(page.sent).toHaveBeenCalledOnce();
    expect(page.leave).not.toHaveBeenCalled();
  });
});
