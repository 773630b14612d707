import { dayOf } from '@vandrel/core/day';
import { screenFilter } from '@vandrel/framework/filters';
import { list } from '@vandrel/framework/list';
import type { ComponentType } from 'react';
import { rels } from '../../shared/codes';
import type { ClientReport } from '../../shared/plan-records';
import type { PlanCompany } from '../../shared/records';
import { ask } from '../../shared/remote';
import { type Period, rangeOf } from './periods';

export const nameOf = ({ name, id }: ClientReport): string => name ?? id;

type Cell = ComponentType<{ row: ClientReport }>;

export const reportList = (
  company: PlanCompany,
  { Name, RunDate }: { Name: Cell; RunDate: Cell },
) =>
  list<ClientReport>()({
    key: ({ id }) => id,
    subject: () => company.companyId,
    load: async (_of, { filters }) => {
      const { from, to } = rangeOf(filters.period);
      const isWithin = (day: string) => from <= day && (to === '' || day <= to);
      const reports = await ask.rows<ClientReport>(company, rels.reports);
      return reports.filter(({ runDate }) => isWithin(dayOf(runDate)));
    },
    columns: {
      name: {
        text: 'retirement.clientReports.results.reportTitle',
        value: nameOf,
        sort: 'asc',
        search: true,
        draw: Name,
      },
      runDate: { text: 'retirement.clientReports.results.runDate', sort: 'desc', draw: RunDate },
    },
    filters: { period: screenFilter<Period>({ id: 'all' }) },
    sortedBy: 'runDate',
    select: 'many',
    canSelect: ({ links = [] }) => links.length > 0,
    size: 25,
    sizes: [10, 25, 50],
    remember: 'retirement.reports',
  });
