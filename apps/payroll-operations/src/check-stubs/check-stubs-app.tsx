import { openApp } from '@vandrel/framework/global-state';
import { QelTrail } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { usePlace } from '@vandrel/framework/place';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import { useEffect } from 'react';
import { appIds } from '../shared/app-ids';
import { CheckStubsList } from './check-stubs-list';
import { keptStubKey, openStub } from './stub-actions';

/** Everybody's, for those who run the payroll. */
export const CheckStubs = () => <Page isAdmin />;
/** The user's own. */
export const OwnCheckStubs = () => <Page isAdmin={false} />;

/** For whoever has come by a link. The user's own checks stand in the navigation. */
const toPayrollCenter = {
  title: 'stubs.toPayrollCenter',
  open: () => openApp(appIds.PAYROLL_HTML),
};

function Page({ isAdmin }: { isAdmin: boolean }) {
  const place = usePlace();
  const caid = place.company?.caid;
  useSubappRegistration();
  useEffect(() => {
    const stubId = keptScreenState<string | null>(keptStubKey, place);
    if (!stubId || !caid) return;
    keepScreenState(keptStubKey, place, null);
    openStub({ caid, stubId, isAdmin });
  }, [place, caid, isAdmin]);
  return (
    <>
      <QelUnifiedHeader
        titleKey={isAdmin ? 'stubs.title' : 'stubs.ownTitle'}
        breadcrumb={<QelTrail otherwise={isAdmin ? toPayrollCenter : undefined} />}
      />
      {caid && <CheckStubsList key={caid} caid={caid} isAdmin={isAdmin} />}
    </>
  );
}
