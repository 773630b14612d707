import { createRefuseWith, pairedRefusalTranslator, type Refusal } from '@vandrel/sandbox/refusals';
import { isPlainObject } from 'es-toolkit';
import { jobBoards, jobStates, workplaceTypes } from '../src/codes';
import { jobTypes, payPeriods } from '../src/job-board/codes';
import type { JobDraft } from '../src/records';
import { isRightPay } from './jobs-input';
import type { PostingBook, PostingContent } from './postings-book';
import type { KeptPosting } from './postings-phases';
import { preferencesTexts } from './preferences-texts';

const texts = {
  ...preferencesTexts,
  HIRE101: ['Give the job a title.', 'Ponga un título al empleo.'],
  HIRE102: ['The title is longer than {0} characters.', 'El título tiene más de {0} caracteres.'],
  HIRE103: ['Choose a job type.', 'Elija el tipo de trabajo.'],
  HIRE104: ['Choose a location.', 'Elija una ubicación.'],
  HIRE105: [
    'This location no longer exists. Choose another one.',
    'Esta ubicación ya no existe. Elija otra.',
  ],
  HIRE106: ['Describe the job.', 'Describa el empleo.'],
  HIRE107: [
    'The description is longer than {0} characters.',
    'La descripción tiene más de {0} caracteres.',
  ],
  HIRE108: [
    'Check the pay. Enter amounts above zero, the lower one first.',
    'Revise el pago. Escriba importes mayores que cero, primero el menor.',
  ],
  HIRE109: [
    '{0} can’t manage jobs here. Choose someone else.',
    '{0} no puede administrar empleos aquí. Elija a otra persona.',
  ],
  HIRE110: [
    'This hiring process no longer exists. Choose another one.',
    'Este proceso de contratación ya no existe. Elija otro.',
  ],
  HIRE111: [
    'People have already applied, so you can’t choose another hiring process.',
    'Ya hay postulaciones, así que no se puede elegir otro proceso de contratación.',
  ],
  HIRE112: [
    'This questionnaire no longer exists. Choose another one.',
    'Este cuestionario ya no existe. Elija otro.',
  ],
  HIRE203: [
    'Your company doesn’t have a JobTarget account yet.',
    'Su empresa todavía no tiene una cuenta en JobTarget.',
  ],
  HIRE204: ['Your company isn’t connected to Findem.', 'Su empresa no está conectada con Findem.'],
  HIRE205: [
    'Enter the number of your company’s LinkedIn page.',
    'Escriba el número de la página de su empresa en LinkedIn.',
  ],
  HIRE206: ['Check the email address.', 'Revise el correo electrónico.'],
  HIRE301: [
    'The job board was too busy to accept the job.',
    'La bolsa de trabajo estaba saturada y no aceptó el empleo.',
  ],
} as const;
type Id = keyof typeof texts;
export const hiringMessage = pairedRefusalTranslator(texts);

export const refuseWith = createRefuseWith(hiringMessage);

/** An error that the user has to correct. */
export type Fault = Refusal<Id>;
type Check = [isWrong: unknown, field: string, id: Id, ...args: unknown[]];
export const faultsOf = (checks: readonly Check[]): Fault[] =>
  checks.flatMap(([isWrong, field, id, ...args]) =>
    isWrong ? [{ id, args: args.map(String), field }] : [],
  );

const longest = { title: 200, description: 30_000 };
const isCode = (codes: Record<string, string>, value: unknown) =>
  !value || Object.values(codes).includes(`${value}`);

/** True if a value can't come from the page. This is an error in the page, not of the user. */
export const isMalformed = ({
  details,
  state,
  boards,
  managers = [],
}: Partial<JobDraft>): boolean =>
  !isPlainObject(details) ||
  !isCode(jobTypes, details.type) ||
  !isCode(workplaceTypes, details.workplaceType) ||
  !isCode(payPeriods, details.salary?.payPeriod) ||
  !state ||
  !isCode(jobStates, state) ||
  !Array.isArray(managers) ||
  !Array.isArray(boards) ||
  !boards.every((id) => typeof id === 'string');

/** Returns the posting as it is saved. Managers who aren't allowed are left out. */
export function contentIn(
  draft: JobDraft,
  book: PostingBook,
  posting?: KeptPosting,
): PostingContent {
  const { title, type, locationId, description, salary, workplaceType } = draft.details;
  const text = (value: unknown) => `${value ?? ''}`;
  const knownManagers = [...book.managers, ...(posting?.managers ?? [])];
  return {
    details: {
      title: text(title).trim(),
      type: text(type),
      locationId: text(locationId),
      description: text(description),
      ...(salary && (salary.minimumPay || salary.maximumPay) && { salary }),
      ...(workplaceType && { workplaceType }),
    },
    state: draft.state,
    managers: (draft.managers ?? []).flatMap(
      ({ ueid }) => knownManagers.find((one) => one.ueid === ueid) ?? [],
    ),
    hiringPipelineTemplateId:
      draft.hiringPipelineTemplateId ||
      posting?.hiringPipelineTemplateId ||
      book.templates.find(({ isDefault }) => isDefault)?.id,
    questionnaireId: draft.questionnaireId || undefined,
    step: posting?.publishedAt === undefined ? draft.step : undefined,
    boards: Object.keys(jobBoards).filter((id) => draft.boards.includes(id)),
  };
}

/**
 * Returns the errors that the user has to correct, by field. Most fields of a draft can be empty.
 */
export function faultsIn(
  content: PostingContent,
  book: PostingBook,
  {
    posting,
    isDraft,
    managers = [],
  }: { posting?: KeptPosting; isDraft?: boolean; managers?: JobDraft['managers'] },
): Fault[] {
  const { details, hiringPipelineTemplateId: template, questionnaireId } = content;
  const { title, type, locationId, description, salary } = details;
  const stranger = managers.find(({ ueid }) => !content.managers.some((one) => one.ueid === ueid));
  const isNew = template !== posting?.hiringPipelineTemplateId;
  return faultsOf([
    [!title, 'title', 'HIRE101'],
    [title.length > longest.title, 'title', 'HIRE102', longest.title],
    [!isDraft && !type, 'type', 'HIRE103'],
    [!isDraft && !locationId, 'locationId', 'HIRE104'],
    [locationId && !book.locations.some(({ id }) => id === locationId), 'locationId', 'HIRE105'],
    [!isDraft && !description.trim(), 'description', 'HIRE106'],
    [description.length > longest.description, 'description', 'HIRE107', longest.description],
    [salary && !isRightPay(salary), 'salary', 'HIRE108'],
    [stranger, 'managers', 'HIRE109', stranger?.displayText],
    [
      isNew && !book.templates.some(({ id }) => id === template),
      'hiringPipelineTemplateId',
      'HIRE110',
    ],
    [
      isNew && posting && book.applicationsOf(posting).length > 0,
      'hiringPipelineTemplateId',
      'HIRE111',
    ],
    [
      questionnaireId && !book.questionnaires.some(({ id }) => id === questionnaireId),
      'questionnaireId',
      'HIRE112',
    ],
  ]);
}
