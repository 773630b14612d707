import react from '@vitejs/plugin-react';
import { defineConfig, type Plugin, runnerImport } from 'vite';
import { serviceAddressPattern } from './sandbox/src/service-address.ts';
import { codeSplitting, importHelperPlugin, preloadPlugin } from './scripts/chunks.ts';
import { cssOptions } from './scripts/css.ts';
import { deploymentPlugin } from './scripts/deployment.ts';
import { port } from './scripts/ready.mjs';

/** Where the remote services are; left out, the sandbox answers for them. */
const services = process.env.SERVICES;

/** They set their cookies for their own domain, and take changes only from their own pages. */
const toServices = (target: string) => ({
  target,
  changeOrigin: true,
  cookieDomainRewrite: '',
  headers: { origin: new URL(target).origin },
});
const proxy = services ? { [serviceAddressPattern.source]: toServices(services) } : undefined;

/**
 * Run by Vite, since Node cannot read the packages that the sandbox imports. A change of it starts
 * the development server anew.
 */
async function sandbox(): Promise<Plugin> {
  const { module, dependencies } =
    await runnerImport<typeof import('./sandbox/src/server')>('./sandbox/src/server.ts');
  return {
    ...module.sandboxServer(),
    configResolved: ({ configFileDependencies }) =>
      void configFileDependencies.push(...dependencies),
  };
}

export default defineConfig(({ command }) => ({
  root: 'shell',
  css: cssOptions,
  plugins: [
    react(),
    preloadPlugin(),
    importHelperPlugin(),
    deploymentPlugin(),
    command === 'serve' && !services && sandbox(),
  ],
  server: { port, strictPort: true, proxy },
  preview: { port, strictPort: true, proxy },
  build: {
    // The oldest that the start lets in.
    target: ['chrome109', 'edge109', 'firefox115', 'safari15.4'],
    modulePreload: { polyfill: false },
    // In kilobytes. The largest are libraries that only a few ever load.
    chunkSizeWarningLimit: 1300,
    rolldownOptions: {
      // The groups below have planned the chunks already.
      checks: { ineffectiveChunkOptimization: false },
      output: {
        // Chunks may import one another in a circle; their modules still run in the order of the
        // sources.
        strictExecutionOrder: true,
        codeSplitting,
        // Blockers refuse scripts whose names speak of analytics, and whole applications with them.
        chunkFileNames: ({ name }) => `assets/${name.replace('analytics', 'told')}-[hash].js`,
      },
    },
  },
}));
