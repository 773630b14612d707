import react from '@vitejs/plugin-react';
import { defineConfig, type Plugin, runnerImport } from 'vite';
import { serviceAddress } from './sandbox/src/service-address.ts';
import { chunkGroups, preloadPage } from './scripts/chunks.ts';

const port = Number(process.env.PORT ?? 4200);
/** Script hosts of outside services that a deployment uses, such as "https://scripts.example.com". */
const scriptHosts = process.env.SCRIPT_HOSTS ?? '';
/** Where the remote services are; left out, the sandbox answers for them. */
const services = process.env.SERVICES;

const security = {
  'content-security-policy': [
    "default-src 'self'",
    `script-src 'self' ${scriptHosts}`.trim(),
    "style-src 'self' 'unsafe-inline'",
    "img-src 'self' blob: data:",
    "font-src 'self' data:",
    "connect-src 'self' blob:",
    "worker-src 'self' blob:",
    "frame-src 'self' blob:",
    "object-src 'none'",
    "base-uri 'none'",
    "form-action 'self'",
    "frame-ancestors 'self'",
    "require-trusted-types-for 'script'",
    'trusted-types default lit-html dompurify',
  ].join('; '),
  'referrer-policy': 'same-origin',
  'x-content-type-options': 'nosniff',
};

const proxy = services ? { [serviceAddress.source]: { target: services, changeOrigin: true } } : undefined;

/** Run by Vite, since Node cannot read the packages that the sandbox imports. A change of it starts the development server anew. */
async function sandbox(): Promise<Plugin> {
  const { module, dependencies } = await runnerImport<typeof import('./sandbox/src/server')>('./sandbox/src/server.ts');
  return {
    ...module.sandboxServer(),
    configResolved: ({ configFileDependencies }) => void configFileDependencies.push(...dependencies),
  };
}

export default defineConfig({
  root: 'shell',
  plugins: [react(), preloadPage(), services ? [] : sandbox()],
  define: { __SCRIPT_HOSTS__: JSON.stringify(scriptHosts.split(' ').filter(Boolean)) },
  server: { port, strictPort: true, proxy },
  preview: { port, strictPort: true, headers: security, proxy },
  build: {
    // The oldest that the start lets in.
    target: ['chrome109', 'edge109', 'firefox115', 'safari15.4'],
    modulePreload: { polyfill: false },
    rolldownOptions: {
      // The groups below have planned the chunks already.
      checks: { ineffectiveChunkOptimization: false },
      output: {
        // Chunks may import one another in a circle; their modules still run in the order of the sources.
        strictExecutionOrder: true,
        chunkFileNames: ({ name }) => `assets/${name.split('~')[0]}-[hash].js`,
        assetFileNames: ({ names: [name = ''] }) => `assets/${name.replace(/(~.*)?\.\w+$/, '')}-[hash][extname]`,
        codeSplitting: { includeDependenciesRecursively: false, groups: chunkGroups },
      },
    },
  },
});
