import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { addManifests } from '@vandrel/framework/manifests';
import { quon } from '@vandrel/quon/quon';
import { button, menuitem, openHostedComponent } from '@vandrel/sandbox/screen-for-tests';
import { punchSources, punchTypes } from '@vandrel/time/codes';
import { signIn } from '@vandrel/time/for-tests';
import type { TimePreference } from '@vandrel/time/records';
import { omit } from 'es-toolkit';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';
import { keptSummaryStateKey, type TimeCardSummaryLoadArgs } from './time-card-summary';

const approveOperation = '/time-rem/ADMIN.TIMETRACK.TIMECARD.APPROVE';
const checkboxOf = (name: string) => page.getByRole('checkbox', { name: new RegExp(name) });
async function userSelects(...names: string[]) {
  for (const name of names) await checkboxOf(name).click();
}

const dateRange = { StartDate: '2026-03-02', EndDate: '2026-03-15' };

/** Loads the bakery's time cards on the Monday after a pay period. */
async function load(
  username: string,
  loadArgs: TimeCardSummaryLoadArgs,
  component = 'TimeCardSummary',
) {
  const visitor = signIn(username);
  const { world, company } = visitor;
  world.setClock('2026-03-16T15:00:00-04:00');
  addManifests(manifest);
  await inject(GlobalStateService).setState({ app: 'TAA_ADMIN', clients: [company] });
  const element = await openHostedComponent(component);
  void element.load(loadArgs);
  return { ...visitor, leave: () => element.unload() };
}

/** Opens the summary and waits for the list. */
async function open({ username = 'admin', component = 'TimeCardSummary' } = {}) {
  const visitor = await load(
    username,
    { hasComponentSummaryFeature: true, dateRange, dateNavMode: 'PayPeriod' },
    component,
  );
  await expect.element(page.getByText('Alvarez, Marisol')).toBeVisible();
  const { world, company } = visitor;
  const book = world.book('time', company.caid);
  const colleagueChangesCard = (lastName: string) => {
    const person = book.people.find((one) => one.lastName === lastName)!;
    const shift = book.shiftsOf(person, '2026-03-04')[0]!;
    const firstPunch = shift.punches[0]!;
    book.addForgottenPunch(person, shift, {
      ...firstPunch,
      at: firstPunch.at + 60_000,
      type: punchTypes.TRANSFER,
      source: punchSources.EMPLOYEE_STAGE,
    });
  };
  return { ...visitor, colleagueChangesCard };
}
/** Opens the summary of companies without the newer one. */
const openClassic = () => open({ component: 'AdminTimeCardSummary' });

test('A time card that changed after it was selected is not approved until the user confirms it again', async () => {
  const { bodiesSentTo, colleagueChangesCard } = await open();
  await button('Approve time cards').click();
  await userSelects('Alvarez', 'Bennett', 'Dubois');
  colleagueChangesCard('Dubois');
  // The employee filter loads the list again, but selected cards keep the data that the user saw.
  // Then Dubois is no longer in the list.
  await button(/^Employee/).click();
  await page.getByRole('searchbox').fill('Alvarez');
  await expect.element(checkboxOf('Bennett')).not.toBeInTheDocument();

  await userEvent.dblClick(button('Approve 3'));
  const notice = page.getByRole('status').filter({ hasText: 'Changed since you selected them' });
  await expect.element(notice).toHaveTextContent(/Dubois, Mathieu/);
  expect(bodiesSentTo(approveOperation)).toHaveLength(1);
  await expect.element(button('Approve 1')).toBeVisible();

  await button('Approve 1').click();
  await expect.element(notice).not.toBeInTheDocument();
  const [first, second] = bodiesSentTo(approveOperation);
  expect(Object.keys(first.empIdAndHashDict)).toHaveLength(3);
  expect(Object.keys(second.empIdAndHashDict)).toHaveLength(1);
  await page.getByRole('searchbox').fill('');
  await expect.element(checkboxOf('Eriksen')).toBeVisible();
  for (const name of ['Alvarez', 'Bennett', 'Dubois'])
    await expect.element(checkboxOf(name)).not.toBeInTheDocument();
});

