import { today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { followLink } from '@vandrel/framework/follow-link';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { useEffect, useState } from 'react';
import { boardPage } from './board';
import { sponsorshipPlans } from './codes';
import { sponsorshipAnalytics } from './job-board-analytics';
import { amountIn, prepareBudgetDetails, type Sponsorship } from './job-form';
import { sponsorshipText } from './sponsorship';
import type { Key } from './texts/en';

const { daily, monthly } = sponsorshipPlans;
const textPrefix = 'vandrel.app.humanresources.messages.hiring.removeJobSponsorship.popup';

class IndeedRemoveJobSponsorshipConfirmMessage extends VandrelMessage {
  static readonly CANCEL = 'Cancel';
  static readonly REMOVE = 'Remove';
  constructor() {
    const { CANCEL, REMOVE } = IndeedRemoveJobSponsorshipConfirmMessage;
    const actions = [
      { actionId: CANCEL, actionName: `${textPrefix}.cancel.text`, isDefault: false },
      {
        actionId: REMOVE,
        actionName: `${textPrefix}.remove.text`,
        isDefault: true,
        isDestructive: true,
      },
    ];
    super(undefined, `${textPrefix}.body.label`, 'ERROR', actions, `${textPrefix}.title.label`);
  }
}

interface SponsorCardProps {
  sponsorship: Sponsorship | undefined;
  stage: string | undefined;
  onChange(sponsorship: Sponsorship | undefined): void;
}

/** Lets the user sponsor the job, so that it is shown more often. */
export function SponsorCard({ sponsorship, stage, onChange }: SponsorCardProps) {
  const text = useText<Key>();
  const information = boardPage('sponsoredJobs.info');
  const isEdit = sponsorship !== undefined;
  const summary = (jobSponsorship: Sponsorship) =>
    sponsorshipText(text, prepareBudgetDetails({ jobSponsorship }));
  const reportOf = (reportedSponsorship: Sponsorship) => ({
    text: summary(reportedSponsorship),
    plan: reportedSponsorship.plan,
    hasEndDate: reportedSponsorship.endDate !== '',
  });

  const edit = async () => {
    sponsorshipAnalytics.clicked(isEdit, stage);
    const options = { appendClassName: 'indeed-sponsor-job-dialog', closeByDocument: true };
    const start = sponsorship ?? { amount: '', plan: daily, endDate: '' };
    const answer = await openDialog(SetupDialog, start, options);
    if (typeof answer === 'object') {
      onChange(answer);
      sponsorshipAnalytics.saved(isEdit, reportOf(answer));
    } else sponsorshipAnalytics.cancelled(isEdit, answer === 'CLOSE' ? 'Close' : 'Overlay');
  };
  const remove = async () => {
    sponsorshipAnalytics.removing(reportOf(sponsorship!), stage);
    const { CANCEL, REMOVE } = IndeedRemoveJobSponsorshipConfirmMessage;
    const answer = await showMessage(new IndeedRemoveJobSponsorshipConfirmMessage());
    if (answer === REMOVE) {
      sponsorshipAnalytics.removed(reportOf(sponsorship!));
      onChange(undefined);
    } else sponsorshipAnalytics.kept(answer === CANCEL ? 'Cancel' : 'Close');
  };
  return (
    <fieldset>
      <legend>{text('jobs.sponsor')}</legend>
      {sponsorship ? (
        <p className="jobs-whole">{summary(sponsorship)}</p>
      ) : (
        <SponsorNotice stage={stage} />
      )}
      <div className="jobs-buttons">
        <QelButton
          text={isEdit ? 'jobs.sponsor.edit' : 'jobs.sponsor.add'}
          onClick={() => void edit()}
        />
        {isEdit && (
          <QelButton
            kind="tertiary"
            text={`${textPrefix}.remove.text`}
            onClick={() => void remove()}
          />
        )}
        {information && (
          <QelButton
            kind="tertiary"
            icon="link-out"
            text="jobs.sponsor.more"
            onClick={() => followLink(information, '_system')}
          />
        )}
      </div>
    </fieldset>
  );
}

function SponsorNotice({ stage }: Pick<SponsorCardProps, 'stage'>) {
  const notice = useText<Key>()('jobs.sponsor.text');
  const [isShown, setShown] = useState(true);
  useEffect(() => sponsorshipAnalytics.noticeShown(notice, stage), [notice, stage]);
  const dismiss = () => {
    setShown(false);
    sponsorshipAnalytics.noticeDismissed(notice, stage);
  };
  return (
    isShown && (
      <QelAlert status="INFORMATION" text={notice} className="jobs-whole" onDismiss={dismiss} />
    )
  );
}

function SetupDialog({ data, hide }: DialogProps<Sponsorship, Sponsorship | 'CLOSE'>) {
  const edit = useController(
    () => new EditForm<Sponsorship>({ start: data, save: (value) => hide(value) }),
  );
  return (
    <EditDialog edit={edit} title="jobs.sponsor" onCancel={() => hide('CLOSE')}>
      {() => (
        <div className="jobs-form">
          <div className="jobs-pair">
            <QelFigureField
              {...edit.field('amount')}
              label="jobs.sponsor.amount"
              required
              error="jobs.sponsor.amountWrong"
              read={(typed) => (Number(amountIn(typed)) > 0 ? typed : undefined)}
            />
            <QelField
              {...edit.field('plan')}
              label="jobs.sponsor.plan"
              options={[
                [daily, 'jobs.sponsor.daily'],
                [monthly, 'jobs.sponsor.monthly'],
              ]}
            />
          </div>
          <QelField
            {...edit.field('endDate')}
            label="jobs.sponsor.until"
            error="jobs.sponsor.untilWrong"
          >
            {(control) => <input {...control} type="date" min={today()} />}
          </QelField>
        </div>
      )}
    </EditDialog>
  );
}
