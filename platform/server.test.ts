import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Platform, createPlatform } from './server';

let platform: Platform;
beforeAll(async () => {
  platform = await createPlatform();
});
afterAll(() => platform.close());

test('a service answers under its host', async () => {
  const reply = await fetch(`${platform.origin}/mobile/api/Version/GetConfig`, { method: 'POST' });
  expect(await reply.json()).toMatchObject({ success: true });
});
