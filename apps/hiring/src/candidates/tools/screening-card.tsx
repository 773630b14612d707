import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { isMissing } from '@vandrel/framework/errors';
import { followLink } from '@vandrel/framework/follow-link';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { agreedTo } from '@vandrel/framework/notifications';
import { openOutside } from '@vandrel/framework/open-outside';
import { htmlregistry } from '@vandrel/framework/page';
import { RefreshingLoad } from '@vandrel/framework/refreshing-load';
import { observer } from 'mobx-react-lite';
import { CANDIDATES_CHANGED, candidateService } from '../client';
import { type OpenedCandidate, useOpenedCandidate } from '../opened/opened-candidate';
import { type ApplicationKey, applicationKeyOf } from '../opened/subject';
import type { ScreeningOrder } from '../records';
import type { Key } from '../texts/en';
import { screeningAnalytics } from './screening-analytics';

const messageArea = 'candidate.screening';
/** How often the status is refreshed, in milliseconds. */
const refreshInterval = 15_000;

/**
 * One action for all links, so that a double click opens only one window while the address is
 * loading.
 */
const opening = new Action(openOutside);

const askToOrder = (name: string) =>
  agreedTo({
    header: 'candidate.screening.ask',
    text: 'candidate.screening.askText',
    args: name,
    yes: 'candidate.screening.order',
    status: 'INFORMATION',
  });

function openPage(response: Promise<{ url: string }>, report: (url: string) => void): void {
  const address = response.then(({ url }) => url);
  address.then(report).catch(() => undefined);
  void opening.run(address);
}

class BackgroundScreening {
  readonly vendor = new Load(async (caid: string) => {
    const { backgroundScreening } = await candidateService.getClientIntegration({ caid });
    return backgroundScreening ?? { isConnected: false };
  });
  /** Refreshes by itself, because the vendor may change the status while the user looks at it. */
  readonly orders = new RefreshingLoad(
    (key: ApplicationKey) => candidateService.screenings(key),
    refreshInterval,
    {
      follows: CANDIDATES_CHANGED,
    },
  );
  readonly ordering = new Action(() => this.order(), messageArea);
  private readonly creation = new IdempotentSave<string, ScreeningOrder | undefined>({
    create: async (applicationId, requestId) => {
      const { caid, jobPostId } = this.opened.subject;
      await candidateService.postBackgroundScreenRequest(
        { caid, jobPostId, applicationId },
        { requestId },
      );
      return undefined;
    },
    find: () => candidateService.screenings(applicationKeyOf(this.opened.subject)),
    idOf: ({ orderId }) => orderId,
    // Any new order must be this one, because nobody else orders a screening for the same
    // application within a few seconds.
    isIt: () => true,
  });

  constructor(private readonly opened: OpenedCandidate) {}

  connect() {
    const { subject } = this.opened;
    return [this.vendor.start(subject.caid), this.orders.start(applicationKeyOf(subject))];
  }

  readonly openVendor = (): void => {
    const { subject } = this.opened;
    openPage(candidateService.getBackgroundSingleSignOn({ caid: subject.caid }), (url) =>
      screeningAnalytics.request(subject, url),
    );
  };
  readonly openReport = ({ orderId, status }: ScreeningOrder): void => {
    const { subject } = this.opened;
    openPage(
      candidateService.getBackgroundOrderReportLink({ caid: subject.caid, orderId }),
      (url) => screeningAnalytics.openReport(subject, orderId, status, url),
    );
  };

  private async order() {
    const { subject } = this.opened;
    const shownOrders = this.orders.load.value!;
    const isConfirmed = await askToOrder(subject.name);
    if (!isConfirmed) return;
    const currentOrders = await candidateService.screenings(applicationKeyOf(subject));
    const hasNewOrder = currentOrders.length > shownOrders.length;
    // A colleague has just ordered one. Each order costs money, so no second one is sent.
    if (hasNewOrder && !this.creation.isInDoubt) return this.orders.renew();
    await this.creation.save(subject.applicationId);
    screeningAnalytics.request(subject);
  }
}

/** Shows the background screenings of a candidate, which an outside vendor does. */
export const ScreeningCard = observer(function ScreeningCard() {
  const text = useText<Key>();
  const openedCandidate = useOpenedCandidate();
  const screening = useController(() => new BackgroundScreening(openedCandidate));
  const { vendor, orders, ordering } = screening;
  if (isMissing(vendor.error)) return null;
  const { isConnected, vendorName } = vendor.value ?? {};
  return (
    <QelCard
      header="candidate.screening"
      description={vendorName && text('candidate.screening.by', vendorName)}
      headerActions={
        isConnected &&
        orders.load.value && (
          <QelButton
            size="small"
            text="candidate.screening.order"
            loading={ordering.isRunning}
            onClick={() => void ordering.run()}
          />
        )
      }
      actions={
        vendor.value && (
          <>
            {!isConnected && <ExplanationButton />}
            <QelButton
              kind="tertiary"
              size="small"
              icon="link-out"
              text="candidate.screening.vendor"
              onClick={screening.openVendor}
            />
          </>
        )
      }
    >
      <QelMessages id={messageArea} />
      <QelLoad load={vendor} header="candidate.screening.failed">
        {() =>
          isConnected ? (
            <QelLoad load={orders.load} header="candidate.screening.failed">
              {(all) =>
                all.length === 0 ? (
                  <p className="candidate-hint">{text('candidate.screening.none')}</p>
                ) : (
                  <QelCardList>
                    {all.map((order) => (
                      <Order
                        key={order.orderId}
                        order={order}
                        count={all.length}
                        onReport={screening.openReport}
                      />
                    ))}
                  </QelCardList>
                )
              }
            </QelLoad>
          ) : (
            <p className="candidate-hint">{text('candidate.screening.notConnected')}</p>
          )
        }
      </QelLoad>
    </QelCard>
  );
});

/** Explains screenings to companies without an account at the vendor. */
function ExplanationButton() {
  const text = useText<Key>();
  const { subject } = useOpenedCandidate();
  const site = htmlregistry.paths['vandrel.hiring.screening'];
  if (!site) return null;
  const open = () => {
    screeningAnalytics.explain(subject, text('candidate.screening'));
    followLink(site);
  };
  return (
    <QelButton
      kind="tertiary"
      size="small"
      icon="link-out"
      text="candidate.screening.why"
      onClick={open}
    />
  );
}

interface OrderProps {
  order: ScreeningOrder;
  /** The number of screenings. */
  count: number;
  onReport(order: ScreeningOrder): void;
}

function Order({ order, count, onReport }: OrderProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { subject } = useOpenedCandidate();
  const { requestedOn, status, hasReport, searches = [] } = order;
  return (
    <li>
      <div>
        {requestedOn
          ? text('candidate.screening.ordered', dates.day(requestedOn))
          : text('candidate.screening')}
        {searches.length > 0 && (
          <details
            onToggle={({ currentTarget }) =>
              screeningAnalytics.toggleDetails(subject, currentTarget.open, status, count)
            }
          >
            <summary>{text('candidate.screening.details')}</summary>
            <ul className="candidate-searches">
              {searches.map((search) => (
                <li key={search.name}>
                  {search.name}: {search.status}
                </li>
              ))}
            </ul>
          </details>
        )}
      </div>
      <QelStatusIndicator statusType={hasReport ? 'SUCCESS' : 'INFORMATION'} text={status} />
      {hasReport && (
        <QelButton
          kind="tertiary"
          size="small"
          icon="link-out"
          text="candidate.screening.report"
          onClick={() => onReport(order)}
        />
      )}
    </li>
  );
}
