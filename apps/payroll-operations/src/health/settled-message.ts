import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import { toast } from '@vandrel/framework/toasts';
import type { HealthFlow } from './flow';
import { showHealthDialog } from './health-dialog';
import { HealthService } from './health-service';
import { issuesOf } from './insight-groups';
import type { Key } from './texts/en';

const textOf = translator<Key>();

export interface SettledMessage {
  done: number;
  total: number;
  /** Says how many are settled, while there are others. */
  toast: Key;
  /** The application that has settled the issue, and is not offered as the next one. */
  app: string;
  caid: string;
  /** Prefix of the buttons' automation ids. */
  autoId: string;
  title: Key;
  description: Key;
  /** Users who came by the e-mail's link are offered the list of issues alone, not the next issue. */
  isLastFromEmail?: boolean;
  /** Whether the user is still on the screen that has settled it. */
  isStillOpen(): boolean;
}

/** One more is settled. After the last, it goes on to the next issue, or back to the list. */
export async function showSettledMessage(flow: HealthFlow, settled: SettledMessage): Promise<void> {
  const { done, total, toast: said, app, caid, isLastFromEmail, isStillOpen, autoId, title, description } = settled;
  if (!isStillOpen()) return;
  if (done < total) {
    await toast(textOf(said, done, total));
    return;
  }
  const isLast = isLastFromEmail === true && flow.isFromEmail;
  // Without an answer the list is still there.
  const groups = isLast
    ? []
    : await inject(HealthService)
        .insightGroupsOf(caid)
        .catch(() => []);
  const next = issuesOf(groups).find((issue) => issue.app !== app);
  if (!isStillOpen()) return;
  const back = {
    id: 'finish',
    label: next ? 'health.successDialog.backToPreflight' : flow.isFromPayroll ? 'health.continuePayroll' : 'health.gotIt',
    kind: next ? 'secondary' : 'primary',
  } as const;
  const on = { id: 'reviewNext', label: 'health.successDialog.openNextIssue', kind: 'primary' } as const;
  const pressed = await showHealthDialog({ icon: 'notification-checked', autoId, title, description, buttons: next ? [back, on] : [back] });
  if (!isStillOpen()) return;
  if (pressed === 'reviewNext' && next) flow.openRemediation(next.app);
  // The e-mail's page has no other way on.
  else if (!next && flow.isFromPayroll) flow.openPayroll();
  else if (pressed === 'finish' || flow.isFromEmail) flow.openIssues();
}
