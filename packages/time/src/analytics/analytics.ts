import type { LeaveCause } from '@vandrel/framework/drawer-base';

const triggers: Partial<Record<string, string>> = { overlay: 'Negative Space', cancel: 'Cancel' };
/** How the user closed a drawer, in the words of analytics. */
export const triggerOf = (cause: LeaveCause | undefined): string =>
  triggers[cause ?? ''] ?? 'Unknown';
