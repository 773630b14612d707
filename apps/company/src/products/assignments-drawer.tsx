import './products.css';
import { companyService } from '@vandrel/company/client';
import { placeService } from '@vandrel/company/places';
import {
  type FundedProduct,
  type FundingAccount,
  funding,
  type ProductAssignment,
} from '@vandrel/company/products';
import { unitOptions } from '@vandrel/company/units';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection, UserCancellationError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { type Option, QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { agreedTo } from '@vandrel/framework/notifications';
import type { Place } from '@vandrel/framework/place';
import { isEqual, pick, sortBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { AssignmentsTable } from './assignments-table';
import type { FundingKey } from './texts/en';

export interface FundingAssignmentsDrawerContext {
  /** If missing, the company in which the drawer was opened. */
  qelCaid?: string;
  clientBankAccountId: string;
  /** If missing, the user chooses a product that the account doesn't pay for yet. */
  product?: string;
  /** True if the primary account for taxes is chosen on another screen. */
  hideFisKonPrimarySelector?: boolean;
}
interface FundingForm {
  product: string;
  isPrimary: boolean;
  assignments: readonly ProductAssignment[];
}
type Kind = ProductAssignment['kind'];

/**
 * Returns the full names by id. They include the units above, because several shops may have a
 * bakery.
 */
const fullNames = (options: readonly Option[], prefix = ''): [id: string, name: string][] =>
  options.flatMap(({ id, displayName, children }) => {
    const name = `${prefix}${displayName}`;
    return [[`${id}`, name], ...fullNames(children ?? [], `${name} / `)];
  });

const bothQuestion = {
  header: 'company.funding.both',
  text: 'company.funding.both.text',
  yes: 'company.funding.both.yes',
} as const satisfies Record<string, FundingKey>;

/** The product for tax payments. Some screens hide the choice of its primary account. */
const taxPayments = 'FISKON';

class AssignmentsController {
  readonly edit: EditDrawer<FundingForm, FundingAssignmentsDrawerContext> = new EditDrawer({
    open: (context) => this.open(context),
    loadCurrent: async ({ product = this.edit.value!.product }) => {
      await this.read();
      return this.formOf(product);
    },
    save: (form) => this.save(form),
    toast: 'company.funding.saved',
  });
  /** The products that a bank account can pay for. */
  products: readonly Pick<FundedProduct, 'product' | 'name'>[] = [];
  private accounts: readonly FundingAccount[] = [];
  private options: Readonly<Record<Kind, readonly Option[]>> = { ORGANIZATION: [], LOCATION: [] };

  connect(place: Place) {
    return this.edit.connect(place);
  }

  /**
   * The products that the account doesn't pay for yet. The chosen one is always included, because a
   * colleague may have assigned it in the meantime.
   */
  get freeProducts(): typeof this.products {
    const chosen = this.edit.value?.product;
    const paidProducts = (this.account?.products ?? []).map(({ product }) => product);
    return this.products.filter(
      ({ product }) => product === chosen || !paidProducts.includes(product),
    );
  }
  get accountName(): string {
    const { bankName, accountNumber } = this.account ?? {};
    return [bankName, accountNumber].filter(Boolean).join(' ');
  }
  nameOf(product: string): string {
    return this.products.find((one) => one.product === product)?.name ?? product;
  }
  /**
   * True if this is the primary account of the product. Each product needs one, so another account
   * has to replace it first.
   */
  mustStayPrimary(product: string): boolean {
    return this.account?.products?.some((one) => one.product === product && one.isPrimary) ?? false;
  }
  /**
   * Returns what other accounts already pay for: the account number, by the id of the unit or
   * location.
   */
  private accountNumbersOf(kind: Kind, product: string): ReadonlyMap<string, string> {
    const accountNumbers = new Map<string, string>();
    const otherAccounts = this.accounts.filter((account) => account !== this.account);
    for (const { accountNumber = '—', products = [] } of otherAccounts) {
      const funded = products.find((one) => one.product === product);
      for (const assignment of funded?.assignments ?? [])
        if (assignment.kind === kind) accountNumbers.set(assignment.id, accountNumber);
    }
    return accountNumbers;
  }
  /**
   * Returns the options to choose from. If another account already pays for one, it is disabled and
   * shows the number of that account.
   */
  optionsOf(kind: Kind, product: string): Option[] {
    const accountNumbers = this.accountNumbersOf(kind, product);
    const withAccounts = (options: readonly Option[]): Option[] =>
      options.map((one) => {
        const accountNumber = accountNumbers.get(`${one.id}`);
        return {
          ...one,
          disabled: accountNumber !== undefined,
          secondaryText: accountNumber,
          ...(one.children && { children: withAccounts(one.children) }),
        };
      });
    return withAccounts(this.options[kind]);
  }

  choose(kind: Kind, chosen: readonly Option[]): void {
    const others = this.edit.value!.assignments.filter((one) => one.kind !== kind);
    const names = new Map(fullNames(this.options[kind]));
    const own = chosen.map(
      ({ id, displayName }): ProductAssignment => ({
        kind,
        id: `${id}`,
        name: names.get(`${id}`) ?? displayName,
      }),
    );
    this.edit.change({ assignments: [...others, ...own] });
  }

  private get caid(): string {
    return this.edit.context?.qelCaid ?? this.edit.company.caid;
  }
  private get account(): FundingAccount | undefined {
    return this.accounts.find(
      ({ clientBankAccountId }) => clientBankAccountId === this.edit.context?.clientBankAccountId,
    );
  }
  private formOf(product: string): FundingForm {
    const funded = this.account?.products?.find((one) => one.product === product);
    const { isPrimary = false, assignments = [] } = funded ?? {};
    return { product, isPrimary, assignments };
  }
  private async read(): Promise<void> {
    this.accounts = await funding.accounts({ caid: this.caid });
  }
  private async open({ product = '' }: FundingAssignmentsDrawerContext): Promise<FundingForm> {
    const { caid } = this;
    const [products, { summary }, all] = await Promise.all([
      funding.products({ caid }),
      companyService.units({ caid }),
      placeService.places({ caid }),
      this.read(),
    ]);
    this.products = products;
    const places = all.filter(({ primaryId }) => primaryId);
    this.options = {
      ORGANIZATION: unitOptions(summary?.children),
      LOCATION: sortBy(places, ['locationName']).map((one) => ({
        id: one.primaryId.entityKey,
        displayName: one.locationName,
      })),
    };
    return this.formOf(product);
  }
  /**
   * Asks whether the account should pay for two products. This can happen if a response was lost
   * and the user then chose another product: the first one may be stored already.
   */
  private async agreeToBoth(product: string): Promise<void> {
    const sentProducts = this.edit.knownRecord.possible.map((one) => one.product);
    const stored = this.account?.products?.find(
      (one) => one.product !== product && sentProducts.includes(one.product),
    );
    if (!stored) return;
    const isAgreed = await agreedTo({ ...bothQuestion, args: this.nameOf(stored.product) });
    if (!isAgreed) throw new UserCancellationError('The account pays for the first one only.');
  }
  private async save({ product, isPrimary, assignments }: FundingForm): Promise<void> {
    const { clientBankAccountId, product: given } = this.edit.context!;
    if (!given && !isPrimary && assignments.length === 0)
      throw objection('company.funding.nobodyChosen');
    // A colleague may have assigned it to another account in the meantime.
    for (const { kind, id, name = id } of assignments) {
      const accountNumber = this.accountNumbersOf(kind, product).get(id);
      if (accountNumber) throw objection('company.funding.taken', name, accountNumber);
    }
    if (!given) await this.agreeToBoth(product);
    const idsOf = (all: readonly ProductAssignment[]) =>
      sortBy(all, ['kind', 'id']).map((one) => pick(one, ['kind', 'id']));
    const sentForm = { isPrimary, assignments: idsOf(assignments) };
    await new IdempotentRequest().send(
      () => funding.fund({ caid: this.caid, clientBankAccountId, product }, sentForm),
      async () => {
        await this.read();
        const storedForm = this.formOf(product);
        return isEqual(
          { isPrimary: storedForm.isPrimary, assignments: idsOf(storedForm.assignments) },
          sentForm,
        );
      },
    );
  }
}

/** The drawer to choose the units and locations for which a bank account pays. */
export const AssignmentsDrawer = observer(function AssignmentsDrawer() {
  const text = useText<FundingKey>();
  const controller = useController(() => new AssignmentsController());
  const { edit } = controller;
  const { product: given, hideFisKonPrimarySelector } = edit.context ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title={edit.value && given ? controller.nameOf(given) : 'company.funding.add'}
      subtitle={edit.value && controller.accountName}
    >
      {({ product, assignments }) => (
        <>
          {!given && (
            <QelField
              {...edit.field('product')}
              label="company.funding.product"
              required
              error="company.funding.productMissing"
              empty="company.funding.choose"
              options={controller.freeProducts.map((one) => [one.product, one.name ?? one.product])}
            />
          )}
          {!(hideFisKonPrimarySelector && product === taxPayments) && (
            <>
              <QelCheck
                {...edit.field('isPrimary')}
                label="company.funding.isPrimary"
                disabled={controller.mustStayPrimary(product)}
              />
              {controller.mustStayPrimary(product) && (
                <p>{text('company.funding.mustStayPrimary')}</p>
              )}
            </>
          )}
          <Choice
            controller={controller}
            kind="ORGANIZATION"
            text="company.funding.chooseOrganizations"
          />
          <Choice controller={controller} kind="LOCATION" text="company.funding.chooseLocations" />
          {assignments.length > 0 && (
            <AssignmentsTable
              assignments={assignments}
              onRemove={(gone) =>
                edit.change({ assignments: assignments.filter((one) => one !== gone) })
              }
            />
          )}
        </>
      )}
    </EditDrawerFrame>
  );
});

interface ChoiceProps {
  controller: AssignmentsController;
  kind: Kind;
  text: FundingKey;
}
const Choice = observer(function Choice({ controller, kind, text }: ChoiceProps) {
  const { product, assignments } = controller.edit.value!;
  const options = controller.optionsOf(kind, product);
  const chosen = assignments.filter((one) => one.kind === kind);
  if (options.length === 0) return null;
  return (
    <QelOptionSelector
      multiple
      header={text}
      options={options}
      value={chosen.map(({ id, name }) => ({ id, displayName: name }))}
      launcher={<QelButton icon="cross-plus" text={text} />}
      onApply={(selection) => controller.choose(kind, selection)}
    />
  );
});
