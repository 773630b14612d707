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

/**
 * Returns the origins of the addresses in a setting. Addresses on the portal's own host are left
 * out, because they are always allowed.
 */
const originsOf = (...addresses: readonly (string | undefined)[]) =>
  addresses.flatMap((address) =>
    address && /^https?:/.test(address) ? new URL(address).origin : [],
  );

/**
 * Returns the hosts of a setting, together with those of the given addresses. Throws if a host
 * isn't valid, because it could change the meaning of the whole security policy.
 */
function hosts(setting: string, ...addresses: readonly (string | undefined)[]): string {
  const hostsOfSetting = (process.env[setting] ?? '').split(/\s+/).filter(Boolean);
  const validHost = /^(https?|wss?):\/\/(\*\.)?[\w.-]+(:(\d+|\*))?$/;
  const invalid = hostsOfSetting.find((host) => !validHost.test(host));
  if (invalid)
    throw new Error(
      `${setting} names “${invalid}”: write each host like https://a.example.com, with spaces between them.`,
    );
  const uniqueHosts = new Set([...hostsOfSetting, ...originsOf(...addresses)]);
  return [...uniqueHosts].join(' ');
}
const { VITE_TRACKING_ADDRESS, VITE_ANALYTICS_AGENT, VITE_TOUR_GUIDE, VITE_VIDEO_PLAYER } =
  process.env;
const scriptHosts = hosts('SCRIPT_HOSTS', VITE_ANALYTICS_AGENT, VITE_TOUR_GUIDE, VITE_MAP_SERVICE);

/** Each rule is a list of its parts. Parts without a value are left out. */
const securityRules: (string | undefined)[][] = [
  ["default-src 'self'"],
  ["script-src 'self'", scriptHosts],
  ["style-src 'self' 'unsafe-inline'"],
  ["img-src 'self' blob: data:", hosts('IMAGE_HOSTS', OLD_BROWSER_COUNTER)],
  ["font-src 'self' data:"],
  [
    "connect-src 'self' blob:",
    hosts('REQUEST_HOSTS', VITE_TRACKING_ADDRESS, ...VITE_PHONE_SERVERS.split(/\s+/)),
  ],
  ["worker-src 'self' blob:"],
  ["frame-src 'self' blob:", hosts('FRAME_HOSTS', VITE_VIDEO_PLAYER)],
  ["object-src 'none'"],
  ["base-uri 'none'"],
  ["form-action 'self'", hosts('FORM_HOSTS', VITE_LIVE_CHAT)],
  ["require-trusted-types-for 'script'"],
  // The map library creates its own trusted types policies.
  [
    'trusted-types default lit-html dompurify',
    VITE_MAP_SERVICE && "google-maps-api-loader google-maps-api#html 'allow-duplicates'",
  ],
];
const securityPolicy = securityRules.map((parts) => parts.filter(Boolean).join(' ')).join('; ');

const headers = (frameAncestors: string, cacheControl = 'no-cache') => ({
  // Otherwise browsers could keep the page of a former release, whose scripts no longer exist.
  'cache-control': cacheControl,
  'content-security-policy': frameAncestors
    ? `${securityPolicy}; ${frameAncestors}`
    : securityPolicy,
  // Don't add a cross-origin-opener-policy. The browser would start a new process for each visit,
  // and the dashboard would take twice as long on a phone.
  'permissions-policy': 'camera=(), microphone=(), payment=(), usb=()',
  'referrer-policy': 'same-origin',
  'strict-transport-security': 'max-age=31536000',
  'x-content-type-options': 'nosniff',
});

const ownFrames = "frame-ancestors 'self'";
const domainFrames = PORTAL_DOMAIN
  ? `${ownFrames} ${PORTAL_DOMAIN}:* *.${PORTAL_DOMAIN}:*`
  : ownFrames;

const scripts = '/assets/*';
/** "*" applies to all other files. */
const headersByAddress: Record<string, Record<string, string>> = {
  '*': headers(ownFrames),
  // The names of these files change with their content, so browsers can keep them for a year.
  [scripts]: headers(ownFrames, 'public, max-age=31536000, immutable'),
  // This page is also embedded by the phone app, whose own page is a local file. No
  // `frame-ancestors` rule can allow that, so the page itself checks who embeds it.
  '/assistant/oidc-silent-redirect.html': headers(VITE_STORE_ID ? '' : domainFrames),
};

