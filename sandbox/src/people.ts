export interface Person {
  weid: string;
  workerId: string;
  firstName: string;
  lastName: string;
  email: string;
  job: string;
  /** An hour's pay, a pay period's, or what a contractor gets for a job done. */
  pay: { type: 'hourly' | 'salary' | 'contractor'; rate: string };
  /** Of a contractor that is a company. */
  companyName?: string;
}

type Row = [firstName: string, lastName: string, job: string, rate: string, type?: Person['pay']['type'], companyName?: string];
const everyone: readonly Row[] = [
  ['Marisol', 'Alvarez', 'Baker', '24.50'],
  ['Cole', 'Bennett', 'Shop manager', '2884.62', 'salary'],
  ['Anika', 'Chowdhury', 'Pastry chef', '31.00'],
  ['Mathieu', 'Dubois', 'Baker', '22.75'],
  ['Tove', 'Eriksen', 'Head baker', '3269.23', 'salary'],
  ['Samir', 'Farouk', 'Driver', '64.00', 'contractor'],
  ['Imani', 'Grant', 'Pastry chef', '29.40'],
  ['Luca', 'Haas', 'Counter', '18.25'],
  ['Yuki', 'Ishii', 'Counter', '18.25'],
  ['Delia', 'Jankowski', 'Baker', '23.10'],
  ['Omar', 'Khalil', 'Driver', '25.60'],
  ['Freya', 'Larsen', 'Counter', '17.90'],
  ['Mateo', 'Moreno', 'Baker', '24.00'],
  ['Adaeze', 'Nwosu', 'Bookkeeper', '2403.85', 'salary'],
  ['Siobhán', "O'Keeffe", 'Pastry chef', '28.75'],
  ['Elio', 'Pellegrini', 'Baker', '22.00'],
  ['Hana', 'Quispe', 'Counter', '18.50'],
  ['Viktor', 'Rosenthal', 'Maintenance', '180.00', 'contractor', 'Rosenthal Repairs'],
  ['Leilani', 'Santos', 'Counter', '17.90'],
  ['Kofi', 'Tetteh', 'Baker', '23.45'],
  ['Noor', 'Usmani', 'Shift lead', '30.15'],
  ['Ines', 'Valdés', 'Counter', '18.25'],
  ['Rowan', 'Whitlock', 'Dishwasher', '17.00'],
  ['Xiu', 'Zhang', 'Baker', '24.80'],
  ['Bea', 'Abara', 'Chef', '2692.31', 'salary'],
  ['Tomas', 'Brandt', 'Cook', '23.00'],
  ['Celia', 'Duarte', 'Server', '17.50'],
  ['Ravi', 'Iyer', 'Server', '17.50'],
  ['Mina', 'Park', 'Event lead', '29.00'],
  ['Jude', 'Sayer', 'Driver', '24.20'],
];

export const people = (count: number, from = 0): Person[] =>
  everyone.slice(from, from + count).map(([firstName, lastName, job, rate, type = 'hourly', companyName], index) => ({
    weid: `W${1000 + from + index}`,
    workerId: `${from + index + 1}`,
    firstName,
    lastName,
    email: `${firstName}.${lastName}`
      .toLowerCase()
      .normalize('NFD')
      .replace(/[^a-z.]/g, '')
      .concat('@example.com'),
    job,
    pay: { type, rate },
    companyName,
  }));
