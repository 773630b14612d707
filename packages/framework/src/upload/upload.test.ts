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
test.each<{
  title: string;
  picked: File[];
  present: File[];
  limits: UploadLimits;
  faults: string[];
}>([
  {
    title: 'every file that can’t be used',
    picked: [one, program, nothing, large],
    present: [],
    limits: { ...single, maxCount: 1 },
    faults: ['wrongKind', 'empty', 'tooLarge'],
  },
  {
    title: 'every file if there are too many',
    picked: [one, two, program],
    present: [two],
    limits: { ...single, maxCount: 2 },
    faults: ['tooMany', 'tooMany', 'wrongKind'],
  },
  {
    title: 'every file if they are too large together',
    picked: [one, two],
    present: [two],
    limits: { maxTotalMb: 4.5 },
    faults: ['tooMuch', 'tooMuch'],
  },
  {
    title: 'every file if they are too many and too large',
    picked: [one, two],
    present: [two],
    limits: { maxTotalMb: 4.5, maxCount: 2 },
    faults: ['tooMany', 'tooMuch', 'tooMany', 'tooMuch'],
  },
  {
    title: 'no file at the limits',
    picked: [one, two],
    present: [two],
    limits: { maxTotalMb: 5, maxCount: 3 },
    faults: [],
  },
  {
    title: 'no file without limits',
    picked: [program, large],
    present: [],
    limits: {},
    faults: [],
  },
])('Of the chosen files, $title is rejected', ({ picked, present, limits, faults }) => {
  expect([...checkFiles(picked, limits, present).values()].flat()).toEqual(faults);
});

test.each<{ status: number; headers: Record<string, string>; fault: string | undefined }>([
  { status: 422, headers: { 'X-Virus-Id': 'W32' }, fault: 'infected' },
  { status: 424, headers: { 'X-Virus-Scan': 'failed' }, fault: 'notChecked' },
  { status: 413, headers: {}, fault: 'tooLarge' },
  { status: 500, headers: {}, fault: undefined },
])(
  'An upload response $status with the headers $headers means: $fault',
  async ({ status, headers, fault }) => {
    vi.stubGlobal('fetch', async () => new Response('{}', { status, headers: headers }));
    const service = restService('none', { send: post<void, FormData>()('/files') });
    const error = await service.send({}, new FormData()).catch((reason) => reason);
    expect(uploadFault(error)).toBe(fault);
  },
);
