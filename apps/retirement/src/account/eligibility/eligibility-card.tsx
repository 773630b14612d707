import { useDates } from '@vandrel/framework/kit/dates';
import { codeText, useText } from '@vandrel/framework/locale';
import { QuonStatus } from '@vandrel/quon/react/status';
import type { RetirementAccount } from '../../shared/account-records';
import type { EnrollmentStatus, StatusVariant } from '../../shared/records';
import { FigureLine, FigureLines } from '../figure-line';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { FoldableCard } from './foldable-card';

const id = ids.ELIGIBILITY;
const looks: Record<EnrollmentStatus, StatusVariant> = {
  ENROLLED: 'affirmative',
  ELIGIBLE: 'informational',
  NOT_ELIGIBLE: 'neutral',
  OPTED_OUT: 'neutral',
  TERMINATED: 'neutral',
};

/** Shows the day from which each kind of contribution is possible. */
export function EligibilityCard({
  enrollmentStatus,
  eligibilityDate,
  profitSharingEligibilityDate,
  employerMatchEligibilityDate,
}: RetirementAccount) {
  const text = useText<Key>();
  const dates = useDates();
  const startDays = [
    { kind: 'deferral', day: eligibilityDate },
    { kind: 'profitSharing', day: profitSharingEligibilityDate },
    { kind: 'match', day: employerMatchEligibilityDate },
  ] as const;
  const knownStartDays = startDays.filter(({ day }) => day);
  return (
    <FoldableCard
      id={id}
      title="retirement.eligibilityCard.title"
      headerActions={
        enrollmentStatus && (
          <span data-testid={id.ENROLLMENT_STATUS}>
            <QuonStatus data-variant={looks[enrollmentStatus]}>
              {codeText('retirement.enrollment.', enrollmentStatus)}
            </QuonStatus>
          </span>
        )
      }
    >
      {knownStartDays.length === 0 && <p>{text('retirement.eligibilityCard.none')}</p>}
      <FigureLines>
        {knownStartDays.map(({ kind, day }) => (
          <FigureLine
            key={kind}
            label={text(`retirement.eligibilityCard.${kind}.title`)}
            value={dates.day(day)}
            id={`${id.PREFIX}.${kind}`}
            parts={{ label: 'title', value: 'date' }}
          />
        ))}
      </FigureLines>
    </FoldableCard>
  );
}
