import { expect, test, vi } from 'vitest';
import { post, restService } from '../rest-service/rest-service';
import { checkFiles, type UploadLimits, uploadFault } from './upload';

const file = (name: string, megabytes: number) =>
  new File([new Uint8Array(megabytes * 1024 * 1024)], name);

const one = file('a.PDF', 1);
const two = file('b.png', 2);
const program = file('a.exe', 1);
const nothing = file('b.pdf', 0);
const large = file('c.pdf', 2.5);
const single = { accept: '.pdf,image/*', maxSizeMb: 2 };
test.each<[what: string, picked: File[], present: File[], limits: UploadLimits, faults: string[]]>([
  [
    'only what cannot be used',
    [one, program, nothing, large],
    [],
    { ...single, maxCount: 1 },
    ['wrongKind', 'empty', 'tooLarge'],
  ],
  [
    'all of too many',
    [one, two, program],
    [two],
    { ...single, maxCount: 2 },
    ['tooMany', 'tooMany', 'wrongKind'],
  ],
  ['all that is too much together', [one, two], [two], { maxTotalMb: 4.5 }, ['tooMuch', 'tooMuch']],
  [
    'all that is too many and too much',
    [one, two],
    [two],
    { maxTotalMb: 4.5, maxCount: 2 },
    ['tooMany', 'tooMuch', 'tooMany', 'tooMuch'],
  ],
  ['nothing that just fits', [one, two], [two], { maxTotalMb: 5, maxCount: 3 }, []],
  ['nothing without limits', [program, large], [], {}, []],
])('Of the chosen files, %s is rejected', (_what, picked, present, limits, faults) => {
  expect([...checkFiles(picked, limits, present).values()].flat()).toEqual(faults);
});

test.each([
  [422, { 'X-Virus-Id': 'W32' }, 'infected'],
  [424, { 'X-Virus-Scan': 'failed' }, 'notChecked'],
  [413, {}, 'tooLarge'],
  [500, {}, undefined],
])('An upload response %s with the headers %j means: %s', async (status, headers, fault) => {
  vi.stubGlobal('fetch', async () => new Response('{}', { status, headers: headers }));
  const service = restService('none', { send: post<void, FormData>()('/files') });
  const error = await service.send({}, new FormData()).catch((reason) => reason);
  expect(uploadFault(error)).toBe(fault);
});
