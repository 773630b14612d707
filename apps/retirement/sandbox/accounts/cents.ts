/**
 * The sandbox calculates in cents and hundredths of an hour. Requests and responses have dollars
 * and hours.
 */
export const dollarsOf = (cents: number) => cents / 100;
export const centsOf = (dollars: number | undefined) => Math.round((dollars ?? 0) * 100);
