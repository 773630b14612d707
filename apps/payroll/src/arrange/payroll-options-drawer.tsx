import './arrange.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { inject } from '@vandrel/framework/injector';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { PayEntryPreferences, PayPeriod } from '@vandrel/payroll/records';
import { payPeriodStatusOf, payrollService } from '@vandrel/payroll/service';
import { isEmptyObject, mapKeys, pickBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { SavePayEntryPreferencesDataService } from '../services/pay-entry-services';
import { ClientHelper } from '../state/client-helper';
import { type PayrollOptionsContext, PayrollOptionsViewController } from './payroll-options';
import type { Key } from './texts/en';

const autoId = 'vandrel.app.payroll.drawer.payrollOptions';

interface Company {
  clientId: string;
  name: string;
  /**
   * True for clients of the employer organization. Their contractors never get automatic checks.
   */
  isPEO: boolean;
}
/** Whether each company creates checks automatically, by `choiceNameOf`. */
type Choices = Record<string, boolean>;

const forEmployees = [
  'isAutoCheckForPaySalary',
  'isAutoCheckForPayHourly',
  'isAutoCheckForRecurringEarnings',
] as const;
const forContractors = [
  'isAutoCheckForPaySalariedContractors',
  'isAutoCheckForPayHourlyContractors',
] as const;

const choiceNameOf = ({ clientId }: Company, preference: string) => `${clientId}.${preference}`;

async function loadChoices(company: Company): Promise<Choices> {
  const preferences = await payrollService.payEntryPreferences({ clientId: company.clientId });
  return mapKeys({ ...preferences }, (_, name) => choiceNameOf(company, name));
}
function preferencesIn(choices: Partial<Choices>, company: Company): PayEntryPreferences {
  const prefix = choiceNameOf(company, '');
  const companyChoices = pickBy(choices, (_, name) => name.startsWith(prefix));
  const preferences = mapKeys(companyChoices, (_, name) => name.slice(prefix.length));
  return preferences as unknown as PayEntryPreferences;
}

const createEdit = () => {
  const shownOptions: { companies: readonly Company[]; nextPayPeriod?: PayPeriod } = {
    companies: [],
  };
  const loadAllChoices = async (): Promise<Choices> => {
    const choices = await Promise.all(shownOptions.companies.map(loadChoices));
    return Object.assign({}, ...choices);
  };
  const edit = new EditDrawer<Choices, PayrollOptionsContext>({
    open: async ({ previousView }) => {
      const [, { selectedCaids, payPeriods = [] }] = await new PayrollOptionsViewController(
        previousView,
      ).loadArguments();
      const helper = inject(ClientHelper);
      const selectedClients = helper.getSelectedClients();
      const clients = selectedClients.filter(({ caid }) => selectedCaids.includes(caid));
      shownOptions.companies = clients.map(({ displayId: clientId, displayName: name }) => ({
        clientId,
        name,
        isPEO: helper.userInfoHelper.clientHasPeo(clientId),
      }));
      // The first payroll that the options apply to. Payrolls outside the schedule, such as
      // bonuses, never create checks automatically.
      shownOptions.nextPayPeriod = payPeriods.find(
        (payPeriod) => payPeriod.frequencyType && payPeriodStatusOf(payPeriod) === 'INITIAL',
      );
      return loadAllChoices();
    },
    loadCurrent: loadAllChoices,
    save: async (choices) => {
      const changes = edit.knownRecord.changesIn(choices);
      for (const company of shownOptions.companies) {
        if (isEmptyObject(preferencesIn(changes, company))) continue;
        const preferences = { ...preferencesIn(choices, company), ClientId: company.clientId };
        await inject(SavePayEntryPreferencesDataService).savePayEntryPreferences(preferences);
      }
    },
    toast: 'payroll.arrange.automatic.saved',
  });
  return { edit, shown: shownOptions, connect: edit.connect.bind(edit) };
};

/** Edits which checks a company creates automatically when a payroll starts. */
export const PayrollOptionsDrawer = observer(function PayrollOptionsDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const { edit, shown } = useController(createEdit);
  return (
    <EditDrawerFrame
      edit={edit}
      title="payroll.arrange.automatic"
      subtitle="payroll.arrange.automatic.text"
    >
      {() => (
        <>
          {shown.nextPayPeriod && (
            <p>{text('payroll.arrange.automatic.next', dates.period(shown.nextPayPeriod))}</p>
          )}
          {shown.companies.map((company) => (
            <fieldset key={company.clientId} className="payroll-preferences">
              <legend>{company.name}</legend>
              {[...forEmployees, ...(company.isPEO ? [] : forContractors)].map((name) => (
                <QelCheck
                  key={name}
                  {...edit.field(choiceNameOf(company, name))}
                  autoId={`${autoId}.${name}`}
                  label={`payroll.arrange.automatic.${name}`}
                />
              ))}
            </fieldset>
          ))}
        </>
      )}
    </EditDrawerFrame>
  );
});
