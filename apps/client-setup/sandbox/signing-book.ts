import { envelopeEvents } from '@vandrel/company/envelopes';
import type { Company, User, World } from '@vandrel/sandbox/world';
import { failedIdentityMessage } from '../src/signing/codes';
import type {
  DocumentTask,
  LegalInformation,
  NewSignatory,
  SupportMessage,
  UserRegistrationGroup,
} from '../src/signing/signing-service';
import type { RefusalReason } from './messages';
import { sampleProgressByCaid } from './plan';
import { type SetupDocument, SetupDocuments } from './setup-documents';
import { Signatories } from './signatory';
import { signingAddress } from './signing-site';

export class SigningBook {
  readonly signatories: Signatories;
  /** The company's legal data, as it appears in the agreement. */
  legalInformation: LegalInformation | undefined;
  private readonly made: SetupDocuments;
  /** Only for companies that accept the firm's terms in the portal. */
  private readonly agreement: UserRegistrationGroup | undefined;

  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {
    this.signatories = new Signatories(company, world);
    this.made = new SetupDocuments(company);
    if (sampleProgressByCaid[company.caid]?.agreesInPortal)
      this.agreement = {
        id: `${company.clientId}-G1`,
        touAck: false,
        legalInformationComplete: false,
      };
  }

  get documents(): readonly SetupDocument[] {
    return this.made.documentsFor(this.world.book('company', this.company).taxes.states, this.now);
  }
  get group(): UserRegistrationGroup | undefined {
    return (
      this.agreement && {
        ...this.agreement,
        signatorySelectionComplete: this.signatories.current !== undefined,
        msaSigningComplete: this.isAgreed,
      }
    );
  }
  acknowledge(): void {
    this.agreement!.touAck = true;
  }
  completeLegal(): RefusalReason | undefined {
    if (!this.agreement!.touAck || !this.legalInformation) return { id: 'SETUP331' };
    this.agreement!.legalInformationComplete = true;
    return undefined;
  }

  tasks = (onlySelected = false): DocumentTask[] =>
    this.documents
      .filter(({ isSelected }) => isSelected || !onlySelected)
      .map((one) => one.record(this.now, !this.signatories.current?.purchasingAuthority));
  get isAllSigned(): boolean {
    return this.documents.every((one) => !one.isSelected || one.isSigned(this.now));
  }
  private get isAgreed(): boolean {
    return this.documents.every((one) => !one.isAgreement || one.isSigned(this.now));
  }

  /**
   * Changes who signs for the company. The previous signatory doesn't have to sign any more.
   * Returns undefined if there is no such person.
   */
  nameSignatory(sent: NewSignatory): RefusalReason | 'done' | undefined {
    if (this.agreement && !this.agreement.legalInformationComplete) return { id: 'SETUP331' };
    const signatory = this.signatories.findNamed(sent);
    if (!signatory || 'id' in signatory) return signatory;
    const { current } = this.signatories;
    this.signatories.current = signatory;
    const isSame =
      current?.emailAddress === signatory.emailAddress &&
      current?.purchasingAuthority === signatory.purchasingAuthority;
    if (!isSame) for (const one of this.documents) one.withdraw(this.now);
    return 'done';
  }
  select(ids: readonly string[]): void {
    for (const one of this.documents) one.choose(ids.includes(one.id), this.now);
  }
  /** Creates the documents that don't exist yet, and sends their links to the signatory. */
  makeEnvelopes(): RefusalReason | undefined {
    const signatory = this.signatories.current;
    if (!signatory) return { id: 'SETUP332' };
    const { ueid, firstName, lastName, emailAddress: email } = signatory;
    this.tell(
      this.documents.filter((one) =>
        one.make({ ueid, name: `${firstName} ${lastName}`, email }, this.now, this.file),
      ),
    );
    return undefined;
  }
  invite(documents: readonly SetupDocument[]): void {
    for (const { envelope } of documents) envelope?.sendAgain(this.now);
    this.tell(documents.filter(({ envelope }) => envelope?.canBeSigned(this.now)));
  }

  /** Returns the address of the signing page. Only the signatory gets one. */
  addressFor(
    user: User,
    document: SetupDocument,
    returnTo: string,
  ): string | RefusalReason | undefined {
    const { envelope } = document;
    if (
      envelope ? envelope.signer.ueid !== user.guid : this.signatories.current?.ueid !== user.guid
    )
      return undefined;
    if (!envelope || !(document.isAgreement || this.isAgreed)) return { id: 'SETUP101' };
    // A signatory who declined to sign can open the document again.
    if (
      !envelope.canBeSigned(this.now) &&
      !envelope.sendAgain(this.now) &&
      envelope.stateAt(this.now) === envelopeEvents.unverified
    )
      return { id: 'SETUP335' };
    return signingAddress(this.company, envelope.createLink(returnTo));
  }

  get isUnverified(): boolean {
    return this.documents.some(
      ({ envelope }) => envelope?.knownAt(this.now) === envelopeEvents.unverified,
    );
  }
  get messages(): SupportMessage[] {
    const hasFailed = this.documents.some(({ envelope }) => envelope?.failures);
    return hasFailed
      ? [
          {
            type: failedIdentityMessage.type,
            status: this.isUnverified ? failedIdentityMessage.active : 'RESOLVED',
          },
        ]
      : [];
  }

  /** Stores a signed document with the company's documents. */
  private readonly file = (baseName: string, at: number): void => {
    const createdOn = new Date(at).toISOString();
    const document = {
      type: 'COMPANY',
      baseName,
      file: 'letter',
      fileExtension: 'pdf',
      category: 'FORMS',
      createdOn,
    } as const;
    this.world
      .book('documents', this.company)
      .add({ ...document, workerVisible: false, sharedWorkers: [] });
  };
  /** Emails the links to the signatory. The purchaser signs in the portal and doesn't need them. */
  private tell(documents: readonly SetupDocument[]): void {
    const { purchasingAuthority, emailAddress = '', firstName } = this.signatories.current ?? {};
    if (purchasingAuthority || documents.length === 0) return;
    const links = documents.map(
      ({ name, envelope }) => `${name}: ${signingAddress(this.company, envelope!.createLink())}`,
    );
    this.world.send({
      to: emailAddress,
      subject: `${this.company.name} asks you to sign`,
      text: [`Hello ${firstName}, read and sign these documents:`, ...links].join('\n'),
    });
  }
  private get now(): number {
    return this.world.now().getTime();
  }
}
