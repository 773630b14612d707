import './census.css';
import { standardFormatName } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { mayOnlyLook } from './census-service';
import { classificationDrawer } from './classification';
import { censusTestIds } from './ids';
import { hceOptions, keyOptions } from './rows';
import { StaffNote } from './staff-note';
import type { Key } from './texts/en';
import { calendarYearAgo, YearFields } from './year-fields';

/**
 * The drawer for an employee's classification in two years, and for the group that decides their
 * part of employer contributions.
 */
export const EmployeeClassificationDrawer = observer(function EmployeeClassificationDrawer() {
  const text = useText<Key>();
  const edit = useController(classificationDrawer);
  const { firstName, lastName } = edit.context?.employee ?? {};
  const name = standardFormatName(firstName, lastName);
  return (
    <EditDrawerFrame
      edit={edit}
      title="census.classification"
      subtitle={name}
      canSave={!mayOnlyLook()}
    >
      {({ groups, ...form }) => {
        const options = groups.map(
          ({ groupNumber, groupDescription }) => [String(groupNumber), groupDescription] as const,
        );
        // An employee in a group can only change to another one, so there is no empty option.
        const field = (name: 'groupCurrentYear' | 'groupPriorYear') => ({
          ...edit.field(name),
          empty: form[name] ? undefined : ('census.choose' as const),
          options,
        });
        return (
          <div className="census">
            <StaffNote />
            <YearFields
              edit={edit}
              name={name}
              hceOptions={hceOptions}
              keyOptions={keyOptions}
              autoId={censusTestIds.CLASSIFICATION}
            />
            {groups.length > 0 && (
              <section className="census-fields" data-testid={censusTestIds.ALLOCATION_GROUP}>
                <h3>{text('census.group')}</h3>
                <QelField {...field('groupCurrentYear')} label={`${calendarYearAgo(0)}`} />
                <QelField {...field('groupPriorYear')} label={`${calendarYearAgo(1)}`} />
              </section>
            )}
          </div>
        );
      }}
    </EditDrawerFrame>
  );
});
