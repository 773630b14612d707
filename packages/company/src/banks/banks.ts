import { done, idsAsStrings, inLanguage, mapAnswer, optionalRecord, page, record, storedRecord } from '@vandrel/framework/answers';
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
/** A bank that the firm knows, with its sites by keys of the service. */
export interface SystemBank {
  id: string;
  bankName?: string;
  routingNumber?: string;
  fractionFormNumber?: string;
  bankSitesMap?: Record<string, BankSite>;
}
type NewBankSite = Omit<BankSite, 'id'> & { correlationId: string };
export interface NewBank extends Pick<SystemBank, 'bankName' | 'routingNumber' | 'fractionFormNumber'> {
  /** By their `correlationId`. */
  bankSitesMap: Record<string, NewBankSite>;
}

/** Why a bank is refused (422), by the `messageId` of the answer’s first message. */
export const bankFaultIds = {
  routingNumber: 'BANK301',
  name: 'BANK303',
  fraction: 'BANK304',
  site: 'BANK305',
  lastSite: 'BANK306',
} as const;

/** Whoever lists banks follows this. */
export const SYSTEM_BANKS_CHANGED = 'vandrel.app.company.systemBanks.changed';
const change = { tells: SYSTEM_BANKS_CHANGED };

/** The banks of the system. Only the firm’s staff may ask. */
export const systemBanks = restService(
  ['quon.systembanks.remote.url', '/systembanks-rem'],
  {
    /** By a part of the name, or by the beginning of the routing number. Without it, all of them. */
    banks: mapAnswer(page(get<SystemBank>()('/banks?search=:search?')), ({ rows, metadata }) => ({
      rows,
      /** Some may only look. */
      mayChange: metadata['mayChange'] !== false,
    })),
    bank: record(get<SystemBank>()('/banks/:id')),
    /** The same `requestId` once more is the same bank. */
    addBank: storedRecord(post<SystemBank, NewBank>()('/banks?requestId=:requestId', change)),
    /** `bankName`, `routingNumber`, `fractionFormNumber` and the sites, all by one patch. */
    changeBank: optionalRecord(
      patch<SystemBank, readonly JsonPatchOperation[]>()('/banks/:id', {
        ...change,
        headers: { 'Content-Type': 'application/json-patch+json' },
      }),
    ),
    removeSite: done(del()('/banks/:id/sites/:siteId', change)),
  },
  { ...inLanguage, ...idsAsStrings },
);
