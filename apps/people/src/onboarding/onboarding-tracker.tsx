import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import type { DirectoryCompany } from '@vandrel/people/records';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { OnboardingTrackerController } from './onboarding-tracker-controller';
import { RowIdContext } from './worker-cells';

const grid = 'vandrel.onboardingTracker.grid';
const ids = {
  onlyAttribute: 'data-testid',
  cell: (index: number, column: string) => `${grid}.row.${index}.${column}`,
  foot: `${grid}.pager`,
} as const;

/** Returns the test id of what is shown instead of the list. */
function stateTestId({ excess, workers }: OnboardingTrackerController): string | undefined {
  if (workers.state === 'failed') return 'vandrel.companydirectory.onboarding.tracker.error';
  if (workers.isNew) return 'vandrel.companydirectory.onboarding.tracker.loading-bars';
  const isNothingFound = !excess && workers.total === 0 && workers.isFiltered;
  return isNothingFound ? 'vandrel.onboardingTracker.noResultsFound.treatment' : undefined;
}

/** Shown instead of the list if there are too many people, with and without a search. */
const excessMessages = {
  all: (
    <QelEmptyStateMessage
      icon="search_people"
      title="people.onboarding.large.title"
      description="people.onboarding.large.text"
      autoId="vandrel.onboardingTracker.large.client.treatment"
    />
  ),
  found: (
    <QelEmptyStateMessage
      icon="search_people"
      title="people.onboarding.tooMany.title"
      description="people.onboarding.tooMany.text"
      autoId="vandrel.onboardingTracker.tooManyResults.treatment"
    />
  ),
};

interface TrackerProps {
  companies: readonly DirectoryCompany[];
  onBack(): void;
}

/** The page with the progress of new employees in the selected companies. */
export const CompanyDirectoryOnboardingTrackerStandalone = observer(
  function CompanyDirectoryOnboardingTrackerStandalone({ companies, onBack }: TrackerProps) {
    const text = useText<Key>();
    const tracker = useController(() => new OnboardingTrackerController(companies));
    const { hasAccess, count, excess, workers } = tracker;
    return (
      <RowIdContext value={(row) => `${grid}.row.${workers.rows.indexOf(row)}`}>
        <div data-testid={hasAccess ? stateTestId(tracker) : undefined}>
          <QelUnifiedHeader
            autoId="vandrel.onboardingTracker.header"
            titleKey={
              count === undefined
                ? 'people.onboarding.title'
                : text('people.onboarding.titleWithCount', count)
            }
            breadcrumb={
              <BackLink
                text="people.title"
                onClick={onBack}
                autoId="vandrel.onboardingTracker.header.backToCompanyDirectoryBreadcrumb"
              />
            }
            information={hasAccess && text('people.onboarding.text')}
          />
          {hasAccess ? (
            <QelList
              list={workers}
              autoId={grid}
              ids={ids}
              label="people.onboarding.title"
              empty={<QelEmptyStateMessage icon="search_people" title="people.onboarding.empty" />}
              instead={excess && excessMessages[excess]}
            />
          ) : (
            <QelEmptyStateMessage
              icon="lock-locked"
              title="people.onboarding.closed"
              description="people.onboarding.closedText"
              autoId="vandrel.onboardingTracker.no.access.treatment"
            />
          )}
        </div>
      </RowIdContext>
    );
  },
);
