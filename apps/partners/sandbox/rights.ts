import type { Asked } from '@vandrel/sandbox/area';
import type { User } from '@vandrel/sandbox/world';
import type { Partners } from './catalogue';

declare module '@vandrel/sandbox/world' {
  interface Books {
    'integrated applications': Partners;
  }
}
export type AskedHere = Asked<'integrated applications'>;

/** The service tells everybody who runs a company what is connected: only the page keeps it from those who may not see it. */
export function rightsOf({ kind, username }: User) {
  const mayConnect = kind === 'admin' && username !== 'cbennett';
  return { visible: ['admin', 'advisor', 'staff'].includes(kind), enabled: mayConnect, enableFull: mayConnect };
}
