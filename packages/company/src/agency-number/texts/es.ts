import type { Key } from './en';

export const es: Record<Key, string> = {
  'company.agencyNumber.employer': '¿Es este el número del estado?',
  'company.agencyNumber.employerText':
    '{0}: {1} es el EIN de su empresa, asignado por el IRS. La mayoría de las agencias asigna su propio número. Es posible que no le acrediten los pagos hechos con un número equivocado.',
};
