import type { Routes, SandboxRequest } from '@vandrel/sandbox/area';
import { omitBy } from 'es-toolkit';
import type { ExemptReason, FederalFiling } from '../src/federal-filing/filing-service';
import { refuseWith } from './messages';

type AreaRequest = SandboxRequest<'onboarding'>;

/** The reasons that the law allows for not paying the federal unemployment tax. */
const reasons: readonly ExemptReason[] = [
  { exemptReasonId: '1', exemptReasonName: '501(c)(3) organization' },
  { exemptReasonId: '2', exemptReasonName: 'State or local government' },
  { exemptReasonId: '3', exemptReasonName: 'Federally recognized tribe' },
  { exemptReasonId: '4', exemptReasonName: 'Family members only' },
];

/** A company reports wages on exactly one of these forms. */
const wageForms = ['needsToFile941', 'needsToFile943', 'needsToFile944'] as const;

function saveFiling(asked: AreaRequest): unknown {
  const sent: FederalFiling = omitBy(asked.body ?? {}, (value) => value === null);
  const chosenForms = wageForms.filter((form) => sent[form]);
  if (chosenForms.length !== 1) return refuseWith('SETUP311', asked);
  asked.book.filing = sent;
  return { content: sent };
}

/** The exemption is stored with the company's taxes, because it decides whether the tax is paid. */
function saveExemption(asked: AreaRequest): unknown {
  const { isExempt, reason } = asked.body ?? {};
  const known = reasons.find(({ exemptReasonId }) => exemptReasonId === reason?.exemptReasonId);
  if (isExempt && !known) return refuseWith('SETUP312', asked);
  const { taxes } = asked.world.book('company', asked.company);
  taxes.exempt(isExempt ? known!.exemptReasonName : undefined);
  return { content: { isExempt: isExempt === true } };
}

const client = '/onboarding-rem/copl/onboarding-clients/:caid';

export const filingRoutes: Routes<'onboarding'> = {
  [`GET ${client}/federal-filing`]: ({ book }) => ({ content: book.filing }),
  [`PUT ${client}/federal-filing`]: saveFiling,
  [`GET ${client}/futa-exemption/reasons`]: () => ({ content: reasons }),
  [`PUT ${client}/futa-exemption`]: saveExemption,
  [`GET ${client}/first-check-date`]: ({ world, company }) => ({
    content: { firstCheckDate: world.book('paySchedules', company)?.firstCheckDate },
  }),
};
