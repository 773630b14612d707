import { QueryClientProvider } from '@tanstack/react-query';
import { type StateChange, workingCompany } from '@vandrel/framework/global-state';
import { useChildTracker } from '@vandrel/quon/hooks';
import { queryClient } from '@vandrel/quon/query-client';
import { quon } from '@vandrel/quon/quon';
import { DirtyPromptProvider } from '@vandrel/quon/view/dirty-prompt';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import type { ReactNode } from 'react';
import { EmergencyContact } from './emergency-contact';
import { contactQuery, type Worker } from './remote';

const root = 'EmergencyContactApp';
const tracker = quon.tracker.child({ context: { component: root } });

function Frame({ children }: { children?: ReactNode }) {
  const [, TrackerProvider] = useChildTracker({ root });
  return (
    <TrackerProvider>
      <QueryClientProvider client={queryClient}>
        <DirtyPromptProvider>{children}</DirtyPromptProvider>
      </QueryClientProvider>
    </TrackerProvider>
  );
}

/**
 * Loads the data that the view needs. Until then, the boundary shows a placeholder. If it fails,
 * the boundary shows a retry button.
 */
async function loadWorker(
  { proposed }: StateChange,
  context: { workerId: string },
): Promise<{ worker: Worker }> {
  const worker = { caid: workingCompany(proposed)!.caid, workerId: context.workerId };
  await queryClient.fetchQuery(contactQuery(worker));
  return { worker };
}

export const EmergencyContactApp = withLazyloadBoundary(EmergencyContact, {
  Frame,
  mapLoadToProps: loadWorker,
  onError: tracker.error,
});
