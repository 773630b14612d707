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
import type { Option } from '@vandrel/framework/kit/selector';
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
const shareLimits = limits('0.01', '100', 4);
const hundredPercent = new BigDecimal(100);

/** The distribution as typed. Percentages stay text until they are saved. */
interface EditedDistribution {
  check: PayrollCheck;
  shares: readonly { to: AssignmentReference; percent: string }[];
}

const readPercent = (text: string) => readEntry(shareLimits, text).figure;
const totalOf = ({ shares }: EditedDistribution) =>
  sum(shares.map(({ percent }) => readPercent(percent) ?? BigDecimal.ZERO));

/** Stores the distribution on the check. It is sent when the check is saved. */
const createEdit = () =>
  new EditDrawer<EditedDistribution, AutoDistributionContext>({
    open: async ({ selectedCheck }) => {
      const { shares } = await inject(Distributions).load(selectedCheck);
      return {
        check: selectedCheck,
        shares: shares.map(({ to, percent }) => ({
          to,
          percent: figureText(bigDecimalOf(percent)),
        })),
      };
    },
    save: (edited) => {
      const total = totalOf(edited);
      if (!total.equals(hundredPercent))
        throw objection('payroll.spread.notAll', figureText(total));
      const shares = edited.shares.map(({ to, percent }) => ({
        to,
        percent: readPercent(percent)!.toJSON(),
      }));
      edited.check.setDistribution(shares);
    },
  });

/** Edits how the pay of one check is distributed over jobs or labor assignments. */
export const AutoDistributionDrawer = observer(function AutoDistributionDrawer() {
  const text = useText<Key>();
  const edit = useController(createEdit);
  const { check, shares } = edit.value ?? {};
  // An empty check can't be edited here. The distribution alone would make it count as a check to
  // pay.
  const isEditable = Boolean(
    check?.isCounted && shares?.length && inject(PayrollState).isEditable(check),
  );
  const payeeName = check?.payee.getFullNameV2({ isFirstNameFirst: true });
  return (
    <EditDrawerFrame
      edit={edit}
      title="payroll.spread.title"
      subtitle={check && text('payroll.spread.of', payeeName, check.arrayIndex + 1)}
      save={isEditable ? 'payroll.spread.apply' : null}
    >
      {(value) =>
        value.shares.length === 0 ? (
          <QelEmptyStateMessage title="payroll.spread.none" />
        ) : (
          <Shares edit={edit} value={value} isEditable={isEditable} />
        )
      }
    </EditDrawerFrame>
  );
});

interface SharesProps {
  edit: EditDrawer<EditedDistribution>;
  value: EditedDistribution;
  isEditable: boolean;
}

const Shares = observer(function Shares({ edit, value, isEditable }: SharesProps) {
  const text = useText<Key>();
  const { check, shares } = value;
  const change = (newShares: EditedDistribution['shares']) => edit.change({ shares: newShares });
  if (!isEditable) {
    return (
      <Facts align="end">
        {shares.map(({ to, percent }) => (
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
        {shares.map(({ to, percent }, index) => (
          <li key={to.id}>
            <QelFigureField
              name={`percent-${to.id}`}
              label={to.name}
              autoId={`${autoId}.percent.${index + 1}`}
              required
              error="payroll.spread.faulty"
              value={percent}
              read={readPercent}
              onChange={(entry) => change(shares.with(index, { to, percent: entry }))}
            />
            <span aria-hidden="true">%</span>
            <IconButton
              icon="cross-close"
              label={text('payroll.spread.remove', to.name)}
              disabled={shares.length === 1}
              onClick={() => change(shares.filter((share) => share.to !== to))}
            />
          </li>
        ))}
      </ul>
      <p className="payroll-spread-sum" role="status">
        {text('payroll.spread.sum')} <strong>{figureText(totalOf(value))}%</strong>
      </p>
      <AddShare
        check={check}
        usedIds={shares.map(({ to }) => to.id)}
        onAdd={(to) => change([...shares, { to, percent: '' }])}
      />
    </>
  );
});

const AddShare = observer(function AddShare({
  check,
  usedIds,
  onAdd,
}: {
  check: PayrollCheck;
  usedIds: readonly string[];
  onAdd(to: AssignmentReference): void;
}) {
  const isJob = inject(PayrollState).clientHasProduct('JOB_COSTING');
  const source = sourceByAssignmentKind[isJob ? 'job' : 'laborAssignment'];
  const pages = useController(
    () => new Pages((query) => source.loadOptions!({ check, row: 0 }, query)),
  );
  const header = isJob ? 'payroll.spread.add' : 'payroll.spread.addLabor';
  const add = (option: Option | undefined) => {
    if (option) onAdd(pick(option['record'] as AssignmentReference, ['id', 'name']));
  };
  return (
    <QelProgressiveSelector
      autoId={`${autoId}.add`}
      header={header}
      launcher={<QelButton kind="tertiary" size="small" icon="cross-plus" text={header} />}
      pages={pages}
      options={pages.rows.filter(({ id }) => !usedIds.includes(String(id)))}
      value={[]}
      onApply={([option]) => add(option)}
    />
  );
});
