import {
  done,
  idsAsStrings,
  mapAnswer,
  optionalRecord,
  page,
  record,
  storedRecord,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { del, get, patch, post, restService } from '@vandrel/framework/rest-service';
import type { JsonPatchOperation } from '../profile/records';

export interface BankSite {
  id: string;
  locationCode?: string;
  streetAddress?: string;
  city?: string;
  state?: string;
  zipCode?: string;
}
/** A bank that the firm knows. The keys of its sites come from the service. */
export interface SystemBank {
  id: string;
  bankName?: string;
  routingNumber?: string;
  fractionFormNumber?: string;
  bankSitesMap?: Record<string, BankSite>;
}
type NewBankSite = Omit<BankSite, 'id'> & { correlationId: string };
export interface NewBank
  extends Pick<SystemBank, 'bankName' | 'routingNumber' | 'fractionFormNumber'> {
  /** The sites by their `correlationId`. */
  bankSitesMap: Record<string, NewBankSite>;
}

/**
 * Why the service refuses a bank. It sends the status 422, and one of these as the `messageId` of
 * the first message.
 */
export const bankFaultIds = {
  routingNumber: 'BANK301',
  name: 'BANK303',
  fraction: 'BANK304',
  site: 'BANK305',
  lastSite: 'BANK306',
} as const;

export const SYSTEM_BANKS_CHANGED = 'vandrel.app.company.systemBanks.changed';
const change = { tells: SYSTEM_BANKS_CHANGED };

/** The banks that all companies share. Only the firm's staff can use this service. */
export const systemBanks = restService(
  ['quon.systembanks.remote.url', '/systembanks-rem'],
  {
    /**
     * Searches by a part of the name or the beginning of the routing number. Without `search`,
     * returns all banks.
     */
    banks: mapAnswer(page(get<SystemBank>()('/banks?search=:search?')), ({ rows, metadata }) => ({
      rows,
      /** False if the user can only read. */
      mayChange: metadata['mayChange'] !== false,
    })),
    bank: record(get<SystemBank>()('/banks/:id')),
    /** A repeated request with the same `requestId` doesn't add a second bank. */
    addBank: storedRecord(post<SystemBank, NewBank>()('/banks?requestId=:requestId', change)),
    /** One patch can change `bankName`, `routingNumber`, `fractionFormNumber` and the sites. */
    changeBank: optionalRecord(
      patch<SystemBank, readonly JsonPatchOperation[]>()('/banks/:id', {
        ...change,
        headers: { 'Content-Type': 'application/json-patch+json' },
      }),
    ),
    removeSite: done(del()('/banks/:id/sites/:siteId', change)),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
