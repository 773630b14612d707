import { isEqual } from 'es-toolkit';
import type { SummaryFilterValues } from './summary-filters';
import type { Key } from './texts/en';

const idPrefix = 'vandrel.app.time.cards.listed';

/**
 * Returns the parts of the list's title, based on the filters. They are text keys or ready texts.
 * There are at most two, so that the title stays short.
 */
export function listTitleParts({
  time,
  attention,
  own: byEmployees,
  manager,
  unit,
  custom,
  status,
}: SummaryFilterValues): readonly string[] {
  const names = [
    ...time.map((one) => `${idPrefix}.${one}` satisfies Key),
    ...attention.map((one) => `vandrel.app.time.cards.attention.${one}` satisfies Key),
    ...(unit.length > 0 ? [`${idPrefix}.unit` satisfies Key] : []),
    ...custom.slice(0, 1).map(({ name }) => name),
    ...(status.length > 0
      ? [(isEqual(status, ['active']) ? `${idPrefix}.active` : `${idPrefix}.status`) satisfies Key]
      : []),
  ];
  if (names.length > 2 || byEmployees.length + manager.length > 0)
    return [`${idPrefix}.results` satisfies Key];
  return names.length > 0 ? names : [`${idPrefix}.everybody` satisfies Key];
}
