import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { addManifests } from '@vandrel/framework/manifests';
import { button, openHostedComponent } from '@vandrel/sandbox/screen-for-tests';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from './manifest';

async function host(
  name: string,
  loadArgs: object | ((visitor: ReturnType<typeof signIn>) => object),
) {
  await page.viewport(1000, 900);
  const visitor = signIn('admin');
  const { world, company } = visitor;
  world.setClock('2026-03-12T15:00:00-04:00');
  addManifests(manifest);
  await inject(GlobalStateService).setState({ clients: [company] });
  const element = await openHostedComponent(name);
  void element.load(typeof loadArgs === 'function' ? loadArgs(visitor) : loadArgs);
  return visitor;
}

test('The standalone pay adjustment page asks for the employee first', async () => {
  const { bodiesSentTo } = await host('PayAdjustmentAddEditApp', {});
  await page.getByText('Dubois, Mathieu').click();
  await page.getByLabelText('Date', { exact: true }).fill('2026-03-09');
  await page.getByLabelText('Type', { exact: true }).selectOptions('Tool allowance');
  await page.getByLabelText('Amount in dollars').fill('12.5');
  await button('Save').click();
  await expect
    .element(page.getByText('The pay adjustment is saved for Monday, March 9'))
    .toBeInTheDocument();
  expect(bodiesSentTo('ADDPAYADJUSTMENTDATA')).toMatchObject([
    { Unit: 12.5, PayAdjustmentDate: '2026-03-09T00:00:00.000' },
  ]);
  await expect.element(page.getByText('Dubois, Mathieu')).toBeVisible();
});

test.each([
  ['employee', 'Open your time card'],
  ['admin', 'Open time cards'],
])('A user in %s mode can open time cards on another site with “%s”', async (mode, name) => {
  const open = vi.spyOn(window, 'open').mockReturnValue({} as Window);
  await host('KytTimeCardTile', {
    testIdPrefix: 'tile',
    loginUrl: new URL('https://cards.example/in'),
    mode,
  });
  await page.getByRole('link', { name, exact: true }).click();
  expect(open).toHaveBeenCalledExactlyOnceWith('https://cards.example/in', '_blank');
});

test('Any screen can show a trip, with the 24-hour clock by default', async () => {
  const start = {
    Address: '40 Main Street',
    Location: { lat: 40, lng: -83 },
    Accuracy: 12,
    Distance: 0,
    Time: '2026-03-09T15:10:00',
  };
  const end = {
    ...start,
    Address: '17 Station Road',
    Location: { lat: 40.3, lng: -83.1 },
    Distance: 31.6,
  };
  const trip = {
    locationDetailData: { Route: [start, end] },
    headerSubtext: 'Monday',
    googleMapsContainerID: 'trip',
    dataTestId: 'trip',
  };
  await host('TAAViewTripModal', trip);
  await button('View trip').click();
  await expect.element(page.getByText('31.6 miles total')).toBeVisible();
  await expect.element(page.getByText('15:10', { exact: true })).toBeVisible();
});

test('If the map service doesn’t respond, the host gets an error and its page stays empty', async () => {
  const { company } = signIn('admin');
  addManifests(manifest);
  await inject(GlobalStateService).setState({ clients: [company] });
  vi.stubEnv('VITE_MAP_SERVICE', 'http://localhost:1/maps.js');
  const element = await openHostedComponent('GoogleMapsApiInitialization');
  const load = expect(element.load({ caid: 'T10071' })).rejects.toThrow(
    'The map service does not answer.',
  );
  await expect.poll(() => element.innerHTML).toBe('');
  await load;
  expect(element.innerHTML).toBe('');
});

test('Punch locations are shown on a street map, or on a simple drawing without a map service key', async () => {
  const { fetch, conditions } = await host('TAAGeoCompanyModalButton', {
    fromDate: '2026-03-11',
    toDate: '2026-03-11',
  });
  const response = await fetch('/sandbox/outside/map-service');
  const script = await response.text();
  vi.stubEnv('VITE_MAP_SERVICE', `data:text/javascript,${encodeURIComponent(script)}//`);
  conditions.add({ address: 'GET_MAP_SERVICE_KEY', body: { value: '' }, times: 1 });
  await button('Punch locations').click();
  await expect.element(page.getByText(/^North is up/)).toBeVisible();
  await button('Close').click();

  await button('Punch locations').click();
  const map = page.getByRole('region', { name: 'Map' });
  // Nearby punches share one marker until the user zooms in.
  const markerCount = () => map.getByRole('button').elements().length;
  await expect.poll(markerCount).toBeGreaterThan(1);
  const countBefore = markerCount();
  await map.getByRole('button').filter({ hasText: /^\d+$/ }).first().click();
  await expect.poll(markerCount).toBeGreaterThan(countBefore);
  await button('Close').click();

  const googleMapsApiReadyCallback = vi.fn();
  await host('GoogleMapsApiInitialization', { caid: 'T10071', googleMapsApiReadyCallback });
  await expect.poll(() => googleMapsApiReadyCallback.mock.calls.length).toBe(1);
});

