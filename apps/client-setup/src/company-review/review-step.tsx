import type { WorkingCompany } from '@vandrel/company/identity';
import { companyProfile, type StoredBankAccount } from '@vandrel/company/profile';
import { standardFormatName } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { isRefusal } from '@vandrel/framework/errors';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { codeText, useText } from '@vandrel/framework/locale';
import { formats } from '@vandrel/quon/formats';
import { TaskFoot, useTask } from '../frame/task';
import { loadCompanySchedules, loadPayPeriods } from '../pay-schedule/schedule-editor';
import type { StoredSchedule } from '../pay-schedule/schedule-service';
import { lastDigits, loadAccounts } from '../steps/bank/bank-account';
import { MainContactEditor } from '../steps/contact/main-contact-editor';
import type { Key } from './texts/en';

/** The user's role may not allow them to see bank accounts. */
const noneIfRefused = (error: unknown): StoredBankAccount[] => {
  if (isRefusal(error)) return [];
  throw error;
};

/** Adds the real first payday. It differs from the planned one if banks are closed on that day. */
async function withPayday(company: WorkingCompany, schedule: StoredSchedule) {
  const [firstPeriod] = await loadPayPeriods(company, schedule);
  return { ...schedule, payday: firstPeriod?.actualCheckDate };
}
async function loadSchedules(company: WorkingCompany) {
  const { schedules } = await loadCompanySchedules(company);
  return Promise.all(schedules.map((schedule) => withPayday(company, schedule)));
}

async function loadEntries(company: WorkingCompany) {
  const { caid } = company;
  const [{ companyName, dbaNames }, legal, [account], contact, schedules] = await Promise.all([
    companyProfile.demographics({ caid }),
    companyProfile.legalAddress({ caid }),
    loadAccounts(company).catch(noneIfRefused),
    new MainContactEditor(company, { isCompleted: true }).load(),
    loadSchedules(company),
  ]);
  return {
    companyName,
    dba: dbaNames?.[0],
    address: legal?.clientPostalAddress,
    account,
    contact,
    schedules,
  };
}

/**
 * Shows the client's entries to the firm's staff, who confirm that they are complete enough to run
 * payroll.
 */
export function ReviewStep() {
  const { company } = useTask();
  const { load } = useController(() => loadOnce(() => loadEntries(company)));
  return (
    <QelLoad load={load} skeleton={<QelSkeleton rows={5} />}>
      {(entries) => <Review entries={entries} />}
    </QelLoad>
  );
}

function Review({ entries }: { entries: Awaited<ReturnType<typeof loadEntries>> }) {
  const text = useText<Key>();
  const { day } = useDates();
  const { companyName, dba, address, account, contact, schedules } = entries;
  const { addressLine1, addressLine2, city, countrySubdivision, usPostalCodeComponents } =
    address ?? {};
  const stateAndZip = [countrySubdivision, usPostalCodeComponents?.zip].filter(Boolean).join(' ');
  const addressLines = [addressLine1, addressLine2, city, stateAndZip].filter(Boolean);
  const contactDetails = contact && [
    standardFormatName(contact.firstName, contact.lastName),
    contact.email,
    formats.phone.display(contact.phone),
  ];
  const digits = lastDigits(account?.bankAccountNumber);
  return (
    <div className="setup-stored">
      <QelCard header="setup.review.told" description="setup.review.told.text">
        <Facts>
          <Fact label="setup.review.name">{companyName}</Fact>
          <Fact label="setup.review.dba">{dba}</Fact>
          <Fact label="setup.review.address">{addressLines.join(', ')}</Fact>
          <Fact label="setup.review.account">
            {digits && text('setup.review.endsIn', account?.banks?.[0]?.bankName ?? '', digits)}
          </Fact>
          <Fact label="setup.review.contact">{contactDetails?.filter(Boolean).join(' · ')}</Fact>
          {schedules.map(({ scheduleId, frequency, payday }) => (
            <Fact key={scheduleId} label="setup.review.schedule">
              {codeText('setup.schedule.', frequency)}, {text('setup.review.from', day(payday))}
            </Fact>
          ))}
        </Facts>
      </QelCard>
      <TaskFoot text="setup.review.confirm" />
    </div>
  );
}
