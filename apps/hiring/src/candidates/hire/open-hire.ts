import { objection } from '@vandrel/framework/errors';
import { omit } from 'es-toolkit';
import { candidateService } from '../client';
import { hireTypes } from '../codes';
import { loadOpenOrAcceptedOffer } from '../offers/offers';
import { drawerIfOnTop } from '../opened/drawer-if-on-top';
import type { OpenedCandidate } from '../opened/opened-candidate';
import { hireAnalytics } from './hire-analytics';
import { openAddHiredPerson } from './open-add-hired-person';

/**
 * Opens the next step of a hire. For a candidate who is already hired, this is the drawer that adds
 * them to the employees. Throws if the next step isn't possible.
 */
export async function openHire(opened: OpenedCandidate): Promise<void> {
  const { candidate, subject, drawer } = opened;
  const { caid, applicationId } = subject;
  const [hireOptions, offer] = await Promise.all([
    candidateService.hireOptions({ caid, applicationId }),
    candidate.hired && loadOpenOrAcceptedOffer(subject),
  ]);
  // The user may have opened another candidate or company in the meantime.
  if (!drawerIfOnTop(opened)) return;
  const { companies = [], hireTypes: types = [], actions = [] } = hireOptions;
  const { hired } = candidate;
  if (hired) {
    const company = companies.find((option) => option.caid === hired.caid);
    if (!company) throw objection('candidate.hire.closed');
    // Users who can't see the offered pay don't get it in the new record, either.
    const offerWithoutPay = offer && omit(offer, ['salary']);
    return openAddHiredPerson({
      candidateDrawer: drawer,
      candidate,
      subject,
      company,
      hireType: hired.hireType,
      offer: candidate.canSeeOffers ? offer : offerWithoutPay,
    });
  }
  const knownTypes = Object.values(hireTypes).filter((type) => types.includes(type));
  if (companies.length === 0 || knownTypes.length === 0) throw objection('candidate.hire.closed');
  hireAnalytics.begin(subject);
  const context = {
    candidateDrawer: drawer,
    candidate,
    subject,
    companies,
    hireTypes: knownTypes,
    actions,
  };
  await drawer.open('vandrel.app.candidatemanagement.drawers.candidateHire', context);
}