test.each([
  { what: 'was saved', isSaved: true, message: 'Time cards approved: 2', nextButton: 'Approve 1' },
  {
    what: 'was not saved',
    isSaved: false,
    message: 'We’re not sure whether all these time cards were approved',
    nextButton: 'Approve 3',
  },
  {
    what: 'can’t be checked',
    isSaved: true,
    message: 'We’re not sure whether all these time cards were approved',
    nextButton: 'Approve 3',
  },
])(
  'After a failed response to an approval that $what, only employees without a confirmed approval stay selected',
  async ({ what, isSaved, message, nextButton }) => {
    const { conditions, loseNextAnswer } = await open();
    await button('Approve time cards').click();
    await userSelects('Alvarez', 'Dubois');
    if (isSaved) loseNextAnswer('TIMECARD.APPROVE', 500);
    else conditions.add({ address: 'TIMECARD.APPROVE', status: 500, times: 1 });
    if (what === 'can’t be checked')
      conditions.add({ address: 'GET_TIMECARD_SUMMARY_DATA', body: { Employees: [] }, times: 1 });
    await button('Approve 2').click();
    await expect.element(page.getByText(message)).toBeInTheDocument();
    await userSelects('Bennett');
    await expect.element(button(nextButton)).toBeVisible();
  },
);

test('Time cards with missing punches aren’t approved, and refused ones are listed and deselected', async () => {
  const { fetch } = await open();
  await button('Approve time cards').click();
  await userSelects('Alvarez', 'Dubois', 'Khalil');
  const answer = fetch.getMockImplementation()!;
  fetch.mockImplementation(async (address, init) => {
    if (!`${address}`.includes('TIMECARD.APPROVE')) return answer(address, init);
    // The service refuses the first employee and approves the others.
    const request = JSON.parse(`${init!.body}`);
    const [refused = ''] = Object.keys(request.empIdAndHashDict);
    const empIdAndHashDict = omit(request.empIdAndHashDict, [refused]);
    const body = JSON.stringify({ ...request, empIdAndHashDict });
    const response = await answer(address, { ...init, body });
    const { UserStatuses } = await response.json();
    return Response.json({ UserStatuses: { [refused]: 'FAILED', ...UserStatuses } });
  });
  await button('Approve 3').click();
  const notice = page.getByRole('alert').filter({ hasText: 'couldn’t be approved' });
  await expect.element(notice).toHaveTextContent(/Alvarez, Marisol/);
  await expect.element(page.getByText('Time cards approved: 1')).toBeInTheDocument();
  await expect.element(checkboxOf('Alvarez')).not.toBeChecked();
  const waiting = page.getByText('Not approved because of missing punches: 1.');
  await expect.element(waiting).toBeVisible();
  await button('Show').click();
  await expect.element(waiting).not.toBeInTheDocument();
  await expect.element(checkboxOf('Bennett')).not.toBeInTheDocument();
  await expect.element(checkboxOf('Khalil')).toBeVisible();
});

test('On a phone, approving all time cards shows which ones have missing punches', async () => {
  await page.viewport(390, 844);
  await open();
  await button('Approve time cards').click();
  await page.getByRole('checkbox', { name: 'Select all' }).click();
  document.scrollingElement!.scrollTop = 10_000;
  await button(/^Approve \d+$/).click();
  await expect.element(button('Approve time cards')).toBeVisible();
  await expect.element(checkboxOf('Alvarez')).not.toBeInTheDocument();
  await expect.element(page.getByText('Alvarez, Marisol')).toBeInTheDocument();
  await expect.element(page.getByText(/^Not approved because of missing punches/)).toBeInViewport();
});

test('Exceptions are grouped by type, and named if one of them has a name', async () => {
  const exception = { ApplyToDate: '2026-03-04T00:00:00', ExceptionType: 1, IsAcknowledged: false };
  const lateExceptions = ['8:03', '8:10'].map((at) => ({
    ...exception,
    ExceptionMessage: `Late in - ${at}`,
  }));
  const visitor = await open();
  visitor.alter('GET_TIMECARD_SUMMARY_DATA', ({ Employees }) => {
    const unnamed = { ...exception, ExceptionType: 2 };
    Object.assign(Employees[0], { Exceptions: [...lateExceptions, exception, unnamed] });
  });
  await button(/^Employee/).click();
  await expect.element(page.getByText('Late in (3)')).toBeInTheDocument();
  await expect.element(page.getByText('Exception (1)')).toBeInTheDocument();
});

