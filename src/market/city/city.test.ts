/*
 * Checks the filing of known cities under letters, the search among them, and the recommendations
 * that mix recent choices with large cities. Small helpers turn plain names into records shaped
 * like those of the service, so the tests need no answer from it.
 */
import { expect, test } from 'vitest';
import { CITY_LINES } from './city-lines';
import { fileCities, isFound } from './city-table';
import { findHotCities, recommend, remember } from './recommended-cities';

/**
 * Codes count down from 900 by position, so an id tells which name it came from: 898 is the third
 * one handed in.
 */
const known = (...names: string[]) =>
  names.map((Name, index) => ({ Name, Code: `${900 - index}`, Filter: Name === '柬埔寨' ? 'JPZ' : '' }));

const find = (text: string, ...names: string[]) =>
  fileCities(known(...names)).flatMap(([, cities]) =>
    cities.filter((one) => isFound(one, text)).map(({ name }) => name),
  );

test('files the cities that the services know under their letters', () => {
  // The unknown name vanishes, the ending 市 is dropped, and 济南 comes before 柬埔寨 although it was
  // handed in after it.
  expect(
    fileCities(known('上海市', '香港', '霸州市', '沈阳市', '没有这个市', '柬埔寨', '济南市')).map(
      ([letter, cities]) => [letter, ...cities.map(({ name, id }) => `${name} ${id}`)],
    ),
  ).toEqual([
    ['B', '霸州 898'],
    ['H', '香港 899'],
    ['J', '济南 894', '柬埔寨 895'],
    ['S', '上海 900', '沈阳 897'],
  ]);
  // Alone, 柬埔寨 makes no group, although it is filed under J beside other cities.
  expect(fileCities(known('柬埔寨'))).toEqual([]);
});

test.each([
  ['sjz', ['石家庄']],
  ['SJZ', ['石家庄']],
  ['shi', ['石家庄']],
  ['Shi', []],
  ['家庄', ['石家庄']],
  ['jpz', ['柬埔寨']],
  ['hk', ['香港']],
])('%s finds %j', (text, names) => {
  // Capitals match the initials (SJZ) but not the spelled-out name (Shi).
  expect(find(text, '石家庄市', '济南市', '柬埔寨', '香港')).toEqual(names);
});

test('has the telling rows in groups of the right size', () => {
  const sizes = new Map(
    CITY_LINES.split(/\n(?=[A-Z]\n)/).map((group) => [group.trim()[0], group.trim().split('\n').length - 1]),
  );
  // The letter's own line is subtracted from each size; I, O, U and V have no group at all.
  expect([...'LSHEIOUV'].map((letter) => sizes.get(letter))).toEqual([113, 96, 94, 7, ...Array(4).fill(undefined)]);
  for (const line of ['北京 beijing bj S 1', '鞍山 anshan as C 151', '安庆 anqing D 197', '安州区 anzhouqu F 1212'])
    expect(CITY_LINES).toContain(`\n${line}\n`);
});

test('recommends the last three choices, then the large cities', () => {
  const hot = findHotCities([
    { Name: '杭州市', Code: 330100, Filter: '' },
    { Name: '上海市', Code: '310000', Filter: '' },
    { Name: '无锡市', Code: '320200', Filter: '' },
  ]);
  expect(hot.map(({ name }) => name)).toEqual(['上海', '杭州']);

  let recent = remember([], hot, hot[0]);
  expect(recent).toEqual([]);
  // The fourth id pushes out 1 and leaves 4, 3, 2; choosing 2 again only moves it to the front.
  for (const id of [1, 2, 3, 4, 2]) recent = remember(recent, hot, { id, name: `城市${id}` });
  expect(recent.map(({ id }) => id)).toEqual([2, 4, 3]);
  expect(recommend(recent, hot, '杭州').map(({ name }) => name)).toEqual(['杭州', '城市2', '城市4', '城市3', '上海']);
});
