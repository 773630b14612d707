import type { LeaveCause } from '@vandrel/framework/drawer-base';

/** Tells what has become of it, too. */
export async function reported<T>(work: Promise<T>, tell: (isDone: boolean) => void): Promise<T> {
  try {
    const answer = await work;
    tell(true);
    return answer;
  } catch (error) {
    tell(false);
    throw error;
  }
}

const triggers: Partial<Record<string, string>> = { overlay: 'Negative Space', cancel: 'Cancel' };
/** How a drawer was left, as the statistics know it. */
export const triggerOf = (cause: LeaveCause | undefined): string => triggers[cause ?? ''] ?? 'Unknown';
