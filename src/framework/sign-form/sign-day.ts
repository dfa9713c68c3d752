import { toUrlSegment } from '../../navigation/app.service';
import { Road } from '../../navigation/road';

/**
 * The day that the address of a signing form names. What was counted before a colleague has signed other goods stands
 * under the address without a day, and goes on there.
 */
export function toSignDay(form: string, id: string, day: string): string {
  return Road.current.isFormWaiting(`${form}/${toUrlSegment(id)}/null`) ? '' : day;
}
