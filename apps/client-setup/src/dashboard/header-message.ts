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
  /** Whose name is inserted into the texts. */
  named?: 'company' | 'user';
}

/** The set-up is complete once the documents are signed. */
export const isComplete = (all: readonly OnboardingTemplate[]): boolean =>
  all.some(({ name, status }) => name === templateNames.signing && status === 'COMPLETED');
const notClients: readonly string[] = [templateNames.vandrel, templateNames.signing];
/** True while the firm reviews the client's entries. */
export const isFirmsTurn = (all: readonly OnboardingTemplate[]): boolean =>
  all.some(
    ({ name, status, isBlocked }) =>
      name === templateNames.vandrel && status !== 'COMPLETED' && !isBlocked,
  );
/** True if all of these areas are completed, or can only continue after the firm's review. */
export const isDoneForNow = (
  own: readonly OnboardingTemplate[],
  all: readonly OnboardingTemplate[],
): boolean =>
  own.every(
    ({ status, isBlocked, isOnHold }) =>
      status === 'COMPLETED' || ((isBlocked || isOnHold) && isFirmsTurn(all)),
  );
const hasStarted = (all: readonly OnboardingTemplate[]) =>
  all.some(
    ({ status, numberOfCompletedActivities }) =>
      status !== 'NOT_STARTED' || numberOfCompletedActivities > 0,
  );

/** Returns the greeting. The conditions are checked in this order, and the first match wins. */
export function headerMessage({
  templates: all,
  isInternalUser,
}: HeaderMessageFacts): HeaderMessage {
  const statusOf = (template: string) => all.find(({ name }) => name === template)?.status;
  const firms = statusOf(templateNames.vandrel);
  if (isComplete(all)) return { title: 'setup.home.allSet', subtitle: 'setup.home.allSet.text' };
  if (isSubmitted(all)) {
    return isInternalUser
      ? { title: 'setup.home.yourTurn', subtitle: 'setup.home.yourTurn.text', named: 'company' }
      : { title: 'setup.home.ourTurn', subtitle: 'setup.home.submitted' };
  }
  if (firms === 'COMPLETED')
    return { title: 'setup.home.wrapUp', subtitle: 'setup.home.wrapUp.text' };
  const isClientDone = all.every(
    ({ name, status }) => status === 'COMPLETED' || notClients.includes(name),
  );
  if (statusOf(templateNames.fullServiceCompany) && isClientDone && firms) {
    return isInternalUser
      ? { title: 'setup.home.yourTurn', subtitle: 'setup.home.yourTurn.text', named: 'company' }
      : { title: 'setup.home.ourTurn', subtitle: 'setup.home.ourTurn.text' };
  }
  return hasStarted(all)
    ? { title: 'setup.home.back', subtitle: 'setup.home.back.text', named: 'user' }
    : { title: 'setup.home.welcome', subtitle: 'setup.home.welcome.text', named: 'user' };
}
