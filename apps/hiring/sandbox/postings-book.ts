import { initials } from '@vandrel/core/person-name';
import { firstAndLastNameAt } from '@vandrel/sandbox/people';
import type { Company, User, World } from '@vandrel/sandbox/world';
import type { Candidate, Individual, Rating } from '../src/candidates/records';
import { jobStates } from '../src/codes';
import type { Questionnaire } from '../src/preferences/records';
import type {
  HiringLocation,
  HiringManager,
  JobApplication,
  LinkedInSettings,
  PipelineStage,
  PipelineTemplate,
} from '../src/records';
import { seedOf } from './candidate-profiles';
import type { KeptFeedbackRequest } from './candidates-book';
import {
  boardsOf,
  type KeptPosting,
  offeredBoardIds,
  sendToBoards,
  setSelectedBoards,
} from './postings-phases';
import { permissionsOf } from './postings-rights';
import { addSamplePostings, sampleQuestionnaires, sampleTemplates } from './postings-samples';
import { runStageActions } from './preferences-actions';
import { sampleAnswers } from './preferences-answers';

/** In milliseconds. The first applicant comes while the user may still be looking. */
const timeToFirstApplicant = 20_000;
/** In milliseconds. With this pause, there are five applicants by the next morning. */
const timeBetweenApplicants = 4 * 3_600_000;
const maxNewApplicants = 12;

/** The fields that the wizard edits. */
export type PostingContent = Pick<
  KeptPosting,
  'details' | 'state' | 'managers' | 'hiringPipelineTemplateId' | 'questionnaireId' | 'step'
> & {
  boards: readonly string[];
};

/** One person, however many applications they have. */
export interface Applicant {
  id: string;
  firstName: string;
  lastName: string;
  email: string;
}
export interface KeptRating {
  id: string;
  author: Individual;
  stars: Rating['stars'];
  comment?: string;
  ratedAt: number;
}
export interface KeptApplication {
  id: string;
  applicant: Applicant;
  posting: KeptPosting;
  stage: PipelineStage;
  appliedAt: number;
  /**
   * The job board on which the applicant found the job. Missing if it was the company's own page.
   */
  board?: string;
  hasResume: boolean;
  isViewed: boolean;
  ratings: KeptRating[];
  hired?: JobApplication['hired'];
  /** The answers to the questionnaire that the job had at that time. */
  answers?: Candidate['answers'];
}

export class PostingBook {
  readonly templates: PipelineTemplate[];
  readonly questionnaires: Questionnaire[] = sampleQuestionnaires();
  readonly postings: KeptPosting[] = [];
  readonly feedbackRequests: KeptFeedbackRequest[] = [];
  linkedIn: LinkedInSettings = { indeedAccountEmail: 'jobs@example.com' };
  hasJobTarget = false;
  isFindemConnected = false;
  private storedApplications: KeptApplication[] = [];
  private readonly applicants = new Map<string, Applicant>();
  private readonly lastNumbers: Record<string, number> = {};

  constructor(
    readonly company: Company,
    readonly world: World,
  ) {
    this.templates = sampleTemplates(company);
    addSamplePostings(this);
  }

  now = (): number => this.world.now().getTime();
  newId(letter: string): string {
    const number = (this.lastNumbers[letter] ?? 0) + 1;
    this.lastNumbers[letter] = number;
    return `${letter}${this.company.clientId}-${number}`;
  }
  find = (id: string | undefined): KeptPosting | undefined =>
    this.postings.find((posting) => posting.id === id);

  get locations(): HiringLocation[] {
    return this.world
      .book('company', this.company)
      .places.locations.map(({ primaryId, locationName = '', startDate, endDate }) => ({
        id: primaryId.entityKey,
        name: locationName,
        startDate: startDate?.day,
        endDate: endDate?.day,
      }));
  }
  /** Everyone who can manage a posting: hiring users who aren't employees, and all employees. */
  get managers(): HiringManager[] {
    const { people, caid } = this.company;
    const users = this.world.users.filter(
      (user) => user.caids.includes(caid) && permissionsOf(user, this.company).enabled,
    );
    const hiringIds = new Set(users.map(({ weid, guid }) => weid ?? guid));
    const usersWithoutEmployment = users
      .filter(({ weid }) => !weid)
      .map(({ guid, firstName, lastName }) => ({
        weid: guid,
        firstName,
        lastName,
        photoId: undefined,
      }));
    return [...usersWithoutEmployment, ...people].map(({ weid, firstName, lastName, photoId }) => ({
      ueid: weid,
      displayText: `${firstName} ${lastName}`,
      initials: initials(firstName, lastName),
      photoId,
      hasHiringAdministration: hiringIds.has(weid),
    }));
  }

  add(
    { boards, ...content }: PostingContent,
    creator: User,
    otherFields: Partial<KeptPosting> = {},
  ): KeptPosting {
    const posting: KeptPosting = {
      id: this.newId('P'),
      created: this.world.now().toISOString(),
      creatorGuid: creator.guid,
      stages: this.stagesOf(content.hiringPipelineTemplateId),
      boards: {},
      newApplicantCount: 0,
      ...content,
      ...otherFields,
    };
    setSelectedBoards(posting, boards);
    this.postings.push(posting);
    return posting;
  }
  contentOf = ({
    details,
    state,
    managers,
    hiringPipelineTemplateId,
    questionnaireId,
    step,
    boards,
  }: KeptPosting): PostingContent => ({
    details,
    state,
    managers,
    hiringPipelineTemplateId,
    questionnaireId,
    step,
    boards: offeredBoardIds.filter((id) => boards[id]?.selected),
  });

