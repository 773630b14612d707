import Big, { type RoundingMode } from 'big.js';
import { IllegalArgumentError } from '../errors/errors';

const modes: Record<Rounding, RoundingMode> = { down: 0, 'half-up': 1, 'half-even': 2 };
export type Rounding = 'half-up' | 'half-even' | 'down';

/** An exact figure: money, hours, rates. Two of the same value are two objects: compare them with `equals`. */
export class BigDecimal {
  static readonly ZERO = new BigDecimal(0);
  // Not a `#value`: figures travel inside records that are copied deeply.
  private readonly value: Big;

  /** Throws for what is no plain number, such as an empty text or one with thousands separators. */
  constructor(figure: string | number | Big) {
    try {
      this.value = new Big(figure);
    } catch {
      // The text may be somebody's pay, and errors are tracked.
      throw new IllegalArgumentError('This is no number.');
    }
  }

  plus(other: BigDecimal): BigDecimal {
    return new BigDecimal(this.value.plus(other.value));
  }
  minus(other: BigDecimal): BigDecimal {
    return new BigDecimal(this.value.minus(other.value));
  }
  times(other: BigDecimal): BigDecimal {
    return new BigDecimal(this.value.times(other.value));
  }
  /** To twenty places: round it. */
  dividedBy(other: BigDecimal): BigDecimal {
    return new BigDecimal(this.value.div(other.value));
  }
  isGreaterThan(other: BigDecimal): boolean {
    return this.value.gt(other.value);
  }
  isLessThan(other: BigDecimal): boolean {
    return this.value.lt(other.value);
  }
  equals(other: BigDecimal): boolean {
    return this.value.eq(other.value);
  }
  round(places: number, mode: Rounding = 'half-up'): BigDecimal {
    return new BigDecimal(this.value.round(places, modes[mode]));
  }

  asNumber(): number {
    return this.value.toNumber();
  }
  /** Plain digits, never an exponent; with `places`, exactly that many after the point. */
  toString(places?: number): string {
    return (places === undefined ? this.value : this.value.round(places)).toFixed(places);
  }
  /** Without it, `<` and sorting would compare texts: "10" before "9". */
  valueOf(): number {
    return this.asNumber();
  }
  /** Services take numbers; a figure that no number holds exactly goes as its text. */
  toJSON(): number | string {
    const number = this.asNumber();
    return this.value.eq(number) ? number : this.toString();
  }
}
