import { DeviceProfile } from '@vandrel/framework/device';
import { clientPlatform } from '@vandrel/framework/global-state';
import { measured } from '@vandrel/framework/measured';
import type { Place } from '@vandrel/framework/place';
import { timeAccount } from '@vandrel/time/account';
import { productsInUse } from '@vandrel/time/products';
import type { StageFacts } from './tabs';

export const timeAccountIfUsed = (company: Place['company']) =>
  clientPlatform(company, 'TLR') ? timeAccount(company) : undefined;

/**
 * Loads what decides which tabs the user sees. Resolves with `null` if the company doesn't use time
 * tracking here.
 */
export async function loadStageFacts(company: Place['company']): Promise<StageFacts | null> {
  const account = timeAccountIfUsed(company);
  if (!account) return null;
  const record = { category: 'TimeApp', tags: ['admin', 'stage', 'load'] };
  const [features, access] = await measured('Load [TimeApp AdminStage]', record, () =>
    Promise.all([account.features(), account.access()]),
  );
  return { features, access, products: productsInUse(company), isPhone: DeviceProfile.isPhone };
}

/** True if an earlier visit has left this data in the cache. */
export const hasStageFacts = (company: Place['company']) =>
  timeAccountIfUsed(company)?.hasLoaded('features', 'access');
export const forgetStageFacts = (company: Place['company']) =>
  timeAccountIfUsed(company)?.forget('features', 'access');
