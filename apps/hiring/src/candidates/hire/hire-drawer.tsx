import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import {
  logAndSwallow,
  mustBeShown,
  objection,
  UserCancellationError,
} from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelCheck, QelField, QelRadios } from '@vandrel/framework/kit/field';
import { codeText, translator, useText } from '@vandrel/framework/locale';
import { agreedTo } from '@vandrel/framework/notifications';
import { Tracker } from '@vandrel/framework/tracking';
import { isEqual } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { hiringService, POSTINGS_CHANGED } from '../../client';
import { isClosed } from '../../posting/job-record';
import { candidateService } from '../client';
import { hireActions, hireTypes } from '../codes';
import { loadOpenOrAcceptedOffer } from '../offers/offers';
import { checkStatusUnchanged } from '../opened/check-status-unchanged';
import { drawerIfOnTop } from '../opened/drawer-if-on-top';
import { applicationKeyOf, type CandidateSubject } from '../opened/subject';
import type { HireOptions, HireRequest } from '../records';
import type { Key } from '../texts/en';
import { hireAnalytics } from './hire-analytics';
import { type HiredCandidate, openAddHiredPerson } from './open-add-hired-person';

const textOf = translator<Key>();

export interface HireDrawerContext
  extends Required<HireOptions>,
    Pick<HiredCandidate, 'candidateDrawer' | 'candidate' | 'subject'> {}
interface HireForm extends HireRequest {
  /** Some of `hireActions`. */
  actions: string[];
}

/**
 * Runs the other actions after the hire. If the response is lost, this checks whether they are
 * done, so that nobody gets a second message.
 */
async function runOtherActions(
  { caid, applicationId, jobPostId }: CandidateSubject,
  actions: string[],
  request: IdempotentRequest,
) {
  const key = { caid, jobPostId };
  const closesJob = actions.includes(hireActions.closeJob);
  const tellsOthers = actions.includes(hireActions.tellOthers);
  const isDone = async () => {
    const [posting, applications] = await Promise.all([
      hiringService.posting(key),
      hiringService.applications(key),
    ]);
    const areOthersTold = applications.every(({ isStatusFinal }) => isStatusFinal);
    if (closesJob && !isClosed(posting)) return false;
    return areOthersTold || !tellsOthers;
  };
  try {
    await request.send(
      () => candidateService.hireActions({ caid, applicationId }, { actions }),
      isDone,
    );
  } catch (error) {
    if (!mustBeShown(error)) throw error;
    Tracker.errors.log(error);
    throw objection('candidate.hire.alsoFailed');
  }
  if (closesJob) tellChange(POSTINGS_CHANGED);
}

/** Marks a candidate as hired, unless a colleague has moved them. */
async function hire(subject: CandidateSubject, worker: HireRequest, request: IdempotentRequest) {
  const { caid, applicationId } = subject;
  const send = async () => {
    await checkStatusUnchanged(subject);
    await candidateService.hire({ caid, applicationId }, { worker });
  };
  const isHired = async () => {
    const { hired } = await candidateService.candidate(applicationKeyOf(subject));
    return hired?.caid === worker.caid;
  };
  await request.send(send, isHired);
}

