import { pickBy, union } from 'es-toolkit';
import { jobBoards, jobStates } from '../codes';
import { payPeriods } from '../job-board/codes';
import { amountIn } from '../job-board/job-form';
import { isOnBoard, managersIn } from '../posting/job-record';
import type { HiringManager, JobDraft, JobPosting } from '../records';

/** The values of the form. Amounts are as the user typed them. */
export interface PostingForm {
  title: string;
  type: string;
  workplaceType: string;
  locationId: string;
  description: string;
  minimumPay: string;
  maximumPay: string;
  payPeriod: string;
  /** If empty, the company's default template is used. */
  hiringPipelineTemplateId: string;
  managers: readonly HiringManager[];
  questionnaireId: string;
  state: string;
  /** Includes boards that the page doesn't offer, so that the job stays on them. */
  boards: readonly string[];
}

export function formOf(posting: Partial<JobPosting> = {}): PostingForm {
  const {
    details,
    hiringPipelineTemplateId = '',
    managers,
    questionnaireId = '',
    state = jobStates.active,
    boards = {},
  } = posting;
  const {
    title = '',
    type = '',
    workplaceType = '',
    locationId = '',
    description = '',
    salary,
  } = details ?? {};
  const { minimumPay = '', maximumPay = '', payPeriod } = salary ?? {};
  const hasAmount = Number(minimumPay || maximumPay) !== 0;
  // The default is only used without an amount. Otherwise, a yearly pay could become an hourly one.
  const defaultPayPeriod = hasAmount ? '' : payPeriods.hour;
  const knownBoards = union(Object.keys(jobBoards), Object.keys(boards));
  return {
    title,
    type,
    workplaceType,
    locationId,
    description,
    payPeriod: payPeriod ?? defaultPayPeriod,
    // Services send amounts as numbers or texts, with 0 for none, and the state in upper or lower
    // case.
    minimumPay: `${minimumPay || ''}`,
    maximumPay: `${maximumPay || ''}`,
    state: state.toUpperCase(),
    hiringPipelineTemplateId,
    managers: managersIn(managers),
    questionnaireId,
    boards: knownBoards.filter((id) => isOnBoard(posting, id)),
  };
}

/** Amounts that today's form wouldn't accept stay as they were saved. */
const payToSave = (typed: string): string => amountIn(typed) ?? typed.trim();

export function draftOf(form: PostingForm): JobDraft {
  const {
    title,
    type,
    workplaceType,
    locationId,
    description,
    payPeriod,
    state,
    managers,
    boards,
  } = form;
  const { hiringPipelineTemplateId, questionnaireId } = form;
  const minimumPay = payToSave(form.minimumPay);
  const maximumPay = payToSave(form.maximumPay);
  const isRange = maximumPay !== '' && maximumPay !== minimumPay;
  const salary = (minimumPay || maximumPay) && {
    minimumPay,
    ...(isRange && { maximumPay }),
    ...(payPeriod && { payPeriod }),
  };
  return {
    details: {
      title: title.trim(),
      type,
      locationId,
      description,
      ...(salary && { salary }),
      ...(workplaceType && { workplaceType }),
    },
    state,
    managers: [...managers],
    boards: [...boards],
    ...pickBy({ hiringPipelineTemplateId, questionnaireId }, Boolean),
  };
}
