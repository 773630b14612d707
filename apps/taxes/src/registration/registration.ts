import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place, PlaceInCompany } from '@vandrel/framework/place';
import { Steps } from '@vandrel/framework/steps';
import { createContext, useContext } from 'react';
import { TAX_AGENCIES_CHANGED, taxAgencies } from '../shared/agency-client';
import type { TaxAgency } from '../shared/agency-records';
import { RegistrationGuide } from './guide';
import { type PageId, pageFor } from './way';

export interface PageProps {
  canChange: boolean;
}

/** The state of the tax agencies page: the list, the open agency, and the guide to its number. */
export class RegistrationController {
  readonly agencies = new Load((caid: string) => taxAgencies.all({ caid }), {
    follows: TAX_AGENCIES_CHANGED,
  });
  /** The open agency as it was when it was opened. */
  agency: TaxAgency | undefined = undefined;
  guide: RegistrationGuide | undefined = undefined;
  readonly steps = new Steps<PageId, never, PageProps>({
    address: 'tax-agencies',
    way: () => [],
    views: {
      agency: { load: () => import('./agency-page').then(({ AgencyPage }) => AgencyPage) },
      guide: { load: () => import('./guide-page').then(({ GuidePage }) => GuidePage) },
    },
    enter: async (wished, { subjectId, company }) => {
      if (subjectId === undefined) return undefined;
      const agencies = await this.agencies.whenLoaded();
      const agency = agencies.find(({ agencyId }) => agencyId === subjectId);
      if (!agency) return undefined;
      const page = pageFor(agency, wished);
      this.open(agency, page === 'guide' ? new RegistrationGuide(agency, company!) : undefined);
      return page;
    },
  });

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    return this.steps.connect(place);
  }
  /** Loads the agencies. Called after the user's rights are known. */
  loadAgencies({ company }: PlaceInCompany) {
    return this.agencies.start(company.caid);
  }

  /** Updates the open agency after a colleague has changed it. */
  updateAgency(change: Partial<TaxAgency>): void {
    this.agency = { ...this.agency!, ...change };
  }

  private open(agency: TaxAgency, guide: RegistrationGuide | undefined) {
    Object.assign(this, { agency, guide });
  }
}

export const RegistrationContext = createContext<RegistrationController | undefined>(undefined);
export const useRegistration = (): RegistrationController => useContext(RegistrationContext)!;
