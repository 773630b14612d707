import { sum } from 'es-toolkit';

/** Names of banks by routing number. */
export const banks: Readonly<Record<string, string>> = {
  '011000015': 'Harbor Savings',
  '021000021': 'First Orchard Bank',
  '111000025': 'Lakeside Credit Union',
};

/** True if the number can be a routing number: its last digit is a checksum. */
export function isRoutingNumber(text: string): boolean {
  if (!/^\d{9}$/.test(text)) return false;
  const weights = [3, 7, 1];
  const weighted = [...text].map((digit, index) => Number(digit) * weights[index % 3]!);
  return sum(weighted) % 10 === 0;
}

/** Returns an account number such as "•••• 4418". */
export const maskedAccount = (number: string): string => `•••• ${number.slice(-4)}`;
