/*
 * Prepares the WeChat script kit on the way to another page, whose address comes in the query
 * parameter `goback`. Without that address nothing is set up. A failed set-up is shown for a
 * moment and doesn't stop the way on.
 */
import { Component, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { ParamMap } from '@angular/router';
import { SystemConfig } from '../../core/system-config';
import { WebStore } from '../../core/web-store';
import { WechatHelper } from '../../device/wechat-helper';
import { WechatShell } from '../../device/wechat-shell';
import { DetailPageBase } from '../../framework/detail-page-base';
import { Utility } from '../../utility/utility';

/** Sets WeChat's script kit up and goes on to the page that needs it. */
@Component({
  selector: 'app-thirdpartplugininit',
  template: '<p role="status">{{ tip() }}</p>',
  styleUrl: '../login-parts/waiting-page.css',
})
export class ThirdPartPluginInitComponent extends DetailPageBase {
  protected readonly tip = signal('....');

  constructor() {
    super('plugininit');
    // `takeUntilDestroyed()` without an argument works only in an injection context, such as this
    // constructor.
    this.route.queryParamMap.pipe(takeUntilDestroyed()).subscribe((params) => void this.setUp(params));
  }

  private async setUp(params: ParamMap): Promise<void> {
    const goback = params.get('goback');
    if (!goback || (await this.isWeComReady())) return;
    try {
      // For pages outside the client.
      const query = params.get('b7gr');
      // Stored before the set-up, so it is there for its readers even when the kit fails.
      if (query) WebStore.local.set('thirdapp_warrantyquery', query);
      await WechatHelper.Instance.initWeChatJSDK();
    } catch (error) {
      console.error('初始化三方插件发生异常', error);
      this.tip.set('初始化发生错误部分功能无法使用');
      // Leaves the user a second to read the tip before the page changes.
      await Utility.sleep(1000);
    }
    // Replaces this page in the history, so going back doesn't land here and start the set-up
    // again.
    this.navigateByUrl(goback, { replaceUrl: true });
  }

  private async isWeComReady(): Promise<boolean> {
    return SystemConfig.isWeComApp && WechatShell.Instance.getIsInWeCom() && WechatShell.Instance.getIsWechatInit();
  }
}
