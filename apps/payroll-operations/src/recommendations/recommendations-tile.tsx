import './recommendations.css';
import { useMedia } from '@vandrel/framework/device';
import { logAndSwallow } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { withPrefix } from '@vandrel/quon/test-ids';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtStatus } from '@vandrel/zarnet/react/status';
import { useEffect } from 'react';
import { payrollTileChangeNames } from '../card/tile-service';
import { UnpaidInvoiceText } from '../invoice/unpaid-invoice';
import { canOpenRecommendation, openRecommendation } from './open-recommendation';
import {
  descriptionOf,
  isQuickActionOutlet,
  type Kind,
  selectOutletContents,
  tags,
} from './presentations';
import { fetchRecommendedActivities, sendDisplayedActivities } from './recommendations-service';
import type { OutletName, RecommendedActivity } from './records';

const id = withPrefix('vandrel', 'app', 'dashboard', 'recommendations');

interface Recommendations {
  company: ClientSelectionItem;
  outlets: Readonly<Partial<Record<OutletName, RecommendedActivity[]>>>;
}

/**
 * False if the page has no text for the recommendation, or can't open it. A quick action only needs
 * the text of its button.
 */
function isOfUse(activity: RecommendedActivity, outlet: string): boolean {
  const { content, action } = activity.metadata.presentationcontext ?? {};
  const { has } = inject(LocaleService);
  const buttonText = action?.primary?.caption;
  const isQuickAction = isQuickActionOutlet(outlet);
  const hasText = isQuickAction || has(content?.primary?.caption ?? '');
  if (!hasText) return false;
  // Cards don't need a button.
  if (!buttonText) return !isQuickAction;
  return has(buttonText) && canOpenRecommendation(activity);
}

async function load(company: ClientSelectionItem): Promise<Recommendations | undefined> {
  const recommended = await fetchRecommendedActivities(company);
  const shownOutlets = selectOutletContents(recommended, isOfUse);
  if (shownOutlets.length === 0) return undefined;
  return {
    company,
    outlets: Object.fromEntries(shownOutlets.map(({ outlet, contents }) => [outlet, contents])),
  };
}

/** The dashboard tile with what a company should do next. */
export function IntelligentDashboardContainerStandalone() {
  const tile = useTile({ load, follows: payrollTileChangeNames });
  useEffect(() => {
    if (!tile) return;
    const kinds = Object.entries(tile.outlets).map(([outlet, contents]) => [
      outlet,
      contents.map(({ activity }) => activity),
    ]);
    sendDisplayedActivities(tile.company, Object.fromEntries(kinds)).catch(
      logAndSwallow('Only the service would like to know.'),
    );
  }, [tile]);
  if (!tile) return null;
  const { DynamicPersonalizations: [first] = [], QuickActions = [] } = tile.outlets;
  return (
    <QelCard header="recommendations.title">
      {first && <RecommendationCard recommendationContent={first} />}
      {QuickActions.length > 0 && (
        <ul className="recommendations-quick">
          {QuickActions.map((activity) => (
            <li key={activity.activity}>
              <QuickActionButton recommendationContent={activity} />
            </li>
          ))}
        </ul>
      )}
    </QelCard>
  );
}

interface RecommendationProps {
  recommendationContent: RecommendedActivity;
}

function RecommendationCard({ recommendationContent: activity }: RecommendationProps) {
  const text = useText();
  const { type, content, action } = activity.metadata.presentationcontext ?? {};
  const tag = type && Object.hasOwn(tags, type) ? tags[type as keyof typeof tags] : undefined;
  const description = descriptionOf(activity);
  return (
    <div className="recommendation" data-variant={type} data-testid={id('card')}>
      {tag && <ZrtStatus data-variant={tag.variant}>{text(tag.text)}</ZrtStatus>}
      {content?.primary?.caption && <h3>{text(content.primary.caption)}</h3>}
      {description && <p>{text(...description)}</p>}
      {activity.activity === ('UNPAID_INVOICE' satisfies Kind) && <UnpaidInvoiceText />}
      {action?.primary?.caption && (
        <ZrtButton
          data-variant="secondary"
          data-testid={id('card', 'button')}
          onClick={() => void openRecommendation(activity)}
        >
          {text(action.primary.caption)}
        </ZrtButton>
      )}
    </div>
  );
}

/** Icons whose names begin with "qa-" are in the style sheet. */
const ActionIcon = ({ name }: { name: string | undefined }) =>
  name?.startsWith('qa-') ? <span data-icon={name} /> : <QelIcon name={name} />;

function QuickActionButton({ recommendationContent: activity }: RecommendationProps) {
  const text = useText();
  // On narrow screens, the text needs the space.
  const isNarrow = useMedia('(max-width: 430px)');
  const { action, tag } = activity.metadata.presentationcontext ?? {};
  const { caption, icon } = action?.primary ?? {};
  if (!caption) return null;
  return (
    <ZrtButton
      data-variant="container"
      data-testid={id('quickAction', activity.activity)}
      onClick={() => void openRecommendation(activity)}
    >
      {icon && !isNarrow && <ActionIcon name={icon.name} />}
      <span>{text(caption)}</span>
      {tag && <ZrtStatus data-variant="warning">{text('recommendations.urgent')}</ZrtStatus>}
    </ZrtButton>
  );
}
