import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { countText } from '@vandrel/framework/money';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { type AllowedContributions, hasSeparateMatch } from './rules';

const id = ids.PLAN_SUMMARY;

const formulas: Partial<Record<string, Key>> = {
  pro_rata: 'retirement.planSummary.formula.pro_rata',
  integrated: 'retirement.planSummary.formula.integrated',
  age_weighted: 'retirement.planSummary.formula.age_weighted',
  new_comparability: 'retirement.planSummary.formula.new_comparability',
  non_integrated: 'retirement.planSummary.formula.non_integrated',
};
const safeHarbors: Partial<Record<string, Key>> = {
  basic_match: 'retirement.planSummary.safeHarbor.basic_match',
  enhanced: 'retirement.planSummary.safeHarbor.enhanced',
  non_elective: 'retirement.planSummary.safeHarbor.non_elective',
};

/** Shows what the employer contributes. Hidden if that is nothing. */
export function EmployerCard({ allowed = {} }: { allowed: AllowedContributions | undefined }) {
  const text = useText<Key>();
  const {
    isProfitSharingAllowed,
    profitSharingFormula = '',
    matchFormula,
    isSafeHarborAllowed,
    safeHarborElections,
  } = allowed;
  const hasMatch = hasSeparateMatch(allowed);
  if (!isProfitSharingAllowed && !hasMatch && !isSafeHarborAllowed) return null;
  const formula = formulas[profitSharingFormula];
  const safeHarbor = safeHarbors[safeHarborElections?.safeHarborType ?? ''];
  return (
    <QelCard
      autoId={id.EMPLOYER_CONTRIBUTION_MONEY_IN_COLLAPSABLE}
      header="retirement.planSummary.moneyin.employer.contributionscard.title"
      collapsible
    >
      <div className="retirement-summary">
        {isProfitSharingAllowed && (
          <section>
            <h3>{text('retirement.planSummary.profitSharing')}</h3>
            {formula && <p>{text(formula)}</p>}
            <Restrictions allowed={allowed} autoId={id.EMPLOYER_CONTRIBUTION.PROFIT_SHARING} />
          </section>
        )}
        {hasMatch && (
          <section>
            <h3>{text('retirement.planSummary.match')}</h3>
            {matchFormula && <p>{matchFormula}</p>}
            <Restrictions allowed={allowed} autoId={id.EMPLOYER_CONTRIBUTION.MATCH} />
          </section>
        )}
        {isSafeHarborAllowed && (
          <section>
            <h3>{text('retirement.planSummary.safeHarbor')}</h3>
            {safeHarbor && <p>{text(safeHarbor)}</p>}
          </section>
        )}
      </div>
    </QelCard>
  );
}

/** Shows which employees are excluded from it. */
function Restrictions({ allowed, autoId }: { allowed: AllowedContributions; autoId: string }) {
  const text = useText<Key>();
  const { isLastDayRuleRequired, requiredServiceHours } = allowed;
  // If both values are missing, there may still be restrictions. So the card doesn't say that there
  // are none.
  if (isLastDayRuleRequired === undefined && requiredServiceHours === undefined) return null;
  const hasRestrictions = isLastDayRuleRequired || Boolean(requiredServiceHours);
  return (
    <>
      <h4 data-testid={hasRestrictions ? id.EMPLOYER_CONTRIBUTION.RESTRICTIONS : autoId}>
        {text('retirement.planSummary.moneyin.erContributions.restrictions')}
      </h4>
      {hasRestrictions ? (
        <ul>
          {isLastDayRuleRequired && (
            <li>{text('retirement.planSummary.moneyin.erContrib.lastDayRule')}</li>
          )}
          {Boolean(requiredServiceHours) && (
            <li>
              {text(
                'retirement.planSummary.moneyin.erContrib.hoursRule',
                countText(requiredServiceHours),
              )}
            </li>
          )}
        </ul>
      ) : (
        <p>{text('retirement.planSummary.moneyin.erContributions.restrictions.none')}</p>
      )}
    </>
  );
}
