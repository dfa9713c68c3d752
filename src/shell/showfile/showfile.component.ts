import { Component, inject } from '@angular/core';
import { DomSanitizer, type SafeResourceUrl } from '@angular/platform-browser';
import { ActivatedRoute } from '@angular/router';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { BackPress } from '../../navigation/back-press';

/** Shows a document of the given address. Opened from outside, by URL. */
@Component({
  selector: 'app-showfile',
  imports: [TouchClickDirective],
  template: `
    <div class="page">
      <header class="navbar">
        <button type="button" touchclick (click)="onGoBack()"><i class="icon icon-back"></i>返回</button>
      </header>
      @if (source) {
        <iframe name="filecontent" title="文件内容" [src]="source"></iframe>
      } @else {
        <main class="content"><p class="empty-state">没有可以查看的文件</p></main>
      }
    </div>
  `,
  styles: `
    iframe {
      flex: 1;
      width: 100%;
      border: 0;
    }
  `,
})
export class ShowFileComponent {
  private readonly sanitizer = inject(DomSanitizer);
  protected readonly source = this.getSource(inject(ActivatedRoute).snapshot.queryParamMap.get('path'));

  protected onGoBack(): void {
    BackPress.Instance.leavePage();
  }

  /** Only web addresses: a script address would run with the rights of this page. */
  private getSource(path: string | null): SafeResourceUrl | null {
    if (!path?.trim()) return null;
    const url = parseDocumentUrl(path.trim());
    return url && this.sanitizer.bypassSecurityTrustResourceUrl(url);
  }
}

/** A web address or a path on this host; callers encode it once or twice. */
function parseDocumentUrl(path: string): string | null {
  try {
    const isDecoded = /^(https?:)?\//i.test(path);
    const url = new URL(isDecoded ? path : decodeURIComponent(path), location.origin);
    return ['http:', 'https:'].includes(url.protocol) ? url.href : null;
  } catch {
    return null;
  }
}
