import './census.css';
import { initials } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelCard } from '@vandrel/framework/kit/card';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelLoad } from '@vandrel/framework/kit/load';
import { observer } from 'mobx-react-lite';
import { CensusFacts } from './census-facts';
import { formOf } from './census-form';
import { cards, EmployeeEditor, rowsOf } from './edit-employee';
import type { Key } from './texts/en';

/** The drawer with all data of an employee in the plan. It is read-only. */
export const EmployeeProfileDrawer = observer(function EmployeeProfileDrawer() {
  const editor = useController(() => new EmployeeEditor());
  const { load, name } = editor;
  return (
    <DrawerFrame title="census.profile" subtitle={name}>
      <QelLoad load={load}>
        {(employee) => (
          <div className="census">
            <QelAvatar initials={initials(employee.firstName, employee.lastName)} size="large" />
            {cards.map((card) => (
              <QelCard key={card.id} header={`census.step.${card.id}` satisfies Key}>
                <CensusFacts
                  form={formOf(employee)}
                  rows={rowsOf(card, editor.context.company, employee)}
                />
              </QelCard>
            ))}
          </div>
        )}
      </QelLoad>
    </DrawerFrame>
  );
});
