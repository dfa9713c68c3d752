import { PageReuseStrategy } from '../navigation/page-reuse-strategy';
import type { HandOverKey, HandOvers } from '../navigation/temp-share';
import type { PageBase } from './page-base';
import { ui } from './ui/ui';

interface Opening<Key extends HandOverKey> {
  url: string;
  /** Where the editor finds the record. */
  key: Key;
  record: HandOvers[Key];
  /** The editor takes the place of this screen. */
  isReplacing?: boolean;
}

/**
 * Opens the editor of a record. The address doesn't tell which record that is: what is kept there is another one, or this
 * one as it was. Only the user gives up what he has entered in it.
 */
export function openEditor<Key extends HandOverKey>(
  page: PageBase,
  { url, key, record, isReplacing }: Opening<Key>,
): void {
  const open = () => {
    if (page.isLeft) return;
    // From here on back leads to this screen, and not once more to the editor.
    page.appService.PageNavigate.forgetWayTo(url);
    if (isReplacing) page.navigateByUrl(url, { replaceUrl: true });
    else page.openPage(url);
  };
  const openAnew = () => {
    if (page.isLeft) return;
    page.appService.setTempShareData(record, key);
    PageReuseStrategy.dropKept(url);
    open();
  };
  if (!PageReuseStrategy.isBegun(url)) return openAnew();
  ui.modal({
    text: '上次填写的内容尚未保存。重新填写将不会保留这些内容。',
    buttons: [
      { text: '重新填写', isDanger: true, onClick: openAnew },
      { text: '继续上次填写', bold: true, onClick: open },
    ],
  });
}