function hireDrawer() {
  const hireRequest = new IdempotentRequest();
  const otherActionsRequest = new IdempotentRequest();
  /** The hire that was already saved. If the other actions fail, only they are sent again. */
  let savedHire: HireRequest | undefined;
  const edit: EditDrawer<HireForm, HireDrawerContext> = new EditDrawer({
    open: ({ companies, hireTypes: types, subject }) => {
      const ownCompany = companies.find(({ caid }) => caid === subject.caid);
      const { caid } = ownCompany ?? companies[0]!;
      const hireType = types.includes(hireTypes.employee) ? hireTypes.employee : types[0]!;
      return { caid, hireType, actions: [] };
    },
    async save({ actions, ...worker }, { candidateDrawer, companies, subject, candidate }) {
      const company = companies.find(({ caid }) => caid === worker.caid)!;
      const text: Key =
        worker.hireType === hireTypes.employee
          ? 'candidate.hire.ask'
          : 'candidate.hire.askContractor';
      const question = textOf(text, subject.name, company.name);
      const isConfirmed = await agreedTo({
        header: 'candidate.hire.header',
        text: question,
        yes: 'candidate.hire',
      });
      if (!isConfirmed) {
        hireAnalytics.decline(subject, question);
        throw new UserCancellationError();
      }
      const report = (isDone: boolean) => {
        hireAnalytics.save(subject, company, worker.hireType, isDone);
        hireAnalytics.confirm(subject, question, isDone);
      };
      try {
        const isSaved = isEqual(worker, savedHire);
        if (!isSaved) await hire(subject, worker, hireRequest);
        savedHire = worker;
      } catch (error) {
        report(false);
        throw error;
      }
      report(true);
      if (actions.length > 0) await runOtherActions(subject, actions, otherActionsRequest);
      const offer = await loadOpenOrAcceptedOffer(subject);
      // If the user has left the drawer, the candidate's drawer tells them what is still to do.
      if (!drawerIfOnTop(edit)) return undefined;
      const { hireType } = worker;
      return { candidateDrawer, candidate, subject, company, hireType, offer };
    },
    toast(hired: HiredCandidate | undefined) {
      if (!hired) return 'candidate.hire.done' satisfies Key;
      // No message is needed, because the next drawer says that the candidate is hired.
      void openAddHiredPerson(hired).catch(
        logAndSwallow('The candidate says that it is still to be done.'),
      );
      return undefined;
    },
    onLeaveQuestion: ({ cause }) => hireAnalytics.ask(cause),
    onLeaveAnswer: hireAnalytics.answer,
    onLeave: ({ cause }, { subject }) => cause === 'cancel' && hireAnalytics.cancel(subject),
  });
  return edit;
}

/**
 * Lets the user hire a candidate. They choose the company, the type of employment and other
 * actions.
 */
export const HireDrawer = observer(function HireDrawer() {
  const edit = useController(hireDrawer);
  return (
    <EditDrawerFrame
      edit={edit}
      title="candidate.hire"
      subtitle={edit.context?.subject.name}
      save="candidate.hire"
    >
      {() => <Fields edit={edit} />}
    </EditDrawerFrame>
  );
});

function Fields({ edit }: { edit: EditDrawer<HireForm, HireDrawerContext> }) {
  const text = useText<Key>();
  const { companies, hireTypes: types, actions, subject } = edit.context!;
  const knownActions = Object.values(hireActions).filter((action) => actions.includes(action));
  const chooseCompany = (caid: string) => {
    edit.field('caid').onChange(caid);
    hireAnalytics.chooseCompany(subject);
  };
  const chooseType = (type: string) => {
    edit.field('hireType').onChange(type);
    hireAnalytics.chooseType(subject);
  };
  const tick = (action: string, isTicked: boolean) => {
    edit.member('actions', action).onChange(isTicked);
    hireAnalytics.tick(subject, codeText('candidate.hire.also.', action), isTicked);
  };
  return (
    <div className="candidate-form">
      {companies.length > 1 ? (
        <QelField
          {...edit.field('caid')}
          onChange={chooseCompany}
          label="candidate.hire.company"
          options={companies.map(({ caid, name }) => [caid, name])}
        />
      ) : (
        <Facts>
          <Fact label="candidate.hire.company">{companies[0]!.name}</Fact>
        </Facts>
      )}
      <QelRadios
        {...edit.field('hireType')}
        onChange={chooseType}
        label="candidate.hire.as"
        options={types.map((type) => [type, codeText('candidate.hire.as.', type)])}
      />
      {knownActions.length > 0 && (
        <fieldset className="candidate-group">
          <legend>{text('candidate.hire.also')}</legend>
          {knownActions.map((action) => (
            <QelCheck
              key={action}
              {...edit.member('actions', action)}
              label={codeText('candidate.hire.also.', action)}
              onChange={(isTicked) => tick(action, isTicked)}
            />
          ))}
        </fieldset>
      )}
      <p className="candidate-hint">{text('candidate.hire.next')}</p>
    </div>
  );
}
