import { readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Plugin } from 'vite';
import { serviceAddressPattern } from '../sandbox/src/service-address.ts';

const {
  PORTAL_DOMAIN = '',
  VITE_STORE_ID,
  SIGN_IN_ADDRESS = '/',
  OLD_BROWSER_COUNTER = '',
  VITE_LIVE_CHAT = '',
  VITE_MAP_SERVICE,
  VITE_PHONE_SERVERS = '',
} = process.env;

/** What a setting names, each of its addresses by its origin: what stands on the portal's own host needs no leave. */
const originsOf = (...addresses: readonly (string | undefined)[]) =>
  addresses.flatMap((address) => (address && /^https?:/.test(address) ? new URL(address).origin : []));

/** The hosts of a setting, with those that follow from others. One that is none would make the whole policy another one. */
function hosts(setting: string, ...addresses: readonly (string | undefined)[]): string {
  const named = (process.env[setting] ?? '').split(/\s+/).filter(Boolean);
  const wrong = named.find((host) => !/^(https?|wss?):\/\/(\*\.)?[\w.-]+(:(\d+|\*))?$/.test(host));
  if (wrong) throw new Error(`${setting} names “${wrong}”: write each host like https://a.example.com, with spaces between them.`);
  return [...new Set([...named, ...originsOf(...addresses)])].join(' ');
}
const { VITE_TRACKING_ADDRESS, VITE_ANALYTICS_AGENT, VITE_TOUR_GUIDE, VITE_VIDEO_PLAYER } = process.env;
const scriptHosts = hosts('SCRIPT_HOSTS', VITE_ANALYTICS_AGENT, VITE_TOUR_GUIDE, VITE_MAP_SERVICE);

const headers = (frameAncestors: string, cacheControl = 'no-cache') => ({
  // Else browsers go on with the page of a former release, whose scripts are gone.
  'cache-control': cacheControl,
  'content-security-policy': [
    ["default-src 'self'"],
    ["script-src 'self'", scriptHosts],
    ["style-src 'self' 'unsafe-inline'"],
    ["img-src 'self' blob: data:", hosts('IMAGE_HOSTS', OLD_BROWSER_COUNTER)],
    ["font-src 'self' data:"],
    ["connect-src 'self' blob:", hosts('REQUEST_HOSTS', VITE_TRACKING_ADDRESS, ...VITE_PHONE_SERVERS.split(/\s+/))],
    ["worker-src 'self' blob:"],
    ["frame-src 'self' blob:", hosts('FRAME_HOSTS', VITE_VIDEO_PLAYER)],
    ["object-src 'none'"],
    ["base-uri 'none'"],
    ["form-action 'self'", hosts('FORM_HOSTS', VITE_LIVE_CHAT)],
    [frameAncestors],
    ["require-trusted-types-for 'script'"],
    // Maps make elements of their own.
    ['trusted-types default lit-html dompurify', VITE_MAP_SERVICE && "google-maps-api-loader google-maps-api#html 'allow-duplicates'"],
  ]
    .map((rule) => rule.filter(Boolean).join(' '))
    .filter(Boolean)
    .join('; '),
  // No cross-origin-opener-policy: the browser would begin a process anew for each visit, and show the dashboard twice as late on a phone.
  'permissions-policy': 'camera=(), microphone=(), payment=(), usb=()',
  'referrer-policy': 'same-origin',
  'strict-transport-security': 'max-age=31536000',
  'x-content-type-options': 'nosniff',
});

const ownFrames = "frame-ancestors 'self'";
const domainFrames = PORTAL_DOMAIN ? `${ownFrames} ${PORTAL_DOMAIN}:* *.${PORTAL_DOMAIN}:*` : ownFrames;

const scripts = '/assets/*';
/** By address; "*" is for all other files. */
const headersOf: Record<string, Record<string, string>> = {
  '*': headers(ownFrames),
  // Their names change with what is in them.
  [scripts]: headers(ownFrames, 'public, max-age=31536000, immutable'),
  // It also answers the phone app, whose page comes from files: no rule can name those, so there the page judges alone.
  '/assistant/oidc-silent-redirect.html': headers(VITE_STORE_ID ? '' : domainFrames),
};

