import { serve, type ServerType } from '@hono/node-server';
import { Hono, type Context } from 'hono';
import { bodyLimit } from 'hono/body-limit';
import { compress } from 'hono/compress';
import { cors } from 'hono/cors';
import { readdir } from 'node:fs/promises';
import type { AddressInfo } from 'node:net';
import { dirname, join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { type Address, addressesOf } from './access';
import { serveClient } from './client';
import { addFunctionRouter, type DeclaredAct, type ErpPart } from './erp/erp';
import { type Fault, faults, strike } from './faults';
import { serveReturnPages } from './outside/return-pages';
import { servePlatformPage } from './page';
import { Refusal, type Service, type ServiceEnv, userCodeOf } from './service';
import { type AppCode, COMPANIES } from './world/companies';
import { momentOf } from './world/day';
import { playHistory } from './world/history';

const HERE = dirname(fileURLToPath(import.meta.url));
/** Services of which every company has its own instance: the order code follows the host. */
const COMPANY_HOSTS: readonly AppCode[] = ['kvoa', 'fvnt', 'doc', 'kvrp', 'kvrp3', 'analysis', 'vlx'];
/**
 * Services with a host name of their own: old pages ask `<company code>kvrp-kvrp.<domain>`, and links in texts name
 * `<order code>.<service>.<domain>`.
 */
const NAMED_HOSTS = [/^(\w+?)(kvoa|kvrp|fvnt)-(?:oa|kvrp|fvnt)\./, /^(\w+)\.(kvrp|kvrp3|doc|vlx)\./];
const LARGEST_BODY = 30 * 1024 * 1024;

export interface PlatformOptions {
  /** 0 (the default) takes a free port. */
  port?: number;
  /** Folder of the built client, for the addresses /app/ and /h5/. Without it only the services answer. */
  built?: string;
  /** Pages reload by themselves after `reload()`. */
  development?: boolean;
  /** A day that today shall be, for example "2026-03-18". Its clock starts at ten in the morning with every reset. */
  today?: string;
}

/** All services, pages and the client itself behind one address, with a memory of its own. */
export class Platform {
  /** Stands for everything remembered since the start or the last reset, see `state`. */
  run: object = {};
  /** Pages of the client that wait for a new build. */
  readonly openPages = new Set<() => void>();
  /** Everything that the services can be asked for, with who may. */
  readonly addresses: Address[] = [];
  readonly acts: DeclaredAct[] = [];
  /** What has happened before the first request. The tables of the sample world begin with it. */
  readonly playHistory = playHistory;
  /** How far the platform's clock is ahead of the machine's, in ms. */
  clockShift = 0;
  private server: ServerType | null = null;

  constructor(readonly options: PlatformOptions) {
    this.reset();
  }

  get origin(): string {
    return `http://localhost:${(this.server?.address() as AddressInfo | null)?.port}`;
  }

  /** Begins again with a fresh copy of the sample data, from now on at the given day if there is one. */
  reset(today = this.options.today): void {
    this.run = {};
    this.clockShift = today ? momentOf(today, '10:00:00').getTime() - Date.now() : 0;
  }

  /** The time by the platform's clock, which all services and the sample data go by. */
  now(): Date {
    return new Date(Date.now() + this.clockShift);
  }

  /** Lets a later request fail. */
  fail(fault: Fault): void {
    faults(this).push({ ...fault });
  }

  /** Tells the open pages that there is a new build. */
  reload(): void {
    for (const tell of this.openPages) tell();
  }

  async listen(): Promise<void> {
    const app = await createApp(this);
    const fetch = (request: Request, env: object) => answer(app, request, env);
    // After a long calculation it would close idle connections on which the next request is already waiting.
    const serverOptions = { keepAliveTimeout: 0 };
    await new Promise<void>((resolve, reject) => {
      this.server = serve({ fetch, port: this.options.port ?? 0, serverOptions }, () => resolve());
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

/** The host name of a company's service becomes its address here, `/kvrp/<order code>/…`. */
function answer(app: Hono<ServiceEnv>, request: Request, env: object): Response | Promise<Response> {
  const url = new URL(request.url);
  const pattern = NAMED_HOSTS.find((one) => one.test(url.hostname));
  if (!pattern) return app.fetch(request, env);
  const [prefix, companyCode, host] = pattern.exec(url.hostname)!;
  url.hostname = url.hostname.slice(prefix.length);
  url.pathname = `/${host}/${companyCode}${url.pathname}`;
  return app.fetch(new Request(url, request), { ...env, isNamedHost: true });
}

async function createApp(platform: Platform): Promise<Hono<ServiceEnv>> {
  const app = new Hono<ServiceEnv>();
  app.onError(refuse);
  app.notFound((c) => c.text(`没有这个地址：${c.req.path}`, 404));
  app.use(async (c, next) => {
    c.set('platform', platform);
    c.set('user', null);
    c.set('company', null);
    await next();
  });
  servePlatformPage(app);

  const services = await findServices();
  for (const host of new Set(services.map((service) => service.host))) {
    const parts = services.filter((service) => service.host === host);
    app.route(`/${host}`, createHost(platform, host, parts));
  }
  serveReturnPages(app);
  serveClient(app);
  return app;
}

/** Everything that the files of one host answer, for all companies or, after the order code, for one. */
function createHost(platform: Platform, host: string, parts: Service[]): Hono<ServiceEnv> {
  const shared = new Hono<ServiceEnv>();
  const addresses = addressesOf(shared, host, platform.addresses);
  for (const { routes } of parts) routes?.(addresses);
  const erpParts = parts.map((part) => part.erp).filter((part): part is ErpPart => part !== undefined);
  if (erpParts.length > 0) platform.acts.push(...addFunctionRouter(shared, host, erpParts));

  const app = new Hono<ServiceEnv>();
  app.use(
    cors({ origin: (origin) => (isOwnOrigin(origin) ? origin : null), credentials: true }),
    bodyLimit({
      maxSize: LARGEST_BODY,
      onError: () => {
        throw new Refusal(413, '请求内容过大');
      },
    }),
    compress(),
    // A browser keeps the login's cookie for the plain address alone.
    async (c, next) => (c.env.isNamedHost && !userCodeOf(c) ? c.redirect(c.req.url, 307) : next()),
    strike,
  );
  app.route('/', shared);
  // The files of the old OA have a host of their own.
  const application = host === 'oafiles' ? 'kvoa' : COMPANY_HOSTS.find((one) => one === host);
  if (application) {
    app.use('/:orderCode/*', async (c, next) => {
      const orderCode = c.req.param('orderCode');
      c.set('company', COMPANIES.find((one) => one.orders[application] === orderCode) ?? null);
      await next();
    });
    app.route('/:orderCode', shared);
  }
  return app;
}

/**
 * Only pages of this machine may read answers that belong to a login. A redirected request names no page any more; the
 * browser adds the login's cookie to it for those pages alone.
 */
function isOwnOrigin(origin: string): boolean {
  if (origin === 'null') return true;
  const name = URL.canParse(origin) ? new URL(origin).hostname : '';
  return name === 'localhost' || name.endsWith('.localhost') || name === '127.0.0.1';
}

function refuse(error: Error, c: Context<ServiceEnv>) {
  if (error instanceof Refusal) return c.text(error.message, error.status);
  if (error instanceof URIError) return c.text('请求格式不正确', 400);
  console.error(error);
  return c.text('服务发生异常', 500);
}

async function findServices(): Promise<Service[]> {
  const folder = join(HERE, 'services');
  const names = (await readdir(folder)).filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts')).sort();
  const modules = await Promise.all(names.map((name) => import(pathToFileURL(join(folder, name)).href)));
  return modules.flatMap((module) => module.default as Service | Service[]);
}
