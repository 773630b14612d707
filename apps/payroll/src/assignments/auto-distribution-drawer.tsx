import './assignments.css';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { QelProgressiveSelector } from '@vandrel/framework/kit/progressive-selector';
import { useText } from '@vandrel/framework/locale';
import { figureText } from '@vandrel/framework/money';
import { Pages } from '@vandrel/framework/pages';
import { bigDecimalOf, limits, readEntry, sum } from '@vandrel/payroll/figures';
import type { AssignmentReference } from '@vandrel/payroll/records';
import { pick } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { PayrollCheck } from '../model/payroll-check';
import { Distributions } from '../services/distributions';
import { PayrollState } from '../state/payroll-state';
import { sourceByAssignmentKind } from './assignment-sources';
import type { AutoDistributionContext } from './drawer-contexts';
import type { Key } from './texts/en';

const autoId = 'vandrel.app.payroll.drawer.autoDistribution';
/** A third needs four decimal places. */
const possible = limits('0.01', '100', 4);
const all = new BigDecimal(100);

/** The distribution as typed. Percentages stay text until they are saved. */
interface Spread {
  check: PayrollCheck;
  parts: readonly { to: AssignmentReference; percent: string }[];
}

const readShare = (text: string) => readEntry(possible, text).figure;
const sumOf = ({ parts }: Spread) =>
  sum(parts.map((part) => readShare(part.percent) ?? BigDecimal.ZERO));

/** Stores the distribution on the check. It is sent when the check is saved. */
const editing = () =>
  new EditDrawer<Spread, AutoDistributionContext>({
    open: async ({ selectedCheck }) => {
      const { shares } = await inject(Distributions).load(selectedCheck);
      return {
        check: selectedCheck,
        parts: shares.map((share) => ({
          to: share.to,
          percent: figureText(bigDecimalOf(share.percent)),
        })),
      };
    },
    save: (value) => {
      const whole = sumOf(value);
      if (!whole.equals(all)) throw objection('payroll.spread.notAll', figureText(whole));
      value.check.setDistribution(
        value.parts.map((part) => ({ to: part.to, percent: readShare(part.percent)!.toJSON() })),
      );
    },
  });

/** Edits how the pay of one check is distributed over jobs or labor assignments. */
export const AutoDistributionDrawer = observer(function AutoDistributionDrawer() {
  const text = useText<Key>();
  const edit = useController(editing);
  const { check, parts } = edit.value ?? {};
  // An empty check can't be edited here. The distribution alone would make it count as a check to
  // pay.
  const isEditable = Boolean(
    check?.isCounted && parts?.length && inject(PayrollState).isEditable(check),
  );
  return (
    <EditDrawerFrame
      edit={edit}
      title="payroll.spread.title"
      subtitle={
        check &&
        text(
          'payroll.spread.of',
          check.payee.getFullNameV2({ isFirstNameFirst: true }),
          check.arrayIndex + 1,
        )
      }
      save={isEditable ? 'payroll.spread.apply' : null}
    >
      {(value) =>
        value.parts.length === 0 ? (
          <QelEmptyStateMessage title="payroll.spread.none" />
        ) : (
          <Parts edit={edit} value={value} isEditable={isEditable} />
        )
      }
    </EditDrawerFrame>
  );
});

interface PartsProps {
  edit: EditDrawer<Spread>;
  value: Spread;
  isEditable: boolean;
}

const Parts = observer(function Parts({ edit, value, isEditable }: PartsProps) {
  const text = useText<Key>();
  const { check, parts } = value;
  const change = (next: Spread['parts']) => edit.change({ parts: next });
  if (!isEditable) {
    return (
      <Facts align="end">
        {parts.map(({ to, percent }) => (
          <Fact key={to.id} label={to.name}>
            {percent}%
          </Fact>
        ))}
      </Facts>
    );
  }
  return (
    <>
      <ul className="payroll-spread">
        {parts.map(({ to, percent }, index) => (
          <li key={to.id}>
            <QelFigureField
              name={`percent-${to.id}`}
              label={to.name}
              autoId={`${autoId}.percent.${index + 1}`}
              required
              error="payroll.spread.faulty"
              value={percent}
              read={readShare}
              onChange={(entry) => change(parts.with(index, { to, percent: entry }))}
            />
            <span aria-hidden="true">%</span>
            <IconButton
              icon="cross-close"
              label={text('payroll.spread.remove', to.name)}
              disabled={parts.length === 1}
              onClick={() => change(parts.filter((part) => part.to !== to))}
            />
          </li>
        ))}
      </ul>
      <p className="payroll-spread-sum" role="status">
        {text('payroll.spread.sum')} <strong>{figureText(sumOf(value))}%</strong>
      </p>
      <Add
        check={check}
        taken={parts.map(({ to }) => to.id)}
        onAdd={(to) => change([...parts, { to, percent: '' }])}
      />
    </>
  );
});

const Add = observer(function Add({
  check,
  taken,
  onAdd,
}: {
  check: PayrollCheck;
  taken: readonly string[];
  onAdd(to: AssignmentReference): void;
}) {
  const isJob = inject(PayrollState).clientHasProduct('JOB_COSTING');
  const offer = sourceByAssignmentKind[isJob ? 'job' : 'laborAssignment'];
  const choices = useController(
    () => new Pages((query) => offer.loadOptions!({ check, row: 0 }, query)),
  );
  const header = isJob ? 'payroll.spread.add' : 'payroll.spread.addLabor';
  return (
    <QelProgressiveSelector
      autoId={`${autoId}.add`}
      header={header}
      launcher={<QelButton kind="tertiary" size="small" icon="cross-plus" text={header} />}
      pages={choices}
      options={choices.rows.filter(({ id }) => !taken.includes(String(id)))}
      value={[]}
      onApply={([option]) =>
        option && onAdd(pick(option['record'] as AssignmentReference, ['id', 'name']))
      }
    />
  );
});
