import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { countText } from '@vandrel/framework/money';
import { showArticle } from '@vandrel/quon/help-pane';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { compact } from 'es-toolkit';
import { helpArticles } from '../../shared/codes';
import type { PlanSummary } from '../../shared/plan-records';
import { ids } from '../ids';
import type { Key } from '../texts/en';

const id = ids.PLAN_SUMMARY;

type Elections = NonNullable<PlanSummary['autoEnrollmentElections']>;

function AutoEnrollment({ data, hide }: DialogProps<Elections, void>) {
  const text = useText<Key>();
  const percent = (value: number | undefined) => value !== undefined && `${value}%`;
  const { initialPercentage, annualIncrease, maximumPercentage, daysToOptOut } = data;
  return (
    <DialogFrame
      testId={id.AUTO_ENROLLMENT_PARTICIPANT_CONTRIBUTION_DIALOG}
      title="retirement.planSummary.moneyin.card.auto.enrollment"
      actions={
        <QelButton
          kind="primary"
          text="retirement.planSummary.autoEnrollment.close"
          onClick={() => hide()}
        />
      }
    >
      <p>{text('retirement.planSummary.autoEnrollment.text')}</p>
      <Facts>
        <Fact label="retirement.planSummary.autoEnrollment.initial">
          {percent(initialPercentage)}
        </Fact>
        <Fact label="retirement.planSummary.autoEnrollment.increase">
          {percent(annualIncrease)}
        </Fact>
        <Fact label="retirement.planSummary.autoEnrollment.most">{percent(maximumPercentage)}</Fact>
        <Fact label="retirement.planSummary.autoEnrollment.optOut">{daysToOptOut}</Fact>
      </Facts>
    </DialogFrame>
  );
}

const entries: Partial<Record<string, Key>> = {
  immediate: 'retirement.planSummary.entry.immediate',
  monthly: 'retirement.planSummary.entry.monthly',
  quarterly: 'retirement.planSummary.entry.quarterly',
  semiAnnual: 'retirement.planSummary.entry.semiAnnual',
};

/** Shows who can contribute, and how. */
export function ParticipantCard({ summary }: { summary: PlanSummary }) {
  const text = useText<Key>();
  const {
    isAutoEnrollmentAllowed,
    autoEnrollmentElections = {},
    eligiblityRequirements = {},
    contributionAndVesting = {},
  } = summary;
  const {
    preTaxAgeRequirement: age,
    preTaxServiceRequirement: months,
    planEntryDate,
    eligibleServiceHours: hours,
  } = eligiblityRequirements;
  const entry = planEntryDate && entries[planEntryDate];
  const monthsKey: Key =
    Number(months) === 1
      ? 'retirement.planSummary.service.month'
      : 'retirement.planSummary.service.months';
  const service = compact([
    months && text(monthsKey, months),
    hours && text('retirement.planSummary.service.hours', countText(hours)),
  ]);
  const openElections = () => void openDialog(AutoEnrollment, autoEnrollmentElections);
  return (
    <QelCard
      autoId={id.PARTICIPATION_CONTRIBUTION_MONEY_IN_COLLAPSABLE}
      header="retirement.planInfo.planSummary.moneyin.participant.contributions.card.title"
      collapsible
      headerActions={
        <div className="retirement-summary-actions">
          <ZrtButton
            role="link"
            data-testid={id.PARTICIPATION_CONTRIBUTION_MONEY_IN_LEARN_ABOUT_LIMITS}
            onClick={() => showArticle(helpArticles.limits)}
          >
            {text('retirement.planSummary.moneyin.card.learn.limits')}
          </ZrtButton>
          {isAutoEnrollmentAllowed && (
            <QelButton
              size="small"
              autoId={id.PARTICIPATION_CONTRIBUTION_MONEY_IN_AUTO_ENROLLMENT_BUTTON}
              text="retirement.planSummary.moneyin.card.auto.enrollment"
              onClick={openElections}
            />
          )}
        </div>
      }
    >
      <div className="retirement-summary">
        <section>
          <h3>{text('retirement.planSummary.moneyin.eeContributions.when')}</h3>
          <ul>
            <li>
              {age
                ? text('retirement.planSummary.age', age)
                : text('retirement.planSummary.age.none')}
            </li>
            <li>
              {service.length > 0
                ? service.join(', ')
                : text('retirement.planSummary.service.none')}
              {entry && `; ${text(entry)}`}
            </li>
          </ul>
        </section>
        <section>
          <h3>{text('retirement.planSummary.moneyin.eeContributions.how')}</h3>
          <ul>
            <li>
              {text(
                contributionAndVesting.isRothAllowed
                  ? 'retirement.planSummary.moneyin.eeContrib.how.roth.pretax'
                  : 'retirement.planSummary.moneyin.eeContrib.how.pretax',
              )}
            </li>
            <li>
              {text(
                contributionAndVesting.areFlatDollarContributionsAllowed
                  ? 'retirement.planSummary.moneyin.eeContrib.how.flat.perc'
                  : 'retirement.planSummary.moneyin.eeContrib.how.perc',
              )}
            </li>
            <li>{text('retirement.planSummary.moneyin.eeContrib.how.rollover')}</li>
          </ul>
        </section>
      </div>
    </QelCard>
  );
}
