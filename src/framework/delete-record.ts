import { ports } from '../core/ports';
import { isFailedReply, isLostReply } from '../core/response';
import { BILL_CHANGED } from '../navigation/missions';
import { LOST, OFFLINE, type SaveReply } from './form-page';
import type { RecordPage } from './record-page';
import { ui } from './ui/ui';

interface Deletion {
  question: string;
  send: () => Promise<SaveReply>;
}

/** 删除 of a detail: asks, sends once, and leaves the screen of a record that is gone. */
export function deleteRecord(page: RecordPage<object>, { question, send }: Deletion): void {
  const announce = () => page.appService.announceMission({ commond: BILL_CHANGED });
  const run = async () => {
    if (ports.device()?.IsNetWorkOnline === false) return ui.alert(OFFLINE);
    const news = await page.findNews();
    if (news) return page.tell(news);
    const reply = await ui.busy(send());
    if (isLostReply(reply)) {
      announce();
      page.tell(LOST);
    } else if (isFailedReply(reply)) {
      page.tell(reply?.message || '删除失败');
    } else {
      page.toast('删除成功');
      // Nobody asks for it any more, whatever is announced.
      page.loader.end();
      page.onGoBack();
      announce();
    }
  };
  ui.modal({
    text: question,
    buttons: [{ text: '取消' }, { text: '确定', bold: true, isDanger: true, onClick: () => void run() }],
  });
}
