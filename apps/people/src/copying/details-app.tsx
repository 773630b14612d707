import './copying.css';
import { standardFormatName } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { logAndSwallow } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { trustedContext } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { codeText, useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { SubappManager } from '@vandrel/framework/subapps';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import { PEOPLE } from '@vandrel/people/adding';
import { loadPeople } from '@vandrel/people/client';
import { type CopiedPerson, type CopyJob, copyService } from '@vandrel/people/copying';
import { canOpenPerson, openPerson } from '@vandrel/people/drawers';
import { nameOf } from '@vandrel/people/person';
import { navigateToOverviewStage } from '@vandrel/quon/overview-stage';
import { quon } from '@vandrel/quon/quon';
import { observer } from 'mobx-react-lite';
import { noValueText } from '../person/no-value-text';
import { CopyHeader } from './copy-header';
import { CopyStatus } from './copy-status';
import { ids } from './ids';
import type { CopyJobPageContext } from './open-copy-page';
import { PolledRows } from './polled-rows';
import type { Key } from './texts/en';

const screenStateName = 'people.copying.job';
const personChanged = 'legacy-partyItem-event-bus-messages';

/** The state of the page of one copy job, with the status of each person. */
class CopyJobDetails {
  /** Undefined until the page is loaded. Null if the page was opened without a job. */
  job: CopyJob | null | undefined = undefined;
  private caid = '';
  readonly people = new PolledRows({
    async load(job: CopyJob, caid: string) {
      const rows = await withNames(
        copyService.people({
          caid,
          copyJobId: job.copyJobId,
          additionalCaid: otherCaidOf(job, caid),
        }),
      );
      return { rows, total: rows.length };
    },
    loadAgain: (copyJobDetailsIds, job: CopyJob, caid: string) =>
      withNames(
        copyService.progress(
          { caid, additionalCaid: otherCaidOf(job, caid) },
          { copyJobDetailsIds },
        ),
      ),
    keyOf: ({ id }) => id,
    statusOf: ({ status }) => status,
    onFinished: () => tellChange(PEOPLE),
  });

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.caid = place.company?.caid ?? '';
    const load = async (_change: unknown, context: unknown) => this.open(place, context);
    return [
      inject(SubappManager).registerSubapp(this, { id: place.id, load }),
      quon.bus.on(personChanged, this.reloadIfListed),
      ...this.people.connect(),
    ];
  }

  private open(place: Place, context: unknown) {
    const { job } = trustedContext<CopyJobPageContext>(context) ?? {};
    if (job) keepScreenState(screenStateName, place, { job });
    this.job = job ?? keptScreenState<CopyJobPageContext>(screenStateName, place)?.job ?? null;
    if (this.job) this.people.run(this.job, this.caid);
  }

  /** Loads the people again if the record of one of them has changed. */
  private readonly reloadIfListed = (message?: { weid?: string; caid?: string }) => {
    const { weid, caid } = message ?? {};
    if (!weid || !caid) return;
    const isListed = this.people.rows.some(
      ({ target }) => target?.workerId === weid && target.caid === caid,
    );
    if (isListed) void this.people.reload();
  };
}

const otherCaidOf = ({ sourceCaid, targetCaid }: CopyJob, caid: string) =>
  caid === sourceCaid ? targetCaid : sourceCaid;

/**
 * Adds missing names. For people who were copied, some services return only their id in the other
 * company.
 */
async function withNames(answer: Promise<CopiedPerson[]>): Promise<CopiedPerson[]> {
  const people = await answer;
  const [nameless] = people.filter(({ name: called, target }) => !called && target?.workerId);
  if (!nameless?.target?.caid) return people;
  const knownPeople = await loadPeople([{ caid: nameless.target.caid, displayId: '' }]).catch(
    logAndSwallow('Who was copied is not known by name.'),
  );
  const names = new Map(
    knownPeople?.map(({ key, names: of }) => [key.weid, nameOf(of, { order: 'last' })]),
  );
  return people.map((one) => ({
    ...one,
    name: one.name || names.get(one.target?.workerId ?? ''),
  }));
}

export const PeopleMultiWorkerCopyDetailsApp = observer(function PeopleMultiWorkerCopyDetailsApp() {
  const text = useText<Key>();
  const dates = useDates();
  const { job, people } = useController(() => new CopyJobDetails());
  const { sourceClientLegalName: sourceName, targetClientLegalName: targetName } = job ?? {};
  const title =
    sourceName && targetName
      ? text('people.copying.mainHeader', sourceName, targetName)
      : text('people.copying.header.joblessHeader');
  return (
    <div className="people-copying">
      <CopyHeader
        title={title}
        back={{ text: 'people.copying.header.back', open: navigateToOverviewStage }}
      >
        {dates.moment(job?.createdOn)}
      </CopyHeader>
      {job === null && (
        <QelEmptyStateMessage
          icon="quon-i-people-people-01"
          title="people.copying.missingJobContext.caption"
        >
          <QelButton
            kind="primary"
            text="people.copying.missingJobContext.action"
            onClick={navigateToOverviewStage}
          />
        </QelEmptyStateMessage>
      )}
      {job && (
        <QelCard autoId={ids.DETAILS} header="people.copying.people">
          <QelLoad load={people.load} skeleton={<QelSkeleton rows={5} />}>
            {() => (
              <QelCardList>
                {people.rows.map((person) => (
                  <Person key={person.id} person={person} />
                ))}
              </QelCardList>
            )}
          </QelLoad>
        </QelCard>
      )}
    </div>
  );
});

function Person({
  person: { id, name: called, status, reason, target },
}: {
  person: CopiedPerson;
}) {
  const { workerId: weid, caid: ssoCaid } = target ?? {};
  const open =
    weid && ssoCaid && canOpenPerson() ? () => void openPerson({ weid, ssoCaid }) : undefined;
  return (
    <QelRow onOpen={open} autoId={`${ids.DETAILS}.${id}`}>
      <span className="people-copying-job">
        {standardFormatName(called) || noValueText}
        {reason && <small>{codeText('people.copying.reason.', reason)}</small>}
      </span>
      <CopyStatus status={status} />
    </QelRow>
  );
}