test('Approving several time cards shows how many have open exceptions and can leave them out', async () => {
  const visitor = await open();
  visitor.alter('GET_TIMECARD_SUMMARY_DATA', ({ Employees }) => {
    const exception = {
      ApplyToDate: '2026-03-04T00:00:00',
      ExceptionType: 1,
      ExceptionMessage: 'Late in',
    };
    for (const one of Employees) {
      const open = one.LastName === 'Alvarez' || one.LastName === 'Dubois';
      one.Exceptions = one.LastName === 'Khalil' ? [] : [{ ...exception, IsAcknowledged: !open }];
    }
  });
  await button('Approve time cards').click();
  await userSelects('Alvarez', 'Bennett', 'Dubois', 'Khalil');
  await button('Leave out 2 with exceptions').click();
  await expect.element(button('Approve 2')).toHaveFocus();
  await expect.element(checkboxOf('Dubois')).not.toBeChecked();
  await expect.element(checkboxOf('Bennett')).toBeChecked();
});

test('Approving covers all unapproved employees, even after filtering by missing punches', async () => {
  await open();
  const missing = button('Missing punches');
  await missing.click();
  await expect.element(missing).toHaveAttribute('aria-pressed', 'true');
  await button('Approve time cards').click();
  await expect.element(missing).toHaveAttribute('aria-pressed', 'false');
  await expect.element(button('Unapproved')).toHaveAttribute('aria-pressed', 'true');
});

test.each([
  {
    what: 'is lost',
    status: 500,
    message: /not sure whether your approval at Juniper .* went through/,
  },
  {
    what: 'is a refusal',
    status: 400,
    message: /can’t be approved yet: 1\. Check them again at Juniper/,
  },
])(
  'A user who has left the page is still notified if the response to an approval $what',
  async ({ status, message }) => {
    const { conditions, holdNextAnswer, leave } = await open();
    await button('Approve time cards').click();
    await userSelects('Alvarez');
    conditions.add({ address: 'TIMECARD.APPROVE', status, times: 1 });
    const release = holdNextAnswer('TIMECARD.APPROVE');
    await button('Approve 1').click();
    await leave();
    release();
    await expect.element(page.getByText(message)).toBeInTheDocument();
  },
);

test('Changing the period hides the previous employees and clears the selection', async () => {
  const { holdNextAnswer } = await open();
  await button('Approve time cards').click();
  await userSelects('Alvarez');
  const release = holdNextAnswer('GET_TIMECARD_SUMMARY_DATA');
  await button('Previous period').click();
  await expect.element(page.getByRole('heading', { name: /^Feb 16/ })).toBeVisible();
  await expect.element(page.getByText('Alvarez, Marisol')).not.toBeInTheDocument();
  release();
  await expect.element(page.getByText('Everything is approved')).toBeVisible();
  await button('Next period').click();
  await expect.element(checkboxOf('Alvarez')).not.toBeChecked();
  await page.getByRole('checkbox', { name: 'Select all' }).click();
  await button(/^Approve \d+/).click();
  // After the last approval, employees can no longer be selected.
  await expect.element(button('Approve time cards')).toBeVisible();
});

test('All employees can be selected even if the service doesn’t report their number', async () => {
  const { alter, bodiesSentTo } = await openClassic();
  alter('GET_TIMECARD_SUMMARY_DATA', (answer) => {
    answer.TotalEmployees = undefined;
  });
  await page.getByLabelText('Per page').selectOptions('10');
  await button('Approve time cards').click();
  // Without a total, the number would only be that of the first page, so the heading has none.
  await expect.element(page.getByRole('heading', { name: /^Unapproved \D+$/ })).toBeVisible();
  await userSelects('Alvarez');
  await button('Select all on every page').click();
  await expect.element(button(/^Approve (1[1-9]|2\d)$/)).toBeVisible();
  expect(bodiesSentTo('TIMECARD.APPROVE')).toEqual([]);
});

test('All employees can be selected even if the service returns fewer per page than requested', async () => {
  const { fetch } = await openClassic();
  const answer = fetch.getMockImplementation()!;
  fetch.mockImplementation((address, init) => {
    if (!`${address}`.includes('GET_TIMECARD_SUMMARY_DATA')) return answer(address, init);
    const body = `${init?.body}`.replace(/"ItemsPerPage":\d+/, '"ItemsPerPage":10');
    return answer(address, { ...init, body });
  });
  await page.getByLabelText('Per page').selectOptions('10');
  await button('Approve time cards').click();
  await userSelects('Alvarez');
  await button(/^Select all \d+/).click();
  await expect.element(button(/^Approve (1[1-9]|2\d)$/)).toBeVisible();
});

