import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { InstructionStep } from '../../shared/instructions';

/** What an agency wants to be told before somebody else may pay it. */
export interface Authorization {
  /** What to have at hand. */
  before?: readonly string[];
  steps: readonly InstructionStep[];
  /** For companies with an employer organization. */
  peoSteps?: readonly InstructionStep[];
  /** For those in New York's program for large payers. */
  promptTaxSteps?: readonly InstructionStep[];
  notice?: { caption: string; description: string };
  /** Whom to ask there. */
  help?: readonly InstructionStep[];
}

export interface Named {
  agencyName: string;
  /** By which the agency knows the firm. */
  agentId: string | undefined;
}
export interface AuthorizationContent {
  /** By the ids of the agencies. */
  agencies: Readonly<Record<string, (agency: Named) => Authorization>>;
  /** For all others. */
  usual(agency: Named): Authorization;
}

export const authorizationContent = async (): Promise<AuthorizationContent> =>
  inject(LocaleService).getLocaleId() === 'es'
    ? (await import('./es')).es
    : (await import('./en')).en;
