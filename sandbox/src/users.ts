export type UserKind =
  'admin' | 'supervisor' | 'bookkeeper' | 'employee' | 'advisor' | 'staff' | 'newcomer';

export interface User {
  username: string;
  password: string;
  guid: string;
  firstName: string;
  middleInitial?: string;
  lastName: string;
  email: string;
  phone?: { country: string; areaCode: string; number: string };
  kind: UserKind;
  /** What the user is meant for in tests and demos. */
  about: string;
  caids: string[];
  /** The user's role while a company is being set up, by company. */
  securityRoles?: Record<string, string>;
  /**
   * The person's id, if the user is an employee of the first company. They then also have the
   * screens for employees.
   */
  weid?: string;
  /** When the user signed in before the current session, in seconds since 1970. 0 means never. */
  lastLogin: number;
  signedInAt: number;
  locked: boolean;
  failedAttempts: number;
  preferences: Record<string, unknown>;
}

export const samplePassword = 'sandbox';

const bakery = 'A10071';
const caterer = 'A10088';
const group = [
  ...Array.from({ length: 12 }, (_, index) => `A${10120 + index}`),
  'A10140',
  'A10150',
  'A10160',
];
const newClients = ['A10170', 'A10171', 'A10172'];

const roleInNewClients = (role: string) => ({
  securityRoles: Object.fromEntries(newClients.map((caid) => [caid, role])),
});

type UserRow = [
  username: string,
  name: string,
  kind: UserKind,
  about: string,
  caids: readonly string[],
  otherDetails?: Partial<User>,
];
const rows: readonly UserRow[] = [
  ['admin', 'Nora Okafor', 'admin', 'runs a bakery and a caterer', [bakery, caterer]],
  [
    'cbennett',
    'Cole Bennett',
    'admin',
    'manages the bakery, but can’t submit payrolls',
    [bakery],
    { weid: 'W1001' },
  ],
  [
    'supervisor',
    'Tove Eriksen',
    'supervisor',
    'manages a team in the bakery',
    [bakery],
    { weid: 'W1004' },
  ],
  [
    'bookkeeper',
    'Adaeze Nwosu',
    'bookkeeper',
    'enters and submits the bakery’s payrolls',
    [bakery],
    { weid: 'W1013' },
  ],
  ['employee', 'Marisol Alvarez', 'employee', 'works in the bakery', [bakery], { weid: 'W1000' }],
  [
    'colleague',
    'Luca Haas',
    'employee',
    'works in the bakery’s second shop',
    [bakery],
    { weid: 'W1007' },
  ],
  [
    'starter',
    'Łukasz Grabowski',
    'employee',
    'starts at the bakery in two weeks',
    [bakery],
    { weid: 'W1031' },
  ],
  [
    'hygienist',
    'Ida Castellan',
    'employee',
    'starts at a dental practice in two weeks',
    ['A10150'],
    { weid: 'W1032' },
  ],
  [
    'advisor',
    'Priya Raman',
    'advisor',
    'advises the bakery and the caterer, but can’t see the caterer’s pay',
    [bakery, caterer],
  ],
  ['group', 'Ruth Amsel', 'admin', 'runs a large company and its related companies', group],
  ['markets', 'Dalia Renner', 'admin', 'runs only the large company', ['A10120']],
  [
    'owner',
    'Odile Quince',
    'admin',
    'sets up new clients',
    newClients,
    {
      ...roleInNewClients('SUPER_ADMIN'),
      weid: 'W1033',
      phone: { country: '1', areaCode: '614', number: '5550170' },
    },
  ],
  [
    'partner',
    'Sam Rye',
    'admin',
    'signs documents for the new clients',
    newClients,
    { ...roleInNewClients('COMPANY_ADMIN'), weid: 'W1034' },
  ],
  ['staff', 'Theo Lindgren', 'staff', 'supports all companies', ['A00001']],
  ['limited', 'Greta Holm', 'staff', 'supports all companies with fewer rights', ['A00001']],
  ['newcomer', 'Jonas Weiss', 'newcomer', 'has no company yet', []],
  [
    'locked',
    'Elio Pellegrini',
    'employee',
    'can’t sign in, as the account is locked',
    [bakery],
    { weid: 'W1015', locked: true },
  ],
];

export const createUsers = (): User[] =>
  rows.map(([username, name, kind, about, caids, otherDetails]) => {
    const [firstName = '', lastName = ''] = name.split(' ');
    return {
      username,
      password: samplePassword,
      guid: `guid-${username}-${lastName.toLowerCase()}`,
      firstName,
      lastName,
      email: `${firstName}.${lastName}@example.com`.toLowerCase().replaceAll('ł', 'l'),
      kind,
      about,
      caids: [...caids],
      lastLogin: 0,
      signedInAt: 0,
      locked: false,
      failedAttempts: 0,
      preferences: {},
      ...otherDetails,
    };
  });
