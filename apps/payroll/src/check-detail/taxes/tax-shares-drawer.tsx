import { BigDecimal } from '@vandrel/framework/big-decimal';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection } from '@vandrel/framework/errors';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { figureText } from '@vandrel/framework/money';
import { readEntry, sum } from '@vandrel/payroll/figures';
import { mapValues } from 'es-toolkit';
import { runInAction } from 'mobx';
import { stateName } from '../../assignments/assignment-text';
import type { PayrollCheck } from '../../model/payroll-check';
import { percentLimits, type Withholding } from '../../model/withholding';
import type { Key } from './texts/en';

export interface TaxSharesContext {
  check: PayrollCheck;
  /** The name of the tax whose menu opened the drawer. */
  name: string;
}
type SharedField = 'allocation' | 'percentOfEarningsTaxed';

const readShare = (text: string) => readEntry(percentLimits, text).figure;

/** Returns the taxes to split, by the name of the state or local tax. */
function taxesByName(
  { checkWithholdings }: PayrollCheck,
  field: SharedField,
): Record<string, Withholding> {
  const { stateWithholdings = [], localWithholdings = [] } = checkWithholdings ?? {};
  const taxes = field === 'allocation' ? stateWithholdings : localWithholdings;
  const nameOf = ({ state, name }: Withholding) =>
    field === 'allocation' && state ? stateName(state) : name;
  const sharedTaxes = taxes.filter((tax) => tax[field] !== undefined);
  return Object.fromEntries(sharedTaxes.map((tax) => [nameOf(tax), tax]));
}

/**
 * Edits the shares of the earnings, in percent. They are stored on the check, and saved with it.
 */
const createSharesEdit = (field: SharedField) =>
  new EditDrawer<Record<string, string>, TaxSharesContext>({
    open: ({ check }) => mapValues(taxesByName(check, field), (tax) => figureText(tax[field])),
    save: (entered, { check }) => {
      const shares = Object.entries(taxesByName(check, field)).map(([name, tax]) => ({
        tax,
        share: readShare(entered[name]!)!,
      }));
      if (field === 'percentOfEarningsTaxed') {
        runInAction(() => {
          for (const { tax, share } of shares) tax.percentOfEarningsTaxed = share;
        });
        return;
      }
      const total = sum(shares.map(({ share }) => share));
      if (!total.equals(new BigDecimal(100))) throw objection('payroll.tax.shares.sum');
      check.setTaxAllocation(new Map(shares.map(({ tax, share }) => [tax.state, share])));
    },
  });

function SharesDrawer({ field }: { field: SharedField }) {
  const edit = useController(() => createSharesEdit(field));
  return (
    <EditDrawerFrame
      edit={edit}
      title={`payroll.tax.${field}` satisfies Key}
      save="payroll.tax.shares.apply"
    >
      {(value) =>
        Object.keys(value).map((name) => (
          <QelFigureField
            key={name}
            {...edit.field(name)}
            label={name}
            required
            error="payroll.tax.shares.faulty"
            read={readShare}
          />
        ))
      }
    </EditDrawerFrame>
  );
}

/** Edits which share of the earnings each state taxes. */
export const StateAllocationDrawer = () => <SharesDrawer field="allocation" />;
/** Edits which share of the earnings each local tax applies to. */
export const LocalPercentOfEarningsTaxedDrawer = () => (
  <SharesDrawer field="percentOfEarningsTaxed" />
);
