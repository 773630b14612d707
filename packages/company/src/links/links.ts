import { done, idsAsStrings, inLanguage, mapAnswer, optionalRecord, rows } from '@vandrel/framework/answers';
import { del, get, post, restService } from '@vandrel/framework/rest-service';

/** A company's record of somebody, tied to a user's sign-in. Somebody has to confirm that they are the same person. */
export interface CompanyLink {
  /** Services may leave it out: the user and the record say the same. */
  id: string;
  userId: string;
  workerId: string;
  caid: string;
  /** Of the user. Staff see whose link it is. */
  userName?: string;
  clientName?: string;
  clientNumber?: string;
  hireDate?: string;
  /** Where a passcode can be sent. They come masked. */
  phone?: string;
  email?: string;
  /** Left out, nobody has said anything yet. */
  verification?: 'VERIFIED' | 'DECLINED';
  /** The record belongs to another user: it can’t be verified, only declined. */
  explicitlyLinkedToOther?: boolean;
  otherLinkedUserId?: string;
}

export type PasscodeWay = 'email' | 'sms';
export interface SentPasscode {
  /** Where it went, masked. */
  sentTo?: string;
  length?: number;
  expiresAt?: string;
  /** How many wrong ones are allowed. */
  attempts?: number;
}

/** Why a passcode is refused (422), by the `messageId` of the answer’s first message. Its text says so in the user’s language. */
export const passcodeFaultIds = {
  wrong: 'LINK101',
  expired: 'LINK102',
  /** A new one has to be sent. */
  tooManyAttempts: 'LINK103',
  /** No more can be sent for a while. */
  tooManySent: 'LINK104',
  noContact: 'LINK105',
  linkedToOther: 'LINK106',
} as const;

/** Whoever lists links follows these. */
export const COMPANY_LINKS_CHANGED = 'vandrel.app.company.links.changed';

const base = ['quon.companylinks.remote.url', '/company-links-rem'] as const;
const change = { tells: COMPANY_LINKS_CHANGED };
const named = (links: readonly CompanyLink[]): CompanyLink[] =>
  links.map((link) => ({ ...link, id: link.id ?? `${link.userId}:${link.workerId}` }));

/** The companies’ records that belong to a user, or may do so. */
export const companyLinks = restService(
  base,
  {
    /** Of the signed-in user, also where they have no company yet. */
    mine: mapAnswer(rows(get<CompanyLink>()('/links')), named),
    /** Of all users of a company. For staff. */
    ofCompany: mapAnswer(rows(get<CompanyLink>()('/company/:caid/links')), named),
    sendPasscode: optionalRecord(post<SentPasscode, { by: PasscodeWay }>()('/links/:id/passcode')),
    verify: done(post<unknown, { passcode: string }>()('/links/:id/verification', change)),
    /** It isn’t theirs. It can still be verified later. */
    decline: done(post<unknown, object>()('/links/:id/decline', change)),
    /** Staff take back what was verified: the user is asked once more. */
    unverify: done(post<unknown, object>()('/company/:caid/links/:id/unverification', change)),
    remove: done(del()('/links/:id', change)),
  },
  { ...inLanguage, ...idsAsStrings },
);