/** The same as a part of an nginx server, with whatever else the portal needs of one. */
function nginx(): string {
  const location = (place: string, work: string, address: string) => {
    const own = Object.entries(headersOf[address]!).map(([name, value]) => `  add_header ${name} "${value}";`);
    return [`location ${place} {`, `  ${work}`, ...own, '}'].join('\n');
  };
  return `${[
    `# Written by the build: include it in the server that has the portal’s certificate, its files as "root", and an upstream "portal_services".
client_max_body_size 30m; # Documents have up to 25 MB.
underscores_in_headers on; # Services know users by vndl_prl_vl.
gzip on;
gzip_proxied any;
gzip_types application/javascript application/json image/svg+xml text/css text/javascript;`,
    'location ~ ^/(headers\\.json|nginx\\.conf)$ {\n  return 404;\n}',
    `# The services’, also where a file has such a name.\nlocation ~ ${serviceAddressPattern.source.replaceAll('\\/', '/')} {\n  try_files /none @services;\n}`,
    // Without "always": an answer that says that there is no such file must not be kept for a year.
    location('^~ /assets/', 'try_files $uri =404;', scripts),
    ...Object.keys(headersOf)
      .filter((address) => address !== '*' && address !== scripts)
      .map((address) => location(`= ${address}`, 'try_files $uri =404;', address)),
    location('= /', 'try_files /index.html =404;', '*'),
    location('/', 'try_files $uri @services;', '*'),
    `location @services {
  proxy_pass http://portal_services;
  proxy_set_header host $http_host;
  proxy_set_header x-forwarded-for $proxy_add_x_forwarded_for;
  proxy_set_header x-forwarded-proto $scheme;
}`,
  ].join('\n\n')}\n`;
}

/** What the pages that stand alone find in an attribute. */
const attributes = [
  ['invaliduser.html', 'data-login-url', SIGN_IN_ADDRESS],
  ['unsupported.html', 'data-analytics-address', OLD_BROWSER_COUNTER],
  ['live-chat.html', 'data-live-chat-address', VITE_LIVE_CHAT],
] as const;

/** Writes what a deployment sets into the build, with the headers that its server has to send, and sends them in the preview. */
export function deploymentPlugin(): Plugin {
  return {
    name: 'deployment',
    config: () => ({
      define: {
        __SCRIPT_HOSTS__: JSON.stringify(scriptHosts.split(' ').filter(Boolean)),
        'import.meta.env.PORTAL_DOMAIN': JSON.stringify(PORTAL_DOMAIN),
      },
    }),
    generateBundle() {
      const write = (fileName: string, source: string) => this.emitFile({ type: 'asset', fileName, source });
      write('headers.json', JSON.stringify(headersOf, null, 2));
      write('nginx.conf', nginx());
      for (const [page, name, value] of attributes) {
        const text = readFileSync(new URL(`../shell/public/${page}`, import.meta.url), 'utf8');
        write(
          page,
          text.replace(new RegExp(`${name}="[^"]*"`), () => `${name}="${value}"`),
        );
      }
      write('content/portal-domain.js', `export const portalDomain = ${JSON.stringify(PORTAL_DOMAIN)};\n`);
    },
    configurePreviewServer({ middlewares, config }) {
      const built: typeof headersOf = JSON.parse(readFileSync(resolve(config.root, config.build.outDir, 'headers.json'), 'utf8'));
      middlewares.use(({ url = '/' }, response, next) => {
        if (serviceAddressPattern.test(url)) return next();
        const isScript = url.startsWith(scripts.slice(0, -1));
        const own = built[isScript ? scripts : url.split('?')[0]!] ?? built['*']!;
        response.setHeaders(new Map(Object.entries(own)));
        // An import names its origin and a fetch does not: with this header the browser would keep one for the other only after asking.
        if (isScript) response.removeHeader('vary');
        next();
      });
    },
  };
}
