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
  private readonly allDocuments: SetupDocuments;
  /** Only for companies that accept the firm's terms in the portal. */
  private readonly agreement: UserRegistrationGroup | undefined;

  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {
    this.signatories = new Signatories(company, world);
    this.allDocuments = new SetupDocuments(company);
    if (sampleProgressByCaid[company.caid]?.agreesInPortal)
      this.agreement = {
        id: `${company.clientId}-G1`,
        touAck: false,
        legalInformationComplete: false,
      };
  }

  get documents(): readonly SetupDocument[] {
    const { taxes } = this.world.book('company', this.company);
    return this.allDocuments.documentsFor(taxes.states, this.now);
  }
  get group(): UserRegistrationGroup | undefined {
    return (
      this.agreement && {
        ...this.agreement,
        signatorySelectionComplete: this.signatories.current !== undefined,
        msaSigningComplete: this.isAgreementSigned,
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

  tasks = ({ onlySelected = false } = {}): DocumentTask[] =>
    this.documents
      .filter(({ isSelected }) => isSelected || !onlySelected)
      .map((document) =>
        document.record(this.now, { isInvited: !this.signatories.current?.purchasingAuthority }),
      );
  get isAllSigned(): boolean {
    return this.documents.every((document) => !document.isSelected || document.isSigned(this.now));
  }
  private get isAgreementSigned(): boolean {
    return this.documents.every((document) => !document.isAgreement || document.isSigned(this.now));
  }

  /**
   * Changes who signs for the company. The previous signatory doesn't have to sign any more.
   * Returns undefined if there is no such person.
   */
  chooseSignatory(newSignatory: NewSignatory): RefusalReason | 'done' | undefined {
    if (this.agreement && !this.agreement.legalInformationComplete) return { id: 'SETUP331' };
    const signatory = this.signatories.findChosen(newSignatory);
    if (!signatory || 'id' in signatory) return signatory;
    const { current } = this.signatories;
    this.signatories.current = signatory;
    const isSamePerson =
      current?.emailAddress === signatory.emailAddress &&
      current?.purchasingAuthority === signatory.purchasingAuthority;
    if (!isSamePerson) for (const document of this.documents) document.withdraw(this.now);
    return 'done';
  }
  select(ids: readonly string[]): void {
    for (const document of this.documents) document.choose(ids.includes(document.id), this.now);
  }
  /** Creates the documents that don't exist yet, and sends their links to the signatory. */
  makeEnvelopes(): RefusalReason | undefined {
    const signatory = this.signatories.current;
    if (!signatory) return { id: 'SETUP332' };
    const { ueid, firstName, lastName, emailAddress: email } = signatory;
    const signer = { ueid, name: `${firstName} ${lastName}`, email };
    const newDocuments = this.documents.filter((document) =>
      document.makeEnvelope(signer, this.now, this.storeSignedDocument),
    );
    this.emailLinks(newDocuments);
    return undefined;
  }
  invite(documents: readonly SetupDocument[]): void {
    for (const { envelope } of documents) envelope?.sendAgain(this.now);
    this.emailLinks(documents.filter(({ envelope }) => envelope?.canBeSigned(this.now)));
  }

  /** Returns the address of the signing page. Only the signatory gets one. */
  addressFor(
    user: User,
    document: SetupDocument,
    returnTo: string,
  ): string | RefusalReason | undefined {
    const { envelope } = document;
    const signer = envelope ? envelope.signer : this.signatories.current;
    if (signer?.ueid !== user.guid) return undefined;
    if (!envelope || !(document.isAgreement || this.isAgreementSigned)) return { id: 'SETUP101' };
    // A signatory who declined to sign can open the document again.
    const isOpen = envelope.canBeSigned(this.now) || envelope.sendAgain(this.now);
    if (!isOpen && envelope.stateAt(this.now) === envelopeEvents.unverified)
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
    if (!hasFailed) return [];
    const status = this.isUnverified ? failedIdentityMessage.active : 'RESOLVED';
    return [{ type: failedIdentityMessage.type, status }];
  }

  /** Stores a signed document with the company's documents. */
  private readonly storeSignedDocument = (baseName: string, at: number): void => {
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
  private emailLinks(documents: readonly SetupDocument[]): void {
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
