import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { TaxAgency } from '../../shared/agency-records';
import type { InstructionStep } from '../../shared/instructions';

interface Group {
  header: string;
  steps: readonly InstructionStep[];
}

interface RegistrationInstructions {
  /** What to have at hand. */
  infoLists: readonly { header: string; infoList: readonly string[] }[];
  steps: readonly InstructionStep[];
}

interface AgencyInstructions {
  registration?: RegistrationInstructions;
  /** How to find a number that there is already. */
  lookUp?: readonly Group[];
  /** One number leads to the other. */
  isLookedUpTwice?: true;
}

export interface RegistrationContent {
  /** By the ids of the agencies. */
  agencies: Readonly<Record<string, AgencyInstructions>>;
  /** For all others. */
  register(agency: Named): RegistrationInstructions;
  lookUp(agency: Named): readonly Group[];
  middesk(address: string): readonly InstructionStep[];
}

/** With names for what the service may not name. */
export type Named = Pick<TaxAgency, 'agencyName' | 'isGivenAtOnce'> & {
  numberName: string;
  stateName: string;
};

export const registrationContent = async (): Promise<RegistrationContent> =>
  inject(LocaleService).getLocaleId() === 'es'
    ? (await import('./es')).es
    : (await import('./en')).en;
