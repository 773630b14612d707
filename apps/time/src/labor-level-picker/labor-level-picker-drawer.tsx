import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import type { StatusType } from '@vandrel/time/codes';
import { type LaborLevels, loadLaborLevels, workDetailsOf } from '@vandrel/time/labor-levels';
import type { TimePreference, WorkDetails } from '@vandrel/time/records';
import type { Key as SharedKey } from '@vandrel/time/texts';
import { WorkDetailsFields } from '@vandrel/time/work-details-fields';
import { observer } from 'mobx-react-lite';
import type { Key } from '../punch-clock/texts/en';
import { pickerAnalytics } from './picker-analytics';

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    /** Returns `WorkDetails`. */
    'vandrel.app.time.employee.drawers.LaborLevelPickerDrawer': PickerContext;
  }
}

interface PickerContext {
  details: WorkDetails;
  /** The available levels depend on the day. */
  day: Day;
  /**
   * The text of the button, if a punch waits for the choice. Without it, the choice is for a later
   * punch.
   */
  action?: Key;
  /** For analytics: the screen that opened the drawer, and the employee's status. */
  location: string;
  status: StatusType | undefined;
}

interface Choice extends WorkDetails {
  levels: LaborLevels;
  preference: TimePreference;
}

function picker(account: TimeAccount) {
  return new EditDrawer<Choice, PickerContext>({
    skipsLeaveQuestion: true,
    open: async ({ day, details }) => {
      const [levels, preference] = await Promise.all([
        loadLaborLevels(account, day),
        account.preference(),
      ]);
      return { ...details, levels, preference };
    },
    save: (choice, context) => {
      pickerAnalytics.saveAndClose(context);
      if (!context.action) pickerAnalytics.edited(context);
      return workDetailsOf(choice);
    },
    returnsResult: true,
    onLeave: ({ cause }, context) => cause !== 'saved' && pickerAnalytics.cancelAndClose(context),
  });
}

/** Chooses the work details: the unit of the organization and the company's other labor levels. */
export const LaborLevelPickerDrawer = observer(function LaborLevelPickerDrawer() {
  const text = useText<Key | SharedKey>();
  const { company } = usePlace();
  const edit = useController(() => picker(timeAccount(company)));
  return (
    <EditDrawerFrame edit={edit} title="app.time.workDetails.title" save={edit.context?.action}>
      {(choice) => (
        <WorkDetailsFields
          levels={choice.levels}
          details={choice}
          preference={choice.preference}
          usualLabel={text('app.time.workDetails.usual')}
          autoId="workDetails"
          onChange={edit.change}
        />
      )}
    </EditDrawerFrame>
  );
});
