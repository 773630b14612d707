import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { addManifests } from '@vandrel/framework/manifests';
import { quon } from '@vandrel/quon/quon';
import { button, menuitem, openHostedComponent } from '@vandrel/sandbox/screen-for-tests';
import { punchSources, punchTypes } from '@vandrel/time/codes';
import { signIn } from '@vandrel/time/for-tests';
import type { TimePreference } from '@vandrel/time/records';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';
import { keptSummaryStateKey, type TimeCardSummaryLoadArgs } from './time-card-summary';

const own = '/time-rem/ADMIN.TIMETRACK.TIMECARD.APPROVE';
const named = (name: string) => page.getByRole('checkbox', { name: new RegExp(name) });

const dateRange = { StartDate: '2026-03-02', EndDate: '2026-03-15' };

/** Loads the bakery's time cards on the Monday after a pay period. */
async function load(
  username: string,
  given: TimeCardSummaryLoadArgs,
  component = 'TimeCardSummary',
) {
  const visitor = signIn(username);
  const { world, company } = visitor;
  world.setClock('2026-03-16T15:00:00-04:00');
  addManifests(manifest);
  await inject(GlobalStateService).setState({ app: 'TAA_ADMIN', clients: [company] });
  const element = await openHostedComponent(component);
  void element.load(given);
  return { ...visitor, leave: () => element.unload() };
}

/** Opens the summary and waits for the list. */
async function open(username = 'admin', component?: string) {
  const visitor = await load(
    username,
    { hasComponentSummaryFeature: true, dateRange, dateNavMode: 'PayPeriod' },
    component,
  );
  await expect.element(page.getByText('Alvarez, Marisol')).toBeVisible();
  const { world, company } = visitor;
  const book = world.book('time', company.caid);
  /** A colleague corrects a time card. */
  const change = (lastName: string) => {
    const person = book.people.find((one) => one.lastName === lastName)!;
    const shift = book.shiftsOf(person, '2026-03-04')[0]!;
    const at = shift.punches[0]!.at + 60_000;
    book.addForgottenPunch(person, shift, {
      ...shift.punches[0]!,
      at,
      type: punchTypes.TRANSFER,
      source: punchSources.EMPLOYEE_STAGE,
    });
  };
  return { ...visitor, change };
}

test('A time card that changed after it was selected is not approved until the user confirms it again', async () => {
  const { bodiesSentTo, change } = await open();
  await button('Approve time cards').click();
  for (const name of ['Alvarez', 'Bennett', 'Dubois']) await named(name).click();
  change('Dubois');
  // The employee filter loads the list again, but selected cards keep the data that the user saw.
  // Then Dubois is no longer in the list.
  await button(/^Employee/).click();
  await page.getByRole('searchbox').fill('Alvarez');
  await expect.element(named('Bennett')).not.toBeInTheDocument();

  await userEvent.dblClick(button('Approve 3'));
  const notice = page.getByRole('status').filter({ hasText: 'Changed since you selected them' });
  await expect.element(notice).toHaveTextContent(/Dubois, Mathieu/);
  expect(bodiesSentTo(own)).toHaveLength(1);
  await expect.element(button('Approve 1')).toBeVisible();

  await button('Approve 1').click();
  await expect.element(notice).not.toBeInTheDocument();
  expect(
    bodiesSentTo(own).map(({ empIdAndHashDict }) => Object.keys(empIdAndHashDict).length),
  ).toEqual([3, 1]);
  await page.getByRole('searchbox').fill('');
  await expect.element(named('Eriksen')).toBeVisible();
  for (const name of ['Alvarez', 'Bennett', 'Dubois'])
    await expect.element(named(name)).not.toBeInTheDocument();
});

test.each([
  ['is done', true, 'Time cards approved: 2', 'Approve 1'],
  ['is not done', false, 'We’re not sure whether all these time cards were approved', 'Approve 3'],
  [
    'cannot be found',
    true,
    'We’re not sure whether all these time cards were approved',
    'Approve 3',
  ],
])(
  'After a failed response to an approval that %s, only employees without a confirmed approval stay selected',
  async (what, isDone, said, next) => {
    const { conditions } = await open();
    await button('Approve time cards').click();
    for (const name of ['Alvarez', 'Dubois']) await named(name).click();
    conditions.add({ address: 'TIMECARD.APPROVE', status: 500, isDone, times: 1 });
    if (what === 'cannot be found')
      conditions.add({ address: 'GET_TIMECARD_SUMMARY_DATA', body: { Employees: [] }, times: 1 });
    await button('Approve 2').click();
    await expect.element(page.getByText(said)).toBeInTheDocument();
    await named('Bennett').click();
    await expect.element(button(next)).toBeVisible();
  },
);

