/*
 * Turns the chosen mode into light or dark and applies it to the device, the style variables and
 * classes of the body, and `shownTheme`. The choice (`configTheme`) and the mode on screen
 * (`theme`) are kept apart, because following the system can mean either. Start-up, the user's
 * choice and the phone's change events all pass through `setTheme`, which stores the choice before
 * it shows anything.
 */
import { Injectable } from '@angular/core';
import { SystemConfig } from '../core/system-config';
import { DeviceFactory } from '../device/device-factory';
import { shownTheme } from '../framework/ui/theme';
import { UserService } from './user.service';

/**
 * `None` must stay 0: the `||` fallbacks below count on its being falsy. The member names matter
 * too, as they are what `UserService` is given to store.
 */
export enum UIMode {
  None,
  BySystem,
  Light,
  Dark,
}

type ShownMode = UIMode.Light | UIMode.Dark;

/** The style variables that every screen takes its colours from: light, dark. */
const PALETTE: Record<string, [light: string, dark: string]> = {
  BarBackgroundColor: ['#ffffff', '#000000'],
  PrimaryBackgroundColor: ['#ffffff', '#121315'],
  PrimaryFontColor: ['#3d4145', '#cdcdcd'],
  PanelBackgroundColor: ['#ffffff', '#202125'],
  BorderColor: ['#f2f4f7', 'rgba(0,0,0,0.5)'],
  FontGray: ['#8b959a', '#8a898f'],
  DarkBlue: ['#598bff', '#3781c8'],
  DarkRed: ['#D0021B', '#ffb229'],
  RedBadge: ['#FF4060', '#fd3b2f'],
  ErrorColor: ['#fd1d3c', '#ef2d07'],
  EffectColor: ['#598bff', '#3781c8'],
  SplitBackgroundColor: ['#f2f4f7', '#121315'],
  BarFontSize: ['.8rem', '.8rem'],
  PointFontSize: ['.7rem', '.7rem'],
  Basefontsize: ['.6rem', '.6rem'],
};

const DESCRIPTIONS: Partial<Record<UIMode, string>> = {
  [UIMode.Dark]: '暗夜模式',
  [UIMode.Light]: '浅色模式',
  [UIMode.BySystem]: '跟随系统',
};

/** Shows the client light or dark, as the user chose or as the phone is set. */
@Injectable({ providedIn: 'root' })
export class Theme {
  private configTheme: UIMode | null = null;
  private theme: ShownMode | null = null;

  setDefaultTheme(): Promise<void> {
    const name = UserService.Instance.getUserTheme() as keyof typeof UIMode | null;
    // No name, an unknown one and `None` all end as `BySystem`.
    return this.setTheme((name && UIMode[name]) || UIMode.BySystem);
  }

  /** Without a resolved mode, the phone says what following the system means now. */
  async setTheme(chosen: UIMode, resolved: ShownMode | null = null): Promise<void> {
    this.configTheme = chosen;
    UserService.Instance.setUserTheme(UIMode[chosen]);
    // A given `resolved` wins, then an explicit light or dark; anything else asks the phone. Only
    // that last case waits, so an explicit choice shows at once.
    const shown =
      resolved ?? (chosen === UIMode.Dark || chosen === UIMode.Light ? chosen : await this.getThemeBySystem());
    // Another choice may have been made while the phone was asked.
    if (this.configTheme !== chosen) return;
    this.show(shown);
  }

  listenerUIModeChanged(): void {
    this.device.afterUIModeChange((event) => {
      console.log('afterUIModeChange event=', event);
      const mode = this.getThemeBySystemValue(event.style);
      // An explicit light or dark ignores the phone's changes. Passing `mode` on spares asking the
      // phone again.
      if (this.configTheme === UIMode.BySystem && mode !== UIMode.None) void this.setTheme(UIMode.BySystem, mode);
    });
  }

  getThemeBySystemValue(value: string | null | undefined): ShownMode | UIMode.None {
    if (value === 'light') return UIMode.Light;
    return value === 'dark' ? UIMode.Dark : UIMode.None;
  }

  async getThemeBySystem(): Promise<ShownMode> {
    const { data } = await this.device.getUIMode();
    // An answer other than "light" or "dark" becomes `None`, which is 0, and so falls through to
    // `Light`.
    return this.getThemeBySystemValue(data) || UIMode.Light;
  }

  /** The mode shown. */
  getTrueTheme(): ShownMode | null {
    return this.theme;
  }

  /** The mode chosen. */
  getCurTheme(): UIMode | null {
    return this.configTheme;
  }

  getCurThemeDesc(): string | null {
    return this.getThemeDesc(this.configTheme);
  }

  getThemeDesc(mode: UIMode | null): string | null {
    return (mode && DESCRIPTIONS[mode]) || null;
  }

  private show(mode: ShownMode): void {
    // Comes before the early return, so the device is told each time, even when the page needs no
    // change.
    this.changeDeviceUIMode(mode);
    // New values restyle the whole page, even when they are the old ones.
    if (mode === this.theme) return;
    this.theme = mode;
    const { classList, style } = document.body;
    for (const [name, [light, dark]] of Object.entries(PALETTE)) {
      // In dark mode `BarBackgroundColor`, for example, sets `--BarBackgroundColor` to `#000000`.
      style.setProperty(`--${name}`, mode === UIMode.Dark ? dark : light);
    }
    classList.toggle('mytheme-light', mode === UIMode.Light);
    classList.toggle('mytheme-dark', mode === UIMode.Dark);
    shownTheme.set(mode === UIMode.Dark ? 'dark' : 'light');
  }

  private changeDeviceUIMode(mode: ShownMode): void {
    // The colours match `BarBackgroundColor` in `PALETTE`; change both together. Nobody waits for
    // the device.
    void (mode === UIMode.Dark
      ? this.device.changeUIMode('dark', '#000000')
      : this.device.changeUIMode('light', '#ffffff'));
  }

  /**
   * Looked up at each use, so the values of `SystemConfig` count as they are then.
   */
  private get device() {
    return DeviceFactory.getDevice(SystemConfig.systemSubType, SystemConfig.systemSubTypeConfig);
  }
}
