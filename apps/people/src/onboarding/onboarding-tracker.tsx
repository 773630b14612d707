import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import type { DirectoryCompany } from '@vandrel/people/records';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { TrackerController } from './tracker-controller';

interface TrackerProps {
  companies: readonly DirectoryCompany[];
  onBack(): void;
}

/** How far the new people of the chosen companies have come with what they have to do. */
export const CompanyDirectoryOnboardingTrackerStandalone = observer(function CompanyDirectoryOnboardingTrackerStandalone({
  companies,
  onBack,
}: TrackerProps) {
  const text = useText<Key>();
  const tracker = useController(() => new TrackerController(companies));
  const { hasAccess, count, excess, workers } = tracker;
  return (
    <>
      <QelUnifiedHeader
        autoId="vandrel.onboardingTracker.header"
        titleKey={count === undefined ? text('people.onboarding.title') : text('people.onboarding.titleWithCount', count)}
        breadcrumb={<BackLink text="people.title" onClick={onBack} />}
        information={hasAccess && text('people.onboarding.text')}
      />
      {hasAccess ? (
        <QelList
          list={workers}
          label="people.onboarding.title"
          empty={<QelEmptyStateMessage icon="search_people" title="people.onboarding.empty" />}
          instead={
            excess && (
              <QelEmptyStateMessage
                icon="search_people"
                title={excess === 'all' ? 'people.onboarding.large.title' : 'people.onboarding.tooMany.title'}
                description={excess === 'all' ? 'people.onboarding.large.text' : 'people.onboarding.tooMany.text'}
                autoId={`vandrel.onboardingTracker.${excess === 'all' ? 'large.client' : 'tooManyResults'}.treatment`}
              />
            )
          }
        />
      ) : (
        <QelEmptyStateMessage
          icon="lock-locked"
          title="people.onboarding.closed"
          description="people.onboarding.closedText"
          autoId="vandrel.onboardingTracker.no.access.treatment"
        />
      )}
    </>
  );
});
