import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { observer } from 'mobx-react-lite';
import type { PayComponent } from '../model/pay-component';
import type { PayrollCheck } from '../model/payroll-check';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { assignmentAnalytics } from './assignment-analytics';
import { assignmentText, isDistributed, rowAssignmentKinds } from './assignment-text';
import { RowAssignmentFields } from './row-assignment-fields';

const autoId = 'vandrel.app.payroll.drawer.checkDetail';

/** The card in the check details that shows what the check is assigned to. */
export const AssignmentsCard = observer(function AssignmentsCard({
  check,
  isEditable,
}: {
  check: PayrollCheck;
  isEditable: boolean;
}) {
  if (rowAssignmentKinds().length === 0) return null;
  const drawers = inject(PayrollDrawerHelper);
  const showDistribution = () => {
    assignmentAnalytics.openDistribution(check);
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
        {check.addsToPayEarnings.some((line) => isDistributed(check, line)) && (
          <QelButton
            kind="tertiary"
            size="small"
            text="payroll.charge.viewAuto"
            autoId={`${autoId}.autoDistribution`}
            onClick={showDistribution}
          />
        )}
      </div>
    </QelCard>
  );
});

/** Shows what an earning is assigned to. Only needed for checks with several rows. */
export const LineAssignments = observer(function LineAssignments({
  check,
  line,
}: {
  check: PayrollCheck;
  line: PayComponent;
}) {
  const kinds = rowAssignmentKinds().filter((kind) => kind !== 'local' && kind !== 'state');
  if (kinds.length === 0 || check.rowCount === 1 || line.kind !== 'earning') return null;
  const target = { check, row: line.displaySeq, line };
  const texts = kinds.map((kind) => assignmentText(kind, target));
  return <small>{texts.filter(Boolean).join(' · ')}</small>;
});
