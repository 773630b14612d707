import type { StateTaxes } from '@vandrel/company/taxes';
import { analytics } from '@vandrel/framework/analytics';
import { hasMissingIds, taxesIn } from './state-taxes';

/** The analytics events of the list of taxes. Each page with this list has its own. */
export interface TaxListAnalytics {
  load(): void;
  loaded(): void;
  open(group: StateTaxes, shown: number): void;
  addState(shown: number): void;
}

/** The analytics events of the settings, and of the drawers that open from any list of taxes. */
export const taxAnalytics = analytics(
  { category: 'Company', area: 'Company Details', where: 'Withholdings and Taxes' },
  {
    load: { start: 'Load Taxes' },
    loaded: { stop: 'Load Taxes' },
    open: ({ stateGeoAreaType: { name } }: StateTaxes, shown: number) => ({
      action: 'Open State Taxes',
      shown: `${shown} States`,
      detail: name,
    }),
    addState: (shown: number) => ({ action: 'Add State Taxes', shown: `${shown} States` }),
    addLocal: (count: number) => ({ action: 'Add Local Taxes', total: `${count} Taxes` }),
    remove: (count: number) => ({ action: 'Delete Taxes', total: `${count} Taxes` }),
    edit: { action: 'Edit Tax Information' },
  },
);

const category = 'Client Onboarding';
const selfOnboarding = 'Client Self-Onboarding';
const area = `${category}: Client Self-Onboarding Tasks`;
const stage = 'State and Local';
const info = 'Tax Information';
const added = 'State and Taxes';
const action = 'Add Tax Information';
const states = (count: number) => `${count} States`;
const taxes = (count: number, kind: string) => `${count} ${kind} ${count === 1 ? 'Tax' : 'Taxes'}`;
const leave = { '05': 'CSO:0172:20220319', label: 'Exit' };
const loading = {
  start: 'Refresh State and Local Stage Start',
  end: 'Refresh State and Local Stage End',
};
const saving = { start: 'Save Tax Information Start', end: 'Save Tax Information End' };
const performance = { measure: 'Performance' };

/**
 * The analytics events of a new client's set-up. `bundleName` is the product bundle that the client
 * has bought.
 */
export const setupTaxAnalytics = (bundleName: string | undefined) =>
  analytics(
    {
      category,
      area: category,
      where: `${area}: ${info}: ${stage}`,
      50: bundleName,
      inside: `${stage} ${info}`,
      workflow: selfOnboarding,
    },
    {
      load: { mark: loading.start },
      loaded: {
        ...performance,
        since: loading.start,
        mark: loading.end,
        variable: 'Refresh State and Local Stage',
      },
      open(group: StateTaxes, shown: number) {
        const ofState = taxesIn(group, 'state');
        const local = taxesIn(group, 'local');
        return [
          { mark: 'Edit Tax Information Start' },
          {
            action: `${action}: Selections`,
            label: 'View Tax Details',
            '05': 'CSO:0146:20220319',
            leadsTo: `${area}: ${info}: ${stage}: State Taxes Drawer: ${group.state ? 'State Tab' : 'Local Tab'}`,
            shown: states(shown),
            total: states(shown),
            detail: group.stateGeoAreaType.name,
            status: `Tax ID: ${hasMissingIds(group) ? 'ID Missing' : 'Present'}`,
            summary: `${taxes(ofState.length, 'State')}, ${taxes(local.length, 'Local')}`,
          },
        ];
      },
      addState: (shown: number) => ({
        action: `${action}: Selections`,
        label: 'Add Tax:Initiate',
        '05': 'CSO:0156:20220319',
        control: 'Button',
        leadsTo: `${area}: ${info}: ${stage}: Add ${added}`,
        shown: states(shown),
        total: states(shown),
        inside: `${stage} ${info}`,
        detail: added,
      }),
      leave: (shown: number, buttonText: string) => ({
        action: `${action}: Navigation`,
        ...leave,
        control: 'Button',
        leadsTo: `${area}: ${info}: Dashboard`,
        shown: states(shown),
        controlText: buttonText,
      }),
      finish: (shown: number, status: string) => ({
        action: `${action}: Save`,
        // The space at the start is needed. Without it, these events aren't counted together with
        // earlier ones.
        '05': ' CSO:0173:20220319',
        outcome: status,
        control: 'Button',
        leadsTo: area,
        shown: states(shown),
      }),
      save: { mark: saving.start },
      saved: {
        ...performance,
        since: saving.start,
        mark: saving.end,
        variable: 'Save Tax Information',
      },
    },
  );
