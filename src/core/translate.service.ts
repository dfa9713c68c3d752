import { Injectable } from '@angular/core';

/** Terms that this app shows under another name. */
const TERMS: Record<string, string> = {
  业务组: '业务组',
  采购业务员: '业务员',
  销售业务员: '业务员',
  新增销售计划: '新增销售计划',
};

@Injectable({ providedIn: 'root' })
export class TranslateService {
  /** The terms are built in; the start-up waits for this in case they ever come from a server. */
  async init(): Promise<void> {}

  getTranslateText(text: string | null | undefined): string {
    return text ? (TERMS[text] ?? text) : '';
  }
}
