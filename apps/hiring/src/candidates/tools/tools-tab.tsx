import { useController } from '@vandrel/framework/controller';
import { followLink } from '@vandrel/framework/follow-link';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import { htmlregistry } from '@vandrel/framework/page';
import { type Place, usePlace } from '@vandrel/framework/place';
import { mayCheckRightToWork } from '@vandrel/people/right-to-work';
import { quon } from '@vandrel/quon/quon';
import { observer } from 'mobx-react-lite';
import { candidateAnalytics } from '../opened/candidate-analytics';
import { type OpenedCandidate, useOpenedCandidate } from '../opened/opened-candidate';
import { MeetingCard, SchedulerErrorAlert, SchedulerSiteCard } from './scheduler-cards';
import {
  hasScheduler,
  invitedEventName,
  notInvitedEventName,
  type SchedulerData,
} from './scheduling';
import { ScreeningCard } from './screening-card';

class Tools {
  readonly canCheckRightToWork = new Load(async () => {
    const { company } = this;
    return company !== undefined && (await mayCheckRightToWork(company));
  });
  /** True if the last invitation couldn't be saved. */
  hasInvitationFailed = false;

  constructor(
    private readonly opened: OpenedCandidate,
    private readonly currentCompany: Place['company'],
  ) {
    observed(this);
  }

  connect() {
    return [
      this.canCheckRightToWork.start(),
      quon.bus.on(notInvitedEventName, () => this.showFailure()),
      quon.bus.on(invitedEventName, () => this.hideFailure()),
    ];
  }

  get meeting(): SchedulerData {
    const { subject, candidate } = this.opened;
    const { firstName, lastName, email } = candidate.applicant;
    return {
      schedulerId: 'cronofy-scheduler-button-meetings',
      caid: subject.caid,
      applicantId: subject.applicantId,
      firstName,
      lastName,
      applicantEmail: email,
      jobTitle: candidate.jobPostTitle,
      companyName: this.company?.displayName ?? '',
    };
  }
  /** The candidate's company, which may differ from the current one. */
  private get company() {
    const { caid } = this.opened.subject;
    const companies = [this.currentCompany, ...inject(GlobalStateService).getAvailable('clients')];
    return companies.find((company) => company?.caid === caid);
  }

  private showFailure() {
    this.hasInvitationFailed = true;
  }
  private hideFailure() {
    this.hasInvitationFailed = false;
  }
}

/** Shows outside services for a candidate. */
export const ToolsTab = observer(function ToolsTab() {
  const openedCandidate = useOpenedCandidate();
  const { company } = usePlace();
  const tools = useController(() => new Tools(openedCandidate, company));
  const rightToWork = htmlregistry.paths['vandrel.hr.formI9'];
  return (
    <div className="candidate-cards">
      {tools.hasInvitationFailed && <SchedulerErrorAlert />}
      {hasScheduler() ? <MeetingCard data={tools.meeting} /> : <SchedulerSite />}
      <ScreeningCard />
      {tools.canCheckRightToWork.value && rightToWork && (
        <QelCard
          header="candidate.formI9"
          description="candidate.formI9.text"
          headerActions={
            <QelButton
              size="small"
              icon="link-out"
              text="candidate.formI9.open"
              onClick={() => followLink(rightToWork)}
            />
          }
        />
      )}
    </div>
  );
});

/** If the scheduler's script isn't available, this opens its website instead. */
function SchedulerSite() {
  const { subject } = useOpenedCandidate();
  const site = htmlregistry.paths['vandrel.hr.scheduler'];
  if (!site) return null;
  const open = () => {
    candidateAnalytics.openScheduler(subject, site);
    followLink(site);
  };
  return <SchedulerSiteCard onOpen={open} />;
}
