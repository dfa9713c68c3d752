import { Refusal } from '../service';

export const isWebAddress = (address = ''): boolean => /^https?:\/\//i.test(address) && URL.canParse(address);

/** Pages redirect to and show nothing but web addresses. */
export function needWebAddress(address = ''): string {
  if (!isWebAddress(address)) throw new Refusal(400, '地址无效');
  return address;
}
