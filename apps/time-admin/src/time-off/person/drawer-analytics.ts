import { analytics, outcome } from '@vandrel/framework/analytics';
import type { DrawerLeave, LeaveCause } from '@vandrel/framework/drawer-base';

const area = 'Time & Attendance';
const person = `People: ${area}`;
const overview = 'People: People List: Overview Drawer';
const management = `${overview}: Time Off Management`;
const summary = `${management}: Summary`;
const tag = (event: number) => `TAA:0${event}:20220317`;
const leaveQuestion = 'You have unsaved changes.';

const common = (drawer: string) => ({ category: area, 31: person, 77: 'WEID', 200: drawer });

/** The question about unsaved changes, as every drawer reports it. */
interface Leaving {
  asked(weid: string, button: string): void;
  answered(weid: string, stays: boolean): void;
  cancelled(weid: string, button: string): void;
}
function question(action: string, events: readonly [asked: number, stayed: number, left: number], scope: string) {
  const common = { 32: scope, 34: 'Button', 70: leaveQuestion };
  return {
    asked: (weid: string, button: string) => ({
      ...common,
      action: `${action}: Dirty Prompt Displayed`,
      label: 'Dirty Prompt Displayed',
      5: tag(events[0]),
      167: weid,
      170: button,
    }),
    answered: (weid: string, stays: boolean) => ({
      ...common,
      action: `${action}: Dirty Prompt Selection`,
      label: `Dirty Prompt Selection: ${stays ? 'Continue' : 'Abandon'}`,
      5: tag(events[stays ? 1 : 2]),
      92: stays ? undefined : summary,
      167: weid,
      170: stays ? 'Stay' : 'Leave',
    }),
  };
}

const assignScope = `${management}: Assign Policy`;
const overrideScope = `${summary}: Edit Time Off Policy Assignments`;
const assignPrompt = question('Assign Time Off Policy', [525, 526, 527], overrideScope);
export const assignAnalytics = analytics(common('Assign Time Off Policies'), {
  ...assignPrompt,
  // Nothing is pressed while it comes up.
  asked: (weid: string, button: string) => ({ ...assignPrompt.asked(weid, button), 34: undefined }),
  opened: (weid: string, policies: number) => ({
    action: 'Assign Time Off Policy: Initiate',
    5: tag(520),
    32: summary,
    34: 'Link',
    92: `${management}: Assign Time Off Policy`,
    93: `${policies} Time Off Policies`,
    167: weid,
  }),
  cancelled: (weid: string, button: string, isWarned = false) => ({
    action: 'Assign Time Off Policy: Cancel',
    5: tag(521),
    32: assignScope,
    34: 'Button',
    92: summary,
    105: `Warning Displayed: ${isWarned ? 'Yes' : 'No'}`,
    167: weid,
    170: button,
  }),
  /** `days`: from now until it takes effect. */
  saved: (weid: string, policy: string, result: string, days: number, landing: string) => ({
    action: 'Assign Time Off Policy: Save',
    label: policy,
    5: tag(522),
    32: assignScope,
    33: result,
    34: 'Button',
    68: `${days} Days`,
    75: policy,
    77: undefined,
    92: `${management}${landing}`,
    167: weid,
    170: 'Save',
  }),
  overridden: (weid: string, policy: string, isDone: boolean, records: number, isKept: boolean) => ({
    action: 'Assign Time Off Policy: Warning Selection',
    label: 'Summary of Warning',
    5: tag(523),
    32: overrideScope,
    33: outcome(isDone),
    34: 'Button',
    // Whom it is about, and when, is nobody else’s business.
    70: 'Employee already has a policy that begins after Selected Date.',
    75: policy,
    92: summary,
    93: `${records} Records`,
    127: isKept ? 'Keep Assignment' : 'Remove Assignment',
    167: weid,
    170: 'Proceed',
  }),
});

