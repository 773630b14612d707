import { provide } from '@vandrel/framework/injector';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper } from '@vandrel/framework/user';
import { beforeEach, expect, test, vi } from 'vitest';
import { Conversation } from '../conversation/conversation';
import { QuonBotGoogleAnalyticsService } from './analytics';

function serviceWith(isActive: boolean) {
  provide(FeatureSwitchService, { isActive: () => isActive });
  provide(Conversation, { conversationId: 'c' });
  return new QuonBotGoogleAnalyticsService();
}
// Removes the user that another test may have left behind.
beforeEach(() => void Object.assign(UserInfoHelper, { helper: undefined }));

test.each([
  ['https://a.example/signup.do?next=userlogin.do', 'Login: Username'],
  ['https://a.example/emailVerification', 'Registration: Email Verification'],
  ['https://a.example/reset?code=123456#pin', 'Unknown: https://a.example/reset'],
])('Analytics reports the sign-in page at %s by its name', (address, name) => {
  const service = serviceWith(true);
  service.setLoadedLoginLitePage(address);
  expect(service.loadedLoginLitePage).toBe(name);
});

test.each([
  [
    'https://a.example/signup.do',
    '',
    [
      ['Open From Registration', 'Sign Up: Event', 'HLP:0029:20200304'],
      ['Open From Registration', 'Help', 'HLP:0030:20200304'],
    ],
  ],
  [
    'https://a.example/userlogin.do',
    'partner',
    [['Open From External Source', 'Help', 'HLP:0049:20200824']],
  ],
])(
  'Analytics reports a chat opened at %s from the referrer "%s"',
  (address, referrer, expected) => {
    const fire = vi.spyOn(Tracker.events, 'fire');
    serviceWith(true).trackChatOpened(address, referrer);
    expect(
      fire.mock.calls.map(([, record = {}]) => [
        record['eventLabel'],
        record['eventCategory'],
        record['dimension05'],
      ]),
    ).toEqual(expected);
    fire.mockClear();
    serviceWith(false).trackChatOpened(address, referrer);
    expect(fire).not.toHaveBeenCalled();
  },
);

test('Analytics never reports codes, ID numbers or passwords that a user types', () => {
  const fire = vi.spyOn(Tracker.events, 'fire');
  serviceWith(true).trackUserSubmitInput('I am 987-65-2300, and Sunflower7 is refused', 0, false);
  expect(fire.mock.calls[0]![1]).toMatchObject({
    eventLabel: 'Alphanumeric',
    dimension184: 'I am # and # is refused',
  });
});
