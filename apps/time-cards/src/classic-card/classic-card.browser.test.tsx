import { daysFrom } from '@vandrel/core/day';
import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { quon } from '@vandrel/quon/quon';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import type { TimeCardDay } from '@vandrel/time/admin-time-card';
import { dayIn } from '@vandrel/time/clock';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';
import { DATE_RANGE_CHANGED, type DateRangeDrawerContext } from '../summary/drawer-contexts';

const approveOperation = 'TIMECARD.APPROVE';
/** The buttons of the days that aren't approved yet. */
const approveButtons = button(/^Approve \w+,/);
/** The buttons of the approved days. */
const unapproveButtons = button(/^Remove approval \w+,/);

/** Opens the time card of Cole Bennett in the last pay period. */
async function open() {
  await page.viewport(1300, 900);
  const visitor = await openApplication(manifest, 'TAA_ADMIN_TIMECARD_DETAILS', 'admin', {
    caid: 'A10071',
  });
  await button(/^Bennett, Cole/).click();
  await expect.element(page.getByRole('heading', { name: 'Bennett, Cole' })).toBeVisible();
  const currentPeriod = page.getByRole('heading', { level: 2 }).element().textContent;
  await button('Previous period').click();
  await expect
    .element(page.getByRole('heading', { name: currentPeriod, exact: true }))
    .not.toBeInTheDocument();
  await expect.element(approveButtons.first()).toBeVisible();
  const { world } = visitor;
  const book = world.book('time', 'A10071');
  const person = book.person('Bennett');
  const { UserID } = book.nameOf(person);
  const { FromDate, ToDate } = visitor.bodiesSentTo('GET_TIMECARD').at(-1);
  const days = { fromDate: dayIn(FromDate), toDate: dayIn(ToDate) };
  return { ...visitor, book, person, UserID, days };
}

test('A day is approved once, even after a double click or a lost response', async () => {
  const { bodiesSentTo, loseNextAnswer } = await open();
  const count = approveButtons.elements().length;
  await userEvent.dblClick(approveButtons.first(), { delay: 150 });
  await expect.poll(() => approveButtons.elements().length).toBe(count - 1);
  expect(bodiesSentTo(approveOperation)).toHaveLength(1);
  loseNextAnswer(approveOperation);
  await approveButtons.first().click();
  await expect.poll(() => unapproveButtons.elements().length).toBe(2);
  expect(approveButtons.elements()).toHaveLength(count - 2);
});

test('A colleague’s change stops the approval of only that day and reloads it', async () => {
  const { book, person, days } = await open();
  const count = approveButtons.elements().length;
  /** Moves the last punch of the first day by a minute. */
  const colleagueMovesPunch = () => {
    const day = daysFrom(days.fromDate, days.toDate).find(
      (one) => book.shiftsOf(person, one).length > 0,
    )!;
    const [shift] = book.shiftsOf(person, day);
    const last = shift!.punches.at(-1)!;
    book.replaceShifts(person, day, [
      { day, punches: shift!.punches.with(-1, { ...last, at: last.at + 60_000 }) },
    ]);
  };
  colleagueMovesPunch();
  await approveButtons.nth(1).click();
  await expect.poll(() => approveButtons.elements().length).toBe(count - 1);
  colleagueMovesPunch();
  await approveButtons.first().click();
  await button('Reload').click();
  await expect.element(button('Reload')).not.toBeInTheDocument();
  expect(approveButtons.elements()).toHaveLength(count - 1);
  await approveButtons.first().click();
  await expect.poll(() => approveButtons.elements().length).toBe(count - 2);
});

const drawerId = 'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.DateRangeDetails';
function showDays(
  range: Pick<DateRangeDrawerContext, 'employeeUserID' | 'fromDate' | 'toDate' | 'refreshSummary'>,
) {
  const context: DateRangeDrawerContext = {
    caid: '',
    ssoCAID: '',
    hasTimeCardViewAccess: true,
    hasTimeCardApprovalAccess: true,
    activeTab: 'APPROVALS',
    employeeName: 'Bennett, Cole',
    ...range,
  };
  return inject(DrawerManager).openDrawer(drawerId, 'appDrawer', context);
}

