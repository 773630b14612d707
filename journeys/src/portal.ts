import { preview } from 'vite';
import type { TestProject } from 'vitest/node';

declare module 'vitest' {
  export interface ProvidedContext {
    address: string;
  }
}

/** Serves the built portal, with the sandbox behind it, while the journeys run. */
export default async function serve({ provide }: TestProject) {
  const server = await preview({ logLevel: 'silent', preview: { port: 0, strictPort: false } });
  provide('address', server.resolvedUrls!.local[0]!);
  return () => server.close();
}
