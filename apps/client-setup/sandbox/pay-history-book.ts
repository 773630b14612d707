import { type Day, dayOf } from '@vandrel/core/day';
import type { Company, User, World } from '@vandrel/sandbox/world';
import { addHours, addMinutes, isBefore, subDays } from 'date-fns';
import {
  type FileComment,
  type FileGroup,
  genericCommentsName,
  knownCategoryTypes,
  type PayHistory,
  type PayHistoryStatus,
  payHistoryOptions,
  type UploadedFile,
} from '../src/pay-history/history-service';
import type { RefusalReason } from './messages';
import { subscriptionsOf } from './plan';

/**
 * `needed` is asked of every company that has already paid people. `benefits` is asked only of
 * companies with extra products.
 */
const { benefits, ...needed } = knownCategoryTypes;
const neededCategories: string[] = Object.values(needed).flat();
/** For these categories there is also a template to fill in, beside the example file. */
const categoriesWithTemplate = ['YEAR_TO_DATE_WAGES', 'TIME_OFF_BALANCES'];
const exampleFilesOf = (categoryType: string) => [
  ...(categoriesWithTemplate.includes(categoryType)
    ? [{ fileType: 'TEMPLATE' as const, fileKey: `template-${categoryType}` }]
    : []),
  { fileType: 'EXAMPLE' as const, fileKey: `example-${categoryType}` },
];

type KeptFile = Required<Omit<UploadedFile, 'policyEndDate'>> & Pick<UploadedFile, 'policyEndDate'>;

const firmTimeZone = 'America/New_York';
/** The first day on which a client can choose to start next year. */
const octoberFirst = '10-01';
/** How long the firm takes to review uploaded files. */
const reviewHours = 1;
/** How long a download link is valid. */
const linkMinutes = 15;

/** Keeps a new client's earlier payrolls and the files it has sent about them. */
export class PayHistoryBook {
  history: (PayHistory & { status: string }) | undefined;
  files: KeptFile[] = [];
  private readonly commentsInOrder: FileComment[] = [];
  private lastId = 0;

  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {
    if (company.caid === 'A10170')
      this.addComment(
        genericCommentsName,
        'Ask your last provider for reports covering the whole year. Then we need only one file for each.',
      );
    if (company.caid !== 'A10172') return;
    const sentOn = subDays(world.now(), 12).toISOString();
    this.history = { ...this.fromThisQuarter, status: 'SAVED' };
    this.files = [
      {
        fileId: '1',
        name: 'Payrolls.xlsx',
        size: 48_210,
        uploadedOn: sentOn,
        categories: [...needed.payrolls],
      },
      {
        fileId: '2',
        name: 'Form 941.pdf',
        size: 310_400,
        uploadedOn: sentOn,
        categories: [...needed.taxes],
      },
    ];
    this.lastId = this.files.length;
    this.addComment('Form 941.pdf', 'Page 2 is upside down, but we can read it.');
  }

  get status(): Required<PayHistoryStatus> {
    const { files, isExtraction } = this;
    const isSent = (category: string) =>
      files.some(({ categories }) => categories.includes(category));
    const hasAll = this.hasPaidPeople
      ? isExtraction || neededCategories.every(isSent)
      : benefits.some(isSent);
    const isReviewed = !files.some(({ uploadedOn }) =>
      isBefore(this.world.now(), addHours(uploadedOn, reviewHours)),
    );
    const hasOptionalProducts = subscriptionsOf(this.company.caid).length > 1;
    return {
      isComplete: hasAll && isReviewed,
      isUnderReview: hasAll && !isReviewed,
      isExtraction,
      hasOptionalProducts,
      isOptionalProductSelected: hasOptionalProducts,
      hasPaidPeople: this.hasPaidPeople,
    };
  }

  /**
   * The files that the company is asked for. Payroll files aren't needed if the previous provider
   * hands them over.
   */
  get groups(): FileGroup[] {
    const asked = { ...(this.hasPaidPeople && !this.isExtraction && needed), benefits };
    return Object.entries(asked).map(([fileRowName, types]) => ({
      fileRowName,
      categories: types.map((categoryType, index) => ({
        index,
        categoryType,
        exampleFiles: exampleFilesOf(categoryType),
      })),
    }));
  }

  /** Newest first. */
  get comments(): FileComment[] {
    return this.commentsInOrder.toReversed();
  }

  keepOptions({ option, quarterStartDate, quarter, year }: PayHistory): RefusalReason | undefined {
    const canStartNextYear = this.today.slice(5) >= octoberFirst || this.history?.option === option;
    if (!Object.values(payHistoryOptions).includes(option)) return { id: 'SETUP321' };
    if (option === payHistoryOptions.PAY_WILL_NOT_USE && !canStartNextYear)
      return { id: 'SETUP322' };
    if (option !== payHistoryOptions.PAY_WILL_USE_CURRENT) {
      this.history = { option, year, status: 'SAVED' };
      return undefined;
    }
    const [, month = '', day] = (quarterStartDate ?? '').split('-');
    if (day !== '01' || Number(month) !== (quarter ?? 0) * 3 - 2) return { id: 'SETUP323' };
    this.history = { option, quarterStartDate, quarter, status: 'SAVED' };
    return undefined;
  }

  add({ name, size }: File, categories: string[], policyEndDate?: Day): UploadedFile {
    this.lastId += 1;
    const addedFile = {
      fileId: `${this.lastId}`,
      name,
      size,
      uploadedOn: this.world.now().toISOString(),
      categories,
      policyEndDate,
    };
    this.files.push(addedFile);
    return addedFile;
  }

  categoryOf(fileKey: string): string | undefined {
    const categories = this.groups.flatMap((group) => group.categories);
    const category = categories.find(({ exampleFiles = [] }) =>
      exampleFiles.some((file) => file.fileKey === fileKey),
    );
    return category?.categoryType;
  }
  /** The time at which a download link created now expires, in milliseconds. */
  get linkEnd(): number {
    return addMinutes(this.world.now(), linkMinutes).getTime();
  }

  private get today(): Day {
    return dayOf(this.world.now(), firmTimeZone);
  }
  /** True until the company says otherwise. */
  private get hasPaidPeople(): boolean {
    return !this.history || this.history.option === payHistoryOptions.PAY_WILL_USE_CURRENT;
  }
  private get isExtraction(): boolean {
    return this.company.caid === 'A10171';
  }
  private get fromThisQuarter(): PayHistory {
    const quarter = Math.ceil(Number(this.today.slice(5, 7)) / 3) as 1 | 2 | 3 | 4;
    const month = `${quarter * 3 - 2}`.padStart(2, '0');
    return {
      option: payHistoryOptions.PAY_WILL_USE_CURRENT,
      quarter,
      quarterStartDate: `${this.today.slice(0, 4)}-${month}-01`,
    };
  }
  private addComment(name: string, message: string): void {
    const author = this.world.users.find(({ username }) => username === 'staff');
    const { firstName, lastName } = author as User;
    const createdOn = subDays(this.world.now(), 2).toISOString();
    this.commentsInOrder.push({
      item: { name },
      message,
      trackingData: { createdOn },
      createdByUserDetails: { firstName, lastName },
    });
  }
}
