import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import {
  logAndSwallow,
  mustBeTold,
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
import { openOrAcceptedOfferOf } from '../offers/offers';
import { checkStatusUnchanged } from '../opened/check-status-unchanged';
import { drawerIfOnTop } from '../opened/drawer-if-on-top';
import { type CandidateSubject, keyOf } from '../opened/subject';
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
async function actAlso(
  { caid, applicationId, jobPostId }: CandidateSubject,
  actions: string[],
  entry: IdempotentRequest,
) {
  const at = { caid, jobPostId };
  const isDone = async () => {
    const [posting, applications] = await Promise.all([
      hiringService.posting(at),
      hiringService.applications(at),
    ]);
    const areTold = applications.every(({ isStatusFinal }) => isStatusFinal);
    return (
      (isClosed(posting) || !actions.includes(hireActions.closeJob)) &&
      (areTold || !actions.includes(hireActions.tellOthers))
    );
  };
  try {
    await entry.send(
      () => candidateService.hireActions({ caid, applicationId }, { actions }),
      isDone,
    );
  } catch (error) {
    if (!mustBeTold(error)) throw error;
    Tracker.errors.log(error);
    throw objection('candidate.hire.alsoFailed');
  }
  if (actions.includes(hireActions.closeJob)) tellChange(POSTINGS_CHANGED);
}

function hiring() {
  const entry = new IdempotentRequest();
  const also = new IdempotentRequest();
  /** The hire that was already saved. If the other actions fail, only they are sent again. */
  let done: HireRequest | undefined;
  const edit: EditDrawer<HireForm, HireDrawerContext> = new EditDrawer({
    open: ({ companies, hireTypes: types, subject }) => ({
      caid: (companies.find(({ caid }) => caid === subject.caid) ?? companies[0]!).caid,
      hireType: types.includes(hireTypes.employee) ? hireTypes.employee : types[0]!,
      actions: [],
    }),
    async save({ actions, ...worker }, { candidateDrawer, companies, subject, candidate }) {
      const company = companies.find(({ caid }) => caid === worker.caid)!;
      const text: Key =
        worker.hireType === hireTypes.employee
          ? 'candidate.hire.ask'
          : 'candidate.hire.askContractor';
      const said = textOf(text, subject.name, company.name);
      const isConfirmed = await agreedTo({
        header: 'candidate.hire.header',
        text: said,
        yes: 'candidate.hire',
      });
      if (!isConfirmed) {
        hireAnalytics.decline(subject, said);
        throw new UserCancellationError();
      }
      const report = (isDone: boolean) => {
        hireAnalytics.save(subject, company, worker.hireType, isDone);
        hireAnalytics.confirm(subject, said, isDone);
      };
      const hire = () =>
        entry.send(
          async () => {
            await checkStatusUnchanged(subject);
            await candidateService.hire(
              { caid: subject.caid, applicationId: subject.applicationId },
              { worker },
            );
          },
          async () =>
            (await candidateService.candidate(keyOf(subject))).hired?.caid === worker.caid,
        );
      try {
        if (!isEqual(worker, done)) await hire();
        done = worker;
      } catch (error) {
        report(false);
        throw error;
      }
      report(true);
      if (actions.length > 0) await actAlso(subject, actions, also);
      const offer = await openOrAcceptedOfferOf(subject);
      // If the user has left the drawer, the candidate's drawer tells them what is still to do.
      return (
        drawerIfOnTop(edit) && {
          candidateDrawer,
          candidate,
          subject,
          company,
          hireType: worker.hireType,
          offer,
        }
      );
    },
    toast(hired: HiredCandidate | undefined) {
      if (!hired) return 'candidate.hire.done' satisfies Key;
      // No message is needed, because the next drawer says that the candidate is hired.
      void openAddHiredPerson(hired).catch(
        logAndSwallow('The candidate says that it is still to be done.'),
      );
      return undefined;
    },
    onAsked: ({ cause }) => hireAnalytics.ask(cause),
    onAnswered: hireAnalytics.answer,
    onLeft: ({ cause }, { subject }) => cause === 'cancel' && hireAnalytics.cancel(subject),
  });
  return edit;
}

/**
 * Lets the user hire a candidate. They choose the company, the type of employment and other
 * actions.
 */
export const HireDrawer = observer(function HireDrawer() {
  const edit = useController(hiring);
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
  const known = Object.values(hireActions).filter((one) => actions.includes(one));
  return (
    <div className="candidate-form">
      {companies.length > 1 ? (
        <QelField
          {...edit.field('caid')}
          onChange={(caid) => {
            edit.field('caid').onChange(caid);
            hireAnalytics.chooseCompany(subject);
          }}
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
        onChange={(type) => {
          edit.field('hireType').onChange(type);
          hireAnalytics.chooseType(subject);
        }}
        label="candidate.hire.as"
        options={types.map((type) => [type, codeText('candidate.hire.as.', type)])}
      />
      {known.length > 0 && (
        <fieldset className="candidate-group">
          <legend>{text('candidate.hire.also')}</legend>
          {known.map((action) => (
            <QelCheck
              key={action}
              {...edit.member('actions', action)}
              label={codeText('candidate.hire.also.', action)}
              onChange={(isTicked) => {
                edit.member('actions', action).onChange(isTicked);
                hireAnalytics.tick(subject, codeText('candidate.hire.also.', action), isTicked);
              }}
            />
          ))}
        </fieldset>
      )}
      <p className="candidate-hint">{text('candidate.hire.next')}</p>
    </div>
  );
}
