import { preview } from 'vite';
import type { TestProject } from 'vitest/node';
import { setClockAhead, testStartTime } from '../../scripts/clock';

declare module 'vitest' {
  export interface ProvidedContext {
    address: string;
    /** How far the clocks of all journeys are ahead, in milliseconds. */
    ahead: number;
  }
}

/** Serves the built portal with the sandbox while the journeys run. */
export default async function serve({ provide, vitest }: TestProject) {
  // All projects of a run share this process and its clock. The first one sets the clock ahead.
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
