import { initials } from '@vandrel/core/person-name';
import { nameAt } from '@vandrel/sandbox/people';
import type { Company, User, World } from '@vandrel/sandbox/world';
import type { Candidate, Individual, Rating } from '../src/candidates/records';
import { jobStates } from '../src/codes';
import type { Questionnaire } from '../src/preferences/records';
import type { Application, HiringLocation, LinkedInSettings, Manager, PipelineTemplate, Stage } from '../src/records';
import { numberOf } from './candidate-profiles';
import type { KeptRequest } from './candidates-book';
import { firstPostings, firstQuestionnaires, firstTemplates } from './postings-first';
import { askBoards, boardsOf, choose, type KeptPosting, offered } from './postings-phases';
import { mayOf } from './postings-rights';
import { actAtStage } from './preferences-actions';
import { sampleAnswers } from './preferences-answers';

/** The first one applies while somebody may still be watching. */
const firstAfter = 20_000;
/** Five have by the next morning. */
const pause = 4 * 3_600_000;
const most = 12;

/** What the wizard edits. */
export type Content = Pick<KeptPosting, 'details' | 'state' | 'managers' | 'hiringPipelineTemplateId' | 'questionnaireId' | 'step'> & {
  boards: readonly string[];
};

/** One person, however often they apply. */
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
  at: number;
}
export interface KeptApplication {
  id: string;
  applicant: Applicant;
  posting: KeptPosting;
  stage: Stage;
  appliedAt: number;
  /** Where they have found the job; left out, on the company’s own page. */
  board?: string;
  hasResume: boolean;
  isViewed: boolean;
  ratings: KeptRating[];
  hired?: Application['hired'];
  /** To what was asked when they applied. */
  answers?: Candidate['answers'];
}

/** What a company keeps of its own hiring. */
export class PostingBook {
  readonly templates: PipelineTemplate[];
  readonly questionnaires: Questionnaire[] = firstQuestionnaires();
  readonly postings: KeptPosting[] = [];
  /** Who was asked what they think of somebody. */
  readonly requests: KeptRequest[] = [];
  linkedIn: LinkedInSettings = { indeedAccountEmail: 'jobs@example.com' };
  hasJobTarget = false;
  isFindemConnected = false;
  private applied: KeptApplication[] = [];
  private readonly applicants = new Map<string, Applicant>();
  private readonly lastNumbers: Record<string, number> = {};

  constructor(
    readonly company: Company,
    readonly world: World,
  ) {
    this.templates = firstTemplates(company);
    firstPostings(this);
  }

  now = (): number => this.world.now().getTime();
  newId(letter: string): string {
    const number = (this.lastNumbers[letter] ?? 0) + 1;
    this.lastNumbers[letter] = number;
    return `${letter}${this.company.clientId}-${number}`;
  }
  find = (id: string | undefined): KeptPosting | undefined => this.postings.find((posting) => posting.id === id);

  get locations(): HiringLocation[] {
    return this.world.book('company', this.company).places.locations.map(({ primaryId, locationName = '', startDate, endDate }) => ({
      id: primaryId.entityKey,
      name: locationName,
      startDate: startDate?.day,
      endDate: endDate?.day,
    }));
  }
  /** Who may look after a posting: who runs the company without working there, and its people. */
  get managers(): Manager[] {
    const { people, caid } = this.company;
    const users = this.world.users.filter((user) => user.caids.includes(caid) && mayOf(user, this.company).enabled);
    const hiring = new Set(users.map(({ weid, guid }) => weid ?? guid));
    const outside = users.flatMap(({ weid, guid, ...name }) => (weid ? [] : [{ ...name, weid: guid, photoId: undefined }]));
    return [...outside, ...people].map(({ weid, firstName, lastName, photoId }) => ({
      ueid: weid,
      displayText: `${firstName} ${lastName}`,
      initials: initials(firstName, lastName),
      photoId,
      hasHiringAdministration: hiring.has(weid),
    }));
  }

  add({ boards, ...content }: Content, by: User, more: Partial<KeptPosting> = {}): KeptPosting {
    const posting: KeptPosting = {
      id: this.newId('P'),
      created: this.world.now().toISOString(),
      creatorGuid: by.guid,
      stages: this.stagesOf(content.hiringPipelineTemplateId),
      boards: {},
      arrived: 0,
      ...content,
      ...more,
    };
    choose(posting, boards);
    this.postings.push(posting);
    return posting;
  }
  contentOf = ({ details, state, managers, hiringPipelineTemplateId, questionnaireId, step, boards }: KeptPosting): Content => ({
    details,
    state,
    managers,
    hiringPipelineTemplateId,
    questionnaireId,
    step,
    boards: offered.filter((id) => boards[id]?.selected),
  });

