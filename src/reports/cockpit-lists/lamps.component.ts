/*
 * Turns one warning value into a strip of three lights and a spoken name for it. The template asks
 * isLit for each light, and the lit getter uses the same test for the aria-label, so what is seen
 * and what is read aloud agree.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/**
 * The order here is the order on screen. Each value also forms a class name such as light-3, so a
 * new entry needs a matching style.
 */
const LIGHTS = [
  { value: 3, name: '红' },
  { value: 2, name: '黄' },
  { value: 1, name: '绿' },
];

/** A red, a yellow and a green light, of which one is lit, or none. */
@Component({
  selector: 'app-lamps',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <span class="strip" role="img" [attr.aria-label]="lit">
      @for (light of lights; track light.value) {
        <i [class]="isLit(light.value) ? 'lit light-' + light.value : ''"></i>
      }
    </span>
    <span class="quiet">{{ label() }}</span>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: flex-start;
      gap: 0.2rem;
      font-size: var(--Basefontsize);
    }
    .strip {
      display: flex;
      gap: 0.25rem;
      padding: 0.15rem 0.3rem;
      border-radius: 1rem;
      background: var(--SplitBackgroundColor);
    }
    i {
      width: 0.6rem;
      height: 0.6rem;
      border-radius: 50%;
      border: 1px solid var(--quiet);
      opacity: 0.5;
    }
    .lit {
      border-color: transparent;
      opacity: 1;
    }
    .light-3 {
      background: var(--danger);
    }
    .light-2 {
      background: var(--chart-2);
    }
    .light-1 {
      background: var(--success);
    }
  `,
})
export class LampsComponent {
  readonly label = input.required<string>();
  readonly value = input.required<number | string | null>();
  protected readonly lights = LIGHTS;

  protected get lit(): string {
    return LIGHTS.find(({ value }) => this.isLit(value))?.name ?? '无';
  }

  /**
   * Number() lets text match as well: "2" lights yellow. Null becomes 0, which no light has, so
   * the strip stays dark and is named 无.
   */
  protected isLit(value: number): boolean {
    return Number(this.value()) === value;
  }
}
