import { templateNames } from '../codes';
import { isSubmitted } from '../frame/progress';
import type { OnboardingTemplate } from '../records';
import type { Key } from '../texts/en';

export interface HeaderMessageFacts {
  templates: readonly OnboardingTemplate[];
  isInternalUser: boolean;
}
interface HeaderMessage {
  title: Key;
  subtitle: Key;
  /** Whose name stands in them. */
  named?: 'company' | 'user';
}

/** With the documents signed it is over. */
export const isComplete = (all: readonly OnboardingTemplate[]): boolean =>
  all.some(({ name, status }) => name === templateNames.signing && status === 'COMPLETED');
const notClients: readonly string[] = [templateNames.vandrel, templateNames.signing];
/** The firm looks through what the client has told. */
export const isFirmsTurn = (all: readonly OnboardingTemplate[]): boolean =>
  all.some(({ name, status, isBlocked }) => name === templateNames.vandrel && status !== 'COMPLETED' && !isBlocked);
/** Whether nothing is left for those who do these parts, or only what opens after the firm’s. */
export const isDoneForNow = (own: readonly OnboardingTemplate[], all: readonly OnboardingTemplate[]): boolean =>
  own.every(({ status, isBlocked, isOnHold }) => status === 'COMPLETED' || ((isBlocked || isOnHold) && isFirmsTurn(all)));
const hasStarted = (all: readonly OnboardingTemplate[]) =>
  all.some(({ status, numberOfCompletedActivities }) => status !== 'NOT_STARTED' || numberOfCompletedActivities > 0);

/** What the greeting says. The first that holds counts. */
export function headerMessage({ templates: all, isInternalUser }: HeaderMessageFacts): HeaderMessage {
  const statusOf = (template: string) => all.find(({ name }) => name === template)?.status;
  const firms = statusOf(templateNames.vandrel);
  if (isComplete(all)) return { title: 'setup.home.allSet', subtitle: 'setup.home.allSet.text' };
  if (isSubmitted(all)) {
    return isInternalUser
      ? { title: 'setup.home.yourTurn', subtitle: 'setup.home.yourTurn.text', named: 'company' }
      : { title: 'setup.home.ourTurn', subtitle: 'setup.home.submitted' };
  }
  if (firms === 'COMPLETED') return { title: 'setup.home.wrapUp', subtitle: 'setup.home.wrapUp.text' };
  const isClientDone = all.every(({ name, status }) => status === 'COMPLETED' || notClients.includes(name));
  if (statusOf(templateNames.fullServiceCompany) && isClientDone && firms) {
    return isInternalUser
      ? { title: 'setup.home.yourTurn', subtitle: 'setup.home.yourTurn.text', named: 'company' }
      : { title: 'setup.home.ourTurn', subtitle: 'setup.home.ourTurn.text' };
  }
  return hasStarted(all)
    ? { title: 'setup.home.back', subtitle: 'setup.home.back.text', named: 'user' }
    : { title: 'setup.home.welcome', subtitle: 'setup.home.welcome.text', named: 'user' };
}