  /** Each change goes to the boards, too: they are asked once more where they have refused. */
  change(posting: KeptPosting, { boards, ...content }: Partial<Content>): KeptPosting {
    const { state = posting.state, hiringPipelineTemplateId: template = posting.hiringPipelineTemplateId } = content;
    if (template !== posting.hiringPipelineTemplateId) posting.stages = this.stagesOf(template);
    const hasTurned = state !== posting.state;
    // Until now they could apply.
    if (hasTurned) this.catchUp();
    Object.assign(posting, content);
    if (hasTurned) this.awaitApplicants(posting);
    if (boards) choose(posting, boards);
    askBoards(posting, this.now());
    return posting;
  }
  /** Whoever has applied stays in their stage, which has to be among them. */
  changeStages(posting: KeptPosting, stages: Stage[]): void {
    const standing = this.applicationsOf(posting);
    posting.stages = stages;
    for (const one of standing) one.stage = stages.find(({ id }) => id === one.stage.id)!;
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
    this.applied = this.applied.filter((one) => one.posting !== posting);
  }

  /** Also of those who have applied since somebody last asked. */
  get applications(): readonly KeptApplication[] {
    this.catchUp();
    return this.applied;
  }
  applicationsOf = (posting: KeptPosting): KeptApplication[] => this.applications.filter((one) => one.posting === posting);
  /** Who applies again is the same person, and who sends the same form again has applied once. */
  apply(posting: KeptPosting, person: Omit<Applicant, 'id'>, more: Partial<KeptApplication> = {}): KeptApplication {
    const key = person.email.toLowerCase();
    const present = this.applicants.get(key);
    const known = present && this.applied.find((one) => one.applicant === present && one.posting === posting);
    if (known) return known;
    const applicant = present ?? { id: this.newId('T'), ...person };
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
      answers: questionnaire && sampleAnswers(questionnaire, numberOf(applicant)),
      ...more,
    };
    this.applied.push(application);
    return application;
  }
  /** The same while somebody may be watching: what awaits applicants in the first stage happens. */
  receive(posting: KeptPosting, person: Omit<Applicant, 'id'>, more: Partial<KeptApplication>): void {
    const before = this.applied.length;
    const application = this.apply(posting, person, more);
    if (this.applied.length > before) actAtStage(this, application);
  }
  questionnaireOf = ({ questionnaireId }: KeptPosting): Questionnaire | undefined =>
    questionnaireId ? this.questionnaires.find(({ id }) => id === questionnaireId) : undefined;
  /** Whether it was done: two people never share an address. */
  correct(applicant: Applicant, change: Partial<Omit<Applicant, 'id'>>): boolean {
    const [former, email] = [applicant.email, change.email ?? applicant.email].map((one) => one.toLowerCase()) as [string, string];
    if ((this.applicants.get(email) ?? applicant) !== applicant) return false;
    this.applicants.delete(former);
    this.applicants.set(email, Object.assign(applicant, change));
    return true;
  }
  /** Nobody has applied under this name yet. */
  newcomer(): Omit<Applicant, 'id'> {
    const [firstName, lastName] = nameAt(1000 + this.applicants.size);
    return { firstName, lastName, email: `${firstName}.${lastName}@example.com`.toLowerCase() };
  }

  private stagesOf(template: string | undefined): Stage[] {
    const chosen = this.templates.find(({ id, isDefault }) => (template ? id === template : isDefault));
    return structuredClone(chosen?.stages ?? []);
  }
  private awaitApplicants(posting: KeptPosting): void {
    const isOpen = posting.publishedAt !== undefined && posting.state === jobStates.active;
    posting.nextApplicantAt = isOpen ? this.now() + firstAfter : undefined;
  }
  /** Has everybody apply who would have until now. */
  catchUp(): void {
    const now = this.now();
    for (const posting of this.postings) {
      while (posting.nextApplicantAt !== undefined && posting.nextApplicantAt <= now && posting.arrived < most) {
        const showing = Object.entries(boardsOf(posting, now)).flatMap(([id, { status }]) => (status === 'PUBLISHED' ? [id] : []));
        const board = [...showing, undefined][posting.arrived % (showing.length + 1)];
        this.receive(posting, this.newcomer(), { appliedAt: posting.nextApplicantAt, board });
        posting.nextApplicantAt += pause;
        posting.arrived += 1;
      }
    }
  }
}
