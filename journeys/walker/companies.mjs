/** Those that the walkers work for, as addresses, services and the header name them. */
export const companies = {
  A10071: { number: '0071 4482', name: 'Juniper' },
  A10088: { number: '0088 1720', name: 'Finch Street' },
  A10120: { number: '0120 3306', name: 'Larkspur Markets' },
  A10140: { number: '0140 5518', name: 'Alder' },
  A10170: { number: '0170 6013', name: 'Quince' },
  A10172: { number: '0172 6035', name: 'Copperleaf' },
};

/** Whom somebody can go over to in the header. */
export const caidsByUser = {
  admin: ['A10071', 'A10088'],
  group: ['A10120', 'A10140'],
  owner: ['A10170', 'A10172'],
};

/** Which of them a request names. */
export function caidsNamedIn(text) {
  const named = Object.entries(companies).filter(
    ([caid, { number }]) =>
      text.includes(caid) ||
      text.includes(number) ||
      new RegExp(`/${caid.slice(1)}(?!\\d)`).test(text),
  );
  return named.map(([caid]) => caid);
}
