import './products.css';
import { standaloneComponent } from '@vandrel/quon/view/standalone-component';
import { pick } from 'es-toolkit';
import type { ReactNode } from 'react';
import { FundingItem, type FundingItemProps } from './funding-item';

const propNames: (keyof FundingItemProps)[] = [
  'product',
  'showCloseButton',
  'qelCaid',
  'clientBankAccountId',
  'isOrganizationsAssignmentsCrudEnable',
  'unfilteredBankAccounts',
  'productAssociationsDrawerContext',
  'hideFisKonPrimarySelector',
];

const Frame = ({ children }: { children?: ReactNode }) => (
  <div className="zrt-container">{children}</div>
);

/** Other applications embed this component. It has no unsaved changes that could be lost. */
export const CltPrdCnfCaFundingProductsListItemStandalone = standaloneComponent(
  'CltPrdCnfCaFundingProductsListItemStandalone',
  FundingItem,
  // If a drawer embeds it, the first argument is the state of the portal. The props always come
  // last.
  (...given: unknown[]) => pick(given.at(-1) as FundingItemProps, propNames),
  { Frame },
);
