import { range } from 'es-toolkit';

const towns = [
  'Columbus,OH,43215',
  'Cincinnati,OH,45202',
  'Cleveland,Ohio,44113',
  'Louisville,KY,40202',
  'Lexington,Kentucky,40507',
];
const streets = ['Bank Street', 'Canal Street', 'Mill Lane', 'Market Square'];
/** Each function makes a correct row wrong. It gets the cells for name, street, town and phone. */
const faults: readonly ((cells: readonly [string, string, string, string]) => readonly string[])[] =
  [
    ([name, street, , phone]) => [name, street, 'Louisville,OH,40202', phone],
    ([, street, town, phone]) => ['', street, town, phone],
    ([name, , town, phone]) => [name, 'Canal Street', town, phone],
    ([name, street, town]) => [name, street, town, '555-01'],
    ([name, street, , phone]) => [name, street, 'Columbus,Ohia,43215', phone],
  ];

/** Returns a file with addresses. The rows with errors are spread over the whole file. */
export function addressFile({ rows = 120, errors = 20 } = {}): string {
  const rowsPerError = errors > 0 ? Math.floor(rows / errors) : Number.POSITIVE_INFINITY;
  const lines = range(rows).map((index) => {
    const cells = [
      `Stand ${index + 1}`,
      `${10 + index} ${streets[index % streets.length]}`,
      towns[index % towns.length]!,
      `614-555-${1000 + index}`,
    ] as const;
    const errorNumber = (index + 1) / rowsPerError;
    const isWrong = Number.isInteger(errorNumber) && errorNumber <= errors;
    if (!isWrong) return cells.join();
    const makeWrong = faults[errorNumber % faults.length]!;
    return makeWrong(cells).join();
  });
  return ['Shop,Address,Town,State,ZIP,Telephone', ...lines].join('\r\n');
}
