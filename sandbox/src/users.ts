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

const inAll = (role: string) => ({
  securityRoles: Object.fromEntries(newClients.map((caid) => [caid, role])),
});

type Row = [
  username: string,
  name: string,
  kind: UserKind,
  about: string,
  caids: readonly string[],
  more?: Partial<User>,
];
const rows: readonly Row[] = [
  ['admin', 'Nora Okafor', 'admin', 'runs a bakery and a caterer', [bakery, caterer]],
  [
    'cbennett',
    'Cole Bennett',
    'admin',
    'her colleague, who submits no payroll',
    [bakery],
    { weid: 'W1001' },
  ],
  [
    'supervisor',
    'Tove Eriksen',
    'supervisor',
    'approves and reviews her people',
    [bakery],
    { weid: 'W1004' },
  ],
  [
    'bookkeeper',
    'Adaeze Nwosu',
    'bookkeeper',
    'enters and submits payrolls',
    [bakery],
    { weid: 'W1013' },
  ],
  ['employee', 'Marisol Alvarez', 'employee', 'works in the bakery', [bakery], { weid: 'W1000' }],
  ['colleague', 'Luca Haas', 'employee', 'works in its other shop', [bakery], { weid: 'W1007' }],
  [
    'starter',
    'Łukasz Grabowski',
    'employee',
    'begins there in two weeks',
    [bakery],
    { weid: 'W1031' },
  ],
  [
    'hygienist',
    'Ida Castellan',
    'employee',
    'begins at a dentist’s in two weeks',
    ['A10150'],
    { weid: 'W1032' },
  ],
  [
    'advisor',
    'Priya Raman',
    'advisor',
    'advises both; the caterer’s pay is hidden',
    [bakery, caterer],
  ],
  ['group', 'Ruth Amsel', 'admin', 'runs a large company, its sisters and others', group],
  [
    'markets',
    'Dalia Renner',
    'admin',
    'runs the large company, but none of its sisters',
    ['A10120'],
  ],
  [
    'owner',
    'Odile Quince',
    'admin',
    'sets up new clients',
    newClients,
    {
      ...inAll('SUPER_ADMIN'),
      weid: 'W1033',
      phone: { country: '1', areaCode: '614', number: '5550170' },
    },
  ],
  [
    'partner',
    'Sam Rye',
    'admin',
    'signs for them',
    newClients,
    { ...inAll('COMPANY_ADMIN'), weid: 'W1034' },
  ],
  ['staff', 'Theo Lindgren', 'staff', 'helps every company', ['A00001']],
  ['limited', 'Greta Holm', 'staff', 'does so in a restricted role', ['A00001']],
  ['newcomer', 'Jonas Weiss', 'newcomer', 'has no company yet', []],
  [
    'locked',
    'Elio Pellegrini',
    'employee',
    'is locked out',
    [bakery],
    { weid: 'W1015', locked: true },
  ],
];

export const createUsers = (): User[] =>
  rows.map(([username, name, kind, about, caids, more]) => {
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
      ...more,
    };
  });