test('A user who can only view time cards is told so and sees no pay', async () => {
  const { bodiesSentTo } = await open({ username: 'advisor' });
  await expect
    .element(page.getByText('You can view these time cards but not approve them.'))
    .toBeVisible();
  await expect.element(button('Approve time cards')).not.toBeInTheDocument();
  await button(/^Columns/).click();
  await button(/^Labor cost/).click();
  await expect.element(page.getByRole('columnheader', { name: 'Total earnings' })).toBeVisible();
  expect(document.querySelector('table')!.textContent).not.toContain('$');
  await expect.poll(() => bodiesSentTo('INSIGHTS').length).toBeGreaterThan(0);
});

test.each(['PAY_ADJUSTMENTS', 'PAYADJUSTMENTS'])(
  'Users whose only permission is "%s" see pay adjustments but no hours',
  async (SectionType) => {
    const onlyPermission = {
      SectionType,
      AllowView: true,
      AllowAdd: false,
      AllowEdit: false,
      AllowDelete: false,
    };
    const featureAccessTemplate = {
      HasFullAccess: false,
      FeatureAccessTemplateDetails: [onlyPermission],
      FeatureAccessTemplateDetailSettings: [],
    };
    await load(
      'admin',
      { hasComponentSummaryFeature: true, dateRange, featureAccessTemplate },
      'AdminTimeCardSummary',
    );
    await expect.element(page.getByText('Alvarez, Marisol')).toBeVisible();
    const heads = page.getByRole('columnheader').elements();
    expect(heads.map((head) => head.textContent)).toEqual([
      'Employee',
      'Adjustments',
      'Status',
      'More',
    ]);
    await expect
      .element(page.getByLabelText('Total hours for everyone listed'))
      .toHaveTextContent(/^Pay adjustments/);
  },
);

test('The adjustments column is hidden if the company has no pay adjustments', async () => {
  const visitor = await load(
    'admin',
    { hasComponentSummaryFeature: true, dateRange },
    'AdminTimeCardSummary',
  );
  visitor.alter('GET_TIMECARD_SUMMARY_DATA', (answer) => {
    answer.HasPayAdjustmentTypes = false;
  });
  await expect.element(page.getByRole('columnheader', { name: 'Regular' })).toBeVisible();
  await expect
    .element(page.getByRole('columnheader', { name: 'Adjustments' }))
    .not.toBeInTheDocument();
});

test('The column header for regular hours explains what they include', async () => {
  await openClassic();
  const head = page.getByRole('columnheader', { name: 'Regular' }).getByText('Regular');
  await expect.element(head).toHaveAccessibleDescription('Paid hours worked, without overtime');
});

test('A host with its own list gets the totals without a second list', async () => {
  const preferenceData = { TimeDurationType: 1 } as TimePreference;
  const days = {
    fromDate: dateRange.StartDate,
    toDate: dateRange.EndDate,
    dateNavMode: 'PayPeriod' as const,
  };
  const { bodiesSentTo } = await load('admin', {
    preferenceData,
    ...days,
    insightsRefreshRequestDate: new Date(),
  });
  await expect.element(page.getByText('Paid hours')).toBeVisible();
  expect(bodiesSentTo('GET_TIMECARD_SUMMARY_DATA')).toEqual([]);
});

test('Returning from a time card restores the previous period and filters once', async () => {
  const { sessionStore } = quon.stores;
  const appliedFilters = {
    smartPillFilters: {
      missingPunchesPillOn: true,
      exceptionsPillOn: false,
      unapprovedPillOn: false,
    },
  };
  const storedState = {
    hasComponentSummaryFeature: true,
    appliedFilters,
    dateRange,
    dateNavMode: 'PayPeriod',
  };
  await sessionStore.set(keptSummaryStateKey, JSON.stringify(storedState));
  const { bodiesSentTo } = await load('admin', {});
  await expect.element(page.getByRole('heading', { name: /^Mar 2/ })).toBeVisible();
  await expect.element(button('Missing punches')).toHaveAttribute('aria-pressed', 'true');
  await expect.element(page.getByText('Alvarez, Marisol')).not.toBeInTheDocument();
  expect(bodiesSentTo('GET_TIMECARD_SUMMARY_DATA')).toHaveLength(1);
  expect(await sessionStore.get(keptSummaryStateKey)).toBe('');
});

const summaryOperations = 'TIMECARD_SUMMARY';

