/*
 * Runs the shop page against stubbed services and watches its prices to see which read produced
 * them. The first test takes one page through a failed refresh, a retry and a change of day; the
 * second compares an address that names a price sheet with one that doesn't. Each step gives the
 * services a new answer before it triggers the read, so a price in the text proves that the read
 * took place.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, provideRouter } from '@angular/router';
import { beforeEach, expect, it, vi } from 'vitest';
import { SocialService } from '../../partners/social.service';
import { type QuoteLine, TradeShopService } from '../../partners/trade-shop.service';
import { TradeShopDetailComponent } from './trade-shop-detail.component';

/**
 * A reply with a single row, so that the price alone tells one answer from another.
 */
const quote = (Price: number) => ({ rows: [{ ProductName: '螺纹钢', Price } as QuoteLine] });

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [provideRouter([])] });
  vi.spyOn(SocialService.Instance, 'getFootPrintList').mockResolvedValue([]);
  vi.spyOn(SocialService.Instance, 'getUserGetVisitCount').mockResolvedValue(1);
  vi.spyOn(TradeShopService.Instance, 'getCommodityId').mockResolvedValue(9);
});

it('says that a pulled shop could not be read, and brings new prices at a tap and on the next day', async () => {
  const readShop = vi.spyOn(TradeShopService.Instance, 'getShopeDetail').mockResolvedValue({ rows: [] });
  const readQuotes = vi.spyOn(TradeShopService.Instance, 'getResourceDataList').mockResolvedValue(quote(3850));
  const fixture = TestBed.createComponent(TradeShopDetailComponent);
  const page: HTMLElement = fixture.nativeElement;
  await vi.waitFor(() => expect(page.textContent).toContain('3850'));
  expect(page.querySelector('app-missing-parts')).toBeNull();

  readQuotes.mockResolvedValue(quote(3900));
  // Fails just once: the retry below gets the empty but valid reply again.
  readShop.mockResolvedValueOnce(null);
  page.querySelector('main')!.dispatchEvent(new CustomEvent('refresh'));
  const retry = await vi.waitUntil(() => page.querySelector<HTMLElement>('app-missing-parts button'));
  // The service would already give 3900, yet the old price stays on show while the shop itself
  // could not be read.
  expect(page.textContent).toContain('3850');
  retry.click();
  await vi.waitFor(() => expect(page.textContent).toContain('3900'));
  expect(page.querySelector('app-missing-parts')).toBeNull();

  // Moves the clock on by 24 hours. Only Date is faked, so timers keep running by themselves.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 86_400_000 });
  readQuotes.mockResolvedValue(quote(3950));
  document.dispatchEvent(new Event('visibilitychange'));
  await vi.waitFor(() => expect(page.textContent, 'on the next day').toContain('3950'));
});

it.each([
  ['the newest sheet after a pull', 'null', 3900],
  ['the sheet that its address names', '9', 3850],
])('shows %s', async (_name, cid, price) => {
  const route = { snapshot: { params: { sid: '1', cid }, queryParamMap: convertToParamMap({}) } };
  TestBed.overrideProvider(ActivatedRoute, { useValue: route });
  vi.spyOn(TradeShopService.Instance, 'getShopeDetail').mockResolvedValue({ rows: [] });
  vi.spyOn(TradeShopService.Instance, 'getResourceDataList').mockImplementation(async (sheet) =>
    quote(Number(sheet) === 9 ? 3850 : 3900),
  );
  const page: HTMLElement = TestBed.createComponent(TradeShopDetailComponent).nativeElement;
  await vi.waitFor(() => expect(page.textContent).toContain('3850'));
  // These are the spies set up above, not the real methods. The newest sheet turns from 9 into 10,
  // which only the address without a sheet may follow.
  const { getCommodityId, getResourceDataList } = TradeShopService.Instance;
  vi.mocked(getCommodityId).mockResolvedValue(10);
  page.querySelector('main')!.dispatchEvent(new CustomEvent('refresh'));
  // Waits for the second read first: where the address names sheet 9 the price is 3850 before and
  // after, so the text alone would prove nothing.
  await vi.waitFor(() => expect(getResourceDataList).toHaveBeenCalledTimes(2));
  await vi.waitFor(() => expect(page.textContent).toContain(String(price)));
});
