import { rightCodes } from '@vandrel/framework/rights';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import type { TemplateDocument } from '../src/data/records';
import type { DocumentBook } from './book';
import {
  isActionRequired,
  isDocumentFor,
  isDone,
  type KeptDocument,
  statusOf,
  todayOf,
} from './kept-document';

const templates: readonly Pick<
  KeptDocument,
  'baseName' | 'file' | 'eSign' | 'acknowledge' | 'ackMessage' | 'templateType' | 'securityGuids'
>[] = [
  {
    baseName: 'Employment contract',
    file: 'contract',
    eSign: true,
    templateType: 'PEO_CONTRACT',
    securityGuids: [rightCodes.pay],
  },
  {
    baseName: 'Notice of the medical provider network',
    file: 'letter',
    acknowledge: true,
    ackMessage: 'I know where I can see a doctor after an accident at work.',
    templateType: 'PEO_MPNOTICE',
  },
];

/** The documents that new employees have to read and sign. */
export class Newcomers {
  /** Documents of the employer organization. Each new employee who opens one gets a copy. */
  readonly templates: readonly KeptDocument[];

  constructor(
    private readonly book: DocumentBook,
    private readonly company: Company,
    private readonly world: World,
  ) {
    this.templates = templates.map((template) => ({
      ...template,
      id: `template-${template.templateType}`,
      type: 'WORKER',
      fileExtension: 'pdf',
      category: 'ONBOARDING',
      classification: 'PEO_ONBOARDING',
      createdOn: world.now().toISOString(),
      sharedWorkers: [],
    }));
  }

  find = (weid: string | undefined): Person | undefined =>
    this.company.everybody.find((person) => person.weid === weid);

  sharedDocumentsOf(person: Person): KeptDocument[] {
    const groups = this.book.groups.groupIdsOf(person);
    return this.book.documents.filter(
      (document) =>
        !document.weId &&
        document.onboarding &&
        isDocumentFor(document, person, groups) &&
        statusOf(document, todayOf(this.world)) === 'ACTIVE',
    );
  }

  /**
   * Returns the person's own copy, or their own request for a file. It is only created once,
   * however often the person opens it.
   */
  copyOrRequestFor(document: KeptDocument, person: Person): KeptDocument {
    const own = this.book.copyFor(person.weid, document);
    if (own) return own;
    const request = document.companyDocumentRequest
      ? this.book.requestFrom(document, person)
      : undefined;
    return request ? this.book.keep(request) : this.book.giveCopy(document, person);
  }

  /** True if a document of this task still has to be read, signed or sent. */
  hasPapersLeft(person: Person, task: 'ONBOARDING_DOCUMENTS' | 'PEO_DOCUMENTS'): boolean {
    const all =
      task === 'PEO_DOCUMENTS'
        ? this.templates
        : this.sharedDocumentsOf(person).filter(isActionRequired);
    return all.some((document) => !isDone(this.book.copyFor(person.weid, document) ?? document));
  }

  isLocked({ templateType }: KeptDocument, { weid }: Person): boolean {
    const contract = this.templates.find(
      (one) => one.templateType === ('PEO_CONTRACT' satisfies TemplateDocument),
    )!;
    return templateType === 'PEO_MPNOTICE' && !this.book.copyFor(weid, contract)?.ackDate;
  }
}
