/** Accounts are kept in cents, or hundredths of an hour, while the page reads and sends dollars, or hours. */
export const dollarsOf = (cents: number) => cents / 100;
export const centsOf = (dollars: number | undefined) => Math.round((dollars ?? 0) * 100);
