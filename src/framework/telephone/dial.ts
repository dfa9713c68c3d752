import { ports } from '../../core/ports';
import { SystemConfig } from '../../core/system-config';
import { ui } from '../ui/ui';

/** Rings a number: the app through the phone, a browser through the program that it has for it. */
export function dial(tel: string | number | null | undefined): void {
  const number = String(tel ?? '');
  if (SystemConfig.systemType === 'browser') return location.assign(`tel:${number}`);
  const onError = () => ui.alert('抱歉，拨号功能发生错误');
  const device = ports.device();
  if (device) device.dial(number, onError);
  else onError();
}
