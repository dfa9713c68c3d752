/*
 * Checks the SMS text made from a bill's header, and that ReceiveGoodsService does nothing more
 * once its screen is left. The second test mocks the service's calls, the confirmation and the
 * browser, and runs verify and createReceiveGoodBill in turn. Call counts add up across its steps,
 * so their order matters.
 */
import { expect, it, vi } from 'vitest';
import { CommonList } from '../core/common-list';
import { ports } from '../core/ports';
import type { DeviceShell } from '../device/device-shell';
import { Utility } from '../utility/utility';
import { describe as describeGoods, ReceiveGoodsService } from './receive-goods.service';
import { type ReceivedSalesHeader, TradeBillService } from './trade-bill.service';

// A weighed 0 gives way to the ordered figure, so 0 and 5 show 5件, while 4 and 5 show 4件. Missing
// parts leave no comma.
it.each<[Partial<ReceivedSalesHeader>, string]>([
  [{}, '接收销售单'],
  [
    { DFBillNumber: 'XS1', TenantName: '青禾', DFSumAuditUnitNumber: 0, DFSumUnitNumber: 5, DFSumQuantity: 1.5 },
    '接收销售单：XS1,青禾,5件,1.5吨',
  ],
  [
    { ProjectName: '东环', DFSumAuditUnitNumber: 4, DFSumUnitNumber: 5, ReceiptDate: '2026-03-18 09:00:00' },
    '接收销售单东环,4件,2026-03-18签收',
  ],
])('an SMS tells which goods are received', (bill, text) => {
  expect(describeGoods(bill as ReceivedSalesHeader)).toBe(text);
});

it('asks and opens nothing for a bill whose screen was left meanwhile', async () => {
  const confirm = vi.spyOn(Utility, 'confirm').mockResolvedValue(true);
  const openInNewBrowser = vi.fn();
  ports.device = () => ({ openInNewBrowser }) as unknown as DeviceShell;
  const config = vi.spyOn(CommonList.Instance, 'getKVRPSystemConfig').mockResolvedValue({ businessOptions: {} });
  vi.spyOn(TradeBillService.Instance, 'getKVRPHost').mockReturnValue('');
  const service = ReceiveGoodsService.Instance;
  const info = vi.spyOn(TradeBillService.Instance, 'getReceiveGoodsVerifyInfo');
  // The second call follows whatever verify answered, so each method must notice a left screen by
  // itself.
  const receive = async (screen: { isLeft: boolean }, IsNeedVCode: boolean) => {
    info.mockResolvedValue({ status: 0, data: { IsNeedVCode, Phone: '' } });
    const answer = await service.verify(screen, {} as ReceivedSalesHeader, true);
    await service.createReceiveGoodBill(screen, { Id: 1, TenantName: '' }, () => {});
    return answer;
  };

  expect(await receive({ isLeft: true }, false)).toBe(false);
  expect(await receive({ isLeft: true }, true)).toBe(false);
  expect(confirm).not.toHaveBeenCalled();
  expect(openInNewBrowser).not.toHaveBeenCalled();
  expect(await receive({ isLeft: false }, false)).toBe(true);
  expect(openInNewBrowser).toHaveBeenCalledOnce();

  // The page would make a receipt that can't be printed.
  config.mockResolvedValue({ businessOptions: {}, failed: true });
  await receive({ isLeft: false }, false);
  // Still the one call from above: failed options end the method before the browser opens.
  expect(openInNewBrowser).toHaveBeenCalledOnce();
});
