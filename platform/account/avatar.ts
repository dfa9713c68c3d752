/** A round picture with the last character of a name, for everybody without a photo. */
export function avatar(name: string): string {
  const initial = [...name].at(-1) ?? '';
  const hue = ([...name].reduce((sum, character) => sum + (character.codePointAt(0) ?? 0), 0) * 47) % 360;
  const safe = initial.replace(/[&<>]/g, '');
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100" width="200" height="200"><circle cx="50" cy="50" r="50" fill="hsl(${hue} 45% 45%)"/><text x="50" y="50" dy=".36em" font-family="sans-serif" font-size="46" fill="#fff" text-anchor="middle">${safe}</text></svg>`;
}
