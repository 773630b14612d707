import { plain } from '@vandrel/framework/contracts';
import { type Routes, refuse } from '@vandrel/sandbox/area';
import { isPlainObject } from 'es-toolkit';
import { missingId } from '../../src/codes/codes';
import type { OfferedTax, TaxInfoGroup } from '../../src/taxes/taxes';
import { refuseWith } from '../messages';
import { type Asked, changing, looking } from '../requests';

const base = '/company-rem/client-tax';
/** In a list, or with commas between them. */
const idsIn = (sent: unknown): string[] => (Array.isArray(sent) ? sent.map(String) : `${sent ?? ''}`.split(',').filter(Boolean));
/** Of all taxes in a group. Those that the company doesn’t have yet go by what they are registered as. */
function taxesIn(group: unknown): string[] {
  if (Array.isArray(group)) return group.flatMap(taxesIn);
  if (!isPlainObject(group)) return [];
  const { taxId, regIds } = group;
  return taxId || regIds ? idsIn(taxId ?? regIds) : Object.values(group).flatMap(taxesIn);
}
const dayAsked = ({ body }: Asked): string | undefined => body?.asOfDate ?? undefined;

/** Who may only look sees the end of a number. */
const readable =
  (answer: (asked: Asked) => unknown) =>
  (asked: Asked): unknown => {
    const given = answer(asked);
    if (asked.book.mayChange(asked.user, 'taxes')) return given;
    const hide = (key: string, value: unknown) =>
      key === 'number' && value !== missingId ? `${value}`.replace(/\d(?=\d{4})/g, '•') : value;
    return JSON.parse(JSON.stringify(given, hide));
  };

/** Changes come with the group of taxes that they are about, as a record or as a contract. */
const changingTaxes = (change: (group: TaxInfoGroup, asked: Asked) => unknown) =>
  changing('taxes', (asked) => {
    const { taxInfoGroup } = asked.body ?? {};
    return taxInfoGroup ? change(plain(taxInfoGroup), asked) : refuse(400, [], 'Send “taxInfoGroup”, as the detail has it.');
  });

/** What a company pays and withholds, by state. */
export const taxes: Routes<'company'> = {
  [`POST ${base}/loadClientTaxSummaryData`]: looking(
    'taxes',
    readable((asked) => asked.book.taxes.summary(dayAsked(asked))),
  ),
  [`POST ${base}/loadClientTaxDetailData`]: looking(
    'taxes',
    readable(({ book, body }) => ({ taxInfoGroup: book.taxes.detail(idsIn(body?.pkList)) })),
  ),
  [`POST ${base}/saveClientTaxes`]: changingTaxes((group, asked) => {
    const refusals = asked.book.taxes.save(group);
    return refusals.length > 0 ? refuseWith(refusals, asked) : { taxInfoGroup: asked.book.taxes.detail(taxesIn(group)) };
  }),
  [`POST ${base}/deleteClientTaxes`]: changingTaxes((group, { book }) => book.taxes.remove(taxesIn(group))),
  [`POST ${base}/loadAvailableLocalTaxes`]: looking('taxes', ({ book, body }) => {
    const state: string | undefined = plain(body?.stateGeoAreaType)?.value;
    if (!state) return refuse(400, [], 'Name a state as “stateGeoAreaType”.');
    const availableLocalTaxes = book.taxes
      .available(state)
      .map(({ taxId, regulationJurisdiction }): OfferedTax => ({ regIds: [taxId], regulationJurisdiction }));
    return { availableLocalTaxes, resultsCount: availableLocalTaxes.length };
  }),
  [`POST ${base}/addLocalTaxes`]: changing('taxes', ({ book, body }) => {
    const added = Array.isArray(body) ? taxesIn(plain({ ns: '', attrs: body })) : [];
    if (added.length === 0) return refuse(400, [], 'Send the attributes of a group with local taxes.');
    book.taxes.addLocal(added);
    return book.taxes.summary();
  }),
};
