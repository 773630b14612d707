import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { logAndSwallow, mustBeTold, objection, UserCancellationError } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelCheck, QelField, QelRadios } from '@vandrel/framework/kit/field';
import { codeText, textBy, useText } from '@vandrel/framework/locale';
import { agreedTo } from '@vandrel/framework/notifications';
import { SingleEntry } from '@vandrel/framework/sent-once';
import { Tracker } from '@vandrel/framework/tracking';
import { isEqual } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { hiringService, POSTINGS } from '../../client';
import { isClosed } from '../../posting/job-record';
import { candidateService } from '../client';
import { hireActions, hireTypes } from '../codes';
import { standingOffer } from '../offers/offers';
import { drawerInSight } from '../opened/in-sight';
import { stillStands } from '../opened/still-stands';
import { keyOf, type Subject } from '../opened/subject';
import type { HireOptions, HireRequest } from '../records';
import type { Key } from '../texts/en';
import { hireEvents } from './hire-events';
import { type Hired, openAdding } from './open-adding';

const textOf = textBy<Key>();

export interface HireContext extends Required<HireOptions>, Pick<Hired, 'below' | 'candidate' | 'subject'> {}
interface HireForm extends HireRequest {
  /** Of `hireActions`. */
  actions: string[];
}

/** Once somebody is hired. Nobody is told twice, also where the answer was lost. */
async function actAlso({ caid, applicationId, jobPostId }: Subject, actions: string[], entry: SingleEntry) {
  const at = { caid, jobPostId };
  const isDone = async () => {
    const [posting, applications] = await Promise.all([hiringService.posting(at), hiringService.applications(at)]);
    const areTold = applications.every(({ isStatusFinal }) => isStatusFinal);
    return (isClosed(posting) || !actions.includes(hireActions.closeJob)) && (areTold || !actions.includes(hireActions.tellOthers));
  };
  try {
    await entry.send(() => candidateService.hireActions({ caid, applicationId }, { actions }), isDone);
  } catch (error) {
    if (!mustBeTold(error)) throw error;
    Tracker.errors.log(error);
    throw objection('candidate.hire.alsoFailed');
  }
  if (actions.includes(hireActions.closeJob)) tellChange(POSTINGS);
}

function hiring() {
  const entry = new SingleEntry();
  const also = new SingleEntry();
  /** What else is to happen may have failed: then only that goes again. */
  let done: HireRequest | undefined;
  const edit: EditDrawer<HireForm, HireContext> = new EditDrawer({
    open: ({ companies, hireTypes: types, subject }) => ({
      caid: (companies.find(({ caid }) => caid === subject.caid) ?? companies[0]!).caid,
      hireType: types.includes(hireTypes.employee) ? hireTypes.employee : types[0]!,
      actions: [],
    }),
    async save({ actions, ...worker }, { below, companies, subject, candidate }) {
      const company = companies.find(({ caid }) => caid === worker.caid)!;
      const text: Key = worker.hireType === hireTypes.employee ? 'candidate.hire.ask' : 'candidate.hire.askContractor';
      const said = textOf(text, subject.name, company.name);
      if (!(await agreedTo({ header: 'candidate.hire.header', text: said, yes: 'candidate.hire' }))) {
        hireEvents.decline(subject, said);
        throw new UserCancellationError();
      }
      const report = (isDone: boolean) => {
        hireEvents.save(subject, company, worker.hireType, isDone);
        hireEvents.confirm(subject, said, isDone);
      };
      const hire = () =>
        entry.send(
          async () => {
            await stillStands(subject);
            await candidateService.hire({ caid: subject.caid, applicationId: subject.applicationId }, { worker });
          },
          async () => (await candidateService.candidate(keyOf(subject))).hired?.caid === worker.caid,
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
      const offer = await standingOffer(subject);
      // Whoever has gone on meanwhile reads in the candidate's drawer what is still to do.
      return drawerInSight(edit) && { below, candidate, subject, company, hireType: worker.hireType, offer };
    },
    toast(hired: Hired | undefined) {
      if (!hired) return 'candidate.hire.done' satisfies Key;
      // This drawer has just gone, and the next one says itself that somebody is hired.
      void openAdding(hired).catch(logAndSwallow('The candidate says that it is still to be done.'));
      return undefined;
    },
    onAsked: ({ cause }) => hireEvents.ask(cause),
    onAnswered: hireEvents.answer,
    onLeft: ({ cause }, { subject }) => cause === 'cancel' && hireEvents.cancel(subject),
  });
  return edit;
}

/** Hires somebody who has applied: into which company, as what, and what else is to happen. */
export const HireDrawer = observer(function HireDrawer() {
  const edit = useController(hiring);
  return (
    <EditFrame edit={edit} title="candidate.hire" subtitle={edit.context?.subject.name} save="candidate.hire">
      {() => <Fields edit={edit} />}
    </EditFrame>
  );
});

function Fields({ edit }: { edit: EditDrawer<HireForm, HireContext> }) {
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
            hireEvents.chooseCompany(subject);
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
          hireEvents.chooseType(subject);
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
                hireEvents.tick(subject, codeText('candidate.hire.also.', action), isTicked);
              }}
            />
          ))}
        </fieldset>
      )}
      <p className="candidate-hint">{text('candidate.hire.next')}</p>
    </div>
  );
}