test('Time cards with missing punches aren’t approved, and refused ones are listed and deselected', async () => {
  const { fetch } = await open();
  await button('Approve time cards').click();
  for (const name of ['Alvarez', 'Dubois', 'Khalil']) await named(name).click();
  const answer = fetch.getMockImplementation()!;
  fetch.mockImplementation(async (address, init) => {
    if (!`${address}`.includes('TIMECARD.APPROVE')) return answer(address, init);
    const asked = JSON.parse(`${init!.body}`);
    const [refused = ''] = Object.keys(asked.empIdAndHashDict);
    const { [refused]: _refused, ...empIdAndHashDict } = asked.empIdAndHashDict;
    const { UserStatuses } = await (
      await answer(address, { ...init, body: JSON.stringify({ ...asked, empIdAndHashDict }) })
    ).json();
    return Response.json({ UserStatuses: { [refused]: 'FAILED', ...UserStatuses } });
  });
  await button('Approve 3').click();
  const notice = page.getByRole('alert').filter({ hasText: 'couldn’t be approved' });
  await expect.element(notice).toHaveTextContent(/Alvarez, Marisol/);
  await expect.element(page.getByText('Time cards approved: 1')).toBeInTheDocument();
  await expect.element(named('Alvarez')).not.toBeChecked();
  const waiting = page.getByText('Not approved because of missing punches: 1.');
  await expect.element(waiting).toBeVisible();
  await button('Show').click();
  await expect.element(waiting).not.toBeInTheDocument();
  await expect.element(named('Bennett')).not.toBeInTheDocument();
  await expect.element(named('Khalil')).toBeVisible();
});

test('On a phone, approving all time cards shows which ones have missing punches', async () => {
  await page.viewport(390, 844);
  await open();
  await button('Approve time cards').click();
  await page.getByRole('checkbox', { name: 'Select all' }).click();
  document.scrollingElement!.scrollTop = 10_000;
  await button(/^Approve \d+$/).click();
  await expect.element(button('Approve time cards')).toBeVisible();
  await expect.element(named('Alvarez')).not.toBeInTheDocument();
  await expect.element(page.getByText('Alvarez, Marisol')).toBeInTheDocument();
  await expect.element(page.getByText(/^Not approved because of missing punches/)).toBeInViewport();
});

