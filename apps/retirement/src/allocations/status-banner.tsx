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
import { type ContributionDetails, contributionTypes, type EmployerContribution } from '../shared/contribution-records';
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

const details = 'retirement.employerContributions.erContributionDetails';

/** Returns what the user can do with the contribution. */
function waysFor(contribution: EmployerContribution) {
  const mayChange = can(contribution, rels.changeContribution);
  return { canRedate: mayChange && contribution.isAchDateUpdateAllowed, canCancel: mayChange && contribution.isCancelAllowed };
}

/** Returns the icon, the texts, and the date for the placeholder {0}. An unknown status is treated as one that needs an action. */
function wordsFor({ contribution, details: allocation }: StatusProps): readonly [icon: string, title: Key, text: Key, day?: string] {
  const { status, achDate } = contribution;
  const { type, allocationDate } = allocation;
  if (status === 'complete' && type === contributionTypes.forfeiture) {
    const banner = `${details}.contributionComplete.forfeitures.banner` as const;
    return ['quon-i-shape-starshining-01', `${banner}.heading`, `${banner}.content`];
  }
  if (status === 'complete') {
    const banner = `${details}.contributionComplete.banner` as const;
    const said = allocationDate ? (`${banner}.content` as const) : 'retirement.contribution.completeText';
    return ['quon-i-shape-starshining-01', `${banner}.heading`, said, allocationDate];
  }
  if (status === 'processing') {
    const debit = achDate ? 'retirement.contribution.processingText' : 'retirement.contribution.undatedText';
    const said = isPaidByForfeitures(allocation) ? 'retirement.contribution.forfeitedText' : debit;
    return ['quon-i-time-calendar-01', 'retirement.contribution.processing', said, achDate];
  }
  if (status === 'cancelled')
    return ['quon-i-document-note-01', 'retirement.contribution.cancelled', 'retirement.contribution.cancelledText'];
  const { canRedate, canCancel } = waysFor(contribution);
  if (!(status === 'negative_allocation' ? canCancel : canRedate))
    return ['quon-i-time-calendar-01', 'retirement.contribution.onHold', 'retirement.contribution.onHoldText'];
  const reasons = {
    negative_allocation: 'retirement.contribution.negative_allocation',
    no_email_address: 'retirement.contribution.no_email_address',
    opted_out_auto_ach: 'retirement.contribution.opted_out_auto_ach',
  } as const satisfies Record<string, Key>;
  const reason = reasons[status as keyof typeof reasons] ?? `${details}.actionNeeded.banner.content`;
  return ['quon-i-document-docmoneyalert-01', `${details}.actionNeeded.banner.heading`, reason];
}

/** Shows the status of a contribution, and the possible actions. */
export function StatusBanner(props: StatusProps) {
  const text = useText<Key>();
  const [icon, title, said, day] = wordsFor(props);
  const isComplete = props.contribution.status === 'complete';
  return (
    <>
      <PictureBanner
        icon={icon}
        title={title}
        text={text(said, dayText(day))}
        data-testid={isComplete ? id.CONTRIBUTIONS_COMPLETE_BANNER : id.CHANGE_DATE_DIALOG.BANNER}
      >
        <Actions {...props} />
      </PictureBanner>
      <QelMessages id={messages} />
    </>
  );
}

const Actions = observer(function Actions({ company, contribution, details: allocation }: StatusProps) {
  const name = `${getDisplayContributionType(contribution.type)}, ${formatPeriod(contribution)}`;
  const [downloads] = useState(() => new Downloads());
  const cancelling = useAction((one: EmployerContribution) => cancel(company, one, name), messages);
  const { canRedate, canCancel } = waysFor(contribution);
  const report = allocation.links?.find(({ rel }) => rel === rels.allocationReport);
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
          text={`${details}.banner.printAllocation.button`}
          autoId={id.CHANGE_DATE_DIALOG.RUN_AGAIN_BUTTON}
          loading={downloads.isSaving(report.href)}
          onClick={() => void downloads.save(report.href, () => downloadLinkedFile(report, `${name}.pdf`))}
        />
      )}
      {canCancel && (
        <QelButton
          kind="tertiary"
          destructive
          text="retirement.contribution.cancel"
          autoId={id.CANCEL}
          loading={cancelling.isRunning}
          onClick={() => void cancelling.run(contribution)}
        />
      )}
    </div>
  );
});

/** “Cancel” alone wouldn't say whether it cancels the contribution or only closes the dialog. */
const answers = [
  { actionId: 'KEEP', actionName: 'retirement.contribution.keep', isDefault: false },
  { actionId: 'CANCEL', actionName: 'retirement.contribution.cancel', isDefault: true, isDestructive: true },
];

async function cancel(company: PlanCompany, contribution: EmployerContribution, name: string): Promise<void> {
  const header = 'retirement.contribution.cancelHeader' satisfies Key;
  const question = new VandrelMessage(id.CANCEL, 'retirement.contribution.cancelText' satisfies Key, 'WARNING', answers, header);
  question.messageArgs = [name];
  if (!(await agreed(question))) return;
  await changeContribution(company, contribution, { isCancelled: true });
}
