import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import type { Place } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import type { CoveredEmployee } from '../records/plans';

export interface CoveredEmployeesDrawerContext {
  employees: readonly CoveredEmployee[];
}

class EmployeesController {
  readonly drawer = new DrawerBase<CoveredEmployeesDrawerContext>();

  connect({ id }: Place) {
    void this.drawer.register(this, { id });
  }
}

/** The drawer with the employees who can have the plans of a service area. */
export const EmployeesDrawer = observer(function EmployeesDrawer() {
  const { drawer } = useController(() => new EmployeesController());
  const employees = drawer.context?.employees ?? [];
  return (
    <DrawerFrame title="benefitPlans.employeesTitle">
      {employees.length === 0 && <QelEmptyStateMessage title="benefitPlans.noEmployees" />}
      <QelCardList>
        {employees.map(({ weid, name, job }) => (
          <QelRow key={weid}>
            <span style={{ flex: 1 }}>{name}</span>
            <small>{job}</small>
          </QelRow>
        ))}
      </QelCardList>
    </DrawerFrame>
  );
});
