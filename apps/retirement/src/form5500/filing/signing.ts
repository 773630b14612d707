import { FormManager } from '@vandrel/framework/forms';
import { isUnderWay, type RequestPhase } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import { setValueAndFireChange } from '@vandrel/zarnet/component-utils';
import { codesIn } from '../../shared/remote';
import { type Signatures, submissionRefusals } from '../records';
import type { Form5500 } from '../wizard';
import { FilingSubmissions } from './submissions';
import type { Key } from './texts/en';

export const signatureFormId = 'form5500.signature';

export type SignerType = 'ADMIN' | 'SPONSOR';
export const anotherSignerName = 'ANOTHER_SIGNER';

/**
 * Reads the signatures from the form. PINs must not be stored anywhere else, not even for a moment.
 */
function signaturesIn(form: HTMLFormElement): Omit<Signatures, 'requestId'> {
  const fields = new FormData(form);
  const read = (name: string) => `${fields.get(name) ?? ''}`;
  const signatureOf = (type: SignerType) => ({
    name: read(`${type}_NAME`).trim(),
    id: read(`${type}_ID`).trim(),
    pin: read(`${type}_PIN`),
  });
  return {
    admin: signatureOf('ADMIN'),
    ...(read(anotherSignerName) === 'true' && { sponsor: signatureOf('SPONSOR') }),
  };
}

const pinsIn = (form: HTMLFormElement) =>
  form.querySelectorAll<HTMLInputElement>('[type="password"]');

const refusalTexts: Readonly<Record<string, Key>> = {
  [submissionRefusals.findings]: 'form5500.submit.findings',
  [submissionRefusals.submitted]: 'form5500.submit.submitted',
};

export class Signing {
  hasSponsor = false;
  /** True if the agency doesn't know this id and PIN. */
  isUnknownSigner = false;
  error: unknown = undefined;
  /** True while the latest answers are loaded before the return is sent. */
  private isChecking = false;
  private readonly submissions = inject(FilingSubmissions);

  constructor(private readonly form: Form5500) {
    observed(this);
  }

  get phase(): RequestPhase | undefined {
    return this.submissions.phaseOf(this.form.company, this.form.filing);
  }
  get isSending(): boolean {
    return this.isChecking || isUnderWay(this.phase);
  }
  /** The text for errors for which the service sends only a code. */
  get reason(): Key | undefined {
    const texts = codesIn(this.error).map((code) => refusalTexts[code]);
    return texts.find((text) => text !== undefined);
  }

  signAlone(isAlone: boolean): void {
    this.hasSponsor = !isAlone;
  }
  /** Called when the user changes an id or PIN. */
  clearUnknownSigner(): void {
    this.isUnknownSigner = false;
  }

  async submit(form: HTMLFormElement): Promise<void> {
    if (this.isSending) return;
    const canBeSent = await this.checkBeforeSending();
    if (!canBeSent) return;
    const { company, filing } = this.form;
    try {
      await this.submissions.submit(company, filing, () => signaturesIn(form));
    } catch (error) {
      this.fail(error);
    } finally {
      this.forgetPins(form);
    }
  }
  /**
   * Returns false if a colleague has filed or changed the return, or if that can't be checked. The
   * reason is then shown.
   */
  private async checkBeforeSending(): Promise<boolean> {
    const { company, filing } = this.form;
    this.fail(undefined);
    this.isChecking = true;
    try {
      if (await this.submissions.isFiledByNow(company, filing)) return false;
      await this.form.confirmReviewed();
      return true;
    } catch (error) {
      this.fail(error);
      return false;
    } finally {
      this.isChecking = false;
    }
  }
  async findOut(): Promise<void> {
    await this.submissions.findOut(this.form.company, this.form.filing).catch(Tracker.errors.log);
  }

  private fail(error: unknown) {
    this.isUnknownSigner = codesIn(error).includes(submissionRefusals.credentials);
    this.error = this.isUnknownSigner ? undefined : error;
  }
  private forgetPins(form: HTMLFormElement) {
    const { isUnknownSigner } = this;
    for (const pin of pinsIn(form)) setValueAndFireChange(pin, '');
    this.isUnknownSigner = isUnknownSigner;
    inject(FormManager).setUntouched(signatureFormId);
    // The field can only get the focus after it is drawn again.
    if (isUnknownSigner) setTimeout(() => pinsIn(form)[0]?.focus());
  }
}
