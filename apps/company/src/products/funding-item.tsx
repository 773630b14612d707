import type { FundedProduct, FundingAccount } from '@vandrel/company/products';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { QuonCloseBehavior } from '@vandrel/quon/react/close-behavior';
import type { FundingAssignmentsDrawerContext } from './assignments-drawer';
import type { FundingKey } from './texts/en';

export interface FundingItemProps {
  product: FundedProduct;
  /** True to show a button that closes the surrounding drawer. */
  showCloseButton?: boolean;
  qelCaid?: string;
  clientBankAccountId: string;
  /** True if the user can add, change and remove units and locations. */
  isOrganizationsAssignmentsCrudEnable?: boolean;
  /** All bank accounts of the company. */
  unfilteredBankAccounts?: readonly FundingAccount[];
  /** Additional context for the drawer with the assignments. */
  productAssociationsDrawerContext?: Partial<FundingAssignmentsDrawerContext>;
  hideFisKonPrimarySelector?: boolean;
}

/** The maximum number of assignments that are shown by name. The others are only counted. */
const maxNames = 3;

/** Shows a product that a bank account pays for, with its units and locations. */
export function FundingItem(props: FundingItemProps) {
  const text = useText<FundingKey>();
  const {
    product: funded,
    showCloseButton,
    qelCaid,
    clientBankAccountId,
    unfilteredBankAccounts: accounts = [],
  } = props;
  const { product, name = product, isPrimary, assignments = [] } = funded;
  const primaryAccount = accounts.find(({ products = [] }) =>
    products.some((one) => one.product === product && one.isPrimary),
  );
  const names = assignments.slice(0, maxNames).map((one) => one.name ?? one.id);
  const unnamedCount = assignments.length - names.length;
  const change = () =>
    openDrawer('CltPrdCnfOrgsLocationsAssignmentsDrawer', {
      ...props.productAssociationsDrawerContext,
      ...(qelCaid !== undefined && { qelCaid }),
      clientBankAccountId,
      product,
      hideFisKonPrimarySelector: props.hideFisKonPrimarySelector,
    });
  return (
    <div className="company-funded">
      <span>
        <strong>{name}</strong>
        {isPrimary && <small>{text('company.funding.primary')}</small>}
        {names.length > 0 && (
          <small>
            {text('company.funding.for', names.join(', '))}
            {unnamedCount > 0 && ` ${text('company.funding.more', unnamedCount)}`}
          </small>
        )}
        {!isPrimary && primaryAccount?.accountNumber && (
          <small>{text('company.funding.others', primaryAccount.accountNumber)}</small>
        )}
      </span>
      {props.isOrganizationsAssignmentsCrudEnable && (
        <QelButton size="small" onClick={change}>
          {text('company.funding.change')}
          <span className="sr-only"> {name}</span>
        </QelButton>
      )}
      {showCloseButton && (
        <QelButton kind="tertiary" size="small">
          <QuonCloseBehavior />
        </QelButton>
      )}
    </div>
  );
}
