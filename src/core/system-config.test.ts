/*
 * Runs the shipped configuration scripts in a bare context and merges what they set into the
 * defaults, so that scripts and defaults can't drift apart unnoticed. The first test checks the
 * merge alone, with made-up values.
 */
import { readFileSync } from 'node:fs';
import { createContext, runInContext } from 'node:vm';
import { describe, expect, it } from 'vitest';
import { mergeSystemConfig } from './system-config';

/** What a page at an address of this protocol has once the shipped scripts have run. */
function runScripts(protocol: string, change = (script: string) => script) {
  // All scripts share this one global object, in this order, and find only `location` beside the
  // language's built-ins.
  const page = createContext({ location: { protocol } });
  for (const name of ['cyr-base', 'cyr-release-android', 'cyr-hostconfig']) {
    runInContext(change(readFileSync(`www/mobileh5ui/config/${name}.js`, 'utf8')), page);
  }
  return page as { ExternalConfig: Record<string, unknown>; ExternalHost: Record<string, unknown>; scheme: string };
}

describe('the system configuration', () => {
  it('takes every value of a script, even an empty one, and keeps the default of a missing one', () => {
    const config = mergeSystemConfig({ appName: '', isCanShare: null, loginTimoutDays: undefined, other: 1 });
    expect(config).toMatchObject({ appName: '', isCanShare: null, loginTimoutDays: 90, systemSubType: 'browser' });
    // Only keys of the defaults are copied.
    expect(config).not.toHaveProperty('other');
    expect(mergeSystemConfig({ systemSubType: 'app', systemType: 'ios' }).systemSubType).toBe('ios');
  });

  it.each([
    ['file:', 'http://'],
    ['apphttps:', 'https://'],
  ])('knows every setting of the shipped scripts on a page of %s', (protocol, scheme) => {
    const { ExternalConfig, ExternalHost, ...page } = runScripts(protocol);
    // A script setting that the defaults don't list is dropped by the merge and fails this match.
    expect(mergeSystemConfig(ExternalConfig)).toMatchObject({ ...ExternalConfig, systemSubType: 'android' });
    expect([page.scheme, ExternalConfig['isUseHttps']]).toEqual([scheme, scheme === 'https://']);
    expect(ExternalHost['portal']).toMatch(scheme);
  });

  it('has no address of another platform once a deployment has named its own', () => {
    const name = "platformDomain = '";
    const { ExternalConfig, ExternalHost } = runScripts('https:', (script) => script.replace(name, `${name}own.`));
    const addresses = JSON.stringify([mergeSystemConfig(ExternalConfig), ExternalHost]);
    // Merged settings include untouched defaults, so an address that no script replaces shows up
    // here, quoted in full.
    expect(addresses.match(/[^"]*(?<!own\.)caiyitong\.example[^"]*/g)).toBeNull();
    expect(addresses).toContain('{ordercode}-kvrp.own.caiyitong.example');
  });
});
