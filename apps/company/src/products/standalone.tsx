import './products.css';
import { standaloneComponent } from '@vandrel/quon/view/standalone-component';
import { pick } from 'es-toolkit';
import type { ReactNode } from 'react';
import { FundingItem, type FundingItemProps } from './funding-item';

const handedOn = [
  ...['product', 'showCloseButton', 'qelCaid', 'clientBankAccountId', 'isOrganizationsAssignmentsCrudEnable'],
  ...['unfilteredBankAccounts', 'productAssociationsDrawerContext', 'hideFisKonPrimarySelector'],
] as (keyof FundingItemProps)[];

const Frame = ({ children }: { children?: ReactNode }) => <div className="zrt-container">{children}</div>;

/** For screens of other applications. It holds nothing that could be lost. */
export const CltPrdCnfCaFundingProductsListItemStandalone = standaloneComponent(
  'CltPrdCnfCaFundingProductsListItemStandalone',
  FundingItem,
  // Drawers hand over the state of the portal before it.
  (...given: unknown[]) => pick(given.at(-1) as FundingItemProps, handedOn),
  { Frame },
);
