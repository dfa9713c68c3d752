import { toUrlSegment } from '../navigation/app.service';
import { Road } from '../navigation/road';
import type { HandOverKey, HandOvers } from '../navigation/temp-share';
import type { PageBase } from './page-base';
import { ui } from './ui/ui';

interface Opening<Key extends HandOverKey> {
  url: string;
  id: number | string;
  /** What the user calls the record. */
  name: string;
  /** Where the editor finds what is known of the record. */
  key: Key;
  record: HandOvers[Key];
  /** The editor takes the place of this screen. */
  isReplacing?: boolean;
}

/**
 * Opens the editor of a record. Its address names the record, so that what was begun for one never meets another. Only the
 * user gives up what he has entered.
 */
export function openEditor<Key extends HandOverKey>(
  page: PageBase,
  { url, id, name, key, record, isReplacing }: Opening<Key>,
): void {
  const address = `${url};id=${toUrlSegment(id)}`;
  const open = () => {
    if (page.isLeft) return;
    page.appService.setTempShareData(record, key);
    if (isReplacing) page.navigateByUrl(address, { replaceUrl: true });
    else page.appService.openPageAbout(name, address);
  };
  if (!Road.current.isFormWaiting(address)) return open();
  const openAnew = () => {
    Road.current.drop((kept) => kept === address);
    open();
  };
  ui.modal({
    text: `【${name}】上次填写的内容尚未保存。重新填写将不会保留这些内容。`,
    buttons: [
      { text: '重新填写', isDanger: true, onClick: openAnew },
      { text: '继续上次填写', bold: true, onClick: open },
    ],
  });
}
