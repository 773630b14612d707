import { useText } from '@vandrel/framework/locale';
import type { PaymentMethod } from '@vandrel/payroll/records';
import { useId } from 'react';
import type { Key } from '../texts/en';
import { ACH, RTP, SDACH } from './payment-methods';

interface PaymentChoiceProps {
  value: PaymentMethod;
  isUnavailable(method: PaymentMethod): boolean;
  onChange(method: PaymentMethod): void;
  /** Hides the unavailable methods, except for the chosen one. */
  hidesUnavailable?: boolean;
}

/** Lists the payment methods. Unavailable ones are disabled. */
export function PaymentChoice({
  value,
  isUnavailable,
  onChange,
  hidesUnavailable,
}: PaymentChoiceProps) {
  const text = useText<Key>();
  const name = useId();
  const allMethods = [ACH, SDACH, RTP] as const;
  const isAvailableOrChosen = (method: PaymentMethod) => method === value || !isUnavailable(method);
  const methods = hidesUnavailable ? allMethods.filter(isAvailableOrChosen) : allMethods;
  return (
    <div
      className="payroll-review-choice"
      role="radiogroup"
      aria-label={text('payroll.review.payment.title')}
    >
      {methods.map((method) => (
        <label key={method} data-closed={isUnavailable(method) || undefined}>
          <input
            type="radio"
            name={name}
            checked={value === method}
            disabled={isUnavailable(method)}
            onChange={() => onChange(method)}
          />
          <span>
            <strong>{text(`payroll.review.payment.${method}`)}</strong>
            <small>
              {text(
                isUnavailable(method)
                  ? 'payroll.review.payment.closed'
                  : `payroll.review.payment.${method}Text`,
              )}
            </small>
          </span>
        </label>
      ))}
    </div>
  );
}
