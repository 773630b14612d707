import './copying.css';
import { initials } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { objection } from '@vandrel/framework/errors';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelPaginationControls } from '@vandrel/framework/kit/pagination-controls';
import type { PickedPerson } from '@vandrel/framework/kit/person-picker';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { joinNames, useText } from '@vandrel/framework/locale';
import { mustAgreeTo } from '@vandrel/framework/notifications';
import { PaginationService } from '@vandrel/framework/paging';
import { type Place, stillHereCheck, usePlace } from '@vandrel/framework/place';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import {
  type CompanyChoice,
  type CopyJob,
  copyService,
  type NewCopyJob,
  startCopying,
} from '@vandrel/people/copying';
import { navigateToOverviewStage } from '@vandrel/quon/overview-stage';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { CopyHeader } from './copy-header';
import { ids } from './ids';
import { openCopyPage } from './open-copy-page';
import { choosePeople } from './people-dialog';
import { formerAmong, loadPeopleWithNamesakes, PeopleToCopyFinder } from './people-to-copy-finder';
import type { Key } from './texts/en';

/** Returns the parts of a name such as "Novák, Pavel", with the first name first. */
const firstNameFirst = (name: string): string[] => name.split(', ').reverse();

interface Copying {
  targetCaid: string;
  people: readonly PickedPerson[];
  sendQuonInvite: boolean;
  assignNewHireTasks: boolean;
}

/** Starts the copy job only once, even if the request is repeated. */
const newJobSave = (caid: string) =>
  new IdempotentSave<Omit<NewCopyJob, 'requestId'>, CopyJob | undefined>({
    create: (job, requestId) => startCopying(caid, { ...job, requestId }),
    find: async () => (await copyService.jobs({ caid }, { page: 0, size: 5 })).rows,
    // Two jobs with the same target company can follow each other within a minute, so only the id
    // shows whether the job already exists.
    isIt: () => false,
  });

/**
 * Asks whether to copy people who have left the company, or who may already exist in the other one.
 * The list shows them like all others, but the other company would pay them, or have them twice.
 */
async function mustAgreeToCopy(
  people: readonly PickedPerson[],
  header: Key,
  text: Key,
): Promise<void> {
  if (people.length === 0) return;
  const names = people.map(({ name }) => firstNameFirst(name).join(' '));
  await mustAgreeTo({ header, text, args: joinNames(names), yes: 'people.copying.formerYes' });
}

/** The form for a new copy job. After saving, it opens the page of the job. */
class NewJob extends EditForm<Copying, void> {
  readonly search = new PeopleToCopyFinder();
  private openStartedJob: (() => void) | undefined = undefined;

  constructor(private readonly companies: readonly CompanyChoice[]) {
    super({
      start: { targetCaid: '', people: [], sendQuonInvite: false, assignNewHireTasks: false },
      save: async ({ people, ...job }) => {
        if (people.length === 0)
          throw objection('people.copying.peopleSelectContainer.validation.required');
        const former = await formerAmong(people, this.caid);
        await mustAgreeToCopy(former, 'people.copying.former', 'people.copying.formerText');
        const known = await loadPeopleWithNamesakes(people, job.targetCaid);
        await mustAgreeToCopy(known, 'people.copying.known', 'people.copying.knownText');
        const assignNewHireTasks = job.assignNewHireTasks && this.hasTasks;
        const startedJob = await this.newJob!.save({
          ...job,
          assignNewHireTasks,
          weids: people.map(({ id }) => id),
        });
        this.openStartedJob = () =>
          startedJob ? openCopyPage.job(startedJob) : navigateToOverviewStage();
      },
      toast: 'people.copying.started',
    });
  }
  private newJob: ReturnType<typeof newJobSave> | undefined = undefined;
  private caid = '';

  connect({ company }: Place) {
    this.caid = company?.caid ?? '';
    this.newJob = newJobSave(this.caid);
  }

  /** True if the target company has tasks for new employees. */
  get hasTasks(): boolean {
    const target = this.companies.find(({ caid }) => caid === this.value.targetCaid);
    return target?.hasOnboarding ?? false;
  }

  override async save(): Promise<void> {
    const isHere = stillHereCheck();
    // The job may have started although its page didn't open. Saving again then only opens the
    // page, so that the same people aren't copied twice.
    if (!this.openStartedJob || this.isDirty()) {
      this.openStartedJob = undefined;
      await super.save();
    }
    if (isHere()) this.openStartedJob?.();
  }
}

const loadTargets = () => loadOnce((company) => copyService.targets({ caid: company?.caid ?? '' }));

