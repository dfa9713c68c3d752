/*
 * Puts the kit's operations behind buttons and shows what came of them. Handlers pass callbacks to
 * `ui` that write into `answer`, and three signals count refreshes, taps and arrivals at the end
 * of the list. Date fields, pull to refresh and endless scrolling need real elements, so they are
 * set up once the view exists; pull to refresh is taken down when the page goes.
 */
import { type AfterViewInit, Component, type ElementRef, type OnDestroy, signal, viewChild } from '@angular/core';
import { TouchClickDirective } from '../../touch-click.directive';
import { makeDateField } from '../calendar';
import { Utility } from '../../../utility/utility';
import { type SheetButton, ui } from '../ui';

const ICONS =
  'back next up down close check add search filter more menu share phone delete edit calendar refresh camera place copy info file user home message truck chart box';

/** Every operation of the kit and every class of its sheet on one page. */
@Component({
  selector: 'app-kit-demo',
  imports: [TouchClickDirective],
  templateUrl: './kit-demo.component.html',
  styles: ':host { display: block; height: 100%; }',
})
export class KitDemoComponent implements AfterViewInit, OnDestroy {
  protected readonly icons = ICONS.split(' ');
  protected readonly isDark = signal(false);
  /** What the last operation answered. */
  protected readonly answer = signal('');
  protected readonly refreshCount = signal(0);
  protected readonly tapCount = signal(0);
  protected readonly endCount = signal(0);

  private readonly content = viewChild.required<ElementRef<HTMLElement>>('content');
  private readonly panel = viewChild.required<ElementRef<HTMLElement>>('panel');
  private readonly popup = viewChild.required<ElementRef<HTMLElement>>('popup');
  private readonly date = viewChild.required<ElementRef<HTMLInputElement>>('date');
  private readonly time = viewChild.required<ElementRef<HTMLInputElement>>('time');

  ngAfterViewInit(): void {
    const answer = (values: string[]) => this.answer.set(values.join(' '));
    // The first field answers with one text, such as "2024-03-05", the second with five parts that
    // are joined to "2024 03 05 07 30".
    makeDateField(this.date().nativeElement, false, { onChange: answer, isClearable: false });
    makeDateField(this.time().nativeElement, true, { onChange: answer });

    const element = this.content().nativeElement;
    const pull = ui.pullToRefresh(element);
    pull.start();
    element.addEventListener('refresh', () => {
      this.refreshCount.update((count) => count + 1);
      // Nothing is loaded here, so a timer plays the part of the request and ends the refresh
      // after 600 ms.
      setTimeout(() => pull.end(), 600);
    });
    ui.infiniteScroll(element).start();
    element.addEventListener('infinite', () => this.endCount.update((count) => count + 1));
  }

  ngOnDestroy(): void {
    ui.pullToRefresh(this.content().nativeElement).destroy();
  }

  protected toggleTheme(): void {
    this.isDark.update((isDark) => !isDark);
    // The sheet has both palettes, but the one that the theme service has set would win over them.
    document.body.removeAttribute('style');
    // The signal is passed as the second argument, so the class is set to match it instead of
    // being flipped on its own.
    document.body.classList.toggle('mytheme-dark', this.isDark());
  }

  protected showToast(): void {
    ui.toast('已复制分享地址');
  }

  protected showAlerts(): void {
    // The markup in the text shows how the alert treats it: taken as HTML, it would change the
    // page's title. The second alert is asked for at once, without waiting for the first to close.
    ui.alert('<img src=x onerror="document.title=\'?\'">\n第二行', () => this.answer.set('第一个已关闭'));
    ui.alert('第二个提示', () => this.answer.set('第二个已关闭'));
  }

  protected showConfirm(): void {
    // Makes a handler for each text; calling `answer` here sets nothing yet.
    const answer = (text: string) => () => this.answer.set(text);
    ui.confirm('确定删除这张单据吗？', answer('确定'), answer('取消'), '删除单据');
  }

  protected showPrompt(): void {
    const save = (value: string) => this.answer.set(`发票号：${value}`);
    // The undefined only holds the place of an argument that is left out, so that '2026' can
    // follow.
    ui.prompt('请输入发票号', '报发票号', save, undefined, '2026');
  }

  protected showModal(): void {
    ui.modal({
      text: '该功能仅支持在APP端查看，请下载材驿通APP',
      buttons: [{ text: '下次再说' }, { text: '下载APP', bold: true, onClick: () => this.answer.set('下载') }],
    });
  }

  protected showSheet(): void {
    // Not awaited, so the sheet is asked for while the five seconds still run. Its 取消 button calls
    // `hideIndicator` without waiting for them to end.
    void ui.busy(Utility.sleep(5000));
    const pick = (text: string) => ({ text, onClick: () => this.answer.set(text) });
    const groups: SheetButton[][] = [
      [pick('拍照上传'), pick('从相册上传')],
      [{ text: '取消', bg: 'danger', onClick: () => ui.hideIndicator() }],
    ];
    ui.actionSheet(groups, () => this.answer.set('未选择'));
  }

  protected showBusy(): void {
    void ui.busy(Utility.sleep(1500));
  }

  protected openPanel(): void {
    ui.openPanel(this.panel().nativeElement);
  }

  protected closePanel(): void {
    ui.closePanel();
  }

  protected openPopup(): void {
    ui.openPopup(this.popup().nativeElement);
  }

  protected closePopup(): void {
    ui.closePopup(this.popup().nativeElement);
  }

  protected countTap(): void {
    this.tapCount.update((count) => count + 1);
  }
}
