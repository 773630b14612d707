import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { TaxAgency } from '../../shared/agency-records';
import type { InstructionStep } from '../../shared/instructions';

interface Group {
  header: string;
  steps: readonly InstructionStep[];
}

interface RegistrationInstructions {
  /** What the user needs for the registration. */
  infoLists: readonly { header: string; infoList: readonly string[] }[];
  steps: readonly InstructionStep[];
}

interface AgencyInstructions {
  registration?: RegistrationInstructions;
  /** How to find a number that the company already has. */
  lookUp?: readonly Group[];
  /** True if the user has to find another number first. */
  isLookedUpTwice?: true;
}

export interface RegistrationContent {
  /** Instructions for single agencies, by their id. */
  agencies: Readonly<Record<string, AgencyInstructions>>;
  /** The instructions for all other agencies. */
  register(agency: NamedAgency): RegistrationInstructions;
  lookUp(agency: NamedAgency): readonly Group[];
  middesk(address: string): readonly InstructionStep[];
}

/** An agency with all names that the instructions contain. The service may leave some out. */
export type NamedAgency = Pick<TaxAgency, 'agencyName' | 'isGivenAtOnce'> & {
  numberName: string;
  stateName: string;
};

export async function registrationContent(): Promise<RegistrationContent> {
  if (inject(LocaleService).getLocaleId() === 'es') {
    const { es } = await import('./es');
    return es;
  }
  const { en } = await import('./en');
  return en;
}
