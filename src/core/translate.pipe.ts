/*
 * Lets templates show a text through `TranslateService`: unlisted texts stay as they are, null or
 * undefined becomes ''.
 */
import { inject, Pipe, type PipeTransform } from '@angular/core';
import { TranslateService } from './translate.service';

@Pipe({ name: 'translate' })
export class TranslatePipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(text: string | null | undefined): string {
    return this.translate.getTranslateText(text);
  }
}
