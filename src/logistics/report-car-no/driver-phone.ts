import { signal } from '@angular/core';
import type { FleetDriver } from '../logistics-carriage.service';

/** The number under which a driver is reached this time: his own, until somebody types another one. */
export class DriverPhone {
  readonly value = signal('');
  private driverId: number | null = null;
  private isTyped = false;

  readonly enter = (text: string): void => {
    this.isTyped = true;
    this.value.set(text);
  };

  /** For a picked driver, also when only his record has changed: what was typed for him stays. */
  follow({ Id, ContactPhone }: FleetDriver): void {
    if (this.isTyped && Id === this.driverId) return;
    this.driverId = Id;
    this.isTyped = false;
    this.value.set((ContactPhone ?? '').trim());
  }
}
