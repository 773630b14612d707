import { expect, onTestFinished, test } from 'vitest';
import { signIn } from '../for-tests/for-tests';
import { openClassic } from './classic';

test.each(['http://classic.example/time', 'javascript:alert(1)'])(
  'The classic time application isn’t opened at the unsafe address %s',
  async (address) => {
    const { company, fetch } = signIn('group', 'A10140');
    const sampleAnswer = fetch.getMockImplementation()!;
    fetch.mockImplementation(async (url, init) =>
      `${url}`.includes('GET_TIME_URL') ? Response.json(address) : sampleAnswer(url, init),
    );
    const frame = document.body.appendChild(document.createElement('iframe'));
    frame.name = 'classic';
    onTestFinished(() => frame.remove());
    await expect(openClassic(frame, 'REPORTS', company, 'LOAD')).rejects.toMatchObject({
      name: 'UnsafeAddressError',
    });
    expect(frame.contentWindow!.location.href).toBe('about:blank');
  },
);
