import './drawers.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { PersonPicker } from '@vandrel/framework/kit/person-picker';
import { useText } from '@vandrel/framework/locale';
import { displayDuration, displayTime, displayTimes } from '@vandrel/time/clock';
import { observer } from 'mobx-react-lite';
import { ShiftNote } from '../../shifts/shift-note';
import { type Candidacy, CapacityShiftEditing, countIn } from './capacity-shift';
import { PlannedTimesFields, plannedMinutesOf } from './planned-times';
import { ShiftDrawerMenu } from './shift-drawer-menu';
import type { Key } from './texts/en';

const prefix = 'vandrel.app.time.admin.scheduler.drawer';

export const TAAAddEditCapacityScheduleDrawer = observer(
  function TAAAddEditCapacityScheduleDrawer() {
    const need = useController(() => new CapacityShiftEditing());
    const { edit, isNew } = need;
    return (
      <EditDrawerFrame
        edit={edit}
        title={isNew ? `${prefix}.addNeed` : `${prefix}.editNeed`}
        subtitle={edit.context?.row.Name}
        canSave={need.canSave}
        actions={!isNew && edit.value && <ShiftDrawerMenu editing={need} isNeed />}
      >
        {() => <Fields need={need} />}
      </EditDrawerFrame>
    );
  },
);

const Fields = observer(function Fields({ need }: { need: CapacityShiftEditing }) {
  const text = useText<Key>();
  const { edit, span, hiddenUserIds, memberShifts } = need;
  const { preference } = edit.context!.plan.host;
  const value = edit.value!;
  const minutes = plannedMinutesOf(value);
  const assignedCount = value.assignedIds.length + hiddenUserIds.length;
  const textBesideName = ({ status, instead, otherShift }: Candidacy) => {
    if (otherShift)
      return text(
        `${prefix}.availability.works`,
        displayTimes(otherShift.start, otherShift.end, preference),
      );
    if (!instead) return text(`${prefix}.availability.${status}`);
    return text(
      `${prefix}.availability.From`,
      displayTime(instead.start, preference),
      displayTime(instead.end, preference),
    );
  };
  return (
    <div className="planned-form">
      <PlannedTimesFields times={value} preference={preference} onChange={edit.change} />
      <QelFigureField
        {...edit.field('employeeCount')}
        label={`${prefix}.wanted`}
        read={countIn}
        required
        error={`${prefix}.wantedWrong`}
      />
      <Facts>
        <Fact label={`${prefix}.duration`}>
          {minutes === undefined ? '—' : displayDuration(minutes * 60, preference)}
        </Fact>
        <Fact label={`${prefix}.assigned`}>
          {text(`${prefix}.assignedOf`, assignedCount, countIn(value.employeeCount) ?? '—')}
        </Fact>
      </Facts>
      <ShiftNote {...edit.field('note')} label={`${prefix}.note`} />
      <section className="planned-people">
        <h3>{text(`${prefix}.people`)}</h3>
        {hiddenUserIds.length > 0 && <p>{text(`${prefix}.hidden`, hiddenUserIds.length)}</p>}
        <PersonPicker
          // The key depends on the times, because they decide who is available.
          key={`${span?.start} ${span?.end} ${memberShifts.state}`}
          multiple
          label={`${prefix}.people`}
          value={need.people}
          load={async () => need.candidates(textBesideName)}
          empty={<QelEmptyStateMessage title={`${prefix}.nobody`} />}
          onChange={need.assign}
        />
      </section>
    </div>
  );
});
