/** The companies of the users, by `caid`. Services also use the number, and the header the name. */
export const companies = {
  A10071: { number: '0071 4482', name: 'Juniper' },
  A10088: { number: '0088 1720', name: 'Finch Street' },
  A10120: { number: '0120 3306', name: 'Larkspur Markets' },
  A10140: { number: '0140 5518', name: 'Alder' },
  A10170: { number: '0170 6013', name: 'Quince' },
  A10172: { number: '0172 6035', name: 'Copperleaf' },
};

/** The companies that a user can choose in the header. */
export const caidsByUser = {
  admin: ['A10071', 'A10088'],
  group: ['A10120', 'A10140'],
  owner: ['A10170', 'A10172'],
};

/** Returns the companies that an address contains, by any of their ids. */
export function caidsNamedIn(address) {
  const isNamed = (caid) => {
    const clientId = new RegExp(`/${caid.slice(1)}(?!\\d)`);
    return (
      address.includes(caid) || address.includes(companies[caid].number) || clientId.test(address)
    );
  };
  return Object.keys(companies).filter(isNamed);
}