test('An approval from the drawer is confirmed even if the response is lost', async () => {
  const { UserID, days, loseNextAnswer } = await open();
  await showDays({ employeeUserID: UserID, ...days });
  loseNextAnswer(approveOperation);
  await page
    .getByRole('dialog', { name: 'Bennett, Cole' })
    .getByRole('button', { name: 'Approve period' })
    .click();
  await expect.element(page.getByText('The time card is approved.')).toBeVisible();
});

test('A period with only a locked pay adjustment pending can be approved unless it is closed', async () => {
  const { UserID, days, alter } = await open();
  await button('Approve period').click();
  await expect.element(approveButtons).not.toBeInTheDocument();
  let IsClosed = false;
  alter('GETPAYADJUSTMENTSBYUSER', ({ PayAdjustments = [] }) => {
    for (const one of PayAdjustments)
      Object.assign(one, { IsAcknowledged: false, IsLockedOrClosed: true, IsClosed });
  });
  const drawer = page.getByRole('dialog', { name: 'Bennett, Cole' });
  const approval = drawer.getByRole('button', { name: 'Approve period' });
  await showDays({ employeeUserID: UserID, ...days });
  await expect.element(approval).toBeEnabled();
  await drawer.getByRole('button', { name: 'Close' }).click();
  await expect.element(drawer).not.toBeInTheDocument();
  IsClosed = true;
  await showDays({ employeeUserID: UserID, ...days });
  await expect.element(approval).toBeDisabled();
});

test('An entry shows its overtime and unpaid hours', async () => {
  const { alter } = await open();
  alter('ADMIN.TIMECARD.GET_TIMECARD', ({ TimeCard }) => {
    const [entry] = TimeCard.Days.flatMap((day: TimeCardDay) => day.TimeCardShiftDetails);
    Object.assign(entry, {
      OvertimeDetails: [{ OTName: 'Double time', OTSecs: 5400 }],
      UnpaidSecs: 1800,
    });
  });
  await button('Previous period').click();
  await expect.element(page.getByText('1.50 Double time, 0.50 unpaid')).toBeVisible();
});

test.each(['the list that opened them', 'the page’s event bus'])(
  'Changed days are reported once to %s, and days that were only viewed aren’t',
  async (receiver) => {
    const { UserID, days, conditions } = await open();
    const onChange = vi.fn();
    const remove = quon.bus.on(DATE_RANGE_CHANGED, onChange);
    onTestFinished(() => void remove());
    const refreshSummary = receiver === 'the list that opened them' ? onChange : undefined;
    const show = () => showDays({ employeeUserID: UserID, ...days, refreshSummary });
    const drawer = page.getByRole('dialog', { name: 'Bennett, Cole' });
    const close = async () => {
      await drawer.getByRole('button', { name: 'Close' }).click();
      await expect.element(drawer).not.toBeInTheDocument();
    };
    await show();
    const openDays = drawer.getByRole('button', { name: /^Approve \w+,/ });
    await expect.element(openDays.first()).toBeVisible();
    await close();
    expect(onChange).not.toHaveBeenCalled();
    await show();
    for (const _ of [1, 2]) {
      await expect.element(openDays.first()).toBeVisible();
      const count = openDays.elements().length;
      await openDays.first().click();
      await expect.poll(() => openDays.elements().length).toBeLessThan(count);
    }
    await close();
    expect(onChange).toHaveBeenCalledOnce();

    // The user closes the drawer while the approval request is running.
    conditions.add({ address: approveOperation, delay: 500 });
    await show();
    await drawer.getByRole('button', { name: 'Approve period' }).click();
    await close();
    await expect.poll(() => onChange.mock.calls.length).toBe(2);
  },
);

test.each([
  ['A10120', 1],
  ['A10140', 0],
])('In company %s, the number of buttons that add a pay adjustment is %i', async (caid, count) => {
  await page.viewport(1300, 900);
  await openApplication(manifest, 'TAA_ADMIN_TIMECARD_DETAILS', 'group', { caid });
  await page.getByRole('tab', { name: 'Pay adjustments' }).click();
  await expect.element(page.getByText('Show unacknowledged only')).toBeVisible();
  expect(button('Add entry').elements()).toHaveLength(count);
});
