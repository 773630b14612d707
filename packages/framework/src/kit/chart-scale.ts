export interface Scale {
  max: number;
  ticks: readonly number[];
}

/**
 * Returns the end and the steps of an axis. The steps are powers of ten, and no value lies beyond
 * the end.
 */
export function scaleOf(values: readonly number[]): Scale {
  const largest = Math.max(0, ...values);
  const step = stepOf(largest);
  const rounded = Math.ceil(largest / step) * step;
  // Without this, a largest value of 970 would give an axis up to 1000 with a single step.
  const max = rounded > 0 && stepOf(rounded) > step ? largest : rounded || step;
  return {
    max,
    ticks: Array.from({ length: Math.floor(max / step) + 1 }, (_, index) => index * step),
  };
}

const steps = [1_000_000, 100_000, 10_000, 1_000, 100, 10];
const stepOf = (value: number) => steps.find((step) => value >= step) ?? 1;

/** Returns a short form of the number: "800", "12k", "3m". */
export function tickText(value: number): string {
  if (value >= 1_000_000) return `${value / 1_000_000}m`;
  return value >= 1_000 ? `${value / 1_000}k` : `${value}`;
}
