import { openApp } from '@vandrel/framework/global-state';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { usePlace } from '@vandrel/framework/place';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import { useEffect } from 'react';
import { appIds } from '../shared/app-ids';
import { CheckStubsList } from './check-stubs-list';
import { keptStubKey, openStub } from './stub-actions';

/** The check stubs of all employees, for users who run payroll. */
export const CheckStubs = () => <Page isAdmin />;
export const OwnCheckStubs = () => <Page isAdmin={false} />;

/**
 * The way back to payroll, from which users open this page. The user's own check stubs don't need
 * it, as they are in the navigation.
 */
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
        breadcrumb={<QelBackLink otherwise={isAdmin ? toPayrollCenter : undefined} />}
      />
      {caid && <CheckStubsList key={caid} caid={caid} isAdmin={isAdmin} />}
    </>
  );
}
