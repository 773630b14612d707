import { readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Plugin } from 'vite';
import { serviceAddress } from '../sandbox/src/service-address.ts';

const { SCRIPT_HOSTS = '', IMAGE_HOSTS, REQUEST_HOSTS, FRAME_HOSTS, FORM_HOSTS, PORTAL_DOMAIN = '', VITE_STORE_ID } = process.env;
const { SIGN_IN_ADDRESS = '/', OLD_BROWSER_COUNTER = '', VITE_LIVE_CHAT = '', VITE_MAP_SERVICE } = process.env;

const headers = (frameAncestors: string, cacheControl = 'no-cache') => ({
  // Else browsers go on with the page of a former release, whose scripts are gone.
  'cache-control': cacheControl,
  'content-security-policy': [
    ["default-src 'self'"],
    ["script-src 'self'", SCRIPT_HOSTS],
    ["style-src 'self' 'unsafe-inline'"],
    ["img-src 'self' blob: data:", IMAGE_HOSTS],
    ["font-src 'self' data:"],
    ["connect-src 'self' blob:", REQUEST_HOSTS],
    ["worker-src 'self' blob:"],
    ["frame-src 'self' blob:", FRAME_HOSTS],
    ["object-src 'none'"],
    ["base-uri 'none'"],
    ["form-action 'self'", FORM_HOSTS],
    [frameAncestors],
    ["require-trusted-types-for 'script'"],
    // Maps make elements of their own.
    ['trusted-types default lit-html dompurify', VITE_MAP_SERVICE && "google-maps-api-loader google-maps-api#html 'allow-duplicates'"],
  ]
    .map((rule) => rule.filter(Boolean).join(' '))
    .filter(Boolean)
    .join('; '),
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

/** What the pages that stand alone find in an attribute. */
const attributes = [
  ['invaliduser.html', 'data-login-url', SIGN_IN_ADDRESS],
  ['unsupported.html', 'data-analytics-address', OLD_BROWSER_COUNTER],
  ['live-chat.html', 'data-live-chat-address', VITE_LIVE_CHAT],
] as const;

/** Writes what a deployment sets into the build, with the headers that its server has to send, and sends them in the preview. */
export function deployment(): Plugin {
  return {
    name: 'deployment',
    config: () => ({
      define: {
        __SCRIPT_HOSTS__: JSON.stringify(SCRIPT_HOSTS.split(' ').filter(Boolean)),
        'import.meta.env.PORTAL_DOMAIN': JSON.stringify(PORTAL_DOMAIN),
      },
    }),
    generateBundle() {
      const write = (fileName: string, source: string) => this.emitFile({ type: 'asset', fileName, source });
      write('headers.json', JSON.stringify(headersOf, null, 2));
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
        if (serviceAddress.test(url)) return next();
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
