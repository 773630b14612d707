import './census.css';
import { initials } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelCard } from '@vandrel/framework/kit/card';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { formOf } from './census-form';
import { cards, EmployeeRecord } from './edit-employee';
import { Known } from './known';
import type { Key } from './texts/en';

/** All that the plan knows of somebody, to be read. */
export const EmployeeProfileDrawer = observer(function EmployeeProfileDrawer() {
  const text = useText<Key>();
  const { load, name } = useController(() => new EmployeeRecord());
  return (
    <DrawerFrame title={text('census.profile')} subtitle={name}>
      <QelLoad load={load}>
        {(employee) => (
          <div className="census">
            <QelAvatar initials={initials(employee.firstName, employee.lastName)} size="large" />
            {cards.map(({ id, rows }) => (
              <QelCard key={id} header={text(`census.step.${id}`)}>
                <Known form={formOf(employee)} rows={rows} />
              </QelCard>
            ))}
          </div>
        )}
      </QelLoad>
    </DrawerFrame>
  );
});
