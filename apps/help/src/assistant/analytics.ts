import { inject } from '@vandrel/framework/injector';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { Tracker } from '@vandrel/framework/tracking';
import { quon } from '@vandrel/quon/quon';
import { currentUserGuid } from '../conversation/asker';
import { Conversation } from '../conversation/conversation';

/** The names of the sign-in pages, by a part of their address. The first match counts. */
const loginPages = [
  { addressPart: 'userlogin.do', name: 'Login: Username' },
  { addressPart: 'userPassword.do', name: 'Login: Password' },
  { addressPart: '/validateOTP', name: 'Login: Pin' },
  { addressPart: '/validateSecQuestion', name: 'Login: Security Question' },
  { addressPart: 'forgotCredentials.do', name: 'Login: Forgot Credentials' },
  { addressPart: '/securityInfo', name: 'Registration: Security Information' },
  { addressPart: '/securityLevel', name: 'Registration: Security Level' },
  { addressPart: '/accountInfo', name: 'Registration: Account Information' },
  { addressPart: '/emailVerification', name: 'Registration: Email Verification' },
  { addressPart: 'signup.do', name: 'Registration: Personal Information' },
] as const;

const notAvailable = (...dimensionNumbers: readonly number[]) =>
  Object.fromEntries(dimensionNumbers.map((number) => [`dimension${number}`, 'N/A']));

const characterKindOf = (typed: string) => {
  if (/^\p{L}+$/u.test(typed)) return 'Alpha Only';
  return /^\d+$/.test(typed) ? 'Numeric Only' : 'Alphanumeric';
};

/**
 * Removes words with digits. Users who can't sign in often type codes, identity numbers and
 * passwords into the chat.
 */
const withoutNumbers = (typed: string) => typed.replace(/\S*\d\S*/g, '#');

/** What the assistant on the sign-in pages sends to analytics. */
export class QuonBotGoogleAnalyticsService {
  static readonly registeredName = 'QuonBotGoogleAnalyticsService';
  private readonly conversation = inject(Conversation);
  loadedLoginLitePage = '';

  setLoadedLoginLitePage(address: string): void {
    const page = loginPages.find(({ addressPart }) => address.includes(addressPart));
    // The part behind the path is left out, because it can contain a one-time code.
    this.loadedLoginLitePage = page?.name ?? `Unknown: ${address.replace(/[?#].*/s, '')}`;
  }

  private get category() {
    return this.loadedLoginLitePage.split(':')[0]!;
  }

  trackChatOpened(address: string, referrer = ''): void {
    this.setLoadedLoginLitePage(address);
    const action = 'Open Help Bulldozer';
    if (referrer === 'vandrelDotCom') {
      this.fireEvent(action, 'Open From Vandrel.com', {
        dimension05: 'HLP:0049:20200824',
        dimension185: 'Vandrel.com',
      });
    } else if (referrer) {
      this.fireEvent(action, 'Open From External Source', {
        dimension05: 'HLP:0049:20200824',
        dimension185: referrer,
      });
    } else {
      const { category } = this;
      const label = `Open From ${category}`;
      const isLogin = category === 'Login';
      // Two events are expected: one for the sign-in page, and one for help.
      this.fireEvent(action, label, {
        dimension34: 'FAB',
        eventCategory: `${category === 'Registration' ? 'Sign Up' : category}: Event`,
        dimension05: isLogin ? 'HLP:0031:20200304' : 'HLP:0029:20200304',
      });
      this.fireEvent(action, label, {
        dimension34: 'FAB',
        dimension05: isLogin ? 'HLP:0032:20200304' : 'HLP:0030:20200304',
      });
    }
  }

  trackUserSubmitInput(typed: string, suggestionCount: number, isSuggested: boolean): void {
    this.fireEvent('Search Help Content', characterKindOf(typed), {
      dimension05: 'HLP:0005:20190814',
      dimension65: suggestionCount,
      dimension122: `Search / Filter Present: ${suggestionCount > 0 ? 'Yes' : 'No'}`,
      dimension127: isSuggested ? 'Suggested Search' : 'Custom Search',
      dimension184: withoutNumbers(typed),
      dimension185: 'Post-Login Quon Assistant',
    });
  }

  fireEvent(action: string, label: string, extra: Record<string, unknown> = {}): void {
    if (!isSwitchedOn('LOGIN_ASSISTANT_ANALYTICS_TOGGLE')) return;
    const record = currentUserGuid() ? this.userRecord(label) : this.visitorRecord(action, label);
    Tracker.events.fire(action, { ...record, ...extra });
  }

  private userRecord(label: string) {
    const { getDimension, getMetric, getContext } = Tracker.static;
    const company = getDimension('Company');
    const companyCount = getDimension('Company Count');
    return {
      category: 'Help',
      label,
      dimension31: `Help, ${quon.api.makeFriendly(getContext('app'))}`,
      dimension32: 'Help: Help Bulldozer: Quon Assistant',
      dimension107: 'Quon Assistant',
      dimension117: company,
      dimension140: company,
      dimension178: company,
      dimension141: getDimension('Client Type'),
      dimension153: companyCount,
      dimension179: companyCount,
      dimension177: getMetric('page', 'Client Count'),
      ...notAvailable(170, 192),
    };
  }

  private visitorRecord(eventAction: string, eventLabel: string) {
    return {
      hitType: 'event',
      eventCategory: 'Help',
      eventAction,
      eventLabel,
      dimension31: `Help, ${this.category}`,
      dimension32: this.loadedLoginLitePage,
      dimension92: 'Help: Help Bulldozer: Login Assistant',
      dimension107: 'Login Assistant',
      dimension152: this.conversation.conversationId,
      ...notAvailable(117, 140, 141, 153, 170, 177, 178, 179, 192),
    };
  }
}
