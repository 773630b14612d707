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
export const isComplete = (templates: readonly OnboardingTemplate[]): boolean =>
  templates.some(({ name, status }) => name === templateNames.signing && status === 'COMPLETED');
/** The areas that follow after the client's entries. */
const laterTemplateNames: readonly string[] = [templateNames.vandrel, templateNames.signing];
/** True while the firm reviews the client's entries. */
export const isFirmsTurn = (templates: readonly OnboardingTemplate[]): boolean =>
  templates.some(
    ({ name, status, isBlocked }) =>
      name === templateNames.vandrel && status !== 'COMPLETED' && !isBlocked,
  );
/** True if all the user's own areas are completed, or can only continue after the firm's review. */
export const isDoneForNow = (
  ownTemplates: readonly OnboardingTemplate[],
  allTemplates: readonly OnboardingTemplate[],
): boolean =>
  ownTemplates.every(
    ({ status, isBlocked, isOnHold }) =>
      status === 'COMPLETED' || ((isBlocked || isOnHold) && isFirmsTurn(allTemplates)),
  );
const hasStarted = (templates: readonly OnboardingTemplate[]) =>
  templates.some(
    ({ status, numberOfCompletedActivities }) =>
      status !== 'NOT_STARTED' || numberOfCompletedActivities > 0,
  );

/** Returns the greeting. The conditions are checked in this order, and the first match wins. */
export function headerMessage({ templates, isInternalUser }: HeaderMessageFacts): HeaderMessage {
  const statusOf = (templateName: string) =>
    templates.find(({ name }) => name === templateName)?.status;
  const firmsStatus = statusOf(templateNames.vandrel);
  if (isComplete(templates))
    return { title: 'setup.home.allSet', subtitle: 'setup.home.allSet.text' };
  if (isSubmitted(templates)) {
    return isInternalUser
      ? { title: 'setup.home.yourTurn', subtitle: 'setup.home.yourTurn.text', named: 'company' }
      : { title: 'setup.home.ourTurn', subtitle: 'setup.home.submitted' };
  }
  if (firmsStatus === 'COMPLETED')
    return { title: 'setup.home.wrapUp', subtitle: 'setup.home.wrapUp.text' };
  const isClientDone = templates.every(
    ({ name, status }) => status === 'COMPLETED' || laterTemplateNames.includes(name),
  );
  if (statusOf(templateNames.fullServiceCompany) && isClientDone && firmsStatus) {
    return isInternalUser
      ? { title: 'setup.home.yourTurn', subtitle: 'setup.home.yourTurn.text', named: 'company' }
      : { title: 'setup.home.ourTurn', subtitle: 'setup.home.ourTurn.text' };
  }
  return hasStarted(templates)
    ? { title: 'setup.home.back', subtitle: 'setup.home.back.text', named: 'user' }
    : { title: 'setup.home.welcome', subtitle: 'setup.home.welcome.text', named: 'user' };
}
