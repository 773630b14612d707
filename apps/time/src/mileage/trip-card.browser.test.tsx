import { provide } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { nothingChosen } from '@vandrel/time/labor-levels';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';
import { TripCard } from './trip-card';

const bakery = { latitude: 39.957, longitude: -82.999 };
const mill = { latitude: 40.099, longitude: -83.114 };
const yard = { latitude: 39.881, longitude: -83.093 };
const figure = (text: string) =>
  page.getByRole('definition').getByText(text, { exact: true }).first();

/**
 * The location of the phone and its accuracy. Undefined if the user has turned off the location
 * service.
 */
let phoneLocation: { latitude: number; longitude: number; accuracy?: number } | undefined;
beforeEach(() => {
  phoneLocation = bakery;
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((give, refuse) => {
    if (phoneLocation) give({ coords: { accuracy: 10, ...phoneLocation } } as GeolocationPosition);
    else refuse!({ code: 1, PERMISSION_DENIED: 1 } as GeolocationPositionError);
  });
  vi.spyOn(navigator.permissions, 'query').mockImplementation(
    async () => new EventTarget() as PermissionStatus,
  );
  const storedItems = new Map<string, unknown>();
  provide(LocalStorage, {
    get: (key) => storedItems.get(key),
    set: (key, value) => void storedItems.set(key, value),
  } as LocalStorage);
});

async function openTrip() {
  const Card = () => <TripCard account={timeAccount()} />;
  const visitor = await openApplication(
    { ...manifest, applications: { TAHTML_EMP: screen(async () => Card) } },
    'TAHTML_EMP',
    'employee',
  );
  return {
    ...visitor,
    calls: (operation: string) => visitor.bodiesSentTo(`MILEAGECALCULATOR.${operation}`),
  };
}
/**
 * Waits until the button is active. After a tap, all buttons are blocked for a moment, so that a
 * double tap can't hit another button.
 */
async function tap(name: string) {
  await expect.element(button(name)).toBeVisible();
  for (const mark of ['aria-busy', 'aria-disabled'])
    await expect.element(button(name)).not.toHaveAttribute(mark);
  await button(name).click();
}

test('A stop added offline is saved later with its original location, and only once', async () => {
  const { calls, conditions, loseNextAnswer } = await openTrip();
  await userEvent.dblClick(button('Start trip'));
  // For keyboard users, the next button is in the same place as the last one.
  await expect.element(button('Add stop')).toHaveFocus();

  phoneLocation = mill;
  conditions.add({ address: '/maps-rem', status: 503, times: 1 });
  await tap('Add stop');
  await expect.element(page.getByText('This place isn’t saved yet')).toBeVisible();
  phoneLocation = yard;
  window.dispatchEvent(new Event('online'));
  await expect.element(figure('15.01')).toBeVisible();
  await expect.element(figure('88 Miller’s Lane, Dublin, OH 43017')).toBeVisible();

  loseNextAnswer('ADD_STOP');
  await tap('Add stop');
  await expect.element(figure('34.64')).toBeVisible();
  expect(calls('START_TRIP')).toHaveLength(1);
  expect(calls('ADD_STOP')).toHaveLength(2);
});

test('A stop that isn’t saved yet is never added to another trip', async () => {
  const { calls, conditions } = await openTrip();
  await tap('Start trip');
  await expect.element(button('Add stop')).toBeVisible();
  phoneLocation = mill;
  conditions.add({ address: '/maps-rem', status: 503, times: 1 });
  await tap('Add stop');
  await expect.element(page.getByText('This place isn’t saved yet')).toBeVisible();
  // The trip continues on another phone.
  const account = timeAccount();
  const { MileageCalculationDataID } = await account.record(
    'EMPLOYEE.MILEAGECALCULATOR.GET_TRIP_STATE',
    {},
  );
  await account.value('EMPLOYEE.MILEAGECALCULATOR.CANCEL_TRIP', { MileageCalculationDataID });
  const point = {
    Address: '40 Main Street',
    Latitude: 39.957,
    Longitude: -82.999,
    Accuracy: 10,
    Distance: 0,
    SourceType: 1,
  };
  await account.value('EMPLOYEE.MILEAGECALCULATOR.START_TRIP', point);
  await tap('Save now');
  await expect.element(page.getByText('its trip no longer exists')).toBeVisible();
  await expect.element(button('Add stop')).toBeVisible();
  expect(calls('ADD_STOP')).toEqual([]);
});

test('A trip that was started or submitted on another phone isn’t started or submitted again', async () => {
  const { calls } = await openTrip();
  await expect.element(button('Start trip')).toBeVisible();
  const account = timeAccount();
  const point = {
    Address: '88 Miller’s Lane, Dublin, OH 43017',
    Latitude: 40.099,
    Longitude: -83.114,
    Accuracy: 10,
    Distance: 0,
    SourceType: 1 as const,
  };
  const MileageCalculationDataID = await account.value(
    'EMPLOYEE.MILEAGECALCULATOR.START_TRIP',
    point,
  );
  await tap('Start trip');
  await expect.element(button('Add stop')).toBeVisible();
  expect(await account.record('EMPLOYEE.MILEAGECALCULATOR.GET_TRIP_STATE', {})).toMatchObject({
    MileageCalculationDataID,
  });

  phoneLocation = yard;
  await tap('End trip');
  await expect.element(button('Submit')).toBeVisible();
  const details = {
    ...nothingChosen,
    PayAdjustmentID: 1,
    Notes: '',
    MileageCalculationDataID: MileageCalculationDataID!,
  };
  await account.value('EMPLOYEE.MILEAGECALCULATOR.SUBMIT_TRIP', details);
  await button('Submit').click();
  await expect.element(button('Submit')).not.toBeInTheDocument();
  expect(calls('START_TRIP').length).toBe(1);
  expect(calls('SUBMIT_TRIP').length).toBe(1);
});

