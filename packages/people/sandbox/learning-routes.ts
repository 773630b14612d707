import { type Routes, refuse } from '@vandrel/sandbox/area';
import type {
  ExternalIds,
  OfferedTraining,
  TrainingAuthorities,
  Trainings,
} from '../src/records/records';
import { aboutPerson, answer } from './personal';
import { type AreaRequest, permissionsOf } from './rights';

const authoritiesOf = ({ user, company }: AreaRequest): TrainingAuthorities =>
  permissionsOf(user, company).trainings ?? {};

const allowed =
  (authority: keyof TrainingAuthorities, handle: (asked: AreaRequest) => unknown) =>
  (asked: AreaRequest): unknown =>
    authoritiesOf(asked)[authority] ? handle(asked) : refuse(403);

export const learningRoutes: Routes<'people'> = {
  'GET /lmsbridge-rem/companies/:caid/authorities': (asked) => answer(authoritiesOf(asked)),
  'GET /lmsbridge-rem/companies/:caid/external-ids': ({ company }) =>
    answer<ExternalIds>({
      caid: company.caid,
      externalIds: { bridgeLms: company.ceid.toLowerCase(), api: `${company.clientId}-lms` },
    }),
  'GET /lmsbridge-rem/companies/:caid/my-trainings': ({ book, user }) => {
    const person = book.find(user.weid);
    return person
      ? book.learning.trainingsOf(person)
      : ({ trainings: [], userNotFound: true } satisfies Trainings);
  },
  'GET /lmsbridge-rem/companies/:caid/trainings': allowed(
    'ENROLL_TRAININGS',
    ({ book, parameters }) =>
      answer<OfferedTraining[]>(
        book.learning.offeredTrainings(parameters['trainingType'], parameters['search']),
      ),
  ),
  'GET /lmsbridge-rem/companies/:caid/learners/:weid/trainings': allowed(
    'VIEW_TRAININGS',
    aboutPerson(({ book }, person) => book.learning.trainingsOf(person)),
  ),
  'POST /lmsbridge-rem/companies/:caid/learners/:weid/trainings': allowed(
    'ENROLL_TRAININGS',
    aboutPerson((asked, person) => {
      const { trainingType, trainingId } = asked.body;
      return answer(asked.book.learning.assign(person, trainingType, trainingId) ?? refuse(404));
    }),
  ),
};
