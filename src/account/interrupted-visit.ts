import type { AppService } from '../core/app.service';

/** Here nobody has begun anything that he would want to go on with. */
const NOT_WORTH_IT = /^\/?(?:$|\?|entry|autologin|login|register)/;

/**
 * What an ended login has interrupted: where the user was, for which company, and his way back from there. The screens
 * stay as he left them until somebody has logged in.
 */
export class InterruptedVisit {
  private readonly url: string;
  private readonly way: string[] = [];

  constructor(
    private readonly appService: AppService,
    readonly userId: number,
    readonly companyId: number | null,
  ) {
    this.url = appService.getPageNavigatePath();
    const { PageNavigate } = appService;
    // The login screens begin a new way, so this one is taken along.
    for (let last = PageNavigate.getLastGobackData(); last; last = PageNavigate.getLastGobackData()) {
      this.way.unshift(last.url);
      PageNavigate.removeGobackData(last.key);
    }
  }

  /** Where to go on; null when the user was nowhere in particular. */
  resume(): string | null {
    if (NOT_WORTH_IT.test(this.url)) return null;
    for (const url of this.way) this.appService.addPagePathToBackUrl(url);
    return this.url;
  }
}
