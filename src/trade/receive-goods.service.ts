import { UserAccess } from '../account/user-access';
import { CommonList } from '../core/common-list';
import { GlobalPrompt } from '../core/global-prompt';
import { ports } from '../core/ports';
import { type ErpReply, isLostReply, isSuccess } from '../core/response';
import { ui } from '../framework/ui/ui';
import { DateUtil } from '../utility/date-util';
import { Utility } from '../utility/utility';
import { tellFailure } from './tell-failure';
import { type ReceivedSalesHeader, TradeBillService } from './trade-bill.service';

/** The screen of the bill. Once it is left, its user would take every question for one about another bill. */
interface BillScreen {
  readonly isLeft: boolean;
}

/** Confirms that the goods of a received sales bill have come: by a code where the ERP wants one, then on its own page. */
export class ReceiveGoodsService {
  static readonly Instance = new ReceiveGoodsService();

  /** True: the page may open. False: the user has heard why not, or doesn't want to. A text is still to be told. */
  async verify(screen: BillScreen, bill: ReceivedSalesHeader, isConfirmNeeded: boolean): Promise<boolean | string> {
    const request = TradeBillService.Instance.getReceiveGoodsVerifyInfo();
    const info = await this.tryPostData(screen, '获取收料验证信息', request);
    if (!info) return false;
    if (info.IsNeedVCode !== true) return !isConfirmNeeded || Utility.confirm('您确定要进行【收料】吗?');
    const isWanted = await Utility.confirm('【收料】需要进行身份验证，是否现在获取验证码？');
    return isWanted && this.sendVCode(screen, bill, info.Phone);
  }

  /** The ERP's own page makes the receipt, and doesn't say so: the bill has to be read anew once it is closed. */
  async createReceiveGoodBill(
    screen: BillScreen,
    { Id, TenantName }: { Id: number; TenantName: string },
    onClosed: () => void,
  ): Promise<void> {
    const { businessOptions, failed } = await ui.busy(CommonList.Instance.getKVRPSystemConfig());
    if (screen.isLeft) return;
    // Without the options the receipt would be made, and couldn't be printed.
    if (failed) return tellFailure();
    const record = {
      Auth: UserAccess.Instance.getLocalUserToken(),
      Id,
      TenantName,
      ReceiveGoodsPrintUrl: businessOptions['ReceiveGoodsPrintUrl'] || null,
    };
    const query = encodeURIComponent(JSON.stringify(record));
    const page = `${TradeBillService.Instance.getKVRPHost()}/Public/CreateReceiveGoodsBillProxyV2.html`;
    ports.device()?.openInNewBrowser(`${page}?${query}`, '_blank')?.addEventListener('exit', onClosed);
  }

  /** What the reply holds; none after a failure, of which the user is told, and none for a screen that was left. */
  private async tryPostData<T>(screen: BillScreen, title: string, request: Promise<ErpReply<T>>): Promise<T | null> {
    const reply = await ui.busy(request);
    if (screen.isLeft) return null;
    if (isSuccess(reply)) return reply.data;
    tellFailure(reply.message || `${title},发生未知错误`);
    return null;
  }

  private async sendVCode(screen: BillScreen, bill: ReceivedSalesHeader, phone: string): Promise<boolean | string> {
    const request = TradeBillService.Instance.sendReceiveGoodsVCode(describe(bill));
    const sent = await this.tryPostData(screen, '发送验证码', request);
    if (!sent) return false;
    return sent.ENVCode ? this.verifyVCode(screen, phone, sent.ENVCode) : '发送验证码发生错误';
  }

  /** Until the code is right or the user gives up. One SMS serves all his tries. */
  private async verifyVCode(screen: BillScreen, phone: string, sentCode: string): Promise<boolean> {
    for (;;) {
      const code = await this.fillVCode(phone);
      if (code === null) return false;
      const reply = await ui.busy(TradeBillService.Instance.receiveGoodsVerifyVCode(sentCode, code));
      if (screen.isLeft) return false;
      if (isSuccess(reply) && reply.data === 'ok') return true;
      // A code that nobody has judged isn't wrong.
      const message = (isLostReply(reply) && reply.message) || '验证码填写错误';
      if (!GlobalPrompt.Instance.getIsShowing(message)) await tell(message);
    }
  }

  private async fillVCode(phone: string): Promise<string | null> {
    const text = `已向手机号【${phone}】发送验证码，请注意查收。`;
    let code = await ask(text, '请输入验证码');
    while (code?.trim() === '') code = await ask(text, '必须填写验证码');
    return code?.trim() ?? null;
  }
}

const tell = (text: string): Promise<void> => new Promise((resolve) => ui.alert(text, resolve));

const ask = (text: string, title: string): Promise<string | null> =>
  new Promise((resolve) => ui.prompt(text, title, resolve, () => resolve(null)));

/** Which goods have come, for the one who reads the SMS. Weighed figures go before the ordered ones. */
export function describe(bill: ReceivedSalesHeader): string {
  const pieces = bill.DFSumAuditUnitNumber || bill.DFSumUnitNumber;
  const tons = bill.DFSumAuditQuantity || bill.DFSumQuantity;
  const parts = [
    bill.DFBillNumber && `：${bill.DFBillNumber}`,
    bill.TenantName,
    bill.ProjectName,
    pieces && `${pieces}件`,
    tons && `${tons}吨`,
    bill.ReceiptDate && `${DateUtil.toDay(bill.ReceiptDate)}签收`,
  ];
  return `接收销售单${parts.filter(Boolean).join(',')}`;
}
