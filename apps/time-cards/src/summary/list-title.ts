import { isEqual } from 'es-toolkit';
import type { SummaryFilterValues } from './summary-filters';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.cards.listed';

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
    ...time.map((one) => `${textPrefix}.${one}` satisfies Key),
    ...attention.map((one) => `vandrel.app.time.cards.attention.${one}` satisfies Key),
    ...(unit.length > 0 ? [`${textPrefix}.unit` satisfies Key] : []),
    ...custom.slice(0, 1).map(({ name }) => name),
    ...(status.length > 0
      ? [
          (isEqual(status, ['active'])
            ? `${textPrefix}.active`
            : `${textPrefix}.status`) satisfies Key,
        ]
      : []),
  ];
  if (names.length > 2 || byEmployees.length + manager.length > 0)
    return [`${textPrefix}.results` satisfies Key];
  return names.length > 0 ? names : [`${textPrefix}.everybody` satisfies Key];
}
