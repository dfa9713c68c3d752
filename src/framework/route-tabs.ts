import { computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationCancel, NavigationEnd, NavigationError, NavigationSkipped, Router } from '@angular/router';

const ENDS = [NavigationEnd, NavigationCancel, NavigationError, NavigationSkipped];

/**
 * Tabs that have an address each, made in a field of their screen. `read` names the tab of an address, null for that of
 * another screen. The tapped tab is marked at once; until its list is there, `isChanging` keeps a quick thumb from opening
 * a row of the old one: `<main [inert]="tabs.isChanging()">`.
 */
export class RouteTabs<Name extends string> {
  private readonly router = inject(Router);
  private readonly last = signal<Name | null>(null);
  private readonly opening = signal<Name | null>(null);
  /** Whose list is there. */
  readonly shown = computed(() => this.last() ?? this.first);
  readonly marked = computed(() => this.opening() ?? this.shown());
  readonly isChanging = computed(() => this.opening() !== null);

  constructor(
    private readonly read: (url: string) => Name | null,
    private readonly first: Name,
    onChange?: () => void,
  ) {
    // Inside a home frame the screen comes to be only after the navigation to it has ended.
    this.last.set(read(this.router.url));
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationEnd) {
        const before = this.shown();
        this.last.set(this.read(event.urlAfterRedirects) ?? before);
        if (this.shown() !== before) onChange?.();
      }
      if (!ENDS.some((kind) => event instanceof kind)) return;
      const ended = this.read((event as NavigationEnd).url);
      if (ended === this.opening() || (ended === null && event instanceof NavigationEnd)) this.opening.set(null);
    });
  }

  /** False for the tab that is there already, or on its way. */
  choose(name: Name): boolean {
    if (name === this.marked()) return false;
    this.opening.set(name);
    return true;
  }
}
