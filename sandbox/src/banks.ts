/** Names of banks by routing number. */
export const banks: Readonly<Record<string, string>> = {
  '011000015': 'Harbor Savings',
  '021000021': 'First Orchard Bank',
  '111000025': 'Lakeside Credit Union',
};

/** True if the number can be a routing number: its last digit is a checksum. */
export const isRoutingNumber = (text: string): boolean =>
  /^\d{9}$/.test(text) &&
  [...text].reduce((sum, digit, index) => sum + Number(digit) * [3, 7, 1][index % 3]!, 0) % 10 ===
    0;

/** Returns an account number such as "•••• 4418". */
export const maskedAccount = (number: string): string => `•••• ${number.slice(-4)}`;
