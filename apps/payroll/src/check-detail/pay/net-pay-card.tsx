import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { figureText, qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { observer } from 'mobx-react-lite';
import { FigureField } from '../../figure-field/figure-field';
import { autoId, type PayLinesController } from './pay-lines-controller';
import type { CheckKindName } from './pay-rules';
import type { Key } from './texts/en';

const textNames = {
  NET_TO_GROSS: 'n2g',
  GROSS_TO_NET: 'g2n',
  MANUAL_PRE_CALC_CHECK: 'manual',
} as const;
const prefix = 'qel.payroll.app.drawer.preCalc.info.createCheck';

interface NetPayProps {
  pay: PayLinesController;
  kind: CheckKindName;
}

/**
 * For checks outside the regular pay: the figures that the net pay is calculated from, and the
 * calculation.
 */
export const NetPayCard = observer(function NetPayCard({ pay, kind }: NetPayProps) {
  const text = useText<Key>();
  const { check } = pay;
  // A read-only check already shows these figures above.
  if (!pay.enableEditState) return null;
  const isNew = check.isNewCheck();
  const payeeName = check.payee.getFullNameV2({ isFirstNameFirst: true });
  const title = () => {
    const name = text(`${prefix}.${textNames[kind]}`);
    if (kind !== 'MANUAL_PRE_CALC_CHECK') return name;
    if (!isNew) return text('payroll.pay.addCheck.MANUAL_PRE_CALC_CHECK');
    return `${text(`${prefix}.title`, text('payroll.pay.manual'))} ${name}`;
  };
  return (
    <QelCard
      header={title()}
      description={isNew && text(`${prefix}.${textNames[kind]}Sub`, payeeName)}
      autoId={`${autoId}.preCalc`}
      headerActions={
        <QelButton
          kind="tertiary"
          size="small"
          text="payroll.pay.calculate"
          autoId={`${autoId}.calculate`}
          disabled={pay.isCalculateDisabled}
          onClick={() => pay.calculate()}
        />
      }
    >
      {kind !== 'GROSS_TO_NET' && (
        <div className="payroll-net-pay">
          <NetPay pay={pay} />
          {kind === 'NET_TO_GROSS' && <GrossUp pay={pay} />}
        </div>
      )}
    </QelCard>
  );
});

const NetPay = observer(function NetPay({ pay }: { pay: PayLinesController }) {
  const text = useText<Key>();
  const { check, isNetPayAmountDisabled } = pay;
  const label = text('qel.payroll.app.checkView.netPayAmount');
  const faultyEntry = check.faultOf('netPayAmount');
  const { min, max } = check.limitsOf('netPayAmount');
  const limitTexts = [min, max].map(qelBigDecimalToCurrency);
  return (
    <FigureField
      name="netPayAmount"
      label={label}
      about={check.payee.getFullNameV2({ isFirstNameFirst: true })}
      autoId={`${autoId}.netPayAmount`}
      value={figureText(check.netPayAmount)}
      faultyText={faultyEntry?.text}
      fault={faultyEntry && text('qel.payroll.app.message.field112', label, ...limitTexts)}
      readOnly={isNetPayAmountDisabled}
      autoFocus={check.isNewCheck() && !check.netPayAmount && !isNetPayAmountDisabled}
      onChange={(typed) => pay.enterNetPay(typed)}
    />
  );
});

const GrossUp = observer(function GrossUp({ pay }: { pay: PayLinesController }) {
  const { grossUpToEarning: earning, grossUpToDisabled } = pay;
  const components = pay.addableTo('earning');
  const choose = (id: string) => {
    const component = components.find(
      ({ clientPayComponentId }) => clientPayComponentId.entityKey === id,
    );
    if (component) pay.chooseGrossUp(component);
  };
  return (
    <QelField
      name="grossUpTo"
      label="qel.payroll.app.checkView.grossUpTo"
      autoId={`${autoId}.grossUpTo`}
      value={earning?.clientPayCompId}
      disabled={grossUpToDisabled}
      onChange={choose}
      empty={earning ? undefined : 'payroll.pay.chooseGrossUp'}
      options={components.map(({ clientPayComponentId, name }) => [
        clientPayComponentId.entityKey,
        name,
      ])}
    />
  );
});
