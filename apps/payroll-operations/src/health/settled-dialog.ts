import { inject } from '@vandrel/framework/injector';
import type { HealthFlow } from './flow';
import { showHealthDialog } from './health-dialog';
import { HealthService } from './health-service';
import { issuesOf } from './insight-groups';
import type { Key } from './texts/en';

interface Settled {
  /** What has been settled: the next issue is another one. */
  app: string;
  caid: string;
  /** Before the ids of its buttons. */
  autoId: string;
  title: Key;
  description: Key;
  /** Whoever came from the e-mail goes on from the list alone. */
  endsEmail?: boolean;
  /** The screen is still there. */
  isWanted(): boolean;
}

/** The last of an issue is settled: on to the next one, or back to the list. */
export async function showSettled(flow: HealthFlow, { app, caid, endsEmail, isWanted, ...words }: Settled): Promise<void> {
  const isLast = endsEmail === true && flow.isFromEmail;
  // Without an answer the list is still there.
  const groups = isLast
    ? []
    : await inject(HealthService)
        .groups(caid)
        .catch(() => []);
  const next = issuesOf(groups).find((issue) => issue.app !== app);
  if (!isWanted()) return;
  const back = {
    id: 'finish',
    label: next ? 'health.successDialog.backToPreflight' : 'health.gotIt',
    kind: next ? 'secondary' : 'primary',
  } as const;
  const on = { id: 'reviewNext', label: 'health.successDialog.openNextIssue', kind: 'primary' } as const;
  const pressed = await showHealthDialog({ icon: 'notification-checked', ...words, buttons: next ? [back, on] : [back] });
  if (!isWanted()) return;
  if (pressed === 'reviewNext' && next) flow.toRemediation(next.app);
  else if (pressed === 'finish') flow.toIssues();
}
