import type { QueryReply } from '../core/query-envelope';
import { Visit } from '../core/visit';
import { isLostReply, isSuccess } from '../core/response';
import { LOST } from '../framework/form-page';
import { MyPicker, type PickerItem } from '../framework/my-picker';
import { type Progress, ProgressBar } from '../framework/progress-bar';
import { UNREADABLE } from '../framework/record-loader';
import type { RecordPage } from '../framework/record-page';
import { ui } from '../framework/ui/ui';
import { DateUtil } from '../utility/date-util';
import { StringUtil } from '../utility/string-util';
import { Utility } from '../utility/utility';
import { type ContractTemplate, TradeBillService } from './trade-bill.service';

interface SignedBill {
  /** Its user may have gone on to another bill. */
  page: Pick<RecordPage<object>, 'findNews' | 'id' | 'tell' | 'toast'>;
  /** See `createSignPrint`. */
  printType: 3 | 4;
  getTemplates: () => Promise<QueryReply<ContractTemplate>>;
  /** Who signs with whom: the beginning of the file's name. */
  getParties: () => string;
  /** The contract is stored, or may be. */
  onMade: () => void;
}

const SIGNING_TIME = 60_000;
const PERHAPS_MADE = '上次签约没有收到答复，合同可能已经生成，请先核对签约合同。仍要再次签约吗？';
const { htmlEncode } = StringUtil;

const toItem = ({ PageUrl, PageName, Memo }: ContractTemplate, index: number): PickerItem => ({
  value: PageUrl,
  filter: PageName,
  text: PageName,
  html: `<div class="signtemplateitem">${htmlEncode(PageName)}<div class="quiet">${htmlEncode(Memo?.trim() || PageName)}</div></div>`,
  checked: index === 0,
});

/** Makes a contract of a bill: the user picks a print template, and what it prints is stored with the bill. */
export class ContractSigner {
  private picker: MyPicker | null = null;
  private isUnderWay = false;
  private isPerhapsMade = false;

  constructor(private readonly bill: SignedBill) {}

  async open(): Promise<void> {
    if (this.isUnderWay || (this.isPerhapsMade && !(await Utility.confirm(PERHAPS_MADE)))) return;
    this.picker ??= new MyPicker({
      title: '请选择合同模板',
      onConfirm: ([template]) => void this.sign(template?.value),
    });
    this.picker.show();
    if (this.picker.itemData.length === 0) void this.refresh();
  }

  /** Keeps the list of templates as new as the bill. */
  async refresh(): Promise<void> {
    const { picker } = this;
    if (!picker) return;
    const reply = await this.bill.getTemplates();
    if (picker !== this.picker) return;
    if (isSuccess(reply)) {
      picker.setItemData(reply.data.rows.map(toItem));
    } else if (picker.itemData.length === 0) {
      picker.close();
      ui.alert(reply.message || UNREADABLE);
    }
  }

  destroy(): void {
    this.picker?.destroy();
    this.picker = null;
  }

  private async sign(pageUrl: PickerItem['value'] | undefined): Promise<void> {
    if (this.isUnderWay) return;
    if (!pageUrl) return ui.alert('必须选择一个合同模板');
    this.isUnderWay = true;
    const progress = ProgressBar.show({ title: '开始生成合同', timeout: SIGNING_TIME });
    const failure = await Visit.current.during(this.makeContract(String(pageUrl), progress));
    progress.hide();
    this.isUnderWay = false;
    if (failure) this.bill.page.tell(failure);
    else this.bill.page.toast('生成合同成功，正在加载..');
  }

  /** The empty text when the contract is stored. */
  private async makeContract(pageUrl: string, progress: Progress): Promise<string> {
    const { page, printType, getParties, onMade } = this.bill;
    const id = Number(page.id);
    const service = TradeBillService.Instance;
    progress.process(10, '开始获取合同内容');
    const print = await service.getPrintContent(id, pageUrl);
    // A print page can't lead to the login when that is over. The question about the bill does.
    if (!print?.html) return (await page.findNews()) || '获取合同内容失败';
    // What was printed is what its user has read.
    const news = await page.findNews();
    if (news) return news;
    progress.process(40, '开始生成合同');
    const fileName = `${getParties()}${DateUtil.toString(new Date(), 'YYYYMMDDhhmmss')}.pdf`;
    const reply = await service.createSignPrint(id, print, fileName, printType);
    const isLost = isLostReply(reply);
    if (!isLost && !(isSuccess(reply) && reply.data)) return '生成合同失败';
    onMade();
    this.isPerhapsMade = isLost;
    return isLost ? LOST : '';
  }
}
