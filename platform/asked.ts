import type { ApiBase } from '../src/core/api-base';
import type { ErpReply } from '../src/core/response';
import type { Platform } from './server';
import { signIn } from './service';

/**
 * For tests: the client's own data service puts its questions to this platform, past the client's HTTP layer, as a user
 * of 青禾钢贸.
 */
export function askPlatform<Service extends ApiBase>(service: Service, platform: Platform): Service {
  const userCode = 'asking';
  signIn(platform, userCode, 10001);
  const callErp = async <T>(act: string, record: object | null): Promise<ErpReply<T>> => {
    const reply = await fetch(`${platform.origin}/kvrp/qhgm/PageFunRouter.act?act=${act}`, {
      method: 'POST',
      headers: { cookie: `OrvelIdentity=${userCode}` },
      body: new URLSearchParams({ sn: '1', json: JSON.stringify(record) }),
    });
    return (await reply.json()) as ErpReply<T>;
  };
  Object.assign(service, { callErp });
  return service;
}
