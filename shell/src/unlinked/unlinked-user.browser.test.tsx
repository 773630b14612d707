import { type AccessReply, UserAccessService } from '@vandrel/company/user-access';
import { ErrorHandler } from '@vandrel/framework/error-displays';
import { draw } from '@vandrel/framework/fixtures';
import { inject, provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { Logger } from '@vandrel/framework/logger';
import { ToastFactory } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper } from '@vandrel/framework/user';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { en } from './texts/en';
import { UnlinkedUserComponent } from './unlinked-user';

const text = (key: string) => en[`qel.core.unlinkedState.requestAccess.${key}` as keyof typeof en];
const requestAccess = vi.fn<(...asked: unknown[]) => Promise<AccessReply>>();
const toast = vi.fn();
const fired: [string, Record<string, unknown>][] = [];
const field = (name: string) => document.querySelector<HTMLInputElement>(`[name=${name}]`)!;
const send = () => userEvent.click([...document.querySelectorAll('zrt-button')].at(-1)!);
const submits = () =>
  fired.filter(([name]) => name === 'Link Company: Submit').map(([, record]) => record);

beforeEach(async () => {
  fired.length = 0;
  toast.mockReset();
  requestAccess.mockReset().mockResolvedValue({ changeRequestId: 'CR-7' });
  vi.spyOn(Tracker.events, 'fire').mockImplementation(
    (name, record = {}) => void fired.push([name, record]),
  );
  Logger.get('vandrel.app.landing.shared.unlinkedUser').level = 'OFF';
  provide(UserAccessService, { requestAccess });
  provide(ToastFactory, { showSimpleToast: toast });
  UserInfoHelper.helper = new UserInfoHelper({ guid: 'g7', ldapType: 'EXTERNAL' } as never);
  inject(LocaleService).addTranslationPath(async () => en);
  await inject(LocaleService).ready();
  const root = draw(<UnlinkedUserComponent />);
  await vi.waitFor(() => expect(field('message').value).toBe(text('message')));
  return () => root.unmount();
});

test('A company access request needs a valid company ID, and the form is cleared after it is sent', async () => {
  expect(document.activeElement?.id).toBe('main-content');
  await userEvent.type(field('companyId'), '0071 ABCD');
  await userEvent.tab();
  await vi.waitFor(() =>
    expect(document.querySelector('zrt-form-error')?.textContent).toBe(text('companyIdValidation')),
  );
  await send();
  expect(requestAccess).not.toHaveBeenCalled();
  expect(document.activeElement).toBe(field('companyId'));
  await userEvent.fill(field('companyId'), '0071 4482');
  await userEvent.type(field('message'), ' Thanks!');
  await send();
  // The user gets no email about it.
  await expect
    .poll(() => toast.mock.lastCall?.[0])
    .toBe('Your request has been sent. Once it’s approved, sign in again to see your company.');
  expect(requestAccess).toHaveBeenCalledExactlyOnceWith({
    companyId: '00714482',
    guid: 'g7',
    message: `${text('message')} Thanks!`,
    ldapType: 'EXTERNAL',
  });
  expect(field('companyId').value).toBe('');
  expect(field('message').value).toEqual(text('message'));
  expect(submits()).toEqual([
    expect.objectContaining({
      dimension33: 'Success',
      dimension127: ' Requesting Access to: 0071 4482',
      dimension152: 'CR-7',
      dimension172: 'Yes',
    }),
  ]);
  await userEvent.type(field('companyId'), '1');
  expect(fired.filter(([name]) => name === 'Link Company: Initiate')).toHaveLength(1);
});

test.each([
  ['USR_REM_102', 'invalidCompanyTitle', 'zrt-form-error'],
  ['USR_REM_104', 'alreadyLinkedMessage', 'zrt-form-error'],
  ['USR_REM_106', 'alreadyRequestedMessage', 'zrt-form-error'],
  ['USR_REM_107', 'onboardingErrorMessage', 'zrt-notification'],
])(
  'The error %s is explained in its place until the user enters another company',
  async (responseCode, key, place) => {
    requestAccess.mockResolvedValue({ responseCode });
    await userEvent.type(field('companyId'), '00714482{Enter}');
    await vi.waitFor(() => expect(document.querySelector(place)?.textContent).toContain(text(key)));
    expect(field('companyId').ariaInvalid).toBe(String(place === 'zrt-form-error'));
    expect(submits()).toMatchObject([
      { dimension33: 'Fail', dimension70: text(key), dimension152: '', dimension172: 'No' },
    ]);
    await userEvent.type(field('companyId'), '{Backspace}3');
    expect(document.querySelector(place)).toBeNull();
  },
);

test.each([
  [
    'a response with an unknown code',
    async () => ({ responseCode: 'constructor' }),
    'Your request wasn’t sent.',
  ],
  ['a lost connection', () => Promise.reject(new Error('Offline')), text('inDoubt')],
])(
  'After %s, an error appears above the form, and the entries are kept',
  async (_, answer, said) => {
    requestAccess.mockImplementation(answer);
    await userEvent.type(field('companyId'), '00714482');
    await send();
    await expect.poll(() => document.querySelector('[role=alert]')?.textContent).toContain(said);
    expect(field('companyId').value).toBe('00714482');
    expect(submits()).toMatchObject([
      { dimension33: 'Fail', dimension70: 'Error Submitting Link Request.' },
    ]);
    requestAccess.mockResolvedValue({});
    await send();
    await expect.poll(() => toast).toHaveBeenCalled();
    expect(inject(ErrorHandler).displays.has('requestAccessError')).toBe(true);
    expect(document.querySelector('[role=alert]')).toBeNull();
  },
);
