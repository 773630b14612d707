import './tiles.css';
import { followLink } from '@vandrel/framework/follow-link';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { repeatWhileVisible } from '@vandrel/framework/refreshing-load';
import { useTile } from '@vandrel/framework/tile';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtNotification } from '@vandrel/zarnet/react/notification';
import { expenseService } from './services';
import type { Key } from './texts/en';

const autoId = 'vandrel.app.expUserSummary.approveCard';
/**
 * In milliseconds. Reports are approved in another window, so the tile also refreshes when the user
 * returns to this one.
 */
const refreshAfter = 300_000;

interface Waiting {
  header: Key;
  count: number;
  notice?: Key;
}

/**
 * Returns `undefined` if the service doesn't return a count. That doesn't mean that no reports
 * wait.
 */
function waitingIn(
  summary: Awaited<ReturnType<typeof expenseService.summary>>,
): Waiting | undefined {
  const { delinquentApproverEnabled, delinquentForApproval = 0, awaitingMyApproval } = summary;
  if (delinquentApproverEnabled && delinquentForApproval > 0) {
    const header = 'expUserSummaryApprove.delinquent.header';
    const notice = 'expUserSummaryApprove.delinquent.subtext';
    return { header, notice, count: delinquentForApproval };
  }
  if (awaitingMyApproval === undefined) return undefined;
  if (awaitingMyApproval > 0)
    return { header: 'expUserSummaryApprove.awaitingApproval.header', count: awaitingMyApproval };
  return { header: 'expUserSummaryApprove.noReports.header', count: 0 };
}

/**
 * The tile with the expense reports that the user has to approve. On the tasks page, it is hidden
 * if there are none.
 */
export function ExpensesTile() {
  const text = useText<Key>();
  const globalState = inject(GlobalStateService);
  const summary = useTile({
    load: async ({ caid }) => {
      const found = await expenseService.summary({ caid });
      const waiting = waitingIn(found);
      return waiting && { ...waiting, link: found.linkMap?.awaiting_my_approval?.href };
    },
    hasTasks: ({ count }) => count > 0 || globalState.getComingState().app?.id !== 'TASKS',
    onChange: (changed) => repeatWhileVisible(changed, refreshAfter),
  });
  if (!summary) return null;
  const { header, count, notice, link } = summary;
  const address = count > 0 ? link : undefined;
  return (
    <QelCard header="expUserSummaryApprove.title" autoId={autoId}>
      <div className="dashboard-tile-text">
        <ZrtButton
          data-variant="inline"
          role="link"
          aria-disabled={!address || undefined}
          data-vndlautoid={`${autoId}.header`}
          onClick={() => address && followLink(address)}
        >
          {text(header, count)}
          {address && <QelIcon name="link-out" autoId={`${autoId}.header.icon`} />}
        </ZrtButton>
        {notice && (
          <ZrtNotification data-variant="warning" data-vndlautoid={`${autoId}.notification`}>
            <svg
              slot="top-start"
              zrt-glyph=""
              aria-hidden="true"
              data-vndlautoid={`${autoId}.notification.icon`}
            >
              <use href="#zarnet-g-glyph-notification-exclamation-triangle" />
            </svg>
            <div slot="description" data-vndlautoid={`${autoId}.notification.description`}>
              {text(notice, count)}
            </div>
          </ZrtNotification>
        )}
      </div>
    </QelCard>
  );
}
