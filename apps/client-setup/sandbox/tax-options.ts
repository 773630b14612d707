import { isPOBox } from '@vandrel/company/address';
import type { NewAddress } from '@vandrel/company/records';
import type { SetupTaskStatus } from '@vandrel/company/setup-tasks';
import { type Routes, refuse } from '@vandrel/sandbox/area';
import type { Company, World } from '@vandrel/sandbox/world';
import type { OptionalProducts } from '../src/tax-options/options-service';
import { type RefusalReason, refuseWith } from './messages';
import { offeredProductCodesOf } from './plan';

/**
 * Keeps the optional products that a new client wants, and its street address if its legal address
 * is a PO box.
 */
export class TaxOptions {
  private readonly answers = new Map<string, boolean>();
  private savedAddress: NewAddress | undefined;
  /** True if the client has answered all questions before. */
  private readonly isCompleted: boolean;

  constructor(
    private readonly company: Company,
    private readonly world: World,
    { isCompleted }: { isCompleted: boolean },
  ) {
    this.isCompleted = isCompleted;
    // The sample client has accepted only the first product.
    if (isCompleted)
      for (const [index, code] of this.offers.entries()) this.answers.set(code, index === 0);
  }

  get products(): OptionalProducts {
    const productInfo = this.offers.map((productCode) => ({
      productCode,
      optedIn: this.answers.get(productCode),
    }));
    return {
      productInfo,
      ...(!this.isCompleted && { paycardInfo: { monthlyFee: 2.5, cardName: 'Payday card' } }),
    };
  }
  /** Saves the answers. Returns undefined if a product isn't offered to the company. */
  choose(sentAnswers: OptionalProducts['productInfo']): RefusalReason | 'done' | undefined {
    if (
      !Array.isArray(sentAnswers) ||
      !sentAnswers.every(({ productCode }) => this.offers.includes(productCode))
    )
      return undefined;
    const answers = new Map(sentAnswers.map(({ productCode, optedIn }) => [productCode, optedIn]));
    if (!this.offers.every((code) => typeof answers.get(code) === 'boolean'))
      return { id: 'SETUP351' };
    for (const [code, optedIn] of answers) this.answers.set(code, optedIn!);
    return 'done';
  }

  get address(): NewAddress | undefined {
    if (this.savedAddress || !this.isCompleted) return this.savedAddress;
    const { places } = this.book;
    return places.postalAddressOf(places.locations[0]!.primaryId);
  }
  moveTo(address: NewAddress): RefusalReason | undefined {
    if (!this.book.places.isPlace(address)) return { id: 'SETUP352' };
    this.savedAddress = address;
    this.book.places.moveOffice(address);
    return undefined;
  }
  /** The street address is only needed if the legal address is a PO box. */
  addressStatus(currentStatus: SetupTaskStatus): SetupTaskStatus {
    if (!isPOBox(this.book.addresses.legal)) return 'DISABLED';
    if (currentStatus !== 'DISABLED') return currentStatus;
    return this.address ? 'COMPLETED' : 'CREATED';
  }

  private get offers(): readonly string[] {
    return offeredProductCodesOf(this.company.caid);
  }
  private get book() {
    return this.world.book('company', this.company);
  }
}

const client = '/onboarding-rem/copl/onboarding-clients/:caid';

export const taxOptionRoutes: Routes<'onboarding'> = {
  [`GET ${client}/optional-products`]: ({ book }) => book.taxOptions.products,
  [`PUT ${client}/optional-products`]: (asked) => {
    const { taxOptions: options } = asked.book;
    const outcome = options.choose(asked.body?.productInfo);
    if (!outcome) return refuse(400, { reason: 'Send as “productInfo” what GET offers.' });
    return outcome === 'done' ? options.products : refuseWith(outcome, asked);
  },
  [`GET ${client}/physical-address`]: ({ book }) => ({
    content: { address: book.taxOptions.address },
  }),
  [`PUT ${client}/physical-address`]: (asked) => {
    const { taxOptions: options } = asked.book;
    const refusal = options.moveTo(asked.body?.address ?? {});
    return refusal ? refuseWith(refusal, asked) : { content: { address: options.address } };
  },
};
