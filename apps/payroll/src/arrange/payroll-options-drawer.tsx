import './arrange.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { inject } from '@vandrel/framework/injector';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelCheck } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { editedOnto } from '@vandrel/framework/meanwhile';
import type { PayEntryPreferences, PayPeriod } from '@vandrel/payroll/records';
import { payrollService, statusOf } from '@vandrel/payroll/service';
import { isEqual } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { SavePayEntryPreferencesDataService } from '../services/pay-entry-services';
import { payrollDrawer } from '../services/payroll-drawer-helper';
import { ClientHelper } from '../state/client-helper';
import { type PayrollOptionsContext, PayrollOptionsViewController } from './payroll-options';
import type { Key } from './texts/en';

const autoId = payrollDrawer('payrollOptions');

interface CompanyOptions {
  clientId: string;
  name: string;
  /** Its contractors never get automatic checks. */
  isPEO: boolean;
  preferences: PayEntryPreferences;
}
interface Entry {
  companies: readonly CompanyOptions[];
  /** The first payroll that they apply to. Outside the schedule, as for bonuses, nobody gets a check unless somebody chooses that. */
  next?: PayPeriod;
}

const forEmployees = ['isAutoCheckForPaySalary', 'isAutoCheckForPayHourly', 'isAutoCheckForRecurringEarnings'] as const;
const forContractors = ['isAutoCheckForPaySalariedContractors', 'isAutoCheckForPayHourlyContractors'] as const;

const editing = () => {
  let opened: readonly CompanyOptions[] = [];
  return new EditDrawer({
    open: async ({ previousView }: PayrollOptionsContext): Promise<Entry> => {
      const [, { selectedCaids, payPeriods = [] }] = await new PayrollOptionsViewController(previousView).loadArguments();
      const helper = inject(ClientHelper);
      const clients = helper.getSelectedClients().filter(({ caid }) => selectedCaids.includes(caid));
      opened = await Promise.all(
        clients.map(async ({ displayId: clientId, displayName: name }) => ({
          clientId,
          name,
          isPEO: helper.userInfoHelper.clientHasPeo(clientId),
          preferences: await payrollService.payEntryPreferences({ clientId }),
        })),
      );
      return { companies: opened, next: payPeriods.find((one) => one.frequencyType && statusOf(one) === 'INITIAL') };
    },
    save: async ({ companies }) => {
      for (const [at, { preferences, clientId }] of companies.entries()) {
        const before = opened[at]!.preferences;
        if (isEqual(preferences, before)) continue;
        // A colleague may have changed the others.
        const { value } = editedOnto(await payrollService.payEntryPreferences({ clientId }), preferences, before);
        await inject(SavePayEntryPreferencesDataService).savePayEntryPreferences({ ...value, ClientId: clientId });
      }
    },
    toast: 'payroll.arrange.automatic.saved',
  });
};

/** Which checks a company has made by themselves when a payroll is started. */
export const PayrollOptionsDrawer = observer(function PayrollOptionsDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const edit = useController(editing);
  return (
    <EditFrame edit={edit} title={text('payroll.arrange.automatic')} subtitle={text('payroll.arrange.automatic.text')}>
      {({ companies, next }) => {
        const change = (company: CompanyOptions, name: keyof PayEntryPreferences, isOn: boolean) => {
          const changed = { ...company, preferences: { ...company.preferences, [name]: isOn } };
          edit.change({ companies: companies.map((one) => (one === company ? changed : one)) });
        };
        return (
          <>
            {next && <p>{text('payroll.arrange.automatic.next', dates.period(next))}</p>}
            {companies.map((company) => (
              <fieldset key={company.clientId} className="payroll-preferences">
                <legend>{company.name}</legend>
                {[...forEmployees, ...(company.isPEO ? [] : forContractors)].map((name) => (
                  <QelCheck
                    key={name}
                    name={`${company.clientId}.${name}`}
                    autoId={`${autoId}.${name}`}
                    label={`payroll.arrange.automatic.${name}`}
                    value={company.preferences[name]}
                    onChange={(isOn) => change(company, name, isOn)}
                  />
                ))}
              </fieldset>
            ))}
          </>
        );
      }}
    </EditFrame>
  );
});
