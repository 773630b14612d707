import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { agentChatAction } from '@vandrel/quon/agent';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { ContactText, EmailLink, phoneOf } from '../shared/contact-text';
import { loadSpecialist } from '../shared/contacts';
import type { Allocation } from '../shared/contribution-records';
import type { PlanCompany } from '../shared/records';
import { amountText } from '../shared/typed-cell';
import { ids } from './ids';
import { type EnteredOrder, readAmount } from './order';
import type { Key } from './texts/en';

interface LimitWarningProps {
  company: PlanCompany;
  allocation: Allocation;
  order: EnteredOrder;
}

/** True if an account would get more than the legal limit for a year. */
const isOverLimit = ({ unallocatedAmount = 0, employeeData = [] }: Allocation) =>
  unallocatedAmount > 0 || employeeData.some(({ contrLimit415Rem = 0 }) => contrLimit415Rem < 0);

export const LimitWarning = ({ company, allocation, order }: LimitWarningProps) =>
  isOverLimit(allocation) && <Warning company={company} order={order} />;

/** Shows the warning with the specialist whom the user can contact. */
const Warning = observer(function Warning({
  company,
  order,
}: Omit<LimitWarningProps, 'allocation'>) {
  const text = useText<Key>();
  const { load } = useController(() => loadOnce(() => loadSpecialist(company)));
  if (load.state === 'loading') return null;
  const { type, name = '', phoneNumber, email } = load.value ?? {};
  const figure = readAmount(order.inputAmount, order.inputType);
  const amount = order.inputType === 'Percentage' ? `${figure}%` : amountText(figure);
  const phone = phoneOf({ phoneNumber });
  const canContact = email && phone && (type === 'STRATEGIC' || type === 'HUB' || type === 'AICPA');
  const contactText =
    type === 'STRATEGIC'
      ? text(
          'retirement.erContributions.calculatedProfitShareTable.415limit.strategicAccounts',
          amount,
          name,
          phone,
        )
      : text(
          'retirement.erContributions.calculatedProfitShareTable.415limit.hubAicpa',
          amount,
          phone,
        );
  return (
    <QelAlert
      status="ERROR"
      autoId={ids.PLAN_INFO.ER_CONTRIBUTIONS.CALCULATED_PROFIT_SHARE_TABLE.OVER_415_LIMIT}
      header="retirement.erContributions.calculatedProfitShareTable.415limit.caption"
    >
      <p slot="description">
        {canContact ? (
          <>
            <ContactText text={contactText} specialist={{ phoneNumber }} />{' '}
            <EmailLink email={email} />.
          </>
        ) : (
          <>
            {text('retirement.erContributions.calculatedProfitShareTable.415limit.partOne', amount)}{' '}
            <ZrtButton role="link" onClick={() => void agentChatAction.run()}>
              {text('retirement.erContributions.calculatedProfitShareTable.openChatbot')}
            </ZrtButton>{' '}
            {text('retirement.erContributions.calculatedProfitShareTable.415limit.partTwo')}
          </>
        )}
      </p>
    </QelAlert>
  );
});
