import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { InstructionStep } from '../../shared/instructions';

/** The instructions for authorizing the firm at an agency. */
export interface Authorization {
  /** What the user needs before they begin. */
  before?: readonly string[];
  steps: readonly InstructionStep[];
  /** The steps for companies with a professional employer organization (PEO). */
  peoSteps?: readonly InstructionStep[];
  /** The steps for companies in New York's program for large payers. */
  promptTaxSteps?: readonly InstructionStep[];
  notice?: { caption: string; description: string };
  /** How to get help from the agency. */
  help?: readonly InstructionStep[];
}

export interface NamedAgency {
  agencyName: string;
  /** The firm's own id at the agency. */
  agentId: string | undefined;
}
export interface AuthorizationContent {
  /** The instructions for single agencies, by their id. */
  agencies: Readonly<Record<string, (agency: NamedAgency) => Authorization>>;
  /** The instructions for all other agencies. */
  usual(agency: NamedAgency): Authorization;
}

export async function authorizationContent(): Promise<AuthorizationContent> {
  if (inject(LocaleService).getLocaleId() === 'es') {
    const { es } = await import('./es');
    return es;
  }
  const { en } = await import('./en');
  return en;
}
