import type { StateTaxes } from '@vandrel/company/taxes';
import { analytics } from '@vandrel/framework/analytics';
import { hasMissingIds, taxesIn } from './state-taxes';

/** Where the taxes are listed, and what of that is reported. */
export interface ListReports {
  load(): void;
  loaded(): void;
  open(group: StateTaxes, shown: number): void;
  addState(shown: number): void;
}

/** Of the settings, and of the drawers over any list. */
export const taxReports = analytics(
  { category: 'Company', 31: 'Company Details', 32: 'Withholdings and Taxes' },
  {
    load: { start: 'Load Taxes' },
    loaded: { stop: 'Load Taxes' },
    open: ({ stateGeoAreaType: { name } }: StateTaxes, shown: number) => ({ action: 'Open State Taxes', 93: `${shown} States`, 127: name }),
    addState: (shown: number) => ({ action: 'Add State Taxes', 93: `${shown} States` }),
    addLocal: (count: number) => ({ action: 'Add Local Taxes', 99: `${count} Taxes` }),
    remove: (count: number) => ({ action: 'Delete Taxes', 99: `${count} Taxes` }),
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
const loading = { start: 'Refresh State and Local Stage Start', end: 'Refresh State and Local Stage End' };
const saving = { start: 'Save Tax Information Start', end: 'Save Tax Information End' };
const performance = { measure: 'Performance' };

/** Of the set-up of a new client, whose products may come as a bundle. */
export const setupTaxReports = (bundleName: string | undefined) =>
  analytics(
    { category, 31: category, 32: `${area}: ${info}: ${stage}`, 50: bundleName, 107: `${stage} ${info}`, 200: selfOnboarding },
    {
      load: { mark: loading.start },
      loaded: { ...performance, since: loading.start, mark: loading.end, variable: 'Refresh State and Local Stage' },
      open(group: StateTaxes, shown: number) {
        const ofState = taxesIn(group, 'state');
        const local = taxesIn(group, 'local');
        return [
          { mark: 'Edit Tax Information Start' },
          {
            action: `${action}: Selections`,
            label: 'View Tax Details',
            '05': 'CSO:0146:20220319',
            92: `${area}: ${info}: ${stage}: State Taxes Drawer: ${group.state ? 'State Tab' : 'Local Tab'}`,
            93: states(shown),
            99: states(shown),
            127: group.stateGeoAreaType.name,
            147: `Tax ID: ${hasMissingIds(group) ? 'ID Missing' : 'Present'}`,
            154: `${taxes(ofState.length, 'State')}, ${taxes(local.length, 'Local')}`,
          },
        ];
      },
      addState: (shown: number) => ({
        action: `${action}: Selections`,
        label: 'Add Tax:Initiate',
        '05': 'CSO:0156:20220319',
        34: 'Button',
        92: `${area}: ${info}: ${stage}: Add ${added}`,
        93: states(shown),
        99: states(shown),
        107: `${stage} ${info}`,
        127: added,
      }),
      leave: (shown: number, buttonText: string) => ({
        action: `${action}: Navigation`,
        ...leave,
        34: 'Button',
        92: `${area}: ${info}: Dashboard`,
        93: states(shown),
        170: buttonText,
      }),
      finish: (shown: number, status: string) => ({
        action: `${action}: Save`,
        // With the blank it is counted together with earlier ones.
        '05': ' CSO:0173:20220319',
        33: status,
        34: 'Button',
        92: area,
        93: states(shown),
      }),
      save: { mark: saving.start },
      saved: { ...performance, since: saving.start, mark: saving.end, variable: 'Save Tax Information' },
    },
  );
