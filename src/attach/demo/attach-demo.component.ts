import { Component } from '@angular/core';
import { WechatShell } from '../../device/wechat-shell';
import { type AttachLoadEvent, AttachManagerAllComponent } from '../attach-manager-all/attach-manager-all.component';
import type { AttachFile } from '../file.service';
import { PublicAttachComponent } from '../public-attach/public-attach.component';

/** The attachment widget with all that its own screen leaves off. "several" in the address lets several be selected. */
@Component({
  selector: 'app-attach-demo',
  imports: [AttachManagerAllComponent],
  template: `
    <app-attachmanager-all
      canSel
      hasSeachText
      deleteText="移除"
      autoFileTypeText="签收单"
      [upload]="onUpload"
      [mulSel]="getRouteParam('select') === 'several'"
      (loaddata)="onSearch($event)"
      (deleteAccessory)="onDelete($event)"
      (loadimgpath)="onLoadPath($event)"
      (finishSel)="onSelected($event.data)"
    />
  `,
})
export class AttachDemoComponent extends PublicAttachComponent {
  constructor() {
    super();
    // Stands in for the page that sets up the WeCom kit.
    Object.assign(WechatShell.Instance, { isWeComJSSDKInit: true, isInitSuccess: true });
  }

  protected onSearch({ callback, ...event }: AttachLoadEvent): Promise<void> {
    const find = (files: AttachFile[] | null) =>
      callback(files && files.filter((file) => file.FileName.includes(event.searchText)));
    return this.onLoad({ ...event, callback: find });
  }

  protected onSelected(files: AttachFile[] | null): void {
    document.title = files?.map((file) => file.FileName).join() ?? 'none';
  }
}
