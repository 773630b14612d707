import type {
  PersonalData,
  PersonPay,
  PersonResource,
  WorkerRecord,
} from '@vandrel/people/records';
import { Hono } from 'hono';
import { company, type Person, samplePeople } from './sample-people';
import type { SentRecord } from './sent';

const { caid } = company;

export function peopleService() {
  const resourceOf = ({ id, firstName, lastName, job }: Person): SentRecord<PersonResource> => ({
    caid,
    worker: {
      caid,
      weid: id,
      workerId: id,
      name: { firstName, lastName },
      currentStatus: { statusType: 'ACTIVE' },
      jobTitle: job,
    },
  });
  const find = (weid: string | undefined) => samplePeople.find(({ id }) => id === Number(weid));

  const app = new Hono();
  app.get('/companies', (c) =>
    c.json([{ caid, clientId: company.clientId, companyName: company.name }]),
  );
  app.get('/people', (c) => c.json(samplePeople.map(resourceOf)));
  app.get(`/companies/${caid}/people`, (c) => {
    const person = find(c.req.query('weid'));
    return person ? c.json(resourceOf(person)) : c.notFound();
  });
  app.get(`/companies/${caid}/people/:weid/personal`, (c) => {
    const person = find(c.req.param('weid'));
    if (!person) return c.notFound();
    const { id: weid, firstName, lastName, email } = person;
    const record: SentRecord<WorkerRecord> = {
      caid,
      weid,
      demographic: { firstName, lastName },
      communication: { email: [{ usageType: 'WORK', emailAddress: email }] },
    };
    return c.json({
      identity: { weid },
      workerEffectivity: { '2024-03-01': record },
    } satisfies SentRecord<PersonalData>);
  });
  app.get(`/companies/${caid}/people/:weid/pay`, (c) => {
    const person = find(c.req.param('weid'));
    return person
      ? c.json({ payType: 'HOURLY', rate: person.rate } satisfies SentRecord<PersonPay>)
      : c.notFound();
  });
  return app;
}
