import { readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Plugin } from 'vite';
import { serviceAddress } from '../sandbox/src/service-address.ts';

const { SCRIPT_HOSTS = '', IMAGE_HOSTS, REQUEST_HOSTS, FRAME_HOSTS, FORM_HOSTS, PORTAL_DOMAIN = '', VITE_STORE_ID } = process.env;

const headers = (frameAncestors: string) => ({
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
    ['trusted-types default lit-html dompurify'],
  ]
    .map((rule) => rule.filter(Boolean).join(' '))
    .filter(Boolean)
    .join('; '),
  'referrer-policy': 'same-origin',
  'x-content-type-options': 'nosniff',
});

const ownFrames = "frame-ancestors 'self'";
const domainFrames = PORTAL_DOMAIN ? `${ownFrames} ${PORTAL_DOMAIN}:* *.${PORTAL_DOMAIN}:*` : ownFrames;

/** By address; "*" is for all others. */
const headersOf: Record<string, Record<string, string>> = {
  '*': headers(ownFrames),
  // It also answers the phone app, whose page comes from files: no rule can name those, so there the page judges alone.
  '/assistant/oidc-silent-redirect.html': headers(VITE_STORE_ID ? '' : domainFrames),
};

/** Writes what a deployment sets into the build, with the headers that its server has to send, and sends them in the preview. */
export function deployment(): Plugin {
  return {
    name: 'deployment',
    config: () => ({ define: { __SCRIPT_HOSTS__: JSON.stringify(SCRIPT_HOSTS.split(' ').filter(Boolean)) } }),
    generateBundle() {
      const write = (fileName: string, source: string) => this.emitFile({ type: 'asset', fileName, source });
      write('headers.json', JSON.stringify(headersOf, null, 2));
      write('content/portal-domain.js', `export const portalDomain = ${JSON.stringify(PORTAL_DOMAIN)};\n`);
    },
    configurePreviewServer({ middlewares, config }) {
      const built: typeof headersOf = JSON.parse(readFileSync(resolve(config.root, config.build.outDir, 'headers.json'), 'utf8'));
      middlewares.use(({ url = '/' }, response, next) => {
        if (!serviceAddress.test(url)) response.setHeaders(new Map(Object.entries(built[url.split('?')[0]!] ?? built['*']!)));
        next();
      });
    },
  };
}
