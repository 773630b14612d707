import './labor-level-picker.css';
import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { type Option, QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import { jobCostingLevel, laborDistributionLevel, type StatusType, unassigned } from '@vandrel/time/codes';
import { type LaborLevelNode, type LaborLevels, laborLevels, workDetailsOf } from '@vandrel/time/labor-levels';
import type { TimePreference, WorkDetails } from '@vandrel/time/records';
import type { Key as SharedKey } from '@vandrel/time/texts';
import { observer } from 'mobx-react-lite';
import { useMemo } from 'react';
import type { Key } from '../punch-clock/texts/en';
import { pickerAnalytics } from './picker-analytics';

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    /** Hands back `WorkDetails`. */
    'vandrel.app.time.employee.drawers.LaborLevelPickerDrawer': PickerContext;
  }
}

interface PickerContext {
  details: WorkDetails;
  /** On another day there may be others to choose from. */
  day: Day;
  /** What the choice is for, on the button: a punch that waits for it. Without one it is for later. */
  action?: Key;
  /** For the reports: the screen that opened it, and where the person stands. */
  location: string;
  status: StatusType;
}

interface Choice extends WorkDetails {
  levels: LaborLevels;
  preference: TimePreference;
}

function picker(account: TimeAccount) {
  const edit: EditDrawer<Choice, PickerContext> = new EditDrawer({
    isQuick: true,
    open: async ({ day, details }) => {
      const [levels, preference] = await Promise.all([laborLevels(account, day), account.preference()]);
      return { ...details, levels, preference };
    },
    save: (choice, context) => {
      pickerAnalytics.saveAndClose(context);
      if (!context.action) pickerAnalytics.edited(context);
      return workDetailsOf(choice);
    },
    handsBack: true,
    onLeft: ({ cause }) => {
      if (edit.context && cause !== 'saved') pickerAnalytics.cancelAndClose(edit.context);
    },
  });
  return edit;
}

/** Where somebody works: the unit of the organization, and what else their company books work on. */
export const LaborLevelPickerDrawer = observer(function LaborLevelPickerDrawer() {
  const text = useText<Key | SharedKey>();
  const { company } = usePlace();
  const edit = useController(() => picker(timeAccount(company)));
  return (
    <EditFrame edit={edit} title={text('app.time.workDetails.title')} save={edit.context?.action}>
      {(choice) => <Choices choice={choice} onChange={edit.change} />}
    </EditFrame>
  );
});

function Choices({ choice, onChange }: { choice: Choice; onChange(fields: Partial<WorkDetails>): void }) {
  const text = useText<Key | SharedKey>();
  const { levels, preference } = choice;
  const usual = text('app.time.workDetails.usual');
  const none = text('app.time.shared.unassigned');
  const units = useMemo(() => {
    const option = ({ LLDetailID: id, DetailName, children }: LaborLevelNode): Option => ({
      id,
      displayName: id === unassigned ? none : DetailName,
      children: children.map(option),
      ...(id === levels.home?.DetailID && { secondaryText: usual }),
    });
    return levels.units.filter((unit) => !unit.parent).map(option);
  }, [levels, usual, none]);
  const others = (level: typeof jobCostingLevel | typeof laborDistributionLevel) =>
    levels.choices(level, none).map(({ DetailID: id, DetailName: displayName, IsHomeLaborLevel }) => ({
      id,
      displayName,
      ...(IsHomeLaborLevel && { secondaryText: usual }),
    }));
  const unit = levels.units.find((one) => one.LLDetailID === choice.LaborLevelDetailID);
  return (
    <div className="labor-level-picker">
      <Selector
        label={preference.LLLabel || text('app.time.workDetails.unit')}
        autoId="workDetails.orgUnit"
        options={units}
        chosen={unit && { id: unit.LLDetailID, displayName: unit.LLDetailID === unassigned ? none : unit.DetailName }}
        collapsed={preference.QuonTimeShowLLCollapsed}
        onChoose={(LaborLevelDetailID) => onChange({ LaborLevelDetailID })}
      />
      <Selector
        label={text('app.time.workDetails.job')}
        autoId="workDetails.jobCosting"
        options={others(jobCostingLevel)}
        chosen={choice.JobCostingDetailID}
        onChoose={(JobCostingDetailID) => onChange({ JobCostingDetailID })}
      />
      <Selector
        label={text('app.time.workDetails.distribution')}
        autoId="workDetails.laborDistribution"
        options={others(laborDistributionLevel)}
        chosen={choice.LaborDistributionDetailID}
        onChoose={(LaborDistributionDetailID) => onChange({ LaborDistributionDetailID })}
      />
    </div>
  );
}

interface SelectorProps {
  label: string;
  autoId: string;
  options: readonly Option[];
  /** An option, or its id where all stand side by side. */
  chosen: Option | number | undefined;
  collapsed?: boolean;
  onChoose(id: number): void;
}

function Selector({ label, options, chosen, onChoose, ...selector }: SelectorProps) {
  if (options.length === 0) return null;
  const value = typeof chosen === 'object' ? chosen : options.find(({ id }) => id === chosen);
  return (
    <div>
      <span aria-hidden="true">{label}</span>
      <QelOptionSelector
        {...selector}
        header={label}
        options={options}
        value={value ? [value] : []}
        onApply={([one]) => one && onChoose(Number(one.id))}
      />
    </div>
  );
}
