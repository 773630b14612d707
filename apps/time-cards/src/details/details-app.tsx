import { logAndSwallow } from '@vandrel/framework/errors';
import { type StateChange, trustedContext, workingCompany } from '@vandrel/framework/global-state';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { placeOf, usePlace } from '@vandrel/framework/place';
import { keptScreenState } from '@vandrel/framework/way-back';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import { Approver } from '@vandrel/time/approval';
import { loadPeriodContaining } from '@vandrel/time/period-navigator';
import type { ReactNode } from 'react';
import { adjustmentRights, usualKind } from '../pay-adjustments/adjustment-list';
import { chosenLevel } from '../person-records/place-name';
import {
  cardTrailFallback,
  periodTrailChanges,
  type TimeCardDetailsContext,
} from '../summary/hand-over';
import type { CardKind } from './card-kind';
import { CardSettings } from './card-settings';
import type { DetailsStart } from './details';
import { detailsRights } from './entry/card-context';
import { editingTools } from './entry-tools';
import { keepCardContext, keepShownDays, startFrom } from './hand-over';
import { MissingPunchesLink } from './missing-punches-link';
import { readCard } from './read-card';
import { ApprovePeriod, keptCardKey, Stage, type StageProps } from './stage';

interface CardFrameProps {
  onLeave?(): void;
  children?: ReactNode;
}

/** Draws the link back to the list. It works even if the card can't be loaded. */
export function CardFrame({ onLeave, children }: CardFrameProps) {
  const place = usePlace();
  // When the user leaves, the time card list opens the days that were shown here last.
  const changes: Record<string, object> = {};
  const cardState = () => keptScreenState<DetailsStart>(keptCardKey, place);
  /** Undefined if the user hasn't moved to another period on the card. */
  const chosenPeriod = () => {
    const state = cardState();
    return state?.hasTurned ? state.period : undefined;
  };
  const leave = () => {
    onLeave?.();
    const shownPeriod = cardState()?.period;
    const nextPeriod = chosenPeriod();
    if (nextPeriod) Object.assign(changes, periodTrailChanges(nextPeriod));
    if (shownPeriod)
      keepShownDays(shownPeriod).catch(
        logAndSwallow('The days of the time card could not be kept.'),
      );
  };
  return (
    <>
      <QelBackLink
        otherwise={{ ...cardTrailFallback, open: () => cardTrailFallback.open(chosenPeriod()) }}
        changes={changes}
        onClick={leave}
      />
      {children}
    </>
  );
}

async function loadStart(
  account: TimeAccount,
  app: string,
  context: TimeCardDetailsContext | undefined,
): Promise<DetailsStart> {
  if (context?.fromDate) return startFrom(context);
  return (
    keptScreenState<DetailsStart>(keptCardKey, placeOf(app)) ?? {
      period: await loadPeriodContaining(account, 'PayPeriod'),
    }
  );
}

/** Returns the initial state of a time card screen: from its context, or as the user left it. */
export async function loadTimeCardStageProps(
  { proposed }: StateChange,
  context: unknown,
  kindFor: (account: TimeAccount) => CardKind | Promise<CardKind>,
): Promise<StageProps> {
  const account = timeAccount(workingCompany(proposed));
  const cardContext = trustedContext<TimeCardDetailsContext>(context);
  if (cardContext)
    keepCardContext(cardContext).catch(
      logAndSwallow('The days of the time card could not be kept.'),
    );
  // The user's rights can change during the session, so they are loaded again. They only decide
  // what the screen offers, so the card is requested at the same time.
  account.forget('access');
  const startAndKind = Promise.all([
    loadStart(account, proposed.app?.id ?? '', cardContext),
    kindFor(account),
  ]);
  const firstCard = startAndKind
    .then(([{ person, period }, { measure }]) =>
      person && !measure ? readCard(account, person.UserID, period) : undefined,
    )
    .catch(logAndSwallow('The time card could not be loaded in advance.'));
  const [preference, access, level, [start, kind]] = await Promise.all([
    account.preference(),
    account.access(),
    chosenLevel(account),
    startAndKind,
  ]);
  return { kind, host: { account, preference, access, level }, start, firstCard };
}

/** The screen on which entries can also be changed. */
const editing: CardKind = {
  adjustments: usualKind,
  minGridWidth: 960,
  rights: detailsRights,
  views(access) {
    if (!detailsRights(access).view) return [];
    const hasAdjustments = adjustmentRights(access, usualKind).view;
    return [
      'entries',
      'schedule',
      'totals',
      'points',
      ...(hasAdjustments ? (['adjustments'] as const) : []),
    ];
  },
  tools: editingTools,
  approver: (account, access) => new Approver(account, access),
  Actions: ({ stage }) => (
    <>
      <ApprovePeriod stage={stage} />
      <CardSettings stage={stage} />
    </>
  ),
  MissingPunches: MissingPunchesLink,
};

export const AdminTimeCardDetailsApp = withLazyloadBoundary(Stage, {
  Frame: CardFrame,
  mapLoadToProps: (change: StateChange, context: unknown) =>
    loadTimeCardStageProps(change, context, () => editing),
});
