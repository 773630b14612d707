import { useController } from '@vandrel/framework/controller';
import { useText } from '@vandrel/framework/locale';
import { pick } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { rels, retirementApps } from '../shared/codes';
import type { ContributionDetails, EmployerContribution } from '../shared/contribution-records';
import { KeptPageContext } from '../shared/kept-page-context';
import { LoadedOrGone } from '../shared/loaded-or-gone';
import { RetirementPageFrame } from '../shared/page-frame';
import type { PlanCompany } from '../shared/records';
import { ask } from '../shared/remote';
import { CalculatedProfitShareTable } from './allocation-view';
import {
  CONTRIBUTIONS_CHANGED,
  type ContributionPageContext,
  getDisplayContributionType,
  loadContributions,
} from './contributions';
import { ContributionRunWithMissingDataBanner } from './missing-data-banner';
import { formatPeriod } from './periods';
import { StatusBanner } from './status-banner';
import type { Key } from './texts/en';

interface Contribution {
  contribution: EmployerContribution;
  details: ContributionDetails;
}

async function readContribution(
  company: PlanCompany,
  id: string | undefined,
): Promise<Contribution | undefined> {
  const contributions = await loadContributions(company);
  const contribution = contributions.find(({ contributionId }) => contributionId === id);
  if (!contribution) return undefined;
  const details = await ask.record<ContributionDetails>(contribution, rels.contributionAllocation);
  // If the details lack one of these values, the value from the list is used.
  const listed = pick(contribution, ['type', 'beginDate', 'endDate']);
  return { contribution, details: { ...listed, ...details } };
}

/** The page of one employer contribution, with its status and the amount for each employee. */
export const ERContributionsDetailsApp = observer(function ERContributionsDetailsApp() {
  const text = useText<Key>();
  const { pageContext } = useController(
    () => new KeptPageContext<ContributionPageContext>('retirement.contribution'),
  );
  const title =
    pageContext?.type &&
    text(
      'retirement.contribution.title',
      getDisplayContributionType(pageContext.type),
      formatPeriod(pageContext),
    );
  return (
    <RetirementPageFrame rel={rels.contributions} title={title}>
      {({ company }) =>
        pageContext && (
          <LoadedOrGone
            key={pageContext.contributionId}
            find={() => readContribution(company, pageContext.contributionId)}
            follows={CONTRIBUTIONS_CHANGED}
            listPageId={retirementApps.contributions}
          >
            {({ contribution, details }) => (
              <Details company={company} contribution={contribution} details={details} />
            )}
          </LoadedOrGone>
        )
      }
    </RetirementPageFrame>
  );
});

const nextSteps = 'retirement.employerContributions.erContributionDetails.missingData.desc';

function Details({ company, contribution, details }: Contribution & { company: PlanCompany }) {
  const { isCancelAllowed, status } = contribution;
  const next = isCancelAllowed ? `${nextSteps}.cancel.first` : `${nextSteps}.no.run.again`;
  return (
    <>
      <StatusBanner company={company} contribution={contribution} details={details} />
      {status !== 'cancelled' && (
        <ContributionRunWithMissingDataBanner
          allocation={details}
          nextStepText={next}
          context={{ caller: 'employerContributions' }}
        />
      )}
      <CalculatedProfitShareTable allocation={details} />
    </>
  );
}
