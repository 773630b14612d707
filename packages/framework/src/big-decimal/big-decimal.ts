import Big, { type RoundingMode } from 'big.js';
import { IllegalArgumentError } from '../errors/errors';

const modes: Record<Rounding, RoundingMode> = { down: 0, 'half-up': 1, 'half-even': 2 };
export type Rounding = 'half-up' | 'half-even' | 'down';

/**
 * An exact decimal number for money, hours and rates. Compare two of them with `equals`, since
 * `===` compares the objects.
 */
export class BigDecimal {
  static readonly ZERO = new BigDecimal(0);
  // Not a `#value`, because deep copies of records would lose private fields.
  private readonly value: Big;

  /**
   * Throws if `figure` isn't a plain number, such as an empty string or one with thousands
   * separators.
   */
  constructor(figure: string | number | Big) {
    try {
      this.value = new Big(figure);
    } catch {
      // The message doesn't contain the text: it may be an employee's pay, and errors are logged.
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
  /** The result has up to twenty decimal places, so round it. */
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
  /**
   * Returns plain digits, never an exponent. With `places`, it has exactly that many decimal
   * places.
   */
  toString(places?: number): string {
    return (places === undefined ? this.value : this.value.round(places)).toFixed(places);
  }
  /**
   * Lets `<` and sorting compare numbers. Otherwise they would compare strings, with "10" before
   * "9".
   */
  valueOf(): number {
    return this.asNumber();
  }
  /**
   * Services expect numbers. A value that a JavaScript number can't hold exactly is sent as a
   * string.
   */
  toJSON(): number | string {
    const number = this.asNumber();
    return this.value.eq(number) ? number : this.toString();
  }
}
