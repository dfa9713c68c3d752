/** Height and width of an icon in points: from the small one in a chip to a large one with large text. */
export const ICON_SIZES = [12, 15, 18, 19.5, 22.5, 24, 25.4, 30, 39];

export interface Icon {
  name: string;
  /** Left, top, width and height in the page. */
  box: [number, number, number, number];
}

/** Where the ink of an icon has its middle, as a share of its box, and how much of the box it fills. */
export type Ink = { x: number; y: number; amount: number };

/** Runs in a page of the client: covers it with all icons of its styles, in each size, once the styles are there. */
export async function showIcons(sizes: number[]): Promise<Icon[]> {
  const findNames = () =>
    ([...document.styleSheets].flatMap(({ cssRules }) => [...cssRules]) as CSSStyleRule[])
      .filter(({ selectorText, style }) => /^\.icon-[\w-]+$/.test(selectorText) && style.getPropertyValue('--icon'))
      .map(({ selectorText }) => selectorText.slice(1));
  let names = findNames();
  while (names.length === 0) {
    await new Promise((resolve) => setTimeout(resolve, 50));
    names = findNames();
  }
  const sheet = document.createElement('div');
  sheet.style.cssText = `position: fixed; inset: 0; z-index: 99999; padding-right: calc(100vw - 390px); background: #fff;
    color: #000; display: flex; flex-wrap: wrap; align-content: flex-start`;
  for (const size of sizes) {
    for (const name of names) {
      const icon = document.createElement('i');
      icon.className = `icon ${name}`;
      icon.style.fontSize = `${size / 1.5}px`;
      sheet.append(icon);
    }
  }
  document.body.append(sheet);
  return [...sheet.children].map((icon, index) => {
    const { x, y, width, height } = icon.getBoundingClientRect();
    return { name: `${names[index % names.length]} ${width}`, box: [x, y, width, height] };
  });
}

/** Runs in a browser page, which can read a picture. */
export async function measureIcons([screenshot, icons, ratio]: readonly [string, Icon[], number]): Promise<Ink[]> {
  const picture = await (await fetch(`data:image/png;base64,${screenshot}`)).blob();
  const bitmap = await createImageBitmap(picture);
  const canvas = new OffscreenCanvas(bitmap.width, bitmap.height).getContext('2d')!;
  canvas.drawImage(bitmap, 0, 0);
  return icons.map(({ box }) => {
    const [left, top, width, height] = box.map((length) => Math.round(length * ratio));
    const { data } = canvas.getImageData(left, top, width, height);
    const sum = { x: 0, y: 0, amount: 0 };
    for (let index = 0; index < width * height; index++) {
      const ink = 1 - data[index * 4] / 255;
      sum.amount += ink;
      sum.x += ink * (index % width);
      sum.y += ink * Math.floor(index / width);
    }
    return { x: sum.x / sum.amount / width, y: sum.y / sum.amount / height, amount: sum.amount / width / height };
  });
}
