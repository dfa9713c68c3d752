import { CITY_LINES } from './city-lines';

/** Places of the directory and the market: region code, name as the services write it, initials. */
export interface City {
  Code: string;
  Name: string;
  Filter: string;
}

export const CITIES: readonly City[] = [
  ['330100', '杭州市', 'hz'],
  ['310000', '上海市', 'sh'],
  ['110000', '北京市', 'bj'],
  ['440100', '广州市', 'gz'],
  ['120000', '天津市', 'tj'],
  ['420100', '武汉市', 'wh'],
  ['510100', '成都市', 'cd'],
  ['610100', '西安市', 'xa'],
  ['130100', '石家庄市', 'sjz'],
  ['320100', '南京市', 'nj'],
  ['340100', '合肥市', 'hf'],
  ['500000', '重庆市', 'cq'],
  ['450100', '南宁市', 'nn'],
  ['900001', '柬埔寨', 'jpz'],
].map(([Code, Name, Filter]) => ({ Code, Name, Filter }));

/** All that users can choose, whether anybody trades there or not. */
export const KNOWN_CITIES: readonly City[] = CITY_LINES.trim()
  .split('\n')
  .map((line) => line.split(' '))
  .map(([Code, Name, Filter]) => ({ Code, Name, Filter }));

export const cityName = (code: string): string => CITIES.find((city) => city.Code === code)?.Name ?? '';
