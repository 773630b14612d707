export interface PhoneAccount {
  username: string;
  /** The username of the person whose portal opens. */
  person: string;
  about: string;
  /** The code with which the sign-in is always refused. */
  refusal?: number;
  question?: { text: string; answer: string };
  /**
   * The phone numbers to which codes are sent. If missing, codes are only needed if the check of
   * the phone fails. They are then sent to the person's own number.
   */
  phones?: readonly string[];
  mayNotBeRemembered?: boolean;
  isBeingReset?: boolean;
  /** The check of the phone never finishes. */
  isNeverJudged?: boolean;
}

export const samplePhoneNumber = '555-0142';
const securityQuestion = { text: 'What was the name of your first pet?', answer: 'Biscuit' };

const refusals: [code: number, about: string][] = [
  [1301, 'a reset of the account is in progress'],
  [2001, 'name or password is wrong'],
  [2002, 'locked'],
  [2003, 'the password has to be reset'],
  [2007, 'has no second factor'],
  [2013, 'not registered'],
  [2014, 'has to be corrected on the website'],
  [4004, 'has been given new credentials'],
  [9999, 'the service cannot be reached'],
  [1234, 'a code that nobody knows'],
];

/** Accounts that can only be used on a phone. */
export const phoneAccounts: readonly PhoneAccount[] = [
  {
    username: 'phone-code',
    person: 'employee',
    phones: [samplePhoneNumber],
    about: 'Marisol, with a code to her one phone',
  },
  {
    username: 'phone-two',
    person: 'admin',
    phones: [samplePhoneNumber, '555-0187'],
    about: 'Nora, with a code to one of two phones',
  },
  {
    username: 'phone-question',
    person: 'colleague',
    question: securityQuestion,
    about: `Luca, with a question: ${securityQuestion.text} ${securityQuestion.answer}`,
  },
  {
    username: 'phone-level3',
    person: 'supervisor',
    phones: [samplePhoneNumber],
    mayNotBeRemembered: true,
    about: 'Tove, of security level three: a code each time',
  },
  {
    username: 'phone-reset',
    person: 'bookkeeper',
    phones: [samplePhoneNumber],
    isBeingReset: true,
    about: 'Adaeze, whose reset shows after the code',
  },
  {
    username: 'phone-flagged',
    person: 'bookkeeper',
    isBeingReset: true,
    about: 'the same, but it shows immediately',
  },
  {
    username: 'phone-silent',
    person: 'cbennett',
    isNeverJudged: true,
    about: 'Cole, whose phone is never judged: ten seconds, then a code',
  },
  ...refusals.map(([refusal, about]) => ({
    username: `phone-${refusal}`,
    person: 'employee',
    refusal,
    about: `refused: ${about}`,
  })),
];