export const PeopleMultiWorkerCopyNewJobApp = observer(function PeopleMultiWorkerCopyNewJobApp() {
  useSubappRegistration();
  const text = useText<Key>();
  const { company } = usePlace();
  const { load } = useController(loadTargets);
  return (
    <div className="people-copying">
      <CopyHeader
        title={`${text('people.copying.newJobHeaderView.header')} ${company?.displayName ?? ''}`}
        back={{
          text: 'people.copying.newJobHeaderView.backToOverviewButtonText',
          open: navigateToOverviewStage,
        }}
      />
      <QelLoad load={load} skeleton={<QelSkeleton className="zrt-container" rows={4} />}>
        {(companies) => (companies.length > 0 ? <Form companies={companies} /> : <NoCompany />)}
      </QelLoad>
    </div>
  );
});

const NoCompany = () => (
  <QelEmptyStateMessage
    icon="quon-i-building-bank-01"
    title="people.copying.noCompany"
    description="people.copying.noCompanyText"
  />
);

const Form = observer(function Form({ companies }: { companies: readonly CompanyChoice[] }) {
  const text = useText<Key>();
  const edit = useController(() => new NewJob(companies));
  return (
    <EditFields edit={edit} save="people.copying.start" autoId={ids.START}>
      {({ people }) => (
        <>
          <QelCard header="people.copying.companyContainer.title" autoId={ids.COMPANY}>
            <QelField
              {...edit.field('targetCaid')}
              label="people.copying.companySelectInput.selectCompanyText"
              required
              error="people.copying.companySelectInput.validation.required"
              empty="people.copying.companySelectInput.selectPlaceholderText"
              options={companies.map(({ caid, displayName = caid, displayId }) => [
                caid,
                displayId ? `${displayName} (${displayId})` : displayName,
              ])}
            />
            <p>{text('people.copying.companyContainer.pay')}</p>
          </QelCard>
          <People
            people={people}
            search={edit.search}
            onChange={(chosen) => edit.change({ people: chosen })}
          />
          <QelCard header="people.copying.optionsContainer.title">
            <fieldset className="people-copying-option">
              <legend>
                {text('people.copying.optionsContainer.sendQuonAccountInvitation.title')}
              </legend>
              <p>{text('people.copying.optionsContainer.sendQuonAccountInvitation.description')}</p>
              <QelCheck
                {...edit.field('sendQuonInvite')}
                label="people.copying.optionsContainer.sendQuonAccountInvitation.value"
              />
            </fieldset>
            {edit.hasTasks && (
              <fieldset className="people-copying-option">
                <legend>
                  {text('people.copying.optionsContainer.assignOnboardingTasks.title')}
                </legend>
                <p>{text('people.copying.optionsContainer.assignOnboardingTasks.description')}</p>
                <QelCheck
                  {...edit.field('assignNewHireTasks')}
                  label="people.copying.optionsContainer.assignOnboardingTasks.value"
                />
              </fieldset>
            )}
          </QelCard>
        </>
      )}
    </EditFields>
  );
});

interface PeopleProps {
  people: readonly PickedPerson[];
  search: PeopleToCopyFinder;
  onChange(people: readonly PickedPerson[]): void;
}

const People = observer(function People({ people, search, onChange }: PeopleProps) {
  const text = useText<Key>();
  const [pager] = useState(() => new PaginationService<PickedPerson>(10));
  useEffect(() => {
    const { compare } = new Intl.Collator();
    pager.setCollection(people.toSorted((one, other) => compare(one.name, other.name)));
  }, [people, pager]);
  const choose = async () => {
    const chosen = await choosePeople({ people, search });
    if (chosen) onChange(chosen);
  };
  return (
    <QelCard
      autoId={ids.PEOPLE}
      header={`${text('people.copying.peopleSelectContainer.title')} (${people.length})`}
      headerActions={
        <QelButton
          icon="cross-plus"
          text="people.copying.peopleSelectContainer.selectPeopleButtonText"
          autoId={ids.CHOOSE}
          onClick={() => void choose()}
        />
      }
    >
      {people.length === 0 ? (
        <p>{text('people.copying.peopleSelectContainer.noSelectionText')}</p>
      ) : (
        <QelCardList>
          {pager.items.map(({ id, name, detail, picture }) => (
            <li key={id} className="people-copying-person">
              <span>
                <QelAvatar
                  size="small"
                  imageId={picture}
                  initials={initials(...firstNameFirst(name))}
                />
                <span>
                  {name}
                  {detail && (
                    <small>
                      {text('people.copying.selectedPeopleList.id')} {detail}
                    </small>
                  )}
                </span>
              </span>
              <QelButton
                kind="tertiary"
                size="small"
                text="people.copying.selectedPeopleList.remove"
                onClick={() => onChange(people.filter((one) => one.id !== id))}
              >
                <span className="sr-only">{name}</span>
              </QelButton>
            </li>
          ))}
        </QelCardList>
      )}
      {pager.pages > 1 && <QelPaginationControls pager={pager} />}
    </QelCard>
  );
});
