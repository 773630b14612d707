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
interface EditedPreferences {
  grid_layout: string;
  sort_order: DisplayOptionId;
  primary_line_item: DisplayOptionId;
  secondary_line_item: DisplayOptionId;
  tertiary_line_item: DisplayOptionId;
  implicitSave: boolean;
  line_dates: boolean;
  minutesPreference: boolean;
  /** True if the company has set the time format for all users. */
  isTimeFormatFixed: boolean;
}

const { LASTFIRSTMIDDLE, FIRSTMIDDLELAST, ID, ORGUNIT, SSNFEIN, NONE } = displayOptions;
const sortOrders = [LASTFIRSTMIDDLE.id, FIRSTMIDDLELAST.id, ID.id, ORGUNIT.id];
const lines = [...sortOrders, SSNFEIN.id];
const choices = {
  grid_layout: [GRID_LAYOUT_GROUPED, GRID_LAYOUT_LIST, GRID_LAYOUT_GRID],
  sort_order: sortOrders,
  primary_line_item: lines,
  secondary_line_item: [...lines, NONE.id],
  tertiary_line_item: [...lines, NONE.id],
} as const;

/** Only users who may see tax numbers can choose to display them. */
const mayShow = (option: string) => option !== SSNFEIN.id || inject(PayrollState).showsTaxNumbers;

const createEdit = () =>
  new EditDrawer({
    open: async (): Promise<EditedPreferences> => {
      const { payrollPreferences: preferences, isImplicitSave, key } = inject(PayrollState);
      const { primary, secondary, tertiary, sortOrder } = displayOptionsOf(preferences);
      // A stored layout that no longer exists is ignored.
      const gridLayout = choices.grid_layout.find((layout) => layout === preferences.grid_layout);
      // If this request fails, the user can still set their own preference. The company's setting
      // replaces it later.
      const companyPreferences = await inject(ClientPreferencesService)
        .getClientTimePref(key)
        .catch(Tracker.errors.log);
      const companyFormat = companyPreferences?.minutesPreference;
      return {
        grid_layout: gridLayout ?? GRID_LAYOUT_DEFAULT,
        sort_order: sortOrder,
        primary_line_item: mayShow(primary) ? primary : LASTFIRSTMIDDLE.id,
        secondary_line_item: mayShow(secondary) ? secondary : NONE.id,
        tertiary_line_item: mayShow(tertiary) ? tertiary : NONE.id,
        implicitSave: isImplicitSave,
        line_dates: preferences.line_dates ?? false,
        minutesPreference: companyFormat ?? preferences.minutesPreference ?? false,
        isTimeFormatFixed: companyFormat !== undefined,
      };
    },
    save: async ({ isTimeFormatFixed: _omitted, ...preferences }) => {
      arrangeAnalytics.savePreferences(preferences);
      const { clientId } = inject(PayrollState).key;
      await inject(PayrollPreferencesService).setPayrollPreferences(clientId, preferences);
    },
    toast: 'payroll.arrange.preferences.saved',
  });

/**
 * Edits how the user enters pay for this company. Each setting applies at once, in every layout.
 */
export const PreferencesDrawer = observer(function PreferencesDrawer() {
  const text = useText<Key>();
  const edit = useController(createEdit);
  const choiceField = (name: keyof typeof choices) => (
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
      {({ isTimeFormatFixed }) => (
        <>
          {choiceField('grid_layout')}
          {choiceField('sort_order')}
          <fieldset className="payroll-preferences">
            <legend>{text('payroll.arrange.lines')}</legend>
            {choiceField('primary_line_item')}
            {choiceField('secondary_line_item')}
            {choiceField('tertiary_line_item')}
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
                  disabled={isTimeFormatFixed}
                />
                {isTimeFormatFixed && <small>{text('payroll.arrange.time.settled')}</small>}
              </>
            )}
          </fieldset>
        </>
      )}
    </EditDrawerFrame>
  );
});
