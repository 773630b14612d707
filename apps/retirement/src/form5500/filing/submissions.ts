import { tellChange } from '@vandrel/framework/eventing';
import { IdempotentRequests, type RequestPhase } from '@vandrel/framework/idempotent-requests';
import { pick } from 'es-toolkit';
import { observable } from 'mobx';
import type { PlanCompany } from '../../shared/records';
import { ask } from '../../shared/remote';
import { type Filing, filingRels, type Signatures, type Submission } from '../records';
import { FILINGS_CHANGED, loadFilings } from './filings';

interface Submitting {
  company: PlanCompany;
  filing: Filing;
  /** Reads the signatures only when they are sent, as PINs must not be stored. */
  sign?(): Omit<Signatures, 'requestId'>;
}
interface Order {
  /** The id of an earlier submission. */
  replaces: string | undefined;
}
type Standing = Partial<Submission> & { isFiled: boolean };

const nameOf = ({ company, filing }: Submitting) => `${company.companyId} ${filing.ffhId}`;

async function standingOf({
  company,
  filing: { ffhId },
}: Pick<Submitting, 'company' | 'filing'>): Promise<Standing> {
  const filings = await loadFilings(company);
  const found = filings.find((one) => one.ffhId === ffhId);
  return {
    id: found?.submissionId,
    submissionDate: found?.submissionDate,
    isFiled: found?.status === 'FILED',
  };
}

/**
 * True if the return was submitted since the page was opened. The id is compared, too, as a service
 * may use an unknown status for filed returns.
 */
const hasBeenFiled = ({ id, isFiled }: Standing, { replaces }: Order): boolean =>
  isFiled || (id !== undefined && id !== replaces);

/** Submits yearly returns, each only once. */
export class FilingSubmissions {
  static readonly registeredName = 'FilingSubmissions';
  private readonly latestSubmissions = observable.map<string, Standing>([], { deep: false });
  private readonly requests = new IdempotentRequests<Submitting, Order, Standing>({
    nameOf,
    async send(submitting, _order, requestId) {
      const { filing, sign } = submitting;
      const body: Signatures = { requestId, ...sign!() };
      const submission = await ask.maybe<Submission>(filing, filingRels.submit, {
        method: 'POST',
        body,
      });
      return submission
        ? { ...pick(submission, ['id', 'submissionDate']), isFiled: true }
        : standingOf(submitting);
    },
    find: standingOf,
    hasArrived: hasBeenFiled,
    onStanding: (submitting, standing, hasArrived) => {
      if (hasArrived) this.finish(submitting, standing);
    },
  });

  phaseOf(company: PlanCompany, filing: Filing): RequestPhase | undefined {
    return this.requests.phaseOf({ company, filing });
  }
  /** Returns the submission if it is newer than the loaded return. */
  submissionOf(company: PlanCompany, filing: Filing): Partial<Submission> | undefined {
    const done = this.latestSubmissions.get(nameOf({ company, filing }));
    const isAlreadyLoaded = filing.submissionId !== undefined && done?.id === filing.submissionId;
    return isAlreadyLoaded ? undefined : done;
  }

  /** Rejects if the service refuses the submission. In that case, nothing was filed. */
  submit(company: PlanCompany, filing: Filing, sign: Submitting['sign']): Promise<void> {
    return this.requests.send({ company, filing, sign }, { replaces: filing.submissionId });
  }
  findOut(company: PlanCompany, filing: Filing): Promise<void> {
    return this.requests.findOut({ company, filing });
  }
  /** Returns true if a colleague has filed the return in the meantime. */
  async isFiledByNow(company: PlanCompany, filing: Filing): Promise<boolean> {
    const standing = await standingOf({ company, filing });
    const isFiled = hasBeenFiled(standing, { replaces: filing.submissionId });
    if (isFiled) this.finish({ company, filing }, standing);
    return isFiled;
  }

  private finish(submitting: Submitting, standing: Standing) {
    this.latestSubmissions.set(nameOf(submitting), standing);
    tellChange(FILINGS_CHANGED);
  }
}
