import { randomInt } from 'node:crypto';
import { state } from '../service';
import { OneTimeKeys } from './one-time-keys';

export interface Point {
  x: number;
  y: number;
}

interface Captcha {
  category: string;
  picture: string;
  /** Centres of the characters that stand on their head. */
  targets: Point[];
}

// Characters that nobody takes for upright when they aren't.
const CHARACTERS = '钢铁贸易仓库运货车船材价票';
const COLOURS = ['#1d4e89', '#8a3324', '#2f6b3c', '#6b3fa0', '#9a5b00'];
const WIDTH = 260;
const HEIGHT = 110;
const PLACES = 5;
/** About a fingertip around the centre, and never as far as the next character. */
const TOLERANCE = 23;

export const captchas = state(() => new OneTimeKeys<Captcha>());

export function drawCaptcha(category: string): Captcha {
  const characters = pick([...CHARACTERS], PLACES);
  const upsideDown = new Set(pick([...Array(PLACES).keys()], randomInt(1, 4)));
  const targets: Point[] = [];
  const drawn = characters.map((character, place) => {
    const x = Math.round((WIDTH / PLACES) * (place + 0.5)) + randomInt(-3, 4);
    const y = randomInt(32, HEIGHT - 31);
    const turn = randomInt(-14, 15) + (upsideDown.has(place) ? 180 : 0);
    if (upsideDown.has(place)) targets.push({ x, y });
    return `<text transform="translate(${x} ${y}) rotate(${turn})" dy=".36em" fill="${COLOURS[place]}">${character}</text>`;
  });
  const lines = COLOURS.slice(0, 3).map(
    (colour) =>
      `<path d="M0 ${randomInt(HEIGHT)}Q${randomInt(WIDTH)} ${randomInt(HEIGHT)} ${WIDTH} ${randomInt(HEIGHT)}" stroke="${colour}"/>`,
  );
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${HEIGHT}"><rect width="100%" height="100%" fill="#f3efe6"/><g fill="none" opacity=".35">${lines.join('')}</g><g font-family="sans-serif" font-size="36" font-weight="700" text-anchor="middle">${drawn.join('')}</g></svg>`;
  return { category, picture, targets };
}

/** Whether the taps ("x,y;x,y") hit every character that stands on its head, and nothing else. */
export function judgeTaps(captcha: Captcha, taps: string): boolean {
  const points = taps.split(';').map((tap) => tap.split(',').map(Number));
  const missed = new Set(captcha.targets);
  return (
    points.every(([x, y]) => {
      const hit = [...missed].find((target) => Math.hypot(target.x - x, target.y - y) <= TOLERANCE);
      return hit !== undefined && missed.delete(hit);
    }) && missed.size === 0
  );
}

function pick<T>(from: T[], count: number): T[] {
  const left = [...from];
  return Array.from({ length: count }, () => left.splice(randomInt(left.length), 1)[0]);
}
