import { serve, type ServerType } from '@hono/node-server';
import { Hono } from 'hono';
import { readdir } from 'node:fs/promises';
import type { AddressInfo } from 'node:net';
import { dirname, join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { COMPANIES } from './data/companies';
import { Refusal, type Service, type ServiceContext, type ServiceEnv } from './service';

const HERE = dirname(fileURLToPath(import.meta.url));
/** Services of which every company has its own instance: the order code follows the host. */
const COMPANY_HOSTS = ['kvoa', 'fvnt', 'doc', 'kvrp', 'kvrp3', 'analysis', 'vlx'];

export interface PlatformOptions {
  /** 0 (the default) takes a free port. */
  port?: number;
  /** Folder of the built client, for the addresses /app/ and /h5/. Without it only the services answer. */
  built?: string;
}

/** All services, pages and the client itself behind one address, with a memory of its own. */
export class Platform {
  /** Stands for everything remembered since the start or the last reset, see `state`. */
  run: object = {};
  private server: ServerType | null = null;

  constructor(readonly options: PlatformOptions) {}

  get origin(): string {
    return `http://localhost:${(this.server?.address() as AddressInfo | null)?.port}`;
  }

  /** Begins again with a fresh copy of the sample data. */
  reset(): void {
    this.run = {};
  }

  async listen(): Promise<void> {
    const app = await createApp(this);
    await new Promise<void>((resolve, reject) => {
      this.server = serve({ fetch: app.fetch, port: this.options.port ?? 0 }, () => resolve());
      this.server.once('error', reject);
    });
  }

  async close(): Promise<void> {
    const { server } = this;
    if (!server) return;
    if ('closeAllConnections' in server) server.closeAllConnections();
    await new Promise((resolve) => server.close(resolve));
  }
}

/** Starts a platform. Tests start one each, on a free port: `const platform = await createPlatform()`. */
export async function createPlatform(options: PlatformOptions = {}): Promise<Platform> {
  const platform = new Platform(options);
  await platform.listen();
  return platform;
}

async function createApp(platform: Platform): Promise<Hono<ServiceEnv>> {
  const app = new Hono<ServiceEnv>();
  app.use(async (c, next) => {
    c.set('platform', platform);
    c.set('company', null);
    c.set('isLegacyHost', false);
    await next();
  });
  for (const { host, routes } of await findServices()) {
    const serviceApp = new Hono<ServiceEnv>();
    routes(serviceApp);
    app.route(`/${host}`, serviceApp);
    if (COMPANY_HOSTS.includes(host)) {
      app.use(`/${host}/:orderCode/*`, async (c, next) => {
        const orderCode = c.req.param('orderCode');
        c.set('company', COMPANIES.find((one) => Object.values(one.orders).includes(orderCode)) ?? null);
        await next();
      });
      app.route(`/${host}/:orderCode`, serviceApp);
    }
  }
  app.notFound((c) => c.text(`没有这个地址：${c.req.path}`, 404));
  app.onError((error, c) => refuse(c, error));
  return app;
}

function refuse(c: ServiceContext, error: Error) {
  if (error instanceof Refusal) return c.text(error.message, error.status);
  console.error(error);
  return c.text('服务发生异常', 500);
}

async function findServices(): Promise<Service[]> {
  const folder = join(HERE, 'services');
  const names = (await readdir(folder)).filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts')).sort();
  const modules = await Promise.all(names.map((name) => import(pathToFileURL(join(folder, name)).href)));
  return modules.flatMap((module) => module.default as Service | Service[]);
}
