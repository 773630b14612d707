import { analytics, type Dimensions, outcome } from '@vandrel/framework/analytics';
import type { DrawerLeave, LeaveCause } from '@vandrel/framework/drawer-base';

const area = 'Time & Attendance';
const person = `People: ${area}`;
const overview = 'People: People List: Overview Drawer';
const management = `${overview}: Time Off Management`;
const summary = `${management}: Summary`;
const tag = (event: number) => `TAA:0${event}:20220317`;
const leaveQuestion = 'You have unsaved changes.';

const common = (drawer: string) => ({ category: area, area: person, 77: 'WEID', workflow: drawer });

/** Events for the question about unsaved changes. Every drawer sends them. */
interface LeaveAnalytics {
  leavePromptShown(weid: string, button: string): void;
  leavePromptAnswered(weid: string, stays: boolean): void;
  cancelled(weid: string, button: string): void;
}
function leavePrompt(
  action: string,
  events: { leavePromptShown: number; stayed: number; left: number },
  scope: string,
) {
  const common = { where: scope, control: 'Button', message: leaveQuestion };
  return {
    leavePromptShown: (weid: string, button: string) => ({
      ...common,
      action: `${action}: Dirty Prompt Displayed`,
      label: 'Dirty Prompt Displayed',
      eventId: tag(events.leavePromptShown),
      person: weid,
      controlText: button,
    }),
    leavePromptAnswered: (weid: string, stays: boolean) => ({
      ...common,
      action: `${action}: Dirty Prompt Selection`,
      label: `Dirty Prompt Selection: ${stays ? 'Continue' : 'Abandon'}`,
      eventId: tag(stays ? events.stayed : events.left),
      leadsTo: stays ? undefined : summary,
      person: weid,
      controlText: stays ? 'Stay' : 'Leave',
    }),
  };
}

const assignScope = `${management}: Assign Policy`;
const overrideScope = `${summary}: Edit Time Off Policy Assignments`;
const assignPrompt = leavePrompt(
  'Assign Time Off Policy',
  { leavePromptShown: 525, stayed: 526, left: 527 },
  overrideScope,
);
export const assignAnalytics = analytics(common('Assign Time Off Policies'), {
  ...assignPrompt,
  // This event has no `control`, as the question doesn't appear because of a click.
  leavePromptShown: (weid: string, button: string) => ({
    ...assignPrompt.leavePromptShown(weid, button),
    control: undefined,
  }),
  opened: (weid: string, policies: number) => ({
    action: 'Assign Time Off Policy: Initiate',
    eventId: tag(520),
    where: summary,
    control: 'Link',
    leadsTo: `${management}: Assign Time Off Policy`,
    shown: `${policies} Time Off Policies`,
    person: weid,
  }),
  cancelled: (weid: string, button: string, { isWarned = false } = {}) => ({
    action: 'Assign Time Off Policy: Cancel',
    eventId: tag(521),
    where: assignScope,
    control: 'Button',
    leadsTo: summary,
    105: `Warning Displayed: ${isWarned ? 'Yes' : 'No'}`,
    person: weid,
    controlText: button,
  }),
  /** `days` is the number of days until the policy takes effect. */
  saved: (
    weid: string,
    policy: string,
    { result, days, landing }: { result: string; days: number; landing: string },
  ) => ({
    action: 'Assign Time Off Policy: Save',
    label: policy,
    eventId: tag(522),
    where: assignScope,
    outcome: result,
    control: 'Button',
    timeSpan: `${days} Days`,
    subject: policy,
    77: undefined,
    leadsTo: `${management}${landing}`,
    person: weid,
    controlText: 'Save',
  }),
  overridden: (
    weid: string,
    policy: string,
    {
      isDone,
      assignments,
      keepsLater,
    }: { isDone: boolean; assignments: number; keepsLater: boolean },
  ) => ({
    action: 'Assign Time Off Policy: Warning Selection',
    label: 'Summary of Warning',
    eventId: tag(523),
    where: overrideScope,
    outcome: outcome(isDone),
    control: 'Button',
    // The real message contains the employee's name and a date, which analytics must not get.
    message: 'Employee already has a policy that begins after Selected Date.',
    subject: policy,
    leadsTo: summary,
    shown: `${assignments} Records`,
    detail: keepsLater ? 'Keep Assignment' : 'Remove Assignment',
    person: weid,
    controlText: 'Proceed',
  }),
});

