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
  /** Text that says how many items are settled. It is shown while some are still open. */
  toast: Key;
  /** The application that has settled the issue. It isn't offered as the next one. */
  app: string;
  caid: string;
  /** Prefix of the buttons' automation ids. */
  autoId: string;
  title: Key;
  description: Key;
  /**
   * Users who came by the e-mail's link get a button to the list of issues, but none to the next
   * issue.
   */
  isLastFromEmail?: boolean;
  /** True while the user is still on the screen that settled the issue. */
  isStillOpen(): boolean;
}

const buttonsBeforeNextIssue = [
  { id: 'finish', label: 'health.successDialog.backToPreflight', kind: 'secondary' },
  { id: 'reviewNext', label: 'health.successDialog.openNextIssue', kind: 'primary' },
] as const;
const lastButton = ({ isFromPayroll }: HealthFlow) =>
  ({
    id: 'finish',
    label: isFromPayroll ? 'health.continuePayroll' : 'health.gotIt',
    kind: 'primary',
  }) as const;

/**
 * Called after each settled item. After the last one, offers the next issue or the way back to the
 * list.
 */
export async function showSettledMessage(flow: HealthFlow, settled: SettledMessage): Promise<void> {
  const {
    done,
    total,
    toast: toastKey,
    app,
    caid,
    isLastFromEmail,
    isStillOpen,
    autoId,
    title,
    description,
  } = settled;
  if (!isStillOpen()) return;
  if (done < total) {
    await toast(textOf(toastKey, done, total));
    return;
  }
  const isLast = isLastFromEmail === true && flow.isFromEmail;
  // If the issues can't be loaded, the dialog still offers the list.
  const groups = isLast
    ? []
    : await inject(HealthService)
        .loadInsightGroups(caid)
        .catch(() => []);
  const nextIssue = issuesOf(groups).find((issue) => issue.app !== app);
  if (!isStillOpen()) return;
  const pressed = await showHealthDialog({
    icon: 'notification-checked',
    autoId,
    title,
    description,
    buttons: nextIssue ? buttonsBeforeNextIssue : [lastButton(flow)],
  });
  if (!isStillOpen()) return;
  if (pressed === 'reviewNext' && nextIssue) flow.openRemediation(nextIssue.app);
  // If the dialog was closed without a button, only the page from the e-mail opens the list of
  // issues, as it has no other links.
  else if (!nextIssue && flow.isFromPayroll) flow.openPayroll();
  else if (pressed === 'finish' || flow.isFromEmail) flow.openIssues();
}
