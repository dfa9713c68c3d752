import type { YellowPageCityItem } from '../../partners/social.service';
import { CITY_LINES } from './city-lines';

/** A city of the client's own table: what it is found by, and the letter under which it stands. */
export interface City {
  /** A number of the table, or the region code once the services know the city. */
  id: string | number;
  name: string;
  pinyin: string;
  acronym: string;
  /** S and A to F by size, Z for far and scenic places. */
  rank: string;
  firstChar: string;
}

export type CityGroup = [letter: string, cities: City[]];

const LONGEST_ACRONYM = 16;
const ABROAD = '柬埔寨';

function readCityTable(): CityGroup[] {
  const groups: CityGroup[] = [];
  for (const line of CITY_LINES.trim().split('\n')) {
    const [name, pinyin, ...rest] = line.split(' ');
    if (!pinyin) {
      groups.push([name, []]);
      continue;
    }
    const [firstChar, cities] = groups[groups.length - 1];
    const [id, rank, acronym = pinyin.slice(0, LONGEST_ACRONYM)] = rest.reverse();
    cities.push({ id: Number(id), name, pinyin, acronym, rank, firstChar });
  }
  return groups;
}

/** "上海市" is 上海 in the table. */
export const shortName = ({ Name }: YellowPageCityItem): string => Name.replace('市', '');

/** The cities that the services know, under their region codes, filed and ordered by the table. */
export function fileCities(known: readonly YellowPageCityItem[]): CityGroup[] {
  const codes = new Map(known.map((city) => [shortName(city), city.Code]));
  const groups = readCityTable()
    .map(([letter, cities]): CityGroup => {
      const shown = cities.filter((city) => codes.has(city.name));
      return [letter, shown.map((city) => ({ ...city, id: codes.get(city.name)! }))];
    })
    .filter(([, cities]) => cities.length > 0);

  const abroad = known.find((city) => city.Name === ABROAD);
  if (abroad) {
    const acronym = abroad.Filter?.toLowerCase() ?? '';
    const city = { id: abroad.Code, name: ABROAD, pinyin: 'jianpuzhai', acronym, rank: '', firstChar: 'J' };
    groups.find(([letter]) => letter === 'J')?.[1].push(city);
  }
  return groups;
}

/** By a part of the name, the pinyin or the initials; these alone also in capital letters. */
export const isFound = ({ name, pinyin, acronym }: City, text: string): boolean =>
  name.includes(text) || pinyin.includes(text) || acronym.includes(text.toLowerCase());
