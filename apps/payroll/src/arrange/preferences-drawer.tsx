import './arrange.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { inject } from '@vandrel/framework/injector';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { Tracker } from '@vandrel/framework/tracking';
import { observer } from 'mobx-react-lite';
import { PayrollApplicationConstants } from '../constants';
import { type DisplayOptionId, displayOptions } from '../model/payee-order';
import { displayOptionsOf, PayrollPreferencesService } from '../state/payroll-preferences-service';
import { PayrollState } from '../state/payroll-state';
import { arrangeAnalytics } from './arrange-analytics';
import type { Key } from './texts/en';
import { ClientPreferencesService } from './time-preference';

const { GRID_LAYOUT_DEFAULT, GRID_LAYOUT_GROUPED, GRID_LAYOUT_LIST, GRID_LAYOUT_GRID } =
  PayrollApplicationConstants;
const autoId = 'vandrel.app.payroll.drawer.payrollPreferences';

/** The user's preferences, by the names under which they are stored. */
interface Entry {
  grid_layout: string;
  sort_order: DisplayOptionId;
  primary_line_item: DisplayOptionId;
  secondary_line_item: DisplayOptionId;
  tertiary_line_item: DisplayOptionId;
  implicitSave: boolean;
  line_dates: boolean;
  minutesPreference: boolean;
  /** True if the company has set the time format for all users. */
  isTimeSettled: boolean;
}

const { LASTFIRSTMIDDLE, FIRSTMIDDLELAST, ID, ORGUNIT, SSNFEIN, NONE } = displayOptions;
const orders = [LASTFIRSTMIDDLE.id, FIRSTMIDDLELAST.id, ID.id, ORGUNIT.id];
const lines = [...orders, SSNFEIN.id];
const choices = {
  grid_layout: [GRID_LAYOUT_GROUPED, GRID_LAYOUT_LIST, GRID_LAYOUT_GRID],
  sort_order: orders,
  primary_line_item: lines,
  secondary_line_item: [...lines, NONE.id],
  tertiary_line_item: [...lines, NONE.id],
} as const;

/** Only users who may see tax numbers can choose to display them. */
const mayShow = (option: string) => option !== SSNFEIN.id || inject(PayrollState).showsTaxNumbers;

const editing = () =>
  new EditDrawer({
    open: async (): Promise<Entry> => {
      const { payrollPreferences: preferences, isImplicitSave, key } = inject(PayrollState);
      const { primary, secondary, tertiary, sortOrder } = displayOptionsOf(preferences);
      const shown = (option: DisplayOptionId, otherwise: DisplayOptionId) =>
        mayShow(option) ? option : otherwise;
      // If this request fails, the user can still set their own preference. The company's setting
      // replaces it later.
      const ofCompany = await inject(ClientPreferencesService)
        .getClientTimePref(key)
        .catch(Tracker.errors.log);
      return {
        grid_layout:
          choices.grid_layout.find((one) => one === preferences.grid_layout) ?? GRID_LAYOUT_DEFAULT,
        sort_order: sortOrder,
        primary_line_item: shown(primary, LASTFIRSTMIDDLE.id),
        secondary_line_item: shown(secondary, NONE.id),
        tertiary_line_item: shown(tertiary, NONE.id),
        implicitSave: isImplicitSave,
        line_dates: preferences.line_dates ?? false,
        minutesPreference: ofCompany?.minutesPreference ?? preferences.minutesPreference ?? false,
        isTimeSettled: ofCompany?.minutesPreference !== undefined,
      };
    },
    save: async ({ isTimeSettled: _settled, ...preferences }) => {
      arrangeAnalytics.savePreferences(preferences);
      await inject(PayrollPreferencesService).setPayrollPreferences(
        inject(PayrollState).key.clientId,
        preferences,
      );
    },
    toast: 'payroll.arrange.preferences.saved',
  });

/**
 * Edits how the user enters pay for this company. Each setting applies at once, in every layout.
 */
export const PreferencesDrawer = observer(function PreferencesDrawer() {
  const text = useText<Key>();
  const edit = useController(editing);
  const choice = (name: keyof typeof choices) => (
    <QelField
      {...edit.field(name)}
      autoId={`${autoId}.${name}`}
      label={`payroll.arrange.${name}` satisfies Key}
      options={choices[name]
        .filter(mayShow)
        .map((option) => [option, text(`payroll.arrange.option.${option}`)])}
    />
  );
  return (
    <EditDrawerFrame
      edit={edit}
      title="payroll.arrange.preferences"
      subtitle="payroll.arrange.preferences.text"
    >
      {({ isTimeSettled }) => (
        <>
          {choice('grid_layout')}
          {choice('sort_order')}
          <fieldset className="payroll-preferences">
            <legend>{text('payroll.arrange.lines')}</legend>
            {choice('primary_line_item')}
            {choice('secondary_line_item')}
            {choice('tertiary_line_item')}
          </fieldset>
          <fieldset className="payroll-preferences">
            <legend>{text('payroll.arrange.entry')}</legend>
            <QelCheck
              {...edit.field('implicitSave')}
              autoId={`${autoId}.implicitSave`}
              label="payroll.arrange.implicitSave"
            />
            <QelCheck
              {...edit.field('line_dates')}
              autoId={`${autoId}.line_dates`}
              label="payroll.arrange.line_dates"
            />
            {isSwitchedOn('PAYROLL_MINUTES_ENTRY') && (
              <>
                <QelCheck
                  {...edit.field('minutesPreference')}
                  autoId={`${autoId}.minutesPreference`}
                  label="payroll.arrange.minutesPreference"
                  disabled={isTimeSettled}
                />
                {isTimeSettled && <small>{text('payroll.arrange.time.settled')}</small>}
              </>
            )}
          </fieldset>
        </>
      )}
    </EditDrawerFrame>
  );
});
