import type { PhoneLoginKey } from './texts/en';

export interface Refusal {
  text: PhoneLoginKey;
  /** The user may only have mistyped something. */
  keepsUsername?: boolean;
  /** The phone says it in a dialog of its own. */
  isDialog?: boolean;
}

const refusals: readonly [codes: readonly string[], refusal: Refusal][] = [
  [['1301'], { text: 'login.phone.resetInProgress' }],
  [['2000', '2001', '2011', '4003'], { text: 'login.phone.badUserPass', keepsUsername: true }],
  [['2002', '2004', '2005', '2006', '2017', '2018', '2021'], { text: 'login.phone.locked' }],
  [['2003'], { text: 'login.phone.passwordReset' }],
  [['2007', '2013'], { text: 'login.phone.resetFirst', isDialog: true }],
  [['2014', '2023'], { text: 'login.phone.selfHealing' }],
  [['4004'], { text: 'login.phone.reissued' }],
];

/** Of every code that nobody knows, and of services that cannot be reached. */
export const trouble: Refusal = { text: 'login.phone.trouble', keepsUsername: true };
/** For a failure without a code. */
export const noCode = '9999';

export const refusalOf = (code: string): Refusal => refusals.find(([codes]) => codes.includes(code))?.[1] ?? trouble;
/** The account has to be reset in a browser first. */
export const resetFirst = refusalOf('2013');
