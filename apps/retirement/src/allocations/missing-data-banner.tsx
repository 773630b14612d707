import { standardFormatName } from '@vandrel/core/person-name';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelLocalize } from '@vandrel/framework/kit/localize';
import { useText } from '@vandrel/framework/locale';
import { QuonNotificationBanner } from '@vandrel/quon/react/notification-banner';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { EmployeeDataPageContext } from '../employees/entry';
import { retirementApps } from '../shared/codes';
import type { Allocation } from '../shared/contribution-records';
import { WarningSign } from '../shared/warning-sign';
import { ids } from './ids';
import type { Key } from './texts/en';

const id = ids.PLAN_INFO.ER_CONTRIBUTIONS;
/** The number of names to show. More would fill the page. */
const mostNames = 5;

interface MissingDataProps {
  allocation: Allocation;
  /** The text key that says what users can do after they have completed the data. */
  nextStepText: string;
  context: EmployeeDataPageContext;
}

/**
 * Shows the employees who get nothing because their data is incomplete, with a link to their data.
 */
export function ContributionRunWithMissingDataBanner({
  allocation,
  nextStepText,
  context,
}: MissingDataProps) {
  const text = useText<Key>();
  const { employeesWithMissingData: people = [] } = allocation;
  if (people.length === 0) return null;
  const named = people.slice(0, mostNames);
  const names = named.map(
    ({ firstName, lastName }) => standardFormatName(firstName, lastName) || '--',
  );
  const others = people.length - named.length;
  const othersText =
    others > 0
      ? ` ${text('retirement.employerContributions.erContributionDetails.missingData.others', others)}`
      : '';
  return (
    <QuonNotificationBanner
      data-variant="new"
      data-tone="warning"
      data-testid={id.MISSING_DATA_NOTIFICATION}
    >
      <WarningSign />
      <h2 slot="caption" className="quon-heading-04">
        {text(
          'retirement.employerContributions.erContributionDetails.missingData.caption',
          people.length,
        )}
      </h2>
      <span slot="description">
        {names.join(', ')}
        {othersText}. <QelLocalize text={nextStepText} />
      </span>
      {isAppAvailable(retirementApps.employees) && (
        <ZrtButton
          data-variant="secondary"
          data-testid={id.GO_TO_EMPLOYEE_DATA_BUTTON}
          onClick={() =>
            openApp(retirementApps.employees, {
              initSort: 'missingInfo',
              ...context,
            } satisfies EmployeeDataPageContext)
          }
        >
          {text('retirement.erContributions.missingData.button')}
        </ZrtButton>
      )}
    </QuonNotificationBanner>
  );
}
