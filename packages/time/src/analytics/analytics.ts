import type { LeaveCause } from '@vandrel/framework/drawer-base';

const triggers: Partial<Record<string, string>> = { overlay: 'Negative Space', cancel: 'Cancel' };
/** How a drawer was left, as the statistics know it. */
export const triggerOf = (cause: LeaveCause | undefined): string => triggers[cause ?? ''] ?? 'Unknown';
