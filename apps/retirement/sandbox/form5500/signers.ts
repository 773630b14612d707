import type { Signatures } from '../../src/form5500/records';

/** The people who can sign, with the id and PIN that the agency gave them. */
const signers: readonly { name: string; id: string; pin: string }[] = [
  { name: 'Nora Okafor', id: 'NOKAFOR1', pin: '4417' },
  { name: 'Cole Bennett', id: 'CBENNET2', pin: '9032' },
  { name: 'Ruth Amsel', id: 'RAMSEL03', pin: '6158' },
];

/**
 * Returns the names of the signers, the administrator first. Returns undefined if an id or PIN is
 * wrong.
 */
export function signersIn({ admin, sponsor }: Partial<Signatures>): string[] | undefined {
  const given = sponsor ? [admin, sponsor] : [admin];
  const areRight = given.every(
    (one) => one?.name?.trim() && signers.some(({ id, pin }) => id === one.id && pin === one.pin),
  );
  return areRight ? given.map((one) => one!.name.trim()) : undefined;
}