test('The approval filter applies to the list and totals, and requests nothing if no one matches', async () => {
  const { alter, bodiesSentTo } = await openClassic();
  let ids: number[] = [];
  const partly = (id: number) => ({ ApprovedIds: [], PartApprovedIds: [id], NotApprovedIds: [] });
  alter('GET_TIMECARD_APPROVALS', (answer) => {
    ids = answer.ManagerApprovals.NotApprovedIds;
    Object.assign(answer, {
      EmployeeApprovals: partly(ids[1]!),
      ManagerApprovals: partly(ids[0]!),
    });
  });
  await button('Next period').click();
  await button('Previous period').click();
  await button('Show approvals').click();
  const byEmployee = button(/Partly approved 1/).first();
  const byManager = button(/Partly approved 1/).last();
  await byManager.click();
  await expect.element(page.getByRole('heading', { name: 'Results (1)' })).toBeVisible();
  const lastIdsSentTo = (operation: string) =>
    bodiesSentTo(`${summaryOperations}_${operation}`).at(-1).IncludedEmployeesUserIds;
  await vi.waitFor(() => expect(lastIdsSentTo('GRAND_TOTALS')).toEqual([ids[0]]));
  expect(lastIdsSentTo('DATA')).toEqual([ids[0]]);

  const before = bodiesSentTo(summaryOperations).length;
  await byEmployee.click();
  await expect.element(page.getByRole('heading', { name: 'Results (0)' })).toBeVisible();
  expect(bodiesSentTo(summaryOperations)).toHaveLength(before);
  await button('Hide approvals').click();
  await expect.element(page.getByText('Bennett, Cole')).toBeVisible();
});

test('A reminder that failed can be sent again, but one that was sent can’t', async () => {
  const { conditions, loseNextAnswer, bodiesSentTo } = await openClassic();
  const reminder = 'SEND_TIMECARD_NOTIFICATION';
  const remind = async (name: string) => {
    await button(new RegExp(`^More for ${name}`)).click();
    await menuitem('Send reminder').click();
  };
  loseNextAnswer(reminder, 504);
  await remind('Bennett, Cole');
  await expect
    .element(page.getByText('The reminder to Bennett, Cole may have been sent already.'))
    .toBeVisible();
  conditions.add({ address: reminder, refusal: 'Not now.', times: 1 });
  await remind('Alvarez, Marisol');
  await expect
    .element(page.getByText('The reminder to Alvarez, Marisol couldn’t be sent. Try again.'))
    .toBeVisible();
  await remind('Alvarez, Marisol');
  await expect.element(page.getByText('Time card reminder sent to Alvarez, Marisol')).toBeVisible();
  await button(/^More for Alvarez, Marisol/).click();
  await expect.element(menuitem('Reminder sent')).toBeDisabled();
  expect(bodiesSentTo(reminder)).toHaveLength(3);

  // A slow reminder doesn't block the others.
  await userEvent.keyboard('{Escape}');
  conditions.add({ address: reminder, delay: 1500 });
  await remind('Bennett, Cole');
  await remind('Dubois, Mathieu');
  expect(bodiesSentTo(reminder)).toHaveLength(5);
});

test('Null rows in the response don’t keep the other employees from being listed', async () => {
  const { conditions } = await openClassic();
  conditions.add({ address: 'ADMIN.', hasNulls: true });
  await button('Previous period').click();
  await button('Next period').click();
  await expect.element(page.getByText('Alvarez, Marisol')).toBeVisible();
  await expect.element(page.getByText(/^Employees with missing punches/)).toBeVisible();
  await button(/^Columns/).click();
  await button('Payday check').click();
  await expect.element(page.getByRole('columnheader', { name: 'All overtime' })).toBeVisible();
});

test('The email report opens once, and not again with the next period', async () => {
  await open();
  const load = vi.fn(async () => undefined);
  const answer = (event: Event) => {
    const { component, resolve } = (event as CustomEvent).detail;
    if (component !== 'EmailTimeCardReport') return;
    event.preventDefault();
    resolve(Object.assign(document.createElement('p'), { load }));
  };
  document.addEventListener('lazyload', answer);
  onTestFinished(() => document.removeEventListener('lazyload', answer));
  await button('More for all time cards').click();
  await menuitem('Email time card report').click();
  await expect.poll(() => load).toHaveBeenCalledOnce();
  await button('Previous period').click();
  await expect.element(page.getByText('Alvarez, Marisol')).toBeVisible();
  expect(load).toHaveBeenCalledOnce();
});

test('Analytics reports a search with the number of employees found', async () => {
  const { analyticsOf } = await openClassic();
  await page.getByRole('searchbox').fill('Alvarez');
  await expect.element(page.getByText('Bennett, Cole')).not.toBeInTheDocument();
  await expect
    .poll(() => analyticsOf('Search Employee List'))
    .toMatchObject([{ dimension65: '1 Employees' }]);
});
