/*
 * Drives the real component and its access helpers, with only the services' answers replaced. The
 * cases are about timing: a first refusal followed by a retry, and an answer that comes after its
 * shop was given up.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { UserService } from '../../account/user.service';
import { TradeBillService } from '../../trade/trade-bill.service';
import type { ResourceDetail } from './offer-rows';
import { ResourcePublishComponent } from './resource-publish.component';

/**
 * Only the fields that the cases look at; the cast stands in for the rest.
 */
const offer = (ProductName: string) => ({ ProductName, Price: 3850, IsVisible: true }) as ResourceDetail;
const REFUSED = { status: 1, message: '暂不可用' } as const;
/**
 * Must carry a text that isn't empty: withAccess treats a success without one as a refusal.
 */
const ACCESS = { status: 0, data: 'tk=1' } as const;

/** What the editor's picker of shops calls. */
type Editor = ResourcePublishComponent & { onStore(storeId: string): Promise<void> };

describe('the editor of own offers', () => {
  // The same single instance that the helpers in own-shop use, so spies set on it reach the
  // component.
  const service = TradeBillService.Instance;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
    vi.spyOn(UserService.Instance, 'getUserAccessAddResource').mockReturnValue(true);
    vi.spyOn(service, 'getStoreEnum').mockResolvedValue(ACCESS);
    vi.spyOn(service, 'getLastResourceDetail').mockResolvedValue(ACCESS);
    // The number 7 is deliberate input: the component turns values into texts.
    vi.spyOn(service, 'getEditByTenantList').mockResolvedValue({ success: true, data: [{ value: 7, text: '一店' }] });
  });

  it('reads the offers of the first shop also when the shops came at the second try', async () => {
    // Holds for one call. The retry falls back to the answer from beforeEach.
    vi.spyOn(service, 'getStoreEnum').mockResolvedValueOnce(REFUSED);
    vi.spyOn(service, 'getLastResourceDetailList').mockResolvedValue({
      success: true,
      data: { details: [offer('中厚板')] },
    });
    const page: HTMLElement = TestBed.createComponent(ResourcePublishComponent).nativeElement;
    const retry = await vi.waitUntil(() => page.querySelector<HTMLElement>('app-load-state button'));
    retry.click();
    await vi.waitFor(() => expect(page.querySelector('.goods')?.textContent).toContain('中厚板'));
    expect(page.querySelector('.bar')?.textContent).toContain('一店');
  });

  it('leaves out the offers of a shop that is no longer chosen', async () => {
    // Each request leaves its own way to be answered here, so the case decides when the answer
    // arrives.
    const answers: (() => void)[] = [];
    vi.spyOn(service, 'getLastResourceDetailList').mockImplementation(
      () =>
        new Promise<never>((resolve) =>
          answers.push(() => resolve({ success: true, data: { details: [offer('中厚板')] } } as never)),
        ),
    );
    const fixture = TestBed.createComponent(ResourcePublishComponent);
    await vi.waitFor(() => expect(answers.length).toBe(1));
    // The empty value means no shop, for which the rows are an empty list without a request.
    await (fixture.componentInstance as Editor).onStore('');
    // Only now comes the first shop's answer, which must not fill the list any more.
    answers[0]();
    await fixture.whenStable();
    const page: HTMLElement = fixture.nativeElement;
    expect(page.querySelector('.goods')).toBeNull();
    expect(page.textContent).toContain('点我添加第一条资源');
  });
});
