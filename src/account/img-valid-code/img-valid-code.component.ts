/*
 * Fetches a captcha picture, collects the points tapped on it and hands them to the parent
 * together with the picture's key. Confirming also starts a countdown, whose end is reported by a
 * second output. The picture signal stands for the open popup: it is set once loading succeeds and
 * emptied on closing or by the back listener.
 */
import { Component, DestroyRef, ElementRef, inject, input, model, output, signal } from '@angular/core';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { ComponentGoBackListener } from '../../navigation/component-go-back-listener';
import { CenteredPopupComponent } from '../centered-popup/centered-popup.component';
import { LoginApi, type ValidCodeCategory, type ValidCodeImage } from '../login-api';

const WAIT_SECONDS = 60;

interface Point {
  x: number;
  y: number;
}

/** The question before every text message: the user taps the characters that stand on their head. */
@Component({
  selector: 'app-imgvalidcode',
  imports: [CenteredPopupComponent, TouchClickDirective],
  templateUrl: './img-valid-code.component.html',
  styleUrl: './img-valid-code.component.css',
})
export class ImgValidCodeComponent {
  readonly vcodeType = input.required<ValidCodeCategory>();
  /** The tapped points, "x,y;x,y", and the captcha's key. Whoever gets the request for the message judges them. */
  readonly ensure = output<{ points: string; m: string }>();
  /** The next message may be asked for. */
  readonly timeout = output<object>();

  /** Seconds until then. */
  readonly verifycodeTime = model(WAIT_SECONDS, { alias: 'verifycodetime' });
  protected readonly image = signal<ValidCodeImage | null>(null);
  protected readonly isBroken = signal(false);
  protected readonly points = signal<Point[]>([]);

  private readonly el = inject<ElementRef<HTMLElement>>(ElementRef);
  /**
   * A back press empties the picture through this callback, without going through `close`.
   */
  private readonly backListener = new ComponentGoBackListener('vcode', () => this.image.set(null));
  private timer = 0;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      // Without this the interval would go on ticking after the component is gone.
      clearInterval(this.timer);
      this.backListener.destroy();
    });
  }

  /** Opens with a new picture. */
  async show(): Promise<void> {
    // Points belong to one picture, so those of the last one are dropped before a new one is
    // loaded.
    this.points.set([]);
    this.isBroken.set(false);
    const image = await ui.busy(LoginApi.Instance.getValidCodeImgPath(this.vcodeType()));
    // Behind another screen it would take that screen's next back press.
    if (!this.el.nativeElement.isConnected) return;
    if (!image) {
      ui.toast('加载图形验证码失败');
      return;
    }
    this.image.set(image);
    this.backListener.addGoBackListener();
  }

  protected onTapPicture(event: MouseEvent | TouchEvent): void {
    // A touch event carries its position in `changedTouches`, a mouse event in itself.
    const { clientX, clientY } = 'changedTouches' in event ? event.changedTouches[0] : event;
    const { left, top } = (event.target as HTMLElement).getBoundingClientRect();
    // Makes the point relative to the tapped element: with its corner at 20,100 a tap at 50,130 is
    // kept as 30,30.
    this.points.update((points) => [...points, { x: clientX - left, y: clientY - top }]);
  }

  protected removePoint(point: Point): void {
    // Compares by identity, so of two taps on the same spot only the chosen one goes.
    this.points.update((points) => points.filter((other) => other !== point));
  }

  protected onEnsure(): void {
    const points = this.points().map(({ x, y }) => `${x},${y}`);
    // Has to be read before `close`, which empties the picture and with it the key.
    const m = this.image()?.m ?? '';
    this.startCountdown();
    this.close();
    this.ensure.emit({ points: points.join(';'), m });
  }

  protected close(): void {
    this.image.set(null);
    this.backListener.goBack();
  }

  private startCountdown(): void {
    // A second confirmation would otherwise leave two intervals counting the same value down.
    clearInterval(this.timer);
    this.verifycodeTime.set(WAIT_SECONDS);
    this.timer = window.setInterval(() => {
      this.verifycodeTime.update((seconds) => seconds - 1);
      // Goes on until zero: after 60 ticks the interval stops itself, and `timeout` is emitted
      // once.
      if (this.verifycodeTime() > 0) return;
      clearInterval(this.timer);
      this.timeout.emit({});
    }, 1000);
  }
}
