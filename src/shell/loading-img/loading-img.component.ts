/*
 * Fills its container with a centred loading text; it has no inputs or state.
 */
import { Component } from '@angular/core';

@Component({
  selector: 'app-loading-img',
  template: '正在加载中...',
  styles: `
    :host {
      display: grid;
      place-items: center;
      height: 100%;
      color: #3d4145;
      background: #fff;
    }
  `,
})
export class LoadingImgComponent {}