test('Any screen can show punch locations for its dates', async () => {
  await host('TAAGeoCompanyModalButton', { fromDate: '2026-03-11', toDate: '2026-03-11' });
  await button('Punch locations').click();
  await expect.element(page.getByText(/^Wed, Mar 11 at/).first()).toBeVisible();
  await expect.element(page.getByText(/^Thu, Mar 12 at/)).not.toBeInTheDocument();
});

test('Any screen can show the details of a day with its own texts', async () => {
  const entry = {
    timeSlicePostID: 7,
    typeName: 'Work',
    shiftActualDateTimeIn: '7:58 AM',
    hasMissingPunchOut: true,
    noShiftScheduledDateTimeIn: true,
    shiftScheduledDateTimeOut: '4:30 PM',
    hasRegularSecs: true,
    regularSecs: '8.00',
  };
  await host('AdditionalDayDetails', {
    openDialog: true,
    date: 'March 9',
    dayDetails: [entry],
    dayExceptions: [0, 1001, 9999].map((by) => ({
      exceptionMessage: `No lunch ${by}`,
      exceptionIsAcknowledged: true,
      exceptionAcknowledgedBy: by,
    })),
  });
  const acknowledged = [
    'No lunch 0Acknowledged by administrator',
    'No lunch 1001Acknowledged by Cole Bennett',
    /No lunch 9999Acknowledged$/,
  ];
  for (const text of ['7:58 AM – missing', 'none – 4:30 PM', '8.00 regular', ...acknowledged])
    await expect.element(page.getByText(text).first()).toBeVisible();
});

test('Missing punches can be added on a page without a link to the time card', async () => {
  await host('WorkerDayStage', ({ world, company }) => {
    const book = world.book('time', company.caid);
    return { worker: book.nameOf(book.person('Khalil')) };
  });
  await expect.element(page.getByText('Omar Khalil')).toBeVisible();
  await expect.element(button('Save')).toBeVisible();
  expect(button('Edit time card').query()).toBeNull();
  // He clocked in in the morning, so 3:45 means the afternoon.
  await page.getByLabelText('Time').fill('3:45');
  const leaveTimeField = () => page.getByLabelText('Note').click();
  await leaveTimeField();
  await expect.element(page.getByLabelText('Time')).toHaveValue('3:45 PM');
});

test('Missing punches that a colleague has already added aren’t added again', async () => {
  const { alter, bodiesSentTo } = await host('WorkerDayStage', ({ world, company }) => {
    const book = world.book('time', company.caid);
    return { worker: book.nameOf(book.person('Khalil')) };
  });
  await page.getByLabelText('Note').fill('Forgot');
  alter('day-data', ({ dayData }) => {
    for (const shift of dayData?.timeCard.TimeCardShifts ?? [])
      Object.assign(shift, { MissingPunchTypeIn: 0, MissingPunchTypeOut: 0 });
  });
  await button('Save').click();
  await expect.element(page.getByText(/^This day is already complete/)).toBeVisible();
  expect(bodiesSentTo('saveMissingTimePunch')).toEqual([]);
});

test('Missing punches of several employees are added one employee after the other', async () => {
  const onEditCard = vi.fn();
  await host('WorkerDayStage', ({ world, company }) => {
    const book = world.book('time', company.caid);
    const workers = ['Khalil', 'Alvarez'].map((name) => book.nameOf(book.person(name)));
    return { workers: async () => workers, onEditCard };
  });
  await button('Omar Khalil').click();
  for (const day of ['February 17', 'March 3']) {
    const row = button(new RegExp(day));
    const { ariaExpanded } = await row.findElement();
    if (ariaExpanded === 'false') await row.click();
    await page.getByLabelText('Note').first().fill('Forgot');
    await button('Save').click();
    await expect.element(button(new RegExp(`${day}\\s*Missing punch added`))).toBeVisible();
  }
  await button('All employees').click();
  await expect.element(button(/^Omar Khalil\s*Missing punch added/)).toBeVisible();
  // The service has no data about her missing punches, so only her time card can be opened.
  await button('Marisol Alvarez').click();
  await button('Edit time card').click();
  const [, worker] = onEditCard.mock.calls[0]!;
  expect(worker).toMatchObject({ LastName: 'Alvarez' });
});
