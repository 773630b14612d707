import { useDates } from '@vandrel/framework/kit/dates';
import { codeText, useText } from '@vandrel/framework/locale';
import { QuonStatus } from '@vandrel/quon/react/status';
import type { RetirementAccount } from '../../shared/account-records';
import type { EnrollmentStatus, StatusVariant } from '../../shared/records';
import { ids } from '../ids';
import { Line, Lines } from '../line';
import type { Key } from '../texts/en';
import { RuleCard } from './rule-card';

const id = ids.ELIGIBILITY;
const looks: Record<EnrollmentStatus, StatusVariant> = {
  ENROLLED: 'affirmative',
  ELIGIBLE: 'informational',
  NOT_ELIGIBLE: 'neutral',
  OPTED_OUT: 'neutral',
  TERMINATED: 'neutral',
};

/** From when on each kind of contribution may be made. */
export function EligibilityCard({
  enrollmentStatus,
  eligibilityDate,
  profitSharingEligibilityDate,
  employerMatchEligibilityDate,
}: RetirementAccount) {
  const text = useText<Key>();
  const dates = useDates();
  const known = (
    [
      ['deferral', eligibilityDate],
      ['profitSharing', profitSharingEligibilityDate],
      ['match', employerMatchEligibilityDate],
    ] as const
  ).filter(([, day]) => day);
  return (
    <RuleCard
      id={id}
      title="retirement.eligibilityCard.title"
      headerActions={
        enrollmentStatus && (
          <span data-testid={id.ENROLLMENT_STATUS}>
            <QuonStatus data-variant={looks[enrollmentStatus]}>{codeText('retirement.enrollment.', enrollmentStatus)}</QuonStatus>
          </span>
        )
      }
    >
      {known.length === 0 && <p>{text('retirement.eligibilityCard.none')}</p>}
      <Lines>
        {known.map(([kind, day]) => (
          <Line
            key={kind}
            label={text(`retirement.eligibilityCard.${kind}.title`)}
            value={dates.day(day)}
            id={`${id.PREFIX}.${kind}`}
            parts={{ label: 'title', value: 'date' }}
          />
        ))}
      </Lines>
    </RuleCard>
  );
}
