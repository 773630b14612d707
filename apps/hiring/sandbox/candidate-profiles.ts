import { PDFDocument } from '@cantoo/pdf-lib';
import { asSearchText } from '@vandrel/core/search-text';
import {
  type Bytes,
  embedTypeface,
  paperHeight,
  paperWidth,
  savePdf,
  writePdfText,
} from '@vandrel/sandbox/pdf';
import { compact } from 'es-toolkit';
import type { Applicant as ApplicantRecord } from '../src/candidates/records';
import type { Applicant, KeptApplication } from './postings-book';

/** What applicants tell about themselves, in addition to their name and email address. */
export type Profile = Omit<ApplicantRecord, 'applicantId' | 'firstName' | 'lastName' | 'email'>;
export interface Resume {
  experience: readonly string[];
  education: readonly string[];
  skills: readonly string[];
}

/** A number for each applicant. All their generated sample data depends on it. */
export const seedOf = ({ id }: Pick<Applicant, 'id'>) => Number(id.split('-').at(-1));

const work = [
  ['Mill Lane Bakehouse', 'Baker', 'Shaped and baked 300 loaves a night, rye and wheat.'],
  ['Corner Grocers', 'Cashier', 'Ran the till on weekends, and closed the shop.'],
  ['Harbor Canteen', 'Cook', 'Cooked lunch for 120 people a day.'],
  ['Blue Van Couriers', 'Driver', 'Forty stops before noon, without an accident in six years.'],
  ['Hotel Linden', 'Pastry cook', 'Made the desserts for the restaurant, and wedding cakes.'],
] as const;
const schools = [
  'Harbor High School',
  'Lakeside Culinary Institute',
  'Northfield Community College',
];
const abilities = [
  ['Spanish', 'First aid'],
  ['Sourdough', 'Laminated doughs'],
  ['Forklift license', 'Stock keeping'],
  ['Latte art', 'Cash handling'],
  ['Food safety certificate'],
  ['Team lead', 'Scheduling'],
  ['Cake decoration', 'Gluten-free baking'],
];
/** Applicants can type anything into this field. */
const sites = [
  'https://example.com/me',
  'example.com/portfolio',
  'javascript:alert(1)',
  'I have none',
];

export function sampleProfileOf(applicant: Applicant): Profile {
  const seed = seedOf(applicant);
  const [employer, title, description] = work[seed % 5]!;
  const [former, formerTitle] = work[(seed + 2) % 5]!;
  const address = {
    line1: `${10 + ((seed * 7) % 800)} Mill Street`,
    city: 'Columbus',
    state: 'OH',
    postalCode: '43215',
    country: 'US',
  };
  return {
    ...(seed % 5 !== 3 && { phone: `61455501${`${seed % 100}`.padStart(2, '0')}` }),
    ...(seed % 4 !== 2 && { address: seed % 4 === 3 ? { city: 'Columbus' } : address }),
    ...(seed % 3 === 1 && { websiteUrl: sites[seed % sites.length] }),
    ...(seed % 3 === 2 && { linkedInUrl: `https://www.linkedin.com/in/applicant-${seed}` }),
    ...(seed % 6 !== 4 && {
      experience: [
        { employer, title, from: `${2016 + (seed % 8)}`, description },
        ...(seed % 2
          ? [{ employer: former, title: formerTitle, from: '2012', to: `${2016 + (seed % 8)}` }]
          : []),
      ],
    }),
    ...(seed % 7 !== 5 && {
      education: [
        { school: schools[seed % 3], ...(seed % 2 && { degree: 'Diploma', year: '2011' }) },
      ],
    }),
  };
}

function resumeOf(applicant: Applicant): Resume {
  const { experience = [], education = [] } = sampleProfileOf(applicant);
  return {
    experience: experience.flatMap(({ employer, title, from, to = 'now', description }) =>
      compact([`${title}, ${employer}, ${from} to ${to}`, description]),
    ),
    education: education.map(({ school, degree, year }) =>
      compact([school, degree, year]).join(', '),
    ),
    skills: abilities[seedOf(applicant) % abilities.length]!,
  };
}

async function pdf(title: string, lines: readonly string[]): Promise<Bytes> {
  const document = await PDFDocument.create();
  writePdfText(
    document.addPage([paperWidth, paperHeight]),
    { title, lines },
    await embedTypeface(document),
  );
  return savePdf(document);
}
const nameOf = ({ firstName, lastName }: Applicant) => `${firstName} ${lastName}`;

export function resumeFile(applicant: Applicant): Promise<Bytes> {
  const { experience, education, skills } = resumeOf(applicant);
  const part = (title: string, lines: readonly string[]) =>
    lines.length > 0 ? ['', title.toUpperCase(), ...lines] : [];
  const lines = [
    applicant.email,
    ...part('Experience', experience),
    ...part('Education', education),
    ...part('Skills', skills),
  ];
  return pdf(nameOf(applicant), lines);
}
export const letterFile = ({ applicant, posting }: KeptApplication): Promise<Bytes> =>
  pdf(posting.details.title, [
    'Hello,',
    '',
    'I would like to work with you, and can begin next month.',
    '',
    nameOf(applicant),
  ]);
export const hasLetter = ({ applicant, hasResume }: KeptApplication): boolean =>
  hasResume && seedOf(applicant) % 3 === 0;
export const certificateFile = (applicant: Applicant): Promise<Bytes> =>
  pdf('Food safety certificate', [`${nameOf(applicant)} has passed the examination.`]);
export const hasCertificate = (applicant: Applicant): boolean => seedOf(applicant) % 7 === 4;

const resumeTexts = new WeakMap<Applicant, Record<keyof Resume, string>>();
/** The text is cached, because each search reads thousands of resumes. */
export function foldedResumeText(applicant: Applicant, parts: readonly (keyof Resume)[]): string {
  let texts = resumeTexts.get(applicant);
  if (!texts) {
    const { experience, education, skills } = resumeOf(applicant);
    texts = {
      experience: asSearchText(experience.join(' ')),
      education: asSearchText(education.join(' ')),
      skills: asSearchText(skills.join(' ')),
    };
    resumeTexts.set(applicant, texts);
  }
  return parts.map((part) => texts[part]).join(' ');
}
