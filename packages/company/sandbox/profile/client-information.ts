import { onlyIf, type Routes, refuse } from '@vandrel/sandbox/area';
import { range } from 'es-toolkit';
import type { ClientInformation, ClientInformationChange } from '../../src/profile/records';
import { type AreaRequest, forEditors } from '../requests';

const staffOnly = onlyIf(({ user }: AreaRequest) => user.kind === 'staff');
const changeable: readonly (keyof ClientInformationChange)[] = [
  'clientType',
  'revenueLocationNumber',
  'branchLocation',
  'payCluster',
  'serviceModelType',
  'classificationType',
  'customerSupportLevel',
];

/**
 * Returns the firm's internal information about a client. Some clients have less of it than others.
 */
export function firstInformation({
  caid,
  clientId,
  displayId,
  branch,
  products,
}: AreaRequest['company']): ClientInformation {
  const number = Number(clientId);
  const isReloaded = number % 5 === 1;
  return {
    ...(products.length > 0 && {
      clientType: products.includes('PEO') ? 'PEO' : 'Payroll',
      payrollNumber: displayId.replace(' ', '-'),
    }),
    businessIds: [
      { name: 'Account', value: caid },
      { name: 'Client', value: clientId },
    ],
    ...(number % 3 !== 0 && {
      revenueLocationNumber: `${4000 + (number % 89)}`,
      payCluster: `C${number % 7}`,
    }),
    branchLocation: branch,
    serviceModelType: 'CORE',
    ...(number % 2 === 1 && { classificationType: 'Standard', customerSupportLevel: 'Dedicated' }),
    isReloaded,
    ...(isReloaded && {
      migratedFrom: 'Branch system',
      reloadPredecessors: range(1101, 1106).map((former) => `${displayId.slice(0, 4)} ${former}`),
    }),
  };
}

export const clientInformationRoutes: Routes<'company'> = {
  'GET /company-rem/:caid/clientinformation': staffOnly(({ book }) => ({
    content: book.clientInformation,
  })),
  'PATCH /company-rem/:caid/clientinformation': forEditors(
    'profile',
    staffOnly(({ book, body }) => {
      const unknown = Object.keys(body ?? {}).filter(
        (name) => !changeable.includes(name as keyof ClientInformationChange),
      );
      if (unknown.length > 0)
        return refuse(400, {
          reason: `There is no ${unknown.join(', ')} to change, only ${changeable.join(', ')}.`,
        });
      return { content: Object.assign(book.clientInformation, body) };
    }),
  ),
};
