import { pickBy, union } from 'es-toolkit';
import { jobBoards, jobStates } from '../codes';
import { payPeriods } from '../job-board/codes';
import { amountIn } from '../job-board/job-form';
import { isOnBoard, managersIn } from '../posting/job-record';
import type { HiringManager, JobDraft, JobPosting } from '../records';

/** What somebody writes of a posting, field by field. Amounts are as they were typed. */
export interface PostingForm {
  title: string;
  type: string;
  workplaceType: string;
  locationId: string;
  description: string;
  minimumPay: string;
  maximumPay: string;
  payPeriod: string;
  /** Empty, it is the company’s usual process. */
  hiringPipelineTemplateId: string;
  managers: readonly HiringManager[];
  questionnaireId: string;
  state: string;
  /** Also those that aren’t offered here: the job stays on them. */
  boards: readonly string[];
}

export function formOf(posting: Partial<JobPosting> = {}): PostingForm {
  const { details, hiringPipelineTemplateId = '', managers, questionnaireId = '', state = jobStates.active, boards = {} } = posting;
  const { title = '', type = '', workplaceType = '', locationId = '', description = '', salary } = details ?? {};
  const { minimumPay = '', maximumPay = '' } = salary ?? {};
  // A yearly pay must not become an hourly one.
  const { payPeriod = Number(minimumPay || maximumPay) === 0 ? payPeriods.hour : '' } = salary ?? {};
  return {
    title,
    type,
    workplaceType,
    locationId,
    description,
    payPeriod,
    // Services write both in more than one way, and none as 0.
    minimumPay: `${minimumPay || ''}`,
    maximumPay: `${maximumPay || ''}`,
    state: state.toUpperCase(),
    hiringPipelineTemplateId,
    managers: managersIn(managers),
    questionnaireId,
    boards: union(Object.keys(jobBoards), Object.keys(boards)).filter((id) => isOnBoard(posting, id)),
  };
}

/** What nobody could enter today was stored like that, and stays. */
const payIn = (typed: string): string => amountIn(typed) ?? typed.trim();

export function draftOf(form: PostingForm): JobDraft {
  const { title, type, workplaceType, locationId, description, payPeriod, state, managers, boards } = form;
  const { hiringPipelineTemplateId, questionnaireId } = form;
  const minimumPay = payIn(form.minimumPay);
  const maximumPay = payIn(form.maximumPay);
  const salary = (minimumPay || maximumPay) && {
    minimumPay,
    ...(maximumPay && maximumPay !== minimumPay && { maximumPay }),
    ...(payPeriod && { payPeriod }),
  };
  return {
    details: { title: title.trim(), type, locationId, description, ...(salary && { salary }), ...(workplaceType && { workplaceType }) },
    state,
    managers: [...managers],
    boards: [...boards],
    ...pickBy({ hiringPipelineTemplateId, questionnaireId }, Boolean),
  };
}
