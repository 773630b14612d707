import { inject } from '@vandrel/framework/injector';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { Tracker } from '@vandrel/framework/tracking';
import { quon } from '@vandrel/quon/quon';
import { currentUserGuid } from '../conversation/asker';
import { Conversation } from '../conversation/conversation';

/** The names of the sign-in pages, by a part of their address. The first match counts. */
const loginPages = [
  ['userlogin.do', 'Login: Username'],
  ['userPassword.do', 'Login: Password'],
  ['/validateOTP', 'Login: Pin'],
  ['/validateSecQuestion', 'Login: Security Question'],
  ['forgotCredentials.do', 'Login: Forgot Credentials'],
  ['/securityInfo', 'Registration: Security Information'],
  ['/securityLevel', 'Registration: Security Level'],
  ['/accountInfo', 'Registration: Account Information'],
  ['/emailVerification', 'Registration: Email Verification'],
  ['signup.do', 'Registration: Personal Information'],
] as const;

const notAvailable = (...dimensions: readonly number[]) =>
  Object.fromEntries(dimensions.map((number) => [`dimension${number}`, 'N/A']));

const kindOf = (typed: string) => {
  if (/^\p{L}+$/u.test(typed)) return 'Alpha Only';
  return /^\d+$/.test(typed) ? 'Numeric Only' : 'Alphanumeric';
};

/**
 * Removes words with digits. Users who can't sign in often type codes, identity numbers and
 * passwords into the chat.
 */
const withoutFigures = (typed: string) => typed.replace(/\S*\d\S*/g, '#');

/** What the assistant on the sign-in pages sends to analytics. */
export class QuonBotGoogleAnalyticsService {
  static readonly registeredName = 'QuonBotGoogleAnalyticsService';
  private readonly conversation = inject(Conversation);
  loadedLoginLitePage = '';

  setLoadedLoginLitePage(address: string): void {
    const [, known] = loginPages.find(([part]) => address.includes(part)) ?? [];
    // The part behind the path is left out, because it can contain a one-time code.
    this.loadedLoginLitePage = known ?? `Unknown: ${address.replace(/[?#].*/s, '')}`;
  }

  private get category() {
    return this.loadedLoginLitePage.split(':')[0]!;
  }

  trackChatOpened(address: string, referrer = ''): void {
    this.setLoadedLoginLitePage(address);
    const { category } = this;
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
      const isLogin = category === 'Login';
      const eventCategory = `${category === 'Registration' ? 'Sign Up' : category}: Event`;
      const first = {
        eventCategory,
        dimension05: isLogin ? 'HLP:0031:20200304' : 'HLP:0029:20200304',
      };
      const second = { dimension05: isLogin ? 'HLP:0032:20200304' : 'HLP:0030:20200304' };
      for (const extra of [first, second])
        this.fireEvent(action, `Open From ${category}`, { dimension34: 'FAB', ...extra });
    }
  }

  trackUserSubmitInput(typed: string, suggestions: number, isSuggested: boolean): void {
    this.fireEvent('Search Help Content', kindOf(typed), {
      dimension05: 'HLP:0005:20190814',
      dimension65: suggestions,
      dimension122: `Search / Filter Present: ${suggestions > 0 ? 'Yes' : 'No'}`,
      dimension127: isSuggested ? 'Suggested Search' : 'Custom Search',
      dimension184: withoutFigures(typed),
      dimension185: 'Post-Login Quon Assistant',
    });
  }

  fireEvent(action: string, label: string, extra: Record<string, unknown> = {}): void {
    if (!isSwitchedOn('LOGIN_ASSISTANT_ANALYTICS_TOGGLE')) return;
    Tracker.events.fire(action, {
      ...(currentUserGuid() ? this.ofUser(label) : this.ofVisitor(action, label)),
      ...extra,
    });
  }

  private ofUser(label: string) {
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

  private ofVisitor(eventAction: string, eventLabel: string) {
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
