import { type Routes, refuse } from '@vandrel/sandbox/area';
import { missingId } from '../src/codes/codes';
import { type Asked, changing, looking, refuseWith } from './requests';

const base = '/company-rem/client-tax';
/** In a list, or with commas between them. */
const idsIn = (sent: unknown): string[] => (Array.isArray(sent) ? sent.map(String) : `${sent ?? ''}`.split(',').filter(Boolean));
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
  [`POST ${base}/saveClientTaxes`]: changing('taxes', (asked) => {
    const { taxInfoGroup } = asked.body ?? {};
    if (!taxInfoGroup) return refuse(400, [], 'Send “taxInfoGroup”, as the detail has it.');
    const refusals = asked.book.taxes.save(taxInfoGroup);
    return refusals.length > 0 ? refuseWith(refusals, asked) : { taxInfoGroup: asked.book.taxes.detail(taxesIn(taxInfoGroup)) };
  }),
  [`POST ${base}/deleteClientTaxes`]: changing('taxes', ({ book, body }) => {
    book.taxes.remove(idsIn(body?.taxIds));
    return {};
  }),
  [`POST ${base}/loadAvailableLocalTaxes`]: looking('taxes', ({ book, body }) => ({ localTaxes: book.taxes.available(body?.state) })),
  [`POST ${base}/addLocalTaxes`]: changing('taxes', ({ book, body }) => {
    book.taxes.addLocal(idsIn(body?.taxIds));
    return book.taxes.summary();
  }),
};

const taxesIn = (groups: object): string[] =>
  Object.values(groups).flatMap((group) => Object.values(group ?? {}).flatMap((tax) => (tax as { taxId?: string } | null)?.taxId ?? []));
