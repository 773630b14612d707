import { plain } from '@vandrel/framework/contracts';
import { type Routes, refuse } from '@vandrel/sandbox/area';
import { isPlainObject } from 'es-toolkit';
import { missingTaxpayerId } from '../../src/codes/codes';
import type { AvailableLocalTax, TaxInfoGroup } from '../../src/taxes/taxes';
import { throwRefusal } from '../messages';
import { type AreaRequest, forEditors, forViewers } from '../requests';

const base = '/company-rem/client-tax';
const idsIn = (sent: unknown): string[] =>
  Array.isArray(sent) ? sent.map(String) : `${sent ?? ''}`.split(',').filter(Boolean);
/**
 * Returns the ids of all taxes in a group. Taxes that the company doesn't pay yet have no `taxId`,
 * so their `regIds` are used.
 */
function taxIdsIn(group: unknown): string[] {
  if (Array.isArray(group)) return group.flatMap(taxIdsIn);
  if (!isPlainObject(group)) return [];
  const { taxId, regIds } = group;
  return taxId || regIds ? idsIn(taxId ?? regIds) : Object.values(group).flatMap(taxIdsIn);
}
const requestedDay = ({ body }: AreaRequest): string | undefined => body?.asOfDate ?? undefined;

/** Shows only the last digits of a number if the user can't change it. */
const withMaskedNumbers =
  (handle: (asked: AreaRequest) => unknown) =>
  (asked: AreaRequest): unknown => {
    const answer = handle(asked);
    if (asked.book.mayChange(asked.user, 'taxes')) return answer;
    const hide = (key: string, value: unknown) =>
      key === 'number' && value !== missingTaxpayerId
        ? `${value}`.replace(/\d(?=\d{4})/g, '•')
        : value;
    return JSON.parse(JSON.stringify(answer, hide));
  };

/**
 * For requests that change taxes. They contain the whole group, as a plain record or as a contract.
 */
const changingTaxes = (change: (group: TaxInfoGroup, asked: AreaRequest) => unknown) =>
  forEditors('taxes', (asked) => {
    const { taxInfoGroup } = asked.body ?? {};
    if (!taxInfoGroup) return refuse(400, { reason: 'Send “taxInfoGroup”, as the detail has it.' });
    return change(plain(taxInfoGroup), asked);
  });

export const taxRoutes: Routes<'company'> = {
  [`POST ${base}/loadClientTaxSummaryData`]: forViewers(
    'taxes',
    withMaskedNumbers((asked) => asked.book.taxes.summary(requestedDay(asked))),
  ),
  [`POST ${base}/loadClientTaxDetailData`]: forViewers(
    'taxes',
    withMaskedNumbers(({ book, body }) => ({
      taxInfoGroup: book.taxes.detail(idsIn(body?.pkList)),
    })),
  ),
  [`POST ${base}/saveClientTaxes`]: changingTaxes((group, asked) => {
    const refusals = asked.book.taxes.save(group);
    return refusals.length > 0
      ? throwRefusal(refusals, asked)
      : { taxInfoGroup: asked.book.taxes.detail(taxIdsIn(group)) };
  }),
  [`POST ${base}/deleteClientTaxes`]: changingTaxes((group, { book }) =>
    book.taxes.remove(taxIdsIn(group)),
  ),
  [`POST ${base}/loadAvailableLocalTaxes`]: forViewers('taxes', ({ book, body }) => {
    const state: string | undefined = plain(body?.stateGeoAreaType)?.value;
    if (!state) return refuse(400, { reason: 'Name a state as “stateGeoAreaType”.' });
    const availableLocalTaxes = book.taxes.available(state).map(
      ({ taxId, regulationJurisdiction }): AvailableLocalTax => ({
        regIds: [taxId],
        regulationJurisdiction,
      }),
    );
    return { availableLocalTaxes, resultsCount: availableLocalTaxes.length };
  }),
  [`POST ${base}/addLocalTaxes`]: forEditors('taxes', ({ book, body }) => {
    const added = Array.isArray(body) ? taxIdsIn(plain({ ns: '', attrs: body })) : [];
    if (added.length === 0)
      return refuse(400, { reason: 'Send the attributes of a group with local taxes.' });
    book.taxes.addLocal(added);
    return book.taxes.summary();
  }),
};
