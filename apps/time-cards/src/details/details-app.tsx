import { logAndSwallow } from '@vandrel/framework/errors';
import { appContext, GlobalStateService, type StateChange, workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelTrail } from '@vandrel/framework/kit/trail';
import { placeOf, usePlace } from '@vandrel/framework/place';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';
import { kept } from '@vandrel/framework/way-back';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { timeAccount } from '@vandrel/time/account';
import { presentPeriod } from '@vandrel/time/period-navigator';
import type { ReactNode } from 'react';
import type { TimeCardDetailsContext } from '../summary/open-person';
import type { Key as SummaryKey } from '../summary/texts/en';
import type { DetailsStart } from './details';
import { noteContext, noteDays, startFrom } from './hand-over';
import { keptAs, Stage, type StageProps } from './stage';

/** For whoever has come by a link: to the time cards of everybody. */
function openSummary() {
  const app = inject(RuntimeConfigService).isInternalUser() ? 'TAA_ADMIN_INTERNAL' : 'TAA_ADMIN';
  inject(GlobalStateService)
    .setState({ app }, { activeTab: 'TIME_CARDS', useNewExperience: true, isNewTimeCardsView: true })
    .catch(() => undefined);
}

/** The way back is there whatever becomes of the rest. */
function Frame({ children }: { children?: ReactNode }) {
  const place = usePlace();
  const leave = () => {
    const left = kept<DetailsStart>(keptAs, place);
    if (left) noteDays(left.period).catch(logAndSwallow('The days of the time card could not be kept.'));
  };
  return (
    <>
      <QelTrail otherwise={{ title: 'vandrel.app.time.cards.title' satisfies SummaryKey, open: openSummary }} onClick={leave} />
      {children}
    </>
  );
}

async function load({ proposed }: StateChange, context: unknown): Promise<StageProps> {
  const place = placeOf(proposed.app?.id ?? '');
  const account = timeAccount(workingCompany(proposed));
  const given = appContext<TimeCardDetailsContext>(context);
  if (given) noteContext(given).catch(logAndSwallow('The days of the time card could not be kept.'));
  // Rights change while somebody is at work.
  account.forget('access');
  const [preference, access, start] = await Promise.all([
    account.preference(),
    account.access(),
    (given?.fromDate && startFrom(given)) ||
      kept<DetailsStart>(keptAs, place) ||
      presentPeriod(account, 'PayPeriod').then((period) => ({ period })),
  ]);
  return { host: { account, preference, access }, start };
}

/** One person's time card, for administrators. */
export const AdminTimeCardDetailsApp = withLazyloadBoundary(Stage, Frame, load);
