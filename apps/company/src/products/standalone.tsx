import { useChildTracker } from '@vandrel/quon/hooks';
import { quon } from '@vandrel/quon/quon';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { pick } from 'es-toolkit';
import type { ReactNode } from 'react';
import './products.css';
import { FundingItem, type FundingItemProps } from './funding-item';

const name = 'CltPrdCnfCaFundingProductsListItemStandalone';
const handedOn = [
  ...['product', 'showCloseButton', 'qelCaid', 'clientBankAccountId', 'isOrganizationsAssignmentsCrudEnable'],
  ...['unfilteredBankAccounts', 'productAssociationsDrawerContext', 'hideFisKonPrimarySelector'],
] as (keyof FundingItemProps)[];

function Frame({ children }: { children?: ReactNode }) {
  const [, TrackerProvider] = useChildTracker({ root: name });
  return (
    <TrackerProvider>
      <div className="zrt-container">{children}</div>
    </TrackerProvider>
  );
}
const tracker = quon.tracker.child({ context: { component: name } });

/** For screens of other applications. It holds nothing that could be lost. */
export const CltPrdCnfCaFundingProductsListItemStandalone = withLazyloadBoundary(
  FundingItem,
  Frame,
  // Drawers hand over the state of the portal before it.
  (...given: unknown[]) => pick(given.at(-1) as FundingItemProps, handedOn),
  { onError: (error) => tracker.error(error), onDirtyPrompt: async () => undefined },
);