  /**
   * Changes a posting. Sends it to all selected boards that don't show it yet, also to those that
   * have refused it.
   */
  change(posting: KeptPosting, { boards, ...content }: Partial<PostingContent>): KeptPosting {
    const {
      state = posting.state,
      hiringPipelineTemplateId: template = posting.hiringPipelineTemplateId,
    } = content;
    if (template !== posting.hiringPipelineTemplateId) posting.stages = this.stagesOf(template);
    const isStateChanged = state !== posting.state;
    // Adds the applicants who came before the change.
    if (isStateChanged) this.catchUp();
    Object.assign(posting, content);
    if (isStateChanged) this.awaitApplicants(posting);
    if (boards) setSelectedBoards(posting, boards);
    sendToBoards(posting, this.now());
    return posting;
  }
  /** Applicants stay in their stage, so the new stages must include it. */
  changeStages(posting: KeptPosting, stages: PipelineStage[]): void {
    const applications = this.applicationsOf(posting);
    posting.stages = stages;
    for (const application of applications)
      application.stage = stages.find(({ id }) => id === application.stage.id)!;
    this.change(posting, {});
  }
  publish(posting: KeptPosting, boards: readonly string[] | undefined): KeptPosting {
    if (posting.publishedAt === undefined) {
      posting.publishedAt = this.now();
      this.awaitApplicants(posting);
    }
    return this.change(posting, { ...(boards && { boards }), step: undefined });
  }
  remove(posting: KeptPosting): void {
    this.postings.splice(this.postings.indexOf(posting), 1);
    this.storedApplications = this.storedApplications.filter((one) => one.posting !== posting);
  }

  /** Includes those that came since the last request. */
  get applications(): readonly KeptApplication[] {
    this.catchUp();
    return this.storedApplications;
  }
  applicationsOf = (posting: KeptPosting): KeptApplication[] =>
    this.applications.filter((one) => one.posting === posting);
  /**
   * Adds an application. The email address identifies the applicant, and a second application for
   * the same job changes nothing.
   */
  apply(
    posting: KeptPosting,
    person: Omit<Applicant, 'id'>,
    more: Partial<KeptApplication> = {},
  ): KeptApplication {
    const key = person.email.toLowerCase();
    const applicant = this.applicants.get(key) ?? { id: this.newId('T'), ...person };
    const earlierApplication = this.storedApplications.find(
      (application) => application.applicant === applicant && application.posting === posting,
    );
    if (earlierApplication) return earlierApplication;
    const questionnaire = this.questionnaireOf(posting);
    this.applicants.set(key, applicant);
    const application: KeptApplication = {
      id: this.newId('A'),
      applicant,
      posting,
      stage: posting.stages[0]!,
      appliedAt: this.now(),
      hasResume: true,
      isViewed: false,
      ratings: [],
      answers: questionnaire && sampleAnswers(questionnaire, seedOf(applicant)),
      ...more,
    };
    this.storedApplications.push(application);
    return application;
  }
  /** Adds an application and runs the actions of the first stage. */
  receive(
    posting: KeptPosting,
    person: Omit<Applicant, 'id'>,
    more: Partial<KeptApplication>,
  ): void {
    const countBefore = this.storedApplications.length;
    const application = this.apply(posting, person, more);
    const isNew = this.storedApplications.length > countBefore;
    if (isNew) runStageActions(this, application);
  }
  questionnaireOf = ({ questionnaireId }: KeptPosting): Questionnaire | undefined =>
    questionnaireId ? this.questionnaires.find(({ id }) => id === questionnaireId) : undefined;
  /** Returns false if another applicant already has the new email address. */
  correct(applicant: Applicant, change: Partial<Omit<Applicant, 'id'>>): boolean {
    const formerKey = applicant.email.toLowerCase();
    const key = (change.email ?? applicant.email).toLowerCase();
    const owner = this.applicants.get(key);
    if (owner && owner !== applicant) return false;
    Object.assign(applicant, change);
    this.applicants.delete(formerKey);
    this.applicants.set(key, applicant);
    return true;
  }
  /** Returns a new applicant with a name that no other has. */
  newcomer(): Omit<Applicant, 'id'> {
    const [firstName, lastName] = firstAndLastNameAt(1000 + this.applicants.size);
    return { firstName, lastName, email: `${firstName}.${lastName}@example.com`.toLowerCase() };
  }

  private stagesOf(template: string | undefined): PipelineStage[] {
    const chosen = this.templates.find(({ id, isDefault }) =>
      template ? id === template : isDefault,
    );
    return structuredClone(chosen?.stages ?? []);
  }
  private awaitApplicants(posting: KeptPosting): void {
    const isOpen = posting.publishedAt !== undefined && posting.state === jobStates.active;
    posting.nextApplicantAt = isOpen ? this.now() + timeToFirstApplicant : undefined;
  }
  /** Adds all applications that have come since the last call. */
  catchUp(): void {
    const now = this.now();
    for (const posting of this.postings) {
      while (
        posting.nextApplicantAt !== undefined &&
        posting.nextApplicantAt <= now &&
        posting.newApplicantCount < maxNewApplicants
      ) {
        const boards = boardsOf(posting, now);
        const publishedIds = Object.keys(boards).filter((id) => boards[id]!.status === 'PUBLISHED');
        // Applicants come from each board in turn, and then from the company's own page.
        const sources = [...publishedIds, undefined];
        const board = sources[posting.newApplicantCount % sources.length];
        this.receive(posting, this.newcomer(), { appliedAt: posting.nextApplicantAt, board });
        posting.nextApplicantAt += timeBetweenApplicants;
        posting.newApplicantCount += 1;
      }
    }
  }
}
