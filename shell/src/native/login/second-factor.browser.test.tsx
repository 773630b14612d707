import { draw } from '@vandrel/framework/fixtures';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { SecondFactor } from './second-factor';
import { SecondFactorCard } from './second-factor-card';
import { phoneLoginTexts } from './texts/texts';

test('A verification code expires after five minutes, and requesting a new one restarts the time', async () => {
  await inject(LocaleService).ready([phoneLoginTexts]);
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] });
  let status = 200;
  const fetch = vi.fn(async (_address: string, _sent: RequestInit) =>
    Response.json(status === 200 ? { action: 'VERIFY_OTP' } : { errorCode: 9999 }, { status }),
  );
  vi.stubGlobal('fetch', fetch);
  const factor = new SecondFactor(
    { action: 'VERIFY_OTP', phones: { primaryPhone: '0142' } },
    'nora',
    vi.fn(),
  );
  draw(<SecondFactorCard factor={factor} onCancel={() => undefined} />);
  const shows = (text: string) => expect.element(page.getByText(text)).toBeVisible();
  const canGoOn = () =>
    document.querySelector('form > zrt-button:last-child')!.ariaDisabled !== 'true';

  await shows('expires in 5:00');
  await page.getByLabelText('Verification code').fill('123 456');
  // For a wrong code, the service only asks for the code again.
  await page.getByText('Continue', { exact: true }).click();
  await shows('isn’t right');
  expect(JSON.parse(fetch.mock.lastCall![1].body as string).otp).toBe('123456');
  vi.advanceTimersByTime(269_000);
  await shows('expires in 0:31');
  expect(document.querySelector('.timer-warning-color')).toBeNull();
  vi.advanceTimersByTime(1000);
  await shows('expires in 0:30');
  expect(document.querySelector('.timer-warning-color') !== null).toBe(true);
  expect(canGoOn()).toBe(true);
  vi.advanceTimersByTime(30_000);
  await shows('has expired');
  expect(canGoOn()).toBe(false);

  await page.getByText('Send new code').click();
  await shows('expires in 5:00');
  // If the code couldn't be sent, there is no countdown.
  status = 503;
  vi.advanceTimersByTime(300_000);
  await page.getByText('Send new code').click();
  await shows('couldn’t reach');
  await shows('has expired');

  // The service gets the next code, but its response is lost. A code can be used only once.
  status = 200;
  await page.getByText('Send new code').click();
  await page.getByLabelText('Verification code').fill('654321');
  status = 503;
  await page.getByText('Continue', { exact: true }).click();
  await shows('couldn’t reach');
  status = 200;
  await page.getByText('Continue', { exact: true }).click();
  await shows('may already have been used');
  await shows('Send new code');
});
