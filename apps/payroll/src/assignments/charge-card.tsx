import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { observer } from 'mobx-react-lite';
import type { PayComponent } from '../model/pay-component';
import type { PayrollCheck } from '../model/payroll-check';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { assignmentAnalytics } from './assignment-analytics';
import { assignmentText, isSpread, rowAssignmentKinds } from './assignment-text';
import { RowAssignmentFields } from './row-assignment-fields';

const autoId = 'vandrel.app.payroll.drawer.checkDetail';

/** The card in the check details that shows what the check is assigned to. */
export const ChargeCard = observer(function ChargeCard({
  check,
  isEditable,
}: {
  check: PayrollCheck;
  isEditable: boolean;
}) {
  if (rowAssignmentKinds().length === 0) return null;
  const drawers = inject(PayrollDrawerHelper);
  const showSpread = () => {
    assignmentAnalytics.openSpread(check);
    void drawers.openAutoDistributionDrawer({
      selectedCheck: check,
      fromDrawer: true,
      isGrid: false,
    });
  };
  return (
    <QelCard header="payroll.charge.title" autoId={`${autoId}.charge`}>
      <RowAssignmentFields check={check} isEditable={isEditable} autoId={`${autoId}.charge`} />
      <div className="payroll-charge-actions">
        <QelButton
          kind="tertiary"
          size="small"
          text="payroll.charge.more"
          autoId={`${autoId}.assignments`}
          onClick={() => void drawers.openAssignmentsDrawer({ check })}
        />
        {check.addsToPayEarnings.some((line) => isSpread(check, line)) && (
          <QelButton
            kind="tertiary"
            size="small"
            text="payroll.charge.viewAuto"
            autoId={`${autoId}.autoDistribution`}
            onClick={showSpread}
          />
        )}
      </div>
    </QelCard>
  );
});

/** Shows what an earning is assigned to. Only needed for checks with several rows. */
export const LineCharges = observer(function LineCharges({
  check,
  line,
}: {
  check: PayrollCheck;
  line: PayComponent;
}) {
  const kinds = rowAssignmentKinds().filter((kind) => kind !== 'local' && kind !== 'state');
  if (kinds.length === 0 || check.rowCount === 1 || line.kind !== 'earning') return null;
  const texts = kinds
    .map((kind) => assignmentText(kind, { check, row: line.displaySeq, line }))
    .filter(Boolean);
  return <small>{texts.join(' · ')}</small>;
});
