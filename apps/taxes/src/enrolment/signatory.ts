import { phoneDigits } from '@vandrel/core/phone';
import { objection, UserCancellationError } from '@vandrel/framework/errors';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { formats } from '@vandrel/quon/formats';
import { pickBy } from 'es-toolkit';
import { taxAgencies } from '../shared/agency-client';
import type { Signatory } from '../shared/agency-records';
import { ensureSaved } from '../shared/ensure-saved';
import type { EnrolmentGuide } from './guide';
import { agreedToNewDocuments } from './new-documents';
import { keyOf, loadSignatories } from './people';
import { isSignedOrLater } from './way';

/** The selected signer: either the former one, or another contact of the company. */
export class SignatoryChoice {
  /** The key of the selected person. */
  key: string;
  isEditing: boolean;
  readonly people = new Load(loadSignatories);
  private readonly formerSignatory: Signatory | undefined;
  /**
   * The corrections for each person, by their key. They stay while the user looks at another
   * person.
   */
  private correctionsByPerson: Readonly<Record<string, Partial<Signatory>>> = {};

  constructor(private readonly guide: EnrolmentGuide) {
    this.formerSignatory = guide.enrolment.signatory;
    this.key = keyOf(this.formerSignatory ?? {});
    this.isEditing = !this.formerSignatory;
    observed(this);
  }
  connect({ company }: PlaceInCompany) {
    return this.guide.canChange && this.people.start(company.caid);
  }

  private get changes(): Partial<Signatory> {
    return this.correctionsByPerson[this.key] ?? {};
  }
  /**
   * Returns the data of the selected person. Data that the former signer lacked may exist in the
   * contacts now.
   */
  private get knownData(): Signatory {
    const { key, formerSignatory = {} } = this;
    const contact = this.people.value?.find((person) => keyOf(person) === key);
    if (keyOf(formerSignatory) !== key) return { ...contact };
    return { ...contact, ...pickBy(formerSignatory, Boolean) };
  }
  get value(): Signatory {
    const { knownData, changes } = this;
    return {
      ...knownData,
      ...(knownData.phone && { phone: formats.phone.display(knownData.phone) }),
      ...changes,
    };
  }
  /**
   * True if the user has typed the phone number. Existing numbers aren't checked, because they can
   * be foreign.
   */
  get isPhoneEntered(): boolean {
    return this.changes.phone !== undefined;
  }
  /** The people who can be selected, including a former signer who is no longer a contact. */
  get candidates(): readonly Signatory[] {
    const { formerSignatory } = this;
    const people = this.people.value ?? [];
    const isContact =
      formerSignatory && people.some((person) => keyOf(person) === keyOf(formerSignatory));
    return formerSignatory && !isContact ? [formerSignatory, ...people] : people;
  }
  choose(key: string): void {
    this.key = key;
  }
  change(fields: Partial<Signatory>): void {
    this.correctionsByPerson = {
      ...this.correctionsByPerson,
      [this.key]: { ...this.changes, ...fields },
    };
  }
  async startEditing(): Promise<void> {
    const isAgreed = await agreedToNewDocuments(this.guide.enrolment, 'signatory');
    if (isAgreed) this.isEditing = true;
  }
  /** Saves the signer. The service then creates only the documents that are missing. */
  async save(): Promise<void> {
    const { key } = this.guide;
    const { phone } = this.changes;
    const signatory = {
      ...this.knownData,
      ...this.changes,
      ...(phone && { phone: phoneDigits(phone) }),
    };
    if (!signatory.email && !signatory.ueid)
      throw objection('taxes.payments.signatory.emailMissing');
    const readEnrolment = async () => {
      const agency = await taxAgencies.one(key);
      return agency.fiskon ?? {};
    };
    // A colleague may have selected another signer, who may have signed already.
    const enrolment = await readEnrolment();
    if (isSignedOrLater(enrolment)) return this.guide.saveStep();
    const currentKey = keyOf(enrolment.signatory ?? {});
    const isChosenByColleague =
      currentKey !== keyOf(this.formerSignatory ?? {}) && currentKey !== keyOf(signatory);
    if (isChosenByColleague) {
      const isAgreed = await agreedToNewDocuments(enrolment, 'signatory');
      if (!isAgreed) throw new UserCancellationError('The user keeps the colleague’s signer.');
    }
    const isSaved = async () => {
      const { signatory: stored } = await readEnrolment();
      if (!stored || keyOf(stored) !== keyOf(signatory)) return false;
      const fields = ['email', 'phone', 'title'] as const;
      return fields.every((field) => (stored[field] || '') === (signatory[field] || ''));
    };
    await ensureSaved(() => taxAgencies.makeDocuments(key, { signatory }), isSaved);
    await this.guide.saveStep();
  }
}