const pauseScope = `${management}: Pause Accruals`;
const pausePrompt = question('Pause Accruals', [591, 592, 593], pauseScope);
export const pauseAnalytics = analytics(common('Pause Accrual'), {
  asked: (weid: string, button: string, type = '') => ({ ...pausePrompt.asked(weid, button), 75: type }),
  answered: (weid: string, stays: boolean, type = '') => ({ ...pausePrompt.answered(weid, stays), 75: type }),
  opened: (weid: string, pauses: number) => ({
    action: 'Pause Accruals: Initiate',
    5: tag(583),
    32: summary,
    34: 'Launch Card',
    75: 'None',
    92: pauseScope,
    93: `${pauses} Accruals`,
    167: weid,
    170: 'Pause Accruals',
  }),
  added: (weid: string, type: string, pauses: number) => ({
    action: 'Pause Accruals: Selections',
    label: 'Add Pause',
    5: tag(584),
    32: pauseScope,
    34: 'Link',
    75: type,
    93: `${pauses} Pauses`,
    167: weid,
    170: 'Add',
  }),
  removed: (weid: string, type: string, pauses: number) => ({
    action: 'Pause Accruals: Selections',
    label: 'Remove Accrual',
    5: tag(585),
    32: pauseScope,
    33: outcome(true),
    34: 'Link',
    75: type,
    93: `${pauses} Pauses`,
    167: weid,
    170: 'Remove',
  }),
  noneLeft: (weid: string, message: string) => ({
    action: 'Pause Accruals: Alert Displayed',
    label: 'No Pauses',
    5: tag(586),
    32: pauseScope,
    34: 'Link',
    70: message,
    75: 'None',
    167: weid,
  }),
  cancelled: (weid: string, button: string) => ({
    action: 'Pause Accruals: Cancel',
    label: 'None',
    5: tag(589),
    32: pauseScope,
    34: 'Button',
    92: summary,
    167: weid,
    170: button,
  }),
  /** Once for each of them. `types`: all that there are. */
  saved: (weid: string, type: string, isDone: boolean, days: number, types: readonly string[], pauses: number) => ({
    action: 'Pause Accruals: Save',
    label: type,
    5: tag(590),
    32: pauseScope,
    33: outcome(isDone),
    34: 'Button',
    68: `${days} Days`,
    75: types.join(','),
    92: summary,
    93: `${pauses} Pauses`,
    167: weid,
    170: 'Save',
  }),
});

/** The other drawers report alike: that they open, what was saved, and how they are left. */
function drawerOf(name: string, first: number) {
  const scope = `${management}: ${name}`;
  return analytics(common(name), {
    ...question(name, [first + 3, first + 4, first + 5], scope),
    opened: (weid: string) => ({ action: `${name}: Initiate`, 5: tag(first), 32: summary, 34: 'Link', 92: scope, 167: weid }),
    saved: (weid: string, type: string, isDone: boolean, details: Record<number, unknown> = {}) => ({
      action: `${name}: Save`,
      label: type,
      5: tag(first + 1),
      32: scope,
      33: outcome(isDone),
      34: 'Button',
      75: type,
      92: summary,
      167: weid,
      170: 'Save',
      ...details,
    }),
    cancelled: (weid: string, button: string) => ({
      action: `${name}: Cancel`,
      5: tag(first + 2),
      32: scope,
      34: 'Button',
      92: summary,
      167: weid,
      170: button,
    }),
    /** A row was added, or taken away again. */
    changed: (weid: string, button: 'Add' | 'Remove', details: Record<number, unknown>) => ({
      action: `${name}: Selections`,
      label: button,
      32: scope,
      34: 'Link',
      167: weid,
      170: button,
      ...details,
    }),
  });
}
export const drawerAnalytics = {
  schedule: drawerOf('Schedule Time Off', 530),
  adjust: drawerOf('Add Adjustment', 536),
  buyout: drawerOf('Add Buyout', 542),
  recalculate: drawerOf('Recalculate Accruals', 548),
  policy: drawerOf('Edit Time Off Accruals', 570),
};

export const managementAnalytics = analytics(common('Time Off Management'), {
  /** From a person’s dashboard. */
  opened: (workerType: string) => ({ action: 'Open Time Off Management', label: workerType, 34: 'Link', 92: management }),
  policyOpened: (weid: string, policy: string) => ({
    action: 'Open Time Off Policy Details',
    label: policy,
    32: summary,
    34: 'Launch Card',
    75: policy,
    93: '1 Policies',
    167: weid,
  }),
  projected: (weid: string, type: string, days: number) => ({
    action: 'Change Projection Date',
    label: type,
    32: `${summary}: Balance`,
    68: `${days} Days`,
    75: type,
    167: weid,
  }),
  moreAccruals: (weid: string, shown: number, all: number, added: number) => ({
    action: 'Load More',
    32: `${management}: Accrual History`,
    34: 'Button',
    93: `${shown} Accruals Displayed`,
    99: `${all} Accruals Available`,
    154: `${added} Accruals Loaded`,
    167: weid,
  }),
});

type Buttons = Partial<Record<LeaveCause, string>>;
type AboutPerson = { person: { weid: string } };

/** For an `EditDrawer`: what it reports of somebody who leaves it. `others`: the buttons besides "Cancel" that its reports tell apart. */
export function reportsOf(group: Leaving, others: Buttons = {}) {
  const buttons: Buttons = { cancel: 'Cancel', ...others };
  const buttonOf = ({ cause = '' }: DrawerLeave) => buttons[cause] ?? 'Negative Space';
  return {
    onAsked: (leave: DrawerLeave, { person }: AboutPerson) => group.asked(person.weid, buttonOf(leave)),
    onAnswered: (stays: boolean, { person }: AboutPerson) => group.answered(person.weid, stays),
    onLeft(leave: DrawerLeave, { person }: AboutPerson) {
      const { cause, wasDirty } = leave;
      if (cause !== 'saved' && (wasDirty || cause === 'cancel')) group.cancelled(person.weid, buttonOf(leave));
    },
  };
}
