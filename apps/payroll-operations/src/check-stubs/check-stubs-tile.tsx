import './check-stubs.css';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { userInfo } from '@vandrel/framework/user';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { appIds } from '../shared/app-ids';
import { isEligible } from '../shared/beta';
import { loadLatestStubs, recsBeta } from './check-stub-service';
import { openStub } from './stub-actions';
import { StubAmount } from './stub-amount';
import type { Key } from './texts/en';

/** The user's own latest checks. */
export function CheckStubsSummaryTile() {
  const text = useText<Key>();
  const dates = useDates();
  const latest = useTile({
    load: async ({ caid }) => {
      const isInBeta = await isEligible(caid, recsBeta);
      // Users who aren't paid by this company don't have the application.
      if (!isInBeta || !isAppAvailable(appIds.OWN_CHECK_STUBS)) return undefined;
      return { caid, stubs: await loadLatestStubs(caid, userInfo().guid) };
    },
  });
  if (!latest) return null;
  const { caid, stubs } = latest;
  const openAll = () => openApp(appIds.OWN_CHECK_STUBS);
  return (
    <QelCard
      header="stubs.ownTitle"
      actions={
        stubs.length > 0 && (
          <QelButton kind="tertiary" text="stubs.all" autoId="checkStubs.all" onClick={openAll} />
        )
      }
      autoId="checkStubs"
    >
      {stubs.length === 0 && <p>{text('stubs.emptyText')}</p>}
      <QelCardList className="check-stubs-latest">
        {stubs.map(({ id, checkDate, netPayAmount }) => (
          <li key={id}>
            <span>
              <ZrtButton role="link" onClick={() => openStub({ caid, stubId: id, isAdmin: false })}>
                {dates.day(checkDate)}
              </ZrtButton>
            </span>
            <strong>
              <StubAmount amount={netPayAmount} />
            </strong>
          </li>
        ))}
      </QelCardList>
    </QelCard>
  );
}