test('Exceptions are grouped by type, and named if one of them has a name', async () => {
  const exception = { ApplyToDate: '2026-03-04T00:00:00', ExceptionType: 1, IsAcknowledged: false };
  const late = ['8:03', '8:10'].map((at) => ({
    ...exception,
    ExceptionMessage: `Late in - ${at}`,
  }));
  const visitor = await open();
  visitor.alter('GET_TIMECARD_SUMMARY_DATA', ({ Employees }) => {
    const unnamed = { ...exception, ExceptionType: 2 };
    Object.assign(Employees[0], { Exceptions: [...late, exception, unnamed] });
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
  for (const name of ['Alvarez', 'Bennett', 'Dubois', 'Khalil']) await named(name).click();
  await button('Leave out 2 with exceptions').click();
  await expect.element(button('Approve 2')).toHaveFocus();
  await expect.element(named('Dubois')).not.toBeChecked();
  await expect.element(named('Bennett')).toBeChecked();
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
  ['is lost', 500, /not sure whether your approval at Juniper .* went through/],
  ['is a refusal', 400, /can’t be approved yet: 1\. Check them again at Juniper/],
])(
  'A user who has left the page is still notified if the response to an approval %s',
  async (_, status, said) => {
    const { conditions, holdNextAnswer, leave } = await open();
    await button('Approve time cards').click();
    await named('Alvarez').click();
    conditions.add({ address: 'TIMECARD.APPROVE', status, times: 1 });
    const release = holdNextAnswer('TIMECARD.APPROVE');
    await button('Approve 1').click();
    await leave();
    release();
    await expect.element(page.getByText(said)).toBeInTheDocument();
  },
);

test('Changing the period hides the previous employees and clears the selection', async () => {
  const { holdNextAnswer } = await open();
  await button('Approve time cards').click();
  await named('Alvarez').click();
  const release = holdNextAnswer('GET_TIMECARD_SUMMARY_DATA');
  await button('Previous period').click();
  await expect.element(page.getByRole('heading', { name: /^Feb 16/ })).toBeVisible();
  await expect.element(page.getByText('Alvarez, Marisol')).not.toBeInTheDocument();
  release();
  await expect.element(page.getByText('Everything is approved')).toBeVisible();
  await button('Next period').click();
  await expect.element(named('Alvarez')).not.toBeChecked();
  await page.getByRole('checkbox', { name: 'Select all' }).click();
  await button(/^Approve \d+/).click();
  // After the last approval, employees can no longer be selected.
  await expect.element(button('Approve time cards')).toBeVisible();
});

test('All employees can be selected even if the service doesn’t report their number', async () => {
  const { alter, bodiesSentTo } = await open('admin', 'AdminTimeCardSummary');
  alter('GET_TIMECARD_SUMMARY_DATA', (answer) => {
    answer.TotalEmployees = undefined;
  });
  await page.getByLabelText('Per page').selectOptions('10');
  await button('Approve time cards').click();
  // Without a total, the number would only be that of the first page, so the heading has none.
  await expect.element(page.getByRole('heading', { name: /^Unapproved \D+$/ })).toBeVisible();
  await named('Alvarez').click();
  await button('Select all on every page').click();
  await expect.element(button(/^Approve (1[1-9]|2\d)$/)).toBeVisible();
  expect(bodiesSentTo('TIMECARD.APPROVE')).toEqual([]);
});

test('All employees can be selected even if the service returns fewer per page than requested', async () => {
  const { fetch } = await open('admin', 'AdminTimeCardSummary');
  const answer = fetch.getMockImplementation()!;
  fetch.mockImplementation((address, init) => {
    const isList = `${address}`.includes('GET_TIMECARD_SUMMARY_DATA');
    return answer(
      address,
      isList
        ? { ...init, body: `${init?.body}`.replace(/"ItemsPerPage":\d+/, '"ItemsPerPage":10') }
        : init,
    );
  });
  await page.getByLabelText('Per page').selectOptions('10');
  await button('Approve time cards').click();
  await named('Alvarez').click();
  await button(/^Select all \d+/).click();
  await expect.element(button(/^Approve (1[1-9]|2\d)$/)).toBeVisible();
});

test('A user who can only view time cards is told so and sees no pay', async () => {
  const { bodiesSentTo } = await open('advisor');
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
    const only = {
      SectionType,
      AllowView: true,
      AllowAdd: false,
      AllowEdit: false,
      AllowDelete: false,
    };
    const featureAccessTemplate = {
      HasFullAccess: false,
      FeatureAccessTemplateDetails: [only],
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
  await open('admin', 'AdminTimeCardSummary');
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
  const left = {
    hasComponentSummaryFeature: true,
    appliedFilters,
    dateRange,
    dateNavMode: 'PayPeriod',
  };
  await sessionStore.set(keptSummaryStateKey, JSON.stringify(left));
  const { bodiesSentTo } = await load('admin', {});
  await expect.element(page.getByRole('heading', { name: /^Mar 2/ })).toBeVisible();
  await expect.element(button('Missing punches')).toHaveAttribute('aria-pressed', 'true');
  await expect.element(page.getByText('Alvarez, Marisol')).not.toBeInTheDocument();
  expect(bodiesSentTo('GET_TIMECARD_SUMMARY_DATA')).toHaveLength(1);
  expect(await sessionStore.get(keptSummaryStateKey)).toBe('');
});

const summaryOf = 'TIMECARD_SUMMARY';
const sought = (query: { IncludedEmployeesUserIds: number[] }) => query.IncludedEmployeesUserIds;

test('The approval filter applies to the list and totals, and requests nothing if no one matches', async () => {
  const { alter, bodiesSentTo } = await open('admin', 'AdminTimeCardSummary');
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
  const counts = button(/Partly approved 1/);
  await counts.last().click();
  await expect.element(page.getByRole('heading', { name: 'Results (1)' })).toBeVisible();
  await vi.waitFor(() =>
    expect(bodiesSentTo(`${summaryOf}_GRAND_TOTALS`).map(sought).at(-1)).toEqual([ids[0]]),
  );
  expect(bodiesSentTo(`${summaryOf}_DATA`).map(sought).at(-1)).toEqual([ids[0]]);

  const before = bodiesSentTo(summaryOf).length;
  await counts.first().click();
  await expect.element(page.getByRole('heading', { name: 'Results (0)' })).toBeVisible();
  expect(bodiesSentTo(summaryOf)).toHaveLength(before);
  await button('Hide approvals').click();
  await expect.element(page.getByText('Bennett, Cole')).toBeVisible();
});

test('A reminder that failed can be sent again, but one that was sent can’t', async () => {
  const { conditions, loseNextAnswer, bodiesSentTo } = await open('admin', 'AdminTimeCardSummary');
  const reminder = 'SEND_TIMECARD_NOTIFICATION';
  const remind = async (name = 'Alvarez, Marisol') => {
    await button(new RegExp(`^More for ${name}`)).click();
    await menuitem('Send reminder').click();
  };
  loseNextAnswer(reminder, 504);
  await remind('Bennett, Cole');
  await expect
    .element(page.getByText('The reminder to Bennett, Cole may have been sent already.'))
    .toBeVisible();
  conditions.add({ address: reminder, refusal: 'Not now.', times: 1 });
  await remind();
  await expect
    .element(page.getByText('The reminder to Alvarez, Marisol couldn’t be sent. Try again.'))
    .toBeVisible();
  await remind();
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
  const { conditions } = await open('admin', 'AdminTimeCardSummary');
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
  const { analyticsOf } = await open('admin', 'AdminTimeCardSummary');
  await page.getByRole('searchbox').fill('Alvarez');
  await expect.element(page.getByText('Bennett, Cole')).not.toBeInTheDocument();
  await expect
    .poll(() => analyticsOf('Search Employee List'))
    .toMatchObject([{ dimension65: '1 Employees' }]);
});
