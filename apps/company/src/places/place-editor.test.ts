import { type PlaceWorker, placeService } from '@vandrel/company/places';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { PlaceEditor, placesOf, UnrecognizedAddressError } from './place-editor';
import { formOf, placeIn } from './place-form';

test('A location that is stored while its address is being checked is updated, not added again', async () => {
  const editor = new PlaceEditor({ caid: 'A1' } as ClientSelectionItem);
  const form = formOf({
    locationName: 'Riverside',
    address: { addressLine1: '8 Canal', city: 'Covington', countryCodeISO: 'US' },
  });
  const companyLocation = { primaryId: { entityKey: 'L1' }, locationName: 'Riverside' };
  const normalizedAddress = { addressLine1: '8 Canal St' };
  vi.spyOn(placeService, 'places').mockResolvedValue([]);
  vi.spyOn(placeService, 'save').mockResolvedValue({
    companyLocation,
    addressCleanseInfo: { invalidAddress: false, normalizedAddress },
  });
  const change = vi.spyOn(placeService, 'change').mockResolvedValue({ companyLocation });
  const error = await editor.save(form).catch((reason) => reason);
  expect(error).toBeInstanceOf(UnrecognizedAddressError);
  editor.answer(error, normalizedAddress);
  await editor.save(form);
  expect(placeService.save).toHaveBeenCalledOnce();
  expect(change.mock.lastCall).toMatchObject([
    { locationId: 'L1' },
    { companyLocation: { address: normalizedAddress }, skipAddressCleanse: true },
  ]);
});

test('A phone number keeps its extension', () => {
  const sentPhone = (phone: string) =>
    placeIn(formOf({ phone, startDate: CalendarDate.of('2019-01-01') })).phone;
  expect(sentPhone('(859) 555-0110 ext. 12')).toBe('(859) 555-0110 ext. 12');
  expect(sentPhone('+1 (859) 555-0110')).toBe('8595550110');
});

test('An employee deselected after a lost response goes back to the previous location', async () => {
  const { user, loseNextAnswer } = signInToSandbox('admin');
  const company = user.clients.find(({ caid }) => caid === 'A10071')!;
  const [place] = await placesOf(company);
  const placeId = place!.primaryId.entityKey;
  const allWorkers = () => placeService.workers({ caid: company.caid });
  const placeOf = async (worker: PlaceWorker) => {
    const workers = await allWorkers();
    return workers.find(({ workerId }) => workerId === worker.workerId)!.locationId;
  };
  const workersElsewhere = (await allWorkers()).filter(
    ({ locationId }) => locationId && locationId !== placeId,
  );
  const [selected, deselected] = workersElsewhere as [PlaceWorker, PlaceWorker];
  const editor = new PlaceEditor(company);
  editor.presentPlace = place;

  loseNextAnswer(`${placeId}/workers`, 504);
  const bothWorkers = [selected, deselected];
  await expect(editor.save({ ...formOf(place!), workers: bothWorkers })).rejects.toThrow();
  await editor.save({ ...formOf(place!), workers: [selected] }, bothWorkers);

  expect(await placeOf(selected)).toBe(placeId);
  expect(await placeOf(deselected)).toBe(deselected.locationId);
});

test('An employee who is moved twice works at the second location, even if the first save is slow', async () => {
  const { user, conditions } = signInToSandbox('admin');
  const company = user.clients.find(({ caid }) => caid === 'A10071')!;
  const [first, second] = await placesOf(company);
  const [worker] = await placeService.workers({ caid: company.caid });
  conditions.add({ address: `/locations/${first!.primaryId.entityKey}`, delay: 300, times: 1 });
  const move = (place: typeof first) => {
    const editor = new PlaceEditor(company);
    editor.presentPlace = place;
    return editor.save({ ...formOf(place!), workers: [worker!] });
  };
  await Promise.all([move(first), move(second)]);
  const present = await placeService.workers({ caid: company.caid });
  expect(present.find(({ workerId }) => workerId === worker!.workerId)?.locationId).toBe(
    second!.primaryId.entityKey,
  );
});
