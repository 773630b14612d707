import { expect, onTestFinished, test } from 'vitest';
import { signIn } from '../for-tests/for-tests';
import { openClassic } from './classic';

test.each(['http://classic.example/time', 'javascript:alert(1)'])(
  'The classic time application isn’t opened at the unsafe address %s',
  async (address) => {
    const { company, fetch } = signIn('group', 'A10140');
    const answer = fetch.getMockImplementation()!;
    fetch.mockImplementation(async (asked, init) =>
      `${asked}`.includes('GET_TIME_URL') ? Response.json(address) : answer(asked, init),
    );
    const frame = document.body.appendChild(
      Object.assign(document.createElement('iframe'), { name: 'classic' }),
    );
    onTestFinished(() => frame.remove());
    await expect(openClassic(frame, 'REPORTS', company, 'LOAD')).rejects.toMatchObject({
      name: 'UnsafeAddressError',
    });
    expect(frame.contentWindow!.location.href).toBe('about:blank');
  },
);
