import { lastNameFirst } from '@vandrel/core/person-name';
import type { Column } from '@vandrel/framework/list';
import type { JobApplication } from '../records';
import { AverageRating, CandidateName } from './application-cells';

/** The columns that all lists of applications share. */
export const applicationColumns = {
  name: {
    text: 'candidates.name',
    value: ({ lastName, firstName }) => lastNameFirst(lastName, firstName),
    draw: CandidateName,
    sort: 'asc',
    search: true,
  },
  applyDate: { text: 'candidates.applied', date: 'medium', sort: 'desc' },
  // 0 means that there are no ratings.
  averageRating: {
    text: 'candidates.rating',
    value: ({ averageRating }) => averageRating || undefined,
    draw: AverageRating,
    sort: 'desc',
  },
} as const satisfies Record<string, Column<JobApplication>>;