const pauseScope = `${management}: Pause Accruals`;
const pausePrompt = leavePrompt(
  'Pause Accruals',
  { leavePromptShown: 591, stayed: 592, left: 593 },
  pauseScope,
);
export const pauseAnalytics = analytics(common('Pause Accrual'), {
  leavePromptShown: (weid: string, button: string, type = '') => ({
    ...pausePrompt.leavePromptShown(weid, button),
    subject: type,
  }),
  leavePromptAnswered: (weid: string, stays: boolean, type = '') => ({
    ...pausePrompt.leavePromptAnswered(weid, stays),
    subject: type,
  }),
  opened: (weid: string, pauses: number) => ({
    action: 'Pause Accruals: Initiate',
    eventId: tag(583),
    where: summary,
    control: 'Launch Card',
    subject: 'None',
    leadsTo: pauseScope,
    shown: `${pauses} Accruals`,
    person: weid,
    controlText: 'Pause Accruals',
  }),
  added: (weid: string, type: string, pauses: number) => ({
    action: 'Pause Accruals: Selections',
    label: 'Add Pause',
    eventId: tag(584),
    where: pauseScope,
    control: 'Link',
    subject: type,
    shown: `${pauses} Pauses`,
    person: weid,
    controlText: 'Add',
  }),
  removed: (weid: string, type: string, pauses: number) => ({
    action: 'Pause Accruals: Selections',
    label: 'Remove Accrual',
    eventId: tag(585),
    where: pauseScope,
    outcome: outcome(true),
    control: 'Link',
    subject: type,
    shown: `${pauses} Pauses`,
    person: weid,
    controlText: 'Remove',
  }),
  noneLeft: (weid: string, message: string) => ({
    action: 'Pause Accruals: Alert Displayed',
    label: 'No Pauses',
    eventId: tag(586),
    where: pauseScope,
    control: 'Link',
    message,
    subject: 'None',
    person: weid,
  }),
  cancelled: (weid: string, button: string) => ({
    action: 'Pause Accruals: Cancel',
    label: 'None',
    eventId: tag(589),
    where: pauseScope,
    control: 'Button',
    leadsTo: summary,
    person: weid,
    controlText: button,
  }),
  /** Sent once for each pause. `types` are all types of time off that the employee has. */
  saved: (
    weid: string,
    {
      type,
      isDone,
      days,
      types,
      pauses,
    }: { type: string; isDone: boolean; days: number; types: readonly string[]; pauses: number },
  ) => ({
    action: 'Pause Accruals: Save',
    label: type,
    eventId: tag(590),
    where: pauseScope,
    outcome: outcome(isDone),
    control: 'Button',
    timeSpan: `${days} Days`,
    subject: types.join(','),
    leadsTo: summary,
    shown: `${pauses} Pauses`,
    person: weid,
    controlText: 'Save',
  }),
});

/**
 * Creates the events of a drawer: opened, saved, cancelled and changed. They are the same for all
 * other drawers.
 */
function drawerEvents(name: string, firstTag: number) {
  const scope = `${management}: ${name}`;
  return analytics(common(name), {
    ...leavePrompt(
      name,
      { leavePromptShown: firstTag + 3, stayed: firstTag + 4, left: firstTag + 5 },
      scope,
    ),
    opened: (weid: string) => ({
      action: `${name}: Initiate`,
      eventId: tag(firstTag),
      where: summary,
      control: 'Link',
      leadsTo: scope,
      person: weid,
    }),
    saved: (weid: string, type: string, isDone: boolean, details: Dimensions = {}) => ({
      action: `${name}: Save`,
      label: type,
      eventId: tag(firstTag + 1),
      where: scope,
      outcome: outcome(isDone),
      control: 'Button',
      subject: type,
      leadsTo: summary,
      person: weid,
      controlText: 'Save',
      ...details,
    }),
    cancelled: (weid: string, button: string) => ({
      action: `${name}: Cancel`,
      eventId: tag(firstTag + 2),
      where: scope,
      control: 'Button',
      leadsTo: summary,
      person: weid,
      controlText: button,
    }),
    /** Sent when a row is added or removed. */
    changed: (weid: string, button: 'Add' | 'Remove', details: Dimensions) => ({
      action: `${name}: Selections`,
      label: button,
      where: scope,
      control: 'Link',
      person: weid,
      controlText: button,
      ...details,
    }),
  });
}
export const drawerAnalytics = {
  schedule: drawerEvents('Schedule Time Off', 530),
  adjust: drawerEvents('Add Adjustment', 536),
  buyout: drawerEvents('Add Buyout', 542),
  recalculate: drawerEvents('Recalculate Accruals', 548),
  policy: drawerEvents('Edit Time Off Accruals', 570),
};

export const managementAnalytics = analytics(common('Time Off Management'), {
  /** Sent when the drawer is opened from the employee's page. */
  opened: (workerType: string) => ({
    action: 'Open Time Off Management',
    label: workerType,
    control: 'Link',
    leadsTo: management,
  }),
  policyOpened: (weid: string, policy: string) => ({
    action: 'Open Time Off Policy Details',
    label: policy,
    where: summary,
    control: 'Launch Card',
    subject: policy,
    shown: '1 Policies',
    person: weid,
  }),
  projected: (weid: string, type: string, days: number) => ({
    action: 'Change Projection Date',
    label: type,
    where: `${summary}: Balance`,
    timeSpan: `${days} Days`,
    subject: type,
    person: weid,
  }),
  moreAccruals: (weid: string, shown: number, all: number, added: number) => ({
    action: 'Load More',
    where: `${management}: Accrual History`,
    control: 'Button',
    shown: `${shown} Accruals Displayed`,
    total: `${all} Accruals Available`,
    summary: `${added} Accruals Loaded`,
    person: weid,
  }),
});

type Buttons = Partial<Record<LeaveCause, string>>;
type AboutPerson = { person: { weid: string } };

/**
 * Returns options for an `EditDrawer` which track how users leave it. `otherButtons` are buttons
 * besides "Cancel" that have their own name in analytics.
 */
export function leaveTrackingOptions(events: LeaveAnalytics, otherButtons: Buttons = {}) {
  const buttons: Buttons = { cancel: 'Cancel', ...otherButtons };
  const buttonOf = ({ cause = '' }: DrawerLeave) => buttons[cause] ?? 'Negative Space';
  return {
    onLeaveQuestion: (leave: DrawerLeave, { person }: AboutPerson) =>
      events.leavePromptShown(person.weid, buttonOf(leave)),
    onLeaveAnswer: (stays: boolean, { person }: AboutPerson) =>
      events.leavePromptAnswered(person.weid, stays),
    onLeave(leave: DrawerLeave, { person }: AboutPerson) {
      const { cause, wasDirty } = leave;
      if (cause !== 'saved' && (wasDirty || cause === 'cancel'))
        events.cancelled(person.weid, buttonOf(leave));
    },
  };
}
