import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { getRequestListener } from '@hono/node-server';
import { Hono } from 'hono';
import { documentsService } from './documents';
import { payrollService } from './payroll';
import { peopleService } from './people';
import { signInService } from './sign-in';
import { timeService } from './time';

export async function startOwnServices() {
  const app = new Hono();
  app.route('/', signInService());
  app.route('/time-rem', timeService());
  app.route('/', payrollService());
  app.route('/party-rem', peopleService());
  app.route('/docmgmt/api', documentsService());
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
