import { preview } from 'vite';
import type { TestProject } from 'vitest/node';
import { setClockAhead, testStartTime } from '../../scripts/clock';

declare module 'vitest' {
  export interface ProvidedContext {
    address: string;
    /** By which the clocks of all journeys are ahead. */
    ahead: number;
  }
}

/** Serves the built portal, with the sandbox behind it, while the journeys run. */
export default async function serve({ provide, vitest }: TestProject) {
  // Projects of one run share this process, and so its clock: whichever comes first puts it ahead.
  const all = vitest.getRootProject();
  if (all.getProvidedContext().ahead === undefined) {
    const ahead = testStartTime - Date.now();
    setClockAhead(ahead);
    all.provide('ahead', ahead);
  }
  const server = await preview({ logLevel: 'silent', preview: { port: 0, strictPort: false } });
  provide('address', server.resolvedUrls!.local[0]!);
  return () => server.close();
}
