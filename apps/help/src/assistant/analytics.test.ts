import { provide } from '@vandrel/framework/injector';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper } from '@vandrel/framework/user';
import { beforeEach, expect, test, vi } from 'vitest';
import { Conversation } from '../conversation/conversation';
import { QuonBotGoogleAnalyticsService } from './analytics';

function createService({ isSwitchedOn = true } = {}) {
  provide(FeatureSwitchService, { isActive: () => isSwitchedOn });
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
  const service = createService();
  service.setLoadedLoginLitePage(address);
  expect(service.loadedLoginLitePage).toBe(name);
});

test.each([
  {
    address: 'https://a.example/signup.do',
    referrer: '',
    expected: [
      {
        eventLabel: 'Open From Registration',
        eventCategory: 'Sign Up: Event',
        dimension05: 'HLP:0029:20200304',
      },
      {
        eventLabel: 'Open From Registration',
        eventCategory: 'Help',
        dimension05: 'HLP:0030:20200304',
      },
    ],
  },
  {
    address: 'https://a.example/userlogin.do',
    referrer: 'partner',
    expected: [
      {
        eventLabel: 'Open From External Source',
        eventCategory: 'Help',
        dimension05: 'HLP:0049:20200824',
      },
    ],
  },
])(
  'Analytics reports a chat opened at $address from the referrer "$referrer"',
  ({ address, referrer, expected }) => {
    const fire = vi.spyOn(Tracker.events, 'fire');
    createService().trackChatOpened(address, referrer);
    const records = fire.mock.calls.map(([, record]) => record);
    expect(records).toMatchObject(expected);

    fire.mockClear();
    createService({ isSwitchedOn: false }).trackChatOpened(address, referrer);
    expect(fire).not.toHaveBeenCalled();
  },
);

test('Analytics never reports codes, ID numbers or passwords that a user types', () => {
  const fire = vi.spyOn(Tracker.events, 'fire');
  createService().trackUserSubmitInput('I am 987-65-2300, and Sunflower7 is refused', 0, false);
  expect(fire.mock.calls[0]![1]).toMatchObject({
    eventLabel: 'Alphanumeric',
    dimension184: 'I am # and # is refused',
  });
});
