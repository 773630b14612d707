import { lastNameFirst } from '@vandrel/core/person-name';
import type { Column } from '@vandrel/framework/list';
import type { JobApplication } from '../records';
import { AverageRating, CandidateName } from './application-cells';

/** What every list of applications shows. */
export const applicationColumns = {
  name: {
    text: 'candidates.name',
    value: ({ lastName, firstName }) => lastNameFirst(lastName, firstName),
    draw: CandidateName,
    sort: 'asc',
    search: true,
  },
  applyDate: { text: 'candidates.applied', date: 'medium', sort: 'desc' },
  // 0 says that nobody has rated them.
  averageRating: { text: 'candidates.rating', value: ({ averageRating }) => averageRating || undefined, draw: AverageRating, sort: 'desc' },
} as const satisfies Record<string, Column<JobApplication>>;
