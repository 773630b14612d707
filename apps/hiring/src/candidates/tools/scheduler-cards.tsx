import { useController } from '@vandrel/framework/controller';
import { followLink } from '@vandrel/framework/follow-link';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard, type QelCardProps } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import type { SchedulingRequest } from '../records';
import type { Key } from '../texts/en';
import { CronofySchedulerButton, SchedulerFailure } from './scheduler-button';
import { type SchedulerData, Scheduling } from './scheduling';

const card = 'vandrel.app.candidatemanagement.components.jobPosting.cronofyCard';

/** The frame that all cards about interviews share. */
function InterviewCard(props: Pick<QelCardProps, 'headerActions' | 'actions' | 'children'>) {
  const text = useText<Key>();
  return (
    <QelCard
      {...props}
      autoId={card}
      header={<span data-vndlautoid={`${card}.title`}>{text('candidate.interview')}</span>}
      description={
        <span data-vndlautoid={`${card}.subHeader`}>{text('candidate.interview.text')}</span>
      }
    />
  );
}

/** Lets the user invite a candidate to an interview, and lists the earlier invitations. */
export function MeetingCard({ data }: { data: SchedulerData }) {
  const scheduling = useController(() => new Scheduling(data, { hasList: true }));
  if (!data.companyName) return null;
  return (
    <InterviewCard
      headerActions={<CronofySchedulerButton scheduling={scheduling} />}
      actions={<PoweredBy />}
    >
      <div className="candidate-cards">
        <SchedulerFailure scheduling={scheduling} />
        <QelLoad load={scheduling.requests} header="candidate.interview.notListed">
          {(all) =>
            all.length === 0 ? (
              <QelEmptyStateMessage
                icon="quon-i-time-calendar-01"
                title="candidate.interview.none"
                description="candidate.interview.noneText"
              />
            ) : (
              <QelCardList>
                {all.map((request) => (
                  <Invitation key={request.schedulingId} {...request} />
                ))}
              </QelCardList>
            )
          }
        </QelLoad>
      </div>
    </InterviewCard>
  );
}

function Invitation({ summary, created, duration, dashboardUrl }: SchedulingRequest) {
  const text = useText<Key>();
  const dates = useDates();
  const facts = [
    created && text('candidate.interview.sentOn', dates.moment(created, 'medium')),
    duration && text('candidate.interview.minutes', duration.minutes),
  ];
  return (
    <li>
      <div>
        {summary || text('candidate.interview.invitation')}
        <p className="candidate-hint">{facts.filter(Boolean).join(' · ')}</p>
      </div>
      {dashboardUrl && (
        <QelButton
          kind="tertiary"
          size="small"
          icon="link-out"
          text="candidate.interview.open"
          onClick={() => followLink(dashboardUrl)}
        />
      )}
    </li>
  );
}

/** The same card without the list, for other pages. */
export function SchedulerCard({ data }: { data: SchedulerData }) {
  const scheduling = useController(() => new Scheduling(data, { hasList: false }));
  if (!data.companyName) return null;
  return (
    <InterviewCard headerActions={<CronofySchedulerButton scheduling={scheduling} />}>
      <SchedulerFailure scheduling={scheduling} />
      <PoweredBy />
    </InterviewCard>
  );
}

export const SchedulerSiteCard = ({ onOpen }: { onOpen(): void }) => (
  <InterviewCard
    headerActions={
      <QelButton
        icon="link-out"
        size="small"
        text="candidate.interview.site"
        autoId={`${card}.callToAction`}
        onClick={onOpen}
      />
    }
  >
    <PoweredBy />
  </InterviewCard>
);

const PoweredBy = () => {
  const text = useText<Key>();
  return (
    <small className="candidate-hint" data-vndlautoid={`${card}.poweredBy`}>
      {text('candidate.interview.poweredBy')}
    </small>
  );
};

/** The invitation may have been sent, but it couldn't be saved, so colleagues won't see it. */
export const SchedulerErrorAlert = () => (
  <QelAlert
    status="ERROR"
    header="candidate.interview.notSent"
    text="candidate.interview.notSentText"
  />
);
