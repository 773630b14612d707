import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { getRequestListener } from '@hono/node-server';
import { Hono } from 'hono';
import { documents } from './documents';
import { payroll } from './payroll';
import { people } from './people';
import { time } from './time';
import { wayIn } from './way-in';

/** Our services, each with what it keeps, at one address. */
export async function openServices() {
  const app = new Hono();
  app.route('/', wayIn());
  app.route('/time-rem', time());
  app.route('/', payroll());
  app.route('/party-rem', people());
  app.route('/docmgmt/api', documents());
  const server = createServer(getRequestListener(app.fetch));
  await new Promise<void>((resolve) => server.listen(0, resolve));
  return {
    address: `http://localhost:${(server.address() as AddressInfo).port}`,
    close() {
      server.closeAllConnections();
      server.close();
    },
  };
}
