/*
 * Asks VersionService what is new and takes one of four ways: a failed answer is told unless the
 * check is silent, a new main version opens the box, a minor one is downloaded here with a
 * progress bar, and anything else emits `noNewVersion`. The box lives in signals: `open` fills
 * them, and the effect in the constructor puts the element into a cover once the view query finds
 * it. `isCancel` runs through it all, as it decides whether the user may put the update off.
 */
import { Component, type ElementRef, effect, output, signal, viewChild } from '@angular/core';
import { ports } from '../../core/ports';
import { SystemConfig } from '../../core/system-config';
import { type VersionCheckResult, VersionService } from '../../core/version.service';
import type { HotUpdateItem } from '../../device/device-base';
import { Utility } from '../../utility/utility';
import { ProgressBar } from '../progress-bar';
import { TouchClickDirective } from '../touch-click.directive';
import { closeCover, openCover } from '../ui/covers';
import { ui } from '../ui/ui';

type MainVersion = Extract<VersionCheckResult, { type: 'updatemainversion' }>;

const DEFAULT_DESCRIPTION = '有更稳定的新版本了，快来尝试一下吧~';

/** Checks for updates: offers a new release of the app in a box, and runs a hot update of its files by itself. */
@Component({
  selector: 'app-update-pop',
  imports: [TouchClickDirective],
  templateUrl: './update-pop.component.html',
  styleUrl: './update-pop.component.css',
})
export class UpdatePopComponent {
  readonly noNewVersion = output();
  // eslint-disable-next-line @angular-eslint/no-output-native -- what the pages around the box listen to
  readonly cancel = output();

  protected readonly isOpen = signal(false);
  protected readonly isCancel = signal(false);
  protected readonly versionName = signal('');
  protected readonly versionDescHtml = signal(DEFAULT_DESCRIPTION);
  private readonly box = viewChild<ElementRef<HTMLElement>>('box');
  private downloadUrl = '';

  constructor() {
    // Runs again when the box element comes or goes, and also when `isCancel` changes, since that
    // is read in here. The cleanup runs before each new run and when the component is destroyed,
    // so a cover never outlives its element.
    effect((onCleanup) => {
      const box = this.box()?.nativeElement;
      if (!box) return;
      // Both do nothing while `isCancel` is false. They differ in what the host hears: `close`
      // only shuts the box, `dismiss` emits `cancel` as well.
      const close = () => this.isCancel() && this.isOpen.set(false);
      const dismiss = () => this.isCancel() && this.onCancel();
      // A forced update can't be put off, neither by the back key nor by a notification that opens another screen.
      if (!this.isCancel()) document.body.append(box);
      openCover(box, { isModal: true, close, dismiss, onScreenLeft: close });
      onCleanup(() => {
        closeCover(box);
        box.remove();
      });
    });
  }

  /** Says whether a check was started. Only one that isn't silent shows that it runs, or that it failed. */
  checkVersion(force = false, silent = true): boolean {
    // `force` passes over the switch in SystemConfig below, but not over this one: outside the app
    // no check is started.
    if (SystemConfig.publishEnv !== 'app') {
      Utility.trace('应用不是App不进行版本检查(SystemConfig.publishEnv!==app)');
      return false;
    }
    if (!SystemConfig.checkVersion && !force) {
      Utility.trace('应用未启用版本检查(SystemConfig.checkVersion=false)');
      return false;
    }
    // Not awaited, so true means started and not finished. A rejected check ends in the console
    // and emits no output.
    this.doCheckVersion(force, silent).catch((error) => console.error('检查版本更新发生异常', error));
    return true;
  }

  open(versionName: string, description: string, downloadUrl: string, isCancel = false): void {
    // An empty name stays empty, while "2.1" becomes ":v2.1".
    this.versionName.set(versionName && `:v${versionName}`);
    this.versionDescHtml.set(description || DEFAULT_DESCRIPTION);
    this.downloadUrl = downloadUrl;
    this.isCancel.set(isCancel);
    this.isOpen.set(true);
  }

  protected onNoNewVersion(): void {
    this.noNewVersion.emit();
  }

  protected onCancel(): void {
    this.isOpen.set(false);
    this.cancel.emit();
  }

  /**
   * Leaves `isOpen` alone, so the box still stands after the browser was opened.
   */
  protected onConfirmUpdateNew(): void {
    ports.device()?.openInNewBrowser(this.downloadUrl, '_system');
  }

  private async doCheckVersion(force: boolean, silent: boolean): Promise<void> {
    const asked = VersionService.Instance.checkAppVersion(force);
    const answer = await (silent ? asked : ui.busy(asked));

    // Success without data falls through to the last branch and counts as no new version.
    if (answer.success === false) {
      if (!silent) ui.toast(answer.message);
    } else if (answer.data?.type === 'updatemainversion') {
      this.updateMainVersion(answer.data);
    } else if (answer.data?.type === 'updateminor') {
      this.offerMinor(answer.data.items);
    } else {
      this.onNoNewVersion();
    }
  }

  private updateMainVersion({ versionname, desc, downloadURL, forceUpdate }: MainVersion): void {
    // The sense turns round here: `forceUpdate` true becomes `isCancel` false.
    this.open(versionname, desc, downloadURL, !forceUpdate);
  }

  private offerMinor(items: HotUpdateItem[]): void {
    const network = ports.device()?.NetWorkState;
    Utility.trace(`当前网络状态:${network}`);
    // Only exactly "wifi" starts the download unasked. Any other value leads to the question, also
    // undefined when there is no device.
    if (network === 'wifi') {
      void this.updateMinor(items);
      return;
    }
    // Shared by the cancel button and every other way of dismissing the dialog, so the host hears
    // `cancel` in both cases.
    const onDismiss = () => this.onCancel();
    ui.modal({
      text: '发现重要更新版本，但您未在wifi下可能消耗较多流量，是否现在更新？',
      buttons: [
        { text: '取消', onClick: onDismiss },
        { text: '确定', bold: true, onClick: () => void this.updateMinor(items) },
      ],
      onDismiss,
      isLasting: true,
    });
  }

  private async updateMinor(items: HotUpdateItem[]): Promise<void> {
    const count = items.length;
    const progress = ProgressBar.show({ title: `共${count}个文件需要更新`, timeout: 0 });
    const result = await ports.device()?.updateMinorVersion(items, (index, name) => {
      const shownName = SystemConfig.isShowUpdVersionDetail ? `:${name}` : '';
      const text = `正在下载第${index + 1}个${shownName},共${count}个`;
      // `index` counts from 0. With 4 files the first report shows 25%, the last 100%; with 3
      // files it goes 33, 66, 100.
      progress.process(Math.floor(((index + 1) / count) * 100), text);
    });
    progress.hide();

    if (result?.success) {
      ui.toast('版本已更新，正在重启');
      this.reloadPage();
    } else {
      // Also reached without a device, as the result is undefined then and the general text is
      // shown.
      ui.alert(result?.message || '发生未知错误');
    }
  }

  /** The client starts again from the updated files. */
  private reloadPage(): void {
    const page = ports.device()?.getWWWRootHTMLPath();
    if (page) location.assign(page);
  }
}
