import { pathTo } from '@vandrel/sandbox/units';
import type { Company } from '@vandrel/sandbox/world';
import type { FundedProduct, FundingAccount, ProductAssignment } from '../../src/products/products';
import type { Refusal } from '../messages';
import type { Places } from '../places/places';
import type { Profile } from '../profile/profile';

/**
 * What is paid from a company's bank accounts. A company has it if it has the product in `with`.
 */
const fundedProducts = {
  NET_PAY: { en: 'Net pay', es: 'Pago neto', with: 'PAYROLL' },
  FISKON: { en: 'Tax payments', es: 'Pago de impuestos', with: 'PAYROLL' },
  FEES: { en: 'Service fees', es: 'Cargos por servicio', with: 'PAYROLL' },
  RETIREMENT: { en: 'Retirement contributions', es: 'Aportes a la jubilación', with: 'RETIREMENT' },
} as const;
type Product = keyof typeof fundedProducts;
type Assigned = Pick<ProductAssignment, 'kind' | 'id'>;

const keyOf = ({ kind, id }: Assigned) => `${kind} ${id}`;

/** The bank accounts that pay for the company's products, for each place and unit. */
export class Funding {
  /** The account of each product for everything without its own assignment. */
  private readonly primary = new Map<Product, string>();
  /** The assignments by product and by the key of the place or unit. */
  private readonly assignmentsByProduct = new Map<
    Product,
    Map<string, Assigned & { account: string }>
  >();

  constructor(
    private readonly company: Company,
    private readonly profile: Profile,
    private readonly places: Places,
  ) {}

  products(language: 'en' | 'es'): { product: Product; name: string }[] {
    const all = Object.keys(fundedProducts) as Product[];
    return all
      .filter((product) => this.company.products.includes(fundedProducts[product].with))
      .map((product) => ({ product, name: fundedProducts[product][language] }));
  }

  accounts(language: 'en' | 'es'): FundingAccount[] {
    return this.profile.bankAccounts.map(
      ({ bankAccountNumber, accountTypeDisplayName, banks }, index) => {
        const clientBankAccountId = this.idAt(index);
        return {
          clientBankAccountId,
          ...(banks?.[0] && { bankName: banks[0].bankName }),
          accountNumber: bankAccountNumber,
          accountTypeDisplayName,
          products: this.products(language).flatMap(({ product, name }): FundedProduct[] => {
            const isPrimary = this.primaryOf(product) === clientBankAccountId;
            const assignments = this.assignedTo(product)
              .filter(({ account }) => account === clientBankAccountId)
              .flatMap(({ kind, id }) => ({ kind, id, name: this.nameOf({ kind, id }) ?? '' }));
            return isPrimary || assignments.length > 0
              ? [{ product, name, isPrimary, assignments }]
              : [];
          }),
        };
      },
    );
  }

  /** Returns undefined if it succeeded. */
  fund(
    account: string,
    product: Product,
    isPrimary: boolean,
    assignments: readonly Assigned[],
  ): Refusal | undefined {
    const gone = assignments.find((assignment) => this.nameOf(assignment) === undefined);
    if (gone) return { id: 'GONE201', args: [gone.id] };
    if (!isPrimary && this.primaryOf(product) === account) return { id: 'FUND252' };
    if (isPrimary) this.primary.set(product, account);
    const others = this.assignedTo(product).filter((one) => one.account !== account);
    const own = assignments.map(({ kind, id }) => ({ kind, id, account }));
    const byKey = new Map([...others, ...own].map((one) => [keyOf(one), one]));
    this.assignmentsByProduct.set(product, byKey);
    return undefined;
  }
  has = (account: string): boolean =>
    this.profile.bankAccounts.some((_, index) => this.idAt(index) === account);

  private idAt = (at: number): string => `${this.company.clientId}-A${at + 1}`;
  private primaryOf = (product: Product): string => this.primary.get(product) ?? this.idAt(0);
  private assignedTo = (product: Product) => [
    ...(this.assignmentsByProduct.get(product)?.values() ?? []),
  ];
  private nameOf({ kind, id }: Assigned): string | undefined {
    if (kind === 'LOCATION') return this.places.find(id)?.locationName;
    const unit = this.places.unitByKey(id);
    if (!unit) return undefined;
    // Includes the units above it, because two shops may have units with the same name.
    const [company, ...units] = pathTo(unit).map(({ name }) => name);
    return units.length > 0 ? units.join(' / ') : company;
  }
}