test('A trip with an unknown status can still be ended and submitted', async () => {
  const { alter, calls } = await openTrip();
  await tap('Start trip');
  await expect.element(button('Add stop')).toBeVisible();
  alter('GET_TRIP_STATE', (state) => Object.assign(state, { TripState: 9 }));
  phoneLocation = mill;
  await tap('End trip');
  await expect.poll(() => calls('END_TRIP')).toHaveLength(1);
  await tap('Review and submit');
  await button('Submit').click();
  await expect.poll(() => calls('SUBMIT_TRIP')).toHaveLength(1);
});

test('With location turned off, the trip card says so, and the trip can start once it is on', async () => {
  await openTrip();
  phoneLocation = undefined;
  await tap('Start trip');
  await expect.element(page.getByText('Location is off')).toBeVisible();
  phoneLocation = bakery;
  document.dispatchEvent(new Event('visibilitychange'));
  await tap('Start trip');
  await expect.element(button('End trip')).toBeVisible();
});

test('A stop with an inaccurate location is added only after the driver confirms it', async () => {
  const { calls } = await openTrip();
  await tap('Start trip');
  phoneLocation = { ...mill, accuracy: 101 };
  for (const answer of ['No', 'Yes']) {
    await tap('Add stop');
    await button(answer).click();
  }
  await expect.element(figure('15.01')).toBeVisible();
  phoneLocation = { ...yard, accuracy: 100 };
  await tap('Add stop');
  await expect.element(figure('34.64')).toBeVisible();
  expect(calls('ADD_STOP').map(({ Accuracy }) => Accuracy)).toEqual([101, 100]);
});

test('An ended trip is paid once, for the miles of its corrected route', async () => {
  const { calls, world, conditions, loseNextAnswer } = await openTrip();
  await tap('Start trip');
  phoneLocation = mill;
  await tap('End trip');
  await button('Edit').click();
  const end = page.getByRole('textbox', { name: 'End' });
  await end.fill('Miller');
  await button('Save').click();
  await expect.element(page.getByText('We couldn’t find “Miller” on the map')).toBeVisible();
  await end.fill('Yard 3');
  await page.getByRole('option', { name: 'Yard 3 <b>rear</b> & dock' }).click();
  // The change is saved, even if the route can't be loaded afterwards.
  conditions.add({ address: 'GET_ROUTE', status: 500, times: 1 });
  await button('Save').click();
  await expect.element(page.getByText('9.41 miles').first()).toBeVisible();

  loseNextAnswer('SUBMIT_TRIP');
  conditions.add({ address: 'GET_TRIP_STATE', delay: 500 });
  await button('Submit').click();
  await expect.element(button('Submit')).not.toBeInTheDocument();
  expect(button('Start new trip').query()).not.toBeNull();
  expect(calls('SUBMIT_TRIP')).toHaveLength(1);
  const day = new Intl.DateTimeFormat('sv', { timeZone: 'America/New_York' }).format(world.now());
  const range = { StartDate: `${day}T00:00:00`, EndDate: `${day}T00:00:00` };
  const value = await timeAccount().rows(
    'EMPLOYEE.PAYADJUSTMENTDATA.GET_PAY_ADJUSTMENT_DATA',
    range,
  );
  expect(value).toMatchObject([{ PayAdjustmentID: 1, Unit: 9.41, Amount: 6.82 }]);
});

test('A trip that lasts several days shows the date of its start and end', async () => {
  const { world } = await openTrip();
  await tap('Start trip');
  await expect.element(button('End trip')).toBeVisible();
  world.setClock('2026-12-28T08:00:00-05:00');
  phoneLocation = mill;
  await tap('End trip');
  await expect.element(page.getByText(/^Start · Thu, Dec 24, /)).toBeVisible();
  await expect.element(page.getByText(/^End · Mon, Dec 28, 8:00/)).toBeVisible();
});

test('A stop keeps its time if its address is changed and then restored', async () => {
  const { calls } = await openTrip();
  await tap('Start trip');
  phoneLocation = mill;
  await tap('Add stop');
  await expect.element(figure('15.01')).toBeVisible();
  await tap('End trip');
  await button('Edit').click();
  const stop = page.getByRole('textbox', { name: 'Stop 1' });
  await stop.fill('Yard');
  await stop.fill('88 Miller’s Lane, Dublin, OH 43017');
  await button('Remove End').click();
  await button('Save').click();
  await expect.poll(() => calls('UPDATE_ROUTE')).toHaveLength(1);
  expect(calls('UPDATE_ROUTE')[0].Route[1].Time).toMatch(/^2026-/);
});

test('Removing the end of a trip without stops makes it active again', async () => {
  await openTrip();
  await tap('Start trip');
  phoneLocation = mill;
  await tap('End trip');
  await button('Edit').click();
  await button('Remove End').click();
  await button('Save').click();
  await expect.element(button('End trip')).toBeVisible();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});
