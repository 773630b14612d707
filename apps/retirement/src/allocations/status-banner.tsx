import { useAction } from '@vandrel/framework/action';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { useText } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { agreed } from '@vandrel/framework/notifications';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { rels } from '../shared/codes';
import {
  type ContributionDetails,
  contributionTypes,
  type EmployerContribution,
} from '../shared/contribution-records';
import { Downloads, downloadLinkedFile } from '../shared/downloads';
import type { PlanCompany } from '../shared/records';
import { can } from '../shared/remote';
import { dayText } from '../shared/typed-cell';
import { changeContribution, getDisplayContributionType } from './contributions';
import { editDebitDate } from './debit-date-dialog';
import { ids } from './ids';
import { formatPeriod } from './periods';
import { isPaidByForfeitures } from './rows';
import type { Key } from './texts/en';

const id = ids.PLAN_INFO.ER_CONTRIBUTIONS;
const messages = 'retirement.contribution.change';

interface StatusProps {
  company: PlanCompany;
  contribution: EmployerContribution;
  details: ContributionDetails;
}

const bannerTexts = 'retirement.employerContributions.erContributionDetails';

/** Returns what the user can do with the contribution. */
function actionsFor(contribution: EmployerContribution) {
  const mayChange = can(contribution, rels.changeContribution);
  return {
    canRedate: mayChange && contribution.isAchDateUpdateAllowed,
    canCancel: mayChange && contribution.isCancelAllowed,
  };
}

/** The texts for contributions that need an action, by status. */
const reasons: Partial<Record<string, Key>> = {
  negative_allocation: 'retirement.contribution.negative_allocation',
  no_email_address: 'retirement.contribution.no_email_address',
  opted_out_auto_ach: 'retirement.contribution.opted_out_auto_ach',
};

interface BannerContent {
  icon: string;
  title: Key;
  text: Key;
  /** Replaces the placeholder {0} of the text. */
  day?: string | undefined;
}

function completeContent({ type, allocationDate }: ContributionDetails): BannerContent {
  const icon = 'quon-i-shape-starshining-01';
  if (type === contributionTypes.forfeiture) {
    const banner = `${bannerTexts}.contributionComplete.forfeitures.banner` as const;
    return { icon, title: `${banner}.heading`, text: `${banner}.content` };
  }
  const banner = `${bannerTexts}.contributionComplete.banner` as const;
  const text = allocationDate
    ? (`${banner}.content` as const)
    : 'retirement.contribution.completeText';
  return { icon, title: `${banner}.heading`, text, day: allocationDate };
}

function processingText({ achDate }: EmployerContribution, details: ContributionDetails): Key {
  if (isPaidByForfeitures(details)) return 'retirement.contribution.forfeitedText';
  return achDate ? 'retirement.contribution.processingText' : 'retirement.contribution.undatedText';
}

/** An unknown status is treated as one that needs an action. */
function contentFor({ contribution, details }: StatusProps): BannerContent {
  const { status = '', achDate } = contribution;
  if (status === 'complete') return completeContent(details);
  if (status === 'processing') {
    const text = processingText(contribution, details);
    return {
      icon: 'quon-i-time-calendar-01',
      title: 'retirement.contribution.processing',
      text,
      day: achDate,
    };
  }
  if (status === 'cancelled') {
    const text = 'retirement.contribution.cancelledText';
    return { icon: 'quon-i-document-note-01', title: 'retirement.contribution.cancelled', text };
  }
  const { canRedate, canCancel } = actionsFor(contribution);
  const canSolve = status === 'negative_allocation' ? canCancel : canRedate;
  if (!canSolve) {
    return {
      icon: 'quon-i-time-calendar-01',
      title: 'retirement.contribution.onHold',
      text: 'retirement.contribution.onHoldText',
    };
  }
  const text = reasons[status] ?? `${bannerTexts}.actionNeeded.banner.content`;
  return {
    icon: 'quon-i-document-docmoneyalert-01',
    title: `${bannerTexts}.actionNeeded.banner.heading`,
    text,
  };
}

/** Shows the status of a contribution, and the possible actions. */
export function StatusBanner(props: StatusProps) {
  const text = useText<Key>();
  const content = contentFor(props);
  const isComplete = props.contribution.status === 'complete';
  return (
    <>
      <PictureBanner
        icon={content.icon}
        title={content.title}
        text={text(content.text, dayText(content.day))}
        data-testid={isComplete ? id.CONTRIBUTIONS_COMPLETE_BANNER : id.CHANGE_DATE_DIALOG.BANNER}
      >
        <Actions {...props} />
      </PictureBanner>
      <QelMessages id={messages} />
    </>
  );
}

const Actions = observer(function Actions({ company, contribution, details }: StatusProps) {
  const name = `${getDisplayContributionType(contribution.type)}, ${formatPeriod(contribution)}`;
  const [downloads] = useState(() => new Downloads());
  const cancelling = useAction(() => cancel(company, contribution, name), messages);
  const { canRedate, canCancel } = actionsFor(contribution);
  const report = details.links?.find(({ rel }) => rel === rels.allocationReport);
  return (
    <div className="retirement-actions">
      {canRedate && (
        <QelButton
          kind="primary"
          text="retirement.contribution.changeDate"
          autoId={id.CHANGE_DATE_DIALOG.OPEN}
          onClick={() => editDebitDate({ company, contribution })}
        />
      )}
      {report && (
        <QelButton
          text={`${bannerTexts}.banner.printAllocation.button`}
          autoId={id.CHANGE_DATE_DIALOG.RUN_AGAIN_BUTTON}
          loading={downloads.isSaving(report.href)}
          onClick={() =>
            void downloads.save(report.href, () => downloadLinkedFile(report, `${name}.pdf`))
          }
        />
      )}
      {canCancel && (
        <QelButton
          kind="tertiary"
          destructive
          text="retirement.contribution.cancel"
          autoId={id.CANCEL}
          loading={cancelling.isRunning}
          onClick={() => void cancelling.run()}
        />
      )}
    </div>
  );
});

/** “Cancel” alone wouldn't say whether it cancels the contribution or only closes the dialog. */
const answers = [
  { actionId: 'KEEP', actionName: 'retirement.contribution.keep', isDefault: false },
  {
    actionId: 'CANCEL',
    actionName: 'retirement.contribution.cancel',
    isDefault: true,
    isDestructive: true,
  },
];

async function cancel(
  company: PlanCompany,
  contribution: EmployerContribution,
  name: string,
): Promise<void> {
  const header = 'retirement.contribution.cancelHeader' satisfies Key;
  const question = new VandrelMessage(
    id.CANCEL,
    'retirement.contribution.cancelText' satisfies Key,
    'WARNING',
    answers,
    header,
  );
  question.messageArgs = [name];
  const isConfirmed = await agreed(question);
  if (!isConfirmed) return;
  await changeContribution(company, contribution, { isCancelled: true });
}
