import { onboarding, payHistory } from '@vandrel/app-client-setup/sandbox';
import { assignedTodos, communications } from '@vandrel/app-communications/sandbox';
import { dashboard, engagement, expenses } from '@vandrel/app-dashboard/sandbox';
import { documents } from '@vandrel/app-documents/sandbox';
import { chat, helpCenter, tickets } from '@vandrel/app-help/sandbox';
import {
  benchmarks,
  candidates,
  hiringPreferences,
  jobs,
  postings,
} from '@vandrel/app-hiring/sandbox';
import { events, goals, hrCenter, notes, partners, performance } from '@vandrel/app-hr/sandbox';
import { integratedApplications, offers } from '@vandrel/app-partners/sandbox';
import { payrollHealth, payrollStatus } from '@vandrel/app-payroll-operations/sandbox';
import { reports } from '@vandrel/app-reports/sandbox';
import { retirement } from '@vandrel/app-retirement/sandbox';
import { tasks } from '@vandrel/app-tasks/sandbox';
import { agencies, taxes } from '@vandrel/app-taxes/sandbox';
import { approvals, company, links, systemBanks } from '@vandrel/company/sandbox';
import { errands } from '@vandrel/gallery/errands/sandbox';
import { checkStubs, payroll, paySchedules } from '@vandrel/payroll/sandbox';
import { people } from '@vandrel/people/sandbox';
import { reporting } from '@vandrel/reporting/sandbox';
import { time } from '@vandrel/time/sandbox';
import { maps } from './services/maps';
import { shell } from './shell';

export const areas = [
  shell,
  maps,
  dashboard,
  engagement,
  expenses,
  communications,
  assignedTodos,
  payroll,
  checkStubs,
  paySchedules,
  payrollHealth,
  payrollStatus,
  tasks,
  errands,
  time,
  people,
  company,
  approvals,
  links,
  systemBanks,
  onboarding,
  payHistory,
  documents,
  hrCenter,
  events,
  performance,
  notes,
  goals,
  jobs,
  postings,
  candidates,
  hiringPreferences,
  benchmarks,
  partners,
  integratedApplications,
  offers,
  reporting,
  reports,
  helpCenter,
  chat,
  tickets,
  taxes,
  agencies,
  retirement,
];
