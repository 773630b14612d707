// npm run nginx   builds the portal and serves it as a deployment does: with nginx, and the
//                 configuration that the build has written. The sandbox, or the host in SERVICES,
//                 answers the requests to services.
import { spawn } from 'node:child_process';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { buildPortal, ensurePackages, port, root } from './ready.mjs';

ensurePackages();
if (!buildPortal()) process.exit(1);

process.chdir(root);
const { preview } = await import('vite');
// nginx serves the files, and sends all requests to services to this server.
const services = await preview({ logLevel: 'silent', preview: { port: port + 1 } });

const folder = join(root, 'node_modules/.cache/nginx');
mkdirSync(folder, { recursive: true });
const configuration = join(folder, 'nginx.conf');
writeFileSync(
  configuration,
  `daemon off;
pid ${folder}/pid;
error_log stderr warn;
events {}
http {
  types {
    application/javascript js;
    application/json json;
    font/ttf ttf;
    font/woff2 woff2;
    image/png png;
    image/svg+xml svg;
    text/css css;
    text/html html;
  }
  access_log off;
  client_body_temp_path ${folder}/body;
  proxy_temp_path ${folder}/proxy;
  fastcgi_temp_path ${folder}/fastcgi;
  uwsgi_temp_path ${folder}/uwsgi;
  scgi_temp_path ${folder}/scgi;
  upstream portal_services {
    server 127.0.0.1:${port + 1};
  }
  server {
    listen ${port};
    root ${join(root, 'shell/dist')};
    include ${join(root, 'shell/dist/nginx.conf')};
  }
}
`,
);
console.log(`The portal is on http://localhost:${port}`);
const nginx = spawn('nginx', ['-p', folder, '-c', configuration], { stdio: 'inherit' });
nginx.on('error', () => {
  console.error('nginx isn’t installed here.');
  process.exit(1);
});
nginx.on('exit', async (code) => {
  await services.close();
  process.exit(code ?? 0);
});
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => nginx.kill('SIGTERM'));
