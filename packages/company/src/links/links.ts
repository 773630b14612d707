import {
  done,
  idsAsStrings,
  mapAnswer,
  optionalRecord,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { del, get, post, restService } from '@vandrel/framework/rest-service';

/**
 * The link between a company's record of a person and a user of the portal. The user has to confirm
 * that both are the same person.
 */
export interface CompanyLink {
  /**
   * Some services don't send it. The ids of the user and of the record identify the link as well.
   */
  id: string;
  userId: string;
  workerId: string;
  caid: string;
  /** The name of the user. Only the firm's staff need it. */
  userName?: string;
  clientName?: string;
  clientNumber?: string;
  hireDate?: string;
  /** The contacts to which a passcode can be sent. They are masked. */
  phone?: string;
  email?: string;
  /** Missing if the user hasn't answered yet. */
  verification?: 'VERIFIED' | 'DECLINED';
  /** True if the record belongs to another user. The user can then only decline it. */
  explicitlyLinkedToOther?: boolean;
  otherLinkedUserId?: string;
}

export type PasscodeWay = 'email' | 'sms';
export interface SentPasscode {
  /** The masked phone number or email address. */
  sentTo?: string;
  length?: number;
  expiresAt?: string;
  /** How many wrong passcodes the user may enter. */
  attempts?: number;
}

/**
 * Why a passcode is refused. The service sends the status 422, and one of these as the `messageId`
 * of the first message. Its text is in the user's language.
 */
export const passcodeFaultIds = {
  wrong: 'LINK101',
  expired: 'LINK102',
  /** The user needs a new passcode. */
  tooManyAttempts: 'LINK103',
  /** No passcode can be sent for a while. */
  tooManySent: 'LINK104',
  noContact: 'LINK105',
  linkedToOther: 'LINK106',
} as const;

export const COMPANY_LINKS_CHANGED = 'vandrel.app.company.links.changed';

const base = ['quon.companylinks.remote.url', '/company-links-rem'] as const;
const change = { tells: COMPANY_LINKS_CHANGED };
const withIds = (links: readonly CompanyLink[]): CompanyLink[] =>
  links.map((link) => ({ ...link, id: link.id ?? `${link.userId}:${link.workerId}` }));

/** The companies' records that belong to a user, or may belong to them. */
export const companyLinks = restService(
  base,
  {
    /** The links of the current user, even if the user has no company yet. */
    mine: mapAnswer(rows(get<CompanyLink>()('/links')), withIds),
    /** The links of all users of a company. Only for the firm's staff. */
    ofCompany: mapAnswer(rows(get<CompanyLink>()('/company/:caid/links')), withIds),
    sendPasscode: optionalRecord(post<SentPasscode, { by: PasscodeWay }>()('/links/:id/passcode')),
    verify: done(post<unknown, { passcode: string }>()('/links/:id/verification', change)),
    /** The user says that the record isn't theirs. They can still verify it later. */
    decline: done(post<unknown, object>()('/links/:id/decline', change)),
    /** The firm's staff undo a verification. The user is then asked again. */
    unverify: done(post<unknown, object>()('/company/:caid/links/:id/unverification', change)),
    remove: done(del()('/links/:id', change)),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
