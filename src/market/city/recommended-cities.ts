import type { YellowPageCityItem } from '../../partners/social.service';
import { shortName } from './city-table';

export interface RecommendedCity {
  id: string | number;
  name: string;
}

const HOT_CITIES = ['上海', '杭州', '苏州', '重庆', '成都', '西安', '广州'];
const MOST_RECENT = 3;

const isSame = (one: RecommendedCity, id: string | number): boolean => String(one.id) === String(id);

/** The large cities in the order of their codes. */
export const findHotCities = (known: readonly YellowPageCityItem[]): RecommendedCity[] =>
  known
    .map((city) => ({ id: city.Code, name: shortName(city) }))
    .filter(({ name }) => HOT_CITIES.includes(name))
    .sort((one, another) => Number(one.id) - Number(another.id));

/** The user's last choices before the large cities, and the current one before all. */
export function recommend(recent: RecommendedCity[], hot: RecommendedCity[], current: string): RecommendedCity[] {
  const cities = [...recent, ...hot].filter(
    (city, index, all) => all.findIndex((one) => isSame(one, city.id)) === index,
  );
  const first = cities.find((city) => city.name === current);
  return first ? [first, ...cities.filter((city) => city !== first)] : cities;
}

/** The last choices with another one; a large city is recommended anyway. */
export function remember(recent: RecommendedCity[], hot: RecommendedCity[], city: RecommendedCity): RecommendedCity[] {
  const known = recent.find((one) => isSame(one, city.id));
  if (known) return [known, ...recent.filter((one) => one !== known)];
  if (hot.some((one) => isSame(one, city.id))) return recent;
  return [{ id: city.id, name: city.name }, ...recent.slice(0, MOST_RECENT - 1)];
}