/**
 * Returns the configuration for an nginx server, with these headers and all other settings that the
 * portal needs.
 */
function nginx(): string {
  const location = (pattern: string, tryFiles: string, address: string) => {
    const headerLines = Object.entries(headersByAddress[address]!).map(
      ([name, value]) => `  add_header ${name} "${value}";`,
    );
    return [`location ${pattern} {`, `  try_files ${tryFiles};`, ...headerLines, '}'].join('\n');
  };
  const pages = Object.keys(headersByAddress).filter(
    (address) => address !== '*' && address !== scripts,
  );
  const serviceAddresses = serviceAddressPattern.source.replaceAll('\\/', '/');
  const blocks = [
    `# Written by the build: include it in the server that has the portal’s certificate, its files as "root", and an upstream "portal_services".
client_max_body_size 30m; # Documents have up to 25 MB.
underscores_in_headers on; # Services know users by vndl_prl_vl.
gzip on;
gzip_proxied any;
gzip_types application/javascript application/json image/svg+xml text/css text/javascript;`,
    'location ~ ^/(headers\\.json|nginx\\.conf)$ {\n  return 404;\n}',
    `# Addresses of services, even if a file has the same name.
location ~ ${serviceAddresses} {
  try_files /none @services;
}`,
    // Without "always", nginx adds the headers only to successful responses. Otherwise browsers
    // would keep a 404 for a year.
    location('^~ /assets/', '$uri =404', scripts),
    ...pages.map((address) => location(`= ${address}`, '$uri =404', address)),
    location('= /', '/index.html =404', '*'),
    location('/', '$uri @services', '*'),
    `location @services {
  proxy_pass http://portal_services;
  proxy_set_header host $http_host;
  proxy_set_header x-forwarded-for $proxy_add_x_forwarded_for;
  proxy_set_header x-forwarded-proto $scheme;
}`,
  ];
  return `${blocks.join('\n\n')}\n`;
}

/** The settings that static pages read from an attribute. */
const pageSettings = [
  { page: 'invaliduser.html', attribute: 'data-login-url', value: SIGN_IN_ADDRESS },
  { page: 'unsupported.html', attribute: 'data-analytics-address', value: OLD_BROWSER_COUNTER },
  { page: 'live-chat.html', attribute: 'data-live-chat-address', value: VITE_LIVE_CHAT },
];

/**
 * Writes the settings of a deployment into the build, together with the headers for its server. The
 * preview server sends the same headers.
 */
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
      const write = (fileName: string, source: string) =>
        this.emitFile({ type: 'asset', fileName, source });
      write('headers.json', JSON.stringify(headersByAddress, null, 2));
      write('nginx.conf', nginx());
      for (const { page, attribute, value } of pageSettings) {
        const markup = readFileSync(new URL(`../shell/public/${page}`, import.meta.url), 'utf8');
        const emptySetting = new RegExp(`${attribute}="[^"]*"`);
        write(
          page,
          markup.replace(emptySetting, () => `${attribute}="${value}"`),
        );
      }
      write(
        'content/portal-domain.js',
        `export const portalDomain = ${JSON.stringify(PORTAL_DOMAIN)};\n`,
      );
    },
    configurePreviewServer({ middlewares, config }) {
      const headersFile = resolve(config.root, config.build.outDir, 'headers.json');
      const builtHeaders: typeof headersByAddress = JSON.parse(readFileSync(headersFile, 'utf8'));
      middlewares.use(({ url = '/' }, response, next) => {
        if (serviceAddressPattern.test(url)) return next();
        const isScript = url.startsWith(scripts.slice(0, -1));
        const address = isScript ? scripts : url.split('?')[0]!;
        const headersOfFile = builtHeaders[address] ?? builtHeaders['*']!;
        response.setHeaders(new Map(Object.entries(headersOfFile)));
        // An `import()` sends an origin and a `fetch` doesn't. With the `vary` header, the browser
        // couldn't reuse the cached file of one for the other.
        if (isScript) response.removeHeader('vary');
        next();
      });
    },
  };
}
