import { afterEach, expect, test, vi } from 'vitest';
import { post, restService } from '../rest-service/rest-service';
import { checkFiles, uploadFault } from './upload';

afterEach(() => void vi.unstubAllGlobals());

const file = (name: string, megabytes: number) => new File([new Uint8Array(megabytes * 1024 * 1024)], name);

test('files that go together are checked together; what is refused takes no place', () => {
  const [scan, program, nothing, large] = [file('a.PDF', 2), file('a.exe', 1), file('b.pdf', 0), file('c.pdf', 2.5)];
  const [second, third, last] = [file('d.png', 1), file('e.png', 1.5), file('f.png', 1)];
  const limits = { accept: '.pdf,image/*', maxCount: 3, maxSizeMb: 2, maxTotalMb: 4 };
  const faults = checkFiles([scan, program, nothing, large, second, third, last, file('g.png', 0.5)], limits);
  expect([...faults].map(([{ name }, fault]) => `${name}: ${fault}`)).toEqual([
    ...['a.exe: wrongKind', 'b.pdf: empty', 'c.pdf: tooLarge', 'e.png: tooMuch'],
    'g.png: tooMany',
  ]);
  expect(checkFiles([program, large], {}).size).toBe(0);
});

test.each([
  [422, { 'X-Virus-Id': 'W32' }, 'infected'],
  [424, { 'X-Virus-Scan': 'failed' }, 'notChecked'],
  [413, {}, 'tooLarge'],
  [500, {}, undefined],
])('an answer %s with %j: %s', async (status, headers, fault) => {
  vi.stubGlobal('fetch', async () => new Response('{}', { status, headers: headers as HeadersInit }));
  const service = restService('none', { send: post<void, FormData>()('/files') });
  const error = await service.send({}, new FormData()).catch((reason) => reason);
  expect(uploadFault(error)).toBe(fault);
});
